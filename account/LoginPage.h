#pragma once
#include "framework/Page.h"
#include "stage/Hook.h"

// Decides, when it opens, how the family gets in: without a question where that works, else through the LoginNode. It
// is only a backdrop itself.
class LoginPage : public Page {
public:
    METHODS(Channel, GoOnOffline, SetLoginType, GetChannelLoginType)
    STATE(json)

    void Init() override;
    void Open() override;

    static inline PerRun<bool> isMandatoryRegist { false };
    static inline PerRun<bool> IsManuallyLogin { false }; // The last user left on purpose.
    static inline PerRun<bool> isOldNumLogin { false };   // He wants another, older account.

    static std::string Channel(); // in small letters
    static void GoOnOffline();    // with the user whom the device knows
    static void AskAll();         // what a sign-in would have asked: home does, once the server can be reached

    // What comes after. The pages of the floor above fill these in.
    static inline Hook<void(bool isRelogin)> openMainPage;
    static inline Hook<void()> openFirstQuestions; // none: they are not asked

private:
    void SetLoginType();
    bool GetChannelLoginType(std::string_view channel) const;

    std::optional<Json> json; // "ChannelUserLogin"
};
