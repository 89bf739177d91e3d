#include "account/OtherAccounts.h"
#include "net/protocol/messages.pb.h"
#include "utils/Json.h"

using namespace protocol;

namespace {
struct Words { // how an app says it
    LoginType way;
    const char *avatar, *male, *female;
    const char* noAvatar; // in place of a missing one
};
}
static constexpr Words all[] = {
    { LOGIN_BY_WECHAT, "headimgurl", "1", "2", "123" },
    { LOGIN_BY_QQ, "figureurl_qq_1", "男", "女", "" },
};

std::optional<RequestLogin_C2S> LoginOf(LoginType way, const std::optional<std::string>& info)
{
    const Result<Json> person = Json::Parse(info.value_or(""));
    if (!person || !person->IsObject())
        return {};
    const Words& words = *std::ranges::find(all, way, &Words::way);
    std::string openId = person->TryGetString("openid", "");
    if (openId.empty())
        openId = person->TryGetString("openId", "");
    if (openId.empty())
        return {};
    const std::string sex = person->TryGetString("sex", ""), avatar = person->TryGetString(words.avatar, "");
    RequestLogin_C2S login;
    login.set_logintype(way);
    login.set_openid(openId);
    login.set_nickname(person->TryGetString("nickname", ""));
    login.set_avatar(avatar.empty() ? words.noAvatar : avatar);
    login.set_sex(sex == words.male ? SEX_MALE : sex == words.female ? SEX_FEMALE : SEX_DEFAULT);
    login.set_unionid(person->TryGetString("unionid", ""));
    return login;
}
