#include "characters/PendingVotes.h"

#include <algorithm>
#include <utility>

#include "platform/base/Log.h"
#include "platform/data/Preferences.h"

static const std::string SavedAs = "UncountedVotes";  // their name in older versions

void PendingVotes::Add(const CharacterVoteSave& row) {
    Confirm(row);  // its sum holds those from before
    entries.push_back({row});
    isSaved = false;
}

void PendingVotes::Confirm(const CharacterVoteSave& row) {
    std::erase_if(entries, [&](const Entry& entry) {
        return entry.Row.Id == row.Id && entry.Row.NumOfVote <= row.NumOfVote;
    });
    isSaved = false;
}

std::vector<PendingVotes::Entry> PendingVotes::TakeAll() {
    isSaved = false;
    return std::exchange(entries, {});
}

void PendingVotes::Load() {
    entries.clear();
    TryRun("reading uncounted votes",
           [this] { entries = ReadJsonArray<Entry>(Preferences::GetText(SavedAs)); });
    // Older versions had an entry for each ticket. Each is sent as a row of its own, with its votes alone.
    for (Entry& entry : entries) {
        if (entry.Votes <= 0) continue;
        entry.Row.Id.clear();
        entry.Row.NumOfVote = std::exchange(entry.Votes, 0);
    }
}

void PendingVotes::Save() {
    if (!std::exchange(isSaved, true)) Preferences::SetText(SavedAs, WriteJsonArray(entries));
}
