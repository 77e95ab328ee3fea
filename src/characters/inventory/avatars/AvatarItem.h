#pragma once

#include "characters/portraits/PortraitButton.h"
#include "platform/ui/Text.h"

class PanelInventoryAvatar;

// A portrait that was the player's avatar once; or the way to the gallery, where there are more.
class AvatarItem : public PortraitButton {
public:
    CLASS(AvatarItem, PortraitButton)
    FIELDS(avatarContainer, changeAvatar, textPrice, textButton)

    void Init(PanelInventoryAvatar& panel, CharExpression* portrait);  // null: the way to the gallery

    Ref<SceneObject> avatarContainer, changeAvatar;  // its two looks
    Ref<Text> textPrice, textButton;

protected:
    void SetBtnLabel() override;
    void ClickSetBtn() override;
    void Preview(std::shared_ptr<Sprite> picture) override;
    void OnAvatarSelected() override;

private:
    void ShowLabel(const std::string& key, bool isSelected);
    void ShowPrice();
    void ClearNew();  // the player knows it now

    Ref<PanelInventoryAvatar> panel;
};
