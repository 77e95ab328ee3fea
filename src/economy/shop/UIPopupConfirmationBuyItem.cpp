/*
 * Asks whether an item is to be bought and runs the given action when the player agrees. Show
 * keeps the item and the action, sets the texts and the toggle, and then fills in the picture and
 * the price. While the question is open, Update writes the price again if the discount changes.
 * The toggle saves a choice for each reward type, which IsWantedFor reads.
 */
#include "economy/shop/UIPopupConfirmationBuyItem.h"

#include "backend/AssetBundleManager.h"
#include "menus/UIManager.h"
#include "platform/ui/SpriteInto.h"
#include "saves/SaveDataManager.h"
#include "ui/localization/LocalizationManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPopupConfirmationBuyItem)

void UIPopupConfirmationBuyItem::DescribeMethods(MethodList& list) {
    list.Add("Show", With<GameItem*, Action>(&UIPopupConfirmationBuyItem::Show));
    list.Add("UI_ToggleConfirm", &UIPopupConfirmationBuyItem::UI_ToggleConfirm);
}

static std::string SettingOf(RewardType type) {
    // The key is part of the saved data: with another prefix or type name, choices already saved
    // would no longer be found.
    return "disable_popup_buy_" + EnumName(type);
}

bool UIPopupConfirmationBuyItem::IsWantedFor(RewardType type) {
    // 0 means that the question is wanted; UI_ToggleConfirm writes 1 to turn it off.
    return G::Save().GetInteger(SettingOf(type)) == 0;
}

void UIPopupConfirmationBuyItem::Start() {
    buttonBuy->AddListener({this, &UIPopupConfirmationBuyItem::OnEventButtonPressed});
}

void UIPopupConfirmationBuyItem::Show(GameItem* item, Action action) {
    if (!item) return;
    _currentGameItem = item;
    _callback = std::move(action);
    CDebug::Log("UIPopupConfirmationBuyItem show");
    const LocalizationManager& texts = G::Localization();
    textButtonPriceDuration->SetText(texts.GetValue("PanelGameShopConfirmation_ButtonPriceDuration"));
    textDescription->SetText(texts.GetValue("PanelGameShopConfirmation_Desc"));
    textToggleDisablePopup->SetText(texts.GetValue("PanelGameShopConfirmation_ToggleDisablePopup"));
    UIPopup::Show();
    // Set silently, as this only shows the saved choice and is not a new one by the player.
    toggleDisableConfirmation->SetOnSilently(!IsWantedFor(item->RewardType()));
    ShowItem();
    ShowPrice();
}

void UIPopupConfirmationBuyItem::ShowItem() {
    bool isTicket = _currentGameItem->RewardType() == RewardType::VotingTicket;
    containerVotingTicket->SetActive(isTicket);
    gameShopItem->object->SetActive(!isTicket);
    if (isTicket)
        G::AssetBundle()->FetchSpriteAsync(G::UI()->GetFilenameByStory(_currentGameItem->ImageName()),
                                           SpriteInto(imageVotingTicket));
    else
        gameShopItem->InitStatic(_currentGameItem);
}

void UIPopupConfirmationBuyItem::ShowPrice() {
    shownDiscount = _currentGameItem->GetCurrentDiscount();
    // Computed from shownDiscount, not from a second query, so the price on the button belongs to
    // the discount that Update compares with.
    Price price = _currentGameItem->PriceAt(shownDiscount);
    iconCurrency->sprite = G::UI()->GetSpriteCurrency(price.CurrencyType);

    constexpr const char* label = "PanelGameShopConfirmation_ButtonConfirm";
    auto entry = G::TableLocalization()->GetLocalizedStringFromEntryReference(label);
    if (!entry) return;
    entry->arguments = {price.Value};
    G::TableLocalization()->SetStringFormat(textButtonBuy, *entry);
}

void UIPopupConfirmationBuyItem::Update() {
    if (_currentGameItem && _currentGameItem->GetCurrentDiscount() != shownDiscount) ShowPrice();
}

void UIPopupConfirmationBuyItem::OnEventButtonPressed() {
    if (!AcceptsInput()) return;
    // Emptied before it runs, so the same action cannot run a second time.
    std::exchange(_callback, {})();
    Hide();
}

void UIPopupConfirmationBuyItem::UI_ToggleConfirm(bool value) {
    if (!_currentGameItem) return;
    RewardType type = _currentGameItem->RewardType();
    CDebug::Log("UI_ToggleConfirm ", value, type);
    G::Save().SetInteger(SettingOf(type), value ? 1 : 0);
}

void UIPopupConfirmationBuyItem::HideFinish() {
    // Also drops the action of a question that was closed without a yes, and with it whatever the
    // action holds.
    _callback = {};
    UIPopup::HideFinish();
}
