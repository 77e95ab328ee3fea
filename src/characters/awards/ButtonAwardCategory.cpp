/*
 * Draws one award category as a button and raises OnAwardCategorySelected on a press; its frame
 * stays as it is until somebody calls SetActive.
 */
#include "characters/awards/ButtonAwardCategory.h"

#include "backend/AssetBundleManager.h"

REGISTER_CLASS(ButtonAwardCategory)

void ButtonAwardCategory::Init(::Vote& vote, std::shared_ptr<Sprite> sprite) {
    Vote = &vote;
    imageCharacter->sprite = sprite ? sprite : G::AssetBundle()->GetSprite("ThumbCharacter_anonymous");
    textCategory->SetText(vote.Name());
    SetActive(false);
}

void ButtonAwardCategory::SetActive(bool isActive) {
    _isActive = isActive;
    imageButton->sprite =
        G::AssetBundle()->GetSprite(isActive ? "buttonFrame-selected" : "buttonFrame-normal");
}

void ButtonAwardCategory::UI_ButtonPressed() {
    // The chosen category stays silent, so pressing it again selects nothing anew.
    if (!_isActive) OnAwardCategorySelected(*this);
}
