#pragma once

#include <map>

#include "hidden_object/screens/CommanderDroneItem.h"
#include "hidden_object/upgrades/TechTab.h"
#include "hidden_object/upgrades/TechUpgradeItem.h"
#include "hidden_object/upgrades/UpgradeCompleted.h"
#include "menus/popups/UIPopup.h"
#include "platform/object/ObjectPool.h"

class AbstractCharacter;
class TechUnit;
struct TechUpgradeTutorial;

ENUM(TechUpgradePanel, EMPTY = -1, COMMANDER, DRONES, WAREHOUSE, CONVEYOR_BELT)

// Here the player improves what works in the levels of the current chapter: commander, drones, warehouse and
// conveyor belt, each on a tab of its own.
//
// Its files: UIPanelTechUpgrade.cpp shows the tabs, UpgradePurchase.cpp chooses and buys,
// FinishedUpgrades.cpp leads to what has finished, TechUpgradeTutorials.cpp has the tutorials.
class UIPanelTechUpgrade : public UIPopup {
public:
    CLASS(UIPanelTechUpgrade, UIPopup)
    FIELDS(tabs, aboutText, topHUDCommanderGO, topHUDNonCommanderGO, commanderDroneNameText, levelValueText,
           levelProgressBarImage, panelMainImage, panelMainBackgroundImage, panelImageLoadingSG,
           techContainer, techUpgradeList, arrowsGO, buttonShadow, confirmationPanelGO,
           confirmationTechIconImage, confirmationTitleText, confirmationDescText, lastStepText,
           confirmationDeliveryTimeText, confirmationUpgradeButton, confirmationDontShowCheckButton,
           confirmationDontShowCheckIconGO, popup_UpgradeCompleted, changeCommanderDroneButton,
           changeCommanderDroneCloseButton, changeCommanderDroneButtonLabelText,
           panelCommanderDroneSelectionGO, panelCommanderDroneSelectionTitleText, commanderDroneItemContainer,
           commanderDroneItemTemplate, droneItemTemplate, closeButton, buyVivuzivButton, cashAmountText,
           vivuzivAmountText)

    // ---- Tabs
    void Show() override;
    void OnClickPanelButton(TechUpgradePanel tab);
    void RefreshUI();  // keeps the open tab, or goes on to the next one that is available
    TechUpgradePanel currentPanel = TechUpgradePanel::EMPTY;
    TechUpgradeItem* FindItem(const std::string& abilityType) const;  // on the open tab; may be null

    // ---- Choosing and buying (UpgradePurchase.cpp)
    void SetSelectedTechUpgrade(int selectedID);  // -1: none; the selected one again: none, too
    int selectedTechUpgradeItemID = -1;
    Ref<Ability> selectedAbility;
    void OnClickConfirmationUpgradeButton();
    void OnClickConfirmationDontShowCheckButton();

    // ---- What has finished (FinishedUpgrades.cpp)
    static void ShowFinished();                      // for the screens from which it may be opened
    void PrepareAbilityCompleted(Ability& ability);  // opens its tab, where it shows up to be collected

    void OnClickClose();
    void OnBackKey() override;  // collects first what has finished
    void OnClickAddVivuziv();

    std::vector<Ref<TechTab>> tabs;  // by TechUpgradePanel
    Ref<Text> aboutText;             // what the open one does in a level
    Ref<SceneObject> topHUDCommanderGO, topHUDNonCommanderGO;
    Ref<Text> commanderDroneNameText, levelValueText;
    Ref<Image> levelProgressBarImage, panelMainImage, panelMainBackgroundImage;
    Ref<SceneObject> panelImageLoadingSG;
    Ref<SceneObject> techContainer;                     // holds the rows; a selected one leaves it
    std::vector<Ref<TechUpgradeItem>> techUpgradeList;  // the rows
    std::vector<Ref<SceneObject>> arrowsGO;             // one a row, from the selected one
    Ref<Button> buttonShadow;                           // behind the selected row, over all else
    Ref<SceneObject> confirmationPanelGO;
    Ref<Image> confirmationTechIconImage;
    Ref<Text> confirmationTitleText, confirmationDescText, confirmationDeliveryTimeText;
    Ref<Text> lastStepText;  // shows where the training would begin anew
    Ref<Button> confirmationUpgradeButton, confirmationDontShowCheckButton;
    Ref<SceneObject> confirmationDontShowCheckIconGO;
    Ref<UpgradeCompleted> popup_UpgradeCompleted;
    // The chapter decides who commands; its list waits for chapters that leave the choice.
    Ref<Button> changeCommanderDroneButton, changeCommanderDroneCloseButton;
    Ref<Text> changeCommanderDroneButtonLabelText, panelCommanderDroneSelectionTitleText;
    Ref<SceneObject> panelCommanderDroneSelectionGO, commanderDroneItemContainer;
    Ref<CommanderDroneItem> commanderDroneItemTemplate, droneItemTemplate;
    Ref<Button> closeButton, buyVivuzivButton;
    Ref<Text> cashAmountText, vivuzivAmountText;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    static constexpr const char* LastStepNote =
        "One more step reaches the next level. There, the training begins again.";

    // Tabs
    bool IsAvailable(TechUpgradePanel tab) const;
    TechUpgradePanel FirstTab() const;
    std::vector<Ability*> Abilities() const;  // that the open tab shows
    void UpdatePanelMainImage();
    void UpdateAbilityPanel();
    void ShowPicture(Image* image, const std::string& name);
    void ShowCharacter(const AbstractCharacter& character, const std::string& name,
                       const std::string& background);
    void ShowUnit(const TechUnit& unit);
    void ShowLevel(int level, float progress);
    void ShowMoney();
    void OnClickChangeCommanderDroneButton();
    void OnCharacterSelected();
    void OnClickChangeCommanderDroneCloseButton();

    // Choosing and buying
    void ShowSelection();
    void PickRowUnderPointer();
    void UpdateAbilityInfoPanel();
    // The one whose next step leads its owner to a new level, where all of them begin anew; or null.
    static const Ability* FindLastStep(const AbstractCharacter* owner);

    // What has finished
    void AbilityUpgradeFinished(Ability& ability);
    Routine WalkTabs();

    // For a new player (TechUpgradeTutorials.cpp)
    void CheckTutorial();  // when it is shown, and when an upgrade is bought
    Routine CheckTutorialSoon();
    Routine GuideUpgrade(const TechUpgradeTutorial* tutorial);
    void AwaitUpgrade(const TechUpgradeTutorial& tutorial);
    void EndTutorialOf(const Ability& ability);  // its upgrade has finished

    ObjectPool<CommanderDroneItem> _poolCommanderItem, _poolDroneItem;
    std::map<std::string, std::shared_ptr<Sprite>> pictureCache;
    int loadingSG = 0;                           // pictures that are still awaited
    std::vector<TechUpgradePanel> techsToCheck;  // tabs where something has finished
    RoutineHandle walk;                          // to them
    RoutineHandle guiding;                       // from one step of a tutorial to the next
};
