#pragma once

#include "economy/shop/GameItem.h"
#include "economy/shop/ShopItemReward.h"
#include "platform/services/StoreService.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// A card of the shop for real money: what one gets, and its price. A tap buys it.
class GameShopItem : public Component {
public:
    CLASS(GameShopItem, Component)
    FIELDS(button, picture, textName, oneTimeOffer, textOneTimeName, textOneTimeDescription, specialOffer,
           textSpecialName, textSpecialDescription, amountGroup, textAmount, amountIcon, textPrice,
           packageArea, rewardTemplate, horizontalContainers, packageHeight)

    // Fill it while it is active. Without a product it cannot be bought, until the store
    // opens and has one. `onSuccess` runs once when the item is not to be had any more.
    void Init(GameItem* item, const StoreProduct* product, Action onSuccess);
    void Init(GameItem* item);         // the plain look, whatever the item is; product and action stay
    void SetOffer(CurrencyType type);  // its look
    void CheckAvailable();             // price and all that may have changed
    bool IsAvailable() const;
    void AdjustSize();

    GameItem* Item() const { return gameItem; }
    Action onClickItem;     // before it is bought
    int packageNumber = 0;  // of rewards in it; 0: a single amount

    // For those who design cards: the places of so many rewards.
    void InitTester(int count);
    void ResetContainers();

    Ref<Button> button;
    Ref<Image> picture;
    Ref<Text> textName;
    Ref<SceneObject> oneTimeOffer, specialOffer;
    Ref<Text> textOneTimeName, textOneTimeDescription, textSpecialName, textSpecialDescription;
    Ref<SceneObject> amountGroup;
    Ref<Text> textAmount;
    Ref<Image> amountIcon;
    Ref<Text> textPrice;
    Ref<SceneObject> packageArea;
    Ref<ShopItemReward> rewardTemplate;
    std::vector<Ref<SceneObject>> horizontalContainers;  // the two rows of the package
    float packageHeight = 130;                           // what the second row adds

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Fill(CurrencyType look);
    void ShowPicture(const std::string& name);
    void ShowAmount();
    void ShowPackage();
    void LayPackage();
    void OnStoreReady(bool hasProducts);
    std::string Price() const;
    void OnClick();
    void OnPurchaseSuccess(GameItem* item);

    Ref<GameItem> gameItem;
    std::string pictureName;
    std::string productId;  // empty: the store does not have it
    Action onSuccess;
    std::vector<Ref<ShopItemReward>> packageItems;
};
