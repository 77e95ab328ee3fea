/*
 * Shows one item on a card and starts its purchase in the store. Both forms of Init lead to Fill,
 * which sets the look, picture, amount or package, and size, and ends in CheckAvailable. That
 * either writes the price or hides the card and runs the stored action. A tap passes productId to
 * the store, and the store's success event leads back to CheckAvailable.
 */
#include "economy/shop/GameShopItem.h"

#include <algorithm>
#include <utility>

#include "accounts/ThirdPartyManager.h"
#include "backend/AssetBundleManager.h"
#include "economy/rewards/RewardLook.h"
#include "menus/UIManager.h"
#include "platform/object/Template.h"
#include "platform/text/Format.h"

REGISTER_CLASS(GameShopItem)

void GameShopItem::Awake() {
    button->OnClick += {this, &GameShopItem::OnClick};
}

// ---- What it shows

void GameShopItem::Init(GameItem* item, const StoreProduct* product, Action whenGone) {
    // All three members are set before Fill, because its last step reads the product id for the
    // price and may run the action at once.
    gameItem = item;
    productId = product ? product->id : "";
    onSuccess = std::move(whenGone);
    Fill(item->CurrencyType());
    if (!product) G::ThirdParty()->IAP.WhenReady({this, &GameShopItem::OnStoreReady});
}

void GameShopItem::Init(GameItem* item) {
    gameItem = item;
    Fill(CurrencyType::StandardOffer);
}

void GameShopItem::Fill(CurrencyType look) {
    // An item without a reward template counts as 0 and shows a single amount; one with a template
    // and five rewards counts as 5.
    packageNumber = gameItem->RewardTemplateID().empty() ? 0 : int(gameItem->ListReward.size());
    SetOffer(look);
    ShowPicture(gameItem->ImageName());
    ShowAmount();
    ShowPackage();
    AdjustSize();
    CheckAvailable();
}

void GameShopItem::SetOffer(CurrencyType type) {
    bool isOneTime = type == CurrencyType::OneTimeOffer, isSpecial = type == CurrencyType::SpecialOffer;
    oneTimeOffer->SetActive(isOneTime);
    specialOffer->SetActive(isSpecial);
    textName->object->SetActive(!isOneTime && !isSpecial);
    // The look can be chosen before there is an item; the texts then wait for Fill.
    if (!gameItem) return;
    for (const Ref<Text>& text : {textName, textOneTimeName, textSpecialName})
        text->SetText(gameItem->Name());
    for (const Ref<Text>& text : {textOneTimeDescription, textSpecialDescription})
        text->SetText(gameItem->Description());
}

// Nothing rather than that of another item while it is on its way.
void GameShopItem::ShowPicture(const std::string& name) {
    if (picture->sprite && pictureName == name) return;
    pictureName = name;
    picture->ShowSprite(nullptr);
    auto onArrived = [this, name](std::shared_ptr<Sprite> sprite) {
        // Requests may be answered out of order. If the card asked for one picture and then
        // another, the late answer for the first no longer matches pictureName and is dropped.
        if (name == pictureName) picture->ShowSprite(std::move(sprite));
    };
    G::AssetBundle()->FetchSpriteAsync(name, {this, onArrived});
}

void GameShopItem::ShowAmount() {
    amountGroup->SetActive(packageNumber == 0);
    if (packageNumber > 0) return;
    textAmount->SetText(FormatNumber(gameItem->Value(), "n0"));
    amountIcon->ShowSprite(G::UI()->GetSpriteReward(gameItem->RewardType()));
}

// ---- Its package

void GameShopItem::ShowPackage() {
    LayPackage();
    // LayPackage makes no cards when it has fewer than two rows, so there may be fewer cards than
    // rewards.
    for (int i = 0; i < std::min(packageNumber, int(packageItems.size())); ++i) {
        const Reward& reward = *gameItem->ListReward[i];
        packageItems[i]->Init(ShownPicture(reward), ShownAmountText(reward));
    }
}

// Three in a row; of more than four, half of them below.
static int CountInFirstRow(int rewards) {
    // 4 rewards are split 3 and 1, 5 are split 3 and 2, 7 are split 4 and 3, 9 are split 5 and 4.
    return rewards <= 4 ? 3 : (rewards + 1) / 2;
}

void GameShopItem::LayPackage() {
    packageArea->SetActive(packageNumber > 0);
    if (horizontalContainers.size() < 2) return;
    horizontalContainers[1]->SetActive(packageNumber > 3);
    // Cards are added but not removed here. When a smaller package follows, the loop below hides
    // the surplus ones for later use.
    while (int(packageItems.size()) < packageNumber)
        packageItems.push_back(Instantiate(rewardTemplate, horizontalContainers[0]));
    for (int i = 0; i < int(packageItems.size()); ++i) {
        SceneObject* row = horizontalContainers[i < CountInFirstRow(packageNumber) ? 0 : 1];
        packageItems[i]->object->SetParent(row, Placement::KeepLocal);
        packageItems[i]->object->SetActive(i < packageNumber);
    }
}

void GameShopItem::AdjustSize() {
    float height = packageNumber > 3 ? packageHeight : 0;
    // 7 or 8 rewards put four in the first row and 9 or 10 put five, which makes 120 more for each
    // card beyond three. Above 10 the width grows no further.
    float width = packageNumber > 8 ? 240 : packageNumber > 6 ? 120 : 0;
    packageArea->SetSize({350 + width, 110 + height});
    // With 5 rewards and a packageHeight of 130 the card is 400 wide and 575 + 130 + 35 = 740
    // high.
    object->SetSize({400 + width, 575 + height + (packageNumber > 0 ? 35 : 0)});
}

void GameShopItem::InitTester(int count) {
    packageNumber = count;
    LayPackage();
    AdjustSize();
    CheckAvailable();
}

void GameShopItem::ResetContainers() {
    for (const Ref<ShopItemReward>& item : std::exchange(packageItems, {}))
        if (item) item->object->Destroy();
    for (const Ref<SceneObject>& row : std::exchange(horizontalContainers, {}))
        if (row) row->Destroy();
}

// ---- It is bought

bool GameShopItem::IsAvailable() const {
    return gameItem && gameItem->IsAvailable();
}

// The player may look at the card before the store has responded.
void GameShopItem::OnStoreReady(bool hasProducts) {
    if (!hasProducts || !gameItem) return;
    const StoreProduct* product = G::ThirdParty()->IAP.GetProductByName(gameItem->ProductID());
    productId = product ? product->id : "";
    textPrice->SetText(Price());
}

std::string GameShopItem::Price() const {
    const StoreProduct* product = G::ThirdParty()->IAP.GetProductByName(productId);
    // Until the store knows the product, the item's own price stands in, written in dollars.
    return product ? product->price : "$ " + FormatNumber(gameItem->Price());
}

void GameShopItem::CheckAvailable() {
    button->interactable = IsAvailable();
    if (IsAvailable()) return textPrice->SetText(Price());
    object->SetActive(false);
    // The action is taken out of the member before it runs, so a later check cannot run it again,
    // even one caused by the action itself.
    std::exchange(onSuccess, {})();
}

void GameShopItem::OnClick() {
    onClickItem();
    // Without a product the tap still runs onClickItem, but no purchase starts.
    if (!productId.empty()) G::ThirdParty()->IAP.Buy(productId);
}

void GameShopItem::OnEnable() {
    if (auto thirdParty = G::ThirdParty())
        thirdParty->IAP.OnPurchaseSuccess += {this, &GameShopItem::OnPurchaseSuccess};
}

void GameShopItem::OnDisable() {
    if (auto thirdParty = G::ThirdParty())
        thirdParty->IAP.OnPurchaseSuccess -= {this, &GameShopItem::OnPurchaseSuccess};
}

void GameShopItem::OnPurchaseSuccess(GameItem* item) {
    // Items are compared by id, and purchases of other items leave the card alone.
    if (item && gameItem && item->ID() == gameItem->ID()) CheckAvailable();
}
