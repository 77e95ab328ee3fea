#pragma once

#include <deque>

#include "hidden_object/meta/Ability.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// Lies over the tech-upgrade screen and tells of finished upgrades one by one; the player collects each.
class UpgradeCompleted : public Component {
public:
    CLASS(UpgradeCompleted, Component)
    FIELDS(content, commanderCollectTechUpgradesImage, techIcon, progressBarAbility,
           listAbilityLevelIndicator, techNameText, aboutText, techDescText, collectTechUpgrades)

    void ShowTechUpgradeReady(Ability& ability);  // when its turn has come; once for each upgrade
    void ConfirmTechUpgradeCollect();
    bool IsShowing() const { return content->IsActiveSelf(); }

    Ref<SceneObject> content;  // below this object, which stays active
    Ref<Image> commanderCollectTechUpgradesImage, techIcon, progressBarAbility;
    std::vector<Ref<Image>> listAbilityLevelIndicator;
    Ref<Text> techNameText, aboutText, techDescText;
    Ref<Button> collectTechUpgrades;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Routine ShowOneByOne();
    void Show(const Ability& ability);

    std::deque<Ref<Ability>> techItems;  // the oldest first
};
