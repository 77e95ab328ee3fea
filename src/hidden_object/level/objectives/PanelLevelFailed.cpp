/*
 * Shows what a lost level costs and offers ways to go on. Show takes a life, pays half of the cash
 * and remembers the active boosters; the buttons then let the player play on for Vivuziv, replay
 * or leave. Playing on hands control back to the checker, which forgives what was too much and
 * resumes the same level. Init has to run before a new level, because the note that a life was
 * taken lasts until then.
 */
#include "hidden_object/level/objectives/PanelLevelFailed.h"

#include <algorithm>

#include "core/engine/CDebug.h"
#include "economy/player/CurrencyBalance.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardLook.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "platform/text/Format.h"

REGISTER_CLASS(PanelLevelFailed)

static constexpr double ContinuePrice = 3;  // Vivuziv

// The checker's instance must exist whenever this panel acts, as it is dereferenced untested.
static UIPanelChallengeConditionChecker& Checker() {
    return *UIPanelChallengeConditionChecker::myInstance();
}

void PanelLevelFailed::Awake() {
    PlayOnButton->OnClick += {this, &PanelLevelFailed::OnPlayOnClick};
    ReplayButton->OnClick += {this, &PanelLevelFailed::OnReplayClick};
    ReplayBlockedButton->OnClick += {this, &PanelLevelFailed::OnBlockedReplayClick};
    MiniPopupButton->OnClick += {this, OpenLadder};
    TechButton->OnClick += {this, &PanelLevelFailed::OnTechClick};
    ExitButton->OnClick += {this, [] { G::CoreEngineLoader()->UnloadGameEngine(); }};
    VivuzivShopButton->OnClick += {this, [] { G::Popup()->ShowVivuzivShopPopup(); }};
    BuyVivuzivButton->OnClick += {this, [] {
                                      if (UIStatus* status = G::StatusBar()) status->UI_PressedVivuziv();
                                  }};
}

// Without this reset, a failure in the next level would cost no life.
void PanelLevelFailed::Init() {
    lostLife = false;
    infinityLifeIcon->SetActive(G::UI()->isUnlimitedLifeOnForHO);
    penaltyLifeTextGO->SetActive(!G::UI()->isUnlimitedLifeOnForHO);
}

// Changes of currency are not heard while the panel is disabled, so the amount is read afresh
// here.
void PanelLevelFailed::OnEnable() {
    G::Currency().OnCurrencyChanged += {this, &PanelLevelFailed::OnCurrencyChanged};
    ShowVivuziv();
}

void PanelLevelFailed::OnDisable() {
    G::Currency().OnCurrencyChanged -= {this, &PanelLevelFailed::OnCurrencyChanged};
}

// The replay button is checked again for any currency, the amount only for the two kinds of
// Vivuziv.
void PanelLevelFailed::OnCurrencyChanged(double, double, CurrencyType type) {
    UpdateReplayButton();
    if (type == CurrencyType::Vivuziv || type == CurrencyType::FreeVivuziv) ShowVivuziv();
}

void PanelLevelFailed::ShowVivuziv() {
    vivuzivAmountText->SetText(FormatNumber(G::Player().VivUziv(), "n0"));
}

// ---- What it costs

void PanelLevelFailed::Show() {
    const GameHiddenObject& level = *G::GameHiddenObject();
    // Kept for OnPlayOnClick, which puts them back before the level goes on.
    boosters = G::BoosterManager().activeBoosters;
    failCollection->SetConditions(Checker().currentConditions, *level.challenge, false, &Checker(), true);
    TakeLife();
    PayCash();
    bool givesSeconds = Checker().ContinueGivesSeconds();
    // The seconds are announced only if the level has a time limit. Where score or cash is asked
    // for, objects are announced instead.
    ReceiveSecondsGO->SetActive(givesSeconds && level.challenge->TimeLimitSeconds > 0);
    ReceiveObjectsGO->SetActive(!givesSeconds);
    // Levels of a dialogue belong to no ladder.
    for (Button* button : {MiniPopupButton, TechButton}) button->object->SetActive(!Checker().IsCustomHO);
    UpdateReplayButton();
    object->SetActive(true);
    PopOut(choices, 1_s);  // who was still searching must not buy anything
}

// Someone who plays on and fails again loses no second life, because lostLife stays set. The
// amount stops at 0.
void PanelLevelFailed::TakeLife() {
    bool isTaken = !Checker().IsCustomHO && !G::UI()->isUnlimitedLifeOnForHO && !lostLife;
    FailLosingGO->SetActive(isTaken);
    if (!isTaken) return;
    lostLife = true;
    if (Booster* lives = G::BoosterManager().GetBooster(BoosterType::lifes))
        lives->SetAmount(std::max(lives->amount() - 1, 0));
}

// A level of a dialogue pays nothing, as it does when it is won: it can be tried as often as one likes.
void PanelLevelFailed::PayCash() {
    // The half is cut to a whole number: 125 cash pays 62.
    int paid = Checker().IsCustomHO ? 0 : int(G::GameHiddenObject()->cash / 2);
    FailedCashLabel->SetText("+" + ToString(paid));
    G::Player().AddCurrencyValue(CurrencyType::Money, paid);
}

// ---- What to do next

void PanelLevelFailed::OnPlayOnClick() {
    // A further click after the panel has closed must not pay again, which is why it is hidden
    // before the level resumes.
    if (!object->IsActiveSelf()) return;
    // Without enough Vivuziv nothing changes: the panel stays open and the other choices remain.
    if (!CanPay(CurrencyType::Vivuziv, ContinuePrice)) return;
    G::Player().AddCurrencyValue(CurrencyType::Vivuziv, -ContinuePrice);
    object->SetActive(false);
    // In the chapter's popup the player may have looked at others.
    if (Checker().save) G::CoreEngineLoader()->SetChallenge(Checker().save);
    G::BoosterManager().activeBoosters = boosters;
    Checker().ContinueAfterFail();
}

// The bar, which gives the lives that come back with time, is hidden here.
void PanelLevelFailed::UpdateReplayButton() {
    if (UIStatus* status = G::StatusBar()) status->lives->UpdateUI();
    // Read only after the update above, so that a life that has just come back counts. Without
    // such a booster the replay is blocked, unless the level needs no life.
    const Booster* lives = G::BoosterManager().GetBooster(BoosterType::lifes);
    // A level of a dialogue takes no life.
    bool isPossible =
        Checker().IsCustomHO || G::UI()->isUnlimitedLifeOnForHO || (lives && lives->amount() > 0);
    // Exactly one of the two buttons is in view, and OnBlockedReplayClick reads the answer from
    // there.
    ReplayButton->object->SetActive(isPossible);
    ReplayBlockedButton->object->SetActive(!isPossible);
}

// A level of a dialogue restarts at once; one of the ladder goes through the chapter's popup with
// its save.
void PanelLevelFailed::OnReplayClick() {
    if (Checker().IsCustomHO) return G::CoreEngineLoader()->ReplayGameModule();
    G::Popup()->ShowPopupChapterMenuSwitch(false, Checker().save);
}

void PanelLevelFailed::OnBlockedReplayClick() {
    UpdateReplayButton();
    if (ReplayButton->object->IsActiveSelf()) return OnReplayClick();  // one came back meanwhile
    // The popup gets UpdateReplayButton as a callback, so that the button can change once there
    // are lives.
    G::Popup()->ShowNotEnoughCurrencyPopup(CurrencyType::Life, {this, &PanelLevelFailed::UpdateReplayButton});
}

void PanelLevelFailed::OnTechClick() {
    CDebug::Log("TECH CLICKED!");
    // The tech panel is opened from the callback given to the unloading, not directly beside it.
    G::CoreEngineLoader()->UnloadGameEngine([] { G::Popup()->ShowTechUpgradePanel(); });
}
