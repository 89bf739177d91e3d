// What the browser, or the phone that shows the page, does for the app (framework/Native.h). Android's shell stands
// behind `window.phone`; a browser has a part of it by itself.
#include "framework/Native.h"
#include "framework/ThirdPartySdkManager.h"
#include "stage/Image.h"
#include "stage/Input.h"
#include "utils/Files.h"
#include "utils/Folders.h"
#include <emscripten/em_js.h>
#include <emscripten/emscripten.h>
#include <filesystem>

// The linker's own reader of JavaScript knows no "?." and "??".
// clang-format off
EM_JS(bool, HasPhone, (), { return !!window.phone; });
EM_JS(bool, HasSharing, (), { return !!(window.phone || navigator.share); });

EM_JS(void, ShareOut, (const char* text, const char* link, const char* bytes, int size, const char* told, const char* left), {
    const picture = size && HEAPU8.slice(bytes, bytes + size), address = UTF8ToString(link), words = UTF8ToString(text);
    const answers = [UTF8ToString(told), UTF8ToString(left)];
    const answer = code => { const at = allocateUTF8(code); _PhoneAnswers(at); _free(at); };
    if (window.phone)
        return answer(phone.share((words + " " + address).trim(), picture ? toBase64(picture) : "") ? answers[0] : answers[1]);
    const what = {};
    if (words)
        what.text = words;
    if (address)
        what.url = address;
    if (picture)
        what.files = [new File([picture], "pellavo.jpg", { type: "image/jpeg" })];
    navigator.share(what).then(() => answer(answers[0]), () => answer(answers[1]));
});

EM_JS(void, PutIntoAlbum, (const char* name, const char* bytes, int size), {
    const picture = HEAPU8.slice(bytes, bytes + size);
    if (window.phone)
        return phone.save(UTF8ToString(name), toBase64(picture));
    const link = document.createElement("a");
    link.href = URL.createObjectURL(new Blob([picture], { type: "image/png" }));
    link.download = UTF8ToString(name);
    link.click();
    setTimeout(() => URL.revokeObjectURL(link.href), 60000);
});

EM_JS(bool, MayWrite, (), { return !window.phone || phone.mayWrite(); });
EM_JS(void, AskToWrite, (), { window.phone ? phone.askToWrite() : _PersonDecided(); });

EM_JS(void, PickPicture, (), {
    const field = document.createElement("input");
    field.type = "file";
    field.accept = "image/*";
    field.onchange = async () => {
        const file = field.files[0], bytes = file ? new Uint8Array(await file.arrayBuffer()) : new Uint8Array(0);
        const at = _malloc(bytes.length + 1);
        HEAPU8.set(bytes, at);
        _PicturePicked(at, bytes.length);
        _free(at);
    };
    field.click();
});

EM_JS(void, Remind, (const char* days, const char* time, const char* text), {
    if (!window.phone)
        return;
    const [hour, minute] = UTF8ToString(time).split(":");
    phone.remind(UTF8ToString(days), Number(hour), Number(minute), UTF8ToString(text));
});

EM_JS(void, Forget, (), { window.phone && phone.forget(); });

EM_JS(void, HearPhone, (), {
    window.toBase64 = bytes => {
        let text = "";
        for (let i = 0; i < bytes.length; i += 32768)
            text += String.fromCharCode.apply(null, bytes.subarray(i, i + 32768));
        return btoa(text);
    };
    window.onDecided = () => _PersonDecided();
    window.onBack = () => { _PressBack(); return true; }; // The app decides; it leaves by phone.leave().
});
// clang-format on

static std::string shared, picker, asker; // who wants to hear how it went, as "ShareManager.WechatCallBack"

static void AnswerTo(const std::string& name, std::string text)
{
    const size_t dot = name.find('.');
    Native::Answer(name.substr(0, dot), name.substr(dot + 1), std::move(text));
}

extern "C" {
EMSCRIPTEN_KEEPALIVE void PhoneAnswers(const char* code) { AnswerTo(shared, code); }
EMSCRIPTEN_KEEPALIVE void PicturePicked(const char* bytes, int size)
{
    const Path file = GlobalVariableUtils::TextureFolderPath() + "picked";
    const bool isKept = size && WriteFile(file, { bytes, size_t(size) });
    AnswerTo(picker, isKept ? file : size ? "Fail" : ""); // "": the person went back
}
EMSCRIPTEN_KEEPALIVE void PersonDecided() { AnswerTo(asker, ""); }
EMSCRIPTEN_KEEPALIVE void PressBack()
{
    Input::Key("Escape", true);
    Input::Key("Escape", false);
}
}

static std::string TextAt(const Native::Values& arguments, size_t index)
{
    const std::string* text = index < arguments.size() ? std::get_if<std::string>(&arguments[index]) : nullptr;
    return text ? *text : "";
}

static Native::Value Share(bool isQQ, const std::string& text, const std::string& link, const std::string& picture)
{
    shared = isQQ ? "ShareManager.QQCallBack" : "ShareManager.WechatCallBack";
    ShareOut(text.c_str(), link.c_str(), picture.data(), int(picture.size()), "0", isQQ ? "1" : "-2");
    return true;
}

static Native::Value Ask(std::string_view nativeClass, std::string_view method, const Native::Values& arguments)
{
    const std::string name = std::string(nativeClass) + "." + std::string(method);
    const auto text = [&](size_t index) { return TextAt(arguments, index); };
    if (name == "PermissionManager.HasPermission") // For the others the browser asks the person, when they are needed.
        return std::get<int>(arguments.at(0)) != int(PermissionCode::WRITE_EXTERNAL_STORAGE) || MayWrite();
    if (name == "PermissionManager.SetRequestPermission") {
        asker = text(1) + "." + text(2);
        AskToWrite();
        return true;
    }
    if (name == "Tool.hasSharing")
        return HasSharing();
    if (name == "wechat.WechatShareUtil.ShareImage")
        return Share(false, "", "", std::get<Native::Bytes>(arguments.at(1)).data);
    if (name == "wechat.WechatShareUtil.ShareText")
        return Share(false, text(1), "", "");
    if (name == "wechat.WechatShareUtil.ShareUrl")
        return Share(false, text(2), text(1), "");
    if (name == "qq.QQShareUtil.QQShareImage")
        return Share(true, "", "", ReadFile(text(0)) ? *ReadFile(text(0)) : "");
    if (name == "qq.QQShareUtil.QQShareUrl")
        return Share(true, text(0), text(2), "");
    if (name == "Tool.hasReminder")
        return HasPhone();
    if (name == "Tool.setReminder") {
        Remind(text(0).c_str(), text(1).c_str(), text(2).c_str());
        return true;
    }
    if (name == "Tool.forget")
        Forget();
    if (name == "BitmapTools.refreshMedia") {
        const Result<std::string> bytes = ReadFile(text(0));
        if (bytes)
            PutIntoAlbum(std::filesystem::path(text(0)).filename().c_str(), bytes->data(), int(bytes->size()));
        std::error_code ignored;
        std::filesystem::remove(text(0), ignored); // It lies in the album now.
        return bool(bytes);
    }
    if (name == "utils.MediumUtils.showGallery") {
        picker = text(0) + ".GetTakeImagePath";
        PickPicture();
        return true;
    }
    return {};
}

static const Filler phone(Native::phone, Ask);

void StartPhone() { HearPhone(); }
