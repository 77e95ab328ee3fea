/*
 * Runs the screen on which the abilities of commanders, drones, warehouse and conveyor belt are
 * upgraded. Everything hangs on `currentPanel`: OnClickPanelButton sets it, then works out texts,
 * pictures, level and rows from it. Opening the screen, choosing another character and collecting
 * an upgrade all arrive there through RefreshUI, which settles the tab first. The rows get their
 * ids once in Awake, but their abilities with each change of tab. While enabled, the screen also
 * listens for finished upgrades and for changes of currency.
 */
#include "hidden_object/upgrades/UIPanelTechUpgrade.h"

#include <functional>

#include "characters/CharacterManager.h"
#include "economy/player/CurrencyBalance.h"
#include "economy/player/CurrencyEngine.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "hidden_object/meta/DroneManager.h"
#include "hidden_object/meta/WarehouseManager.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "platform/ui/UiTween.h"
#include "story/screens/FetchPicture.h"

REGISTER_CLASS(UIPanelTechUpgrade)

using enum TechUpgradePanel;

void UIPanelTechUpgrade::Awake() {
    Super::Awake();
    // The position in the list becomes the row's id, which it hands back when it is pressed.
    for (size_t i = 0; i < techUpgradeList.size(); ++i) techUpgradeList[i]->init(this, int(i));
    for (size_t i = 0; i < tabs.size(); ++i)
        tabs[i]->button->OnClick += {this, [this, i] {
                                         // The index is cast to the enum, so `tabs` must be in the
                                         // order of TechUpgradePanel. Pressing the open tab does
                                         // nothing; RefreshUI calls OnClickPanelButton directly
                                         // and can therefore redraw it.
                                         auto tab = TechUpgradePanel(i);
                                         if (tab != currentPanel) OnClickPanelButton(tab);
                                     }};
    closeButton->OnClick += {this, &UIPanelTechUpgrade::OnClickClose};
    buyVivuzivButton->OnClick += {this, &UIPanelTechUpgrade::OnClickAddVivuziv};
    buttonShadow->OnClick += {this, &UIPanelTechUpgrade::PickRowUnderPointer};
    confirmationUpgradeButton->OnClick += {this, &UIPanelTechUpgrade::OnClickConfirmationUpgradeButton};
    confirmationDontShowCheckButton->OnClick +=
        {this, &UIPanelTechUpgrade::OnClickConfirmationDontShowCheckButton};
    changeCommanderDroneButton->OnClick += {this, &UIPanelTechUpgrade::OnClickChangeCommanderDroneButton};
    changeCommanderDroneCloseButton->OnClick +=
        {this, &UIPanelTechUpgrade::OnClickChangeCommanderDroneCloseButton};
    _poolCommanderItem.Init("ButtonCommanderItem", commanderDroneItemTemplate, commanderDroneItemContainer);
    _poolDroneItem.Init("ButtonDroneItem", droneItemTemplate, commanderDroneItemContainer);
}

void UIPanelTechUpgrade::OnEnable() {
    G::AbilityManager().eventUpgradeFinished += {this, &UIPanelTechUpgrade::AbilityUpgradeFinished};
    G::Currency().OnCurrencyChanged += {this, &UIPanelTechUpgrade::ShowMoney};
}

void UIPanelTechUpgrade::OnDisable() {
    G::AbilityManager().eventUpgradeFinished -= {this, &UIPanelTechUpgrade::AbilityUpgradeFinished};
    G::Currency().OnCurrencyChanged -= {this, &UIPanelTechUpgrade::ShowMoney};
    techsToCheck.clear();  // it is reported anew
    // The next report can start a fresh walk, as PrepareAbilityCompleted does whenever none is
    // under way.
    walk.Stop();
}

void UIPanelTechUpgrade::Show() {
    Super::Show();
    // Changes of currency are heard only while the screen is enabled, so the amounts are read
    // afresh on opening.
    ShowMoney();
    RefreshUI();
    StartRoutine(CheckTutorialSoon());
}

void UIPanelTechUpgrade::ShowMoney() {
    ShowBalances(cashAmountText, vivuzivAmountText);
}

// ---- Tabs

bool UIPanelTechUpgrade::IsAvailable(TechUpgradePanel tab) const {
    return tabs[size_t(tab)]->IsAvailable();
}

TechUpgradePanel UIPanelTechUpgrade::FirstTab() const {
    // The commander comes before the drones. If neither is available, the conveyor belt is taken
    // without a test.
    for (TechUpgradePanel tab : {COMMANDER, DRONES})
        if (IsAvailable(tab)) return tab;
    return CONVEYOR_BELT;
}

void UIPanelTechUpgrade::RefreshUI() {
    // EMPTY is replaced first, because it has no entry in `tabs`. An open tab stays as long as it
    // is available; otherwise the next higher values are tried. CONVEYOR_BELT is accepted
    // untested, which gives the search its end.
    TechUpgradePanel tab = currentPanel == EMPTY ? FirstTab() : currentPanel;
    while (tab != CONVEYOR_BELT && !IsAvailable(tab)) tab = TechUpgradePanel(int(tab) + 1);
    OnClickPanelButton(tab);
}

// Null for commanders and drones, which SelectedCharacter covers; callers tell the two sorts of
// tab apart by this.
static const TechUnit* UnitOf(TechUpgradePanel tab) {
    if (tab == WAREHOUSE) return &G::WarehouseManager();
    if (tab == CONVEYOR_BELT) return &G::ConveyorBeltManager();
    return nullptr;
}

static AbstractCharacter* SelectedCharacter(TechUpgradePanel tab) {
    if (tab == COMMANDER) return G::CommanderManager().GetSelectedCommander();
    if (tab == DRONES) return G::DroneManager().GetSelectedDrone();
    return nullptr;
}

// Indexed by TechUpgradePanel, so the order of the texts must follow the enum.
static const char* const about[] = {"Leads the search, and helps when time is short.",
                                    "Paper birds carry off your finds. They help where colours count.",
                                    "For this chapter only: helps with coins and colours.",
                                    "For this chapter only: helps with coins, and with colours in a row."};

void UIPanelTechUpgrade::OnClickPanelButton(TechUpgradePanel tab) {
    currentPanel = tab;
    // A note on the last step of the selected character takes the place of the general text.
    aboutText->SetText(FindLastStep(SelectedCharacter(tab)) ? LastStepNote : about[size_t(tab)]);
    const TechUnit* unit = UnitOf(tab);
    topHUDCommanderGO->SetActive(!unit);
    topHUDNonCommanderGO->SetActive(unit);
    changeCommanderDroneButtonLabelText->SetText(tab == DRONES ? "Change\nDrone" : "Change\nCommander");
    for (size_t i = 0; i < tabs.size(); ++i) tabs[i]->Show(TechUpgradePanel(i) == tab);
    // No row has the id -1. The rows are about to show other abilities, so a choice made on the
    // former tab must not stay.
    SetSelectedTechUpgrade(-1);
    UpdatePanelMainImage();
    UpdateAbilityPanel();
}

// ---- What is upgraded

// Immediately when it is cached.
void UIPanelTechUpgrade::ShowPicture(Image* image, const std::string& name) {
    if (image->sprite && image->sprite->name == name) return;
    const char* log = image == panelMainImage ? "LOADING MAIN : " : "LOADING BACK : ";
    Action arrived(this, [this, log, name] {
        // This log call also lowers the count, so it cannot be removed as mere logging.
        CDebug::Log(log, name, " : ", --loadingSG);
        panelImageLoadingSG->SetActive(loadingSG > 0);
    });
    // Picture and background may load together: the count then goes 1, 2, 1, 0, and the loading
    // sign stays until the second has arrived. An empty name is not counted.
    if (!name.empty()) panelImageLoadingSG->SetActive(++loadingSG > 0);
    // A picture enters the cache when it is replaced, not when it arrives.
    if (image->sprite) pictureCache[image->sprite->name] = image->sprite;
    auto known = pictureCache.find(name);
    bool isKnown = known != pictureCache.end();
    // For a cached picture the name passed is empty, and the steps below set the sprite, its alpha
    // and the count by hand.
    FetchPicture(image, isKnown ? "" : name, nullptr, "", 0.5_s, arrived);
    if (!isKnown) return;
    image->sprite = known->second;
    image->SetAlpha(1);
    arrived();
}

void UIPanelTechUpgrade::UpdatePanelMainImage() {
    if (const TechUnit* unit = UnitOf(currentPanel)) return ShowUnit(*unit);
    if (currentPanel == DRONES) {
        const DroneData* drone = G::DroneManager().GetSelectedDrone();
        if (drone) ShowCharacter(*drone, drone->Name(), drone->BackgroundImageName());
        return;
    }
    const CommanderData* commander = G::CommanderManager().GetSelectedCommander();
    if (!commander) return;
    // Name and background belong to the Character with the commander's id; both stay empty if
    // there is none.
    const Character* character = G::Character().GetCharacter(commander->ID());
    ShowCharacter(*commander, character ? character->Name() : "",
                  character ? character->GetBackgroundFileName() : "");
}

void UIPanelTechUpgrade::ShowCharacter(const AbstractCharacter& character, const std::string& name,
                                       const std::string& background) {
    commanderDroneNameText->SetText(name);
    ShowPicture(panelMainBackgroundImage, background);
    ShowPicture(panelMainImage, character.ImageName());
    // The bar is full once the abilities are maxed. Before that it counts only those Abilities()
    // returns, hence no passive ones.
    ShowLevel(character.level(), character.AbilitiesMaxed() ? 1 : Ability::ProgressOf(Abilities()));
}

void UIPanelTechUpgrade::ShowUnit(const TechUnit& unit) {
    // A unit has a single picture, which goes into the background, so the main image is asked for
    // with an empty name.
    ShowPicture(panelMainImage, "");
    ShowPicture(panelMainBackgroundImage, unit.sprite());
    ShowLevel(unit.Level(), unit.GetProgress());
}

void UIPanelTechUpgrade::ShowLevel(int level, float progress) {
    levelValueText->SetText(ToString(level));
    // Changing tabs within 0.4 seconds would otherwise leave two animations moving the same bar.
    Tween::KillAll(levelProgressBarImage);
    FillTo(levelProgressBarImage, progress, 0.4_s);
}

// ---- Its upgrades

std::vector<Ability*> UIPanelTechUpgrade::Abilities() const {
    std::vector<Ability*> all;
    if (const TechUnit* unit = UnitOf(currentPanel)) all = unit->GetAllAbility();
    if (const AbstractCharacter* character = SelectedCharacter(currentPanel))
        for (const auto& [type, ability] : character->abilities) all.push_back(ability);
    // Passive abilities go before the list is cut, or they would use up rows. With 5 abilities,
    // one of them passive, and 3 rows, 4 remain and the first 3 are shown.
    std::erase_if(all, std::mem_fn(&Ability::isPassive));
    if (all.size() > techUpgradeList.size()) all.resize(techUpgradeList.size());
    return all;
}

void UIPanelTechUpgrade::UpdateAbilityPanel() {
    const AbstractCharacter* character = SelectedCharacter(currentPanel);
    // Stays false for warehouse and conveyor belt, where each row goes by its ability's own
    // maximum.
    bool isMaxed = character && character->AbilitiesMaxed();
    std::vector<Ability*> abilities = Abilities();
    for (size_t i = 0; i < techUpgradeList.size(); ++i) {
        if (i < abilities.size())
            techUpgradeList[i]->Init(abilities[i], isMaxed);
        else
            techUpgradeList[i]->object->SetActive(false);
    }
}

TechUpgradeItem* UIPanelTechUpgrade::FindItem(const std::string& abilityType) const {
    // A hidden row keeps the ability it showed last, so without the test for active rows one from
    // a former tab could be found.
    for (TechUpgradeItem* item : techUpgradeList)
        if (item->object->IsActiveSelf() && item->ability && item->ability->abilityType() == abilityType)
            return item;
    return nullptr;
}

// ---- Who commands, and which drones fly

void UIPanelTechUpgrade::OnClickChangeCommanderDroneButton() {
    // Both pools fill the same container, so both are emptied, whichever kind is listed next.
    _poolCommanderItem.KillAll();
    _poolDroneItem.KillAll();
    bool isDrones = currentPanel == DRONES;
    panelCommanderDroneSelectionTitleText->SetText(isDrones ? "SELECT YOUR DRONE" : "SELECT YOUR COMMANDER");
    auto add = [this](ObjectPool<CommanderDroneItem>& pool, auto init, auto* character) {
        CommanderDroneItem* item = pool.GetNewObject();
        item->object->SetActive(true);
        (item->*init)(character);
        // An item from the pool may still carry the handler from its last use; removing it first
        // keeps one press from being reported twice.
        item->OnSelected -= {this, &UIPanelTechUpgrade::OnCharacterSelected};
        item->OnSelected += {this, &UIPanelTechUpgrade::OnCharacterSelected};
    };
    if (isDrones)
        for (const auto& drone : G::DroneManager().GetAllDrone())
            add(_poolDroneItem, &CommanderDroneItem::InitDrone, drone.get());
    else
        for (const auto& commander : G::CommanderManager().GetAllCommander())
            add(_poolCommanderItem, &CommanderDroneItem::InitCommander, commander.get());
    panelCommanderDroneSelectionGO->SetActive(true);
}

void UIPanelTechUpgrade::OnCharacterSelected() {
    OnClickChangeCommanderDroneCloseButton();
    // Pictures, level and rows are read again from the character that is selected now.
    RefreshUI();
}

void UIPanelTechUpgrade::OnClickChangeCommanderDroneCloseButton() {
    panelCommanderDroneSelectionGO->SetActive(false);
}

// ---- Closing

void UIPanelTechUpgrade::OnClickAddVivuziv() {
    if (UIStatus* status = G::StatusBar()) status->ShowVivuzivShop(object->Parent());
}

void UIPanelTechUpgrade::OnClickClose() {
    // While a tutorial guides the player the screen stays open, also for the back key, which ends
    // up here.
    if (!AcceptsInput() || guiding) return;
    // The menu and the status bar are brought up to date before this screen uncovers them.
    if (UIMenu* menu = G::UI()->menu) menu->RefreshActivePanel();
    if (UIStatus* status = G::StatusBar()) status->UpdateUI();
    Hide();
}

void UIPanelTechUpgrade::OnBackKey() {
    // With the popup open the key collects the upgrade, and only a later press closes the screen.
    popup_UpgradeCompleted->IsShowing() ? popup_UpgradeCompleted->ConfirmTechUpgradeCollect()
                                        : OnClickClose();
}
