#include "economy/rewards/UIPopupReturnReward.h"

#include "core/util/ODateTime.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "economy/rewards/RewardLook.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"

REGISTER_CLASS(UIPopupReturnReward)

static constexpr const char* RewardTemplate = "205";

void UIPopupReturnReward::Start() {
    claimButton->OnClick += {this, &UIPopupReturnReward::OnClickClaimButton};
}

void UIPopupReturnReward::Show() {
    if (isAnimating || isActive) return;
    Init();
    Super::Show();
    G::UI()->RemoveAndroidQueue({this, &UIPopup::OnBackKey});  // the key reaches what lies below
    // They hide themselves when they become active, and here nothing else shows them.
    for (UIRewardItem* item : rewardItems) item->canvasGroup->alpha = 1;
}

void UIPopupReturnReward::Init() {
    for (const Ref<UIRewardItem>& item : rewardItems)
        if (item) item->object->Destroy();
    rewardItems.clear();

    rewards = RewardFactory::CreateRewardFromTemplate(RewardTemplate, false);
    for (const std::shared_ptr<Reward>& reward : rewards) {
        UIRewardItem* item = Instantiate(rewardItem, rewardContainer);
        // Which page it is stays a surprise: the item keeps its wrapping.
        if (reward->Type != RewardType::Shard)
            item->Init(ShownPicture(*reward), Color::White, ShownAmountText(*reward), 0, 0, 0,
                       PlaceInStatusBar(reward->Type));
        item->SetReward(reward);
        rewardItems.push_back(item);
    }
    Super::Init();
}

void UIPopupReturnReward::OnClickClaimButton() {
    if (!AcceptsInput()) return;
    // One atomic step: a save holds both or neither.
    G::Player().Save().lastLogin = ODateTime::Now().ticks;
    RewardFactory::FetchRewardFromList(rewards);
    G::Popup()->ShowUnlimitedRewardTimer();
    Hide();
}
