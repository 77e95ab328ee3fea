#pragma once

#include "core/records/BoosterType.h"
#include "core/records/CurrencyType.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionCollection.h"

// A level is lost: says what was missing and what it costs, and offers what to do next. One of them is to pay
// and play on.
class PanelLevelFailed : public Component {
public:
    CLASS(PanelLevelFailed, Component)
    FIELDS(failCollection, infinityLifeIcon, penaltyLifeTextGO, FailLosingGO, FailedCashLabel, choices,
           PlayOnButton, ReceiveSecondsGO, ReceiveObjectsGO, ReplayButton, ReplayBlockedButton,
           MiniPopupButton, TechButton, ExitButton, vivuzivAmountText, VivuzivShopButton, BuyVivuzivButton)

    void Init();  // for each play
    void Show();
    void TakeLife();  // for giving up or failing: one in each play

    Ref<UIPanelChallengeConditionCollection> failCollection;
    Ref<SceneObject> infinityLifeIcon, penaltyLifeTextGO, FailLosingGO;
    Ref<Text> FailedCashLabel;
    Ref<SceneObject> choices;  // holds the buttons below
    Ref<Button> PlayOnButton;
    Ref<SceneObject> ReceiveSecondsGO, ReceiveObjectsGO;  // what playing on gives
    Ref<Button> ReplayButton, ReplayBlockedButton, MiniPopupButton, TechButton, ExitButton;
    Ref<Text> vivuzivAmountText;
    Ref<Button> VivuzivShopButton, BuyVivuzivButton;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnCurrencyChanged(double, double, CurrencyType type);
    void ShowVivuziv();
    void PayCash();
    void UpdateReplayButton();
    void OnPlayOnClick();
    void OnReplayClick();
    void OnBlockedReplayClick();
    void OnTechClick();

    std::vector<BoosterType> boosters;  // that the level worked with; the chapter's popup puts them away
    bool lostLife = false;              // in this play
};
