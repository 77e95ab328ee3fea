/*
 * Shows a booster for the next level and holds the player's choice until Equip passes it on. The
 * choice has no field of its own: IsArmed and IsUnlimited read whether selectedGO and infinityGO
 * are active. UpdateUI therefore sets state as well as looks.
 */
#include "hidden_object/screens/BoosterSlot.h"

#include "hidden_object/meta/BoosterManager.h"

REGISTER_CLASS(BoosterSlot)

Booster& BoosterSlot::Booster() const {
    return *G::BoosterManager().GetBooster(type);
}

void BoosterSlot::OnEnable() {
    StartRoutine(WatchUnlimited());
}

// It may end while the player thinks.
Routine BoosterSlot::WatchUnlimited() {
    // infinityGO still shows the old state when the manager already says otherwise. Disarming then
    // keeps a limited booster from being spent unasked.
    for (;; co_await WaitReal(0.5_s))
        if (IsUnlimited() && !G::BoosterManager().IsUnlimitedBoosterOn(type)) SetArmed(false);
}

void BoosterSlot::UpdateUI() {
    bool isUnlimited = G::BoosterManager().IsUnlimitedBoosterOn(type);
    infinityGO->SetActive(isUnlimited);
    if (isUnlimited) selectedGO->SetActive(isUsable);
    amountText->object->SetActive(!isUnlimited);
    // An armed booster counts as gone: 3 owned and one armed reads 2.
    amountText->SetText(ToString(Booster().amount() - (IsArmed() && !isUnlimited)));
    slotButton->interactable = isUsable && (isUnlimited || Booster().amount() > 0);
    choiceGO->SetActive(slotButton->interactable && !isUnlimited);
    icon->SetAlpha(slotButton->interactable ? 1 : 0.4f);
}

void BoosterSlot::SetArmed(bool arm) {
    selectedGO->SetActive(arm);
    UpdateUI();
}

void BoosterSlot::Press() {
    // Disarming works even with none left; only arming needs one.
    if (!isUsable || IsUnlimited() || (!IsArmed() && Booster().amount() < 1)) return;
    SetArmed(!IsArmed());
}

void BoosterSlot::SetUsable(bool newIsUsable) {
    isUsable = newIsUsable;
    SetArmed(false);
}

void BoosterSlot::Equip() {
    if (!IsArmed()) return;
    // Glasses only make hints unlimited.
    bool isFree =
        IsUnlimited() || (type == BoosterType::hintSuperGoggle && G::BoosterManager().AreHintsUnlimited());
    isFree ? G::BoosterManager().AddActiveBooster(type) : G::BoosterManager().Equip(type);
}
