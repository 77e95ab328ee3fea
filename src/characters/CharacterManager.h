#pragma once

#include "core/engine/AbstractEngine.h"

// The cast of the stories.
class CharacterManager : public AbstractEngine<CharacterManager> {
public:
    CLASS(CharacterManager, PlainEngine)
};
