#pragma once
#include <string_view>
#include <type_traits>

// Heads a method whose body a loaded module may replace: every parameter, in order, and nothing else. Costs next to
// nothing while no module is loaded.
//
//     bool Card::IsPairOf(Ref<Card> other)
//     {
//         HOTFIX(other);
//         return other->pair == pair;
//     }
//     int Shop::Price(int level)       { HOTFIX_STATIC(level); return level * 10; }
//     Routine Card::Turn(bool up)      { HOTFIX_ROUTINE(up);   WAIT(Seconds(turnSeconds)); }
#define HOTFIX(...)                                                                                                    \
    ST_HOT_CHECK(__VA_ARGS__);                                                                                         \
    static_assert(std::is_pointer_v<decltype(this)>)
#define HOTFIX_STATIC(...)                                                                                             \
    ST_HOT_CHECK(__VA_ARGS__);                                                                                         \
    static_assert(HotHeadOf(__PRETTY_FUNCTION__).isStatic, "HOTFIX_STATIC is for static methods")
#define HOTFIX_ROUTINE(...) HOTFIX(__VA_ARGS__)

// ---- What stands behind HOTFIX ----

// What the compiler says of the method that it stands in: "virtual bool Card::IsPairOf(Ref<Card>) const"
struct HotHead {
    std::string_view name, owner; // "IsPairOf", "Card"
    int parameters = 0;
    bool isStatic = false, isVoid = false, isReference = false;
};

constexpr HotHead HotHeadOf(std::string_view text)
{
    HotHead head;
    head.isStatic = text.starts_with("static ");
    for (std::string_view word : { "static ", "virtual ", "constexpr " })
        if (text.starts_with(word))
            text.remove_prefix(word.size());

    int depth = 0; // of <>, () and []
    size_t begin = 0, colons = 0, i = 0;
    for (; i < text.size() && !(text[i] == '(' && depth == 0); ++i) {
        if (text[i] == '<' || text[i] == '(' || text[i] == '[')
            ++depth;
        else if (text[i] == '>' || text[i] == ')' || text[i] == ']')
            --depth;
        else if (text[i] == ' ' && depth == 0)
            begin = i + 1;
        else if (text[i] == ':' && depth == 0)
            colons = i;
    }
    head.isVoid = text.starts_with("void ");
    head.isReference = begin >= 2 && text[begin - 2] == '&';
    const std::string_view whole = text.substr(begin, i - begin); // "games::Card::IsPairOf"
    const size_t name = colons > begin ? colons + 1 - begin : 0;
    head.name = whole.substr(name, whole.find('[') - name); // Some compilers add "[abi:cxx11]".
    if (name) {
        head.owner = whole.substr(0, name - 2);
        head.owner = head.owner.substr(0, head.owner.find('<'));
        head.owner = head.owner.substr(head.owner.rfind(':') + 1);
    }

    depth = 0;
    for (const size_t first = ++i; i < text.size() && !(text[i] == ')' && depth == 0); ++i) {
        if (text[i] == '<' || text[i] == '(' || text[i] == '[')
            ++depth;
        else if (text[i] == '>' || text[i] == ')' || text[i] == ']')
            --depth;
        if (i == first || (text[i] == ',' && depth == 0))
            ++head.parameters;
    }
    return head;
}

template <class... A> std::integral_constant<int, sizeof...(A)> HotCount(const A&...);

#define ST_HOT_CHECK(...)                                                                                              \
    static_assert(decltype(HotCount(__VA_ARGS__))::value == HotHeadOf(__PRETTY_FUNCTION__).parameters,                 \
        "HOTFIX wants every parameter of the method");                                                                 \
    static_assert(!HotHeadOf(__PRETTY_FUNCTION__).isReference, "a method with HOTFIX cannot return a reference")
