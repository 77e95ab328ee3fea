/*
 * Runs the common part of a portrait button: a tap fetches the picture for a preview, and the set
 * button buys or selects. Subclasses supply the label, the preview and what follows a selection.
 * Both clicks do nothing before Init or while the popup refuses input.
 */
#include "characters/portraits/PortraitButton.h"

#include "characters/AvatarSelection.h"
#include "characters/CharacterManager.h"
#include "characters/CharacterPictures.h"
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
    imageSelected->object->SetActive(IsSelectedAvatar(portrait));
    SetBtnLabel();
}

void PortraitButton::ClickSetBtn() {
    if (!expression || !popup->AcceptsInput()) return;
    // Buying and selecting take separate presses: a successful purchase only renews the label and
    // does not change the avatar.
    if (expression->Bought()) return SelectAvatar(*expression, {this, &PortraitButton::OnAvatarSelected});
    if (G::Character().BuyExpression(ID)) SetBtnLabel();
}

void PortraitButton::ClickAvatarBtn() {
    if (expression && popup->AcceptsInput())
        expression->FetchSprite({this, &PortraitButton::OnPictureFetched});
}

void PortraitButton::OnPictureFetched(std::shared_ptr<Sprite> picture) {
    if (picture && expression) Preview(picture);
}
