/*
 * Gives a portrait button its caption and look, and passes its results to the popup around it.
 * Previews go to the popup's UICharacterCustomize. Once an avatar is chosen, the buttons there are
 * refreshed, the popup hides, the inventory's avatars are updated if there is a status bar, and
 * the gallery is left.
 */
#include "characters/portraits/ButtonExpression.h"

#include "characters/AvatarSelection.h"
#include "characters/inventory/UIPanelInventory.h"
#include "characters/inventory/avatars/PanelInventoryAvatar.h"
#include "characters/portraits/UICharacterCustomize.h"
#include "menus/UIManager.h"
#include "menus/status/UIStatus.h"

REGISTER_CLASS(ButtonExpression)

void ButtonExpression::SetBtnLabel() {
    CurrencyType currency = expression->CurrencyType();
    // A portrait without a currency is not for sale, so even unbought it gets the selected or
    // unselected caption instead of a price.
    bool isForSale = !expression->Bought() && currency != CurrencyType::None;
    bool isAvatar = IsSelectedAvatar(*expression);
    imageBackground->object->SetActive(!isAvatar);
    setBtn->GetComponent<Image>()->sprite = isAvatar ? selectedBtn : unselectedBtn;
    currencyImage->ShowSprite(isForSale ? G::UI()->GetSpriteCurrency(currency) : nullptr);
    btnLabel->SetText(isForSale  ? ToString(expression->Price())
                      : isAvatar ? "ButtonExpression_Selected"
                                 : "ButtonExpression_Unselected");
}

void ButtonExpression::Preview(std::shared_ptr<Sprite> picture) {
    popup->GetComponent<UICharacterCustomize>()->PreviewExpression(std::move(picture));
}

void ButtonExpression::OnAvatarSelected() {
    auto owner = popup->GetComponent<UICharacterCustomize>();
    owner->RefreshSelectedStatus();
    owner->OnSetAvatarFinish();
    popup->Hide();
    // It may have been opened from there.
    if (UIStatus* status = G::StatusBar()) status->panelInventory->avatars->UpdateUI();
    LeaveGallery();
}
