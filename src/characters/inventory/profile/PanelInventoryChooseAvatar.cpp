#include "characters/inventory/profile/PanelInventoryChooseAvatar.h"

#include "characters/Character.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(PanelInventoryChooseAvatar)

void PanelInventoryChooseAvatar::Show(Character& character, bool isCommander) {
    if (isAnimating || isActive) return;
    const std::string name = character.Name();
    if (isCommander)
        G::TableLocalization()->SetStringFormat(
            charNameText, {"String-Panel-Inventory", "Commander_Name", {PlainText(name)}});
    else
        TableLocalizationManager::SetPlainText(charNameText, name);

    portraits.clear();
    for (const auto& outfit : character.Appearances)
        for (const auto& portrait : outfit->Expressions)
            if (portrait->IsDefault() || portrait->IsFound()) portraits.push_back(portrait.get());
    container->SetUp<AvatarChooseExpressionItem>(
        itemPrefab,
        [this](AvatarChooseExpressionItem& item, int place) { item.Init(this, *portraits[size_t(place)]); });
    container->Show(int(portraits.size()));
    UIPopup::Show();
}

void PanelInventoryChooseAvatar::UpdateAllAvatarStateItems() {
    for (int place = 0; place < container->Count(); ++place)
        if (SceneObject* item = container->TileAt(place))
            item->GetComponent<AvatarChooseExpressionItem>()->UpdateButtonState();
}
