#include "core/engine/CDebug.h"
#include "core/util/Util.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/meta/BoosterManager.h"
#include "platform/text/Format.h"
#include "ui/framework/UIManager.h"
#include "ui/menus/Doors.h"
#include "ui/menus/status/UIStatus.h"
#include "ui/popups/UIPopupManager.h"

constexpr double PlayOnPrice = 3;  // Vivuziv

void UIPanelChallengeConditionChecker::Awake() {
    Super::Awake();
    using Self = UIPanelChallengeConditionChecker;
    PlayOnButton->OnClick += {this, &Self::OnPlayOnClick};
    ReplayButton->OnClick += {this, &Self::OnReplayClick};
    ReplayBlockedButton->OnClick += {this, &Self::OnBlockedReplayClick};
    ExitButton->OnClick += {this, &Self::OnExitClick};
    MiniPopupButton->OnClick += {this, &Self::OnLadderClick};
    TechButton->OnClick += {this, &Self::OnTechClick};
    VivuzivShopButton->OnClick += {this, &Self::OnVivuzivShopClick};
    BuyVivuzivButton->OnClick += {this, &Self::OnClickBuyVivuzivButton};
    FinishButton->OnClick += {this, [this] { hiddenObject->UI_ButtonSuccessPressed(); }};
}

void UIPanelChallengeConditionChecker::OnEnable() {
    G::Currency().OnCurrencyChanged += {this, &UIPanelChallengeConditionChecker::OnCurrencyChanged};
    ShowVivuziv();
}

void UIPanelChallengeConditionChecker::OnDisable() {
    G::Currency().OnCurrencyChanged -= {this, &UIPanelChallengeConditionChecker::OnCurrencyChanged};
}

void UIPanelChallengeConditionChecker::OnCurrencyChanged(double, double, CurrencyType type) {
    UpdateReplayButton();
    if (type == CurrencyType::Vivuziv || type == CurrencyType::FreeVivuziv) ShowVivuziv();
}

void UIPanelChallengeConditionChecker::ShowVivuziv() {
    vivuzivAmountText->SetText(FormatNumber(G::Player().VivUziv(), "n0"));
}

void UIPanelChallengeConditionChecker::HideEndPanels() {
    for (SceneObject* panel : {FailedPanel.Get(), FinalSuccessPanel.Get(), BrilliantPanel.Get(),
                               FinishButton->object, levelEnd->object})
        panel->SetActive(false);
}

void UIPanelChallengeConditionChecker::SetLevelInput(bool isAllowed) {
    if (canvasGroup) canvasGroup->interactable = canvasGroup->blocksTaps = isAllowed;
}

// ---- Won

void UIPanelChallengeConditionChecker::ShowFinalSuccess() {
    if (std::exchange(successStarted, true)) return;
    if (save) levelEnd->Pass(*challenge, *save);
    StartRoutine(FinalSuccessAnim());
}

Routine UIPanelChallengeConditionChecker::FinalSuccessAnim() {
    decisionMade = true;
    FinishButton->object->SetActive(true);
    std::function<bool()> isOver = [this] {
        return hiddenObject->_numberObjectRemaining <= 0 || IsTimeUp() || !hiddenObject->isStarted;
    };
    if (!isOver()) co_await WaitUntil(isOver);
    HideEndPanels();
    SetLevelInput(false);
    hiddenObject->GameOver();
    G::CoreEngineLoader()->isWon = true;
    float best = save ? float((*save)->Score) : 0;
    if (save) levelEnd->Keep(*hiddenObject, *this);

    int secondsLeft = challenge->TimeLimitSeconds > 0 ? hiddenObject->timeRemaining : 0;
    while (secondsLeft > 0) {
        hiddenObject->AddScore(5, nullptr);
        hiddenObject->textTimer->SetText(Util::GetTimerStampMMSS(--secondsLeft));
        co_await WaitReal(0.01_s);
    }
    if (save) levelEnd->KeepScore(*hiddenObject);
    Ref<SceneObject> panel = hiddenObject->score > best ? BrilliantPanel : FinalSuccessPanel;
    panel->SetActive(true);
    co_await WaitReal(2_s);
    panel->SetActive(false);
    save ? levelEnd->Show(*hiddenObject) : G::CoreEngineLoader()->UnloadGameEngine();
}

// ---- Lost

void UIPanelChallengeConditionChecker::ShowFinalFail() {
    hiddenObject->PauseGame();
    boosters = G::BoosterManager().activeBoosters;
    SetLevelInput(false);
    failCollection->SetConditions(currentConditions, *challenge, false, this, true);
    TakeLife();
    bool givesSeconds = PlayOnGivesSeconds() && hiddenObject->_numberObjectRemaining > 0;
    ReceiveSecondsGO->SetActive(givesSeconds);
    ReceiveObjectsGO->SetActive(!givesSeconds);

    int paid = int(hiddenObject->cash / 2);
    FailedCashLabel->SetText("+" + ToText(paid));
    G::Player().AddCurrencyValue(CurrencyType::Money, paid);
    // Levels of a dialogue belong to no ladder.
    for (Button* button : {MiniPopupButton, TechButton}) button->object->SetActive(!IsCustomHO);
    UpdateReplayButton();
    FailedPanel->SetActive(true);
}

void UIPanelChallengeConditionChecker::TakeLife() {
    bool isTaken = !IsCustomHO && !G::UI()->isUnlimitedLifeOnForHO && !lostLife;
    FailLosingGO->SetActive(isTaken);
    if (!isTaken) return;
    lostLife = true;
    if (Booster* lives = G::BoosterManager().GetBooster(BoosterType::lifes))
        lives->SetAmount(std::max(lives->amount() - 1, 0));
}

void UIPanelChallengeConditionChecker::UpdateReplayButton() {
    const Booster* lives = G::BoosterManager().GetBooster(BoosterType::lifes);
    bool isPossible = IsCustomHO || G::UI()->isUnlimitedLifeOnForHO || (lives && lives->amount() > 0);
    ReplayButton->object->SetActive(isPossible);
    ReplayBlockedButton->object->SetActive(!isPossible);
}

// ---- Playing on

bool UIPanelChallengeConditionChecker::PlayOnGivesSeconds() const {
    return !conditions.contains(ConditionType::Score) && !conditions.contains(ConditionType::Cash);
}

void UIPanelChallengeConditionChecker::OnPlayOnClick() {
    if (!FailedPanel->IsActiveSelf()) return;
    if (G::Player().VivUziv() < PlayOnPrice)
        return G::Popup()->ShowNotEnoughCurrencyPopup(CurrencyType::Vivuziv);
    G::Player().AddCurrencyValue(CurrencyType::Vivuziv, -PlayOnPrice);
    FailedPanel->SetActive(false);
    ForgiveExcess();
    G::BoosterManager().activeBoosters = boosters;
    SetLevelInput(true);
    hiddenObject->ContinueAfterFail(PlayOnGivesSeconds());
}

// Otherwise the same mistake would end the level again at once.
void UIPanelChallengeConditionChecker::ForgiveExcess() {
    for (auto& [type, condition] : conditions) {
        if (IsLimit(type) && condition.status == -1) condition.value = condition.goal;
        condition.status = 0;
        ShowStatus(type);
    }
}

// ---- Leaving

void UIPanelChallengeConditionChecker::OnExitClick() {
    G::CoreEngineLoader()->UnloadGameEngine();
}

void UIPanelChallengeConditionChecker::OnReplayClick() {
    if (IsCustomHO) return G::CoreEngineLoader()->ReplayGameModule();
    G::Popup()->ShowPopupChapterMenuSwitch(false, save ? save->Get() : nullptr);
}

void UIPanelChallengeConditionChecker::OnBlockedReplayClick() {
    G::Popup()->ShowNotEnoughCurrencyPopup(CurrencyType::Life,
                                           {this, &UIPanelChallengeConditionChecker::UpdateReplayButton});
}

// To the next level, until the ladder has a page of its own.
void UIPanelChallengeConditionChecker::OnLadderClick() {
    G::CoreEngineLoader()->UnloadGameEngine([] { G::Popup()->ShowPopupChapterMenuSwitch(false, nullptr); });
}

void UIPanelChallengeConditionChecker::OnTechClick() {
    CDebug::Log("TECH CLICKED!");
    G::CoreEngineLoader()->UnloadGameEngine(
        [] { OpenDoor("UIPanelTechUpgrade", &UIPopupManager::ShowTechUpgradePanel); });
}

void UIPanelChallengeConditionChecker::OnVivuzivShopClick() {
    G::Popup()->ShowVivuzivShopPopup();
}

void UIPanelChallengeConditionChecker::OnClickBuyVivuzivButton() {
    if (UIStatus* status = G::StatusBar()) status->UI_PressedVivuziv();
}
