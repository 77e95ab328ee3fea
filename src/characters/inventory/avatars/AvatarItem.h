#pragma once

#include "characters/CharExpression.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"
#include "ui/widgets/ButtonImage.h"

class PanelInventoryAvatar;

// A portrait to look at, and to wear; or the way to the gallery, where there are more.
class AvatarItem : public ButtonImage {
public:
    CLASS(AvatarItem, ButtonImage)
    FIELDS(avatarContainer, changeAvatar, iconNew, imageBackground, imageSelected, imageCharacter, avatarBtn,
           setBtn, textPrice, textButton, currencyImage)

    void Init(PanelInventoryAvatar& panel, CharExpression* expression);  // none: the way to the gallery

    Ref<SceneObject> avatarContainer, changeAvatar;  // its two looks
    Ref<SceneObject> iconNew;
    Ref<Image> imageBackground, imageSelected, imageCharacter, currencyImage;
    Ref<Button> avatarBtn, setBtn;
    Ref<Text> textPrice, textButton;

protected:
    void Awake() override;

private:
    void UpdateNotificationIsNew();
    void SetBtnLabel();
    void ShowLabel(const std::string& key, bool isSelected);
    void ShowPrice();
    void ClickSetBtn();
    void OnWorn();
    void ClickAvatarBtn();

    Ref<PanelInventoryAvatar> panel;
    Ref<CharExpression> expression;
};
