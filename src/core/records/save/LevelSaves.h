/*
 * Keeps the player's progress with the tools of the hidden-object levels in plain records, whose
 * FIELDS name what is saved. Where a record has a Reset, the key that says what it belongs to
 * stays, so the same row can be used again. Commanders, drones, abilities and upgrades start at
 * level 1, not 0.
 */
#pragma once

#include <cstdint>
#include <string>

#include "core/util/ODateTime.h"
#include "platform/reflect/TypeInfo.h"

// What the player has for the hidden-object levels: commanders, drones, their abilities, boosters, upgrades.

struct ActiveItemSave {
    int Id = 0;
    bool Activated = false;
    int64_t StartTicks = 0;
    int64_t EndTicks = 0;
    bool Completed = false;
    bool Bought = false;
    int NumOfItem = 0;

    FIELDS(Id, Activated, StartTicks, EndTicks, Completed, Bought, NumOfItem)
};

struct AbilitySave {
    std::string ID;
    std::string AbilityType;
    int Level = 1;
    bool DoNotShowUpgradePopupConfirmation = false;
    int64_t UpgradeStartTime = ODateTime::Epoch.ticks;
    int64_t UpgradeFinishTime = ODateTime::Epoch.ticks;

    FIELDS(ID, AbilityType, Level, DoNotShowUpgradePopupConfirmation, UpgradeStartTime, UpgradeFinishTime)

    void Reset() {
        Level = 1;
        DoNotShowUpgradePopupConfirmation = false;
        // Start and finish become equal, so nothing of a running upgrade is left.
        UpgradeStartTime = UpgradeFinishTime = ODateTime::Epoch.ticks;
    }
};

struct CommanderSave {
    int ID = 0;
    int Level = 1;
    bool UnlockedChapter = false;
    bool UnlockedGameLevel = false;

    FIELDS(ID, Level, UnlockedChapter, UnlockedGameLevel)

    void Reset() {
        Level = 1;
        // Both conditions, chapter and game level, have to be marked as met again after a reset.
        UnlockedChapter = UnlockedGameLevel = false;
    }
};

struct DroneSave {
    int ID = 0;
    int Level = 1;

    FIELDS(ID, Level)

    void Reset() { Level = 1; }
};

struct BoosterSave {
    std::string BoosterType;  // the name of one
    int amount = 0;
    int64_t TimerStartTime = 0;  // of its recharge, or of its unlimited use
    int64_t TimerFinishTime = 0;
    bool boosterCollected = false;

    FIELDS(BoosterType, amount, TimerStartTime, TimerFinishTime, boosterCollected)

    void Reset() {
        // Stock and timers go back to 0, but boosterCollected is left alone, so a booster once
        // collected stays marked as such.
        amount = 0;
        TimerStartTime = TimerFinishTime = 0;
    }
};

struct TechUpgradeTypeSave {
    std::string TechUpgradeType;  // "Warehouse" or "Conveyorbelt"
    int Level = 1;

    FIELDS(TechUpgradeType, Level)

    void Reset() {}  // upgrades are kept
};

struct ConveyorBeltSave {
    int itemSlot = 1;
    float itemLifeTime = 1;
    float itemSpawnTime = 1;

    FIELDS(itemSlot, itemLifeTime, itemSpawnTime)
};
