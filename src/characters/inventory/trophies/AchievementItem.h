#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// An achievement of the older inventory: how far it is, and whether its reward was taken.
class AchievementItem : public Component {
public:
    CLASS(AchievementItem, Component)
    FIELDS(highlightBg, check, uncheck, titleText, descText, claimFiller, claimButton, claimButtonDesc)

    void init(bool isClaimed, const std::string& title, const std::string& desc, int claimNumerator,
              int claimDenominator);

    Ref<SceneObject> highlightBg, check, uncheck;
    Ref<Text> titleText, descText;
    Ref<Image> claimFiller;  // of the button: how much is done
    Ref<Button> claimButton;
    Ref<Text> claimButtonDesc;
};
