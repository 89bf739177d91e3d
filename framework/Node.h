#pragma once
#include "framework/BundleManager.h"
#include "stage/HotFix.h"
#include "stage/Object.h"

class UISwitchAnimation;

// A screen over the current page: a dialog, a list, a game. Opened and closed through NodeManager.
class Node : public Component {
public:
    FIELDS(main, animationMian, btnClose, maskLayer, isClickMaskClose, isRespondDeviceKeyboard, isRecordTrack,
        isCloseLastNodeAtEnter, moveDownObjects, nodePath, directoryPath)
    METHODS(Init, Open, Close, CloseNode, ClearAudio, UIAdapt, IntoOnline, IntoOutLine, ExitOnline, ExitOutLine,
        OfflineDataSave, EnterAnimationEndAction, ExitAnimationEndAction, RequestData, PhysicClose, PlayAnimation,
        SetSpriteAB, GetSpriteAB, GetSpriteByDefaultAB, GetJsonData, GetTemplate, IsClosing, closeAction)
    STATE(spriteAB, isClosing)

    virtual void UIAdapt();
    virtual void Init(); // once
    virtual void Open();
    virtual void IntoOnline();
    virtual void IntoOutLine(); // Without a network a node stays shut and says so, unless it overrides this.
    virtual void ExitOnline();
    virtual void ExitOutLine();
    virtual void OfflineDataSave();
    virtual void EnterAnimationEndAction();
    virtual void ExitAnimationEndAction();
    virtual void ClearAudio();
    virtual void RequestData();
    virtual void PhysicClose(); // the back key
    virtual void Close(bool isActiveClose = true);

    bool PlayAnimation(bool isEnter, std::function<void()> callback = nullptr);
    void CloseNode();

    void SetSpriteAB(SpriteBundle ab);
    const SpriteBundle& GetSpriteAB() const { return spriteAB; }
    Sprite GetSpriteByDefaultAB(std::string_view spriteName) const;
    std::optional<Json> GetJsonData(std::string_view jsonName) const;
    Ref<Object> GetTemplate(std::string_view name);

    std::string nodePath, directoryPath;
    std::function<void()> closeAction; // once, when it is closed; for modules
    std::function<void()> afterClose;  // the same for who opened it
    Ref<UISwitchAnimation> animationMian;
    bool isRespondDeviceKeyboard = false;
    bool IsClosing() const { return isClosing; } // It counts as gone.

protected:
    Ref<Object> main, btnClose, maskLayer;
    bool isClickMaskClose = false, isRecordTrack = true, isCloseLastNodeAtEnter = false;
    std::vector<Ref<Object>> moveDownObjects;
    SpriteBundle spriteAB;

private:
    bool isClosing = false;
};
