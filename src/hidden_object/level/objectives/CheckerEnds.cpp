// How a level ends: it is won, or lost and perhaps played on.

#include <algorithm>

#include "core/util/Util.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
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
    for (SceneObject* panel :
         {FailedPanel->object, FinalSuccessPanel.Get(), BrilliantPanel.Get(), FinishButton->object})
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
    StartRoutine(FinalSuccessAnim());
}

// A save holds the won level together with all that it has brought so far.
void UIPanelChallengeConditionChecker::KeepOutcome() {
    if (save && successStarted) outcome.Keep(*hiddenObject, *this);
}

Routine UIPanelChallengeConditionChecker::FinalSuccessAnim() {
    decisionMade = true;
    FinishButton->object->SetActive(true);
    while (hiddenObject->_numberObjectRemaining > 0 && !IsTimeUp() && hiddenObject->isStarted)
        co_await NextFrame();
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
    int storyBest = G::CoreEngineLoader()->currentChallengeSave->Score;
    bool isBest = save ? outcome.isHighScore : hiddenObject->score > float(storyBest);
    Ref<SceneObject> panel = isBest ? BrilliantPanel : FinalSuccessPanel;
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

bool UIPanelChallengeConditionChecker::ContinueGivesSeconds() const {
    return !conditions.contains(ConditionType::Score) && !conditions.contains(ConditionType::Cash);
}

// What was too much is forgiven, or the next look at the level would end it again. Of the things that fall
// off the belt as many are free as it holds: they fall together. The combo that runs is free, too: it ends
// before anybody has found something.
static int RemainingMisses(ConditionType type, const UIPanelChallengeConditionChecker::Condition& limit) {
    int allowed = ParseInt(limit.goal).value_or(0);
    if (type == ConditionType::MissedBeltObjectsAllowed) allowed -= ConveyorBelt::myInstance()->capacity;
    if (type == ConditionType::ComboMistakesAllowed) --allowed;
    return std::min(ParseInt(limit.value).value_or(0), std::max(allowed, 0));
}

void UIPanelChallengeConditionChecker::ContinueAfterFail() {
    for (auto& [type, condition] : conditions) {
        condition.status = 0;
        if (IsLimit(type)) condition.value = ToString(RemainingMisses(type, condition));
        ShowStatus(type);
    }
    SetLevelInput(true);
    hiddenObject->ContinueAfterFail(ContinueGivesSeconds());
}
