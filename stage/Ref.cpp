#include "stage/Ref.h"
#include "stage/TreeDump.h"
#include <algorithm>
#include <stdexcept>
#include <string>
#include <string_view>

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
