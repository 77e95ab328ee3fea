#include "menus/tutorial/UIPopupTutorial.h"

#include <algorithm>
#include <utility>

#include "core/engine/CDebug.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/base/Time.h"
#include "platform/ui/UiTween.h"

REGISTER_CLASS(UIPopupTutorial)

// Everything here runs in real time, as a level may stand still while it is explained.

void UIPopupTutorial::Init() {
    _poolTutorialArrow.Init("Arrow Tutorial", templateArrow, containerArrows, 2);
    G::UI()->OnChangeStateFinished += {this, &UIPopupTutorial::LeaveFormerMenu};
    Super::Init();
}

// ---- Requests

// A requested one opens soon, and would lie below.
static bool IsPopupOpen() {
    return G::Popup()->IsPopupActive() || G::Popup()->IsOfferOpen();
}

static void Refuse(const TutorialData& step) {
    const TutorialManager& manager = G::Tutorial();
    const Tutorial* tutorial = manager.GetTutorial(step.Type);
    CDebug::LogWarning("[UIPopupTutorial].TutorialManager is enabled ", manager.isTutorialEnabled(),
                       ". This tutorial is enabled ", tutorial && tutorial->IsEnabled(),
                       ". this tutorial was completed ", tutorial && tutorial->Completed());
    if (tutorial && tutorial->BreakCallback()) return;
    CDebug::LogWarning("[UIPopupTutorial].break callback exit ", EnumName(step.Type));
    step.CallbackExit();
}

void UIPopupTutorial::Show(std::shared_ptr<TutorialData> step) {
    using enum TutorialBackgroundLayerType;
    if (step->BackgroundLayerType == None || step->BackgroundLayerType == LayerOpacity)
        step->IsEnableCloseLayer = true;
    Request(std::move(step));
}

void UIPopupTutorial::Request(std::shared_ptr<TutorialData> step) {
    if (!_isInitialized) Init();
    LeaveFormerMenu();
    TutorialManager& manager = G::Tutorial();
    if (manager.isTutorialRunning() || _tutorialData) {
        CDebug::LogWarning("[UIPopupTutorial].Skip tutorial ", EnumName(step->Type),
                           " because already started ",
                           manager.currentTutorial ? manager.currentTutorial->Name() : "");
        return;
    }
    if (!manager.isTutorialEnabled() || !manager.CheckTutorialIsAvailable(step->Type)) return Refuse(*step);

    if (step->IsNotOverlappingPopup && IsPopupOpen()) {
        CDebug::LogWarning("[UIPopupTutorial].The tutorial ", EnumName(step->Type),
                           " ListPopupActive : ", G::Popup()->Queue().ListPopupActive.size());
        // Home requests it each time it shows. The second one would only do once more what the first has led
        // to.
        auto isSame = [&](const auto& queued) { return queued->Type == step->Type; };
        if (std::ranges::any_of(_listQueueTutorialData, isSame)) return;
        _listQueueTutorialData.push_back(std::move(step));
        if (!queueRoutine) queueRoutine = G::Popup()->StartRoutine(ShowQueuedSteps());
        return;
    }
    if (!manager.StartTutorial(step->Type)) return;

    _tutorialData = step;
    _tutorial = manager.GetTutorial(step->Type);
    _callbackExit = step->CallbackExit;
    Super::Show();
}

void UIPopupTutorial::Show(TutorialType type, const std::vector<SceneObject*>& arrowPlacements,
                           Action callbackExit, TutorialDialoguePosition position) {
    auto step = std::make_shared<TutorialData>(type, position);
    step->ListArrowPlacement.assign(arrowPlacements.begin(), arrowPlacements.end());
    step->CallbackExit = std::move(callbackExit);
    if (type == TutorialType::TutorialDialogue_ShowMenu) step->timeDelay = 3_s;  // the menu slides in
    if (type == TutorialType::TutorialDialogue_ResultPanelScroll) {
        // The hand says it all.
        step->DialoguePosition = TutorialDialoguePosition::None;
        step->BackgroundLayerType = TutorialBackgroundLayerType::None;
    }
    Request(step);
}

void UIPopupTutorial::Show() {
    if (_listQueueTutorialData.empty()) return;
    std::shared_ptr<TutorialData> next = _listQueueTutorialData.front();
    _listQueueTutorialData.pop_front();
    Show(next);
}

Routine UIPopupTutorial::ShowQueuedSteps() {
    while (!_listQueueTutorialData.empty()) {
        co_await NextFrame();
        if (!IsPopupOpen() && !G::Tutorial().isTutorialRunning()) Show();
    }
}

// ---- From the first frame of a step to its last

bool UIPopupTutorial::ShowFinish() {
    StartRoutine(ShowStep(_tutorialData));
    return true;
}

Routine UIPopupTutorial::ShowStep(std::shared_ptr<TutorialData> step) {
    CDebug::Log("[UIPopupTutorial].Waiting... ", step->IsWaiting);
    // Nobody may be left to release it. After this timeout it shows all the same, so that the player can
    // close it.
    double timeout = Time::RealNow() + 30;
    while (step->IsWaiting && Time::RealNow() < timeout) co_await NextFrame();
    step->IsWaiting = false;
    if (step->timeDelay > 0_s) co_await WaitReal(step->timeDelay);

    step->CallbackStart();
    if (_tutorialData != step) co_return;  // it may have left this screen
    ShowLayer(*step);
    ShowArrows(*step);
    ShowText(*step);
    if (buttonClose->object->IsActiveSelf()) {
        // The player may have tapped for another reason.
        if (step->IsEnableCloseLayer) co_await WaitReal(1.25_s);
        ShowPart(canvasGroupTapToClose, 0.25_s);
    }
    Super::ShowFinish();  // from now on it can be closed
}

void UIPopupTutorial::SetTutorialDataIsWaitingFinished() {
    if (!G::Tutorial().isTutorialRunning()) return;
    UIPopupTutorial* popup = G::Popup()->popupTutorial;
    if (popup && popup->_tutorialData)
        popup->_tutorialData->IsWaiting = false;
    else
        CDebug::LogWarning("[UIPopupTutorial].Tutorial Data is NULL");
}

void UIPopupTutorial::ToggleShowThisAgainPressed(bool value) {
    if (_tutorial) _tutorial->SetShowThisAgain(value);
}

void UIPopupTutorial::OnHit() {
    if (_tutorialData) ClosePopup(_tutorialData->CallbackPressed);
}

void UIPopupTutorial::ClosePopup(Action callbackExit) {
    if (!_tutorialData) return;
    // It may wait for something that never comes. Nobody has read it yet.
    if (_tutorialData->IsWaiting) return LeaveStep(false);
    if (isAnimating) return;
    if (callbackExit) _callbackExit = std::move(callbackExit);
    isAnimating = true;

    Sequence& closing = RestartAnimation();
    if (!highlightedControls.IsEmpty())
        closing.Append(FadeTo(canvasGroupDialoguePanel, 0, 0.5_s))
            .Join(FadeTo(canvasGroupOpacity, 0, 0.5_s))
            .AppendCallback({this, [this] { highlightedControls.Restore(); }});
    closing.Append(FadeTo(canvasPopup, 0, 0.15_s)).OnComplete({this, &UIPopupTutorial::HideFinish});
}

void UIPopupTutorial::HideFinish() {
    // Either callback may open the next step, and the reset forgets this one.
    std::shared_ptr<TutorialData> step = _tutorialData;
    Action callbackExit = _callbackExit;
    LeaveStep(true);
    if (step) step->CallbackExecute();
    callbackExit();
}

void UIPopupTutorial::LeaveStep(bool wasSeen) {
    // It may have been completed meanwhile, by its own condition or by a screen.
    if (_tutorial && _tutorial->IsRunning()) {
        if (wasSeen)
            G::Tutorial().CompleteTutorial(_tutorial->Name());
        else
            _tutorial->Reset();
    }
    if (_tutorial && _tutorial->ShowThisAgain()) _tutorial->SetCompleted(false);
    Super::HideFinish();
}

// ---- When the screen goes that has requested it

// Behind the overlay, popups and the new screen may request steps before its state has begun.
void UIPopupTutorial::LeaveFormerMenu() {
    StateMenu next = G::UI()->targetStateMenu;
    if (std::exchange(menu, next) == next) return;

    _listQueueTutorialData.clear();
    if (_tutorialData) LeaveStep(isActive);
}
