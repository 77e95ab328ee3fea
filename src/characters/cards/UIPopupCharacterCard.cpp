#include "characters/cards/UIPopupCharacterCard.h"

#include "characters/Character.h"

REGISTER_CLASS(UIPopupCharacterCard)

void UIPopupCharacterCard::DescribeMethods(MethodList& list) {
    list.Add("Show", With<Character*>(&UIPopupCharacterCard::Show));
}

void UIPopupCharacterCard::Show(Character*) {
    UIPopup::Show();
}
