// Codes for a phone, the password, what is bound to an account, and its end.
#include "server/rules/Account.h"
#include <crypt.h>

using namespace protocol;

namespace {

std::string DigestOf(const std::string& phone, const std::string& code) { return Sha256(phone + ":" + code); }

std::string Salted(const std::string& password, const Random& random)
{
    const std::array<uint64_t, 2> seed { random(), random() };
    char salt[CRYPT_GENSALT_OUTPUT_SIZE];
    crypt_data data {};
    if (!crypt_gensalt_rn("$y$", 0, reinterpret_cast<const char*>(seed.data()), sizeof seed, salt, sizeof salt))
        throw std::runtime_error("no salt for a password");
    const char* result = crypt_rn(password.c_str(), salt, &data, sizeof data);
    if (!result)
        throw std::runtime_error("a password could not be salted");
    return result;
}

// A code stands here instead of in a text message.
ErrorCode SendCode(Call& call)
{
    const std::string& phone = call.request.requestphonecode().phonenum();
    if (phone.empty())
        return ERROR_CODE_SEND_ERROR;
    char code[7];
    std::snprintf(code, sizeof code, "%06d", call.Draw(1'000'000));
    call.store.Run("INSERT OR REPLACE INTO phoneCode VALUES(?, ?)", { phone, DigestOf(phone, code) });
    call.console("The code for " + phone + " is " + code);
    return fine;
}

ErrorCode CheckCode(Call& call)
{
    const RequestCheckPhoneCode_C2S& check = call.request.requestcheckphonecode();
    return IsCodeRight(call, check.phone(), check.code()) ? fine : ERROR_CODE_CHECK_ERROR;
}

ErrorCode TellIfPhoneKnown(Call& call)
{
    const std::string& phone = call.request.requestphoneregisteredstatus().phone();
    call.answer.mutable_requestphoneregisteredstatus()->set_finishregistered(
        call.store.Number("SELECT COUNT(*) FROM identity WHERE kind = 'phone' AND name = ?", { phone }));
    return fine;
}

ErrorCode TellIfAccountKnown(Call& call)
{
    const std::string& id = call.request.requestcheckregistered().openid();
    call.answer.mutable_requestcheckregistered()->set_registered(
        call.store.Number("SELECT COUNT(*) FROM identity WHERE name = ? AND kind NOT IN ('phone', 'machine')", { id }));
    return fine;
}

ErrorCode ResetPassword(Call& call)
{
    const RequestResetPswd_C2S& reset = call.request.requestresetpswd();
    if (!IsCodeRight(call, reset.phonenum(), reset.code()))
        return ERROR_CODE_CHECK_ERROR;
    const auto isHex = [](char letter) {
        return std::string_view("0123456789abcdef").find(letter) != std::string::npos;
    };
    if (reset.md5password().size() != 32 || !std::ranges::all_of(reset.md5password(), isHex))
        return ERROR_PSWD_FORMAT;
    call.store.Run("UPDATE user SET password = ? "
                   "WHERE id = (SELECT user FROM identity WHERE kind = 'phone' AND name = ?)",
        { Salted(reset.md5password(), call.random), reset.phonenum() });
    if (!call.store.Changes())
        return ERROR_USER_NULL;
    UseUpCode(call, reset.phonenum());
    return fine;
}

ErrorCode Bind(Call& call)
{
    const RequestBindThirdAccount_C2S& bind = call.request.requestbindthirdaccount();
    static constexpr std::string_view kinds[] = { "", "phone", "wechat", "qq", "huawei", "harmony" };
    const std::string_view kind = kinds[bind.bindtype()];
    const bool isPhone = bind.bindtype() == BIND_PHONE;
    const std::string& name = isPhone ? bind.phone() : bind.openid();
    if (name.empty())
        return ERROR_PROTO_PARAM_NOT_ENOUGH;
    if (isPhone && !IsCodeRight(call, name, bind.code()))
        return ERROR_CODE_CHECK_ERROR;

    for (const std::string& id : { name, isPhone ? "" : bind.unionid() }) {
        if (id.empty())
            continue;
        const int64_t owner = call.store.Number("SELECT user FROM identity WHERE kind = ? AND name = ?", { kind, id });
        if (owner && owner != call.User())
            return ERROR_SETTING_FINISH_BIND;
    }
    // A new phone takes the old one's place.
    call.store.Run("DELETE FROM identity WHERE user = ? AND kind = ?", { call.User(), kind });
    for (const std::string& id : { name, isPhone ? "" : bind.unionid() })
        if (!id.empty())
            call.store.Run("INSERT INTO identity VALUES(?, ?, ?)", { kind, id, call.User() });
    if (isPhone)
        UseUpCode(call, name);
    call.answer.mutable_commonresult()->set_params(BindAccountType_Name(bind.bindtype()));
    return fine;
}

ErrorCode CancelAccount(Call& call)
{
    call.store.Run("DELETE FROM user WHERE id = ?", { call.User() });
    return fine;
}

const Rule rules[] = {
    { REQUEST_PHONE_CODE_C2S, SendCode, Rule::For::Everyone },
    { REQUEST_CHECK_PHONE_CODE_C2S, CheckCode, Rule::For::Everyone },
    { REQUEST_PHONE_REGISTERED_STATUS_C2S, TellIfPhoneKnown, Rule::For::Everyone },
    { REQUEST_CHECK_REGISTERED_C2S, TellIfAccountKnown, Rule::For::Everyone },
    { REQUEST_RESET_PSWD_C2S, ResetPassword, Rule::For::Everyone },
    { REQUEST_BIND_THIRD_ACCOUNT_C2S, Bind },
    { REQUEST_CANCEL_ACCOUNT_C2S, CancelAccount },
};

}

bool IsCodeRight(const Call& call, const std::string& phone, const std::string& code)
{
    return call.store.Number(
        "SELECT COUNT(*) FROM phoneCode WHERE phone = ? AND digest = ?", { phone, DigestOf(phone, code) });
}

void UseUpCode(const Call& call, const std::string& phone)
{
    call.store.Run("DELETE FROM phoneCode WHERE phone = ?", { phone });
}

bool IsPasswordRight(const std::string& password, const std::string& kept)
{
    crypt_data data {};
    const char* result = kept.empty() ? nullptr : crypt_rn(password.c_str(), kept.c_str(), &data, sizeof data);
    return result && kept == result;
}
