/*
 * Fills a shop card and keeps its price current. The three Init forms differ in product and
 * isStatic and share Fill, which ends up in SetPriceAndQuantity; that picks the discount or the
 * item's own terms. A discount also starts a countdown, which calls SetPriceAndQuantity again when
 * it ends. Presses are passed to eventOnGameItemPressed, and the listener decides what follows.
 */
#include "economy/shop/UIGameShopItem.h"

#include "accounts/TrackingManager.h"
#include "backend/AssetBundleManager.h"
#include "economy/rewards/RewardLook.h"
#include "menus/UIManager.h"
#include "platform/ui/SpriteInto.h"
#include "ui/framework/AnimationUtil.h"
#include "ui/localization/LocalizationManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIGameShopItem)

void UIGameShopItem::Awake() {
    for (ButtonExtension* button : {buttonItem.Get(), buttonPrice.Get(), buttonAds.Get()})
        button->AddListener({this, &UIGameShopItem::UI_PressedBuy});
    // Kept before the first picture replaces it. ShowPicture puts it back whenever another picture
    // is on its way.
    placeholder = imageItem->sprite;
    poolContents.Init("Content", prefabContent, contents);
}

// The countdown has ended with the card's last showing.
void UIGameShopItem::OnEnable() {
    if (gameItem) SetPriceAndQuantity();
}

// ---- Filling

void UIGameShopItem::Init(GameItem* item) {
    isStatic = false;
    Fill(*item, {});
}

void UIGameShopItem::InitIAP(const StoreProduct& itsProduct, GameItem* item) {
    CDebug::Log("INIT IAP ", itsProduct.id, " price ", itsProduct.price);
    isStatic = false;
    Fill(*item, itsProduct);
    // Must follow Fill, which writes the item's own description into the same label.
    descriptionLabel->SetText(product->description);
}

void UIGameShopItem::InitStatic(GameItem* item) {
    isStatic = true;
    Fill(*item, {});
}

void UIGameShopItem::Fill(GameItem& item, std::optional<StoreProduct> itsProduct) {
    gameItem = &item;
    // SetPrice reads the product, so it is set before the price is written. An empty one also
    // clears what an earlier InitIAP left on a reused card.
    product = std::move(itsProduct);
    buttonPrice->object->SetActive(!isStatic);
    buttonItem->interactable = !isStatic;
    nameLabel->SetText(item.Name());
    descriptionLabel->SetText(item.Description());
    SetPriceAndQuantity();
    ShowPicture();
    // Each filling takes the bundle marks away, so SetAsBundleOffer has to be called after it.
    textBundleCheckOffer->object->SetActive(false);
    panelOffer->SetActive(false);

    bool isPaidWithAd = item.Name() == "watch_ads";
    shopItem->SetActive(!isPaidWithAd);
    adsItem->SetActive(isPaidWithAd);
    if (isPaidWithAd) InitAds();
}

void UIGameShopItem::ShowPicture() {
    // The name is noted when the picture is requested, so filling the card again with the same
    // item neither asks twice nor flashes the placeholder.
    if (pictureName == gameItem->ImageName()) return;
    pictureName = gameItem->ImageName();
    imageItem->sprite = placeholder;
    G::AssetBundle()->FetchSpriteAsync(pictureName, SpriteInto(imageItem));
}

void UIGameShopItem::InitAds() {
    // The card paid with an ad moves to the front of its siblings.
    object->SetAsFirstSibling();
    textAdsTitle->SetText(G::Localization().GetValue("UIPopupTimeTravelItem_WatchAdsText"));

    RewardType type = gameItem->RewardType();
    // The "s" becomes part of the key that is looked up in the table below; these three types are
    // looked up without it.
    bool hasPlural =
        type != RewardType::VivUziv && type != RewardType::Money && type != RewardType::FreeVivUziv;
    std::string name = G::Localization().GetRewardNameLocalized(type) + (hasPlural ? "s" : "");
    std::string gift = CDebug::Join(gameItem->Value(), " ", G::TableLocalization()->GetLocalizedString(name));
    G::TableLocalization()->SetStringFormat(
        textAdsDescription, {"String-UI-Popup", "UIPopupTimeTravelItem_WatchAdsFreeText", {gift}});
}

void UIGameShopItem::SetAsBundleOffer(bool show) {
    textBundleCheckOffer->SetText(G::Localization().GetValue("TextCheckSpecialOffer"));
    textBundleCheckOffer->object->SetActive(true);
    panelOffer->SetActive(show);
}

// ---- Price and amount

void UIGameShopItem::SetPriceAndQuantity() {
    // Stops the countdown of the previous filling. Otherwise it would go on writing its old end
    // time into the same label.
    countdownCoroutine.Stop();
    const GameItemDiscount* discount = gameItem->GetCurrentDiscount();
    imageRibbon->object->SetActive(discount);
    // A static card still gets the ribbon and the discounted price, but not the time left.
    bool showsTime = discount && !isStatic;
    textDuration->object->SetActive(showsTime);
    textDurationValue->object->SetActive(showsTime);
    textDuration->object->Parent()->SetActive(showsTime);
    if (discount)
        SetAsDiscount(*discount);
    else
        SetAsNonDiscount();
}

void UIGameShopItem::SetAsDiscount(const GameItemDiscount& discount) {
    textRibbon->SetText(discount.Name());
    SetAmount(discount.Value(), discount.ValueType());
    SetPrice(discount.Price(), discount.CurrencyType());
    // Runs on static cards too, unseen, so that they also leave the discount when it ends.
    countdownCoroutine = StartRoutine(RefreshEndTime(discount.EndTime()));
}

void UIGameShopItem::SetAsNonDiscount() {
    SetAmount(gameItem->Value(), gameItem->RewardType());
    SetPrice(gameItem->Price(), gameItem->CurrencyType());
    // Comes after SetPrice, because it replaces the text written there.
    if (gameItem->Name() == "watch_ads")
        priceLabel->SetText(G::Localization().GetValue("UILoadingInitial_Play"));
}

void UIGameShopItem::SetAmount(double value, RewardType type) {
    amountLabel->SetText(FormatNumber(value, "f0"));
    imageIconValue->sprite = G::UI()->GetSpriteReward(type);
    // Type None stands for a pack: the single amount is hidden and the item's list of rewards is
    // shown instead.
    bool isPack = type == RewardType::None;
    amount->SetActive(!isPack);
    contents->SetActive(isPack);
    if (isPack) ShowContents();
}

void UIGameShopItem::ShowContents() {
    // Every refresh of the price comes through here, so the old contents go back first; otherwise
    // they would pile up.
    poolContents.KillAll();
    for (const std::shared_ptr<Reward>& reward : gameItem->ListReward) {
        ShopItemReward& content = *poolContents.GetNewObject();
        content.object->SetActive(true);
        content.Init(ShownPicture(*reward), ShownAmountText(*reward, "f0"));
    }
}

void UIGameShopItem::SetPrice(double price, CurrencyType currency) {
    // An item that is not available reads as claimed, whether or not it has a store price.
    if (!gameItem->IsAvailable())
        priceLabel->SetText(G::Localization().GetValue("TextClaimed"));
    else if (product)
        TableLocalizationManager::SetPlainText(priceLabel, product->price);
    else
        priceLabel->SetText(FormatNumber(price, "f0"));
    // The store's price is a finished text, so no currency icon stands beside it.
    imageIconPrice->ShowSprite(product ? nullptr : G::UI()->GetSpriteCurrency(currency));
}

// The last day is written as "11:23:31.4020530", of which players see the whole seconds.
static void ShowTimeLeft(Text* label, DateTime endTime) {
    bool isLastDay = (endTime - ODateTime::Now()).Days() < 1;
    AnimationUtil::RefreshTimeEnd(label, endTime);
    // "11:23:31.4020530" becomes "11:23:31". With a day or more left the text stays uncut.
    if (isLastDay) label->SetText(label->GetText().substr(0, 8));
}

// At its very end the discount still holds.
Routine UIGameShopItem::RefreshEndTime(DateTime endTime) {
    while (ODateTime::Now() <= endTime) {
        ShowTimeLeft(textDurationValue, endTime);
        co_await WaitReal(1_s);
    }
    // The end has passed, so the card asks again and shows whatever discount is now current, or
    // the item's own price.
    if (gameItem) SetPriceAndQuantity();
}

// ---- The player wants it

static void TrackTap(const GameItem& item) {
    CDebug::LogNotice("track : ", item);
    // A discount replaces both value and type, so the event matches what the card offers at that
    // moment.
    const GameItemDiscount* discount = item.GetCurrentDiscount();
    const TrackingPayload payload = {{"Value", discount ? discount->Value() : item.Value()}};
    switch (discount ? discount->ValueType() : item.RewardType()) {
        case RewardType::VivUziv: return G::Tracking()->DoTrack("VivuzivItemTapped", payload);
        case RewardType::Key: return G::Tracking()->DoTrack("KeyItemTapped", payload);
        case RewardType::Exp: return G::Tracking()->DoTrack("XpItemTapped", payload);
        case RewardType::Money: return G::Tracking()->DoTrack("CashItemTapped", payload);
        case RewardType::None: return CDebug::LogNotice("Failed to get reward type !!!");
        default: return;
    }
}

void UIGameShopItem::UI_PressedBuy() {
    if (G::UI()->IsBlocked() || !gameItem) return releaseButton();
    eventOnGameItemPressed(*this);
    releaseButton();
    // The listener may have emptied the card, so the item is checked a second time.
    if (gameItem) TrackTap(*gameItem);
}

void UIGameShopItem::releaseButton() {
    // Any of the three may have been pressed, so the delay is lifted on all of them, also when the
    // press was refused.
    for (ButtonExtension* button : {buttonItem.Get(), buttonPrice.Get(), buttonAds.Get()})
        button->isDelayInProgress = false;
}
