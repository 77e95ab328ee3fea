#include "economy/shop/UIRewardPack.h"

#include "core/engine/CDebug.h"
#include "hidden_object/meta/BoosterManager.h"
#include "platform/text/Utf8.h"
#include "ui/localization/LocalizationManager.h"
#include "ui/localization/TableLocalizedString.h"

REGISTER_CLASS(UIRewardPack)

void UIRewardPack::Awake() {
    items.Init("Reward Item", prefabRewardItem, container);
    // Within sentences some languages begin these names with a small letter.
    auto write = [this](const std::string& name) {
        textHeader->SetText(Utf8::ToUpper(Utf8::Cut(name, 0, 1)) + Utf8::Cut(name, 1));
    };
    TableLocalizedString::Of(textHeader).SetCallback({this, write});
}

void UIRewardPack::Show() {
    object->SetActive(true);
    isActive = true;
}

void UIRewardPack::Reset() {
    items.KillAll();
    UILayout::Reset();
}

// Different boosters have no name in common.
static std::string NameOf(RewardType type, const RewardList& rewards) {
    if (type == RewardType::ActiveItem) return G::Localization().GetValue("TextTimeTravel");
    if (type != RewardType::Booster) return G::Localization().GetRewardNameLocalized(type);
    if (rewards.size() != 1) return "";
    const Booster* booster =
        G::BoosterManager().GetBooster(ParseEnum<BoosterType>(rewards.front()->RewardValue));
    return booster ? booster->Name() : "";
}

void UIRewardPack::Init(RewardType type, const RewardList& rewards) {
    Show();
    textHeader->SetText(NameOf(type, rewards));
    CDebug::Log("[UIRewardPack].Init[header: ", type, " total reward ", rewards.size());
    for (const std::shared_ptr<Reward>& reward : rewards) {
        CDebug::Log("[UIRewardPack].Init[Generate Reward: ", type, " name ", reward->Name);
        RewardItem& item = *items.GetNewObject();
        item.object->SetActive(true);
        item.InitWithReward(reward, false);
    }
}
