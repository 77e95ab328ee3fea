/*
 * Opens the popup for one character with a button for each portrait, and links those buttons to
 * the large preview. The buttons find this component through the popup they sit in, and call it to
 * preview a picture or to refresh after a new avatar.
 */
#include "characters/portraits/UICharacterCustomize.h"

#include "characters/CharacterManager.h"
#include "characters/CharacterPictures.h"
#include "characters/portraits/ButtonExpression.h"
#include "characters/portraits/PreviewExpression.h"

REGISTER_CLASS(UICharacterCustomize)

void UICharacterCustomize::DescribeMethods(MethodList& list) {
    list.Add("Show", With<Character*>(&UICharacterCustomize::Show));
}

void UICharacterCustomize::Show(Character* character) {
    // Without a character the popup does not open.
    if (!character) return;
    UIPopup::Show();
    containerButtonExpression->ShowAll(
        prefabCharacterExpression, G::Character().GetExpressions(character->ID(), 0),
        [](ButtonExpression& button, CharExpression& portrait) { button.Init(portrait); });
    ShowCircle(imageCircle, character);
    ShowPortrait(imageAvatar, character->Expression());
    textName->SetText(character->Name());
}

void UICharacterCustomize::PreviewExpression(std::shared_ptr<Sprite> sprite) {
    preview->Show(std::move(sprite));
}

void UICharacterCustomize::RefreshSelectedStatus() {
    containerButtonExpression->Refresh();
}
