/*
 * An easter egg keeps its state in a save record looked up by code and type, and builds its
 * rewards from a template chosen by type. Buying it hands those rewards out through OnBuy and
 * FetchReward.
 */
#include "story/features/EasterEgg.h"

#include "core/engine/CDebug.h"
#include "economy/rewards/RewardFactory.h"

static const char* RewardOf(EasterEggType type) {
    switch (type) {
        case EasterEggType::Share: return "9";
        case EasterEggType::ChapterQuote: return "18";
    }
    return "";
}

// The save must be there first, because Type() and SetReward both go through it. The template id
// kept in the save is overwritten at each construction.
EasterEgg::EasterEgg(const std::string& code, EasterEggType type)
    : save(G::Data().UserData->GetEasterEggSave(code, type)) {
    SetReward(RewardOf(Type()));
}

void EasterEgg::SetReward(const std::string& rewardTemplateID) {
    save->RewardTemplateId = rewardTemplateID;
    Rewards = RewardFactory::CreateRewardFromTemplate(rewardTemplateID);
    // The list is built anew from the template, so the bought state has to be copied onto the new
    // rewards.
    for (const auto& reward : Rewards) reward->Rewarded = Bought();
}

void EasterEgg::OnBuy() {
    CDebug::LogNotice("EasterEgg '", Name(), "' has been bought...");
    FetchReward();
}

void EasterEgg::FetchReward() {
    CDebug::LogNotice("EasterEgg.FetchReward()");
    RewardFactory::FetchRewardFromList(Rewards);
}

std::string EasterEgg::ToString() const {
    std::string text = CDebug::Join("EasterEgg : ", *save, "\nRewards : ", Rewards.size(), "\n");
    for (const auto& reward : Rewards) text += reward->ToString() + "\n";
    return text;
}
