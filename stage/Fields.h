/*
 * Lets code find, read, write and copy the members of a class by name while the program runs, from
 * tables that are built at compile time. Value<T>::type maps a C++ type to a constant Type; FIELDS
 * and STATE make rows of Field, which join a name and an offset to such a Type; ClassInfo holds
 * the rows of a component and leads to its base. A caller looks up a Field, gets the member's
 * address from In, and passes it on with the Field's Type to Parse, Print or the functions in
 * Type. Addresses travel as void*, so the two must stay together.
 */
#pragma once
#include "stage/Geometry.h"
#include "stage/Ref.h"
#include <array>
#include <cstddef>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// One description per class. A class names its fields once, in its header:
//
//     class Card : public Component {
//     public:
//         FIELDS(face, pair, turnSeconds)
//     private:
//         Ref<Picture> face;
//         int pair = 0;
//         float turnSeconds = 0.25f;
//     };
//
// What else it knows while it runs is named by STATE(isTurning, turnedAt): of any type that can be copied. Modules and
// scripts read and set it like the others; templates, copies and themes leave it alone.
//
// and its .cpp makes it known: COMPONENT(Card, Component). From that come templates, copies, themes, scripts and the
// tree dump. A field of a new enum needs CHOICES(Ease, Linear, Out, Pop) below the enum; a plain struct with FIELDS of
// its own is a record, which templates add to lists.

class Component;
struct ClassInfo;
struct Field;
struct Method;
struct lua_State;

// Tells how to handle a value whose C++ type the caller doesn't know. Which of the pointers are
// set depends on the kind, so look at that first; the others stay null. VALUE_TYPE and CHOICES
// fill the first members by position and the other tables name them in order, so moving a member
// here breaks them.
struct Type {
    enum Kind : uint8_t {
        Bool,
        Int,
        Long,
        Float,
        Double,
        Text,
        Vec2,
        Vec3,
        Color,
        Edges,
        Choice,
        Named,
        Thing,
        List,
        Record,
        Other // in STATE
    };

    Kind kind;
    std::string_view wants; // "a number", for messages
    // Assigns with the type's own operator, so the target must be a living object and not raw
    // memory.
    void (*copy)(void* to, const void* from);

    // The place of a name in here is the value of the enum.
    std::span<const std::string_view> choices {}; // Choice

    bool (*parse)(void* to, std::string_view text) = nullptr; // Named: something that is known by a text, as a picture
    std::string (*print)(const void* from) = nullptr;

    const Type* item = nullptr; // List
    size_t (*count)(const void* list) = nullptr;
    // The address is good until the list changes its size. A vector doesn't check the index, so
    // ask count first.
    void* (*at)(void* list, size_t index) = nullptr;
    // New items of a vector start out as their type's default. A std::array ignores the call, so
    // ask count afterwards instead of relying on the number that was asked for.
    void (*resize)(void* list, size_t count) = nullptr;

    // Functions rather than ready tables, so that a Type can point to them while the rows
    // themselves are fetched only on use.
    std::span<const Field> (*fields)() = nullptr; // Record
    std::span<const Field> (*state)() = nullptr;
    std::span<const Method> (*methods)() = nullptr;
    // May be null, as for Rect, and may also give null, when the type can't be copied.
    std::shared_ptr<void> (*keep)(const void* from) = nullptr; // a copy with what stands in no field

    void (*toLua)(lua_State* lua, const void* from) = nullptr; // Other
    void (*fromLua)(lua_State* lua, int at, void* to) = nullptr;
};

// One row of a table: where a member lies in its class, and how to treat what is there.
struct Field {
    std::string_view name;
    // In bytes, counted from the start of the class that the table was made for.
    uint32_t at;
    const Type* type;
    // Null for values that are no references.
    const ClassInfo* of; // What a reference or a list of them points to

    // The owner must be the address of the very class whose table holds this row. As a void* it
    // isn't adjusted, so a pointer to a base that lies elsewhere in the object would lead to the
    // wrong bytes.
    void* In(void* owner) const { return static_cast<char*>(owner) + at; }
    const void* In(const void* owner) const { return static_cast<const char*>(owner) + at; }
};

// What is known of one component class. These are compared by address and linked to each other, so
// work with the one in infoOf and never with a copy.
struct ClassInfo {
    std::string_view name;
    const ClassInfo* base = nullptr;
    Component* (*make)() = nullptr;
    std::span<const Field> fields; // Its own; those of the bases stand there.
    std::span<const Field> state;
    std::span<const Method> methods;
    uint8_t callbacks = 0; // Those of the frame that the class has, as bits of Component::Callback
    // The next in the list of all known classes, written by Enlist. Null at the end, and also
    // while the class isn't enlisted.
    ClassInfo* next = nullptr;

    // True for the class itself as well as for whatever it derives from. It follows base, so it
    // tells the truth only once the infos along that chain are filled in.
    bool Is(const ClassInfo& other) const
    {
        for (const ClassInfo* info = this; info; info = info->base)
            if (info == &other)
                return true;
        return false;
    }
    const Field* FindField(std::string_view field) const; // in the bases too
    static const ClassInfo* Find(std::string_view name);
    static const ClassInfo* First();
    static void Enlist(ClassInfo& info);
};
// Being inline, there is one for each T in the whole program, whichever .cpp asks. Being
// constinit, it exists before start-up code runs, so pointers to it can stand in constant tables
// while its contents come later.
template <class T> inline constinit ClassInfo infoOf {}; // Its address serves before T is complete.

// Reads a value from its text form, as templates write it ("0.5", "12,40", "#FFC940", "yes"). False: it is none.
// References and lists have no text form.
bool Parse(const Type& type, void* to, std::string_view text);
// For people as much as for Parse: references, lists and records give a text too, such as "set" or
// "3 items", that Parse doesn't take back.
std::string Print(const Type& type, const void* from);
// Looks through this one table only and gives null when the name isn't there.
const Field* FindField(std::span<const Field> fields, std::string_view name);

// ---- What stands behind FIELDS ----

template <class T> void CopyValue(void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); }

// FIELDS leaves the name FieldsHere in the class as a mark. The check obeys access, so FIELDS in a
// private part makes the class look as if it had none.
template <class T>
concept HasFields = requires
{
    typename T::FieldsHere;
};
// T is handed over once more as Self, so the offsets are measured from T even when the table
// function comes from a base.
template <class T> std::span<const Field> FieldsOf() { return T::template FieldTable<T>(); }

template <class T>
concept HasState = requires
{
    typename T::StateHere;
};
// Empty for a class without STATE. The test is made at compile time, so the call to StateTable
// isn't even looked up where there is none.
template <class T> std::span<const Field> StateOf()
{
    if constexpr (HasState<T>)
        return T::template StateTable<T>();
    else
        return {};
}

template <class T> std::span<const Method> MethodsOf()
{
    if constexpr (requires { typename T::MethodsHere; })
        return T::template MethodTable<T>();
    else
        return {};
}

// Copies the whole object, so that it also saves members that no table names. The shared_ptr<void>
// remembers T from make_shared and destroys the copy properly.
template <class T> std::shared_ptr<void> KeepValue(const void* from)
{
    if constexpr (std::is_copy_constructible_v<T>)
        return std::make_shared<T>(*static_cast<const T*>(from));
    else
        return nullptr;
}

// Empty on purpose: a type without a description of its own ends up here, has no member called
// type, and so fails IsKnown.
template <class T> struct Value {
}; // What is known is told below.
template <class T>
concept IsKnown = requires
{
    Value<T>::type;
};
// Takes in each class with FIELDS as a record. Its state and methods may come out empty, its
// fields are those of the FIELDS list.
template <HasFields T> struct Value<T> {
    static constexpr Type type {
        .kind = Type::Record,
        .wants = "a record",
        .copy = CopyValue<T>,
        .fields = FieldsOf<T>,
        .state = StateOf<T>,
        .methods = MethodsOf<T>,
        .keep = KeepValue<T>,
    };
};
// For types that need nothing beyond a kind, a wording for messages and plain assignment. KIND
// must be a name from Type::Kind.
#define VALUE_TYPE(T, KIND, WANTS)                                                                                     \
    template <> struct Value<T> {                                                                                      \
        static constexpr Type type { Type::KIND, WANTS, CopyValue<T> };                                                \
    };
// Parse and Print cast by the kind alone, so a kind must stand for the same C++ type here as in
// their switches. A new kind needs a case in both.
VALUE_TYPE(bool, Bool, "yes or no")
VALUE_TYPE(int, Int, "a whole number")
VALUE_TYPE(int64_t, Long, "a whole number")
VALUE_TYPE(float, Float, "a number")
VALUE_TYPE(double, Double, "a number")
VALUE_TYPE(std::string, Text, "a text")
VALUE_TYPE(Vec2, Vec2, "two numbers")
VALUE_TYPE(Vec3, Vec3, "three numbers")
VALUE_TYPE(Color, Color, "a colour")
VALUE_TYPE(Edges, Edges, "four numbers")
VALUE_TYPE(RefBase, Thing, "the path of an object")

template <class T> struct Value<Ref<T>> : Value<RefBase> {
};
// Items are described by their own Type, so lists of lists and lists of records work without more
// code. When T isn't known this doesn't apply, and the vector counts as unknown too.
template <IsKnown T> struct Value<std::vector<T>> {
    using List = std::vector<T>;
    static constexpr Type type {
        .kind = Type::List,
        .wants = "a list",
        .copy = CopyValue<List>,
        .item = &Value<T>::type,
        .count = [](const void* list) { return static_cast<const List*>(list)->size(); },
        .at = [](void* list, size_t index) -> void* { return &(*static_cast<List*>(list))[index]; },
        .resize = [](void* list, size_t count) { static_cast<List*>(list)->resize(count); },
    };
};

// Packed bits can't give the address that at has to return. Without this, the vector above would
// match, since bool is known; with it, such a field stops at the message in FieldType.
template <> struct Value<std::vector<bool>> { // Its items have no places.
};

template <IsKnown T, size_t length> struct Value<std::array<T, length>> { // It stays as long as it is.
    using List = std::array<T, length>;
    // The count comes from the type, and the list itself isn't looked at. Unlike the vector's,
    // this at throws when the index is too large.
    static constexpr Type type {
        .kind = Type::List,
        .wants = "a list",
        .copy = CopyValue<List>,
        .item = &Value<T>::type,
        .count = [](const void*) { return length; },
        .at = [](void* list, size_t index) -> void* { return &static_cast<List*>(list)->at(index); },
        .resize = [](void*, size_t) {},
    };
};

// Finds the class behind a reference for Field::of. Null is the answer for everything that isn't a
// Ref or a list of them.
template <class T> struct PointsTo {
    static constexpr const ClassInfo* info = nullptr;
};
// Takes only the address of the info, so T may still be just a forward declaration, as is usual
// for a Ref in a header.
template <class T> struct PointsTo<Ref<T>> {
    static constexpr const ClassInfo* info = &infoOf<T>;
};
// Peels off one list at a time: a vector of arrays of Ref<Card> goes to the array, then to
// Ref<Card>, and ends at the info of Card.
template <class T> struct PointsTo<std::vector<T>> : PointsTo<T> {
};
template <class T, size_t length> struct PointsTo<std::array<T, length>> : PointsTo<T> {
};

// Stands between the macros and Value so that a missing description gives one readable message at
// compile time.
template <class T> constexpr const Type* FieldType()
{
    static_assert(IsKnown<T>, "a field's type needs FIELDS of its own, or CHOICES if it is an enum");
    return &Value<T>::type;
}
// Makes one row, with the comma that parts it from the next. For an int called pair it gives the
// name "pair", its offset, the Type of int and a null class.
#define ST_FIELD(n)                                                                                                    \
    Field { #n, uint32_t(offsetof(Self, n)), FieldType<decltype(Self::n)>(), PointsTo<decltype(Self::n)>::info },
// The table is in a template because the class isn't complete yet where FIELDS stands, and
// offsetof needs it to be. Self is filled in later by FieldsOf. As a static constant the table
// lives as long as the program, so the span stays good. Being a member function, it reaches
// private fields.
#define FIELDS(...)                                                                                                    \
    struct FieldsHere;                                                                                                 \
    template <class Self> static std::span<const Field> FieldTable()                                                   \
    {                                                                                                                  \
        static constexpr Field table[] = { ST_EACH(ST_FIELD, __VA_ARGS__) };                                           \
        return table;                                                                                                  \
    }

// Only declared here, so a .cpp that makes use of a STATE table must include the header with its
// body.
template <class T> constexpr const Type* StateType(); // in Values.h
// The same row as ST_FIELD, but the Type comes from StateType, which isn't held to what IsKnown
// allows.
#define ST_STATE(n)                                                                                                    \
    Field { #n, uint32_t(offsetof(Self, n)), StateType<decltype(Self::n)>(), PointsTo<decltype(Self::n)>::info },
// Works as FIELDS does, under names of its own, so a class can have both and the two tables stay
// apart.
#define STATE(...)                                                                                                     \
    struct StateHere;                                                                                                  \
    template <class Self> static std::span<const Field> StateTable()                                                   \
    {                                                                                                                  \
        static constexpr Field table[] = { ST_EACH(ST_STATE, __VA_ARGS__) };                                           \
        return table;                                                                                                  \
    }

// Does by hand for Rect what FIELDS and the record description do together. Being written for this
// very type, it goes before the general one for records.
template <> struct Value<Rect> {
    static std::span<const Field> Corners()
    {
        static constexpr Field corners[] = {
            { "min", uint32_t(offsetof(Rect, min)), &Value<Vec2>::type, nullptr },
            { "max", uint32_t(offsetof(Rect, max)), &Value<Vec2>::type, nullptr },
        };
        return corners;
    }
    static constexpr Type type {
        .kind = Type::Record,
        .wants = "a rectangle, by its corners",
        .copy = CopyValue<Rect>,
        .fields = Corners,
        .state = StateOf<Rect>,
        .methods = MethodsOf<Rect>,
    };
};

// Turns a name into a text with its comma, as one item of the list of names.
#define ST_NAME(n) #n,
// Parse stores the place of a name in the list as the value, so the enum must count from 0 without
// gaps and be listed here whole and in order: with Linear, Out, Pop, "Out" is 1. The value is read
// and written as an int, hence the check of the size. It must stand outside classes, where
// templates can be specialised.
#define CHOICES(E, ...)                                                                                                \
    template <> struct Value<E> {                                                                                      \
        static constexpr std::string_view names[] = { ST_EACH(ST_NAME, __VA_ARGS__) };                                 \
        static constexpr Type type { Type::Choice, "one of " #__VA_ARGS__, CopyValue<E>, names };                      \
        static_assert(sizeof(E) == sizeof(int));                                                                       \
    };

// Calls a macro for each of up to 128 names.
#define ST_EACH(M, ...) ST_CALL(ST_COUNT(__VA_ARGS__), M, __VA_ARGS__)
// One step more than seems needed: a macro's argument isn't expanded next to ##. Here ST_COUNT is
// worked out to a number first, and ST_CALL2 then joins that to ST_E.
#define ST_CALL(N, M, ...) ST_CALL2(N, M, __VA_ARGS__)
#define ST_CALL2(N, M, ...) ST_E##N(M, __VA_ARGS__)
// The names push the falling numbers to the right, and the 129th argument is the answer. Three
// names leave room for 126 of the numbers, from 128 down to 3, so the answer is 3. The 0 at the
// end makes sure that something is left for the dots when there is just one name.
#define ST_COUNT(...)                                                                                                  \
    ST_COUNT2(__VA_ARGS__, 128, 127, 126, 125, 124, 123, 122, 121, 120, 119, 118, 117, 116, 115, 114, 113, 112, 111,   \
        110, 109, 108, 107, 106, 105, 104, 103, 102, 101, 100, 99, 98, 97, 96, 95, 94, 93, 92, 91, 90, 89, 88, 87, 86, \
        85, 84, 83, 82, 81, 80, 79, 78, 77, 76, 75, 74, 73, 72, 71, 70, 69, 68, 67, 66, 65, 64, 63, 62, 61, 60, 59,    \
        58, 57, 56, 55, 54, 53, 52, 51, 50, 49, 48, 47, 46, 45, 44, 43, 42, 41, 40, 39, 38, 37, 36, 35, 34, 33, 32,    \
        31, 30, 29, 28, 27, 26, 25, 24, 23, 22, 21, 20, 19, 18, 17, 16, 15, 14, 13, 12, 11, 10, 9, 8, 7, 6, 5, 4, 3,   \
        2, 1, 0)
// Swallows 128 arguments and gives back the next. With more names than that, n would be a name
// instead of a number, and no ST_E macro would fit it.
#define ST_COUNT2(a1, a2, a3, a4, a5, a6, a7, a8, a9, a10, a11, a12, a13, a14, a15, a16, a17, a18, a19, a20, a21, a22, \
    a23, a24, a25, a26, a27, a28, a29, a30, a31, a32, a33, a34, a35, a36, a37, a38, a39, a40, a41, a42, a43, a44, a45, \
    a46, a47, a48, a49, a50, a51, a52, a53, a54, a55, a56, a57, a58, a59, a60, a61, a62, a63, a64, a65, a66, a67, a68, \
    a69, a70, a71, a72, a73, a74, a75, a76, a77, a78, a79, a80, a81, a82, a83, a84, a85, a86, a87, a88, a89, a90, a91, \
    a92, a93, a94, a95, a96, a97, a98, a99, a100, a101, a102, a103, a104, a105, a106, a107, a108, a109, a110, a111,    \
    a112, a113, a114, a115, a116, a117, a118, a119, a120, a121, a122, a123, a124, a125, a126, a127, a128, n, ...)      \
    n
// The end of the chain: it takes one name and passes nothing on.
#define ST_E1(M, a) M(a)
// A macro can't call itself, so there is one for each length. Each handles the first name and
// leaves the rest to the one below: ST_E3 with face, pair, turnSeconds gives M(face) M(pair)
// M(turnSeconds), in the order they were written.
#define ST_E2(M, a, ...) M(a) ST_E1(M, __VA_ARGS__)
#define ST_E3(M, a, ...) M(a) ST_E2(M, __VA_ARGS__)
#define ST_E4(M, a, ...) M(a) ST_E3(M, __VA_ARGS__)
#define ST_E5(M, a, ...) M(a) ST_E4(M, __VA_ARGS__)
#define ST_E6(M, a, ...) M(a) ST_E5(M, __VA_ARGS__)
#define ST_E7(M, a, ...) M(a) ST_E6(M, __VA_ARGS__)
#define ST_E8(M, a, ...) M(a) ST_E7(M, __VA_ARGS__)
#define ST_E9(M, a, ...) M(a) ST_E8(M, __VA_ARGS__)
#define ST_E10(M, a, ...) M(a) ST_E9(M, __VA_ARGS__)
#define ST_E11(M, a, ...) M(a) ST_E10(M, __VA_ARGS__)
#define ST_E12(M, a, ...) M(a) ST_E11(M, __VA_ARGS__)
#define ST_E13(M, a, ...) M(a) ST_E12(M, __VA_ARGS__)
#define ST_E14(M, a, ...) M(a) ST_E13(M, __VA_ARGS__)
#define ST_E15(M, a, ...) M(a) ST_E14(M, __VA_ARGS__)
#define ST_E16(M, a, ...) M(a) ST_E15(M, __VA_ARGS__)
#define ST_E17(M, a, ...) M(a) ST_E16(M, __VA_ARGS__)
#define ST_E18(M, a, ...) M(a) ST_E17(M, __VA_ARGS__)
#define ST_E19(M, a, ...) M(a) ST_E18(M, __VA_ARGS__)
#define ST_E20(M, a, ...) M(a) ST_E19(M, __VA_ARGS__)
#define ST_E21(M, a, ...) M(a) ST_E20(M, __VA_ARGS__)
#define ST_E22(M, a, ...) M(a) ST_E21(M, __VA_ARGS__)
#define ST_E23(M, a, ...) M(a) ST_E22(M, __VA_ARGS__)
#define ST_E24(M, a, ...) M(a) ST_E23(M, __VA_ARGS__)
#define ST_E25(M, a, ...) M(a) ST_E24(M, __VA_ARGS__)
#define ST_E26(M, a, ...) M(a) ST_E25(M, __VA_ARGS__)
#define ST_E27(M, a, ...) M(a) ST_E26(M, __VA_ARGS__)
#define ST_E28(M, a, ...) M(a) ST_E27(M, __VA_ARGS__)
#define ST_E29(M, a, ...) M(a) ST_E28(M, __VA_ARGS__)
#define ST_E30(M, a, ...) M(a) ST_E29(M, __VA_ARGS__)
#define ST_E31(M, a, ...) M(a) ST_E30(M, __VA_ARGS__)
#define ST_E32(M, a, ...) M(a) ST_E31(M, __VA_ARGS__)
#define ST_E33(M, a, ...) M(a) ST_E32(M, __VA_ARGS__)
#define ST_E34(M, a, ...) M(a) ST_E33(M, __VA_ARGS__)
#define ST_E35(M, a, ...) M(a) ST_E34(M, __VA_ARGS__)
#define ST_E36(M, a, ...) M(a) ST_E35(M, __VA_ARGS__)
#define ST_E37(M, a, ...) M(a) ST_E36(M, __VA_ARGS__)
#define ST_E38(M, a, ...) M(a) ST_E37(M, __VA_ARGS__)
#define ST_E39(M, a, ...) M(a) ST_E38(M, __VA_ARGS__)
#define ST_E40(M, a, ...) M(a) ST_E39(M, __VA_ARGS__)
#define ST_E41(M, a, ...) M(a) ST_E40(M, __VA_ARGS__)
#define ST_E42(M, a, ...) M(a) ST_E41(M, __VA_ARGS__)
#define ST_E43(M, a, ...) M(a) ST_E42(M, __VA_ARGS__)
#define ST_E44(M, a, ...) M(a) ST_E43(M, __VA_ARGS__)
#define ST_E45(M, a, ...) M(a) ST_E44(M, __VA_ARGS__)
#define ST_E46(M, a, ...) M(a) ST_E45(M, __VA_ARGS__)
#define ST_E47(M, a, ...) M(a) ST_E46(M, __VA_ARGS__)
#define ST_E48(M, a, ...) M(a) ST_E47(M, __VA_ARGS__)
#define ST_E49(M, a, ...) M(a) ST_E48(M, __VA_ARGS__)
#define ST_E50(M, a, ...) M(a) ST_E49(M, __VA_ARGS__)
#define ST_E51(M, a, ...) M(a) ST_E50(M, __VA_ARGS__)
#define ST_E52(M, a, ...) M(a) ST_E51(M, __VA_ARGS__)
#define ST_E53(M, a, ...) M(a) ST_E52(M, __VA_ARGS__)
#define ST_E54(M, a, ...) M(a) ST_E53(M, __VA_ARGS__)
#define ST_E55(M, a, ...) M(a) ST_E54(M, __VA_ARGS__)
#define ST_E56(M, a, ...) M(a) ST_E55(M, __VA_ARGS__)
#define ST_E57(M, a, ...) M(a) ST_E56(M, __VA_ARGS__)
#define ST_E58(M, a, ...) M(a) ST_E57(M, __VA_ARGS__)
#define ST_E59(M, a, ...) M(a) ST_E58(M, __VA_ARGS__)
#define ST_E60(M, a, ...) M(a) ST_E59(M, __VA_ARGS__)
#define ST_E61(M, a, ...) M(a) ST_E60(M, __VA_ARGS__)
#define ST_E62(M, a, ...) M(a) ST_E61(M, __VA_ARGS__)
#define ST_E63(M, a, ...) M(a) ST_E62(M, __VA_ARGS__)
#define ST_E64(M, a, ...) M(a) ST_E63(M, __VA_ARGS__)
#define ST_E65(M, a, ...) M(a) ST_E64(M, __VA_ARGS__)
#define ST_E66(M, a, ...) M(a) ST_E65(M, __VA_ARGS__)
#define ST_E67(M, a, ...) M(a) ST_E66(M, __VA_ARGS__)
#define ST_E68(M, a, ...) M(a) ST_E67(M, __VA_ARGS__)
#define ST_E69(M, a, ...) M(a) ST_E68(M, __VA_ARGS__)
#define ST_E70(M, a, ...) M(a) ST_E69(M, __VA_ARGS__)
#define ST_E71(M, a, ...) M(a) ST_E70(M, __VA_ARGS__)
#define ST_E72(M, a, ...) M(a) ST_E71(M, __VA_ARGS__)
#define ST_E73(M, a, ...) M(a) ST_E72(M, __VA_ARGS__)
#define ST_E74(M, a, ...) M(a) ST_E73(M, __VA_ARGS__)
#define ST_E75(M, a, ...) M(a) ST_E74(M, __VA_ARGS__)
#define ST_E76(M, a, ...) M(a) ST_E75(M, __VA_ARGS__)
#define ST_E77(M, a, ...) M(a) ST_E76(M, __VA_ARGS__)
#define ST_E78(M, a, ...) M(a) ST_E77(M, __VA_ARGS__)
#define ST_E79(M, a, ...) M(a) ST_E78(M, __VA_ARGS__)
#define ST_E80(M, a, ...) M(a) ST_E79(M, __VA_ARGS__)
#define ST_E81(M, a, ...) M(a) ST_E80(M, __VA_ARGS__)
#define ST_E82(M, a, ...) M(a) ST_E81(M, __VA_ARGS__)
#define ST_E83(M, a, ...) M(a) ST_E82(M, __VA_ARGS__)
#define ST_E84(M, a, ...) M(a) ST_E83(M, __VA_ARGS__)
#define ST_E85(M, a, ...) M(a) ST_E84(M, __VA_ARGS__)
#define ST_E86(M, a, ...) M(a) ST_E85(M, __VA_ARGS__)
#define ST_E87(M, a, ...) M(a) ST_E86(M, __VA_ARGS__)
#define ST_E88(M, a, ...) M(a) ST_E87(M, __VA_ARGS__)
#define ST_E89(M, a, ...) M(a) ST_E88(M, __VA_ARGS__)
#define ST_E90(M, a, ...) M(a) ST_E89(M, __VA_ARGS__)
#define ST_E91(M, a, ...) M(a) ST_E90(M, __VA_ARGS__)
#define ST_E92(M, a, ...) M(a) ST_E91(M, __VA_ARGS__)
#define ST_E93(M, a, ...) M(a) ST_E92(M, __VA_ARGS__)
#define ST_E94(M, a, ...) M(a) ST_E93(M, __VA_ARGS__)
#define ST_E95(M, a, ...) M(a) ST_E94(M, __VA_ARGS__)
#define ST_E96(M, a, ...) M(a) ST_E95(M, __VA_ARGS__)
#define ST_E97(M, a, ...) M(a) ST_E96(M, __VA_ARGS__)
#define ST_E98(M, a, ...) M(a) ST_E97(M, __VA_ARGS__)
#define ST_E99(M, a, ...) M(a) ST_E98(M, __VA_ARGS__)
#define ST_E100(M, a, ...) M(a) ST_E99(M, __VA_ARGS__)
#define ST_E101(M, a, ...) M(a) ST_E100(M, __VA_ARGS__)
#define ST_E102(M, a, ...) M(a) ST_E101(M, __VA_ARGS__)
#define ST_E103(M, a, ...) M(a) ST_E102(M, __VA_ARGS__)
#define ST_E104(M, a, ...) M(a) ST_E103(M, __VA_ARGS__)
#define ST_E105(M, a, ...) M(a) ST_E104(M, __VA_ARGS__)
#define ST_E106(M, a, ...) M(a) ST_E105(M, __VA_ARGS__)
#define ST_E107(M, a, ...) M(a) ST_E106(M, __VA_ARGS__)
#define ST_E108(M, a, ...) M(a) ST_E107(M, __VA_ARGS__)
#define ST_E109(M, a, ...) M(a) ST_E108(M, __VA_ARGS__)
#define ST_E110(M, a, ...) M(a) ST_E109(M, __VA_ARGS__)
#define ST_E111(M, a, ...) M(a) ST_E110(M, __VA_ARGS__)
#define ST_E112(M, a, ...) M(a) ST_E111(M, __VA_ARGS__)
#define ST_E113(M, a, ...) M(a) ST_E112(M, __VA_ARGS__)
#define ST_E114(M, a, ...) M(a) ST_E113(M, __VA_ARGS__)
#define ST_E115(M, a, ...) M(a) ST_E114(M, __VA_ARGS__)
#define ST_E116(M, a, ...) M(a) ST_E115(M, __VA_ARGS__)
#define ST_E117(M, a, ...) M(a) ST_E116(M, __VA_ARGS__)
#define ST_E118(M, a, ...) M(a) ST_E117(M, __VA_ARGS__)
#define ST_E119(M, a, ...) M(a) ST_E118(M, __VA_ARGS__)
#define ST_E120(M, a, ...) M(a) ST_E119(M, __VA_ARGS__)
#define ST_E121(M, a, ...) M(a) ST_E120(M, __VA_ARGS__)
#define ST_E122(M, a, ...) M(a) ST_E121(M, __VA_ARGS__)
#define ST_E123(M, a, ...) M(a) ST_E122(M, __VA_ARGS__)
#define ST_E124(M, a, ...) M(a) ST_E123(M, __VA_ARGS__)
#define ST_E125(M, a, ...) M(a) ST_E124(M, __VA_ARGS__)
#define ST_E126(M, a, ...) M(a) ST_E125(M, __VA_ARGS__)
#define ST_E127(M, a, ...) M(a) ST_E126(M, __VA_ARGS__)
// The longest list that fits. To allow more, three things must grow together: this chain, the
// numbers in ST_COUNT and the parameters of ST_COUNT2.
#define ST_E128(M, a, ...) M(a) ST_E127(M, __VA_ARGS__)
