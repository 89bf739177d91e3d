#include "stage/Log.h"
#include "stage/Scene.h"
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// Slot 0 stands for nothing: its age never equals that of an empty reference, which is 0.
static RefSlot firstSlot { nullptr, 1 };
constinit RefSlot* refSlots = &firstSlot;
static uint32_t slotCount = 1, slotsUsed = 1, freeSlot = 0;
static uint32_t* nextFree = nullptr; // links the free slots, from freeSlot on

static void Grow()
{
    const uint32_t count = slotCount < 1024 ? 1024 : slotCount * 2;
    RefSlot* slots = new RefSlot[count] {};
    uint32_t* links = new uint32_t[count] {};
    std::copy(refSlots, refSlots + slotCount, slots);
    if (nextFree)
        std::copy(nextFree, nextFree + slotCount, links);
    if (refSlots != &firstSlot)
        delete[] refSlots;
    delete[] nextFree;
    refSlots = slots;
    nextFree = links;
    slotCount = count;
}

Thing::Thing()
{
    if (freeSlot) {
        slot = freeSlot;
        freeSlot = nextFree[slot];
    } else {
        if (slotsUsed == slotCount)
            Grow();
        slot = slotsUsed++;
        refSlots[slot].age = 1;
    }
    refSlots[slot].thing = this;
}

Thing::~Thing() { Forget(); }

void Thing::Forget()
{
    if (!slot)
        return;
    refSlots[slot].thing = nullptr;
    if (++refSlots[slot].age != 0) { // A slot whose ages are used up is not given out again.
        nextFree[slot] = freeSlot;
        freeSlot = slot;
    }
    slot = 0;
}

// ---- When one is used whose object is gone ----

// How to come from a value to this very reference in it: "" or "[3]" or "[3].face". None: it is not there.
static std::optional<std::string> WayTo(const RefBase& used, const Type& type, void* value)
{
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

// "face of Sheet/Title (Card)"
static std::string FieldWith(const RefBase& used)
{
    for (const Ref<Component>& component : Scene::Root()->FindAllBelow<Component>(Object::WithHidden))
        for (const ClassInfo* info = &component->Info(); info; info = info->base)
            for (const Field& field : info->fields)
                if (const auto way = WayTo(used, *field.type, field.In(component.Get())))
                    return std::string(field.name) + *way + " of " + NameOf(*component);
    return {};
}

void ThrowAbsent(const RefBase& used, const char* what)
{
    const std::string_view text = what; // "T* Ref<T>::operator->() const [with T = Card]"
    const size_t from = text.rfind("T = ");
    const size_t end = text.find_first_of(";]", from);
    std::string message = from == text.npos ? "a thing" : std::string(text.substr(from + 4, end - from - 4));
    message += " is gone";
    if (const std::string field = FieldWith(used); !field.empty())
        message += ": " + field;
    throw std::logic_error(message);
}
