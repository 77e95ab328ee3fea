// The votes for characters. They are counted for all players together.

#include <algorithm>
#include <climits>

#include "Backend.h"
#include "Routes.h"
#include "core/records/Table.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/CharacterSaves.h"
#include "platform/text/DeviceClock.h"

namespace {

const std::string kind = "votes", awards = "awards", chapters = "chapters";

int SeasonInForce(Backend& backend) {
    std::string now = DeviceClock::Now().ToText("yyyyMMdd HH:mm:ss");  // as the table writes it
    for (const auto& season : backend.content->database.Get().VotingPeriodes)
        if (season->StartTime <= now && now <= season->EndTime) return season->Id;
    return 0;
}

// Invented readers vote first in each season, so that players find a contest.
Table<CharacterVoteSave> ReadAwards(Backend& backend) {
    auto rows = backend.saved.Read<Table<CharacterVoteSave>>(kind, awards);
    int season = SeasonInForce(backend);
    for (auto& first : backend.saved.Read<Table<CharacterVoteSave>>(kind, "season")) {
        if (FindRow(rows, &CharacterVoteSave::CharacterId, first->CharacterId, &CharacterVoteSave::VoteId,
                    first->VoteId, &CharacterVoteSave::VotingPeriodeId, season))
            continue;
        first->VotingPeriodeId = season;
        first->Id = std::to_string(rows.size() + 1);
        rows.push_back(first);
    }
    return rows;
}

Table<ChapterCharacterVoteSave> ReadChapters(Backend& backend) {
    return backend.saved.Read<Table<ChapterCharacterVoteSave>>(kind, chapters);
}

// The player's game has counted its own vote on top of what it knew. Others may have voted meanwhile.
template <class Row, class... Keys>
Row Count(Backend& backend, const std::string& name, Table<Row> rows, const Row& vote, Keys... keys) {
    std::shared_ptr<Row> row = FindRow(rows, &Row::CharacterId, vote.CharacterId, keys...);
    int before = row ? row->NumOfVote : 0;
    if (!row) row = rows.emplace_back(std::make_shared<Row>());
    std::string id = row->Id.empty() ? std::to_string(rows.size()) : row->Id;
    *row = vote;
    row->Id = id;
    row->NumOfVote = std::max(vote.NumOfVote, std::min(before, INT_MAX - 1) + 1);
    backend.saved.Write(kind, name, rows);
    return *row;
}

CharacterVoteSave Vote(Backend& backend, const CharacterVoteSave& vote) {
    return Count(backend, awards, ReadAwards(backend), vote, &CharacterVoteSave::VoteId, vote.VoteId,
                 &CharacterVoteSave::VotingPeriodeId, vote.VotingPeriodeId);
}

ChapterCharacterVoteSave VoteByChapter(Backend& backend, const ChapterCharacterVoteSave& vote) {
    return Count(backend, chapters, ReadChapters(backend), vote, &ChapterCharacterVoteSave::ChapterId,
                 vote.ChapterId);
}

}  // namespace

void Routes::AddVotes() {
    Add("CharacterVote", "vote", Vote);
    Add("CharacterVote", "voteByChapter", VoteByChapter);
    Add("CharacterVote", "fetch", ReadAwards);
    Add("CharacterVote", "fetchByChapter", ReadChapters);
}
