#pragma once

#include <string>

#include "platform/reflect/TypeInfo.h"

// Characters, their votes, and what the player collects of them.

struct CharacterSave {
    int Id = 0;
    std::string ExpressionId;  // the portrait in use
    int UnlockedOnChapterId = 0;
    bool IsNew = false;
    bool IsFound = false;

    FIELDS(Id, ExpressionId, UnlockedOnChapterId, IsNew, IsFound)
};

struct ExpressionSave {
    std::string Id;
    bool Bought = false;
    bool IsNew = false;
    bool Used = false;
    bool IsFound = false;

    FIELDS(Id, Bought, IsNew, Used, IsFound)
};

struct CharacterVoteSave {
    std::string Id;
    int CharacterId = 0;
    int VoteId = 0;
    int VotingPeriodeId = 0;
    int NumOfVote = 0;
    double VoteTime = 0;  // ticks of the last vote

    FIELDS(Id, CharacterId, VoteId, VotingPeriodeId, NumOfVote, VoteTime)
};

struct ChapterCharacterVoteSave {
    std::string Id;
    int CharacterId = 0;
    int ChapterId = 0;
    int NumOfVote = 0;

    FIELDS(Id, CharacterId, ChapterId, NumOfVote)
};

struct VotingTicketSave {
    int Id = 0;
    int NumOfTicket = 0;

    FIELDS(Id, NumOfTicket)
};

struct InventorySave {
    int Id = 0;
    double Value = 0;

    FIELDS(Id, Value)
};

struct TrophySave {
    int Id = 0;
    bool Unlocked = false;
    bool Claimed = false;
    bool Rewarded = false;  // for good, also when the goal is out of reach again and the trophy locked

    FIELDS(Id, Unlocked, Claimed, Rewarded)
};
