#pragma once
#include "server/Call.h"
#include <set>

namespace server {
// What several families know of a user.
protocol::SimpleUserInfo ProfileOf(const Call& call);
void KeepProfile(const Call& call, const protocol::SimpleUserInfo& profile);
protocol::UserOtherInfo AccountOf(const Call& call);

// A phone's code stays valid for some minutes, until what it was asked for has succeeded: check it first, use it up at
// the end. The same request may then come again, since its answer can get lost. Whoever guesses wrongly too often has
// to wait.
protocol::ErrorCode CheckCode(Call& call, const std::string& phone, const std::string& code);
void UseUpCode(Call& call, const std::string& phone);
protocol::ErrorCode CheckPassword(Call& call, const std::string& phone, const std::string& password);

void DeleteAccount(Call& call, int64_t user); // with all that it has left anywhere
void EndUnusedAccounts(Call& call);

std::set<std::string> PicturesOf(const protocol::ReportFeedback_C2S& feedback); // as files below the uploads

void Give(const Call& call, const Facts::Gift& gift);
bool Owns(const Call& call, int item);
bool GiveItem(const Call& call, int item); // False when the user has it already, or there is none.
void RecommendSurvey(const Call& call, protocol::SurveyInfo& info);
}
