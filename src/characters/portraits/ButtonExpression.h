/*
 * Fills in the three steps that PortraitButton leaves open, for a popup whose object carries a
 * UICharacterCustomize.
 */
#pragma once

#include "characters/portraits/PortraitButton.h"
#include "platform/ui/Text.h"

// One of somebody's portraits in UICharacterCustomize.
class ButtonExpression : public PortraitButton {
public:
    CLASS(ButtonExpression, PortraitButton)
    FIELDS(btnLabel, selectedBtn, unselectedBtn)

    Ref<Text> btnLabel;
    std::shared_ptr<Sprite> selectedBtn, unselectedBtn;  // looks of `setBtn`

protected:
    // Reads `expression`, which Init sets before it calls this.
    void SetBtnLabel() override;
    void Preview(std::shared_ptr<Sprite> picture) override;
    void OnAvatarSelected() override;
};
