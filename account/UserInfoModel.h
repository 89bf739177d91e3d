#pragma once
#include "stage/Event.h"
#include "stage/Fields.h"
#include "stage/PerRun.h"
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace protocol {
class RequestTrainingReminder_S2C;
class SimpleUserInfo;
class UserOtherInfo;
enum AgeType : int;
enum LoginType : int;
enum Sex : int;
}

// The child: name, looks, age. Nothing here is told by itself; RefreshUserSimpleData tells all at once.
struct SimpleUserInfoModel {
    FIELDS(userId, nick, avatar, Suit, BG, birthday, springBox, IsNewUser)
    STATE(sex, ageType, loginType)
    std::string userId, nick;
    std::string avatar; // "shop_avatar_" and the id of a built-in one, or the address of a picture
    std::string Suit, BG;
    int64_t birthday = 0; // milliseconds since 1970
    protocol::Sex sex {};
    protocol::AgeType ageType {};
    bool springBox = false, IsNewUser = false;
    protocol::LoginType loginType {};
};

// The account
struct UserOtherInfoModel {
    FIELDS(goldNum, luckyCoin, registeredTime, isGuest, isFinishBindPhone, isFinishBindWechat, isFinishBindQQ,
        isFinishSetPswd, phoneNum)
    int64_t goldNum = 0, luckyCoin = 0;
    int64_t registeredTime = 0; // milliseconds since 1970
    bool isGuest = false, isFinishBindPhone = false, isFinishBindWechat = false, isFinishBindQQ = false;
    bool isFinishSetPswd = false;
    std::string phoneNum;
};

enum class ChackPhoneCodeType { None, BindWQChack, BindPhoneChack };
enum class SetResetPswdType { None, SetResetPswdNodeType, ForgetPasswordNodeType };
CHOICES(SetResetPswdType, None, SetResetPswdNodeType, ForgetPasswordNodeType)

// Who is signed in. Every screen reads it here, and hears when it changes.
class UserInfoModel : public Thing {
public:
    STATE(simpleUser)
    static UserInfoModel& Instance();
    static void ClearLoginState(); // An empty one takes its place.

    SimpleUserInfoModel simple;
    UserOtherInfoModel other;
    const protocol::SimpleUserInfo& SimpleUser() const { return *simpleUser; } // the server's last record
    protocol::SimpleUserInfo& SimpleUser() { return *simpleUser; }

    Event<const SimpleUserInfoModel&> userSimpleInfoChange;
    Event<const UserOtherInfoModel&> userOtherInfoChange;
    Event<int64_t> usergoldChange;
    Event<int> AgeTypeChanged;

    // Kept from the login that says so until the parents have seen how the abilities grow
    static std::string ValueGuidanceKey();
    int Age() const; // 3 to 10
    std::string GetInteriorHeadId() const;
    void SetAgeType(protocol::AgeType value);

    void HearProfile(const protocol::SimpleUserInfo& told); // by the server, which may not know all yet
    void RefreshUserSimpleData(const protocol::SimpleUserInfo& info);
    void ChangeProfile(const protocol::SimpleUserInfo& changed); // only what that carries
    void Remember(); // a child that was here before: without a network it keeps its name and its suit
    void RefreshUserOtherInfoData(const protocol::UserOtherInfo& info);
    void RefreshGoldNum(int64_t num);
    void AddGoldNum(int64_t gold) { RefreshGoldNum(other.goldNum + gold); }

    bool isReminder = false;
    std::vector<int> trainingReminder; // weekdays
    std::string trainingReminderTime;
    void RefreshTrainingReminder(const protocol::RequestTrainingReminder_S2C& answer);
    void SetReminderOnPhone() const; // It rings there.

    // ---- For the whole run ----
    static inline PerRun<bool> logining { false }; // signed in, and not out again
    static inline PerRun<::ChackPhoneCodeType> chackPhoneCodeType { ::ChackPhoneCodeType::None };
    static inline PerRun<::SetResetPswdType> setResetPswdType { ::SetResetPswdType::None };

    // ---- Kept on the device ----
    struct Flag {
        std::string_view key;
        operator bool() const;
        const Flag& operator=(bool value) const;
    };
    static constexpr std::string_view guestKey = "guest";          // the user to whom this device alone leads
    static constexpr std::string_view accountKey = "account";      // the phone of the last one who is no guest
    static constexpr std::string_view endingKey = "endingAccount"; // whose end was asked for, and not answered yet
    static constexpr Flag IsLogonByPhone { "IsLogonByPhone" }, IsLogonByWQ { "IsLogonByWQ" };
    static constexpr Flag IsDeviceFinishQues { "IsDeviceFinish" }; // A guest has answered the first questions here.

private:
    UserInfoModel();
    ~UserInfoModel() override;
    friend std::default_delete<UserInfoModel>;
    std::unique_ptr<protocol::SimpleUserInfo> simpleUser;
};
