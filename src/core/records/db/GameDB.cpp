/*
 * Completes a filled database with rows that its own tables lack, and gives access to the current
 * one. Both Add functions look at what is there before they append, so repeated calls change
 * nothing.
 */
#include "core/records/db/GameDB.h"

#include <algorithm>
#include <unordered_set>

#include "core/util/GameUtil.h"
#include "platform/base/PerGame.h"

namespace {

// Compares pointers, not contents: two equal rows held by different objects are both kept. The row
// itself is shared with the other table, not copied.
template <class Row, class Derived>
void AddMissing(const Table<Derived>& rows, Table<Row>& to) {
    std::unordered_set<std::shared_ptr<Row>> present(to.begin(), to.end());
    for (const std::shared_ptr<Derived>& row : rows)
        if (present.insert(row).second) to.push_back(row);
}

}  // namespace

std::shared_ptr<GameDB>& GameDB::Current() {
    static PerGame<std::shared_ptr<GameDB>> current;
    return *current;
}

void GameDB::AddCharacterAbilityLevels() {
    AddMissing(DroneAbilityLevels, AbilityLevels);
    AddMissing(CommanderAbilityLevels, AbilityLevels);
}

void GameDB::AddAllPeriode() {
    auto isAll = [](const std::shared_ptr<VotingPeriodeDB>& row) { return row->Id == 0; };
    if (std::ranges::any_of(VotingPeriodes, isAll)) return;

    // Start and end are the same moment, so no time lies between them.
    const std::string never = "19700101 00:00:00";
    VotingPeriodes.push_back(
        std::make_shared<VotingPeriodeDB>(VotingPeriodeDB{0, "All Periode", never, never}));
}

std::string GameDB::ToString() const {
    return "GameDB {\n\t\"Player\":" + ::ToString(Player) +
           ",\n\n\t\"GameItems\":" + GameUtil::GenerateJSONList(GameItems) + ",\n}";
}

template const TypeInfo& TypeOf<GameDB>();
template const RecordInfo& RecordOf<GameDB>();
