#pragma once

#include "core/engine/Singletons.h"
#include "core/records/CurrencyType.h"
#include "core/records/RewardType.h"
#include "menus/popups/LoadingOverlay.h"
#include "menus/popups/PopupData.h"
#include "menus/popups/PopupQueue.h"

class Chapter;
class Character;
class GameItem;
class GameItemBundlePack;
class IPurchasable;
class Reward;
class Sprite;
class UIPanelFloatingMainMenu;
class UIPanelGameItemBundle;
class UIPopupTutorial;
class UnlimitedRewardTimer;
enum class AdsStatus;
enum class TutorialType;
struct LevelMenuChallengeSave;
struct ShardDB;
struct TutorialData;

// The one way to open a popup, and what lies over all scenes: the floating menu, the tutorials, the overlay.
class UIPopupManager : public SingletonPrefab<UIPopupManager> {
public:
    CLASS(UIPopupManager, Component)

    void Init();  // begins to listen to the engines, see SystemNotices

    // ---- Notices and questions
    void AddPopup(PopupData data);   // throws for one without a type
    void ShowPopup(PopupData data);  // does nothing for one that is no notice or question
    void ShowNoInternetError(Action callback);
    void ShowAdsUnavailable();
    void ShowAdsFailed();
    bool ExplainAdsStatus(AdsStatus status);  // one of these two notices, or true after success
    void ShowConfirmationBuyItem(const std::string& itemName, double itemPrice, CurrencyType currency,
                                 Action callback);
    void ShowConfirmationBuyActiveItem(const IPurchasable& activeItem, Action callback);
    void ShowConfirmationUnlockChapter(Action callback);
    void ShowBuyItemError(CurrencyType type);
    // Offers to unlock the chapter for Vivuziv instead.
    void ShowNotEnougPlatinumKeyPopup(CurrencyType type, Chapter* chapter);

    // ---- Popups, each when its turn has come. Callbacks without a remark go to the popup.
    void ShowTechUpgradePanel();
    void ShowInventoryNewPanel();
    void ShowMapPanel();
    void ShowCharacterCard(Character* character);
    void ShowCharacterCardNew(Character* character);
    void ShowCharacterCustomize(Character* character);
    void ShowConfirmationBuyItem(GameItem* gItem, Action callback);
    void ShowPopupMiniGame();
    void ShowPopupChapterMenuSwitch(bool showStory, std::shared_ptr<LevelMenuChallengeSave> save);
    void ShowPopupStory();
    void ShowNotifcationBanner(const std::string& text, float duration);
    void ShowNotificationBanner(const std::string& table, const std::string& key, Variants args = {});
    void ShowFeedbackPopup(const std::string& text, float duration);  // below 0: until it is pressed
    void ShowInviteAffiliatePopup();
    void ShowGoldenTicketPopup();
    void ShowReturnRewardPopup();
    void ShowChapterEnded(Action onContinue);
    void ShowPopupRewardedAds(const std::string& rewardTemplateId, const std::string& text, Action callback);
    void ShowPopupTechRewardedAds(const std::string& text, std::shared_ptr<Sprite> icon,
                                  const std::string& amount, Action callback);
    void ShowPopupHoResultDoubleCashRewardedAds(const std::string& text, std::shared_ptr<Sprite> icon,
                                                const std::string& amount, Action callback);
    void ShowGameItemBundlePack(GameItemBundlePack* pack);
    void ShowNotEnoughCurrencyPopup(CurrencyType type, Action callback = {});
    void ShowPanelGameShop(RewardType page);
    void ShowRewards(PopupData pData, std::vector<std::shared_ptr<Reward>> listReward);
    void ShowLevelUp(int level, Action onHidden);
    void ShowUnlockedChar(std::vector<Ref<Character>> characters, int chapterId,
                          std::vector<std::shared_ptr<Reward>> rewards, Action neverCalled = {});
    void ShowChapterPopup(Chapter* chapter, int rate, Action replayAction);
    void ShowChapterRatePopup(Chapter* chapter, int rate);
    void ShowVivuzivShopPopup(Action callback = {});
    void ShowChapterShardsPopup(Action callback = {});
    void ShowPlayShardPopup(std::shared_ptr<const ShardDB> shard, Action callback = {});
    void ShowFacebookLikePopup(Action onHidden);
    void ShowLoginPopup(Action onHidden);
    void ShowDailyLoginPopup(Action onHidden);
    void ShowDailyOfferPopup(Action onHidden);

    // ---- Popups by name, see PopupQueue
    PopupQueue& Queue();
    bool AddToPriorityPopup(const std::string& popupName, Action callback = {}, Variants args = {}) {
        return Queue().AddToPriorityPopup(popupName, std::move(callback), std::move(args));
    }
    void AddActivePopup(UIPopup* popup) { Queue().AddActivePopup(popup); }
    bool IsPopupActive() { return Queue().IsPopupActive(); }
    bool IsOfferOpen() const;  // it lies outside the queue
    Canvas* canvasUI() { return Queue().canvasUI; }
    // The popup of this class; null until it was first requested.
    template <class T>
    T* Popup() {
        return dynamic_cast<T*>(Queue().GetPopupInstance(T::StaticClass().name));
    }

    // ---- Over everything, without waiting
    void ShowFloatingMainMenu();
    void ShowUnlimitedRewardTimer(SceneObject* container = nullptr);
    void ShowTutorial(TutorialType type, std::vector<SceneObject*> arrowPlacements = {},
                      Action onCloseTutorial = {});  // also called when there is nothing to show
    void ShowTutorialWithData(std::shared_ptr<TutorialData> tutorialData);
    void ShowAccountPage();                         // of the settings, which belong to the floating menu
    Ref<UIPanelFloatingMainMenu> floatingMainMenu;  // these are null until they were first shown
    Ref<UIPopupTutorial> popupTutorial;
    UIPanelGameItemBundle* panelGameItemBundle();  // the offer, hidden at first

    LoadingOverlay& Overlay();  // hides changes of scenes

private:
    bool PrepareTutorial();

    // Asks for a popup with the arguments of its Show.
    template <class... Args>
    void Request(const char* popupName, Args&&... args) {
        AddToPriorityPopup(popupName, {}, {Variant(std::forward<Args>(args))...});
    }

    Ref<UnlimitedRewardTimer> _unlimitedRewardTimer;
    Ref<UIPanelGameItemBundle> _panelGameItemBundle;
    bool _isInitialized = false;
};

namespace G {
UIPopupManager* Popup();  // null while the game quits
}
