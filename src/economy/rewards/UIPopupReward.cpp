/*
 * Shows a list of rewards in one popup and reveals them one by one. Show stores the texts and the
 * accept callback, then builds and places the items while they are still out of sight. ShowFinish
 * later starts Reveal, which works through the presents gathered by MakeItems. The OK and close
 * buttons both end in Hide, which runs the callback.
 */
#include "economy/rewards/UIPopupReward.h"

#include "menus/UIManager.h"

REGISTER_CLASS(UIPopupReward)

static constexpr Seconds PauseBetween = 0.25_s;
static constexpr int MostInRow = 5;
static constexpr Vector2 Distance{280, 290};

void UIPopupReward::DescribeMethods(MethodList& list) {
    list.Add("Show", With<PopupData, std::vector<std::shared_ptr<Reward>>>(&UIPopupReward::Show));
}

void UIPopupReward::Awake() {
    Super::Awake();
    buttonOK->Init();
    buttonOK->AddClickListener({this, &UIPopupReward::PressedButtonClose});
    buttonClose->OnClick += {this, &UIPopupReward::PressedButtonClose};
    _poolRewardItem.Init("Reward Item", rewardItem, containerItemReward);
}

void UIPopupReward::Show(PopupData data, std::vector<std::shared_ptr<Reward>> rewards) {
    // A request that comes while the popup is open or moving is dropped, not queued, and its
    // callback is not stored.
    if (isAnimating || isActive) return;
    UIPopup::Show();
    G::UI()->RearrangeChildToTop(object);
    _popupData = std::move(data);
    MakeItems(rewards);
    UpdateUI();
}

void UIPopupReward::MakeItems(const RewardList& rewards) {
    _poolRewardItem.KillAll();
    presents.clear();
    for (const std::shared_ptr<Reward>& reward : rewards) {
        RewardItem* item = _poolRewardItem.GetNewObject();
        item->InitWithReward(reward, true);
        // Experience hides its item, which the next reward then takes.
        if (item->object->IsActiveSelf()) presents.push_back(item);
    }
    PlaceItems();
    // Puts the items out of sight again once they have their places. The presents list still
    // refers to them, and Reveal brings them back in that order.
    _poolRewardItem.KillAll();
}

// All places are settled before the first one shows, so that none moves aside for the next.
void UIPopupReward::PlaceItems() {
    // Rounds up: 7 presents give (7 + 4) / 5 = 2 rows, and none gives 0.
    int count = int(presents.size()), rows = (count + MostInRow - 1) / MostInRow;
    float scale = count <= 3 ? 1.4f : 1;
    containerItemReward->SetLocalScale({scale, scale, 1});
    for (int i = 0; i < count; ++i) {
        int row = i / MostInRow, inRow = std::min(count - row * MostInRow, MostInRow);
        // Centres each row on its own number of items. With 7 presents the first row has columns
        // -2 to 2, so x runs from -560 to 560; the second has -0.5 and 0.5, so x is -140 and 140.
        // The rows lie at y 145 and -145.
        float column = float(i % MostInRow) - float(inRow - 1) / 2;
        presents[size_t(i)]->object->SetAnchoredPosition(
            {column * Distance.x, (float(rows - 1) / 2 - float(row)) * Distance.y});
    }
}

void UIPopupReward::UpdateUI() {
    textTitle->SetText(_popupData.sTitle);
    textDescription->SetText(_popupData.sDescription);
    buttonOK->SetText(_popupData.sOptionYES);
    UIPopup::UpdateUI();
}

bool UIPopupReward::ShowFinish() {
    // Without presents the base finishes at once; otherwise Reveal calls it after the last
    // present.
    if (presents.empty()) return UIPopup::ShowFinish();
    StartRoutine(Reveal());
    return true;
}

Routine UIPopupReward::Reveal() {
    for (size_t i = 0; i < presents.size(); ++i) {
        if (i > 0) co_await WaitReal(PauseBetween);
        presents[i]->AnimateScaleUp({});
        presents[i]->AnimateScore();
    }
    UIPopup::ShowFinish();
}

void UIPopupReward::Hide() {
    // The member is emptied before the call, so a second Hide, or one from inside the callback,
    // does not run it again.
    std::exchange(_popupData.callbackAccept, {})();
    HideAfterCheckingBlock();
}

void UIPopupReward::HideFinish() {
    _popupData.callbackAccept = {};
    UIPopup::HideFinish();
}
