/*
 * Keeps the list of known component classes, and turns single values into text and back by their
 * Type. Enlist puts each ClassInfo at the head of a linked list, which Find walks by name. Parse
 * and Print switch on the kind and cast the untyped address to the C++ type that belongs to it, so
 * a wrong pairing of Type and address goes unnoticed here. Print calls itself for the fields of a
 * record.
 */
#include "stage/Fields.h"
#include <charconv>
#include <cstdlib>
#include <fmt/format.h>

// Null before any constructor of a static object runs, so classes can be enlisted from the
// start-up code of other .cpp files in whatever order that comes.
static ClassInfo* firstClass = nullptr;

void ClassInfo::Enlist(ClassInfo& info)
{
    // Compares addresses, not names. Linking the same info a second time would bend the list into
    // a ring or cut off a part of it, and the walks over it rely on a null at the end.
    for (const ClassInfo* known = firstClass; known; known = known->next)
        if (known == &info) { // The linker took one for the other.
            fmt::print(stderr, "Two components are called {}.\n", info.name);
            std::abort();
        }
    info.next = firstClass;
    firstClass = &info;
}

const ClassInfo* ClassInfo::First() { return firstClass; }

const ClassInfo* ClassInfo::Find(std::string_view name)
{
    // The list runs from the newest to the oldest, and ends in null when no class has the name.
    const ClassInfo* info = firstClass;
    while (info && info->name != name)
        info = info->next;
    return info;
}

const Field* FindField(std::span<const Field> fields, std::string_view name)
{
    for (const Field& field : fields)
        if (field.name == name)
            return &field;
    return nullptr;
}

const Field* ClassInfo::FindField(std::string_view field) const
{
    // The class itself comes before its bases, so its own field hides one of the same name further
    // down. Only fields are searched, not what STATE names.
    for (const ClassInfo* info = this; info; info = info->base)
        if (const Field* found = ::FindField(info->fields, field))
            return found;
    return nullptr;
}

// The whole text must be the number: "12px" fails, though 12 has been written to value by then. An
// empty text fails too. The plus is cut off because from_chars takes none; end stays right, as
// only the front moves.
template <class T> static bool ParseNumber(std::string_view text, T& value)
{
    const char* end = text.data() + text.size();
    if (!text.empty() && text[0] == '+')
        text.remove_prefix(1);
    const auto [stopped, error] = std::from_chars(text.data(), end, value);
    return error == std::errc() && stopped == end;
}

// Wants exactly count numbers. For "12,40" and two, the first ends at the comma and the last takes
// all that remains, so "1,2,3" fails at "2,3". Numbers read before a failure stay written.
static bool ParseNumbers(std::string_view text, float* values, size_t count)
{
    for (size_t i = 0; i < count; ++i) {
        const size_t comma = i + 1 < count ? text.find(',') : text.size();
        if (comma == text.npos || !ParseNumber(text.substr(0, comma), values[i]))
            return false;
        // After the last number comma is already the text's length, and one more would cut beyond
        // its end.
        text.remove_prefix(std::min(comma + 1, text.size()));
    }
    return true;
}

// #RGB, #RGBA, #RRGGBB or #RRGGBBAA
static bool ParseColor(std::string_view text, Color& color)
{
    if (text.empty() || text[0] != '#')
        return false;
    text.remove_prefix(1);
    uint32_t bits = 0;
    const auto [stopped, error] = std::from_chars(text.data(), text.data() + text.size(), bits, 16);
    if (error != std::errc() || stopped != text.data() + text.size())
        return false;
    if (text.size() == 3)
        bits = bits << 4 | 15;
    // Spreads four digits to one per byte, then doubles each by the factor 0x11. #F80 came here as
    // F80F with full alpha added; it becomes 0F08000F and then FF8800FF.
    if (text.size() == 3 || text.size() == 4)
        bits = ((bits >> 12) * 0x1000000 | (bits >> 8 & 15) * 0x10000 | (bits >> 4 & 15) * 0x100 | (bits & 15)) * 0x11;
    else if (text.size() == 6)
        bits = bits << 8 | 255;
    else if (text.size() != 8)
        return false;
    color = { (bits >> 24) / 255.f, (bits >> 16 & 255) / 255.f, (bits >> 8 & 255) / 255.f, (bits & 255) / 255.f };
    return true;
}

// Written as in the code, but for a small first letter where someone prefers it: Ease::InOut is "InOut" or "inOut".
static bool ParseChoice(std::span<const std::string_view> choices, std::string_view text, int& value)
{
    for (size_t i = 0; i < choices.size(); ++i) {
        // The bit 32 tells small letters from capitals in ASCII. The caller has ruled out an empty
        // text, which has no first letter to look at.
        if (text.size() == choices[i].size() && (text[0] | 32) == (choices[i][0] | 32)
            && text.substr(1) == choices[i].substr(1)) {
            value = int(i);
            return true;
        }
    }
    return false;
}

// False doesn't mean untouched: a bad text for a Bool leaves false behind, and a list of numbers
// may be half written. Whoever needs the old value must parse into a copy.
bool Parse(const Type& type, void* to, std::string_view text)
{
    switch (type.kind) {
    case Type::Bool:
        *static_cast<bool*>(to) = text == "yes" || text == "true";
        return text == "yes" || text == "no" || text == "true" || text == "false";
    case Type::Int:
        return ParseNumber(text, *static_cast<int*>(to));
    case Type::Long:
        return ParseNumber(text, *static_cast<int64_t*>(to));
    case Type::Float:
        return ParseNumber(text, *static_cast<float*>(to));
    case Type::Double:
        return ParseNumber(text, *static_cast<double*>(to));
    case Type::Text:
        static_cast<std::string*>(to)->assign(text);
        return true;
    case Type::Vec2: {
        Vec2& v = *static_cast<Vec2*>(to);
        if (text.find(',') == text.npos) // One number serves for both: scale=2
            return ParseNumber(text, v.x) && (v.y = v.x, true);
        return ParseNumbers(text, &v.x, 2);
    }
    case Type::Vec3: {
        Vec3& v = *static_cast<Vec3*>(to);
        if (text.find(',') == text.npos)
            return ParseNumber(text, v.x) && (v.y = v.z = v.x, true);
        v.z = 0;
        // Two numbers are enough: "3,4" gives 3,4,0, with the zero set just before.
        return ParseNumbers(text, &v.x, std::count(text.begin(), text.end(), ',') == 1 ? 2 : 3);
    }
    case Type::Edges: {
        Edges& e = *static_cast<Edges*>(to);
        if (text.find(',') == text.npos) {
            const bool isNumber = ParseNumber(text, e.left);
            // Spread even when the parse failed; the result alone says whether it counts.
            e = { e.left, e.left, e.left, e.left };
            return isNumber;
        }
        return ParseNumbers(text, &e.left, 4);
    }
    case Type::Color:
        return ParseColor(text, *static_cast<Color*>(to));
    case Type::Choice:
        return !text.empty() && ParseChoice(type.choices, text, *static_cast<int*>(to));
    case Type::Named:
        return type.parse(to, text);
    case Type::Thing:
    case Type::List:
    case Type::Record:
    case Type::Other:
        break;
    }
    return false;
}

std::string Print(const Type& type, const void* from)
{
    switch (type.kind) {
    case Type::Bool:
        return *static_cast<const bool*>(from) ? "yes" : "no";
    case Type::Int:
        return fmt::to_string(*static_cast<const int*>(from));
    case Type::Long:
        return fmt::to_string(*static_cast<const int64_t*>(from));
    case Type::Float:
        // Seven digits keep the text short: 0.1f comes out as 0.1.
        return fmt::format("{:.7g}", *static_cast<const float*>(from));
    case Type::Double:
        return fmt::to_string(*static_cast<const double*>(from));
    case Type::Text:
        return *static_cast<const std::string*>(from);
    case Type::Vec2: {
        const Vec2& v = *static_cast<const Vec2*>(from);
        return fmt::format("{:.7g},{:.7g}", v.x, v.y);
    }
    case Type::Vec3: {
        const Vec3& v = *static_cast<const Vec3*>(from);
        return fmt::format("{:.7g},{:.7g},{:.7g}", v.x, v.y, v.z);
    }
    case Type::Edges: {
        const Edges& e = *static_cast<const Edges*>(from);
        return fmt::format("{:.7g},{:.7g},{:.7g},{:.7g}", e.left, e.bottom, e.right, e.top);
    }
    case Type::Color: {
        const Color& c = *static_cast<const Color*>(from);
        // Rounded, not cut, so that a byte read by ParseColor comes back the same. Parts outside 0
        // to 1 are clamped first, else they would need more than two digits.
        const auto byte = [](float part) { return int(std::lround(std::clamp(part, 0.f, 1.f) * 255)); };
        return fmt::format("#{:02X}{:02X}{:02X}{:02X}", byte(c.r), byte(c.g), byte(c.b), byte(c.a));
    }
    case Type::Choice: {
        const size_t value = size_t(*static_cast<const int*>(from));
        // A value without a name is printed as its number.
        return value < type.choices.size() ? std::string(type.choices[value]) : fmt::to_string(value);
    }
    case Type::Named:
        return type.print(from);
    case Type::Thing:
        return static_cast<const RefBase*>(from)->Raw() ? "set" : "none";
    case Type::List:
        return fmt::format("{} items", type.count(from));
    case Type::Other:
        return "";
    case Type::Record:
        break;
    }
    std::string text;
    // Only records get here. A Rect gives a line such as "min=0,0 max=4,3", each part printed by
    // its own Type.
    for (const Field& field : type.fields())
        text += fmt::format("{}{}={}", text.empty() ? "" : " ", field.name, Print(*field.type, field.In(from)));
    return text;
}
