#include "characters/portraits/ButtonExpression.h"

#include "characters/Wardrobe.h"
#include "characters/portraits/UICharacterCustomize.h"
#include "menus/UIManager.h"
#include "platform/text/Format.h"

REGISTER_CLASS(ButtonExpression)

void ButtonExpression::SetBtnLabel() {
    CurrencyType currency = expression->CurrencyType();
    bool isForSale = !expression->Bought() && currency != CurrencyType::None;
    bool isWorn = IsWorn(*expression);
    imageBackground->object->SetActive(!isWorn);
    setBtn->GetComponent<Image>()->sprite = isWorn ? selectedBtn : unselectedBtn;
    currencyImage->ShowSprite(isForSale ? G::UI()->GetSpriteCurrency(currency) : nullptr);
    btnLabel->SetText(isForSale ? ToText(expression->Price())
                      : isWorn  ? "ButtonExpression_Selected"
                                : "ButtonExpression_Unselected");
}

void ButtonExpression::Preview(std::shared_ptr<Sprite> picture) {
    popup->GetComponent<UICharacterCustomize>()->PreviewExpression(std::move(picture));
}

void ButtonExpression::OnWorn() {
    popup->GetComponent<UICharacterCustomize>()->RefreshSelectedStatus();
    popup->Hide();
    LeaveGallery();
}
