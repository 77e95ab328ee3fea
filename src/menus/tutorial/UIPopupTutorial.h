#pragma once

#include <deque>

#include "menus/popups/UIPopup.h"
#include "menus/tutorial/ArrowTutorial.h"
#include "menus/tutorial/HighlightedControls.h"
#include "platform/object/ObjectPool.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"
#include "platform/ui/Toggle.h"
#include "ui/framework/StateMenu.h"

class Tutorial;

// Shows a step of a tutorial over everything else. The tutorial runs from here until the step closes, so that
// only this popup reacts meanwhile. Screens request steps through G::Popup(), see TutorialData.
//
// A step also ends when its screen goes; it counts as seen if it was there to be read.
class UIPopupTutorial : public UIPopup {
public:
    CLASS(UIPopupTutorial, UIPopup)
    FIELDS(canvasGroupOpacity, canvasGroupCutoutCircle, canvasGroupDialoguePanel, canvasGroupTapToClose,
           containerCutout, containerHighlight, containerArrows, containerDialogueTop,
           containerDialogueMiddle, containerDialogueBottom, templateArrow, hand, textFrameRT, narratorImage,
           tutorialText, buttonClose, buttonHit, toggleShowThisAgain)
    METHODS(OnClose, OnHit, ToggleShowThisAgainPressed)

    void Show(std::shared_ptr<TutorialData> tutorialData);
    // The short form: a text in the middle, and arrows that move between two places each. Buttons put their
    // action into `callbackExit`. It can be closed as soon as it is there.
    void Show(TutorialType type, const std::vector<SceneObject*>& arrowPlacements, Action callbackExit,
              TutorialDialoguePosition position = TutorialDialoguePosition::Middle);
    void Show() override;  // the next step that waited for other popups to close

    // What the present step may wait for is there. Screens call it whether one does or not.
    static void SetTutorialDataIsWaitingFinished();

    void ClosePopup(Action callbackExit = {});  // a callback given here replaces the step's CallbackExit
    void OnClose() { ClosePopup(); }
    void OnHit();  // the target
    void Hide() override { ClosePopup(); }
    void ToggleShowThisAgainPressed(bool value);
    Tutorial* CurrentTutorial() const { return _tutorial; }

    bool ShowFinish() override;
    void HideFinish() override;
    void Reset() override;
    void Init() override;

    // From the lowest to the topmost
    Ref<CanvasGroup> canvasGroupOpacity;       // dims everything
    Ref<CanvasGroup> canvasGroupCutoutCircle;  // dims what lies around the hole
    Ref<SceneObject> containerCutout;          // the hole
    Ref<SceneObject> containerHighlight;       // of highlighted controls
    Ref<Button> buttonClose;                   // fills the screen
    Ref<Button> buttonHit;                     // lies over the target
    Ref<SceneObject> containerArrows;
    Ref<ArrowTutorial> templateArrow;
    Ref<SceneObject> hand;
    Ref<CanvasGroup> canvasGroupDialoguePanel;
    Ref<Image> narratorImage;
    Ref<SceneObject> containerDialogueTop, containerDialogueMiddle, containerDialogueBottom;
    Ref<SceneObject> textFrameRT;  // goes into one of them
    Ref<Text> tutorialText;
    Ref<Toggle> toggleShowThisAgain;
    Ref<CanvasGroup> canvasGroupTapToClose;

protected:
    void LateUpdate() override;

private:
    void Request(std::shared_ptr<TutorialData> step);
    Routine ShowQueuedSteps();
    Routine ShowStep(std::shared_ptr<TutorialData> step);
    void LeaveStep(bool wasSeen);
    void LeaveFormerMenu();

    // What it shows, in UIPopupTutorialParts.cpp
    static void ShowPart(CanvasGroup* part, Seconds time = 0.5_s);
    void ShowArrows(const TutorialData& step);
    void ShowHand(const SceneObject& from, const SceneObject& to);
    void ShowLayer(const TutorialData& step);
    void PlaceOverTarget(const TutorialData& step);
    void PlaceCutout(const SceneObject& target);
    void ShowText(const TutorialData& step);
    void PlaceText(const TutorialData& step);

    std::deque<std::shared_ptr<TutorialData>> _listQueueTutorialData;  // they wait for popups to close
    RoutineHandle queueRoutine;

    std::shared_ptr<TutorialData> _tutorialData;  // the step that is shown
    Ref<Tutorial> _tutorial;
    Action _callbackExit;
    StateMenu menu = StateMenu::initial;  // for which it and those that wait were asked
    HighlightedControls highlightedControls;
    ObjectPool<ArrowTutorial> _poolTutorialArrow;
};
