#pragma once

#include "core/engine/AbstractEngine.h"

// The start of the outside services, and what they tell about this version of the game.
class FirebaseManager : public AbstractEngine<FirebaseManager> {
public:
    CLASS(FirebaseManager, PlainEngine)
};
