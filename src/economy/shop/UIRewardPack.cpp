/*
 * Fills one block of a pack: a header for the kind of reward, then one pooled item for each
 * reward. Init adds to what is there, so Reset has to come between two fillings.
 */
#include "economy/shop/UIRewardPack.h"

#include "core/engine/CDebug.h"
#include "ui/localization/LocalizationManager.h"

REGISTER_CLASS(UIRewardPack)

void UIRewardPack::Awake() {
    // The pool has to know its prefab and container before Init asks it for items.
    items.Init("Reward Item", prefabRewardItem, container);
}

void UIRewardPack::Show() {
    object->SetActive(true);
    isActive = true;
}

void UIRewardPack::Reset() {
    items.KillAll();
    UILayout::Reset();
}

void UIRewardPack::Init(RewardType type, const RewardList& rewards) {
    Show();
    // Written before the loop, which looks at this text: under an empty header the items keep
    // their own names.
    textHeader->SetText(type == RewardType::ActiveItem ? G::Localization().GetValue("TextTimeTravel")
                                                       : G::Localization().GetRewardNameLocalized(type));
    CDebug::Log("[UIRewardPack].Init[header: ", type, " total reward ", rewards.size());
    for (const std::shared_ptr<Reward>& reward : rewards) {
        CDebug::Log("[UIRewardPack].Init[Generate Reward: ", type, " name ", reward->Name);
        RewardItem& item = *items.GetNewObject();
        item.object->SetActive(true);
        item.InitWithReward(reward, false);
        if (item.nameText && !textHeader->GetText().empty()) item.nameText->SetText("");  // the kind says it
    }
}
