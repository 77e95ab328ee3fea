/*
 * Declares an engine that asks to be updated, with an interval of 1, and is reached through
 * G::PlayerMission.
 */
#pragma once

#include "core/engine/AbstractEngine.h"

// The player's missions, daily ones among them.
class PlayerMissionManager : public AbstractEngine<PlayerMissionManager> {
public:
    CLASS(PlayerMissionManager, PlainEngine)

    bool UseUpdate() const override { return true; }

protected:
    double UpdateInterval() const override { return 1; }
};

namespace G {
PlayerMissionManager& PlayerMission();
}
