#include "platform/base/PerGame.h"

#include <vector>

namespace {

std::vector<PerGameBase*>& Made() {
    static auto* made = new std::vector<PerGameBase*>;
    return *made;
}

}  // namespace

void PerGameBase::Register() {
    Made().push_back(this);
}

void PerGameBase::EndAll() {
    while (!Made().empty()) {
        PerGameBase* last = Made().back();
        Made().pop_back();
        last->End();
    }
}
