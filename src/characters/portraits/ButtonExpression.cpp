#include "characters/portraits/ButtonExpression.h"

#include "characters/CharacterManager.h"
#include "characters/CharacterPictures.h"
#include "characters/Wardrobe.h"
#include "characters/portraits/UICharacterCustomize.h"
#include "platform/text/Format.h"
#include "ui/framework/UIManager.h"
#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(ButtonExpression)

void ButtonExpression::Awake() {
    avatarBtn->OnClick += {this, &ButtonExpression::ClickAvatarBtn};
    setBtn->OnClick += {this, &ButtonExpression::ClickSetBtn};
}

void ButtonExpression::Init(CharExpression& portrait) {
    expression = &portrait;
    ID = portrait.ID();
    ShowPortraitOrLock(imageCharacter, &portrait);
    ShowCircle(imageSelected, portrait.Character());
    SetBtnLabel();
}

void ButtonExpression::SetBtnLabel() {
    CurrencyType currency = expression->CurrencyType();
    bool isForSale = !expression->Bought() && currency != CurrencyType::None;
    bool isWorn = !isForSale && IsWorn(*expression);

    iconNew->object->SetActive(expression->IsNew());
    imageSelected->object->SetActive(isWorn);
    imageBackground->object->SetActive(!isWorn);
    setBtn->GetComponent<Image>()->sprite = isWorn ? selectedBtn : unselectedBtn;
    currencyImage->ShowSprite(isForSale ? G::UI()->GetSpriteCurrency(currency) : nullptr);
    btnLabel->SetText(isForSale ? FormatNumber(expression->Price(), "n0")
                      : isWorn  ? "ButtonExpression_Selected"
                                : "ButtonExpression_Unselected");
}

void ButtonExpression::ClickSetBtn() {
    if (!G::Popup()->Popup<UICharacterCustomize>()->MayAnswer()) return;
    if (expression->Bought()) return Wear(*expression, {this, &ButtonExpression::OnWorn});
    G::Character().BuyExpression(expression->ID());
    SetBtnLabel();
}

void ButtonExpression::OnWorn() {
    auto popup = G::Popup()->Popup<UICharacterCustomize>();
    popup->RefreshSelectedStatus();
    popup->Hide();
    LeaveGallery();
}

void ButtonExpression::ClickAvatarBtn() {
    if (G::UI()->IsBlocked()) return;
    auto show = [](std::shared_ptr<Sprite> picture) {
        G::Popup()->Popup<UICharacterCustomize>()->PreviewExpression(picture);
    };
    expression->Save().IsNew = false;
    iconNew->object->SetActive(false);
    expression->FetchSprite({this, show});
}
