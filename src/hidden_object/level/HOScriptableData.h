#pragma once

#include <map>

#include "core/util/ObjectColorType.h"
#include "platform/assets/Asset.h"
#include "platform/base/Reactive.h"

ENUM(GameMode, HODefault, DroneChallenge, SeekAndDestroy, Memory)

// What the units of a level share, and displays follow.
class HOScriptableData : public DataAsset {
public:
    CLASS(HOScriptableData, DataAsset)

    static const std::shared_ptr<HOScriptableData>& myInstance();

    Reactive<int> starRating;    // of the running combo: 0, or 4 to 6
    Reactive<int> comboCounter;  // grows with each combo
    std::map<ObjectColorType, Reactive<bool>> droneFull;
    Reactive<bool> warehouseFull;
    GameMode gameMode = GameMode::HODefault;  // of the level that runs
};
