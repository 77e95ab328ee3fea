#pragma once

#include "core/engine/AbstractEngine.h"

// The easter eggs hidden in the dialogues.
class EasterEggManager : public AbstractEngine<EasterEggManager> {
public:
    CLASS(EasterEggManager, PlainEngine)
};

namespace G {
EasterEggManager& EasterEgg();
}
