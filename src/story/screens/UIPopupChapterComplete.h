#pragma once

#include "economy/rewards/UIRewardItem.h"
#include "platform/ui/Button.h"
#include "ui/popups/UIPopup.h"

class Chapter;

// The end of a chapter: its rewards fan out, and fly to the status bar when the player closes it. What was won
// may lead to another popup, once the dialogue has been left.
class UIPopupChapterComplete : public UIPopup {
public:
    CLASS(UIPopupChapterComplete, UIPopup)
    FIELDS(closeButton, textDescription, rewardContainer, rewardItem, TutorialDialogue_ResultPanelScroll_Arrow)
    OPTIONAL(TutorialDialogue_ResultPanelScroll_Arrow)

    // `callback` runs when it has hidden.
    void ShowReward(Chapter* chapter, Action callback, bool isFirstLoad);
    void UpdateUI() override;
    void ClickCloseBtn();
    void HideFinish() override;  // the back key closes it without granting anything

    bool firstLoad = true;

    Ref<Button> closeButton;
    Ref<Text> textDescription;
    Ref<SceneObject> rewardContainer;
    Ref<UIRewardItem> rewardItem;  // copied for each reward
    std::vector<Ref<SceneObject>> TutorialDialogue_ResultPanelScroll_Arrow;

protected:
    void Awake() override;
    bool ShowFinish() override;

private:
    void ResetUI();
    void RenderUI();
    void FetchReward();
    Routine ShowButtons();

    Ref<Chapter> chapter;
    Action callback;
    RewardList Rewards;
    std::vector<Ref<UIRewardItem>> listRewardItems;
    bool claimed = false;
};
