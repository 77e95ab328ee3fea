/*
 * Casts votes and ratings, sends them to the server and takes over its counts. A vote is added to
 * the save and rewarded at once, then sent; the response later corrects the row. Award votes also
 * stay among the pending ones until the server confirms them, and are sent again after the next
 * fetch. Fetching replaces the saved rows as a whole, so it waits while votes are in flight and
 * discards an answer that a newer vote has overtaken. Ratings go their own way and end in one
 * event for the whole cast.
 */
#include "accounts/UserManager.h"
#include "backend/records/RateRequests.h"
#include "characters/CharacterManager.h"
#include "characters/VotingManager.h"
#include "core/engine/CDebug.h"
#include "core/util/ODateTime.h"
#include "economy/player/PlayerManager.h"
#include "platform/text/Random.h"
#include "platform/text/Rounding.h"

// How players vote for characters and rate them. The game's server counts for all players together.

// ---- The votes of a character

std::shared_ptr<CharacterVoteSave> Character::GetCharacterVoteSave(int voteID) const {
    // Takes the active period, in which votes are cast, whereas the overload without a period
    // takes the one that is shown. The two can be different rows.
    return GetCharacterVoteSave(G::Voting().GetVote(voteID), G::Voting().GetActivePeriode());
}

std::shared_ptr<CharacterVoteSave> Character::GetCharacterVoteSave(const ::Vote* vote) const {
    return GetCharacterVoteSave(vote, G::Voting().CurrentVotingPeriode());
}

std::shared_ptr<CharacterVoteSave> Character::GetCharacterVoteSave(const ::Vote* vote,
                                                                   const VotingPeriode* period) const {
    if (!vote || !period) return nullptr;
    return G::Data().UserData->GetCharacterVoteSave(ID(), vote->ID(), period->ID());
}

int Character::GetNumOfVote(const ::Vote* vote) const {
    return GetNumOfVote(vote, G::Voting().CurrentVotingPeriode());
}

int Character::GetNumOfVote(const ::Vote* vote, const VotingPeriode* period) const {
    std::shared_ptr<CharacterVoteSave> row = GetCharacterVoteSave(vote, period);
    return row ? row->NumOfVote : 0;
}

int Character::GetNumOfVote(const ::Vote* vote, DateTime time) const {
    return GetNumOfVote(vote, G::Voting().GetVotingPeriode(time));
}

// ---- Voting

bool Character::Vote(int voteID, VotingTicket& ticket) {
    // The ticket is charged last, so a refused vote costs nothing. With 3 tickets of 5 votes, one
    // call adds 5 votes and leaves 2 tickets.
    if (ticket.NumOfVote() <= 0 || ticket.NumOfTicket() <= 0) return false;
    if (!Vote(voteID, ticket.NumOfVote())) return false;
    ticket.AddTickets(-1);
    return true;
}

bool Character::Vote(int voteID, int numOfVote) {
    CDebug::Log("Vote : ", voteID, ", ", numOfVote);
    std::shared_ptr<CharacterVoteSave> row = GetCharacterVoteSave(voteID);
    // Without such a vote or an active period nothing is counted, rewarded or sent.
    if (!row) return false;
    // Counted here before the server answers, so screens see it at once. A failed request does not
    // take it back. The sum stops at the limit instead of overflowing.
    row->NumOfVote = SaturatingAdd(row->NumOfVote, numOfVote);
    // Breaks ties when characters are sorted by votes: the earlier time wins.
    row->VoteTime = double(ODateTime::Now().ticks);
    // The reward grows with the votes: 5 votes fetch each reward with multiplier 5.
    fetchReward(numOfVote);
    G::Character().SendVote("vote", row, "Vote Success ...", "Vote failed !!! : ");
    return true;
}

bool Character::VoteByChapter(int chapterID, int numOfVote) {
    CDebug::Log("VoteByChapter : ", chapterID, ", ", numOfVote);
    auto row = G::Data().UserData->GetChapterCharacterVoteSave(ID(), chapterID);
    row->NumOfVote = SaturatingAdd(row->NumOfVote, numOfVote);
    fetchReward();  // once, however many votes it are
    G::Character().SendVote("voteByChapter", row, "Vote by chapter Success ...",
                            "Vote by chapter failed !!! : ");
    return true;
}

void Character::fetchReward(double multiplier) {
    CDebug::Log("Player Before : ", G::Player());
    for (const std::shared_ptr<Reward>& reward : VotingRewards) reward->FetchReward(multiplier);
    CDebug::Log("Player After : ", G::Player());
}

bool CharacterManager::Vote(int characterID, int voteID, VotingTicket& ticket) {
    ::Character* character = GetCharacter(characterID);
    ::Vote* vote = G::Voting().GetVote(voteID);
    if (!character || !vote) return false;
    bool success = character->Vote(voteID, ticket);
    // Subscribers hear of refused votes too, with false; for an unknown character or vote there is
    // no event.
    OnVote(*character, ticket, *vote, success);
    return success;
}

// Compares what identifies a row, not its count or vote ID, to make sure that a response belongs
// to the vote that was sent.
static bool IsSameVote(const CharacterVoteSave& a, const CharacterVoteSave& b) {
    return a.CharacterId == b.CharacterId && a.VoteId == b.VoteId && a.VotingPeriodeId == b.VotingPeriodeId;
}
static bool IsSameVote(const ChapterCharacterVoteSave& a, const ChapterCharacterVoteSave& b) {
    return a.CharacterId == b.CharacterId && a.ChapterId == b.ChapterId;
}

// Makes votes idempotent: by this ID the server knows how many votes of a row it has counted, whichever
// requests arrive twice, late or never. It begins with the number that counts already.
static std::string NewVoteID(int counted) {
    // A row with 12 votes gets "12/" and a random number. When it then reaches 15, the server can
    // tell that 3 are new.
    return std::to_string(counted) + "/" + std::to_string(Random::Shared()());
}

// The player's other device has the same save. Under the same ID, the server would take the votes of one for
// those of the other.
void CharacterManager::RenewVoteIDs() {
    for (const auto& row : G::Data().UserData->CharacterVotes) row->Id = NewVoteID(row->NumOfVote);
}

template <class Row>
void CharacterManager::SendVote(const char* messageType, std::shared_ptr<Row> row, const char* success,
                                const char* failure) {
    bool hasVoteID = row->Id.find('/') != row->Id.npos;  // as in all responses
    // Starting from 0 means that the server has counted none of this row yet, so the whole number
    // in it is new.
    if (!hasVoteID) row->Id = NewVoteID(0);
    // Noted before the request goes out, so that the vote outlives a failure. Chapter votes are
    // not kept this way.
    if constexpr (std::is_same_v<Row, CharacterVoteSave>) pendingVotes.Add(*row);
    ++Sent<Row>();
    ++votesInFlight;
    // `sent` is a copy of the row as it goes out, while `row` is the live one, which later votes
    // may change before the response comes. The difference between them shows whether this
    // response is outdated.
    auto onResponse = [=, this, sent = *row](const APIResponse<std::shared_ptr<Row>>& response) {
        if (!response.Succeeded())
            CDebug::LogError(failure, response.ResponseDetail);
        else
            CDebug::Log(success);
        const std::shared_ptr<Row>& counted = response.MessageBody;
        // A failed, empty or foreign response leaves the vote pending, to be cast again after a
        // later fetch.
        if (response.Succeeded() && counted && IsSameVote(*counted, sent)) {
            if constexpr (std::is_same_v<Row, CharacterVoteSave>) pendingVotes.Confirm(sent);
            // Responses come in any order. One that does not know of a later vote would take it away.
            bool isLatest = row->Id == sent.Id && row->NumOfVote == sent.NumOfVote;
            // With counts 5 and 6 sent one after the other, the response to 5 finds 6 in the row
            // and is ignored; the one to 6 is taken over. The content is copied, so the row in the
            // save stays the same object.
            if (isLatest && counted->NumOfVote >= 0) *row = *counted;
        }
        // Also after a failure, or the count of votes in flight would not get back to 0 and a
        // deferred fetch would wait for ever.
        OnVoteResponse();
    };
    APITools::InvokeAPIAsync<std::shared_ptr<Row>>("CharacterVote", messageType, *row, {this, onResponse});
}

void CharacterManager::OnVoteResponse() {
    // The flag is read and cleared only when the last vote has been answered. Clearing it before
    // the fetch lets that fetch be deferred anew.
    if (--votesInFlight == 0 && std::exchange(isFetchDeferred, false)) FetchAllVotes();
}

// ---- What all players together have voted

void CharacterManager::FetchAllVotes() {
    FetchCharacterVote();
    FetchChapterCharacterVote();
}

void CharacterManager::FetchCharacterVote() {
    CDebug::Log("CharacterManager.fetchCharacterVote");
    FetchVotes("fetch", &UserData::CharacterVotes, "fetchCharacterVote failed : ");
}

void CharacterManager::FetchChapterCharacterVote() {
    CDebug::Log("CharacterManager.fetchChapterCharacterVote");
    FetchVotes("fetchByChapter", &UserData::ChapterCharacterVotes, "fetchByChapter failed : ");
}

// A row without its IDs or with a negative count is left out of the save; a count of 0 is fine.
static bool IsWhole(const CharacterVoteSave& vote) {
    return vote.CharacterId > 0 && vote.VoteId > 0 && vote.NumOfVote >= 0;
}
static bool IsWhole(const ChapterCharacterVoteSave& vote) {
    return vote.CharacterId > 0 && vote.ChapterId > 0 && vote.NumOfVote >= 0;
}

template <class Row>
void CharacterManager::FetchVotes(const char* messageType, Table<Row> UserData::*votes, const char* failure) {
    // Votes of either kind hold back the fetch. The flag does not say which one was asked for, so
    // OnVoteResponse later fetches both.
    if (votesInFlight > 0) {
        isFetchDeferred = true;
        return;
    }
    auto onResponse = [=, this, known = Sent<Row>()](const APIResponse<Table<Row>>& response) {
        // After a failure the rows in the save stay as they are.
        if (!response.IsConfirmedSuccess()) return CDebug::LogError(failure, response.ResponseDetail);
        // If 4 votes had been sent at the request and there are 5 now, the answer may lack the
        // fifth, so it is thrown away and asked for again. Should that vote still be in flight,
        // the new call defers itself.
        if (Sent<Row>() != known) return FetchVotes(messageType, votes, failure);
        Table<Row>& own = (*G::Data().UserData).*votes;
        // Replaces the whole table, so rows that the answer lacks are gone from the save. Whoever
        // kept one of the old rows holds one that no longer counts.
        own.clear();
        for (const std::shared_ptr<Row>& row : response.MessageBody) {
            if (!row) continue;
            CDebug::Log(*row);
            if (IsWhole(*row)) own.push_back(row);
        }
        if constexpr (std::is_same_v<Row, CharacterVoteSave>) {
            // Unconfirmed votes go back into the fresh rows before the event, so subscribers see
            // counts that include them.
            CastPendingVotes();
            OnVotesFetched();
        }
    };
    APITools::InvokeAPIAsync<Table<Row>>("CharacterVote", APIRequest<void>{"", messageType},
                                         {this, onResponse});
}

// As they were sent, so that none counts twice. Their rewards have come already.
void CharacterManager::CastPendingVotes() {
    for (const PendingVotes::Entry& entry : pendingVotes.TakeAll()) {
        const CharacterVoteSave& sent = entry.Row;
        auto row =
            G::Data().UserData->GetCharacterVoteSave(sent.CharacterId, sent.VoteId, sent.VotingPeriodeId);
        *row = sent;
        SendVote("vote", row, "Vote Success ...", "Vote failed !!! : ");
    }
}

// ---- Who won

std::vector<::Character*> CharacterManager::GetWinner(int voteID, int votingPeriodeID) const {
    std::vector<::Character*> candidates;
    for (const std::shared_ptr<CharacterVoteSave>& row : G::Data().UserData->CharacterVotes) {
        if (row->VoteId != voteID || row->VotingPeriodeId != votingPeriodeID) continue;
        CDebug::Log(*row);
        // Rows of characters that are no longer in the cast are passed over.
        if (::Character* character = GetCharacter(row->CharacterId)) candidates.push_back(character);
    }
    // The votes of the period that is shown decide, whichever was asked for.
    CharacterComparer comparer{CharacterField::NumOfVote, SortType::Descending, G::Voting().GetVote(voteID)};
    // Sorted after the loop, not within it: comparing asks for vote rows, which may add new ones
    // to the very table the loop walks through.
    comparer.Sort(candidates);
    return candidates;
}

std::vector<::Character*> CharacterManager::GetWinner(int voteID, DateTime time) const {
    const VotingPeriode* period = G::Voting().GetVotingPeriode(time);
    // No period at that time means no winner, and so an empty list.
    return period ? GetWinner(voteID, period->ID()) : std::vector<::Character*>();
}

std::vector<::Character*> CharacterManager::GetPreviousWinner(int voteID, DateTime time) const {
    const VotingPeriode* period = G::Voting().GetPreviousVotingPeriode(time);
    return period ? GetWinner(voteID, period->ID()) : std::vector<::Character*>();
}

// ---- Rating

bool Character::IsRated() const {
    // Looks at the player's own rating, not at the total of all players; 0 means not rated.
    return CharacterRate && CharacterRate->Rate > 0;
}

bool Character::Rate(double value, Callback<bool, Character*, double> onCompleted) {
    CDebug::Log("Character.Rate(", value, ")");
    SendRating("CharacterRate", CharacterUserRate{ID(), G::User().UserID(), value}, *this,
               std::move(onCompleted));
    // True says merely that the rating was handed over. Whether it succeeded comes through
    // onCompleted.
    return true;
}

bool CharacterManager::Rate(::Character* character, double value) {
    if (!character) return false;
    auto onCompleted = [this](bool success, ::Character* rated, double given) {
        // The event comes before the new fetch, so its subscribers still see the old totals. The
        // list is fetched after a failure as well.
        OnRate(*rated, given, success);
        FetchRateList();
    };
    return character->Rate(value, {this, onCompleted});
}

void CharacterManager::FetchRateList(int characterID, Callback<CharacterRate> onUpdated) {
    CDebug::Log("CharacterManager.FetchRateList(", characterID, ")");
    // Counts the whole cast, also when one was asked for: the event takes the full list.
    auto pending = std::make_shared<size_t>(Characters.size());
    auto onResponse = [=, this] {
        // The counter is shared because the callback may be copied. With 30 characters the 30th
        // response raises the event, so FetchRatings has to answer once for each of them; with
        // fewer answers it would not come.
        if (--*pending == 0) RaiseRatesFetched();
    };
    FetchRatings(Characters, characterID, &CharacterRateFetchRequest::CharacterId,
                 &::Character::CharacterRate, G::User().UserID(), std::move(onUpdated), {this, onResponse});
}

void CharacterManager::FetchRateList(const ::Character& character, Callback<CharacterRate> onUpdated) {
    FetchRateList(character.ID(), std::move(onUpdated));
}

void CharacterManager::RaiseRatesFetched() const {
    CDebug::Log("onAllUpdated");
    if (!OnFetchRateCompleted.HasSubscribers()) return;
    // Sorts a list of its own, so that ranks and the shared lists stay as the player chose them.
    // Characters whose rating has not been fetched count as 0.
    std::vector<::Character*> bestFirst;
    for (const auto& character : Characters) bestFirst.push_back(character.get());
    CharacterComparer{CharacterField::NumOfRate, SortType::Descending, nullptr}.Sort(bestFirst);
    OnFetchRateCompleted(bestFirst);
}
