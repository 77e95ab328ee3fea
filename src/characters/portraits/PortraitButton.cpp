#include "characters/portraits/PortraitButton.h"

#include "characters/CharacterManager.h"
#include "characters/CharacterPictures.h"
#include "characters/Wardrobe.h"
#include "menus/popups/UIPopup.h"

REGISTER_CLASS(PortraitButton)

void PortraitButton::Awake() {
    popup = object->GetComponentInParents<UIPopup>();
    avatarBtn->OnClick += {this, &PortraitButton::ClickAvatarBtn};
    setBtn->OnClick += {this, &PortraitButton::ClickSetBtn};
}

void PortraitButton::Init(CharExpression& portrait) {
    expression = &portrait;
    ID = portrait.ID();
    ShowPortraitOrLock(imageCharacter, &portrait);
    ShowCircle(imageSelected, portrait.Character());
    iconNew->SetActive(portrait.IsNew());
    imageSelected->object->SetActive(IsWorn(portrait));
    SetBtnLabel();
}

void PortraitButton::ClickSetBtn() {
    if (!expression || !popup->MayAnswer()) return;
    if (expression->Bought()) return Wear(*expression, {this, &PortraitButton::OnWorn});
    if (G::Character().BuyExpression(ID)) SetBtnLabel();
}

void PortraitButton::ClickAvatarBtn() {
    if (expression && popup->MayAnswer()) expression->FetchSprite({this, &PortraitButton::OnPictureFetched});
}

void PortraitButton::OnPictureFetched(std::shared_ptr<Sprite> picture) {
    if (picture && expression) Preview(picture);
}
