/*
 * Plays the collecting of a daily reward. Init sets up its own copy of the day's item, Show makes
 * a flying item for each active reward of money or VivUziv, and OnCollectItems runs the sequence
 * that sends them off and finally hides the popup. `listCollect` keeps the flying items until the
 * next showing clears them, and `closing` keeps the sequence, so that Hide or a new start can stop
 * it.
 */
#include "economy/missions/DailyCollectAnimation.h"

#include "economy/missions/UIPopupDailyLogin.h"
#include "economy/rewards/RewardLook.h"
#include "platform/ui/UiTween.h"

REGISTER_CLASS(DailyCollectAnimation)

void DailyCollectAnimation::Init(DailyItem* active, UIPopupDailyLogin* newController) {
    controller = newController;
    activeDailyItem->Init(active->Mission, true);
    Show();
}

void DailyCollectAnimation::Show() {
    object->SetActive(true);
    ClearItems();
    // The pool also keeps the rewards of earlier days, which are not active.
    activeDailyItem->_poolDailyRewardItem.Iterate([this](DailyRewardsItem& item) { ProcessReward(item); },
                                                  true);
    OnCollectItems();
}

void DailyCollectAnimation::ClearItems() {
    // Items of an earlier showing may be gone already, hence the check.
    for (const Ref<DailyCollectItem>& item : listCollect)
        if (item) item->object->Destroy();
    listCollect.clear();
}

void DailyCollectAnimation::ProcessReward(const DailyRewardsItem& item) {
    RewardType type = item._reward->Type;
    // Other rewards get no flying item, as only these two have an image here.
    if (type != RewardType::VivUziv && type != RewardType::Money) return;

    DailyCollectItem* flying = Instantiate(collectItem, itemsParent);
    flying->object->SetActive(true);
    flying->Init(type == RewardType::Money ? cashImage : vivuzivImage, item.rewardAmountText->GetText(),
                 PlaceInStatusBar(type));
    listCollect.push_back(flying);
}

void DailyCollectAnimation::OnCollectItems() {
    closing.Kill();
    closing = Sequence(this);
    FadeTo(covered, 0, 0.4_s);
    // The canvas fades in for 2.5 seconds, then the items set off; 0.5 later it lets taps through
    // and fades out for 1. The popup hides after 4 seconds in all.
    closing.Append(FadeTo(controller->parentCanvas, 1, 2.5_s))
        .AppendCallback({this, &DailyCollectAnimation::SendItems})
        .AppendInterval(0.5_s)
        .AppendCallback(
            {this, [this] { controller->parentCanvas->blocksTaps = false; }})  // home is lit again
        .Append(FadeTo(controller->parentCanvas, 0, 1_s))
        .OnComplete({controller.Get(), &UIPopupDailyLogin::Hide});
}

void DailyCollectAnimation::SendItems() {
    for (const Ref<DailyCollectItem>& item : listCollect)
        if (item) item->MoveToTarget();
}

void DailyCollectAnimation::Hide() {
    // A sequence left running would still send the items and hide the popup later.
    closing.Kill();
    // OnCollectItems has faded this to 0, and the next showing has to start from 1 again.
    covered->alpha = 1;
    object->SetActive(false);
}
