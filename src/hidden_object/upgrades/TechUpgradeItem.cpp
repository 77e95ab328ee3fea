/*
 * Shows one ability as a row and turns the player's presses into actions on it. The screen gives
 * the row its place once through init, and an ability through Init as often as tabs change. After
 * that the reports of AbilityManager redraw the state of the upgrade, while Update moves the bar
 * between two reports. Speeding up and collecting act on the ability from here, but choosing a row
 * is left to the screen, which gets the id. Collecting and resetting refresh the whole screen,
 * which comes back to Init and so redraws the marks as well.
 */
#include "hidden_object/upgrades/TechUpgradeItem.h"

#include <algorithm>

#include "backend/AssetBundleManager.h"
#include "core/config/IGameConfig.h"
#include "core/util/Extensions.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/upgrades/UIPanelTechUpgrade.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/text/ParseNumber.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(TechUpgradeItem)

void TechUpgradeItem::init(UIPanelTechUpgrade* screen, int id) {
    _panelTechUpgrade = screen;
    _id = id;
}

void TechUpgradeItem::Awake() {
    thisPanelButton->OnClick += {this, &TechUpgradeItem::OnClickThisTech};
    adsSpeedUpButton->OnClick += {this, &TechUpgradeItem::OnClickAdsSpeedUpButton};
    vivuzivSpeedUpButton->OnClick += {this, &TechUpgradeItem::OnClickVivuzivSpeedUpButton};
    collectUpgradeButton->OnClick += {this, &TechUpgradeItem::OnClickCollectUpgradeButton};
    resetButton->OnClick += {this, &TechUpgradeItem::ResetAbility};
}

void TechUpgradeItem::OnEnable() {
    // Both must hold: the debug console is in use and the environment is not Production.
    resetButton->object->SetActive(G::GameConfig().IsUsingDebugConsole() &&
                                   G::GameConfig().GetEnvirontment() != "Production");
    G::AbilityManager().eventUpgradeStarted += {this, &TechUpgradeItem::OnReport};
    G::AbilityManager().eventUpgradeFinished += {this, &TechUpgradeItem::OnReport};
}

void TechUpgradeItem::OnDisable() {
    G::AbilityManager().eventUpgradeStarted -= {this, &TechUpgradeItem::OnReport};
    G::AbilityManager().eventUpgradeFinished -= {this, &TechUpgradeItem::OnReport};
}

// Twice a second, for as long as an upgrade runs or waits to be collected.
void TechUpgradeItem::OnReport(Ability& reported) {
    // Each enabled row hears the reports of all abilities, so the address decides whether this one
    // is meant.
    if (&reported == ability) UpdateAbilityUIProgress();
}

// ---- What it shows

void TechUpgradeItem::Init(Ability* newAbility, bool isMaxed) {
    // The row may have been hidden because another tab had fewer abilities. `ability` and
    // `_isMaxed` have to be set before the two updates, which read both.
    object->SetActive(true);
    ability = newAbility;
    _isMaxed = isMaxed;
    UpdateAbilityUI();
    UpdateAbilityUIProgress();
}

void TechUpgradeItem::UpdateAbilityUI() {
    if (!ability) return CDebug::LogError("Ability NULL ");
    techNameText->SetText(ability->name());
    techIcon->ShowSprite(G::AssetBundle()->GetSprite(ability->iconName()));
    // Level 1 has no mark set. At level 3 of 5, four marks are used and two of them are set. A
    // maxed row asks for all marks, and ShowMarks still empties those beyond the ability's
    // maximum.
    ShowMarks(listAbilityLevelIndicator, *ability,
              IsMaxed() ? int(listAbilityLevelIndicator.size()) : ability->level() - 1);
    progressBarAbility->fillAmount = IsMaxed() ? 1 : ability->GetAbilityProgressPercentage();
}

void TechUpgradeItem::ShowMarks(const std::vector<Ref<Image>>& marks, const Ability& ability, int set) {
    for (int i = 0; i < int(marks.size()); ++i) {
        bool isUsed = i < ability.GetAbilityLevelMaximum() - 1;
        const char* look = i < set ? "icon_indicator_set" : "icon_indicator_null";
        marks[size_t(i)]->ShowSprite(isUsed ? G::AssetBundle()->GetSprite(look) : nullptr);
    }
}

void TechUpgradeItem::UpdateAbilityUIProgress() {
    if (!ability) return;
    // Being maxed overrides the timer, so neither the running nor the finished part can show
    // beside `maxedGO`.
    TimerState state = IsMaxed() ? TimerState::None : ability->timerUpgrading.State();
    bool isAvailable = IsUpgradeAvailable();
    maxedGO->SetActive(IsMaxed());
    availableGO->SetActive(isAvailable);
    inProgressGO->SetActive(state == TimerState::Started);
    upgradeCompleteGO->SetActive(state == TimerState::Finished);
    recommendedTag->object->SetActive(isAvailable && ability->isRecommended());
    thisPanelButton->interactable = isAvailable || state == TimerState::Finished;

    if (isAvailable) ShowAvailable();
    if (state == TimerState::Started) ShowInProgress();
    // Repeated with each report until the upgrade is collected, so the popup is asked again and
    // again for the same ability.
    if (state == TimerState::Finished)
        _panelTechUpgrade->popup_UpgradeCompleted->ShowTechUpgradeReady(*ability);
}

static void ShowPrice(Text* text, const Ability& ability, CurrencyType currency) {
    // A currency that is missing from the price list hides its text, and a free ability hides
    // both.
    auto price = std::ranges::find(ability.listPrices, currency, &Price::CurrencyType);
    bool isAsked = !ability.isFree && price != ability.listPrices.end();
    text->object->SetActive(isAsked);
    if (isAsked) text->SetText(FormatNumber(price->Value, "n0"));
}

void TechUpgradeItem::ShowUpgradeTime(Text* text, const std::string& entry, const Ability& ability) {
    std::string time = TimeSpanExtensions::ToHHMMSSFormat(TimeSpan::FromSeconds(ability.upgradeTime()));
    G::TableLocalization()->SetStringFormat(text, {"String-Upgrades", entry, {time}});
}

void TechUpgradeItem::ShowAvailable() {
    techCurrentChangeText->SetText(CurrentValueText(*ability));
    techNextChangeText->SetText(NextValueText(*ability));
    ShowUpgradeTime(deliveredInText, "Ability_Deliver_In", *ability);
    ShowPrice(cashPriceText, *ability, CurrencyType::Money);
    ShowPrice(vivuzivPriceText, *ability, CurrencyType::Vivuziv);
    freeGO->SetActive(ability->isFree);
}

void TechUpgradeItem::ShowInProgress() {
    double vivuziv = G::Player().VivUziv();
    // With no Vivuziv and one advertisement left, only the advertisement button shows; with 3
    // Vivuziv, only the other one.
    adsSpeedUpButton->object->SetActive(G::Player().Advertisement() >= 1 && vivuziv < 1);
    vivuzivSpeedUpButton->object->SetActive(vivuziv > 0);
    techInProgressTimerText->SetText(
        TimeSpanExtensions::ToHHMMSSFormat(ability->timerUpgrading.TimeRemaining()));
    vivuzivSpeedUpPriceText->SetText(FormatNumber(ability->GetUpdatePrice().Value, "n0"));
}

void TechUpgradeItem::Update() {
    // The fill follows the timer each frame, as 4 of 10 seconds give 0.4; the texts change only
    // with the reports. A total of zero leaves the bar alone rather than dividing by it.
    if (!ability || !inProgressGO->IsActiveSelf()) return;
    const Timer& timer = ability->timerUpgrading;
    double total = timer.TimeTotal().TotalSeconds();
    if (total > 0)
        progressBarAbilityUpgrading->fillAmount = float(timer.TimeElapsed().TotalSeconds() / total);
}

void TechUpgradeItem::SetSelected(bool isSelected) {
    thisPanelFrame->sprite = isSelected ? selectedPanel : normalPanel;
}

bool TechUpgradeItem::IsUpgradeAvailable() const {
    // A finished upgrade that still waits to be collected has a timer state too, so the next level
    // cannot be bought before that.
    return ability && !IsMaxed() && ability->timerUpgrading.State() == TimerState::None;
}

bool TechUpgradeItem::Contains(Vector2 screenPoint) const {
    return object->IsActive() && object->LocalRect().Contains(Vector2(object->ToLocal(screenPoint)));
}

static std::string WithUnit(const std::string& value, const std::string& unit) {
    // Parsed independently of the player's language, then shown with two decimals at most. A value
    // that is no number is kept as it stands.
    auto number = ParseDouble(value, Culture::Invariant());
    return (number ? FormatNumber(*number, "0.##") : value) + " " +
           G::TableLocalization()->GetLocalizedString(unit);
}

std::string TechUpgradeItem::CurrentValueText(const Ability& ability) {
    bool isOne = ability.CurrentValueSingular();
    return WithUnit(ability.GetCurrentLevelValueAsString(),
                    isOne ? ability.effectNameSingular() : ability.effectNamePlural());
}

std::string TechUpgradeItem::NextValueText(const Ability& ability) {
    bool isOne = ability.NextValueSingular();
    return WithUnit(ability.GetNextLevelValueAsString(),
                    isOne ? ability.effectNameSingular() : ability.effectNamePlural());
}

// ---- What the player presses

void TechUpgradeItem::OnClickThisTech() {
    if (IsUpgradeAvailable()) _panelTechUpgrade->SetSelectedTechUpgrade(_id);
}

void TechUpgradeItem::OnClickAdsSpeedUpButton() {
    // The last advertisement may have been used since the row was drawn; the button then goes away
    // without opening the popup.
    if (G::Player().Advertisement() < 1) return adsSpeedUpButton->object->SetActive(false);
    // The row may show another one by the time the player agrees.
    Action watch(this, [asked = ability] {
        // The ability itself may be gone by then, hence the test.
        if (asked) asked->BuySpeedUpUpgrade(CurrencyType::Advertisement);
    });
    G::Popup()->ShowPopupTechRewardedAds("UIPopupRewardedAds_ShowTechRewardedAds_Description",
                                         techIcon->sprite, NextValueText(*ability),
                                         Action::Named("hasten " + ability->ID(), watch));
}

void TechUpgradeItem::OnClickVivuzivSpeedUpButton() {
    // Only a lack of Vivuziv opens the popup; after other results the row is drawn again from the
    // timer.
    if (ability->BuySpeedUpUpgrade(CurrencyType::Vivuziv) == PurchaseState::insufficientFund)
        return G::Popup()->ShowNotEnoughCurrencyPopup(CurrencyType::Vivuziv);
    UpdateAbilityUIProgress();
}

void TechUpgradeItem::OnClickCollectUpgradeButton() {
    // A press while nothing waits to be collected must not raise the level.
    if (!ability->IsToBeCollected()) return;
    ability->LevelUp();
    _panelTechUpgrade->RefreshUI();
}

void TechUpgradeItem::ResetAbility() {
    ability->Reset();
    _panelTechUpgrade->RefreshUI();
}
