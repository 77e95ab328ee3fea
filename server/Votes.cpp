// The votes for characters. They are counted for all players together.

#include <algorithm>
#include <climits>
#include <optional>

#include "Backend.h"
#include "Routes.h"
#include "Secret.h"
#include "core/records/Table.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/CharacterSaves.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/ParseNumber.h"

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
        rows.push_back(first);
    }
    return rows;
}

Table<ChapterCharacterVoteSave> ReadChapters(Backend& backend) {
    return backend.saved.Read<Table<ChapterCharacterVoteSave>>(kind, chapters);
}

// A game adds its player's votes to what it was told, and sends the sum. Others may have voted meanwhile, and
// several tickets be under way at once. So each row is told under an ID of its own, which comes back with
// them and begins with the number that was told: "41/...".
template <class Row>
Table<Row> Tell(Table<Row> rows) {
    for (std::shared_ptr<Row>& row : rows) row->Id = std::to_string(row->NumOfVote) + "/" + MakeSecret();
    return rows;
}

// What of this sum has been counted before; none for an ID from elsewhere.
template <class Row>
std::optional<int> FindCounted(const Backend& backend, const Row& vote) {
    auto known = std::ranges::find(backend.votesCounted, vote.Id, &VotesCounted::id);
    if (known != backend.votesCounted.end()) return known->sum;
    constexpr size_t longestId = 40;
    size_t end = vote.Id.find('/');
    return vote.Id.size() > longestId || end == vote.Id.npos ? std::nullopt
                                                             : ParseInt(vote.Id.substr(0, end));
}

template <class Row>
int64_t CountNew(Backend& backend, const Row& vote, int before) {
    std::optional<int> counted = FindCounted(backend, vote);
    if (!counted) return std::max<int64_t>(int64_t(vote.NumOfVote) - before, 1);

    // Only answers that are late or lost let an ID come twice.
    constexpr size_t mostRemembered = 1'000;
    std::erase_if(backend.votesCounted, [&](const VotesCounted& known) { return known.id == vote.Id; });
    backend.votesCounted.push_back({vote.Id, std::max(vote.NumOfVote, *counted)});
    if (backend.votesCounted.size() > mostRemembered) backend.votesCounted.pop_front();
    return std::max<int64_t>(int64_t(vote.NumOfVote) - *counted, 0);
}

template <class Row, class... Keys>
Row Count(Backend& backend, const std::string& name, Table<Row> rows, const Row& vote, Keys... keys) {
    std::shared_ptr<Row> row = FindRow(rows, &Row::CharacterId, vote.CharacterId, keys...);
    if (!row) row = rows.emplace_back(std::make_shared<Row>());
    int before = row->NumOfVote;
    *row = vote;
    row->NumOfVote = int(std::min<int64_t>(before + CountNew(backend, vote, before), INT_MAX));
    row->Id.clear();
    backend.saved.Write(kind, name, rows);
    return *Tell<Row>({row}).front();
}

CharacterVoteSave Vote(Backend& backend, const CharacterVoteSave& vote) {
    return Count(backend, awards, ReadAwards(backend), vote, &CharacterVoteSave::VoteId, vote.VoteId,
                 &CharacterVoteSave::VotingPeriodeId, vote.VotingPeriodeId);
}

ChapterCharacterVoteSave VoteByChapter(Backend& backend, const ChapterCharacterVoteSave& vote) {
    return Count(backend, chapters, ReadChapters(backend), vote, &ChapterCharacterVoteSave::ChapterId,
                 vote.ChapterId);
}

Table<CharacterVoteSave> TellAwards(Backend& backend) {
    return Tell(ReadAwards(backend));
}

Table<ChapterCharacterVoteSave> TellChapters(Backend& backend) {
    return Tell(ReadChapters(backend));
}

}  // namespace

void Routes::AddVotes() {
    Add("CharacterVote", "vote", Vote);
    Add("CharacterVote", "voteByChapter", VoteByChapter);
    Add("CharacterVote", "fetch", TellAwards);
    Add("CharacterVote", "fetchByChapter", TellChapters);
}
