#pragma once

#include "core/records/BoosterType.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"
#include "ui/widgets/ButtonExtension.h"

class Booster;
class ConveyorBeltItem;

// Spends a booster of its kind in the level, which acts immediately.
class ButtonBooster : public ButtonExtension {
public:
    CLASS(ButtonBooster, ButtonExtension)
    FIELDS(buttonText, infinityIcon, buttonIcon, type, boosterAmountText)
    METHODS(ShowTutorial)

    void UseBooster();
    void ShowTutorial();  // what it is good for; for a control beside it

    BoosterType type = BoosterType::timeFreeze;
    Ref<Booster> boosterData;
    Ref<Text> buttonText, boosterAmountText;
    Ref<SceneObject> infinityIcon;  // in place of the amount while the kind is unlimited
    Ref<Image> buttonIcon;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Init();
    void UpdateBoosterAmount();
    void OnClicked();
    Action FindEffect();
    bool Spend();
    float FreezeSeconds() const;
    void FreezeTime(float seconds);
    Routine TimeFreeze();
    static std::vector<Ref<ConveyorBeltItem>> ItemsToFind();
    void ProcessBeltItems();
    void Process(ConveyorBeltItem& item);

    float frozenSecondsLeft = 0, frozenSeconds = 0;
    RoutineHandle freeze;
};
