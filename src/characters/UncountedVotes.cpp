/*
 * Keeps a list of sent vote rows, and writes it to the preferences only if it was touched since
 * the last Save.
 */
#include "characters/UncountedVotes.h"

#include <algorithm>
#include <utility>

#include "platform/base/Log.h"
#include "platform/data/Preferences.h"

static const std::string SavedAs = "UncountedVotes";

bool IsSameVote(const CharacterVoteSave& a, const CharacterVoteSave& b) {
    return a.CharacterId == b.CharacterId && a.VoteId == b.VoteId && a.VotingPeriodeId == b.VotingPeriodeId;
}

void UncountedVotes::Add(const CharacterVoteSave& row, int votes) {
    entries.push_back({row, votes});
    isSaved = false;
}

void UncountedVotes::Confirm(const CharacterVoteSave& row) {
    auto isLast = [&](const Entry& entry) {
        return IsSameVote(entry.Row, row) && entry.Row.VoteTime == row.VoteTime;
    };
    // Without an entry of the same time, the row's count may include votes that are not from here,
    // so it proves nothing.
    if (std::ranges::none_of(entries, isLast)) return;
    // Counts are running totals, so one row settles the earlier ones: with 3, 5 and 8 kept,
    // confirming 5 leaves only 8.
    std::erase_if(entries, [&](const Entry& entry) {
        return IsSameVote(entry.Row, row) && entry.Row.NumOfVote <= row.NumOfVote;
    });
    isSaved = false;
}

std::vector<UncountedVotes::Entry> UncountedVotes::TakeAll() {
    isSaved = false;
    return std::exchange(entries, {});
}

void UncountedVotes::Load() {
    // Cleared first, so that a failed read does not leave old entries behind.
    entries.clear();
    Guarded("reading uncounted votes",
            [this] { entries = ReadJsonArray<Entry>(Preferences::GetText(SavedAs)); });
}

void UncountedVotes::Save() {
    if (!std::exchange(isSaved, true)) Preferences::SetText(SavedAs, WriteJsonArray(entries));
}
