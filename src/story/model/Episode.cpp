/*
 * Joins an episode's database row with its save and gives it prices and rewards. The constructor
 * loads all of these by the episode's ID, while chapters and story are looked up in their managers
 * on each call. Unlock() changes the save and fetches the rewards.
 */
#include "story/model/Episode.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "core/util/TextUtil.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/StoryManager.h"
#include "ui/localization/LocalizationManager.h"

Episode::Episode(std::shared_ptr<const EpisodeDB> given)
    : row(std::move(given)), save(G::Data().UserData->GetEpisodeSave(row->Id)) {
    for (const auto& price :
         FindRows(G::GameDB().DB->EpisodeUnlockPrices, &EpisodeUnlockPriceDB::EpisodeId, ID()))
        Prices.emplace_back(price->CurrencyType, price->Price);
    ExpReward = RewardFactory::CreateReward(RewardType::Exp, row->ExpReward);
    MoneyReward = RewardFactory::CreateReward(RewardType::Money, row->MoneyReward);
    ExpReward->Rewarded = MoneyReward->Rewarded = Completed();
}

std::string Episode::Name() const {
    return G::Localization().GetValue(row->Name);
}

std::vector<Chapter*> Episode::Chapters() const {
    return ListUtil::FindAll(G::Chapter().Chapters, &Chapter::EpisodeID, ID());
}

int Episode::CalcTotalCompleted() const {
    return G::Chapter().CalcTotalCompleted(Chapters());
}

Story* Episode::GetStory() const {
    return G::Story().GetStory(StoryID());
}

// The exchange sets the flag and returns the old value, so a second call leaves before the
// rewards.
void Episode::Unlock() {
    if (CDebug::IsUsingDebugLog()) CDebug::LogWarning("Episode : ", Name(), " Unlocked : ", Unlocked());
    if (std::exchange(save->Unlocked, true)) return;
    for (const auto& reward : {ExpReward, MoneyReward}) reward->FetchReward();
    CDebug::Log("Episode.Unlock() : ", G::Player().Exp(), ", ", G::Player().Money());
}

// The pointer leads into Prices and becomes invalid when that list grows.
Price* Episode::GetPriceByIndex(int index) {
    return index >= 0 && index < int(Prices.size()) ? &Prices[size_t(index)] : nullptr;
}

// If several prices share a currency, the first one loaded is returned.
Price* Episode::GetPrice(CurrencyType currencyType) {
    auto price = std::ranges::find(Prices, currencyType, &Price::CurrencyType);
    return price == Prices.end() ? nullptr : &*price;
}

std::string Episode::ToString() const {
    return CDebug::Join("Episode ### \nEpisodeDB : ", *row, "\nEpisodeSave : ", *save,
                        "\nPrices : ", TextUtil::GenerateJSONList(Prices));
}
