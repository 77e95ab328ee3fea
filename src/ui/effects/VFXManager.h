#pragma once

#include "core/engine/Singletons.h"

// Effects that any screen can play, by name.
class VFXManager : public SingletonPrefab<VFXManager> {
public:
    CLASS(VFXManager, Component)
};
