#pragma once

#include "characters/CharExpression.h"
#include "platform/ui/Button.h"
#include "ui/widgets/ButtonImage.h"

class UIPopup;

// A portrait in a popup where players choose their avatar: a tap on it shows it large, its button buys it or
// makes it the avatar.
class PortraitButton : public ButtonImage {
public:
    CLASS(PortraitButton, ButtonImage)
    FIELDS(iconNew, imageBackground, imageSelected, imageCharacter, avatarBtn, setBtn, currencyImage)

    void Init(CharExpression& portrait);

    Ref<SceneObject> iconNew;
    Ref<Image> imageBackground;
    Ref<Image> imageSelected;  // around the player's avatar
    Ref<Image> imageCharacter;
    Ref<Button> avatarBtn, setBtn;
    Ref<Image> currencyImage;  // of its price, on `setBtn`

protected:
    void Awake() override;
    virtual void ClickSetBtn();

    virtual void SetBtnLabel() = 0;  // what `setBtn` would do
    virtual void Preview(std::shared_ptr<Sprite> picture) = 0;
    virtual void OnAvatarSelected() = 0;

    Ref<CharExpression> expression;
    Ref<UIPopup> popup;

private:
    void ClickAvatarBtn();
    void OnPictureFetched(std::shared_ptr<Sprite> picture);
};
