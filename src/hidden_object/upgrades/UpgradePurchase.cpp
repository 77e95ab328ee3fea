// The tech-upgrade screen: how the player chooses an upgrade and pays for it.

#include <algorithm>

#include "backend/AssetBundleManager.h"
#include "core/engine/CDebug.h"
#include "hidden_object/meta/AbstractCharacter.h"
#include "hidden_object/upgrades/UIPanelTechUpgrade.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/ui/Input.h"

// ---- Choosing

void UIPanelTechUpgrade::SetSelectedTechUpgrade(int selectedID) {
    // Negative IDs and the ID already selected both mean "none": with row 2 open, a call with 2
    // closes it. Other IDs are indexes into techUpgradeList, and at() throws for one beyond its
    // end.
    bool isNone = selectedID < 0 || selectedID == selectedTechUpgradeItemID;
    TechUpgradeItem* chosen = isNone ? nullptr : techUpgradeList.at(size_t(selectedID)).Get();
    selectedAbility = chosen ? chosen->ability : Ref<Ability>();
    // With the confirmation switched off and the upgrade available, no row gets selected, but
    // selectedAbility stays set for the moment, because the purchase below reads it.
    bool buysAtOnce = selectedAbility && selectedAbility->doNotShowUpgradePopupConfirmation() &&
                      chosen->IsUpgradeAvailable();
    selectedTechUpgradeItemID = chosen && !buysAtOnce ? selectedID : -1;
    ShowSelection();
    if (selectedTechUpgradeItemID >= 0) return UpdateAbilityInfoPanel();
    if (buysAtOnce) OnClickConfirmationUpgradeButton();
    // Reached without a selected row. After a purchase that failed for lack of money, this is what
    // clears the ability, since the handler returned early.
    selectedAbility = nullptr;
}

// The selected row moves above the shade.
void UIPanelTechUpgrade::ShowSelection() {
    confirmationPanelGO->SetActive(selectedTechUpgradeItemID >= 0);
    buttonShadow->object->SetActive(selectedTechUpgradeItemID >= 0);
    // Row i and arrow i belong together, so arrowsGO needs at least as many entries as there are
    // rows. Rows that already have the right parent are not moved.
    for (int i = 0; i < int(techUpgradeList.size()); ++i) {
        bool isSelected = i == selectedTechUpgradeItemID;
        techUpgradeList[i]->SetSelected(isSelected);
        arrowsGO[i]->SetActive(isSelected);
        SceneObject* parent = isSelected ? confirmationPanelGO : techContainer;
        if (techUpgradeList[i]->object->Parent() != parent)
            techUpgradeList[i]->object->SetParent(parent, Placement::KeepLocal);
    }
}

// The shade lies over the other rows; who taps one of them wants to go there.
void UIPanelTechUpgrade::PickRowUnderPointer() {
    // Stays -1 when the tap hits no row, which closes the selection; so does a tap on the selected
    // row itself. An item's ID has to match its index in techUpgradeList, as it is used as one.
    int picked = -1;
    for (const TechUpgradeItem* item : techUpgradeList)
        if (item->Contains(Input::PointerPosition())) picked = item->GetID();
    SetSelectedTechUpgrade(picked);
}

void UIPanelTechUpgrade::UpdateAbilityInfoPanel() {
    bool isAvailable = techUpgradeList[selectedTechUpgradeItemID]->IsUpgradeAvailable();
    confirmationTechIconImage->sprite = G::AssetBundle()->GetSprite(selectedAbility->iconName());
    confirmationTitleText->SetText(selectedAbility->name());
    confirmationDescText->SetText(selectedAbility->description());
    bool isLastStep = FindLastStep(selectedAbility->owner) == selectedAbility;
    lastStepText->SetText(isLastStep ? LastStepNote : "");
    confirmationDontShowCheckIconGO->SetActive(selectedAbility->doNotShowUpgradePopupConfirmation());
    confirmationUpgradeButton->object->SetActive(isAvailable);
    confirmationDeliveryTimeText->object->SetActive(isAvailable);
    TechUpgradeItem::ShowUpgradeTime(confirmationDeliveryTimeText, "Ability_Delivery_Time", *selectedAbility);
}

// Passive and fully trained abilities don't count. Of the rest, exactly one may remain, one level
// below its maximum: at level 4 of 5 it is returned, at 3 of 5 the result is null. Two unfinished
// ones give null, and so does none at all.
const Ability* UIPanelTechUpgrade::FindLastStep(const AbstractCharacter* owner) {
    if (!owner || !owner->CanLevelUp()) return nullptr;
    const Ability* last = nullptr;
    for (const auto& [type, ability] : owner->abilities) {
        if (ability->isPassive() || ability->isLevelMax) continue;
        if (last || ability->level() + 1 < ability->GetAbilityLevelMaximum()) return nullptr;
        last = ability;
    }
    return last;
}

void UIPanelTechUpgrade::OnClickConfirmationDontShowCheckButton() {
    if (!selectedAbility) return;
    // A reference into the ability's save record, so the flip below changes the record itself. The
    // next selection of this ability reads the choice.
    bool& isLeftOut = selectedAbility->Save().DoNotShowUpgradePopupConfirmation;
    isLeftOut = !isLeftOut;
    confirmationDontShowCheckIconGO->SetActive(isLeftOut);
}

// ---- Buying

static void AskForMoney(const Ability& ability) {
    // Only the first price that the player can't pay is asked for; if none is marked so, no popup
    // appears.
    auto missing = std::ranges::find(ability.listPrices, PurchaseState::insufficientFund, &Price::state);
    if (missing != ability.listPrices.end()) G::Popup()->ShowNotEnoughCurrencyPopup(missing->CurrencyType);
}

void UIPanelTechUpgrade::OnClickConfirmationUpgradeButton() {
    // A reference of its own, because SetSelectedTechUpgrade(-1) below clears selectedAbility
    // while the row still has to be refreshed. The early returns leave the selection open, so the
    // player can try again from the same panel.
    Ref<Ability> ability = selectedAbility;
    if (!ability) return;  // a second tap on the button
    switch (ability->BuyUpgrade()) {
        case PurchaseState::insufficientFund: return AskForMoney(*ability);
        case PurchaseState::failed:
            return CDebug::LogError(
                "UIPanelTechUpgrade OnClickConfirmationUpgradeButton failed upgrade ability ",
                ability->abilityType());
        default: break;
    }
    CheckTutorial();  // not before: it may wait for the upgrade
    SetSelectedTechUpgrade(-1);
    if (TechUpgradeItem* item = FindItem(ability->abilityType())) item->Init(ability, false);
}
