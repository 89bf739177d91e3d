/*
 * Writes an object tree as text, and finds the field in which a given reference stands. Both walk
 * the field descriptions of a component's class and then of its bases. The dump goes depth first
 * and sets each component against a freshly made one, so that what was never changed stays out.
 * The search runs over the components below the scene's root, hidden ones too, and goes down
 * through lists and records.
 */
#include "stage/TreeDump.h"
#include "stage/Log.h"
#include "stage/Scene.h"
#include <fmt/format.h>

static std::string ValueOf(const Type& type, const void* from)
{
    if (type.kind == Type::Thing) {
        const Thing* thing = static_cast<const RefBase*>(from)->Raw();
        const auto* component = dynamic_cast<const Component*>(thing);
        const auto* object = component ? component->object : dynamic_cast<const Object*>(thing);
        return object ? object->Path() : thing ? "set" : "";
    }
    if (type.kind != Type::List) {
        const std::string text = Print(type, from);
        // Quotes keep a value with a space or line break in one piece, and make an empty one
        // visible. Quotes inside the text are not escaped.
        return text.find_first_of(" \n") == std::string::npos && !text.empty() ? text : '"' + text + '"';
    }
    std::string text;
    for (size_t i = 0; i < type.count(from); ++i)
        text += (i ? "," : "") + ValueOf(*type.item, type.at(const_cast<void*>(from), i));
    return text;
}

// Compares the printed texts, not the values: a difference that printing does not show counts as
// none.
static void AddFields(std::string& line, std::span<const Field> fields, const void* now, const void* first)
{
    for (const Field& field : fields)
        if (const std::string value = ValueOf(*field.type, field.In(now));
            value != ValueOf(*field.type, field.In(first)))
            line += fmt::format(" {}={}", field.name, value);
}

static void AddObject(std::string& text, const Object& object, int depth)
{
    const Vec3 at = object.LocalAt();
    // The indent and the padded name fill 24 columns together: at depth 3 that is 6 and 18. A
    // longer name is not cut, it pushes the rest to the right.
    std::string line = fmt::format("{:{}}{:{}} at={:.4g},{:.4g} size={:.4g},{:.4g}", "", depth * 2, object.name,
        std::max(1, 24 - depth * 2), at.x, at.y, object.Area().Width(), object.Area().Height());
    if (!object.IsActive())
        line += " active=no";
    for (const Ref<Component>& component : object.Components()) {
        const ClassInfo& info = component->Info();
        line += fmt::format("   {}", info.name);
        // A class that cannot be made has nothing to compare with, so only its name is written.
        const std::unique_ptr<Component> fresh(info.make ? info.make() : nullptr);
        for (const ClassInfo* one = &info; fresh && one; one = one->base)
            AddFields(line, one->fields, component.Get(), fresh.get());
    }
    text += line + "\n";
    for (const Ref<Object>& child : object.Children())
        AddObject(text, *child, depth + 1);
}

std::string TreeDump(const Object& object)
{
    std::string text;
    AddObject(text, object, 0);
    return text;
}

// How to come from a value to this very reference in it: "" or "[3]" or "[3].face". None: it is not there.
static std::optional<std::string> WayTo(const RefBase& used, const Type& type, void* value)
{
    // The address decides, not what the reference points to: another reference to the same thing
    // does not match.
    if (value == &used)
        return "";
    for (size_t i = 0; type.kind == Type::List && i < type.count(value); ++i)
        if (const auto way = WayTo(used, *type.item, type.at(value, i)))
            return "[" + std::to_string(i) + "]" + *way;
    if (type.kind == Type::Record)
        for (const Field& field : type.fields())
            if (const auto way = WayTo(used, *field.type, field.In(value)))
                return "." + std::string(field.name) + *way;
    return {};
}

std::string FieldWith(const RefBase& used)
{
    for (const Ref<Component>& component : Scene::Root()->FindAllBelow<Component>(Object::WithHidden))
        for (const ClassInfo* info = &component->Info(); info; info = info->base)
            for (const Field& field : info->fields)
                if (const auto way = WayTo(used, *field.type, field.In(component.Get())))
                    return std::string(field.name) + *way + " of " + NameOf(*component);
    return {};
}
