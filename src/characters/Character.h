#pragma once

#include <memory>

#include "characters/CharExpression.h"
#include "economy/rewards/Reward.h"
#include "platform/text/DateTime.h"

class Vote;
class VotingPeriode;
class VotingTicket;
struct CharacterRate;

// The portraits of a character in one outfit.
class CharAppearance {
public:
    explicit CharAppearance(int id) : ID(id) {}

    void AddExpression(std::unique_ptr<CharExpression> expression);  // unless it has one with this ID
    CharExpression* GetExpression(const std::string& id) const;      // or null

    int ID;
    std::vector<std::unique_ptr<CharExpression>> Expressions;
};

// Somebody of the cast.
class Character : public RefTarget {
public:
    explicit Character(std::shared_ptr<const CharacterDB> row);
    ~Character();

    int ID() const { return row->Id; }
    const std::string& FirstName() const { return row->FirstName; }
    const std::string& LastName() const { return row->LastName; }
    std::string Name() const { return row->Name(); }
    std::string Description() const;  // in the player's language
    CharType Type() const { return row->Type; }
    const std::string& ExpressionID() const { return save->ExpressionId; }
    int UnlockedOnChapterID() const { return save->UnlockedOnChapterId; }  // 0 while locked
    bool Unlocked() const { return UnlockedOnChapterID() > 0; }
    bool IsNew() const { return save->IsNew; }
    bool IsFound() const { return save->IsFound; }
    CharacterSave& Save() const { return *save; }

    void AddExpression(std::unique_ptr<CharExpression> expression);  // to its outfit
    CharExpression* Expression() const;                              // the portrait in use; rarely null
    void Unlock(int chapterID);
    void Reset() { JustUnlocked = false; }

    // The pictures and the colour of the team
    std::string GetCharacterHexagonImageString() const;
    std::shared_ptr<Sprite> GetCharacterHexagon() const;  // null when there is no such picture
    Color GetCharacterColor() const;
    std::string GetBackgroundFileName() const;

    // ---- Votes and ratings (CharacterVotes.cpp)

    bool Vote(int voteID, int numOfVote);
    bool Vote(int voteID, VotingTicket& ticket);  // false when there is none left, or it counts nothing
    bool VoteByChapter(int chapterID, int numOfVote = 1);
    bool Rate(double value, Callback<bool, Character*, double> onCompleted);  // when the server has responded
    bool IsRated() const;
    void fetchReward(double multiplier = 1);

    // Asking for a count makes its row in the save. Without a period: the one that is shown.
    int GetNumOfVote(const ::Vote* vote) const;
    int GetNumOfVote(const ::Vote* vote, const VotingPeriode* period) const;
    int GetNumOfVote(const ::Vote* vote, DateTime time) const;  // of the period that was in force
    std::shared_ptr<CharacterVoteSave> GetCharacterVoteSave(int voteID) const;  // of the present period
    std::shared_ptr<CharacterVoteSave> GetCharacterVoteSave(const ::Vote* vote) const;
    std::shared_ptr<CharacterVoteSave> GetCharacterVoteSave(const ::Vote* vote,
                                                            const VotingPeriode* period) const;

    std::string ToString() const override;

    RewardList VotingRewards;
    std::vector<std::unique_ptr<CharAppearance>> Appearances;
    std::shared_ptr<::CharacterRate> CharacterRate;  // null until it has been fetched
    int Rank = 0;                                    // in the last order; 1 comes first
    bool JustUnlocked = false;                       // in the chapter that is played

private:
    std::shared_ptr<const CharacterDB> row;
    std::shared_ptr<CharacterSave> save;
};
