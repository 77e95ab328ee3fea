/*
 * Tries out votes, ratings, winners, portraits and the purchase of an expression. Most tests pass
 * their arguments to the character manager, or to a character found by ID, and log what comes
 * back. Votes, amounts and unlocked chapters stay as a test leaves them.
 */
#include "backend/GameDBEngine.h"
#include "backend/records/RateRequests.h"
#include "characters/CharacterManager.h"
#include "characters/VotingManager.h"
#include "devtools/Tester.h"
#include "economy/player/PlayerManager.h"
#include "story/managers/ChapterManager.h"

// ---- Votes and ratings

void Tester::TestChapterCharacterVote(int characterID, int chapterID, int numOfVote) {
    // An unknown ID does nothing here, and isn't logged.
    if (Character* character = G::Character().GetCharacter(characterID))
        character->VoteByChapter(chapterID, numOfVote);
}

void Tester::TestFetchChapterCharacterVote(int characterID, int chapterID) {
    G::Character().FetchChapterCharacterVote();
    // Logs the save as it stands right after the fetch was called.
    LogResult("chapterVoteSave : ", *G::Data().UserData->GetChapterCharacterVoteSave(characterID, chapterID));
}

void Tester::TestCharacterVote(int characterID, int voteID, int numOfVote) {
    if (Character* character = G::Character().GetCharacter(characterID)) character->Vote(voteID, numOfVote);
}

void Tester::TestFetchCharacterVote(int characterID, int voteID) {
    G::Character().FetchCharacterVote();
    Character* character = G::Character().GetCharacter(characterID);
    // Stays null when either the character or its vote is missing, so both cases give the same
    // line, such as \"Vote '4' is NULL !!!\".
    auto save = character ? character->GetCharacterVoteSave(voteID) : nullptr;
    if (Exists(save.get(), "Vote", voteID)) LogResult("voteSave : ", *save);
}

void Tester::TestCharacterRate(int characterID, double val) {
    LogResult("CHARACTER RATE : ", G::Character().Rate(characterID, val));
}

void Tester::TestFetchCharacterRate(int characterID) {
    LogResult("TestFetchCharacterRate : ", characterID);
    // The rates are logged by the callback, apart from the line above, which only notes the
    // request.
    G::Character().FetchRateList(
        characterID, [](CharacterRate rate) { LogResult("TestFetchCharacterRate completed : ", rate); });
}

void Tester::testVoteLevelUp() {
    Character* character = G::Character().GetCharacter(1);
    VotingTicket* ticket = G::Voting().GetVotingTicket(4);
    // Checked before anything is changed. If the character is missing, the ticket isn't checked,
    // and only the character is logged.
    if (!Exists(character, "Character", 1) || !Exists(ticket, "VotingTicket", 4)) return;
    PlayerSave& player = G::Player().Save();
    player.Level = 0;
    player.Money = player.TotalExp = player.Exp = 0;
    // Adds the difference to 100: with 30 tickets it adds 70, with 130 it adds -30.
    ticket->AddTickets(100 - ticket->NumOfTicket());
    LogResult(*ticket);
    std::string balance = CDebug::Join(player.TotalExp, ", Cur : ", player.Exp, ", Cash : ", player.Money,
                                       ", [Exp : ", G::Player().VoteExpReward(),
                                       ", Cash : ", G::Player().VoteCashReward(), "]");
    LogResult("Exp : ", balance);
    LogResult("Char to be voted : ", *character);
    for (int i = 0; i < 2; ++i) LogResult("CharacterVote : ", *character->GetCharacterVoteSave(1));
    LogResult("After Exp : ", balance);
}

// Logs the winners of the active period in the order GetWinner returns them, numbered from 1, with
// their count for vote 1. Without an active period it logs nothing.
void Tester::testWinner() {
    const VotingPeriode* period = G::Voting().GetActivePeriode();
    if (!period) return;
    LogResult(G::Character());
    int rank = 0;
    for (const Character* winner : G::Character().GetWinner(1, period->ID()))
        LogResult(++rank, "[", winner->GetNumOfVote(G::Voting().GetVote(1)), "].", *winner);
}

// ---- Portraits

void Tester::testAssetBundle() {
    // A missing character is logged as NULL, while a missing resource leaves no line.
    LogResult("Draco : ", TextOf(G::Character().GetCharacterByFirstName("draco")));
    if (const ResourceFile* file = G::GameDB().GetResource("draco")) LogResult(*file);
}

void Tester::OnBuyExpression(CharExpression& expression) {
    LogResult("OnBuyExpression : ", expression);
    // Unsubscribes with the same object and method it was added with, so that later purchases
    // aren't logged.
    G::Character().OnBuyExpression -= {this, &Tester::OnBuyExpression};
}

void Tester::testBuyExpression() {
    const CharExpression* expression = G::Character().GetExpression("11");
    // Tested before subscribing, so that a missing expression leaves no handler behind.
    if (!Exists(expression, "Expression", 11)) return;
    G::Character().OnBuyExpression += {this, &Tester::OnBuyExpression};
    // Holds the pointer and not a copy of the expression, so the second call shows its state after
    // the purchase.
    auto describe = [=] {
        LogResult("Money : ", G::Player().Money());
        LogResult("Expression : ", *expression);
        LogResult("Bought : ", expression->Bought(), ", Locked : ", expression->Locked());
    };
    describe();
    if (Chapter* chapter = G::Chapter().GetChapter(expression->ChapterID())) {
        LogResult("Chapter Unlocked : ", chapter->Unlocked());
        // Unlocks a locked chapter ahead of the purchase. If the chapter isn't found, the purchase
        // is tried all the same.
        if (!chapter->Unlocked()) G::Chapter().ForceUnlock(chapter);
        LogResult("Chapter Unlocked.after : ", chapter->Unlocked());
    }
    G::Character().BuyExpression("11");
    describe();
}
