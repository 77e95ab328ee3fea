#pragma once

#include "core/engine/AbstractEngine.h"
#include "economy/GameItemBundle.h"

// Offers of several items at one price.
class GameItemBundleManager : public AbstractEngine<GameItemBundleManager> {
public:
    CLASS(GameItemBundleManager, PlainEngine)

    Ref<GameItemBundle> currentGameItemBundle;  // the one on sale
};

namespace G {
GameItemBundleManager& GameItemBundle();
}
