// What a device says of itself, and which version of the app there is.
#include "server/Call.h"
#include "utils/MiscUtils.h"

namespace server {

using namespace protocol;

namespace {

ErrorCode TellVersion(Call& call)
{
    RequestAppInfo_S2C& answer = *call.answer.mutable_requestappinfo();
    const Facts::Release& release = call.facts.release;
    const std::string& own = call.request.version();
    const size_t lastPoint = own.rfind('.');
    answer.set_version(!release.version.empty() ? release.version
            : lastPoint == std::string::npos    ? MiscUtils::GetInstalledVersion()
                                                : own.substr(0, lastPoint) + ".0");
    answer.set_size(release.size);
    answer.set_forceupdate(release.isForced);
    answer.set_updateinfo(release.notes);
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

}
