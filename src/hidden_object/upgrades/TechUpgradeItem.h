#pragma once

#include "hidden_object/meta/Ability.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"
#include "ui/framework/UILayout.h"

class UIPanelTechUpgrade;

// An ability on the tech-upgrade screen: to be bought, being upgraded, to be collected, or at its maximum.
class TechUpgradeItem : public UILayout {
public:
    CLASS(TechUpgradeItem, UILayout)
    FIELDS(availableGO, inProgressGO, upgradeCompleteGO, maxedGO, thisPanelButton, adsSpeedUpButton,
           vivuzivSpeedUpButton, collectUpgradeButton, resetButton, thisPanelFrame, techIcon, recommendedTag,
           progressBarAbility, progressBarAbilityUpgrading, listAbilityLevelIndicator, normalPanel,
           selectedPanel, techNameText, techCurrentChangeText, techNextChangeText, deliveredInText,
           cashPriceText, vivuzivPriceText, freeGO, techInProgressTimerText, vivuzivSpeedUpPriceText)

    void init(UIPanelTechUpgrade* screen, int id);  // once: its place in the screen's list
    int GetID() const { return _id; }
    void Init(Ability* ability, bool isMaxed);  // shows this one from now on
    void SetSelected(bool isSelected);
    bool IsUpgradeAvailable() const;
    bool Contains(Vector2 screenPoint) const;  // false while it is hidden

    void OnClickThisTech();
    void OnClickAdsSpeedUpButton();
    void OnClickVivuzivSpeedUpButton();
    void OnClickCollectUpgradeButton();
    void ResetAbility();  // for developers

    // "4 places", for the present and for the next level
    static std::string CurrentValueText(const Ability& ability);
    static std::string NextValueText(const Ability& ability);
    static void ShowUpgradeTime(Text* text, const std::string& entry, const Ability& ability);
    // One mark for each level but the last; `set` of them shine.
    static void ShowMarks(const std::vector<Ref<Image>>& marks, const Ability& ability, int set);

    Ref<Ability> ability;

    Ref<SceneObject> availableGO, inProgressGO, upgradeCompleteGO, maxedGO;
    Ref<Button> thisPanelButton, adsSpeedUpButton, vivuzivSpeedUpButton, collectUpgradeButton, resetButton;
    Ref<Image> thisPanelFrame, techIcon, recommendedTag, progressBarAbility, progressBarAbilityUpgrading;
    std::vector<Ref<Image>> listAbilityLevelIndicator;
    std::shared_ptr<Sprite> normalPanel, selectedPanel;
    Ref<Text> techNameText, techCurrentChangeText, techNextChangeText, deliveredInText;
    Ref<Text> cashPriceText, vivuzivPriceText;  // with their icons
    Ref<SceneObject> freeGO;                    // in place of both
    Ref<Text> techInProgressTimerText, vivuzivSpeedUpPriceText;

protected:
    void Awake() override;
    void OnEnable() override;
    void Update() override;  // the bar of a running upgrade
    void OnDisable() override;

private:
    bool IsMaxed() const { return _isMaxed || ability->isLevelMax; }
    void UpdateAbilityUI();
    void UpdateAbilityUIProgress();
    void ShowAvailable();
    void ShowInProgress();
    void OnReport(Ability& reported);

    int _id = -1;
    Ref<UIPanelTechUpgrade> _panelTechUpgrade;
    bool _isMaxed = false;
};
