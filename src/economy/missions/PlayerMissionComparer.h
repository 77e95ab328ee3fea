#pragma once

#include "economy/missions/PlayerMission.h"

// Puts missions into an order. Those that it does not know, descending ones among them, leave all as it is.
class PlayerMissionComparer {
public:
    MEMBER_ENUM(SortType, Ascending, Descending)
    MEMBER_ENUM(SortBy, None, Id, Name)

    int Compare(const PlayerMission& a, const PlayerMission& b) const;  // below 0 when `a` comes first

    SortType sortingType = SortType::Ascending;
    SortBy sortingBy = SortBy::None;
};
