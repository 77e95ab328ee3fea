#pragma once

#include <optional>

#include "economy/shop/GameItem.h"
#include "economy/shop/ShopItemReward.h"
#include "platform/object/ObjectPool.h"
#include "platform/services/StoreService.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"
#include "ui/widgets/ButtonExtension.h"

// A card that shows an item of the shop: its picture, how much one gets, the price, and how long a discount
// lasts. What a press does is up to the screen that holds it. Activate it before you fill it.
class UIGameShopItem : public Component {
public:
    CLASS(UIGameShopItem, Component)
    FIELDS(buttonItem, buttonPrice, buttonAds, nameLabel, amountLabel, priceLabel, descriptionLabel,
           textRibbon, textDuration, textDurationValue, textBundleCheckOffer, textAdsTitle,
           textAdsDescription, imageItem, imageIconValue, imageIconPrice, imageRibbon, shopItem, adsItem,
           panelOffer, amount, contents, prefabContent)

    void Init(GameItem* item);                                  // for the game's currencies
    void InitIAP(const StoreProduct& product, GameItem* item);  // for real money
    void InitStatic(GameItem* item);                            // only to look at
    void SetAsBundleOffer(bool show);
    void SetPriceAndQuantity();  // anew, once something was bought
    void releaseButton();        // they can be pressed again

    Event<UIGameShopItem&> eventOnGameItemPressed;

    Ref<GameItem> gameItem;
    std::optional<StoreProduct> product;  // none: not for real money

    Ref<ButtonExtension> buttonItem, buttonPrice, buttonAds;  // all mean the same: the player wants it
    Ref<Text> nameLabel, amountLabel, priceLabel, descriptionLabel;
    Ref<Text> textRibbon, textDuration, textDurationValue;  // of a discount
    Ref<Text> textBundleCheckOffer, textAdsTitle, textAdsDescription;
    Ref<Image> imageItem, imageIconValue, imageIconPrice, imageRibbon;
    Ref<SceneObject> shopItem, adsItem;  // the usual form, and that of an item paid with a rewarded ad
    Ref<SceneObject> panelOffer;
    Ref<SceneObject> amount, contents;  // of a single thing, or of a pack
    Ref<ShopItemReward> prefabContent;

protected:
    void Awake() override;
    void OnEnable() override;

private:
    void Fill(GameItem& item, std::optional<StoreProduct> itsProduct);
    void ShowPicture();
    void InitAds();
    void SetAsDiscount(const GameItemDiscount& discount);
    void SetAsNonDiscount();
    void SetAmount(double value, RewardType type);
    void ShowContents();
    void SetPrice(double price, CurrencyType currency);
    Routine RefreshEndTime(DateTime endTime);
    void UI_PressedBuy();

    ObjectPool<ShopItemReward> poolContents;
    bool isStatic = false;
    std::string pictureName;  // of the picture that it shows or waits for
    std::shared_ptr<Sprite> placeholder;
    RoutineHandle countdownCoroutine;
};
