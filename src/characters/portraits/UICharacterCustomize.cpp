#include "characters/portraits/UICharacterCustomize.h"

#include "characters/CharacterManager.h"
#include "characters/CharacterPictures.h"
#include "characters/portraits/ButtonExpression.h"
#include "characters/portraits/PreviewExpression.h"

REGISTER_CLASS(UICharacterCustomize)

void UICharacterCustomize::DescribeMethods(MethodList& list) {
    list.Add("Show", With<Character*>(&UICharacterCustomize::Show));
}

void UICharacterCustomize::Awake() {
    Super::Awake();
    containerButtonExpression->SetUp<ButtonExpression>(
        prefabCharacterExpression,
        [this](ButtonExpression& button, int place) { button.Init(*portraits[size_t(place)]); });
}

void UICharacterCustomize::Show(Character* character) {
    if (!character) return;
    UIPopup::Show();
    portraits = G::Character().GetExpressions(character->ID(), 0);
    containerButtonExpression->Show(int(portraits.size()));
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
