#include "utils/MathUtils.h"
#include "utils/StringUtils.h"
#include <gmock/gmock.h>

using namespace Util;
using namespace Util::MathUtils;

TEST(MathUtils, WholeNumbers)
{
    EXPECT_EQ(Gcd(12, 18), 6);
    EXPECT_THROW(Gcd(0, 5), std::domain_error);
    EXPECT_EQ(Lcm(4, 6), 12);
    EXPECT_EQ(ToThePowerOf(3, 4), 81);
    EXPECT_EQ(ToThePowerOf(-1, 2'000'000'001), -1);
    EXPECT_EQ(ToThePowerOf(5, 0), 1);
    EXPECT_THROW(ToThePowerOf(0, 0), std::domain_error);
    EXPECT_THROW(ToThePowerOf(2, 31), std::overflow_error);

    EXPECT_EQ(NextPow2(5u), 8u);
    EXPECT_EQ(NextPow2(-3), 1);
    EXPECT_EQ(NextPow2(int8_t(64)), 64);
    EXPECT_THROW(NextPow2(int8_t(65)), std::overflow_error);
    EXPECT_THROW(NextPow2(uint8_t(129)), std::overflow_error);
    EXPECT_TRUE(IsPow2(int64_t(64)));
    EXPECT_FALSE(IsPow2(int64_t(0)));
    EXPECT_EQ(ReverseByteOrder(0x01020304), 0x04030201);
}

TEST(MathUtils, ChancesAreTrue)
{
    int hits = 0;
    for (int i = 0; i < 100'000; ++i)
        hits += P(0.3f);
    EXPECT_NEAR(hits, 30'000, 5 * std::sqrt(21'000));
    EXPECT_TRUE(P(1));
    EXPECT_FALSE(P(0));
}

// Worked out from the formula of each curve, at a quarter and at three quarters of its time.
TEST(MathUtils, CurvesPassThroughTheirPoints)
{
    struct Case {
        Ease ease;
        float quarter, threeQuarters;
    };
    for (const auto& [ease, quarter, threeQuarters] : {
             Case { Ease::Linear, 0.25f, 0.75f },
             Case { Ease::InSine, 0.0761205f, 0.6173166f },
             Case { Ease::OutSine, 0.3826834f, 0.9238795f },
             Case { Ease::InOutSine, 0.1464466f, 0.8535534f },
             Case { Ease::OutQuad, 0.4375f, 0.9375f },
             Case { Ease::InOutCubic, 0.0625f, 0.9375f },
             Case { Ease::InQuart, 0.00390625f, 0.3164063f },
             Case { Ease::OutQuint, 0.7626953f, 0.9990234f },
             Case { Ease::InExpo, 0.0055243f, 0.1767767f },
             Case { Ease::InOutExpo, 0.015625f, 0.984375f },
             Case { Ease::OutCirc, 0.6614378f, 0.9682458f },
             Case { Ease(99), 0.4375f, 0.9375f },
         }) {
        EXPECT_NEAR(Evaluate(ease, 0.5f, 2), quarter, 1e-6) << int(ease);
        EXPECT_NEAR(Evaluate(ease, 1.5f, 2), threeQuarters, 1e-6) << int(ease);
        EXPECT_FLOAT_EQ(Evaluate(ease, 0, 2), 0) << int(ease);
        EXPECT_FLOAT_EQ(Evaluate(ease, 2, 2), 1) << int(ease);
    }
}

TEST(MathUtils, PartsAndPaths)
{
    EXPECT_THAT(Participation(10, 4), testing::ElementsAre(1.25f, 3.75f, 6.25f, 8.75f));
    EXPECT_THROW(Participation(10, 0), std::out_of_range);
    const std::vector<Vec2> arc { { 0, 0 }, { 0, 8 }, { 8, 8 } };
    EXPECT_EQ(BezierInterpolate(arc, 0.5f), (Vec2 { 2, 6 }));
    EXPECT_EQ(BezierInterpolate(arc, 3), (Vec2 { 8, 8 }));
    EXPECT_EQ(BezierInterpolate(std::vector<Vec3>(), 0.5f), Vec3());
}

TEST(StringUtils, LeaveOutBlanksAndAddColour)
{
    EXPECT_EQ(StringUtils::SpaceFree(" 中 文\t\r\n\f\v"), "中文\v");
    EXPECT_EQ(StringUtils::Split("a,,b,", ','), (std::vector<std::string> { "a", "", "b" }));
    EXPECT_TRUE(StringUtils::Split("", ',').empty());
    EXPECT_EQ(StringUtils::ColoredString("x", { 1, 0.5f, 0, 2 }), "<color=#FF8000FF>x</color>");
}
