/*
 * Turns numbers, table cells and codes into what the screen shows, and measures and checks texts.
 * The functions keep no state and mostly stand alone; the StrTo functions share NumbersIn, and
 * WriteOnBrainColor takes its ink from BrainInk. They treat bad input differently: some throw,
 * some log and give a default color, others return an empty text.
 */
#include "framework/DisplayTexts.h"
#include "framework/MultilingualManager.h"
#include "stage/Clock.h"
#include "stage/Label.h"
#include "stage/Log.h"
#include "stage/Random.h"
#include "stage/Script.h"
#include "stage/text/Characters.h"
#include "stage/text/Lines.h"
#include "utils/Dates.h"
#include "utils/LogUtils.h"
#include <charconv>
#include <fmt/format.h>
#include <numbers>
#include <stdexcept>

static constexpr std::string_view digits[] = { "零", "一", "二", "三", "四", "五", "六", "七", "八", "九" };

std::string MiscUtils::NumToString(int number)
{
    constexpr std::string_view units[] = { "", "十", "百", "千", "万" };
    // Five digits are as many as `units` has names for.
    if (number < 0 || number > 99999)
        throw std::invalid_argument("only 0 to 99,999 can be read out");
    const std::string figures = std::to_string(number);
    std::string text;
    bool hasGap = false;
    for (size_t i = 0; i < figures.size(); ++i) {
        const int digit = figures[i] - '0';
        if (digit == 0) {
            hasGap = true;
            continue;
        }
        // A zero is spoken only once a later digit follows, and a run of them only once: 1005
        // becomes 一千零五, while 120 ends as 一百二十.
        if (hasGap && !text.empty())
            text += digits[0];
        hasGap = false;
        text += digits[digit];
        text += units[figures.size() - 1 - i];
    }
    constexpr std::string_view one = "一";
    // 15 is read 十五, not 一十五. Only the start is shortened: 110 stays 一百一十.
    return text.starts_with("一十") ? text.substr(one.size()) : text;
}

std::string MiscUtils::NumToString(int64_t number)
{
    // A float keeps about seven digits, enough for the rounded forms; the last line prints the
    // exact number instead.
    const float n = float(number);
    // 123,456,789 becomes 1.23亿, and 12,345,678 below becomes 1.23千万.
    if (n >= 100'000'000)
        return fmt::format("{:.2f}亿", n / 100'000'000);
    if (n >= 10'000'000)
        return fmt::format("{:.2f}千万", n / 10'000'000);
    constexpr std::pair<float, std::string_view> sizes[] = { { 1'000'000, "百万+" }, { 10'000, "万+" },
        { 1'000, "千+" } };
    // Largest first, as the first size that fits is taken. 2,500 gives 2千+ and 3,500 gives 4千+;
    // 9,999 is still under 10,000 and gives 10千+.
    for (const auto& [size, word] : sizes)
        if (n >= size)
            return fmt::format("{}{}", std::lrint(n / size), word); // halves to even
    return std::to_string(number);
}

// ---- Lengths ----

static size_t Continued(char byte) { return (byte & 0xC0) == 0x80; }

int MiscUtils::GetStringLengthByGBK(std::string_view text)
{
    const int units = int(UnitsIn(text));
    // Chinese characters take three bytes in UTF-8 but count as two here: "a汉" has 4 bytes and 2
    // units, so 2 + 2 / 2 = 3.
    return units + (int(text.size()) - units) / 2;
}

std::string MiscUtils::ReduceStringToLength(std::string text, int length)
{
    if (GetStringLengthByGBK(text) <= length)
        return text;
    while (!text.empty() && GetStringLengthByGBK(text) > length - 2) {
        // Takes the continuation bytes first and then, below, the byte that leads them, so that no
        // character is cut in half.
        while (text.size() > 1 && Continued(text.back()))
            text.pop_back();
        text.pop_back();
    }
    return text + "...";
}

int RuntimeTool::ByteLength(std::string_view text)
{
    int length = 0;
    // Looks only at the byte that begins a character: "a" counts 1, "é" 1, "汉" 2 and an emoji that
    // begins with F0 counts 4.
    for (size_t i = 0; i < text.size(); ++i)
        if (!Continued(text[i])) // U+0080 to U+00FF begin with C2 or C3.
            length += uint8_t(text[i]) <= 0xC3 ? 1 : uint8_t(text[i]) >= 0xF0 ? 4 : 2;
    return length;
}

std::string MiscUtils::GetRandomString(int length)
{
    constexpr std::string_view letters = "1234567890ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    std::string text;
    for (int i = 0; i < length; ++i)
        text += letters[Random::Below(int(letters.size()))];
    return text;
}

// ---- Values from tables ----

static std::vector<float> NumbersIn(std::string_view text, char separator)
{
    std::vector<float> numbers;
    while (!text.empty()) {
        std::string_view part = text.substr(0, text.find(separator));
        text.remove_prefix(std::min(part.size() + 1, text.size()));
        // from_chars does not skip spaces by itself.
        part.remove_prefix(std::min(part.find_first_not_of(' '), part.size()));
        float number = 0;
        // Reads as far as the number goes, so "12px" gives 12. An empty part throws, as in "1,,2",
        // but a separator at the very end adds no part.
        if (std::from_chars(part.data(), part.data() + part.size(), number).ec != std::errc())
            throw std::invalid_argument("not a number: " + std::string(part));
        numbers.push_back(number);
    }
    return numbers;
}

Vec2 MiscUtils::StrToV2(std::string_view text, char separator)
{
    const std::vector<float> v = NumbersIn(text, separator);
    // at() throws std::out_of_range when there are too few numbers; more than needed are ignored.
    return { v.at(0), v.at(1) };
}

Vec3 MiscUtils::StrToV3(std::string_view text, char separator)
{
    const std::vector<float> v = NumbersIn(text, separator);
    return { v.at(0), v.at(1), v.at(2) };
}

Color MiscUtils::StrToColor(std::string_view text, char separator)
{
    const std::vector<float> v = NumbersIn(text, separator);
    // The cells run from 0 to 255, the Color from 0 to 1: "255,0,0" becomes 1, 0, 0 with alpha 1.
    // A wrong count is logged and gives the default color, but a part that is no number throws in
    // NumbersIn.
    if (v.size() == 3 || v.size() == 4)
        return { v[0] / 255, v[1] / 255, v[2] / 255, v.size() == 4 ? v[3] / 255 : 1 };
    LogUtils::Log("StrToColor 转换失败 = " + std::string(text));
    return {};
}

Color MiscUtils::TryParseHtmlString(std::string_view text)
{
    if (const std::optional<Color> color = ColorOf(text))
        return *color;
    WriteLog(LogKind::Error, "颜色转换失败 已给默认白色  错误色值：" + std::string(text));
    return {};
}

float MiscUtils::VectorAngle(Vec2 from, Vec2 to)
{
    const float lengths = from.Length() * to.Length();
    // A vector without length would divide by zero and counts as angle 0. The clamp is for
    // rounding: just above 1, acos would give NaN.
    const float cosine = lengths == 0 ? 1 : std::clamp((from.x * to.x + from.y * to.y) / lengths, -1.f, 1.f);
    const float angle = std::acos(cosine) * 180 / std::numbers::pi_v<float>;
    // The sign tells the direction: from (1, 0) to (0, 1) the cross product is 1 and the result
    // -90, the other way round it is 90.
    return from.x * to.y - from.y * to.x > 0 ? -angle : angle;
}

// ---- Texts ----

static int DigitOf(std::string_view digit)
{
    // 0 stands for "not a single digit from 1 to 9", so "0", "12" and an empty text all give the
    // callers an empty result.
    return digit.size() == 1 && digit[0] >= '1' && digit[0] <= '9' ? digit[0] - '0' : 0;
}

std::string RuntimeTool::ConvertToChinese(std::string_view digit)
{
    // The Chinese numeral itself serves as the text's id: "3" looks up 三.
    return DigitOf(digit) ? MultilingualManager::GetTextDescribeFromId(digits[DigitOf(digit)]) : "";
}

std::string RuntimeTool::ConvertChinese(std::string_view digit)
{
    // The digit plus one is padded to four places: "3" gives 30000700040.
    return DigitOf(digit) ? MultilingualManager::GetTextDescribeFromId(fmt::format("300007{:04}0", DigitOf(digit) + 1))
                          : "";
}

std::string RuntimeTool::SetDayText(int dayOfWeek, bool isNeedShowToday)
{
    // Sunday comes first, because dayOfWeek counts like tm_wday, where Sunday is 0.
    constexpr std::string_view ids[] = { "30000300580", "30000300520", "30000300530", "30000300540", "30000300550",
        "30000300560", "30000300570" };
    if (dayOfWeek < 0 || dayOfWeek > 6)
        return "";
    const std::time_t now = std::time_t(Clock::WallSeconds());
    if (isNeedShowToday && std::localtime(&now)->tm_wday == dayOfWeek)
        return "今日";
    return MultilingualManager::GetTextDescribeFromId(ids[dayOfWeek]);
}

float RuntimeTool::ConvertPointNum(float num, int count)
{
    // The cast drops the rest instead of rounding: 2.57 with count 1 becomes 25.7, then 25, then
    // about 2.5.
    return float(int64_t(num * std::pow(10.f, float(count)))) * std::pow(0.1f, float(count));
}

std::array<Color, 2> RuntimeTool::BrainColor(int ability)
{
    constexpr auto rgb = [](int r, int g, int b) { return Color { r / 255.f, g / 255.f, b / 255.f }; };
    constexpr std::array<Color, 2> colors[] = { { rgb(198, 168, 255), rgb(180, 140, 255) },
        { rgb(255, 124, 94), rgb(250, 103, 69) }, { rgb(79, 203, 255), rgb(63, 181, 255) },
        { rgb(88, 226, 143), rgb(69, 210, 125) }, { rgb(255, 110, 159), rgb(244, 77, 133) },
        { rgb(255, 229, 107), rgb(255, 213, 69) } };
    // Abilities are numbered 10, 20 and so on to 60, so 30 takes the third pair. Any other number
    // gives two fully transparent colors.
    if (ability % 10 != 0 || ability < 10 || ability > 60)
        return { Color { 0, 0, 0, 0 }, Color { 0, 0, 0, 0 } };
    return colors[ability / 10 - 1];
}

Color RuntimeTool::BrainInk(int ability)
{
    constexpr const char* inks[] = { "#4A2F96", "#8A2412", "#0E4C86", "#0C4433", "#8C1546", "#6B3A12" };
    // Takes the same numbers as BrainColor, but answers others with opaque black.
    return ability % 10 == 0 && ability >= 10 && ability <= 60 ? MiscUtils::TryParseHtmlString(inks[ability / 10 - 1])
                                                               : Color { 0, 0, 0 };
}

void RuntimeTool::WriteOnBrainColor(Label& label, int ability, float outline)
{
    const bool isLight = ability == 40 || ability == 60;
    // Set before SetColor, which reads it back: on the light grounds 40 and 60 the ink becomes the
    // letters' own color and the outline goes; elsewhere it surrounds letters in the default
    // color.
    label.outlineColor = BrainInk(ability);
    label.outline = isLight ? 0 : outline;
    label.SetColor(isLight ? label.outlineColor : Color());
    label.Redraw();
}

bool RuntimeTool::InputPassOnEndEdit(std::string_view text)
{
    // One space or one byte outside ASCII is enough for true; an empty text gives false.
    return std::ranges::any_of(text, [](char byte) { return uint8_t(byte) > 0x7F || byte == ' '; });
}

// The length is tested first, so text[0] is not read from an empty text.
bool RuntimeTool::IsRightTelNum(std::string_view text) { return UnitsIn(text) == 11 && text[0] == '1'; }

CALLS(MiscUtils::GetStringLengthByGBK, MiscUtils::ReduceStringToLength, MiscUtils::GetRandomString,
    MiscUtils::GetMillionFromByte, MiscUtils::StrToV2, MiscUtils::StrToV3, MiscUtils::StrToColor,
    MiscUtils::TryParseHtmlString, MiscUtils::VectorAngle)

CALLS(RuntimeTool::ReduceNickNameToLength, RuntimeTool::ConvertToChinese, RuntimeTool::ConvertChinese,
    RuntimeTool::SetDayText, RuntimeTool::ByteLength, RuntimeTool::ConvertPointNum, RuntimeTool::BrainColor,
    RuntimeTool::BrainInk, RuntimeTool::WriteOnBrainColor, RuntimeTool::InputPassOnEndEdit, RuntimeTool::IsRightTelNum)
