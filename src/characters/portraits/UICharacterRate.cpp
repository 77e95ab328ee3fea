/*
 * Runs a star dialog: a tap on a star repaints the row and remembers the count, and submitting
 * hands that count to OnRate and closes the popup.
 */
#include "characters/portraits/UICharacterRate.h"

#include "characters/Character.h"
#include "characters/CharacterPictures.h"
#include "story/screens/FetchPicture.h"

REGISTER_CLASS(UICharacterRate)

void UICharacterRate::DescribeMethods(MethodList& list) {
    list.Add("Show", With<Character*>(&UICharacterRate::Show));
}

void UICharacterRate::Awake() {
    Super::Awake();
    buttonSubmit->OnClick += {this, &UICharacterRate::UI_ButtonSubmitPressed};
    // The handler keeps its own copy of star, because the loop variable is gone by the time
    // somebody taps.
    for (size_t star = 0; star < arrayButtonStar.size(); ++star)
        arrayButtonStar[star]->OnClick += {this, [this, star] { UI_ButtonStarPressed(int(star)); }};
}

void UICharacterRate::Show(Character* character) {
    if (!character) return;
    textRatingName->SetText(character->Name());
    ShowCircle(imageRatingAvatarCircle, character);
    ShowPortrait(imageRatingAvatar, character->Expression());
    ShowStars(0);
    UIPopup::Show();
}

// Picture, submit button and stored value change together here, so what is sent matches what is
// lit. With 3, stars 0 to 2 get the full icon; 0 hides the button.
void UICharacterRate::ShowStars(int count) {
    _rateValue = count;
    buttonSubmit->object->SetActive(count > 0);
    for (int star = 0; star < int(arrayButtonStar.size()); ++star)
        arrayButtonStar[size_t(star)]->GetComponent<Image>()->sprite =
            SpriteOfStory(star < count ? "icon_star_rate_max-" : "icon_star_rate_min-");
}

void UICharacterRate::UI_ButtonStarPressed(int star) {
    if (AcceptsInput()) ShowStars(star + 1);
}

void UICharacterRate::UI_ButtonSubmitPressed() {
    if (!AcceptsInput()) return;
    OnRate(_rateValue);
    Hide();
}
