#pragma once
#include "stage/Fields.h"
#include "stage/Hook.h"
#include <functional>

// A way of writing that the design has a name for: "heading", "title". The names and numbers come with the content.
struct TextStyle {
    FIELDS(font, size, lineHeight, color, outline, outlineColor, hasFixedDigits)

    std::string font;
    float size = 42, lineHeight = 60;
    Color color { 0.29f, 0.2f, 0.35f };
    float outline = 0;
    Color outlineColor;
    bool hasFixedDigits = false;

    static const TextStyle& Find(std::string_view name); // the plain one, with a line in the log, when there is none
    static void Refresh(); // The list is another one now. Labels that have been drawn keep what they took from it.

    // The text of the list: a line a style, "heading size=50 lineHeight=64 …"; the app puts its bundles behind it.
    static inline Hook<std::string()> list;
};

// The name of a style, as a field: templates are checked for it.
struct StyleName : std::string {
    using std::string::string;
    using std::string::operator=;
};
template <> struct Value<StyleName> {
    static constexpr Type type { .kind = Type::Named,
        .wants = "the name of a text style",
        .copy = CopyValue<StyleName>,
        .parse = [](void* to, std::string_view text) { return *static_cast<StyleName*>(to) = text, true; },
        .print = [](const void* from) -> std::string { return *static_cast<const StyleName*>(from); } };
};
