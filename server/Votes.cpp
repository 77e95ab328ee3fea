// The votes for characters. They are counted for all players together.

#include <algorithm>
#include <climits>

#include "Backend.h"
#include "Routes.h"
#include "core/records/Table.h"
#include "core/records/save/CharacterSaves.h"

namespace {

const std::string kind = "votes", awards = "awards", chapters = "chapters";

// The player's game has counted its own vote on top of what it knew. Others may have voted meanwhile.
template <class Row, class... Keys>
Row Count(Backend& backend, const std::string& name, const Row& vote, Keys... keys) {
    auto rows = backend.saved.Read<Table<Row>>(kind, name);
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
    return Count(backend, awards, vote, &CharacterVoteSave::VoteId, vote.VoteId,
                 &CharacterVoteSave::VotingPeriodeId, vote.VotingPeriodeId);
}

ChapterCharacterVoteSave VoteByChapter(Backend& backend, const ChapterCharacterVoteSave& vote) {
    return Count(backend, chapters, vote, &ChapterCharacterVoteSave::ChapterId, vote.ChapterId);
}

Table<CharacterVoteSave> Fetch(Backend& backend) {
    return backend.saved.Read<Table<CharacterVoteSave>>(kind, awards);
}

Table<ChapterCharacterVoteSave> FetchByChapter(Backend& backend) {
    return backend.saved.Read<Table<ChapterCharacterVoteSave>>(kind, chapters);
}

}  // namespace

void Routes::AddVotes() {
    Add("CharacterVote", "vote", Vote);
    Add("CharacterVote", "voteByChapter", VoteByChapter);
    Add("CharacterVote", "fetch", Fetch);
    Add("CharacterVote", "fetchByChapter", FetchByChapter);
}
