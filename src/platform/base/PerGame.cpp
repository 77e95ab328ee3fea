#include "platform/base/PerGame.h"

#include <atomic>
#include <vector>

namespace {

std::vector<PerGameBase*>& Made() {
    static auto* made = new std::vector<PerGameBase*>;
    return *made;
}

std::atomic<int> runNumber = 0;

}  // namespace

void PerGameBase::Register() {
    Made().push_back(this);
}

int PerGameBase::RunNumber() {
    return runNumber;
}

void PerGameBase::EndAll() {
    while (!Made().empty()) {
        PerGameBase* last = Made().back();
        Made().pop_back();
        last->End();
    }
    // Last: threads end with the values that own them, and what they post until then belongs to this run.
    ++runNumber;
}
