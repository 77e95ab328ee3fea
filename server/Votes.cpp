// The votes for characters. They are counted for all players together.

#include <algorithm>
#include <climits>
#include <deque>

#include "Backend.h"
#include "Limits.h"
#include "Routes.h"
#include "Secret.h"
#include "core/records/Table.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/CharacterSaves.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/ParseNumber.h"

namespace {

const std::string kind = "votes", awards = "awards", chapters = "chapters", counted = "counted";

int SeasonInForce(Backend& backend) {
    std::string now = DeviceClock::Now().ToString("yyyyMMdd HH:mm:ss");  // as the table writes it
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
        rows.push_back(first);
    }
    return rows;
}

Table<ChapterCharacterVoteSave> ReadChapters(Backend& backend) {
    return backend.saved.Read<Table<ChapterCharacterVoteSave>>(kind, chapters);
}

// A game adds its player's votes to the number that it got, and sends the sum. Others may have voted
// meanwhile, and several requests be under way at the same time. So each row is sent with an ID of its own,
// which comes back with the votes and begins with the number that was sent: "41/...". For a row that it never
// got, the game makes an ID itself: "0/...".
template <class Row>
Table<Row> WithNewIds(Table<Row> rows) {
    for (std::shared_ptr<Row>& row : rows) row->Id = std::to_string(row->NumOfVote) + "/" + RandomToken();
    return rows;
}

// How far the votes have been counted that a game sends under this ID.
struct Counted {
    std::string Id;
    int Sum = 0;
    FIELDS(Id, Sum)
};
using Counts = std::deque<Counted>;  // the latest last

int FindSum(const Counts& counts, const std::string& id) {
    auto found = std::ranges::find(counts, id, &Counted::Id);
    if (found != counts.end()) return found->Sum;
    return ParseInt(id.substr(0, id.find('/'))).value_or(0);
}

// Makes votes idempotent: a game whose response was late or lost sends the same again, maybe days later.
void Remember(Counts& counts, const Counted& latest) {
    constexpr size_t maxRemembered = 1'000;
    std::erase_if(counts, [&](const Counted& each) { return each.Id == latest.Id; });
    counts.push_back(latest);
    if (counts.size() > maxRemembered) counts.pop_front();
}

template <class Row, class... Keys>
Row Count(Backend& backend, const std::string& name, Table<Row> rows, const Row& vote, Keys... keys) {
    std::shared_ptr<Row> row = FindRow(rows, &Row::CharacterId, vote.CharacterId, keys...);
    if (!row) row = rows.emplace_back(std::make_shared<Row>());
    auto counts = backend.saved.Read<Counts>(kind, counted);
    int before = row->NumOfVote, sum = FindSum(counts, vote.Id);
    int votes = int(std::clamp<int64_t>(int64_t(vote.NumOfVote) - sum, 0, Limits::Votes));

    *row = vote;
    row->NumOfVote = int(std::min<int64_t>(int64_t(before) + votes, INT_MAX));
    row->Id.clear();
    backend.saved.Write(kind, name, rows);
    Remember(counts, {vote.Id, sum + votes});
    backend.saved.Write(kind, counted, counts);
    return *WithNewIds<Row>({row}).front();
}

template <class Row>
void CheckExists(const Table<Row>& rows, int id) {
    if (!FindRow(rows, &Row::Id, id)) throw ApiError(APIResult::NotFound, "there is no such vote");
}

CharacterVoteSave Vote(Backend& backend, const CharacterVoteSave& vote) {
    const GameDB& db = backend.content->database.Get();
    CheckExists(db.Characters, vote.CharacterId);
    CheckExists(db.Votes, vote.VoteId);
    if (vote.VotingPeriodeId) CheckExists(db.VotingPeriodes, vote.VotingPeriodeId);  // 0: between them
    return Count(backend, awards, ReadAwards(backend), vote, &CharacterVoteSave::VoteId, vote.VoteId,
                 &CharacterVoteSave::VotingPeriodeId, vote.VotingPeriodeId);
}

ChapterCharacterVoteSave VoteByChapter(Backend& backend, const ChapterCharacterVoteSave& vote) {
    const GameDB& db = backend.content->database.Get();
    CheckExists(db.Characters, vote.CharacterId);
    CheckExists(db.Chapters, vote.ChapterId);
    return Count(backend, chapters, ReadChapters(backend), vote, &ChapterCharacterVoteSave::ChapterId,
                 vote.ChapterId);
}

Table<CharacterVoteSave> FetchAwards(Backend& backend) {
    return WithNewIds(ReadAwards(backend));
}

Table<ChapterCharacterVoteSave> FetchChapters(Backend& backend) {
    return WithNewIds(ReadChapters(backend));
}

}  // namespace

// Votes do not say whose they are.
template <>
constexpr bool IsPublic<CharacterVoteSave> = true;
template <>
constexpr bool IsPublic<ChapterCharacterVoteSave> = true;

void Routes::AddVotes() {
    Add("CharacterVote", "vote", Vote);
    Add("CharacterVote", "voteByChapter", VoteByChapter);
    Add("CharacterVote", "fetch", FetchAwards);
    Add("CharacterVote", "fetchByChapter", FetchChapters);
}
