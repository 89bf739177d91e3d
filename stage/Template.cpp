#include "stage/Template.h"
#include "stage/Log.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"
#include <fmt/format.h>
#include <map>

// Every template is read once into a tree that stands outside the scene; what the app gets are copies of it.

// What a template takes besides the fields of its objects:  text → Words/Word.text
using Takes = std::map<std::string, std::string, std::less<>>;

namespace {
struct Original {
    Original() = default;
    Original(const Original&) = delete;
    ~Original()
    {
        if (tree)
            tree->Destroy();
    }
    std::string text;
    Ref<Object> tree;
    Takes takes;
    std::vector<Ref<Object>> copies; // for Refresh()
};
}
static PerRun<std::map<std::string, Original, std::less<>>> originals;

namespace {
// Templates are read while others that use them are: one that comes back to itself would never end.
struct Reading {
    static inline std::vector<std::string_view> names; // the outermost first
    static inline std::string circle;                  // "Sheet → Tile → Sheet", until the outermost is done with

    explicit Reading(std::string_view name) { names.push_back(name); }
    ~Reading() { names.pop_back(); }
    Reading(const Reading&) = delete;

    static bool Closes(std::string_view name)
    {
        if (names.empty())
            circle.clear();
        const auto from = std::ranges::find(names, name);
        if (from != names.end())
            circle = fmt::format("{} → {}", fmt::join(from, names.end(), " → "), name);
        return from != names.end();
    }
};

struct Word {
    std::string_view name; // of "name=value"; or the whole word
    std::string value;
    bool hasValue = false;
};

// Leads to a component or a record. Records lie in lists that still grow, so their place is asked for each time.
using Way = std::function<void*()>;

// Where a line stands in the tree, by its indentation: an object, or a record of a list.
struct Level {
    int indent;
    Object* object = nullptr;      // none: a record
    std::span<const Field> fields; // of the record
    Way way;                       // to the record, or to the object's last component, to which "- list …" adds
    Component* component = nullptr;
    std::vector<const Component*> given; // of the components that came with the object, those named here already
    size_t taken = 0;                    // how many came with it
    const Takes* takes = nullptr;        // of the template that is used here
    std::vector<std::pair<const ClassInfo*, std::string_view>> named {}; // components (""), and fields of theirs
};

struct Reference { // can be looked up only when all objects are there
    Way way;
    Field field;
    std::string path;
    int line;
    std::string where;
};

class Reader {
public:
    Reader(std::string_view file, const Template::Tell& tell)
        : file(file)
        , tell(tell)
    {
    }

    Takes takes;

    Object* Read(std::string_view text)
    {
        while (!text.empty()) {
            ++line;
            const size_t end = std::min(text.find('\n'), text.size());
            ReadLine(text.substr(0, end));
            text.remove_prefix(std::min(end + 1, text.size()));
        }
        if (!root && !isWrong)
            Wrong("a template needs at least one object");
        for (const Reference& reference : references)
            Resolve(reference);
        return root;
    }

private:
    void Wrong(std::string_view what)
    {
        isWrong = true;
        const std::string where = levels.empty() || !levels.back().object ? "" : levels.back().object->Path() + ": ";
        tell(fmt::format("{}:{}: {}{}", file, line, where, what));
    }

    // "name", "name=value" and "name=\"a value with blanks\""; \n and \" as usual
    bool Split(std::string_view rest, std::vector<Word>& words)
    {
        for (;;) {
            rest.remove_prefix(std::min(rest.find_first_not_of(" \t\r"), rest.size()));
            if (rest.empty())
                return true;
            const size_t end = std::min(rest.find_first_of(" \t\r="), rest.size());
            Word& word = words.emplace_back();
            word.name = rest.substr(0, end);
            rest.remove_prefix(end);
            if (rest.empty() || rest[0] != '=')
                continue;
            rest.remove_prefix(1);
            word.hasValue = true;
            if (rest.empty() || rest[0] != '"') {
                const size_t stop = std::min(rest.find_first_of(" \t\r"), rest.size());
                word.value = rest.substr(0, stop);
                rest.remove_prefix(stop);
                continue;
            }
            size_t i = 1;
            for (; i < rest.size() && rest[i] != '"'; ++i) {
                if (rest[i] == '\\' && i + 1 < rest.size())
                    word.value += rest[++i] == 'n' ? '\n' : rest[i];
                else
                    word.value += rest[i];
            }
            if (i >= rest.size())
                return Wrong(fmt::format("the quote of {} is not closed", word.name)), false;
            rest.remove_prefix(i + 1);
            if (!rest.empty() && rest[0] != ' ' && rest[0] != '\r')
                return Wrong(fmt::format("a blank is missing after the quote of {}", word.name)), false;
        }
    }

    void ReadLine(std::string_view text)
    {
        const size_t indent = text.find_first_not_of(' ');
        if (indent == text.npos || text[indent] == '#' || text[indent] == '\r')
            return;
        if (text[indent] == '\t')
            return Wrong("indentation is made of blanks, not of tabs");
        std::vector<Word> words;
        if (!Split(text.substr(indent), words))
            return;
        const bool goesOn = words[0].name == "+", isRecord = words[0].name == "-";
        while (!levels.empty() && levels.back().indent >= int(indent))
            levels.pop_back();
        if (levels.empty() && (root || goesOn || isRecord))
            return Wrong(root ? "only the first object may stand at the left edge" : "there is nothing above it");
        if (words[0].hasValue)
            return Wrong(fmt::format("an object's name comes first, not {}=", words[0].name));

        if (isRecord)
            return AddRecord(words, int(indent));
        if (goesOn) {
            if (!levels.back().object)
                return Wrong("\"+\" goes on with an object, not with a record");
            Fill(levels.back(), words);
            return;
        }
        Level level { .indent = int(indent) };
        Object* above = nullptr;
        for (auto at = levels.rbegin(); at != levels.rend() && !above; ++at)
            above = at->object;
        const std::string name(words[0].name);
        level.object = above ? above->Child(name).Get() : nullptr;
        const bool isTaken = level.object && std::ranges::find(made, level.object) == made.end();
        if (!isTaken) {
            level.object = Object::New(name, above).Get();
            made.push_back(level.object);
        }
        for (const Word& word : words)
            if (word.name == "use")
                Use(level, word.value, above);
        if (!root)
            root = level.object;
        level.taken = level.object->Components().size();
        levels.push_back(level);
        Fill(levels.back(), words);
    }

    void Use(Level& level, const std::string& name, Object* above)
    {
        const Ref<Object> other = Template::Make(name, above);
        if (!other && !Reading::circle.empty())
            return Wrong(fmt::format("{} uses itself: {}", name, Reading::circle));
        if (!other)
            return Wrong(fmt::format("there is no template {}", name));
        level.takes = &originals->find(name)->second.takes;
        if (!root)
            takes = *level.takes;
        other->name = level.object->name;
        std::erase(made, level.object);
        level.object->Destroy();
        level.object = other.Get();
        made.push_back(level.object);
    }

    void Fill(Level& level, const std::vector<Word>& words)
    {
        Object& object = *level.object;
        std::vector<std::string_view> seen;
        Component* component = level.component;
        for (size_t i = 1; i < words.size(); ++i) {
            const Word& word = words[i];
            if (word.name == "takes" && !word.hasValue) {
                if (&object != root)
                    Wrong("only a template's first object takes something");
                for (const Word& taken : std::span(words).subspan(i + 1))
                    takes[std::string(taken.name)] = taken.value;
                return;
            }
            if (!word.hasValue) {
                const ClassInfo* info = ClassInfo::Find(word.name);
                if (!info || !info->make) {
                    Wrong(fmt::format("there is no component {}", word.name));
                    return;
                }
                if (Template::checkNamed && IsSecond(level, info, std::span(words).subspan(i + 1)))
                    Wrong(fmt::format(
                        "this is a second {0}; to go on with the first, leave out the word {0}", info->name));
                level.named.emplace_back(info, "");
                component = level.component = Give(level, *info);
                level.way = [component] { return component; };
                seen.clear();
                continue;
            }
            if (std::ranges::find(seen, word.name) != seen.end()) {
                Wrong(fmt::format("{} is given twice", word.name));
                continue;
            }
            seen.push_back(word.name);
            if (!component) {
                const auto taken = level.takes ? level.takes->find(word.name) : Takes::const_iterator();
                if (level.takes && taken != level.takes->end())
                    GiveParts(object, taken->second, word.value);
                else if (word.name != "use")
                    SetPlace(object, word);
                continue;
            }
            level.named.emplace_back(&component->Info(), word.name);
            const Field* field = component->Info().FindField(word.name);
            if (!field)
                Wrong(fmt::format(
                    "{} has no field {}; it has {}", component->Info().name, word.name, Names(component->Info())));
            else
                SetField(component->Info().name, *field, level.way, word.value);
        }
    }

    // To parts of the used template, as it says:  Words/Icon.sprite,Words/Word.color. What is given something is shown.
    void GiveParts(Object& object, const std::string& parts, const std::string& value)
    {
        for (const std::string& part : Items(parts)) {
            const size_t dot = std::min(part.rfind('.'), part.size() - 1);
            const Ref<Object> below = dot == 0 ? Ref(&object) : object.Child(part.substr(0, dot));
            const Field* field = nullptr;
            for (const Ref<Component>& one : below ? below->Components() : std::vector<Ref<Component>>()) {
                field = one->Info().FindField(std::string_view(part).substr(dot + 1));
                if (!field)
                    continue;
                SetField(
                    one->Info().name, *field, [one] { return one.Get(); }, value);
                for (Ref<Object> at = below; at != Ref(&object); at = at->Parent())
                    at->SetActive(true);
                break;
            }
            if (!field)
                Wrong(fmt::format("the used template takes something for {}, which it does not have", part));
        }
    }

    // The component that a line names: one that came with the object, in order, or a new one.
    Component* Give(Level& level, const ClassInfo& info)
    {
        const std::vector<Ref<Component>> there = level.object->Components();
        for (size_t i = 0; i < level.taken; ++i) {
            Component* component = there[i].Get();
            if (&component->Info() == &info && std::ranges::find(level.given, component) == level.given.end())
                return level.given.push_back(component), component;
        }
        return level.object->Add(info);
    }

    // Two of a kind have a field in common in which they differ. Who gives the second one others only meant to go on.
    static bool IsSecond(const Level& level, const ClassInfo* info, std::span<const Word> fields)
    {
        const auto isNamed = [&](std::string_view name) {
            return std::ranges::find(level.named, std::pair(info, name)) != level.named.end();
        };
        fields = fields.first(size_t(std::ranges::find(fields, false, &Word::hasValue) - fields.begin()));
        return isNamed("") && std::ranges::none_of(fields, isNamed, &Word::name);
    }

    static std::string Names(const ClassInfo& info)
    {
        std::string names;
        for (const ClassInfo* at = &info; at; at = at->base)
            for (const Field& field : at->fields)
                names += (names.empty() ? "" : ", ") + std::string(field.name);
        return names;
    }

    void SetPlace(Object& object, const Word& word)
    {
        const auto read = [&]<class T>(T value) {
            if (!Parse(Value<T>::type, &value, word.value))
                Wrong(fmt::format("{} wants {}, not {}", word.name, Value<T>::type.wants, word.value));
            return value;
        };
        if (word.name == "anchor") {
            const Vec2 anchor = read(Vec2());
            object.SetAnchors(anchor, anchor);
        } else if (word.name == "fill") { // the whole parent, less a margin: left, bottom, right, top
            const Edges margin = read(Edges());
            object.SetAnchors({ 0, 0 }, { 1, 1 });
            object.SetEdges({ margin.left, margin.bottom }, { -margin.right, -margin.top });
        } else if (word.name == "under") {
            if (const Ref<Object> above = object.Parent() ? object.Parent()->Child(word.value) : nullptr)
                object.SetIndex(above->Index() - (object.Index() < above->Index()));
            else
                Wrong(fmt::format("there is no {} beside it", word.value));
        } else if (word.name == "angle") {
            object.SetAngle(read(0.f));
        } else if (word.name == "active") {
            object.SetActive(read(true));
        } else if (word.name == "scale") {
            const Vec2 scale = read(Vec2());
            object.SetScale({ scale.x, scale.y, 1 });
        } else if (const Field* field = FindField(Object::Fields(), word.name); field && word.name != "name") {
            if (!Parse(*field->type, field->In(&object), word.value))
                Wrong(fmt::format("{} wants {}, not {}", word.name, field->type->wants, word.value));
            object.Touch();
        } else {
            Wrong(fmt::format(
                "an object has no {}; it has at, size, anchor, fill, pivot, angle, scale, active, …", word.name));
        }
    }

    void SetField(std::string_view owner, const Field& field, const Way& way, const std::string& value)
    {
        const Type& type = *field.type;
        const std::string where = fmt::format("{}.{}", owner, field.name);
        if (type.kind == Type::Thing || (type.kind == Type::List && type.item->kind == Type::Thing)) {
            references.push_back({ way, field, value, line, where });
        } else if (type.kind == Type::List && type.item->kind != Type::Record) { // "1,2,3", or "0,40 60,40" for places
            const bool hasCommas =
                type.item->kind == Type::Vec2 || type.item->kind == Type::Vec3 || type.item->kind == Type::Edges;
            const std::vector<std::string> items = Items(value, hasCommas ? ' ' : ',');
            type.resize(field.In(way()), items.size());
            for (size_t i = 0; i < items.size(); ++i)
                Take(where, *type.item, type.at(field.In(way()), i), items[i]);
        } else {
            Take(where, type, field.In(way()), value);
        }
    }

    void Take(const std::string& where, const Type& type, void* to, const std::string& value)
    {
        if (type.kind == Type::Named && Template::checkNamed) { // What is only checked is not loaded.
            if (const std::string mistake = Template::checkNamed(type, value); !mistake.empty())
                Wrong(fmt::format("{}: {}", where, mistake));
        } else if (!Parse(type, to, value)) {
            Wrong(fmt::format("{} wants {}, not {}", where, type.wants, value.empty() ? "nothing" : value));
        }
    }

    static std::vector<std::string> Items(const std::string& value, char between = ',')
    {
        std::vector<std::string> items;
        for (size_t from = 0; from <= value.size() && !value.empty();) {
            const size_t end = std::min(value.find(between, from), value.size());
            items.push_back(value.substr(from, end - from));
            from = end + 1;
        }
        return items;
    }

    // "- keys at=0 value=0.86" adds a record to the list `keys` of the component or record above, or writes its record
    // `keys`.
    void AddRecord(const std::vector<Word>& words, int indent)
    {
        const Level above = levels.back();
        if (!above.way || words.size() < 2 || words[1].hasValue)
            return Wrong("\"- list …\" stands below the component that has the list");
        const std::string_view name = words[1].name;
        const Field* list = above.object ? above.component->Info().FindField(name) : FindField(above.fields, name);
        const bool isOne = list && list->type->kind == Type::Record;
        if (!isOne && (!list || list->type->kind != Type::List || list->type->item->kind != Type::Record))
            return Wrong(fmt::format("there is no list of records {} above it", name));

        Level level { .indent = indent, .fields = (isOne ? list->type : list->type->item)->fields() };
        if (isOne) {
            level.way = [way = above.way, list] { return list->In(way()); };
        } else {
            const size_t index = list->type->count(list->In(above.way()));
            list->type->resize(list->In(above.way()), index + 1);
            level.way = [way = above.way, list, index] { return list->type->at(list->In(way()), index); };
        }
        for (size_t i = 2; i < words.size(); ++i) {
            const Field* field = words[i].hasValue ? FindField(level.fields, words[i].name) : nullptr;
            if (field)
                SetField(name, *field, level.way, words[i].value);
            else
                Wrong(fmt::format("a record of {} has no field {}", name, words[i].name));
        }
        levels.push_back(level);
    }

    // A path leads from the template's first object: "Sheet/Title"; "." is that object itself, "Lights/*" all below
    // one.
    void Resolve(const Reference& reference)
    {
        levels.clear();
        line = reference.line;
        const bool isList = reference.field.type->kind == Type::List;
        std::vector<Thing*> found;
        for (const std::string& path : isList ? Items(reference.path) : std::vector { reference.path }) {
            if (isList && path.ends_with("*")) {
                const Ref<Object> above = path.size() > 2 ? root->Child(path.substr(0, path.size() - 2)) : Ref(root);
                if (!above)
                    Wrong(fmt::format("{}: there is no object {}", reference.where, path));
                else
                    for (int i = 0; i < above->ChildCount(); ++i)
                        found.push_back(Fitting(above->ChildAt(i), reference));
            } else if (const Ref<Object> object = path == "." ? Ref(root) : root->Child(path)) {
                found.push_back(Fitting(*object, reference));
            } else {
                Wrong(fmt::format("{}: there is no object {}", reference.where, path));
            }
        }
        void* at = reference.field.In(reference.way());
        if (isList)
            reference.field.type->resize(at, found.size());
        for (size_t i = 0; i < found.size(); ++i)
            *static_cast<RefBase*>(isList ? reference.field.type->at(at, i) : at) = Ref(found[i]);
    }

    static Component* FindIn(const Object& object, const ClassInfo& of)
    {
        Component* component = object.Find(of);
        for (int i = 0; i < object.ChildCount() && !component; ++i)
            component = FindIn(object.ChildAt(i), of);
        return component;
    }

    // The object itself, or its component of the class that the field names; else the first that lies below it.
    Thing* Fitting(Object& object, const Reference& reference)
    {
        if (reference.field.of == &infoOf<Object>)
            return &object;
        Component* component = FindIn(object, *reference.field.of);
        if (!component)
            Wrong(fmt::format("{}: {} has no {}", reference.where, object.Path(), reference.field.of->name));
        return component;
    }

    std::string_view file;
    const Template::Tell& tell;
    int line = 0;
    bool isWrong = false;
    Object* root = nullptr;
    std::vector<Level> levels;
    std::vector<Object*> made; // here, not taken over from another template
    std::vector<Reference> references;
};

}

Ref<Object> Template::Read(std::string_view text, std::string_view file, const Tell& tell)
{
    return Reader(file, tell).Read(text);
}

static Original* Find(std::string_view name)
{
    if (Reading::Closes(name))
        return nullptr;
    if (const auto there = originals->find(name); there != originals->end())
        return &there->second;
    std::optional<std::string> text = Template::find(name);
    if (!text) {
        WriteLog(LogKind::Error, fmt::format("there is no template {}", name));
        return nullptr;
    }
    bool isSound = true;
    const Template::Tell tell = [&isSound](const std::string& mistake) {
        isSound = false;
        WriteLog(LogKind::Error, mistake);
    };
    Reader reader(name, tell);
    const Ref<Object> tree = [&] {
        const Reading now(name);
        return reader.Read(*text);
    }();
    const bool hasOlder = !isSound && Template::setAside(name);
    if (tree && (hasOlder || !Reading::circle.empty()))
        tree->Destroy();
    if (hasOlder) {
        Reading::circle.clear();
        return Find(name);
    }
    if (!tree || tree->IsGone())
        return nullptr;
    Original& original = (*originals)[std::string(name)];
    original.text = std::move(*text);
    original.takes = std::move(reader.takes);
    original.tree = tree;
    return &original;
}

void Template::Forget(std::string_view name)
{
    if (const auto there = originals->find(name); there != originals->end())
        originals->erase(there);
}

Ref<Object> Template::Make(std::string_view name, Ref<Object> parent)
{
    Original* original = Find(name);
    if (!original)
        return nullptr;
    const Ref<Object> copy = original->tree->Copy(parent);
    std::erase_if(original->copies, [](const Ref<Object>& ref) { return !ref; });
    original->copies.push_back(copy);
    return copy;
}

// ---- Refresh ----

static bool IsSame(const Type& type, const void* a, const void* b)
{
    if (type.kind == Type::Thing)
        return true; // They point into different trees; which objects there are is looked at by itself.
    if (type.kind != Type::List)
        return Print(type, a) == Print(type, b);
    const size_t count = type.count(a);
    if (count != type.count(b))
        return false;
    for (size_t i = 0; i < count; ++i)
        if (!IsSame(*type.item, type.at(const_cast<void*>(a), i), type.at(const_cast<void*>(b), i)))
            return false;
    return true;
}

// Writes what differs between two readings into a copy of the first.
static void TakeOver(const Object& before, const Object& now, Object& copy)
{
    for (const Field& field : Object::Fields())
        if (!IsSame(*field.type, field.In(&before), field.In(&now)) && field.name != "isActive")
            field.type->copy(field.In(&copy), field.In(&now));
    if (before.IsActive() != now.IsActive())
        copy.SetActive(now.IsActive());
    copy.Touch();

    const auto was = before.Components(), is = now.Components(), there = copy.Components();
    for (size_t i = 0; i < is.size(); ++i) {
        const bool isKnown = i < was.size() && i < there.size() && &was[i]->Info() == &is[i]->Info()
            && &there[i]->Info() == &is[i]->Info();
        Component* component = isKnown ? there[i].Get() : copy.Add(is[i]->Info());
        bool isChanged = false;
        for (const ClassInfo* info = &is[i]->Info(); info; info = info->base) {
            for (const Field& field : info->fields) {
                if (isKnown && IsSame(*field.type, field.In(was[i].Get()), field.In(is[i].Get())))
                    continue;
                field.type->copy(field.In(component), field.In(is[i].Get()));
                isChanged = true;
            }
        }
        if (isChanged)
            component->Changed();
    }
    for (const Ref<Object>& child : now.Children()) {
        const Ref<Object> old = before.Child(child->name), twin = copy.Child(child->name);
        if (!old)
            child->Copy(&copy);
        else if (twin)
            TakeOver(*old, *child, *twin);
    }
    for (const Ref<Object>& child : before.Children())
        if (const Ref<Object> twin = copy.Child(child->name); twin && !now.Child(child->name))
            twin->Destroy();
}

void Template::Refresh()
{
    for (auto& [name, original] : *originals) {
        std::optional<std::string> text = find ? find(name) : std::nullopt;
        if (!text || *text == original.text)
            continue;
        original.text = std::move(*text);
        bool isSound = true;
        const Tell tell = [&](const std::string& mistake) {
            isSound = false;
            WriteLog(LogKind::Error, mistake);
        };
        const Reading now(name);
        Reader reader(name, tell);
        const Ref<Object> tree = reader.Read(original.text);
        if (!isSound || !tree)
            continue; // The old one stays until the mistake is mended.
        for (const Ref<Object>& copy : original.copies)
            if (copy)
                TakeOver(*original.tree, *tree, *copy);
        original.tree->Destroy();
        original.tree = tree;
        original.takes = std::move(reader.takes);
    }
}
