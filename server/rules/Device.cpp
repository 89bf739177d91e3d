// What a device says of itself, and which version of the app there is.
#include "server/Call.h"

using namespace protocol;

namespace {

// The asking app is always the newest: any other version would be offered to it as an update.
ErrorCode TellVersion(Call& call)
{
    RequestAppInfo_S2C& answer = *call.answer.mutable_requestappinfo();
    const std::string& version = call.request.version();
    const size_t lastPoint = version.rfind('.');
    answer.set_version(lastPoint == std::string::npos ? "2.7.0" : version.substr(0, lastPoint) + ".0");
    answer.set_size("60");
    answer.set_forceupdate(false);
    answer.set_updateinfo("修复了一些小问题。");
    return fine;
}

ErrorCode Forget(Call&) { return fine; }

ErrorCode ConfirmNotice(Call& call)
{
    call.store.Run("DELETE FROM note WHERE user = ? AND name = 'notice'", { call.User() });
    return fine;
}

const Rule rules[] = {
    { REQUEST_APP_INFO_C2S, TellVersion, Rule::For::Everyone },
    { REPORT_PHONE_INFO_C2S, Forget, Rule::For::Everyone },
    { REPORT_USER_INFO_C2S, Forget, Rule::For::Everyone },
    { REPORT_DEVICE_TRACK_C2S, Forget, Rule::For::Everyone },
    { REPORT_USER_TRACK_C2S, Forget, Rule::For::Everyone },
    { REPORT_ERROR_LOG_C2S, Forget, Rule::For::Everyone },
    { REPORT_SHARE_C2S, Forget, Rule::For::Everyone },
    { REPORT_RECEIVE_NOTICE_C2S, ConfirmNotice },
};

}
