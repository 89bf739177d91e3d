#pragma once
#include "framework/BundleManager.h"
#include "stage/Event.h"
#include "stage/HotFix.h"

// The app's root: lives from the first frame to the last, leads through the start, and reacts for the whole app to
// focus, pause, quit and the back key.
class EternalAppObject : public Component {
public:
    FIELDS(rootCanvas, isDebugLog, isLocalVersion, isNeverSleep, firstRun, isGuast)
    METHODS(Create, EnterGame, LoadNecessaryBundle, RecordDownLoadKey, Quit, Guard, onApplicationFocusListener,
        Instance, VerifyCode, canvasWidth, canvasHeight, canvasWidthScale, canvasHeightScale, screenToCanvasScale,
        canvasMatchMethod, pixelWidth, pixelHeight, isPadScreen, runInBackground, commonBgAb, commonBasicspriteAb,
        commonButtonAb, otherSpriteAb, commonIconAb, headSpriteAb, RemoveAllApk, UploadLogError)
    STATE(ApplicationQuitting)
    static inline Ref<EternalAppObject> Instance;

    static void Create();                                                     // the first scene, and with it the app
    static inline PerRun<std::string> firstPage { std::string("StartPage") }; // Scripts may begin elsewhere.

    void Created() override;
    void Started() override;
    void Update() override;
    double Rests() const override;

    void EnterGame(bool isOffline); // the second stage, after the start page's checks
    void LoadNecessaryBundle();
    std::string RecordDownLoadKey(); // names this installation to the server
    static std::string VerifyCode(); // a new name for one
    void Quit();
    void KeepAwake() const; // The screen stays on for who only looks, unless isNeverSleep says otherwise.
    // A step of the start that others must not wait for: what it throws is logged. False: it threw.
    static bool Guard(const std::function<void()>& step);

    Ref<Object> rootCanvas;
    bool isDebugLog = true, isLocalVersion = true, isNeverSleep = true;
    bool firstRun = false, isGuast = false, ApplicationQuitting = false;
    Event<bool> onApplicationFocusListener;
    static inline PerRun<bool> isServerResting { false }; // The child comes in as without a network.
    static inline Event<> onNecessaryInit; // Managers of the floors above begin here, in the order of the folders.

    // The screen in points, known from the first frame on (on tablets from its end on)
    static inline PerRun<float> canvasWidth { 0.f }, canvasHeight { 0.f };
    static inline PerRun<float> screenToCanvasScale { 1.f }, canvasWidthScale { 1.f }, canvasHeightScale { 1.f };
    static inline PerRun<float> canvasMatchMethod { 0.f };
    static inline PerRun<int> pixelWidth { 0 }, pixelHeight { 0 };
    static inline PerRun<bool> isPadScreen { false }, runInBackground { false };

    // Pictures that are always loaded
    static inline PerRun<SpriteBundle> commonBgAb, commonBasicspriteAb, commonButtonAb, otherSpriteAb, commonIconAb,
        headSpriteAb;

private:
    void OpenFirstPage();
    Routine UIDataInit();
    void Continue();
    void UploadLogError();
    void RemoveAllApk();
    void OnFocus(bool isFocus);
};
