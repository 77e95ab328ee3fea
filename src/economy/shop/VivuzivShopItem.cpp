/*
 * Turns a row of the database into a card and sells what it describes for Vivuziv.
 * InitVivuzivShopItem prepares the reward, the price and the look; a tap then leads through
 * OnClickBuy and a confirmation to ProceedBuy, which uses that same reward and price.
 */
#include "economy/shop/VivuzivShopItem.h"

#include "audio/SoundManager.h"
#include "economy/player/CurrencyBalance.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "economy/rewards/RewardLook.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/data/Locales.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(VivuzivShopItem)

void VivuzivShopItem::Awake() {
    // Debounced: a second tap would ask a second time.
    buyButton->AddListener({this, &VivuzivShopItem::OnClickBuy}, 1_s);
}

void VivuzivShopItem::InitVivuzivShopItem(std::shared_ptr<const VivuzivShopItemDB> row) {
    _db = std::move(row);
    // The exchange stores the current code and yields the former one, so a change is logged once.
    // The texts are built anew below in either case.
    if (std::exchange(lastLocale, Locales::Selected().code) != Locales::Selected().code)
        CDebug::Log("DIFFERENT LANGUAGE DETECTED - REINITIALIZE");
    auto type = ParseEnum<RewardType>(_db->Type);
    bool isBooster = type == RewardType::Booster;
    // Boosters are told apart by their SubType; rewards of other types are created with a fixed
    // value in its place.
    _reward = RewardFactory::CreateReward(type, isBooster ? _db->SubType : "1", _db->ItemQuantity);

    const Booster* booster =
        isBooster ? G::BoosterManager().GetBooster(ParseEnum<BoosterType>(_db->SubType)) : nullptr;
    // A booster brings its own name. Other rewards, and a booster that is not found, show the name
    // in the row.
    std::string name = booster ? booster->Name() : _db->Name;
    if (auto title = G::TableLocalization()->GetLocalizedStringFromEntryReference("VivuzivShopItem_Title")) {
        // The order has to fit the placeholders of the entry: first the quantity, then the name.
        title->arguments = {std::to_string(_db->ItemQuantity), name};
        G::TableLocalization()->SetStringFormat(itemName, *title);
    }
    _price = _db->VivuzivPrice;
    itemPrice->SetText(ToString(_price));
    itemIcon->ShowSprite(ShownPicture(*_reward));
    lockButtonGO->SetActive(!_db->IsAvailable);
    ApplyRule();
}

// Switched on anew, it looks at its rule again.
void VivuzivShopItem::ApplyRule() {
    // Without a rule the requirement is left as it is.
    if (_db->AvailabilityRuleId.empty()) return;
    _requirement->SetEnabled(false);
    _requirement->Id = _db->AvailabilityRuleId;
    _requirement->SetEnabled(true);
}

void VivuzivShopItem::OnClickBuy() {
    if (!CanPay(CurrencyType::Vivuziv, _price)) return;
    G::Popup()->ShowConfirmationBuyItem(itemName->GetText(), _price, CurrencyType::Vivuziv,
                                        {this, &VivuzivShopItem::ProceedBuy});
}

// One atomic step: a save holds both or neither. What cannot be given costs nothing. The question may
// have waited while the money went elsewhere.
void VivuzivShopItem::ProceedBuy() {
    if (!CanPay(CurrencyType::Vivuziv, _price)) return;
    // The value before and after tells whether anything was given: 2 that becomes 5 is charged, 2
    // that stays 2 returns before the price is taken.
    double formerly = _reward->CurrentRewardValue;
    _reward->FetchReward();
    if (_reward->CurrentRewardValue == formerly) return;
    G::Player().AddCurrencyValue(CurrencyType::Vivuziv, -_price);
    G::Sound()->PlaySFX("SFX/purchase");
}
