/*
 * Gathers the portraits of one character into a grid and opens the popup with them. Its tiles keep
 * a pointer to the popup, and choosing an avatar comes back to UpdateAllAvatarStateItems.
 */
#include "characters/inventory/profile/PanelInventoryChooseAvatar.h"

#include "characters/Character.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(PanelInventoryChooseAvatar)

void PanelInventoryChooseAvatar::Show(Character& character, bool isCommander) {
    // While the popup is open or moving, a further call is ignored and the first character stays.
    if (isAnimating || isActive) return;
    const std::string name = character.Name();
    if (isCommander)
        G::TableLocalization()->SetStringFormat(
            charNameText, {"String-Panel-Inventory", "Commander_Name", {PlainText(name)}});
    else
        TableLocalizationManager::SetPlainText(charNameText, name);

    // Taken from all outfits; a default portrait is listed even when it hasn't been found.
    std::vector<CharExpression*> portraits;
    for (const auto& outfit : character.Appearances)
        for (const auto& portrait : outfit->Expressions)
            if (portrait->IsDefault() || portrait->IsFound()) portraits.push_back(portrait.get());
    container->ShowAll(
        itemPrefab, portraits,
        [this](AvatarChooseExpressionItem& item, CharExpression& portrait) { item.Init(this, portrait); });
    UIPopup::Show();
}

void PanelInventoryChooseAvatar::UpdateAllAvatarStateItems() {
    container->Refresh();
}
