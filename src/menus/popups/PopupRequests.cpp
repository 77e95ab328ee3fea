// What screens request from the popup manager.

#include "accounts/AdsManager.h"
#include "accounts/TrackingManager.h"
#include "characters/Character.h"
#include "core/records/db/StoryRows.h"
#include "core/records/save/LevelMenuChallengeSave.h"
#include "economy/player/IPurchasable.h"
#include "economy/rewards/Reward.h"
#include "economy/shop/GameItem.h"
#include "economy/shop/GameItemBundlePack.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/draw/Sprite.h"
#include "story/managers/ChapterManager.h"
#include "ui/localization/LocalizationManager.h"

// ---- Notices and questions

namespace {

std::string NameOf(CurrencyType currency, bool isPlural) {
    return G::Localization().GetCurrencyNameLocalized(currency, isPlural);
}

LocalizedString PopupText(const char* entry, Variants arguments) {
    return {"String-UI-Popup", entry, std::move(arguments)};
}

// The text needs arguments and so goes into localizedStringDescription; sDescription stays empty,
// because an entry named there would go first. callbackCancel stays empty too: declining runs
// nothing of the caller's.
PopupData BuyQuestion(const std::string& item, double price, const std::string& currency, Action buy) {
    return {.type = PopupType::Confirmation,
            .sOptionYES = "TextYes",
            .sOptionNO = "TextNo",
            .localizedStringDescription = PopupText("UIPopupConfirmation_BuyItem", {item, price, currency}),
            .callbackAccept = std::move(buy)};
}

}  // namespace

void UIPopupManager::ShowNoInternetError(Action callback) {
    AddPopup({.Id = PopupID::NoInternetError,
              .type = PopupType::Notification,
              .sDescription = "Connection Lost",
              .sOptionYES = "Retry",
              .callbackAccept = std::move(callback)});
}

void UIPopupManager::ShowAdsUnavailable() {
    AddPopup({.Id = PopupID::AdsUnavailable,
              .type = PopupType::Notification,
              .sDescription = "UIPopupNotification_Ads_Unavailable",
              .sOptionYES = "UIPopupNotification_OK"});
}

void UIPopupManager::ShowAdsFailed() {
    AddPopup({.Id = PopupID::AdsSkipped,
              .type = PopupType::Notification,
              .sDescription = "UIPopupNotification_Ads_Failed",
              .sOptionYES = "UIPopupNotification_OK"});
}

// Only success returns true. unavailable and failed request their notice first; any other status
// returns false without one.
bool UIPopupManager::ExplainAdsStatus(AdsStatus status) {
    if (status == AdsStatus::unavailable) ShowAdsUnavailable();
    if (status == AdsStatus::failed) ShowAdsFailed();
    return status == AdsStatus::success;
}

void UIPopupManager::ShowConfirmationBuyItem(const std::string& itemName, double itemPrice,
                                             CurrencyType currency, Action callback) {
    // Plural above 1: a price of 2 takes the plural name, while 1, 0.5 and 0 take the singular.
    AddPopup(BuyQuestion(itemName, itemPrice, NameOf(currency, itemPrice > 1), std::move(callback)));
}

void UIPopupManager::ShowConfirmationBuyActiveItem(const IPurchasable& activeItem, Action callback) {
    std::string currency = NameOf(activeItem.CurrencyType(), false);
    AddPopup(BuyQuestion(activeItem.Name(), activeItem.Price(), currency, std::move(callback)));
}

void UIPopupManager::ShowConfirmationUnlockChapter(Action callback) {
    AddPopup({.type = PopupType::Confirmation,
              .sDescription = "UIPopupConfirmation_UnlockChapter",
              .sOptionYES = "TextYes",
              .sOptionNO = "TextNo",
              .callbackAccept = std::move(callback)});
}

// The same plural name goes into both the title and the description.
void UIPopupManager::ShowBuyItemError(CurrencyType type) {
    std::string currency = NameOf(type, true);
    AddPopup({.type = PopupType::Notification,
              .sOptionYES = "UIPopupUnlockedChar_ButtonNext",
              .localizedStringTitle = PopupText("UIPopupNotEnoughCurrency_Title", {currency}),
              .localizedStringDescription = PopupText("UIPopupNotEnoughCurrency_Desc", {currency})});
}

// Offers to unlock the chapter for CurrencyType::Vivuziv when it has a price in that currency. The
// chapter must not be null, since its price is read at once.
void UIPopupManager::ShowNotEnougPlatinumKeyPopup(CurrencyType type, Chapter* chapter) {
    double price = chapter->GetUnlockPrice(CurrencyType::Vivuziv);
    // A price of -1 leads to the popup about the missing type instead; 0 or 40 goes on to the
    // question.
    if (price < 0) return ShowNotEnoughCurrencyPopup(type);

    // Runs when the player agrees, after this function has returned, so it holds a Ref of its own
    // to the chapter.
    Action unlock([chapter = Ref<Chapter>(chapter)] {
        G::Chapter().UnlockChapter(chapter, CurrencyType::Vivuziv, false);
    });
    constexpr const char* offer = "UIPopupConfirmation_UnlockChapterNotEnoughWithPlatinumKey";
    AddPopup({.type = PopupType::Confirmation,
              .sTitle = "UIPopupNotification_Attention",
              .sOptionYES = "TextYes",
              .sOptionNO = "TextNo",
              .localizedStringDescription =
                  PopupText(offer, {Format("{0:n0}", price), NameOf(CurrencyType::Vivuziv, price > 1)}),
              .callbackAccept = std::move(unlock)});
}

// ---- Popups

void UIPopupManager::ShowTechUpgradePanel() {
    // The string is the popup's class name, which the queue also uses as record id and template
    // name. A name that matches no class opens nothing.
    Request("UIPanelTechUpgrade");
}
void UIPopupManager::ShowInventoryNewPanel() {
    Request("UIPanelInventoryNew");
}
void UIPopupManager::ShowMapPanel() {
    Request("UIPanelMap");
}
void UIPopupManager::ShowCharacterCard(Character* character) {
    // The queue compares the object itself: a second tap on the same character ends at the open
    // card, while another character waits until it closes.
    Request("UIPopupCharacterCard", character);
}
void UIPopupManager::ShowCharacterCardNew(Character* character) {
    Request("UIPopupCharacterCardNew", character);
}
void UIPopupManager::ShowCharacterCustomize(Character* character) {
    Request("UICharacterCustomize", character);
}
// Unlike the overload with a name and a price, this one hands the item to a popup class of its own
// instead of filling a PopupData.
void UIPopupManager::ShowConfirmationBuyItem(GameItem* gItem, Action callback) {
    Request("UIPopupConfirmationBuyItem", gItem, callback);
}
void UIPopupManager::ShowPopupMiniGame() {
    Request("UIPopupMiniGame");
}
void UIPopupManager::ShowPopupChapterMenuSwitch(bool showStory,
                                                std::shared_ptr<LevelMenuChallengeSave> save) {
    Request("UIPopupChapterMenuSwitch", showStory, save);
}
void UIPopupManager::ShowPopupStory() {
    Request("UIPopupStory");
}
// The two arguments lead to another Show than the three of the overload for a table entry, since
// their number decides.
void UIPopupManager::ShowNotifcationBanner(const std::string& text, float duration) {
    Request("UIPopupNotificationBanner", text, duration);
}
void UIPopupManager::ShowNotificationBanner(const std::string& table, const std::string& key, Variants args) {
    Request("UIPopupNotificationBanner", table, key, args);
}
void UIPopupManager::ShowFeedbackPopup(const std::string& text, float duration) {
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
// Three arguments here, four in the next two functions: the number chooses the Show of the class
// they share. One class has one record, so the requests of all three wait in one line, the oldest
// first.
void UIPopupManager::ShowPopupRewardedAds(const std::string& rewardTemplateId, const std::string& text,
                                          Action callback) {
    Request("UIPopupRewardedAds", rewardTemplateId, text, callback);
}
void UIPopupManager::ShowPopupTechRewardedAds(const std::string& text, std::shared_ptr<Sprite> icon,
                                              const std::string& amount, Action callback) {
    Request("UIPopupRewardedAds", text, icon, amount, callback);
}
void UIPopupManager::ShowPopupHoResultDoubleCashRewardedAds(const std::string& text,
                                                            std::shared_ptr<Sprite> icon,
                                                            const std::string& amount, Action callback) {
    Request("UIPopupRewardedAds", text, icon, amount, callback);
}
void UIPopupManager::ShowGameItemBundlePack(GameItemBundlePack* pack) {
    Request("UIPopupGameItemBundlePack", pack);
}
void UIPopupManager::ShowNotEnoughCurrencyPopup(CurrencyType type, Action callback) {
    Request("UIPopupNotEnoughCurrency", type, callback);
}
// While the shop is open on a page, a request for that page is used up by it, and one for another
// page waits until the shop has closed.
void UIPopupManager::ShowPanelGameShop(RewardType page) {
    Request("UIPanelGameShop", page);
}
// Lists count as different even with equal rewards, so two calls give two popups, one after the
// other.
void UIPopupManager::ShowRewards(PopupData pData, std::vector<std::shared_ptr<Reward>> listReward) {
    Request("UIPopupReward", pData, listReward);
}
void UIPopupManager::ShowLevelUp(int level, Action onHidden) {
    // The callback goes to the queue, not to the popup: it runs when the popup has hidden, or
    // right after Show if that opened nothing. The popup itself gets only the level.
    AddToPriorityPopup("UIPopupLevelUp", onHidden, {level});
}
void UIPopupManager::ShowUnlockedChar(std::vector<Ref<Character>> characters, int chapterId,
                                      std::vector<std::shared_ptr<Reward>> rewards, Action) {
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
    // Tracked with the request, before the queue has decided whether the popup may open. The shard
    // must not be null; a FileName of "intro" gives "funnel__intro_shown".
    G::Tracking()->DoTrackOnce("funnel__" + shard->FileName + "_shown");
    Request("UIPopupPlayShard", shard, callback);
}
void UIPopupManager::ShowFacebookLikePopup(Action onHidden) {
    G::Tracking()->DoTrackOnce("funnel__facebooklike_shown");
    // If the queue refuses the popup, because its row is disabled or its limit is reached,
    // onHidden is neither kept nor called.
    AddToPriorityPopup("UIPopupFacebookLike", onHidden);
}
void UIPopupManager::ShowLoginPopup(Action onHidden) {
    G::Tracking()->DoTrackOnce("funnel__login_popup_shown");
    AddToPriorityPopup("UIPopupLogin", onHidden);
}
void UIPopupManager::ShowDailyLoginPopup(Action onHidden) {
    // Without arguments all requests have the same content: one made while the popup is open joins
    // it, and both callbacks run when it hides.
    AddToPriorityPopup("UIPopupDailyLogin", onHidden);
}
void UIPopupManager::ShowDailyOfferPopup(Action onHidden) {
    // If the daily login waits too and neither may overlap, the Priority of their rows decides
    // which opens first, not the order of the calls.
    AddToPriorityPopup("UIPopupDailyOffer", onHidden);
}
