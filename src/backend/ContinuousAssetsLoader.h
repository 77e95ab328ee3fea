#pragma once

#include "core/engine/Singletons.h"

// Fetches what the current episode will need, while the player plays.
class ContinuousAssetsLoader : public SingletonPrefab<ContinuousAssetsLoader> {
public:
    CLASS(ContinuousAssetsLoader, Component)

    void Init();
};
