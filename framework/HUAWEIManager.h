#pragma once
#include "stage/Fields.h"
#include <functional>
#include <string>
#include <string_view>

// Accounts of the phone's own maker, on phones of that channel.
namespace HUAWEI {
struct SDKCallBack { // what the phone answers
    FIELDS(isSuccess, result, failed)
    bool isSuccess = false;
    std::string result;
    int failed = -1; // its reason
};
struct UserInfo {
    FIELDS(json, openId, unionId, nickName, avatar, sex)
    std::string json, openId, unionId, nickName, avatar, sex;
};
struct Tool {
    static bool IsPhoneModel(std::string_view text); // whether the device's model has it in its name
};
}

struct HUAWEIManager {
    using Heard = std::function<void(const HUAWEI::SDKCallBack&)>;
    static void Login(Heard completion); // The latest one hears the answer.
    static void LoginOut(Heard completion);
    static void CheckUpdateForce(Heard action);
    static void UpdateForce();
};
