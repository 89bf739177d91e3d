#include "net/OSSUtils.h"
#include "net/ServerTimeManager.h"
#include "net/tests/Net.h"

TEST_F(Net, TheServersClockGoesOnWhateverTheDevicesSays)
{
    ServerTimeManager::RequestServerTime();
    Pass(0.1);
    Pass(90);
    EXPECT_NEAR(double(ServerTimeManager::GetServerTimestamp()), 1'767'000'000 + now, 1.1);
    setenv("TZ", "Europe/London", 1); // where clocks went otherwise in 1970
    tzset();
    EXPECT_EQ(TextOf(ServerTimeManager::Now()).substr(0, 16), "2025-12-29 09:21");
    unsetenv("TZ");
    tzset();
}

TEST_F(Net, PicturesGetAPublicAddressEachAndLogsKeepTheirName)
{
    OSSUtils::store = { .accessKeyId = "app", .accessKeySecret = "net" };
    std::vector<std::string> addresses;
    OSSUtils::UploadFilesToOSS(
        { "one", std::nullopt, "two" }, UploadFileType::Feedback, [&](const auto& all) { addresses = all; });
    Pass(0.1);
    ASSERT_EQ(addresses.size(), 2);
    std::string body;
    const std::string before = "http://127.0.0.1:1" + addresses[1].substr(addresses[1].find("/tivora_app"));
    transport->Ask(
        { .url = OSSUtils::AddressNow(before) }, [&](const Transport::Answer& answer) { body = answer.body; });
    Pass(0.1);
    EXPECT_EQ(body, "two");

    ASSERT_TRUE(WriteFile(folder + "/2020-1-1.txt", "log"));
    std::string address;
    OSSUtils::UploadLogErrorToOSS(folder + "/2020-1-1.txt", [&](const std::string& there) { address = there; });
    Pass(0.1);
    EXPECT_TRUE(address.ends_with("/tivora_app/error_log/2020-1-1.txt")) << address;

    Reach(false);
    addresses = { "before" };
    OSSUtils::UploadFilesToOSS({ "three" }, UploadFileType::Feedback, [&](const auto& all) { addresses = all; });
    Pass(0.1);
    EXPECT_TRUE(addresses.empty());
}

// Whatever ends on its way: a picture or a recording that nobody was given is gone with the next start.
TEST_F(Net, WhatNobodyWasGivenIsDeleted)
{
    OSSUtils::store = { .accessKeyId = "app", .accessKeySecret = "net" };
    std::vector<std::string> addresses;
    OSSUtils::UploadFilesToOSS(
        { "given", "not given" }, UploadFileType::Share_Pic, [&](const auto& all) { addresses = all; });
    Pass(0.1);
    ASSERT_EQ(addresses.size(), 2);
    OSSUtils::Keep("https://share.invalid/?id=" + addresses[0]);
    const auto isThere = [&](const std::string& address) {
        bool isFine = false;
        transport->Ask({ .url = address }, [&](const Transport::Answer& answer) { isFine = answer.IsFine(); });
        Pass(0.1);
        return isFine;
    };
    for (const bool hasNetwork : { false, true }) {
        Reach(hasNetwork);
        OSSUtils::DeleteUnused();
        Pass(0.1);
        Reach(true);
        EXPECT_TRUE(isThere(addresses[0]));
        EXPECT_EQ(isThere(addresses[1]), !hasNetwork);
    }
}
