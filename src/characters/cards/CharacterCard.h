#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

class CharExpression;
class Character;
struct CharacterRate;

// What both cards of a character share: who it is, how many players like it, and the button that makes it the
// player's avatar.
class CharacterCard : public UIPopup {
public:
    CLASS(CharacterCard, UIPopup)
    FIELDS(imageAvatar, loadingSG, textDescription, textName, textButtonSetAvatar, textLikes, textDislikes,
           buttonSetAvatar, buttonClose)

    using UIPopup::Show;
    void Show(Character* character);  // somebody without a portrait has no card
    void ButtonPressedSetAvatar();

    Ref<Image> imageAvatar;
    Ref<SceneObject> loadingSG;  // turns until the portrait is there
    Ref<Text> textDescription, textName, textButtonSetAvatar, textLikes, textDislikes;
    Ref<Button> buttonSetAvatar, buttonClose;

protected:
    void Awake() override;
    virtual void Fill(Character&) {}                           // what only this card has
    virtual void OnRateUpdated(const CharacterRate& summary);  // of the shown character
    virtual void LogRate(const char* outcome) const;

    Ref<Character> _characterData;

private:
    void ShowAvatarButton();
    void OnAvatarSet();
    void FetchRatings();
    void ShowRates(CharacterRate summary);
    void OnRate(Character& rated, double rate, bool success);
};
