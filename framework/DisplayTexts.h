#pragma once
#include "stage/Geometry.h"
#include <array>
#include <cstdint>
#include <string>
#include <string_view>

class Label;

// Numbers and names as people read them. Lengths count characters as the app's rules do: in UTF-16 units.
namespace MiscUtils {
std::string NumToString(int number);             // 0 to 99,999: 101 is "一百零一", 0 is empty
std::string NumToString(int64_t number);         // short: 35000 is "4万+"
int GetStringLengthByGBK(std::string_view text); // how wide it looks: a Latin letter is 1, a Chinese one 2
std::string ReduceStringToLength(std::string text, int length); // cut, and "..." after it, when it is wider
std::string GetRandomString(int length);
constexpr float GetMillionFromByte(int64_t bytes) { return float(bytes) / 1048576; } // in MB

Vec2 StrToV2(std::string_view text, char separator);
Vec3 StrToV3(std::string_view text, char separator);
Color StrToColor(std::string_view text, char separator); // "255,0,0" or with opacity; white when it is none
Color TryParseHtmlString(std::string_view text);         // "#FFC940", "#FA0", "red"; white when it is none
float VectorAngle(Vec2 from, Vec2 to);                   // in degrees; below 0 for a turn to the left
}

namespace RuntimeTool {
inline std::string ReduceNickNameToLength(std::string text, int length)
{
    return MiscUtils::ReduceStringToLength(std::move(text), length);
}
std::string ConvertToChinese(std::string_view digit);        // "1" to "9"; others are empty
std::string ConvertChinese(std::string_view digit);          // the same in the user's language
std::string SetDayText(int dayOfWeek, bool isNeedShowToday); // 0 is Sunday
int ByteLength(std::string_view text);
float ConvertPointNum(float num, int count);  // cut to so many decimals
std::array<Color, 2> BrainColor(int ability); // 10, 20 … 60
Color BrainInk(int ability);                  // the dark one beside them
// White with the ink around it; on the light colours the ink alone can be read.
void WriteOnBrainColor(Label& label, int ability, float outline);
bool InputPassOnEndEdit(std::string_view text); // true: this cannot be a password
bool IsRightTelNum(std::string_view text);
}
