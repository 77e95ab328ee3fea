/*
 * Checks a reward by its type and value: an amount has to be above zero and fit into an int, while
 * other types pass with any value.
 */
#include "core/records/Gift.h"

#include <limits>

// Others say with their value which one they are, or nothing.
static bool IsAmount(RewardType type) {
    switch (type) {
        case RewardType::VivUziv:
        case RewardType::Key:
        case RewardType::Exp:
        case RewardType::Money:
        case RewardType::FreeKey:
        case RewardType::PlatinumKey:
        case RewardType::TimeTravel:
        case RewardType::FreeVivUziv:
        case RewardType::Energy: return true;
        // A new type that is an amount has to be listed above, or even a negative value of it
        // passes.
        default: return false;
    }
}

bool IsGift(RewardType type, double value) {
    // For a Key, 0 is refused, 1 passes, and so does the largest int but nothing above it. NaN
    // fails both comparisons and is refused too.
    return !IsAmount(type) || (value > 0 && value <= std::numeric_limits<int>::max());
}
