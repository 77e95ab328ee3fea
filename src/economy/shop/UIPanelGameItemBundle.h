#pragma once

#include "economy/shop/GameItemBundle.h"
#include "economy/shop/UIGameShopItem.h"
#include "platform/object/ObjectPool.h"
#include "platform/ui/ScrollView.h"
#include "platform/ui/Toggle.h"
#include "ui/framework/UIPanel.h"

// Shows the offer that is on sale, among all that the store sells. The menus ask for it through
// UIManager::ShowGameItemBundle, which knows when it is wanted.
class UIPanelGameItemBundle : public UIPanel {
public:
    CLASS(UIPanelGameItemBundle, UIPanel)
    FIELDS(textHeader, textDescription, toggleDisable, textToggle, listCards, prefabGameShopItem, buttonClose)

    void Show() override;
    void Show(GameItemBundle* bundle);  // which is the one on sale from then on
    void ShowAtIndex(int index);
    bool ShowFinish() override;
    void Reset() override;
    bool Init(GameItemBundle* bundle);  // false while the store has no products: then it shows only texts

    bool isDisplayedOnce = false;  // in this run

    Ref<Text> textHeader, textDescription, textToggle;
    Ref<Toggle> toggleDisable;  // never again
    Ref<ScrollView> listCards;
    Ref<UIGameShopItem> prefabGameShopItem;
    Ref<Button> buttonClose;

protected:
    void Awake() override;

private:
    void AddCard(const StoreProduct& product, GameItem* item);
    void OnStoreReady(bool hasProducts);
    void RefreshPrices();
    void OnGameItemPressed(UIGameShopItem& card);

    ObjectPool<UIGameShopItem> cards;
};
