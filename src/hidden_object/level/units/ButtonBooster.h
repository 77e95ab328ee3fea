#pragma once

#include "core/records/BoosterType.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"
#include "ui/widgets/ButtonExtension.h"

class Booster;

// Spends a booster of its kind in the level, which acts at once.
class ButtonBooster : public ButtonExtension {
public:
    CLASS(ButtonBooster, ButtonExtension)
    FIELDS(buttonText, infinityIcon, buttonIcon, type, boosterAmountText)

    void Init();
    void Init(BoosterType newType);
    void UpdateBoosterAmount();
    void UseBooster();
    void ShowTutorial();
    void OnPointerClick(PointerEvent event) override;

    BoosterType type = BoosterType::timeFreeze;
    Ref<Booster> boosterData;
    Ref<Text> buttonText, boosterAmountText;
    Ref<SceneObject> infinityIcon;  // in place of the amount while the kind is unlimited
    Ref<Image> buttonIcon;

protected:
    void OnEnable() override;
    void OnDisable() override;
};
