#pragma once

#include "core/engine/AbstractEngine.h"

// Offers of several items at one price.
class GameItemBundleManager : public AbstractEngine<GameItemBundleManager> {
public:
    CLASS(GameItemBundleManager, PlainEngine)
};
