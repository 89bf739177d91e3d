#pragma once
#include "utils/Result.h"
#include <string>

namespace google::protobuf {
class Message;
}
namespace protocol {
class CommonResult_S2C;
class SimpleUserInfo;

void Change(SimpleUserInfo& profile, const SimpleUserInfo& changed); // only what the other one carries
}

// What travels is an envelope, Msg_C2S to the server and Msg_S2C from it. It names its content by an id and carries
// it in the one field that belongs to that id.

std::string NameOf(int id);        // 10022: "REPORT_GAME_SETTLE_C2S"; an unknown id as its number
int IdOf(const std::string& name); // 0 when there is none
int AnswerOf(int request);         // 10002 for the common result, 0 when nobody answers

const google::protobuf::Message* BodyOf(const google::protobuf::Message& envelope);
// Names the content and makes room for it; none for an id that travels alone.
google::protobuf::Message* AddBody(google::protobuf::Message& envelope, int id);

// Also a code that this app does not know yet.
int ErrorCodeOf(const protocol::CommonResult_S2C& result);
std::string ErrorNameOf(const protocol::CommonResult_S2C& result); // "ERROR_NORMAL"; an unknown one as its number

std::string ToJson(const google::protobuf::Message& message);
std::string ToLog(const google::protobuf::Message& message); // ToJson with every secret masked
Result<void> FromJson(const std::string& json, google::protobuf::Message& message);
