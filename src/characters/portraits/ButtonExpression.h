#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"
#include "ui/widgets/ButtonImage.h"

class CharExpression;

// A portrait on the page where players choose their face: a tap on it shows it large, its button buys or
// wears it.
class ButtonExpression : public ButtonImage {
public:
    CLASS(ButtonExpression, ButtonImage)
    FIELDS(iconNew, imageBackground, imageSelected, imageCharacter, avatarBtn, setBtn, btnLabel,
           currencyImage, selectedBtn, unselectedBtn)

    void Init(CharExpression& portrait);
    void SetBtnLabel();  // its price, or whether it is worn
    void ClickSetBtn();  // buys it, or wears what has been bought
    void ClickAvatarBtn();

    Ref<Image> iconNew;
    Ref<Image> imageBackground, imageSelected;  // one or the other
    Ref<Image> imageCharacter;
    Ref<Button> avatarBtn, setBtn;
    Ref<Text> btnLabel;
    Ref<Image> currencyImage;
    std::shared_ptr<Sprite> selectedBtn, unselectedBtn;  // looks of `setBtn`

protected:
    void Awake() override;

private:
    void OnWorn();

    Ref<CharExpression> expression;
};
