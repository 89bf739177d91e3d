#include "utils/WavUtility.h"
#include <cstring>
#include <gmock/gmock.h>

static int32_t NumberAt(const std::string& bytes, int at, int length = 4)
{
    int32_t number = 0;
    std::memcpy(&number, bytes.data() + at, length);
    return length == 2 ? int16_t(number) : number;
}

static std::string Encode(std::vector<float> samples, int channels)
{
    return WavUtility::FromAudioClip(Clip::Of("spoken", std::move(samples), channels, 16'000));
}

TEST(WavUtility, EveryPlayerReadsTheHeader)
{
    const std::string mono = Encode(std::vector<float>(16'000), 1);
    EXPECT_EQ(mono.size(), 32'044u);
    EXPECT_EQ(NumberAt(mono, 4), 32'036);
    EXPECT_EQ(NumberAt(mono, 40), 32'000);

    const std::string stereo = Encode({ 1, -1, 0.5f, 0 }, 2);
    EXPECT_EQ(stereo.substr(0, 16), std::string("RIFF\x2C\0\0\0WAVEfmt ", 16));
    EXPECT_EQ(NumberAt(stereo, 22, 2), 2);
    EXPECT_EQ(NumberAt(stereo, 28), 16'000 * 4);
    EXPECT_EQ(NumberAt(stereo, 32, 2), 4);
    EXPECT_EQ(NumberAt(stereo, 40), 8);
    EXPECT_EQ(NumberAt(stereo, 44, 2), 32767);
    EXPECT_EQ(NumberAt(stereo, 46, 2), -32767);
    EXPECT_EQ(NumberAt(stereo, 48, 2), 16384);

    const Clip read = Clip::Read("read", stereo);
    EXPECT_EQ(read.Channels(), 2);
    EXPECT_EQ(read.Length(), 2);
}

TEST(WavUtility, KeepsARecordingUnderItsTime)
{
    const Clip clip = Clip::Of("spoken", { 0.5f, 0 }, 1, 16'000);
    const Result<Path> file = WavUtility::SaveAudioClip(clip, testing::TempDir() + "recordings");
    ASSERT_TRUE(file);
    EXPECT_THAT(*file, testing::EndsWith(".wav"));
    EXPECT_EQ(*ReadFile(*file), WavUtility::FromAudioClip(clip));
}
