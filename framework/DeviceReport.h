#pragma once
#include "framework/EternalAppObject.h"
#include "framework/Location.h"
#include "framework/Native.h"
#include "utils/MiscUtils.h"

// What the server learns of a device: before the sign-in as ReportPhoneInfo_C2S, and then of the user's own as
// ReportUserInfo_C2S. Both have the same fields.
template <class Report> void FillDeviceReport(Report& report, const std::optional<MiscUtils::Location>& location)
{
    if (location) {
        report.set_longitude(location->longitude);
        report.set_latitude(location->latitude);
        report.set_city(location->city);
    }
    report.set_machinecode(MiscUtils::GetDeviceUniqueIdentifier());
    report.set_channel(MiscUtils::GetChannel());
    report.set_phonemodel(MiscUtils::GetDeviceModel());
    report.set_phonesystemversion(MiscUtils::GetSystemVersion());
    report.set_downloadkey(EternalAppObject::Instance->RecordDownLoadKey());
    report.set_androidid(MiscUtils::GetAndroidId());
    report.set_idfa(MiscUtils::GetDeviceIMEI_IDFA());
    report.set_imei(MiscUtils::GetDeviceIMEI_IDFA());
    report.set_mac(MiscUtils::GetDeviceMacAddress());
}
