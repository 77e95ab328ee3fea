#include "platform/base/Ref.h"

#include <stdexcept>
#include <vector>

namespace {

struct Slots {
    std::vector<uint32_t> generations{0};
    std::vector<uint32_t> free;
};

// Never destroyed: targets in static storage may end after every other static.
Slots& AllSlots() {
    static Slots* slots = new Slots;
    return *slots;
}

}  // namespace

// Until the first target exists, a slot that never matches: Refs in static storage can be asked at any time.
static uint32_t noGeneration = 0;
uint32_t* RefTarget::generations = &noGeneration;

RefTarget::RefTarget() {
    Slots& slots = AllSlots();
    if (slots.free.empty()) {
        slot = uint32_t(slots.generations.size());
        slots.generations.push_back(1);
        generations = slots.generations.data();
    } else {
        slot = slots.free.back();
        slots.free.pop_back();
    }
    generation = slots.generations[slot];
}

RefTarget::~RefTarget() {
    EndReferences();
}

void RefTarget::EndReferences() {
    if (HasEnded()) return;
    Slots& slots = AllSlots();
    ++slots.generations[slot];
    // A slot whose count is used up stays unused, so that no old Ref can ever match again.
    if (slots.generations[slot] != UINT32_MAX) slots.free.push_back(slot);
}

void ThrowNullReference() {
    throw std::runtime_error("used a null reference");
}
