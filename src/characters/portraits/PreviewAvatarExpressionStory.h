#pragma once

#include "characters/portraits/PreviewAvatarExpression.h"
#include "platform/ui/Text.h"

class CharExpression;

// A portrait that the story shows, seen large. The player buys it here, or makes it the avatar.
class PreviewAvatarExpressionStory : public PreviewAvatarExpression {
public:
    CLASS(PreviewAvatarExpressionStory, PreviewAvatarExpression)
    FIELDS(imageBackground, iconPrice, textPrice, textCharacterBuy, buttonCharacterBuy, buttonCharacterSet)

    void Show(std::shared_ptr<Sprite> expressionSprite, int characterID);
    void ButtonCharacterBuyPressed();  // asks first
    void ButtonCharacterSetPressed();

    Ref<Image> imageBackground;  // golden for what costs Vivuziv
    Ref<Image> iconPrice;
    Ref<Text> textPrice, textCharacterBuy;
    Ref<Button> buttonCharacterBuy, buttonCharacterSet;
    int characterID = 0;

protected:
    void Awake() override;

private:
    void BuyExpression(Ref<CharExpression> wanted);
    void OnAvatarSelected();

    Ref<CharExpression> expression;  // null for a picture that is nobody's portrait
};
