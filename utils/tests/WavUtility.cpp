#include "utils/WavUtility.h"
#include <cstring>
#include <gtest/gtest.h>

static int32_t NumberAt(const std::string& bytes, int at, int length = 4)
{
    int32_t number = 0;
    std::memcpy(&number, bytes.data() + at, length);
    return length == 2 ? int16_t(number) : number;
}

TEST(WavUtility, EveryPlayerReadsTheHeader)
{
    const std::string mono = WavUtility::FromAudioClip(std::vector<float>(16'000), 1, 16'000);
    EXPECT_EQ(mono.size(), 32'044u);
    EXPECT_EQ(NumberAt(mono, 4), 32'036);
    EXPECT_EQ(NumberAt(mono, 40), 32'000);

    const std::string stereo = WavUtility::FromAudioClip(std::vector<float> { 1, -1, 0.5f, 0 }, 2, 44'100);
    EXPECT_EQ(stereo.substr(0, 16), std::string("RIFF\x2C\0\0\0WAVEfmt ", 16));
    EXPECT_EQ(NumberAt(stereo, 22, 2), 2);
    EXPECT_EQ(NumberAt(stereo, 28), 44'100 * 4);
    EXPECT_EQ(NumberAt(stereo, 32, 2), 4);
    EXPECT_EQ(NumberAt(stereo, 40), 8);
    EXPECT_EQ(NumberAt(stereo, 44, 2), 32767);
    EXPECT_EQ(NumberAt(stereo, 46, 2), -32767);
    EXPECT_EQ(NumberAt(stereo, 48, 2), 16384);

    EXPECT_THROW(WavUtility::FromAudioClip(std::vector<float> { 1.1f }, 1, 16'000), std::out_of_range);
}
