// How a level ends: it is won, or lost and perhaps played on.

#include <algorithm>

#include "core/util/Util.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/result/UIPanelHOResult.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/Time.h"
#include "platform/text/ParseNumber.h"

void UIPanelChallengeConditionChecker::Awake() {
    Super::Awake();
    FinishButton->OnClick += {this, [this] { hiddenObject->UI_ButtonSuccessPressed(); }};
}

void UIPanelChallengeConditionChecker::OnEnable() {
    G::Data().OnSaving += {this, &UIPanelChallengeConditionChecker::KeepOutcome};
}

void UIPanelChallengeConditionChecker::OnDisable() {
    G::Data().OnSaving -= {this, &UIPanelChallengeConditionChecker::KeepOutcome};
}

void UIPanelChallengeConditionChecker::HideEndPanels() {
    for (SceneObject* panel : {FailedPanel->object, FinalSuccessPanel.Get(), BrilliantPanel.Get(),
                               FinishButton->object, allFoundText.Get()})
        panel->SetActive(false);
}

void UIPanelChallengeConditionChecker::SetLevelInput(bool isAllowed) {
    if (canvasGroup) canvasGroup->interactable = canvasGroup->blocksTaps = isAllowed;
}

// ---- Won

void UIPanelChallengeConditionChecker::ShowFinalSuccess() {
    if (std::exchange(successStarted, true)) return;
    G::CoreEngineLoader()->isWon = true;
    if (save) outcome = LevelOutcome(save);
    KeepOutcome();
    G::Data().Save();
    StartRoutine(FinalSuccessAnim());
}

// A save holds the won level together with all that it has brought so far.
void UIPanelChallengeConditionChecker::KeepOutcome() {
    if (save && IsWon()) outcome.Keep(*hiddenObject, *this);
}

Routine UIPanelChallengeConditionChecker::FinalSuccessAnim() {
    decisionMade = true;
    goalText->object->SetActive(false);
    while (hiddenObject->_numberObjectRemaining > 0 && !IsTimeUp() && hiddenObject->isStarted) {
        // Whoever has found all of it need not end the level: that would cost what all of it brings.
        bool isAllFound = hiddenObject->IsAllFound();
        FinishButton->object->SetActive(!isAllFound);
        allFoundText->SetActive(isAllFound && !hiddenObject->DronesLocked() &&
                                !HOScriptableData::myInstance()->IsVeiled());
        co_await NextFrame();
    }
    HideEndPanels();
    SetLevelInput(false);
    hiddenObject->GameOver();
    KeepOutcome();

    int secondsLeft = challenge->TimeLimitSeconds > 0 ? hiddenObject->timeRemaining : 0;
    for (double countedAt = Time::RealNow(); secondsLeft > 0; co_await NextFrame()) {
        for (; secondsLeft > 0 && countedAt <= Time::RealNow(); countedAt += 0.01) {
            hiddenObject->AddScore(5, nullptr);
            --secondsLeft;
        }
        hiddenObject->textTimer->SetText(Util::GetTimerStampMMSS(secondsLeft));
    }
    KeepOutcome();  // the seconds have brought points
    Ref<SceneObject> panel = outcome.isHighScore ? BrilliantPanel : FinalSuccessPanel;
    panel->SetActive(true);
    co_await WaitReal(2_s);
    panel->SetActive(false);
    save ? ShowResult() : G::CoreEngineLoader()->UnloadGameEngine();
}

void UIPanelChallengeConditionChecker::ShowResult() {
    if (!G::Popup()->floatingMainMenu) G::Popup()->ShowFloatingMainMenu();  // no menu was open before
    UIPanelHOResult& result = *G::Popup()->floatingMainMenu->HOResult;
    result.checker = this;
    result.ShowPopup();
}

// ---- Lost

void UIPanelChallengeConditionChecker::ShowFinalFail() {
    hiddenObject->PauseGame();
    SetLevelInput(false);
    FailedPanel->Show();
}

bool UIPanelChallengeConditionChecker::PlayOnGivesSeconds() const {
    return !conditions.contains(ConditionType::Score) && !conditions.contains(ConditionType::Cash);
}

void UIPanelChallengeConditionChecker::PlayOn() {
    ForgiveMisses();
    SetLevelInput(true);
    hiddenObject->ContinueAfterFail(PlayOnGivesSeconds());
}

// The misses that still count when the player goes on. Whatever the level was lost by, as many are free as
// the belt holds: they fall together, and it would soon be lost again.
static int RemainingMisses(const UIPanelChallengeConditionChecker::Condition& limit) {
    int goal = ParseInt(limit.goal).value_or(0);
    return std::min(ParseInt(limit.value).value_or(0),
                    std::max(goal - ConveyorBelt::myInstance()->capacity, 0));
}

int UIPanelChallengeConditionChecker::PlayOnForgives() const {
    int most = 0;
    for (const auto& [type, condition] : conditions) {
        if (!IsLimit(type) || ToText(RemainingMisses(condition)) == condition.value) continue;
        most = std::max(most, ParseInt(condition.goal).value_or(0) - RemainingMisses(condition));
    }
    return most;
}

void UIPanelChallengeConditionChecker::ForgiveMisses() {
    for (auto& [type, condition] : conditions) {
        if (IsLimit(type)) condition.value = ToText(RemainingMisses(condition));
        condition.status = 0;
        ShowStatus(type);
    }
}
