/*
 * Turns collected icons into platinum keys. UpdateConvertData counts the whole icons and works out
 * how many keys they give; the labels, the badge and the convert button all rely on that number. A
 * press asks for confirmation first, and ProceedToConvert then counts again, divides the cost
 * among the icons and hands it over.
 */
#include "characters/inventory/belongings/PanelInventoryPlatinumKeys.h"

#include <cmath>

#include "backend/AssetBundleManager.h"
#include "characters/InventoryManager.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/object/Template.h"
#include "platform/text/Rounding.h"
#include "ui/localization/LocalizationManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(PanelInventoryPlatinumKeys)

void PanelInventoryPlatinumKeys::Awake() {
    convert->OnClick += {this, &PanelInventoryPlatinumKeys::OnConvertClick};
}

// ---- What there is

void PanelInventoryPlatinumKeys::UpdateUI() {
    G::TableLocalization()->SetStringFormat(topDesc, {"String-Panel-Inventory",
                                                      "PanelInventory_PlatinumKey_Desc",
                                                      {G::Player().InventoryToPlatinumKeyRequired()}});
    totalCollectedLabel->SetText(G::Localization().GetValue("PanelInventory_PlatinumKey_TotalCollected"));
    convertButtonLabel->SetText(G::Localization().GetValue("PanelInventory_PlatinumKey_ButtonConvert"));
    ShowIcons();
    UpdateConvertData();
}

void PanelInventoryPlatinumKeys::ShowIcons() {
    const auto& inventories = G::Inventory().Inventories;
    for (size_t i = 0; i < inventories.size(); ++i) {
        // Pictures are created once and reused, so repeated updates add none for icons already
        // shown.
        if (i == icons.size()) icons.push_back(Instantiate(prefabIcon, iconContainer));
        icons[i]->sprite = G::AssetBundle()->GetSprite(inventories[i]->ImageName());
        icons[i]->SetNativeSize();
    }
}

// Some come in parts.
static int WholeIcons(const Inventory& icon) {
    // Rounded down for each icon by itself: 2.9 counts as 2, and two halves of different icons
    // count as nothing.
    return RoundToInt(std::floor(icon.Value()));
}

void PanelInventoryPlatinumKeys::UpdateConvertData() {
    int totalCollected = 0;
    for (const auto& icon : G::Inventory().Inventories)
        totalCollected = SaturatingAdd(totalCollected, WholeIcons(*icon));
    int required = G::Player().InventoryToPlatinumKeyRequired();
    // Whole keys only: 25 icons at 10 a key give 2, and 5 are left over. A requirement of 0 or
    // less gives none and avoids dividing by zero.
    platinumToBeConverted = required > 0 ? totalCollected / required : 0;

    totalCollectedAmount->SetText(ToString(totalCollected));
    platinumAmount->SetText(ToString(platinumToBeConverted));
    _notifBadge->SetValue(platinumToBeConverted);
}

// ---- The player wants keys

void PanelInventoryPlatinumKeys::OnConvertClick() {
    if (G::UI()->IsBlocked()) return;
    // With too few icons for a single key, the player gets the error and no question.
    if (platinumToBeConverted <= 0) return G::Popup()->ShowBuyItemError(CurrencyType::Icon);

    G::Popup()->AddPopup({.type = PopupType::Confirmation,
                          .sDescription = "UIPopupConfirmation_ConvertPlatinumKey_Desc",
                          .sOptionYES = "UIPopupConfirmation_ConvertPlatinumKey_Yes",
                          .sOptionNO = "UIPopupConfirmation_ConvertPlatinumKey_No",
                          .callbackAccept = {this, &PanelInventoryPlatinumKeys::ProceedToConvert}});
}

void PanelInventoryPlatinumKeys::ProceedToConvert() {
    UpdateConvertData();  // a second question may have been open
    if (platinumToBeConverted <= 0) return;

    InventoryConvertRequests requests;
    // Cannot exceed the total just counted, because the number of keys was rounded down.
    int remaining = platinumToBeConverted * G::Player().InventoryToPlatinumKeyRequired();
    for (const auto& icon : G::Inventory().Inventories) {
        // Takes from the icons in their order until the cost is met. For 2 keys at 10 each, stocks
        // of 7, 12 and 6 give 7, 12 and 1. Icons after that are listed with 0.
        int offered = std::min(remaining, WholeIcons(*icon));
        requests.push_back({icon.get(), offered});
        remaining -= offered;
    }
    if (G::Inventory().ConvertToPlatinum(requests, platinumToBeConverted))
        Instantiate(prefabConverted, platinumAmount->object)->Emit(platinumToBeConverted);
    // The count waits until here because the effect above still needs the number of keys
    // converted. It also runs when the conversion did not succeed.
    UpdateConvertData();
}
