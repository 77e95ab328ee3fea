/*
 * Compares by id or name, ascending only; all else gives 0, which leaves a stable sort's order
 * alone.
 */
#include "economy/missions/PlayerMissionComparer.h"

#include "platform/text/CompareNames.h"

int PlayerMissionComparer::Compare(const PlayerMission& a, const PlayerMission& b) const {
    if (sortingType != SortType::Ascending) return 0;
    if (sortingBy == SortBy::Id) return a.Id() < b.Id() ? -1 : a.Id() > b.Id();
    if (sortingBy == SortBy::Name) return CompareNames(a.Name(), b.Name());
    return 0;
}
