#include "backend/GameDBEngine.h"
#include "backend/records/RateRequests.h"
#include "characters/CharacterManager.h"
#include "characters/VotingManager.h"
#include "devtools/Tester.h"
#include "economy/player/PlayerManager.h"
#include "story/managers/ChapterManager.h"

// ---- Votes and ratings

void Tester::TestChapterCharacterVote(int characterID, int chapterID, int numOfVote) {
    if (Character* character = G::Character().GetCharacter(characterID))
        character->VoteByChapter(chapterID, numOfVote);
}

void Tester::TestFetchChapterCharacterVote(int characterID, int chapterID) {
    G::Character().FetchChapterCharacterVote();
    Tell("chapterVoteSave : ", *G::Data().UserData->GetChapterCharacterVoteSave(characterID, chapterID));
}

void Tester::TestCharacterVote(int characterID, int voteID, int numOfVote) {
    if (Character* character = G::Character().GetCharacter(characterID)) character->Vote(voteID, numOfVote);
}

void Tester::TestFetchCharacterVote(int characterID, int voteID) {
    G::Character().FetchCharacterVote();
    Character* character = G::Character().GetCharacter(characterID);
    auto save = character ? character->GetCharacterVoteSave(voteID) : nullptr;
    if (Exists(save.get(), "Vote", voteID)) Tell("voteSave : ", *save);
}

void Tester::TestCharacterRate(int characterID, double val) {
    Tell("CHARACTER RATE : ", G::Character().Rate(characterID, val));
}

void Tester::TestFetchCharacterRate(int characterID) {
    Tell("TestFetchCharacterRate : ", characterID);
    G::Character().FetchRateList(
        characterID, [](CharacterRate rate) { Tell("TestFetchCharacterRate completed : ", rate); });
}

void Tester::testVoteLevelUp() {
    Character* character = G::Character().GetCharacter(1);
    VotingTicket* ticket = G::Voting().GetVotingTicket(4);
    if (!Exists(character, "Character", 1) || !Exists(ticket, "VotingTicket", 4)) return;
    PlayerSave& player = G::Player().Save();
    player.Level = 0;
    player.Money = player.TotalExp = player.Exp = 0;
    ticket->AddTickets(100 - ticket->NumOfTicket());
    Tell(*ticket);
    std::string balance = CDebug::Join(player.TotalExp, ", Cur : ", player.Exp, ", Cash : ", player.Money,
                                       ", [Exp : ", G::Player().VoteExpReward(),
                                       ", Cash : ", G::Player().VoteCashReward(), "]");
    Tell("Exp : ", balance);
    Tell("Char to be voted : ", *character);
    for (int i = 0; i < 2; ++i) Tell("CharacterVote : ", *character->GetCharacterVoteSave(1));
    Tell("After Exp : ", balance);
}

void Tester::testWinner() {
    const VotingPeriode* period = G::Voting().GetActivePeriode();
    if (!period) return;
    Tell(G::Character());
    int rank = 0;
    for (const Character* winner : G::Character().GetWinner(1, period->ID()))
        Tell(++rank, "[", winner->GetNumOfVote(G::Voting().GetVote(1)), "].", *winner);
}

// ---- Portraits

void Tester::testAssetBundle() {
    Tell("Draco : ", TextOf(G::Character().GetCharacterByFirstName("draco")));
    if (const ResourceFile* file = G::GameDB().GetResource("draco")) Tell(*file);
}

void Tester::OnBuyExpression(CharExpression& expression) {
    Tell("OnBuyExpression : ", expression);
    G::Character().OnBuyExpression -= {this, &Tester::OnBuyExpression};
}

void Tester::testBuyExpression() {
    const CharExpression* expression = G::Character().GetExpression("11");
    if (!Exists(expression, "Expression", 11)) return;
    G::Character().OnBuyExpression += {this, &Tester::OnBuyExpression};
    auto describe = [=] {
        Tell("Money : ", G::Player().Money());
        Tell("Expression : ", *expression);
        Tell("Bought : ", expression->Bought(), ", Locked : ", expression->Locked());
    };
    describe();
    if (Chapter* chapter = G::Chapter().GetChapter(expression->ChapterID())) {
        Tell("Chapter Unlocked : ", chapter->Unlocked());
        if (!chapter->Unlocked()) G::Chapter().ForceUnlock(chapter);
        Tell("Chapter Unlocked.after : ", chapter->Unlocked());
    }
    G::Character().BuyExpression("11");
    describe();
}
