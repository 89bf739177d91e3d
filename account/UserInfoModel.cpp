/*
 * Keeps the child and the account that are signed in. Messages from the server reach the static
 * handlers at the end, which pass them to the one instance; its methods set the fields, store some
 * of them on the device and raise the events. The child is held twice, as the protocol's record in
 * simpleUser and as plain fields in simple, and RefreshUserSimpleData brings the two in step.
 * Session::userId has to be set before Remember or ChangeProfile, as both go by it.
 */
#include "account/UserInfoModel.h"
#include "framework/Native.h"
#include "framework/RuntimeTool.h"
#include "net/MessageProcessor.h"
#include "net/OfflineQueue.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "stage/Script.h"
#include "utils/Dates.h"
#include "utils/Preferences.h"
#include "utils/Session.h"
#include <charconv>
#include <fmt/ranges.h>

static PerRun<std::unique_ptr<UserInfoModel>> instance;

constexpr const char* lastProfile = "lastProfile"; // as the server last told it

UserInfoModel::UserInfoModel()
    : simpleUser(std::make_unique<protocol::SimpleUserInfo>())
{
}
UserInfoModel::~UserInfoModel() = default;

UserInfoModel& UserInfoModel::Instance()
{
    // Made at the first use and again after ClearLoginState. A reference kept across that call
    // points to a deleted object, so ask for it anew.
    if (!*instance)
        instance->reset(new UserInfoModel);
    return **instance;
}

void UserInfoModel::ClearLoginState()
{
    // The events are members, so whoever listened to the old instance is not connected to the next
    // one.
    instance->reset();
    logining = false;
    Session::token->clear();
    Session::userId->clear();
    // The account key, the guest key and the flags are not among these and outlast the sign-out.
    for (const char* key : { "tk", "tkt", "userId", lastProfile })
        Preferences::Delete(key);
}

// ---- The child ----

void UserInfoModel::RefreshUserSimpleData(const protocol::SimpleUserInfo& info)
{
    // SimpleUser() hands out the record itself for changing, so info may be that very object; then
    // only the plain fields have to follow.
    if (&info != simpleUser.get())
        *simpleUser = info;
    // Another child must not keep the former one's looks when its list names none. The comparison
    // needs the former id, so it comes before the new one is stored.
    if (simple.userId != info.userid()) // Of the same child a short record takes nothing off.
        simple.BG = simple.Suit = "";
    simple.userId = info.userid();
    *Session::userId = info.userid();
    simple.nick = info.nickname();
    simple.avatar = info.avatar();
    simple.birthday = info.birthday();
    simple.sex = info.sex();
    simple.ageType = info.agetype();
    for (const protocol::DIY& worn : info.diylist()) {
        if (worn.diytype() == protocol::DIY_SCENE_BG)
            simple.BG = worn.value();
        if (worn.diytype() == protocol::DIY_USER_SUIT)
            simple.Suit = worn.value();
    }
    // A record without an id would replace the stored one, and Remember could not match it to a
    // signed-in user.
    if (!info.userid().empty())
        Preferences::SetText(lastProfile, ToJson(info));
    // Comes last, so that listeners find fields, session and stored record all up to date.
    userSimpleInfoChange(simple);
}

// What this device was told stands until the server has heard it.
void UserInfoModel::HearProfile(const protocol::SimpleUserInfo& told)
{
    *Session::userId = told.userid();
    protocol::SimpleUserInfo profile = told;
    // Changes that still wait in the queue are laid over the server's record. If it says nickname
    // A and a waiting request says B, the child goes on seeing B.
    for (const char* key : { "QuestionSelfInfo", "DayGift" })
        for (const protocol::Msg_C2S& kept : OfflineQueue::Kept(key))
            protocol::Change(profile, kept.requestresetuserinfo().simpleinfo());
    // A waiting change may have brought an id along; the one that the server told holds.
    profile.set_userid(told.userid());
    RefreshUserSimpleData(profile);
}

void UserInfoModel::Remember()
{
    protocol::SimpleUserInfo known;
    // The stored record counts only if it can be read and belongs to the user of this session;
    // otherwise nothing changes.
    if (FromJson(Preferences::GetText(lastProfile), known) && known.userid() == *Session::userId)
        RefreshUserSimpleData(known);
}

void UserInfoModel::ChangeProfile(const protocol::SimpleUserInfo& changed)
{
    // Starts from a copy of the whole record, so that what the change does not carry stays as it
    // was.
    protocol::SimpleUserInfo profile = *simpleUser;
    profile.set_userid(*Session::userId); // Before the first network only the session knows it.
    protocol::Change(profile, changed);
    RefreshUserSimpleData(profile);
}

// The id in front keeps the values of several users on one device apart.
std::string UserInfoModel::ValueGuidanceKey() { return *Session::userId + "ValueGuidanceDue"; }

int UserInfoModel::Age() const
{
    if (!simple.birthday) // A new child has told only its age band.
        return simple.ageType == protocol::AGE_TYPE_7_10 ? 7 : 3;
    // A computed age of 12 becomes 10, and 1 becomes 3.
    return std::clamp(RuntimeTool::GetAgeByNow(MiscUtils::BirthdayOf(simple.birthday)), 3, 10);
}

std::string UserInfoModel::GetInteriorHeadId() const
{
    constexpr std::string_view prefix = "shop_avatar_";
    // "shop_avatar_100005" gives "100005"; the address of a picture has no such prefix and gives
    // "100001".
    return simple.avatar.find(prefix) == std::string::npos ? "100001" : simple.avatar.substr(prefix.size());
}

static const Filler ownHead(RuntimeTool::interiorHeadId, [] { return UserInfoModel::Instance().GetInteriorHeadId(); });

void UserInfoModel::SetAgeType(protocol::AgeType value)
{
    if (simple.ageType == value)
        return;
    // Only the plain field changes, neither the record nor the stored profile. The next
    // RefreshUserSimpleData therefore sets the age band of its own record again.
    simple.ageType = value;
    AgeTypeChanged(value);
}

// ---- The account ----

void UserInfoModel::RefreshUserOtherInfoData(const protocol::UserOtherInfo& info)
{
    // Filled by position: the order must be that of the members in UserOtherInfoModel. Two of the
    // neighbouring bools in the wrong order would still compile.
    other = { info.gold(), info.luckycoin(), info.registeredtime(), info.guest(), info.finishbindphone(),
        info.finishbindwechat(), info.finishbindqq(), info.finishsetpswd(), info.phonenum() };
    if (other.isGuest)
        Preferences::Delete(accountKey);
    else // However it ends, even while the app is closed: the next sign-in begins with it.
        Preferences::SetText(accountKey, other.phoneNum);
    // The number is in place already; this call is for the listeners of usergoldChange.
    RefreshGoldNum(info.gold());
    userOtherInfoChange(other);
}

void UserInfoModel::RefreshGoldNum(int64_t num)
{
    // Takes the new total, not a difference; AddGoldNum works out the total first.
    other.goldNum = num;
    usergoldChange(num);
}

void UserInfoModel::RefreshTrainingReminder(const protocol::RequestTrainingReminder_S2C& answer)
{
    trainingReminder.assign(answer.days().begin(), answer.days().end());
    trainingReminderTime = answer.time();
    isReminder = answer.isreminder();
    SetReminderOnPhone();
}

void UserInfoModel::SetReminderOnPhone() const
{
    // Days 1, 3 and 5 go over as "1 3 5". With the reminder off the text is empty, though the days
    // stay in trainingReminder.
    const std::string days = isReminder ? fmt::format("{}", fmt::join(trainingReminder, " ")) : "";
    Native::Call(
        "Tool", "setReminder", { days, trainingReminderTime, std::string("今天的训练准备好了，亮亮在等你！") });
}

// ---- Kept on the device ----

UserInfoModel::Flag::operator bool() const { return Preferences::GetInt(key) == 1; }

// Const, because the flags are constexpr and hold only their key; the value goes straight to the
// device.
const UserInfoModel::Flag& UserInfoModel::Flag::operator=(bool value) const
{
    Preferences::SetInt(key, value);
    return *this;
}

// ---- What the server tells at any time ----

constexpr int beforeScreens = -1;

static const MessageProcessor::Arrival userInfo { protocol::REQUEST_USER_INFO_S2C,
    [](const protocol::Msg_S2C& msg) {
        if (!msg.has_requestuserinfo()) // The child keeps its name and coins.
            return;
        UserInfoModel::Instance().HearProfile(msg.requestuserinfo().simpleinfo());
        UserInfoModel::Instance().RefreshUserOtherInfoData(msg.requestuserinfo().otherinfo());
    },
    beforeScreens };

static const MessageProcessor::Arrival coins { protocol::REQUEST_REFRESH_CLIENT_CACHE_S2C,
    [](const protocol::Msg_S2C& msg) {
        for (const protocol::RefreshData& data : msg.requestrefreshclientcache().datas()) {
            const std::string& text = data.result();
            int64_t number = 0;
            const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
            // The whole text has to be a number: "120" is taken, while "12x" stops before its end
            // and an empty text gives an error.
            const bool isNumber = read.ec == std::errc() && read.ptr == text.data() + text.size();
            if (data.caches() == protocol::CACHE_TYPE_GOLD_NUM && isNumber) // Else the child keeps what it has.
                UserInfoModel::Instance().RefreshGoldNum(number);
        }
    },
    beforeScreens };

static const MessageProcessor::Arrival reminder { protocol::REQUEST_TRAINING_REMINDER_S2C,
    [](const protocol::Msg_S2C& msg) {
        // Without this part the message would read as no days and no reminder, and that would go
        // on to the phone.
        if (msg.has_requesttrainingreminder())
            UserInfoModel::Instance().RefreshTrainingReminder(msg.requesttrainingreminder());
    },
    beforeScreens };

// ---- What the server has accepted ----

static const MessageProcessor::Result profile { protocol::REQUEST_RESET_USER_INFO_C2S,
    [](const protocol::CommonResult_S2C& result) {
        // An accepted change comes back inside the result and is laid over the record; a success
        // without it changes nothing here.
        if (!result.success()) // The record was changed already: the server's own one takes its place.
            MessageProcessor::SendHttpMessage(protocol::REQUEST_USER_INFO_C2S);
        else if (result.has_c2s())
            UserInfoModel::Instance().ChangeProfile(result.c2s().requestresetuserinfo().simpleinfo());
    },
    beforeScreens };

static const MessageProcessor::Result binding { protocol::REQUEST_BIND_THIRD_ACCOUNT_C2S,
    [](const protocol::CommonResult_S2C& result) {
        using Account = UserOtherInfoModel;
        using Type = ChackPhoneCodeType;
        // Each row ties the text in the result's params to the flag that it sets and the type that
        // it leaves behind. A text without a row sets no flag.
        constexpr std::tuple<std::string_view, bool Account::*, Type> kinds[] = {
            { "BIND_WECHAT", &Account::isFinishBindWechat, Type::BindWQChack },
            { "BIND_QQ", &Account::isFinishBindQQ, Type::BindWQChack },
            { "BIND_PHONE", &Account::isFinishBindPhone, Type::BindPhoneChack },
        };
        if (!result.success())
            return;
        for (const auto& [name, isBound, type] : kinds)
            if (result.params() == name) {
                Account& account = UserInfoModel::Instance().other;
                account.*isBound = true;
                // Whichever of the three is bound, the account is no guest's from then on.
                account.isGuest = false;
                UserInfoModel::chackPhoneCodeType = type;
                UserInfoModel::Instance().userOtherInfoChange(account);
            }
        // Only the flag of the phone has been set above; its number comes with the user info. If
        // no row matched, the type set before the request decides, as RequestCheckPhoneCode does.
        if (*UserInfoModel::chackPhoneCodeType == Type::BindPhoneChack)
            MessageProcessor::SendHttpMessage(protocol::REQUEST_USER_INFO_C2S);
    },
    beforeScreens };

CALLS_OF(UserInfoModel, Instance, simple, other, ClearLoginState, userSimpleInfoChange, userOtherInfoChange,
    usergoldChange, AgeTypeChanged, ValueGuidanceKey, Age, GetInteriorHeadId, SetAgeType, RefreshUserSimpleData,
    ChangeProfile, RefreshUserOtherInfoData, RefreshGoldNum, AddGoldNum, RefreshTrainingReminder, isReminder,
    trainingReminder, trainingReminderTime, logining)
