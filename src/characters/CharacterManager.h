#pragma once

#include <map>
#include <unordered_map>

#include "characters/Character.h"
#include "characters/PendingVotes.h"
#include "core/engine/AbstractEngine.h"
#include "platform/text/DateTime.h"

class Chapter;

ENUM(CharacterField, ID, Name, Desc, Type, NumOfVote, NumOfRate, Count)
ENUM(SortType, Ascending, Descending)

// An order of the cast.
struct CharacterComparer {
    int Compare(const Character& first, const Character& second) const;  // below 0: `first` comes first
    void Sort(std::vector<Character*>& characters) const;

    CharacterField Field = CharacterField::Name;
    ::SortType SortType = ::SortType::Ascending;
    Ref<::Vote> Vote;  // whose votes count
};

// The cast of the stories.
class CharacterManager : public AbstractEngine<CharacterManager> {
public:
    CLASS(CharacterManager, PlainEngine)

    std::vector<std::unique_ptr<::Character>> Characters;  // in the order of the database
    std::map<int, std::shared_ptr<CharacterCircleDB>> CharacterCircles;
    std::map<int, std::shared_ptr<AuraDB>> CharacterAuras;
    Table<ExpressionPriceDB> ExpressionPrices;     // of each kind of portrait
    std::vector<::Character*> SortedCharacters;    // all, in the last order
    std::vector<::Character*> FilteredCharacters;  // what the last search left. Several screens share it

    // ---- Finding. Null when there is no such one.
    ::Character* GetCharacter(int id) const;
    ::Character* GetCharacterByFirstName(const std::string& firstName) const;  // in any case of letters
    CharExpression* GetExpression(const std::string& id) const;
    CharExpression* GetExpressionByAssetName(const std::string& assetName) const;  // in any case of letters
    std::vector<CharExpression*> GetExpressions(int charID, int appearanceID) const;  // 0: all
    std::shared_ptr<ExpressionPriceDB> GetExpressionPriceDB(ExpressionType type) const;
    std::shared_ptr<AuraDB> GetAura(int id) const;
    Color GetAuraColor(int id) const;

    // ---- Searching and sorting. They change FilteredCharacters and give it.
    const std::vector<::Character*>& Find(const std::string& partOfName);
    const std::vector<::Character*>& FindByEpisode(const std::string& partOfName);  // the current one
    const std::vector<::Character*>& FindByEpisode(int episodeID, const std::string& partOfName);
    const std::vector<::Character*>& FindByStory(const std::string& partOfName);  // the current one
    const std::vector<::Character*>& FindByStory(int storyID, const std::string& partOfName);
    const std::vector<::Character*>& Sort();  // as before
    const std::vector<::Character*>& Sort(CharacterField field, SortType sortType);
    const std::vector<::Character*>& Sort(::Vote* vote, SortType sortType);

    void UpdateCharExpressionFoundStatus(const std::string& assetName);  // the player has seen it
    bool BuyExpression(const std::string& id);
    Event<CharExpression&> OnBuyExpression;

    // ---- Votes and ratings (CharacterVotes.cpp)
    bool Vote(int characterID, int voteID, VotingTicket& ticket);
    bool Rate(::Character* character, double value);
    bool Rate(int characterID, double value) { return Rate(GetCharacter(characterID), value); }
    void FetchRateList(int characterID = 0, Callback<CharacterRate> onUpdated = {});  // 0: of all
    void FetchRateList(const ::Character& character, Callback<CharacterRate> onUpdated = {});
    void FetchCharacterVote();
    void FetchChapterCharacterVote();
    std::vector<::Character*> GetWinner(int voteID, int votingPeriodeID) const;  // the winner first
    std::vector<::Character*> GetWinner(int voteID, DateTime time) const;
    std::vector<::Character*> GetPreviousWinner(int voteID, DateTime time) const;

    Event<::Character&, VotingTicket&, ::Vote&, bool> OnVote;  // whether it counted
    Event<> OnVotesFetched;                                    // those of the awards
    Event<::Character&, double, bool> OnRate;                  // the player's rating, and whether it was sent
    Event<std::vector<::Character*>> OnFetchRateCompleted;     // the best rated first

    Engines Dependencies() override;
    void PreInit() override;

protected:
    void SetUp() override;

private:
    friend class ::Character;  // its votes

    void CreateCharacters();
    void CreateExpressions();
    void ListInChapters();
    void LogRanks() const;
    const std::vector<::Character*>& FindByChapters(const std::vector<Chapter*>& chapters,
                                                    const std::string& partOfName);

    template <class Row>
    void SendVote(const char* messageType, std::shared_ptr<Row> row, const char* success,
                  const char* failure);
    template <class Row>
    void FetchVotes(const char* messageType, Table<Row> UserData::*votes, const char* failure);
    void RenewVoteIDs();
    void OnVoteResponse();
    void CastPendingVotes();
    void FetchAllVotes();
    void RaiseRatesFetched() const;

    CharacterComparer _comparer;
    // Portraits by ID, and by the name of their picture in lower case. There are thousands.
    std::unordered_map<std::string, CharExpression*> expressions, expressionsByAsset;

    // What was fetched while a vote was in flight is stale: it does not know of that vote. Chapters count
    // their own: votes that are sent again would have both fetched, and so be sent again, for ever.
    template <class Row>
    int& Sent() {
        return std::is_same_v<Row, CharacterVoteSave> ? votesSent : chapterVotesSent;
    }
    int votesSent = 0, chapterVotesSent = 0, votesInFlight = 0;
    bool isFetchDeferred = false;
    PendingVotes pendingVotes;
};

namespace G {
CharacterManager& Character();
}
