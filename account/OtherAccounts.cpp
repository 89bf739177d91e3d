/*
 * Turns the JSON that another app hands over into a request to sign in. The table gives, for each
 * way, the key of the picture and the words for the sexes, while the open id is searched for in
 * either spelling. Text that is no JSON object, or has no open id, gives an empty result.
 */
#include "account/OtherAccounts.h"
#include "content/Table.h"
#include "net/protocol/messages.pb.h"
#include "stage/Log.h"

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

// Each app writes its name in its own way: "openid", "openId".
static std::string OpenIdOf(const Json& person)
{
    // A property with an empty value is passed over, so a later one of the same name can still
    // count.
    for (const Json::Property& one : person.Properties())
        if (IsSameName(one.name, "openid") && !one.value.Text().empty())
            return one.value.Text();
    WriteLog(LogKind::Error, "回调JSON数据中没有openid");
    return {};
}

std::optional<RequestLogin_C2S> LoginOf(LoginType way, const std::optional<std::string>& info)
{
    const Result<Json> person = Json::Parse(info.value_or(""));
    if (!person || !person->IsObject())
        return {};
    const Words& words = *std::ranges::find(all, way, &Words::way);
    const std::string openId = OpenIdOf(*person);
    if (openId.empty())
        return {};
    const std::string sex = person->TryGetString("sex", ""), avatar = person->TryGetString(words.avatar, "");
    RequestLogin_C2S login;
    login.set_logintype(way);
    login.set_openid(openId);
    login.set_nickname(person->TryGetString("nickname", ""));
    login.set_avatar(avatar.empty() ? words.noAvatar : avatar);
    // From WeChat "1" is male and "2" female; other text, or the "" of a missing key, gives
    // SEX_DEFAULT.
    login.set_sex(sex == words.male ? SEX_MALE : sex == words.female ? SEX_FEMALE : SEX_DEFAULT);
    login.set_unionid(person->TryGetString("unionid", ""));
    return login;
}
