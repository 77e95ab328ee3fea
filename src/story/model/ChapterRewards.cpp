/*
 * Pays out a finished chapter, adds up what it gave and keeps the record of choices. Complete()
 * sets the flags, fetches the rewards and then reports the event, while CollectInventory() pays
 * the platinum key part separately. The Calc methods derive their sums from the present state of
 * choices, characters and easter eggs, and Reset() clears that state for the next play.
 * ChoiceHistories holds the entries of this chapter and play, and changes to it go to the user
 * data as well.
 */
#include "accounts/TrackingManager.h"
#include "characters/Character.h"
#include "platform/text/Rounding.h"
#include "saves/SaveDataManager.h"
#include "story/features/EasterEggManager.h"
#include "story/managers/ChapterManager.h"
#include "story/model/ChapterFinds.h"

// How a play of a chapter ends: what it gives, what was chosen in it, and the way to the next play.

// ---- Completing it

void Chapter::Complete() {
    save->Started = false;
    save->Completed = true;
    FetchCompletionRewards();
    // The rewards of the parts in the chain are fetched here, so a locked bonus part is left out.
    for (SubChapter* subChapter : SubChapters()) subChapter->FetchReward();
    TrackCompletion();
    // This has to come after TrackCompletion(), which reads FirstLoad() to tell a first completion
    // from a replay.
    save->FirstLoad = false;
}

void Chapter::FetchCompletionRewards() {
    ExpReward->FetchReward();
    MoneyReward->FetchReward();

    // The rewards for unlocked characters are fetched with the number of characters that this play
    // unlocked, so it is counted before they are paid.
    int unlocked = int(NewCharacters(*this).size());
    UnlockCharacterExpReward->FetchReward(unlocked);
    UnlockCharacterMoneyReward->FetchReward(unlocked);
    NumOfCharacterUnlocked = CalcUnlockedCharacterExpReward() > 0 ? unlocked : 0;
}

// Sends one event for the completion and one for the funnel. The prologue and chapter one have
// funnel events of their own, the latter only if the story start was sent before. In the other
// cases, also when the own event was already sent, the name is built from the chapter number: "4"
// gives "funnel__chapter_4_completed".
void Chapter::TrackCompletion() const {
    static const std::string prologueCompleted = "funnel__07_prologue_completed",
                             storyStarted = "funnel__14_start_story_clicked",
                             chapterOneCompleted = "funnel__15_chapter_01_completed";
    TrackingManager& tracking = *G::Tracking();
    tracking.DoTrack(FirstLoad() ? "ChapterCompleted" : "ChapterReplayCompleted", {{"ChapterId", ID()}});

    // A missing or zero number in the save counts as not sent.
    auto isSent = [](const std::string& event) { return G::Save().GetInteger(event) != 0; };
    if (ID() == ChapterManager::PrologueID && !isSent(prologueCompleted))
        tracking.DoTrackOnce(prologueCompleted);
    else if (ID() == ChapterManager::ChapterOneID && !isSent(chapterOneCompleted) && isSent(storyStarted))
        tracking.DoTrackOnce(chapterOneCompleted);
    else
        tracking.DoTrackOnce("funnel__chapter_" + ChapterNumber() + "_completed");
}

// Pays once per play: the flag is set before the rewards are fetched, and Reset() clears it.
void Chapter::CollectInventory() {
    if (InventoryCollected()) return;
    save->InventoryCollected = true;
    PlatinumKeyReward->FetchReward();
    PlatinumKeyReceivedExpReward->FetchReward(NumOfPlatinumKeyReceived());
    PlatinumKeyReceivedMoneyReward->FetchReward(NumOfPlatinumKeyReceived());
}

// Prepares a new play. Completed stays set in the save, so the chapter still counts as finished,
// and with FirstLoad cleared the next completion is tracked as a replay.
void Chapter::Reset() {
    Log("Reset Chapter : ", ID());
    save->FirstLoad = save->Started = save->InventoryCollected = false;
    for (const auto& reward :
         {ExpReward, MoneyReward, UnlockCharacterExpReward, UnlockCharacterMoneyReward, PlatinumKeyReward,
          PlatinumKeyReceivedExpReward, PlatinumKeyReceivedMoneyReward})
        reward->Reset();

    for (SubChapter* subChapter : SubChapters()) subChapter->Reset();
    // This also writes the first part's ID to the save, so a later MoveToLastSubChapter() starts
    // from there.
    MoveFirst();
    for (const Ref<Character>& character : Characters)
        if (character) character->Reset();
    // Locked bonus parts are not in the chain, so the loop over SubChapters() misses them.
    for (SubChapter* subChapter : BonusSubChapters) subChapter->Reset();
    for (SubChapter* subChapter : ShardSubChapters) subChapter->Reset();
}

// ---- What it has given since the last reset

int Chapter::NumOfPlatinumKeyReceived() const {
    return RoundToInt(CalcPlatinumKeyReward());
}

// Adds the current value of the rewards of one type over the choices that were taken, whether or
// not they were paid yet. Taken choices with 10 and 5 Exp and an untaken one with 20 give 15.
static double SumOfChoices(const Chapter& chapter, RewardType type) {
    double sum = 0;
    for (const SubChapter* subChapter : chapter.SubChapters())
        for (const auto& choice : subChapter->Choices)
            for (const auto& reward : choice->Rewards)
                if (choice->Choosen() && reward->Type == type) sum += reward->CurrentRewardValue;
    return sum;
}

double Chapter::CalcChoiceExpReward() const {
    return SumOfChoices(*this, RewardType::Exp);
}

double Chapter::CalcChoiceMoneyReward() const {
    return SumOfChoices(*this, RewardType::Money);
}

// Adds up the eggs that were bought but not claimed yet, as {exp, money}. With claiming set, they
// are marked as claimed along the way, so the next call no longer counts them. A bought egg with
// 50 Exp gives {50, 0} the first time and {0, 0} after that.
std::array<double, 2> Chapter::CalcEasterEggRewardExpMoney(bool claiming) const {
    double exp = 0, money = 0;
    // Those of its dialogues, and those of its quote.
    for (const std::string& partOfCode : {"sc" + ::ToString(ID()), "_Ch" + ::ToString(ID()) + "_"}) {
        for (const EasterEgg* egg : G::EasterEgg().GetEasterEggs(partOfCode)) {
            if (!egg->Bought() || egg->IsClaimed()) continue;
            // Without claiming this writes the false that is already there, since claimed eggs
            // were skipped above.
            egg->Save().IsClaimed = claiming;
            for (const auto& reward : egg->Rewards) {
                if (reward->Type == RewardType::Exp) exp += reward->RewardValueInDouble;
                if (reward->Type == RewardType::Money) money += reward->RewardValueInDouble;
            }
        }
    }
    return {exp, money};
}

double Chapter::CalcTotalExpReward() const {
    return CalcFinishChapterExpReward() + CalcPlatinumKeyReceivedExpReward() +
           CalcUnlockedCharacterExpReward() + CalcChoiceExpReward() + CalcEasterEggRewardExpMoney()[0];
}

double Chapter::CalcTotalMoneyReward() const {
    return CalcFinishChapterMoneyReward() + CalcPlatinumKeyReceivedMoneyReward() +
           CalcUnlockedCharacterMoneyReward() + CalcChoiceMoneyReward() + CalcEasterEggRewardExpMoney()[1];
}

// Builds a readable summary of the sums. The options come from the whole user data, so those of
// other chapters are listed too.
std::string Chapter::GenerateStatistic() const {
    std::string options;
    for (const auto& option : G::Data().UserData->KeldDialogues) options += ::ToString(*option) + "\n";
    return CDebug::Join(
        NumOfCharacterUnlocked, " characters unlocked x ", UnlockCharacterExpReward->RewardValueInDouble,
        "\nChar[", CalcUnlockedCharacterExpReward(), ", ", CalcUnlockedCharacterMoneyReward(), "]\n",
        "NumOfCollectedInventory : ", NumOfCollectedInventory(), " of ", NumOfInventory(), "\n", options,
        "ChoiceReward[", CalcChoiceExpReward(), ", ", CalcChoiceMoneyReward(), "]\n",  //
        "Finalizing[", CalcFinishChapterExpReward(), ", ", CalcFinishChapterMoneyReward(), "]\n", "Platinum[",
        CalcPlatinumKeyReward(), ", ", CalcPlatinumKeyReceivedExpReward(), ", ",
        CalcPlatinumKeyReceivedMoneyReward(), "]",  //
        "Total = ", CalcTotalExpReward(), " XP & ", CalcTotalMoneyReward(), " cash notes");
}

// ---- What was chosen in this play

void Chapter::LoadChoiceHistory() {
    Log("LoadChoiceHistory");
    ChoiceHistories = G::Data().UserData->GetChapterChoiceHistorySaveList(ID(), PlayNumber());
    PrintChoiceHistory();
}

// Answering a sub-chapter again replaces its old entry and drops the entries of sub-chapters with
// a higher ID, since they followed from the old answer.
void Chapter::AddChoiceHistory(int type, int subChapterId, const std::string& keldId, int choiceNumber) {
    RemoveLastChoiceHistory(subChapterId);
    auto entry = G::Data().UserData->GetChapterChoiceHistorySave();
    entry->Type = type;
    entry->ChapterId = ID();
    entry->KeldDialogueId = keldId;
    entry->PlayNumber = PlayNumber();
    entry->SubChapterId = subChapterId;
    entry->ChoiceNumber = choiceNumber;
    ChoiceHistories.push_back(entry);
    Log("AddChoiceHistory : ", *entry);
    PrintChoiceHistory();
}

// With 0 it removes the newest entry alone, otherwise the entries whose sub-chapter ID is at least
// the given one. From 11, 12 and 13, a call with 12 leaves 11. The entries are removed from the
// user data too, so that LoadChoiceHistory() does not bring them back.
void Chapter::RemoveLastChoiceHistory(int lastSubChapterID) {
    Log("RemoveLastChoiceHistory[Count : ", ChoiceHistories.size(), "]");
    if (ChoiceHistories.empty()) return;
    // Kept as a copy, because erase_if moves the elements while it compares them.
    auto last = ChoiceHistories.back();
    std::erase_if(ChoiceHistories, [&](const auto& entry) {
        bool isRemoved = lastSubChapterID == 0 ? entry == last : entry->SubChapterId >= lastSubChapterID;
        if (isRemoved) G::Data().UserData->RemoveChapterChoiceHistorySave(entry);
        return isRemoved;
    });
    PrintChoiceHistory();
}

void Chapter::PrintChoiceHistory() const {
    if (!CDebug::IsUsingDebugLog()) return;
    Log("printHistory");
    for (const auto& entry : ChoiceHistories) Log(*entry);
    Log("All history");
    for (const auto& entry : G::Data().UserData->ChapterChoiceHistories) Log(*entry);
}
