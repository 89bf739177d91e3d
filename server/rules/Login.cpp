// Who comes in, how they are found again, and what they are told of themselves.
#include "net/protocol/Messages.h"
#include "server/rules/Account.h"
#include "server/rules/Plan.h"
#include "server/rules/Skill.h"
#include "utils/Hashes.h"

namespace server {

using namespace protocol;

namespace {

// What an identity of each kind is called, and the field of the request that names it.
struct Way {
    LoginType login;
    std::string_view kind;
    const std::string& (RequestLogin_C2S::*name)() const;
    bool isOutside = true; // An account of another service, which also may have a name for all apps of one maker.
};

constexpr Way ways[] = {
    { LOGIN_BY_GUEST, "machine", &RequestLogin_C2S::machinecode, false },
    { LOGIN_BY_PHONE_CODE, "phone", &RequestLogin_C2S::phonenum, false },
    { LOGIN_BY_PHONE_PASSWORD, "phone", &RequestLogin_C2S::phonenum, false },
    { LOGIN_BY_WECHAT, "wechat", &RequestLogin_C2S::openid },
    { LOGIN_BY_QQ, "qq", &RequestLogin_C2S::openid },
    { LOGIN_BY_APPLE_ID, "apple", &RequestLogin_C2S::openid },
    { LOGIN_BY_ONE_CLICK, "carrier", &RequestLogin_C2S::tokencode },
    { LOGIN_BY_HUAWEI, "huawei", &RequestLogin_C2S::openid },
    { LOGIN_BY_HARMONY, "harmony", &RequestLogin_C2S::openid },
};

int64_t FindUser(const Call& call, std::string_view kind, std::string_view name)
{
    return call.store.Number("SELECT user FROM identity WHERE kind = ? AND name = ?", { kind, name });
}

std::string IdentityOf(const Call& call, std::string_view kind)
{
    return call.store.Text("SELECT name FROM identity WHERE user = ? AND kind = ?", { call.User(), kind });
}

int64_t AddUser(const Call& call, const RequestLogin_C2S& login)
{
    SimpleUserInfo profile;
    profile.set_nickname(login.nickname().empty() ? "宝贝" : login.nickname());
    profile.set_avatar(login.avatar());
    profile.set_sex(login.sex());
    constexpr int firstLuckyCoins = 20; // So that the road to the first draws is seen.
    return call.store.Insert("INSERT INTO user(profile, luckyCoin, registered, used) VALUES(?, ?, ?3, ?3)",
        { Blob { profile.SerializeAsString() }, firstLuckyCoins, call.now });
}

std::string NewToken(const Call& call)
{
    char token[33];
    std::snprintf(token, sizeof token, "%016lx%016lx", call.random(), call.random());
    return token;
}

// As soon as there are lines to show, and each week from then on, until the page has asked for them: an answer may get
// lost.
bool IsValueGuidanceDue(const Call& call)
{
    constexpr int64_t day = 24 * 3600 * 1000;
    constexpr double week = 6.5 * day; // It may be an hour earlier than the last time.
    return KnownFor(call) >= 3 * day && double(call.now) - NumberIn(call.Note("springBox")) >= week;
}

ErrorCode Login(Call& call)
{
    const RequestLogin_C2S& login = call.request.requestlogin();
    RequestLogin_S2C& answer = *call.answer.mutable_requestlogin();
    std::string token;
    bool isNew = false;

    if (login.logintype() == LOGIN_BY_TOKEN) {
        token = login.token();
        call.visitor = FindVisitor(call.store, token, call.now);
        if (!call.User())
            return ERROR_LOGIN_TOKEN_EXPIRED;
        call.store.Run("UPDATE token SET time = ?, machine = ? WHERE digest = ?",
            { call.now, login.machinecode(), MiscUtils::GetSha256Hash(token) });
    } else {
        const Way* way = std::ranges::find(ways, login.logintype(), &Way::login);
        const std::string& name = (login.*way->name)();
        if (name.empty())
            return ERROR_PROTO_PARAM_NOT_ENOUGH;
        if (way->isOutside && !call.facts.takesOutsideAccounts)
            return ERROR_LOGIN_INIT_USER;
        if (login.logintype() == LOGIN_BY_PHONE_CODE) {
            if (const ErrorCode refusal = CheckCode(call, name, login.code()); refusal != fine)
                return refusal;
            UseUpCode(call, name);
        } else if (login.logintype() == LOGIN_BY_PHONE_PASSWORD) {
            if (const ErrorCode refusal = CheckPassword(call, name, login.md5password()); refusal != fine)
                return refusal;
        }

        const std::string& family = way->isOutside ? login.unionid() : "";
        call.visitor.user = FindUser(call, way->kind, name);
        if (!call.User() && !family.empty())
            call.visitor.user = FindUser(call, way->kind, family);
        isNew = !call.User();
        if (isNew && call.IsTooMuch(Limits::Of::Accounts))
            return ERROR_LOGIN_USER_LOCK;
        if (isNew) {
            call.visitor.user = AddUser(call, login);
            call.Count(Limits::Of::Accounts);
        }
        for (const std::string& id : { name, family })
            if (!id.empty())
                call.store.Run("INSERT OR IGNORE INTO identity VALUES(?, ?, ?)", { way->kind, id, call.User() });
        token = NewToken(call);
        // No family has a hundred devices; one that signs in again and again would leave a login each time.
        call.store.Run("DELETE FROM token WHERE user = ?1 AND (time <= ?2 OR digest NOT IN "
                       "(SELECT digest FROM token WHERE user = ?1 ORDER BY time DESC LIMIT 100))",
            { call.User(), call.now - tokenLife });
        call.store.Run("INSERT INTO token VALUES(?, ?, ?, ?)",
            { MiscUtils::GetSha256Hash(token), call.User(), login.machinecode(), call.now });
    }

    call.store.Run("UPDATE user SET used = ? WHERE id = ?", { call.now, call.User() });
    EndUnusedAccounts(call);
    if (!login.machinecode().empty()) {
        Msg_S2C alert;
        alert.set_protoid(ALERT_SINGLE_SIGN_ON_S2C);
        alert.mutable_alertsinglesignon();
        call.pushes.push_back({ call.User(), login.machinecode(), alert.SerializeAsString() });
    }
    *answer.mutable_simpleinfo() = ProfileOf(call);
    *answer.mutable_otherinfo() = AccountOf(call);
    answer.set_token(token);
    answer.set_sockethost(call.socketHost);
    answer.set_logintype(login.logintype());
    answer.set_springbox(IsValueGuidanceDue(call));
    answer.set_isnewuser(isNew);
    return fine;
}

ErrorCode TellUser(Call& call)
{
    *call.answer.mutable_requestuserinfo()->mutable_simpleinfo() = ProfileOf(call);
    *call.answer.mutable_requestuserinfo()->mutable_otherinfo() = AccountOf(call);
    return fine;
}

ErrorCode ChangeProfile(Call& call)
{
    const SimpleUserInfo kept = ProfileOf(call);
    SimpleUserInfo profile = kept;
    Change(profile, call.request.requestresetuserinfo().simpleinfo());
    for (const std::string& word : call.facts.badWords)
        if (profile.nickname().find(word) != std::string::npos)
            return ERROR_PARAM_ERROR;
    // The device's copy may be older than what has been reached since.
    profile.set_isfinishfirsttask(profile.isfinishfirsttask() || kept.isfinishfirsttask());
    profile.set_isfinishfirstdaytask(profile.isfinishfirstdaytask() || kept.isfinishfirstdaytask());
    KeepProfile(call, profile);
    if (profile.birthday() != kept.birthday() || profile.agetype() != kept.agetype()) {
        FollowAge(call, kept);
        DealAnew(call);
    }
    return fine;
}

ErrorCode TellTime(Call& call)
{
    call.answer.mutable_requestservertime()->set_time(call.now);
    return fine;
}

ErrorCode TellSocketHost(Call& call)
{
    call.answer.mutable_requestsockethost()->set_sockethost(call.socketHost);
    return fine;
}

ErrorCode TellHeads(Call&) { return fine; } // None are offered.

const Rule rules[] = {
    { REQUEST_LOGIN_C2S, Login, Rule::For::Everyone },
    { REQUEST_USER_INFO_C2S, TellUser },
    { REQUEST_RESET_USER_INFO_C2S, ChangeProfile },
    { REQUEST_SERVER_TIME_C2S, TellTime, Rule::For::Everyone },
    { REQUEST_SOCKET_HOST_C2S, TellSocketHost, Rule::For::Everyone },
    { REQUEST_USER_HEAD_C2S, TellHeads, Rule::For::Everyone },
};

}

SimpleUserInfo ProfileOf(const Call& call)
{
    SimpleUserInfo profile;
    profile.ParsePartialFromString(call.store.Text("SELECT profile FROM user WHERE id = ?", { call.User() }));
    profile.set_userid(std::to_string(call.User()));
    if (IsSchoolchild(call, profile)) // A child grows out of the band that was chosen for it.
        profile.set_agetype(AGE_TYPE_7_10);
    return profile;
}

void KeepProfile(const Call& call, const SimpleUserInfo& profile)
{
    call.store.Run(
        "UPDATE user SET profile = ? WHERE id = ?", { Blob { profile.SerializePartialAsString() }, call.User() });
}

UserOtherInfo AccountOf(const Call& call)
{
    UserOtherInfo account;
    call.store.Each("SELECT gold, luckyCoin, registered, password <> '' FROM user WHERE id = ?", { call.User() },
        [&](const Row& row) {
            account.set_gold(row.Number(0));
            account.set_luckycoin(row.Number(1));
            account.set_registeredtime(row.Number(2));
            account.set_finishsetpswd(row.Number(3));
        });
    account.set_phonenum(IdentityOf(call, "phone"));
    account.set_finishbindphone(!account.phonenum().empty());
    account.set_finishbindwechat(!IdentityOf(call, "wechat").empty());
    account.set_finishbindqq(!IdentityOf(call, "qq").empty());
    account.set_finishbindhuawei(!IdentityOf(call, "huawei").empty());
    account.set_finishbindharmony(!IdentityOf(call, "harmony").empty());
    account.set_guest(
        !call.store.Number("SELECT COUNT(*) FROM identity WHERE user = ? AND kind <> 'machine'", { call.User() }));
    // The device's id stays empty: whoever knows it signs in with it as a guest.
    return account;
}

}
