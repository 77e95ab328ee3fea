#pragma once

#include "core/records/BoosterType.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

class Booster;

// A booster that the player may take along into the next level. Taking it spends it only when the level
// begins; one without limit always comes along.
class BoosterSlot : public Component {
public:
    CLASS(BoosterSlot, Component)
    FIELDS(type, slotButton, icon, amountText, infinityGO, choiceGO, selectedGO)

    void UpdateUI();
    void SetArmed(bool arm);
    void Press();  // the other way round, if that is possible
    bool IsUnlimited() const { return infinityGO->IsActiveSelf(); }
    bool IsArmed() const { return selectedGO->IsActiveSelf(); }
    void SetUsable(bool isUsable);  // false: it would do nothing in this level. Not armed at first
    void Equip();                   // into the level, if it is armed

    BoosterType type = BoosterType::hintSuperGoggle;
    Ref<Button> slotButton;
    Ref<Image> icon;
    Ref<Text> amountText;  // that remains
    Ref<SceneObject> infinityGO;
    Ref<SceneObject> choiceGO;    // an empty box: the player may take it along
    Ref<SceneObject> selectedGO;  // the mark in it

protected:
    void OnEnable() override;

private:
    ::Booster& Booster() const;
    Routine WatchUnlimited();
    bool isUsable = true;
};
