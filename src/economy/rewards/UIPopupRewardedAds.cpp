/*
 * Offers the player a reward for watching an ad and runs the caller's action on acceptance. Both
 * Show forms turn their input into icons and amounts and pass them to ShowWithData, which opens
 * the popup and fills the item pool. The watch button takes the action out and runs it, while
 * closing drops it in HideFinish.
 */
#include "economy/rewards/UIPopupRewardedAds.h"

#include "core/engine/CDebug.h"
#include "economy/rewards/RewardFactory.h"
#include "economy/rewards/RewardLook.h"
#include "platform/text/Format.h"

REGISTER_CLASS(UIPopupRewardedAds)

void UIPopupRewardedAds::DescribeMethods(MethodList& list) {
    list.Add("Show", With<std::string, std::string, Action>(&UIPopupRewardedAds::Show));
    list.Add("Show", With<std::string, Icon, std::string, Action>(&UIPopupRewardedAds::Show));
}

void UIPopupRewardedAds::Awake() {
    Super::Awake();
    buttonWatch->OnClick += {this, &UIPopupRewardedAds::OnClickWatchButton};
    buttonClose->OnClick += {this, &UIPopupRewardedAds::Hide};
    _poolAdsRewardItem.Init("AdsRewardItem", rewardItem, rewardItemContainer, 1);
}

void UIPopupRewardedAds::Show(std::string rewardTemplateId, std::string textKey, Action action) {
    std::vector<Icon> icons;
    std::vector<std::string> amounts;
    // The rewards are created only to read their picture and amount; nothing is granted here.
    for (const std::shared_ptr<Reward>& reward : RewardFactory::CreateRewardFromTemplate(rewardTemplateId)) {
        icons.push_back(ShownPicture(*reward));
        amounts.push_back(FormatNumber(reward->RewardQuantity, "n0"));
    }
    ShowWithData(textKey, icons, amounts, std::move(action));
}

void UIPopupRewardedAds::Show(std::string textKey, Icon icon, std::string amount, Action action) {
    ShowWithData(textKey, {icon}, {amount}, std::move(action));
}

void UIPopupRewardedAds::ShowWithData(const std::string& description, const std::vector<Icon>& icons,
                                      const std::vector<std::string>& amounts, Action action) {
    // While the popup is open or moving, a new offer is dropped and the running one keeps its
    // action.
    if (isAnimating || isActive) return;
    UIPopup::Show();
    _callback = std::move(action);
    textDescription->SetText(description);
    _poolAdsRewardItem.KillAll();
    // Both lists run in parallel, so amounts needs at least as many entries as icons.
    for (size_t i = 0; i < icons.size(); ++i) _poolAdsRewardItem.GetNewObject()->Init(icons[i], amounts[i]);
}

// Hides first: the ad may end synchronously with a notice, or lead to a tutorial that keeps popups open.
void UIPopupRewardedAds::OnClickWatchButton() {
    if (!AcceptsInput()) return;
    Hide();
    // The action has to be taken before HideFinish, which empties it. Emptying the member first
    // also means that one acceptance runs it once.
    std::exchange(_callback, {})();
}

void UIPopupRewardedAds::Hide() {
    CDebug::Log("[UIPopupRewardedAds].Hide");
    UIPopup::Hide();
}

void UIPopupRewardedAds::HideFinish() {
    _callback = {};
    UIPopup::HideFinish();
}
