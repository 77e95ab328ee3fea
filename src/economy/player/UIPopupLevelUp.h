#pragma once

#include "economy/player/LevelRewards.h"
#include "menus/popups/UIPopup.h"
#include "platform/ui/Button.h"

// Celebrates a new level with what it has brought.
class UIPopupLevelUp : public UIPopup {
public:
    CLASS(UIPopupLevelUp, UIPopup)
    FIELDS(lightBurst, topLevelUpText, charCircle, charImage, lvText, levelText, levelRT, confirmButton,
           confrimText, rewards)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(int level);
    void Hide() override { HideAfterCheckingBlock(); }

    Ref<SceneObject> lightBurst;
    Ref<Text> topLevelUpText;
    Ref<Image> charCircle, charImage;  // who plays, in the colour of the character's team
    Ref<Text> lvText, levelText;
    Ref<SceneObject> levelRT;
    Ref<Button> confirmButton;
    Ref<Text> confrimText;
    Ref<LevelRewards> rewards;

protected:
    void Awake() override;

private:
    void ShowAvatar();
};
