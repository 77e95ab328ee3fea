#pragma once

#include <optional>

#include "core/engine/EventItem.h"
#include "menus/popups/UIPopup.h"
#include "menus/status/UIStatus.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"
#include "ui/framework/StateMenu.h"

class UIPanelGlobalRewards;
class UIPanelHOResult;
class UIPanelNews;
class UITimeTravel;
struct LevelMenuChallengeSave;

// What floats above all menu scenes: the strip with the status bar, the panels opened from it, and a busy
// indicator that keeps the player from pressing anything. Made once a run by the popup manager.
class UIPanelFloatingMainMenu : public UIPopup {
public:
    CLASS(UIPanelFloatingMainMenu, UIPopup)
    FIELDS(mainMenuRT, panelLoadingSG, panelStatus, panelGlobalReward, HOResult, timeTravel, panelNews,
           showHideMenuButton, showHideMenuButtonText, imageShareFrame, showMainMenuPos, hideMainMenuPos)

    void Init() override;  // each time a menu scene begins
    void Show() override;  // the strip, without an animation
    void Hide() override;
    void ShowAnimate();  // it slides
    void HideAnimate();
    void OnChangeState(StateMenu state);  // some scenes have no strip
    void OnClickShowHideMenuButton();
    void HideMenuOnDialogue();
    void CheckLastLogin();  // who was away for long gets the return reward
    void StampLoginTime();

    void ShowLoading(bool show) { panelLoadingSG->SetActive(show); }
    // For a panel or popup that leaves room for the strip: the whole floating menu goes on top.
    void ShowToTop(SceneObject* panel);
    void StepBack();            // after each popup: below those that are still open
    bool HasOpenPanel() const;  // of its own: on top, that would cover what has opened since
    // False when it cannot be shown: the chest then stays closed.
    bool ShowChestReward(const std::string& rewardTemplateId, std::shared_ptr<LevelMenuChallengeSave> save,
                         const std::string& color, SceneObject* newParent, const std::string& title,
                         bool platinumKeyCheck);

    bool isHidingMenu = false;  // buttons of the status bar refuse meanwhile
    bool isShowMenuOnDialogue = false;
    Ref<SceneObject> mainMenuRT;      // the strip
    Ref<SceneObject> panelLoadingSG;  // the busy indicator
    Ref<UIStatus> panelStatus;
    Ref<UIPanelGlobalRewards> panelGlobalReward;
    Ref<UIPanelHOResult> HOResult;
    Ref<UITimeTravel> timeTravel;
    Ref<UIPanelNews> panelNews;
    Ref<SceneObject> currentOpenPanel;  // brought to the top last
    Ref<Button> showHideMenuButton;
    Ref<Text> showHideMenuButtonText;
    Ref<Image> imageShareFrame;  // over shared screenshots
    Vector2 showMainMenuPos{-6, -8}, hideMainMenuPos{-6, 300};

protected:
    void Awake() override;
    void Start() override;
    void OnApplicationPause(bool) override { StampLoginTime(); }
    void OnApplicationQuit() override { StampLoginTime(); }

private:
    bool IsReturnRewardWaiting() const;
    void StopSliding();
    void OnChangeStateToStoryBackground();
    void OnChangeStateToDialogue();
    void onEventCalled(EventItem& item);

    Tween slide;
    std::optional<int64_t> loginBeforeReward;  // the time in the save for which it was offered
};
