#pragma once
#include "framework/Location.h"
#include "framework/Page.h"
#include "stage/Label.h"

namespace protocol {
class Msg_S2C;
}
class StartPageUpdatePnl;

// The first page. It asks for the parents' consent once, and finds out whether the server runs and which versions of
// the app and its content there are. Every way out of it ends in EternalAppObject::EnterGame, or in quitting.
class StartPage : public Page {
public:
    FIELDS(updatePnl, tip, sureBtn, flaseBtn, btnysxy, btnyhxy, btnkidys1, btnkidys2, heading, place, skip)
    METHODS(CheckNewVersion, TakeOver, VersionUpdateFinish, SaveVersionInfo, ShowNewContent, LookAgain, EnterGame,
        HideSkip, AskForConsent, Begin, GetLocation, ReportPhoneInfo, CheckServerStatus, ServerMaintain, RequestAppInfo,
        CheckLargeVersion)
    STATE(skipLater, greeted, hasEntered, obsolete, isSecondLook, isSecondUpdate)
    static inline Ref<StartPage> Instance;

    void Init() override;
    void Open() override;

    // Compares the device's bundles with the server's list, and fetches what is new. `bundleUrl` empty: the channel's
    void CheckNewVersion(std::string bundleUrl = "");
    bool TakeOver();                                         // of all that has come, in place of what was there
    void VersionUpdateFinish(std::string version);           // on to the login
    static void SaveVersionInfo(const std::string& version); // which the content has reached
    static void ShowNewContent();                            // in place of what was loaded before
    void LookAgain();                                        // whether the server still rests
    void EnterGame(bool isOffline);                          // as soon as 亮亮 has greeted
    void HideSkip();                                         // An update shows how far it is, in the same place.

private:
    void AskForConsent();
    void Begin();
    void GetLocation();
    void ReportPhoneInfo(const std::optional<MiscUtils::Location>& location);
    void CheckServerStatus(int tries = 2);
    void ServerMaintain(std::string_view updateContent);
    void RequestAppInfo();
    void CheckLargeVersion(const protocol::Msg_S2C& msg);

    Routine CheckNewVersionAc(std::string bundleUrl);
    Routine VersionUpdateFinishAc(std::string version);
    Routine EnterFromAfar(bool isOffline);

    Ref<StartPageUpdatePnl> updatePnl;
    Ref<Object> tip, sureBtn, flaseBtn;                 // the consent
    Ref<Object> btnysxy, btnyhxy, btnkidys1, btnkidys2; // the texts to read before
    Ref<Label> heading;
    Ref<Object> place; // Where the family is, only a server outside hears.
    Ref<Object> skip;  // Who has waited for some seconds may go in at once.
    RoutineRef skipLater;
    double greeted = 0; // when
    bool hasEntered = false;
    std::vector<std::string> obsolete; // among the downloaded bundles, when newer ones take over
    // It was tried again already; whoever waits is let in now.
    bool isSecondLook = false, isSecondUpdate = false;
};
