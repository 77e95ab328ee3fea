// What screens ask the popup manager for.

#include "accounts/TrackingManager.h"
#include "characters/Character.h"
#include "core/engine/G.h"
#include "core/records/db/StoryRows.h"
#include "core/records/save/LevelMenuChallengeSave.h"
#include "economy/GameItem.h"
#include "economy/GameItemBundlePack.h"
#include "economy/Reward.h"
#include "platform/draw/Sprite.h"
#include "story/model/Chapter.h"
#include "ui/popups/UIPopupManager.h"

// ---- Notices and questions

void UIPopupManager::ShowNoInternetError(Action callback) {
    // The caller's action travels inside the PopupData as `callbackAccept`, not as the queue's
    // callback, so it belongs to the accept button and not to the hiding of the popup.
    AddPopup({.Id = PopupID::NoInternetError,
              .type = PopupType::Notification,
              .sDescription = "Connection Lost",
              .sOptionYES = "Retry",
              .callbackAccept = std::move(callback)});
}

void UIPopupManager::ShowAdsUnavailable() {
    // Without a `callbackAccept` the caller hears nothing of the press.
    AddPopup({.Id = PopupID::AdsUnavailable,
              .type = PopupType::Notification,
              .sDescription = "UIPopupNotification_Ads_Unavailable",
              .sOptionYES = "UIPopupNotification_OK"});
}

void UIPopupManager::ShowAdsFailed() {
    // The Id is AdsSkipped although the method speaks of a failure. Code that tells notices apart
    // by Id has to look for that name.
    AddPopup({.Id = PopupID::AdsSkipped,
              .type = PopupType::Notification,
              .sDescription = "UIPopupNotification_Ads_Failed",
              .sOptionYES = "UIPopupNotification_OK"});
}

// ---- Popups

void UIPopupManager::ShowTechUpgradePanel() {
    // The string is the popup's class name. The queue finds the template by it, in `popupPrefabs`
    // or under "Popups/", so a renamed class needs its string changed here too.
    Request("UIPanelTechUpgrade");
}
void UIPopupManager::ShowInventoryNewPanel() {
    Request("UIPanelInventoryNew");
}
void UIPopupManager::ShowMapPanel() {
    Request("UIPanelMap");
}
void UIPopupManager::ShowCharacterCard(Character* character) {
    // A request may wait behind other popups, so the character should still exist when its turn
    // comes.
    Request("UIPopupCharacterCard", character);
}
void UIPopupManager::ShowCharacterCardNew(Character* character) {
    Request("UIPopupCharacterCardNew", character);
}
void UIPopupManager::ShowCharacterCustomize(Character* character) {
    Request("UICharacterCustomize", character);
}
void UIPopupManager::ShowConfirmationBuyItem(GameItem* gItem, Action callback) {
    // The callback is one of the popup's own arguments here, so the popup decides when to run it.
    // Compare ShowLevelUp, where the queue runs it after hiding.
    Request("UIPopupConfirmationBuyItem", gItem, callback);
}
void UIPopupManager::ShowPopupMiniGame() {
    Request("UIPopupMiniGame");
}
void UIPopupManager::ShowPopupChapterMenuSwitch(bool showStory,
                                                std::shared_ptr<LevelMenuChallengeSave> save) {
    // Arguments go by position: first the flag, then the save. A change of order has to be made in
    // the popup class as well.
    Request("UIPopupChapterMenuSwitch", showStory, save);
}
void UIPopupManager::ShowPopupStory() {
    Request("UIPopupStory");
}
void UIPopupManager::ShowNotifcationBanner(const std::string& text, float duration) {
    // Finished text and a duration. The overload below sends the same popup class a table, a key
    // and arguments instead, so the popup has to accept both lists.
    Request("UIPopupNotificationBanner", text, duration);
}
void UIPopupManager::ShowNotificationBanner(const std::string& table, const std::string& key, Variants args) {
    Request("UIPopupNotificationBanner", table, key, args);
}
void UIPopupManager::ShowFeedbackPopup(const std::string& text, float duration) {
    // A negative duration makes the text stay until it is pressed away, replaced or left behind
    // with its screen; the samples pass -1 for this.
    Request("UIPopupFeedback", text, duration);
}
void UIPopupManager::ShowInviteAffiliatePopup() {
    Request("UIPopupInviteAffiliate");
}
void UIPopupManager::ShowGoldenTicketPopup() {
    Request("UIPopupGoldenTicket");
}
void UIPopupManager::ShowReturnRewardPopup() {
    Request("UIPopupReturnReward");
}
void UIPopupManager::ShowChapterEnded(Action onContinue) {
    Request("UIPopupChapterEnded", onContinue);
}
void UIPopupManager::ShowPopupRewardedAds(const std::string& rewardTemplateId, const std::string& text,
                                          Action callback) {
    // The form with a reward template has three arguments. The next two methods send the same
    // class four, with an icon and an amount in place of the template id.
    Request("UIPopupRewardedAds", rewardTemplateId, text, callback);
}
void UIPopupManager::ShowPopupTechRewardedAds(const std::string& text, std::shared_ptr<Sprite> icon,
                                              const std::string& amount, Action callback) {
    Request("UIPopupRewardedAds", text, icon, amount, callback);
}
void UIPopupManager::ShowPopupHoResultDoubleCashRewardedAds(const std::string& text,
                                                            std::shared_ptr<Sprite> icon,
                                                            const std::string& amount, Action callback) {
    // Sends the same list as ShowPopupTechRewardedAds, so a change to what the popup expects
    // concerns both.
    Request("UIPopupRewardedAds", text, icon, amount, callback);
}
void UIPopupManager::ShowGameItemBundlePack(GameItemBundlePack* pack) {
    Request("UIPopupGameItemBundlePack", pack);
}
void UIPopupManager::ShowNotEnoughCurrencyPopup(CurrencyType type, Action callback) {
    Request("UIPopupNotEnoughCurrency", type, callback);
}
void UIPopupManager::ShowPanelGameShop(RewardType page) {
    Request("UIPanelGameShop", page);
}
void UIPopupManager::ShowRewards(PopupData pData, std::vector<std::shared_ptr<Reward>> listReward) {
    // This PopupData is an argument for the reward popup and does not pass through AddPopup, so
    // the check there for a type of None does not apply.
    Request("UIPopupReward", pData, listReward);
}
void UIPopupManager::ShowLevelUp(int level, Action onHidden) {
    // `onHidden` goes to the queue itself, which keeps it with the request and runs it when the
    // popup has hidden again. Only the level reaches the popup as an argument.
    AddToPriorityPopup("UIPopupLevelUp", onHidden, {level});
}
void UIPopupManager::ShowUnlockedChar(std::vector<Ref<Character>> characters, int chapterId,
                                      std::vector<std::shared_ptr<Reward>> rewards) {
    // The popup gets characters, chapter id and rewards in just this order.
    Request("UIPopupUnlockedChar", characters, chapterId, rewards);
}
void UIPopupManager::ShowChapterPopup(Chapter* chapter, int rate, Action replayAction) {
    Request("UIPopupChapter", chapter, rate, replayAction);
}
void UIPopupManager::ShowChapterRatePopup(Chapter* chapter, int rate) {
    Request("UIPopupChapterRate", chapter, rate);
}
void UIPopupManager::ShowVivuzivShopPopup(Action callback) {
    Request("UIPopupVivuzivShop", callback);
}
void UIPopupManager::ShowChapterShardsPopup(Action callback) {
    Request("UIPopupChapterShards", callback);
}
void UIPopupManager::ShowPlayShardPopup(std::shared_ptr<const ShardDB> shard, Action callback) {
    // Reads the shard's name at once, so `shard` must not be null. A FileName of "lamp" is tracked
    // as "funnel__lamp_shown".
    G::Tracking()->DoTrackOnce("funnel__" + shard->FileName + "_shown");
    Request("UIPopupPlayShard", shard, callback);
}
void UIPopupManager::ShowFacebookLikePopup(Action onHidden) {
    // Tracked when the popup is asked for, not when it appears. The queue may refuse it or let it
    // wait, and its answer is not looked at here.
    G::Tracking()->DoTrackOnce("funnel__facebooklike_shown");
    AddToPriorityPopup("UIPopupFacebookLike", onHidden);
}
void UIPopupManager::ShowLoginPopup(Action onHidden) {
    G::Tracking()->DoTrackOnce("funnel__login_popup_shown");
    AddToPriorityPopup("UIPopupLogin", onHidden);
}
void UIPopupManager::ShowDailyLoginPopup(Action onHidden) {
    // Asks the queue directly so that `onHidden` becomes its callback; the popup itself gets no
    // arguments.
    AddToPriorityPopup("UIPopupDailyLogin", onHidden);
}
void UIPopupManager::ShowDailyOfferPopup(Action onHidden) {
    AddToPriorityPopup("UIPopupDailyOffer", onHidden);
}
