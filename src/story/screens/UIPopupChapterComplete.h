#pragma once

#include "economy/player/LevelRewards.h"
#include "economy/rewards/UIRewardItem.h"
#include "menus/popups/UIPopup.h"
#include "platform/ui/Button.h"

class Chapter;

// The end of a chapter: its rewards fan out, and fly to the status bar when the player closes it. What was
// won may lead to another popup, once the dialogue has been left. The back key closes it without giving
// anything: then the home page opens it again, until the rewards are taken.
class UIPopupChapterComplete : public UIPopup {
public:
    CLASS(UIPopupChapterComplete, UIPopup)
    FIELDS(closeButton, textDescription, textChapter, rewardContainer, rewardItem, promotion, promotionText,
           promotionRewards, TutorialDialogue_ResultPanelScroll_Arrow)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(Chapter* completed);  // at home, when its rewards were not taken
    // `callback` runs when it has hidden.
    void ShowReward(Chapter* chapter, Action callback, bool isFirstLoad);
    bool ShowFinish() override;
    void UpdateUI() override;
    void ClickCloseBtn();
    void HideFinish() override;

    bool firstLoad = true;

    Ref<Button> closeButton;
    Ref<Text> textDescription, textChapter;
    Ref<SceneObject> rewardContainer;
    Ref<UIRewardItem> rewardItem;  // instantiated for each reward
    Ref<SceneObject> promotion;    // that the chapter has brought, too
    Ref<Text> promotionText;
    Ref<LevelRewards> promotionRewards;
    std::vector<Ref<SceneObject>> TutorialDialogue_ResultPanelScroll_Arrow;

protected:
    void Awake() override;

private:
    void ResetUI();
    void RenderUI();
    Routine ShowButtons();
    void ShowPromotion();
    void FetchReward();

    Ref<Chapter> chapter;
    Action callback;
    RewardList Rewards;
    std::vector<Ref<UIRewardItem>> listRewardItems;
    bool claimed = false;
};
