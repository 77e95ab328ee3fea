/*
 * Joins a chapter's fixed database row with the player's save for it: the row gives the rewards,
 * the save holds how far the player has come. Unlock passes on to the current sub-chapter. Start
 * either goes on with a play or begins a new one, which clears the history and sets the play
 * number. The other methods look up prices, gather characters and quizzes, count inventory and
 * send ratings.
 */
#include "story/model/Chapter.h"

#include "accounts/TrackingManager.h"
#include "accounts/UserManager.h"
#include "backend/GameDBEngine.h"
#include "backend/records/RateRequests.h"
#include "characters/Character.h"
#include "core/records/db/GameDB.h"
#include "core/util/TextUtil.h"
#include "economy/rewards/RewardFactory.h"
#include "story/managers/EpisodeManager.h"
#include "story/model/UnlockPrices.h"
#include "ui/localization/LocalizationManager.h"

// The class must declare row before save, since members are initialised in that order and the save
// is looked up with row->Id.
Chapter::Chapter(std::shared_ptr<const ChapterDB> given)
    : row(std::move(given)), save(G::Data().UserData->GetChapterSave(row->Id)) {
    Prices = FindRows(G::GameDB().DB->ChapterUnlockPrices, &ChapterUnlockPriceDB::ChapterId, ID());
    LoadChoiceHistory();

    auto create = [](RewardType type, double value) { return RewardFactory::CreateReward(type, value); };
    ExpReward = create(RewardType::Exp, row->ExpReward);
    MoneyReward = create(RewardType::Money, row->MoneyReward);
    UnlockCharacterExpReward = create(RewardType::Exp, row->UnlockCharacterGalleryExpReward);
    UnlockCharacterMoneyReward = create(RewardType::Money, row->UnlockCharacterGalleryMoneyReward);
    PlatinumKeyReward = create(RewardType::PlatinumKey, row->PlatinumKeyReward);
    PlatinumKeyReceivedExpReward = create(RewardType::Exp, row->PlatinumKeyReceivedExpReward);
    PlatinumKeyReceivedMoneyReward = create(RewardType::Money, row->PlatinumKeyReceivedMoneyReward);
    ChapterCashReward = create(RewardType::Money, row->ChapterCashReward);
}

Chapter::~Chapter() = default;

std::string Chapter::Quote() const {
    return G::Localization().GetValue(row->Quote);
}

Episode* Chapter::GetEpisode() const {
    return G::Episode().GetEpisode(EpisodeID());
}

// ---- Its progress. How it ends: ChapterRewards.cpp

void Chapter::Unlock() {
    Log("Chapter.Unlock : ", *this);
    save->Unlocked = true;
    if (currentSubChapter)
        currentSubChapter->Unlock();
    else if (!Completed())
        Complete();  // there is nothing to play
}

void Chapter::Start() {
    Log("Chapter.Start : ", *this);
    save->Started = save->Played = true;
    // In the middle of a chapter the play goes on: the history and PlayNumber stay as they are.
    if (!IsStartOfSubChapter()) return;

    save->LastSubChapterId = 0;
    save->ListSubChapterHistory.clear();  // travelling in time would lead straight to the end
    // FirstLoad holds until the chapter is completed, so a restart before that stays play 1;
    // afterwards play 1 becomes 2, then 3.
    save->PlayNumber = FirstLoad() ? 1 : PlayNumber() + 1;
    LoadChoiceHistory();
    G::Tracking()->DoTrack(FirstLoad() ? "ChapterStart" : "ChapterReplay", {{"ChapterId", ID()}});
}

// ---- What it costs to unlock it

CurrencyType Chapter::GetUnlockCurrencyType(int index) const {
    return CurrencyOfPrice(Prices, index);
}

CurrencyType Chapter::GetUnlockCurrencyType(CurrencyType type) const {
    // A price of 0 still counts as payable; only a negative one means that this currency is not
    // accepted.
    return GetUnlockPrice(type) >= 0 ? type : CurrencyType::None;
}

double Chapter::GetUnlockPrice(CurrencyType currencyType) const {
    return PriceIn(currencyType, Prices);
}

double Chapter::GetUnlockPrice(int currencyTypeIndex) const {
    return GetUnlockPrice(GetUnlockCurrencyType(currencyTypeIndex));
}

// ---- Who and what is met in it

void Chapter::AddCharacter(Character& character) {
    if (!character.Unlocked()) character.Unlock(ID());
    // Set for characters unlocked earlier too: they count as just unlocked until the chapter is
    // completed. The search below keeps a repeated call from listing one twice.
    character.JustUnlocked = !Completed();
    if (std::ranges::find(Characters, Ref<Character>(&character)) == Characters.end())
        Characters.push_back(&character);
}

void Chapter::AddQuiz(std::shared_ptr<ChapterQuiz> quiz) {
    ::Log::Info("chapter add quiz " + ::ToString(quiz->ChapterID()));
    QuizList.AddNode(std::move(quiz));
}

int Chapter::NumOfInventory() const {
    // Counts choices, not different icons: two choices with the same InventoryID make 2, and one
    // with ID 0 adds nothing.
    int count = 0;
    for (const SubChapter* subChapter : SubChapters())
        for (const auto& choice : subChapter->Choices) count += choice->InventoryID() > 0;
    return count;
}

double Chapter::NumOfCollectedInventory() const {
    double count = 0;
    // Rewarded options add their NumOfInventory, so one option can count for several: 2 and 3 make
    // 5.
    for (const auto& option : G::Data().UserData->KeldDialogues)
        if (option->ChapterId == ID() && option->Rewarded) count += option->NumOfInventory;
    return count;
}

int Chapter::GetNumOfCollectedInventory(int inventoryID) const {
    int count = 0;
    // This adds up Value for a single icon and does not look at Rewarded.
    for (const auto& option : G::Data().UserData->KeldDialogues)
        if (option->ChapterId == ID() && option->InventoryId == inventoryID) count += option->Value;
    return count;
}

// ---- What players think of it

bool Chapter::IsRated() const {
    // Null means not fetched yet, and a rate of 0 counts as not rated.
    return ChapterRate && ChapterRate->Rate > 0;
}

bool Chapter::Rate(double rate, Callback<bool, Chapter*, double> callback) {
    Log("Chapter.Rate(", rate, ")");
    // The answer arrives through the callback; the true below does not tell whether the rating was
    // received.
    SendRating("ChapterRate", ChapterUserRate{ID(), G::User().UserID(), rate}, *this, std::move(callback),
               LogPrefix());
    return true;
}

std::string Chapter::ToString() const {
    return CDebug::Join(
        "Chapter ###########\nChapterDB : ", *row, "\nChapterSave : ", *save,
        "\nChapterUnlockPrices : ", TextUtil::GenerateJSONList(Prices),
        "\nCurSubChapter : ", currentSubChapter ? ::ToString(currentSubChapter->ID()) : "null",
        "\nSubChapters : ", currentSubChapter ? currentSubChapter->Count() : 0,
        "\nBonusSubChapters : ", BonusSubChapters.size(), "\nShardSubChapters : ", ShardSubChapters.size(),
        "\nCharacters : ", Characters.size());
}
