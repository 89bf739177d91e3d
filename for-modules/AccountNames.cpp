/*
 * Connects names that modules call with the functions that do the work in the sign-in screens. The
 * tables pair a "Class.Method" name with a function, or with the name of another method, and
 * several names often share one function. The password entries find the PasswordForm below the
 * calling screen and let it decide. The last table goes the other way about: it takes results as
 * plain arguments, packs them where needed as JSON and passes them to Native::Answer, so they
 * travel the same path as real answers from the phone.
 */
#include "account/LoginByPassPanl.h"
#include "account/LoginNode.h"
#include "account/OtherAccounts.h"
#include "account/PasswordForm.h"
#include "for-modules/OtherNames.h"
#include "framework/EntryField.h"
#include "framework/Native.h"
#include "framework/ThirdPartySdkManager.h"
#include "net/protocol/messages.pb.h"
#include "utils/Json.h"

// Signing in, by the names that modules know

OTHER_NAMES(LoginNode) = {
    { "LoginNode.ShowFirstImage", // 亮亮
        [](Ref<LoginNode> node, bool isShown) { node->ContentHide->Child("Friend")->SetActive(isShown); } },
    { "LoginNode.JudgeClearBtnStatus", "JudgeLoginBtnStatus" },
    { "LoginNode.GuestLoginChangeForAppleLogin", [](Ref<LoginNode> node) { node->ToLogin(LoginNode::Way::Apple); } },
};
// The clear button has no test of its own; its name leads to the one that judges the login button.
OTHER_NAMES(LoginByPassPanl) = {
    { "LoginByPassPanl.JudgeClearBtnStatus", "JudgeLoginBtnStatus" },
};

// ---- Passwords ----

static void JudgeIsNull(Ref<Thing>, std::string password) { EntryField::JudgeIsNull(password); }

// Works for any screen that has a PasswordForm somewhere below its object. One must be there,
// since the result is used without a test.
static void JudgeForm(Ref<Node> screen) { screen->object->FindBelow<PasswordForm>()->JudgeLoginBtnStatus(); }

static void JudgePswdStatus(Ref<Node> screen) // has no more letters than it may
{
    InputField& password = *screen->object->FindBelow<PasswordForm>()->inputPass;
    // Nothing is counted here: the text is read and set again, so a limit can only take effect
    // inside SetText. The new string keeps the argument apart from what the field itself holds.
    password.SetText(std::string(password.Text()));
}

static bool GetHaveNume(Ref<Thing>, std::string text) { return text.find_first_of("0123456789") != text.npos; }

static bool GetHaveLetter(Ref<Thing>, std::string text)
{
    // Compares with plain ranges, so only the unaccented Latin letters count. The bytes of a
    // Chinese character all lie outside both ranges, so a password of such characters alone has no
    // letter.
    return std::ranges::any_of(text, [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); });
}

// The two password screens have the same entries under their own class names, apart from
// JudgePassIsNull, which is how one of them calls JudgeIsNull. Judging the login button and
// judging the clear button both end in JudgeForm, so a module may call either or both. A new rule
// for one screen alone needs a function of its own here.
static const HotModule::Word passwords[] = {
    { "SetResetPasswordNode.GetHaveNume", GetHaveNume },
    { "ForgetPasswordNode.GetHaveNume", GetHaveNume },
    { "SetResetPasswordNode.GetHaveLetter", GetHaveLetter },
    { "ForgetPasswordNode.GetHaveLetter", GetHaveLetter },
    { "LoginNode.JudgeIsNull", JudgeIsNull },
    { "LoginByPassPanl.JudgeIsNull", JudgeIsNull },
    { "SetResetPasswordNode.JudgeIsNull", JudgeIsNull },
    { "ForgetPasswordNode.JudgePassIsNull", JudgeIsNull },
    { "SetResetPasswordNode.JudgePswdStatus", JudgePswdStatus },
    { "ForgetPasswordNode.JudgePswdStatus", JudgePswdStatus },
    { "SetResetPasswordNode.JudgeLoginBtnStatus", JudgeForm },
    { "SetResetPasswordNode.JudgeClearBtnStatus", JudgeForm },
    { "ForgetPasswordNode.JudgeLoginBtnStatus", JudgeForm },
    { "ForgetPasswordNode.JudgeClearBtnStatus", JudgeForm },
};

// Nested in EntryField so that it may reach the field's private members while being defined here,
// beside the names that use it.
struct EntryField::MethodsHere {
    static void ToggleClick(Ref<Component> form, bool isSeen) // shows what was written
    {
        // Hidden fields are included, so one that is shown later already agrees with the others.
        // Fields whose eye is switched off are left alone and keep their state.
        for (const Ref<EntryField>& field : form->object->FindAllBelow<EntryField>(Object::WithHidden))
            if (field->eye->object->IsActive())
                field->eye->Set(isSeen);
    }
};
static const HotModule::Word eyes[] = {
    { "LoginByPassPanl.ToggleClick", EntryField::MethodsHere::ToggleClick },
    { "SetResetPasswordNode.ToggleClick", EntryField::MethodsHere::ToggleClick },
    { "ForgetPasswordNode.ToggleClick", EntryField::MethodsHere::ToggleClick },
};

// ---- What the phone answers, as if it came from there ----

static void AnswerOfMaker(std::string_view method, bool isSuccess, const std::string& info, int failed)
{
    // InitBack with true and "ok" becomes {"result":true,"info":"ok","failed":-1}. The keys are
    // part of the agreement with whoever handles the answer, so renaming one here alone would lose
    // its value.
    Json answer { Json::Object() };
    answer.Set("result", isSuccess);
    answer.Set("info", info);
    answer.Set("failed", failed);
    Native::Answer("HUAWEIManager", method, answer.Write());
}

// Most entries repeat the class and method of their name in the call to Native::Answer, and the
// two must be kept alike. Where the module already has a single string, it is passed on as it is;
// where it has several values, they are packed as JSON first. InitBack is given no failure number
// by the module, so -1 is filled in to keep the same three keys as the other answers of its class.
static const HotModule::Word answers[] = {
    { "ThirdPartySdkManager.WechatLoginCallback",
        [](std::string person) { Native::Answer("ThirdPartySdkManager", "WechatLoginCallback", person); } },
    { "ThirdPartySdkManager.QQLoginCallback",
        [](std::string person) { Native::Answer("ThirdPartySdkManager", "QQLoginCallback", person); } },
    { "ThirdPartySdkManager.OnAppleLogin",
        [](ThirdPartySdkManager::AppleAnswer told) {
            // Here the module gives a struct instead of a finished string, so its members are
            // written out one by one. A member added to AppleAnswer does not reach the handler
            // until it is set here too.
            Json answer { Json::Object() };
            answer.Set("error", told.error);
            answer.Set("userId", told.userId);
            answer.Set("displayName", told.displayName);
            answer.Set("email", told.email);
            answer.Set("identityToken", told.identityToken);
            answer.Set("realUserStatus", told.realUserStatus);
            answer.Set("credentialState", told.credentialState);
            Native::Answer("ThirdPartySdkManager", "OnAppleLogin", answer.Write());
        } },
    { "NativePhotosTool.GetTakeImagePath",
        [](std::string file) { Native::Answer("NativePhotosTool", "GetTakeImagePath", file); } },
    { "NativePhotosTool.LogMessage", [](std::string text) { Native::Answer("NativePhotosTool", "LogMessage", text); } },
    { "NativePhotosTool.RequestPermissionOver",
        [] { Native::Answer("NativePhotosTool", "RequestPermissionOver", ""); } },
    { "NativeMusicTools.SetStopTimerFail",
        [](std::optional<std::string> why) {
            // The reason may be absent, and the answer is sent all the same.
            Native::Answer("NativeMusicTools", "SetStopTimerFail", why.value_or(""));
        } },
    { "ThirdPartySdkManager.RequestInstallAPKPermissionCallback", ThirdPartySdkManager::RequestInstallApk },
    { "ThirdPartySdkManager.IsSysytemVersion", ThirdPartySdkManager::HasApple }, // one that signs in by itself
    { "HUAWEIManager.InitBack",
        [](bool isSuccess, std::string info) { AnswerOfMaker("InitBack", isSuccess, info, -1); } },
    { "HUAWEIManager.LoginBack",
        [](bool isSuccess, std::string info, int failed) { AnswerOfMaker("LoginBack", isSuccess, info, failed); } },
    { "HUAWEIManager.LoginOutBack",
        [](bool isSuccess, std::string info, int failed) { AnswerOfMaker("LoginOutBack", isSuccess, info, failed); } },
    { "HUAWEIManager.CheckUpdateForceBack",
        [](bool isSuccess, std::string info, int failed) {
            AnswerOfMaker("CheckUpdateForceBack", isSuccess, info, failed);
        } },
};
