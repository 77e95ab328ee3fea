/*
 * Declares a popup that deals with one pack at a time: the pack and an item are held as references
 * beside the widgets, and the groups of rewards come from a pool.
 */
#pragma once

#include "economy/shop/GameItemBundlePack.h"
#include "economy/shop/UIGameShopItem.h"
#include "economy/shop/UIRewardPack.h"
#include "menus/popups/UIPopup.h"

// What a pack of an offer holds, and the way to buy it.
class UIPopupGameItemBundlePack : public UIPopup {
public:
    CLASS(UIPopupGameItemBundlePack, UIPopup)
    FIELDS(prefabRewardPack, container, gameShopItem, textHeader, textPrice, buyButton)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    // Declaring this overload would hide the base's Show by name, so the using line above keeps
    // both callable on this type.
    void Show(GameItemBundlePack* pack);
    void UpdateUI() override;

    Ref<GameItemBundlePack> currentGameItemBundlePack;
    Ref<GameItem> currentGameItem;

    Ref<UIRewardPack> prefabRewardPack;
    Ref<SceneObject> container;
    Ref<UIGameShopItem> gameShopItem;
    Ref<Text> textHeader, textPrice;
    Ref<ButtonExtension> buyButton;

protected:
    void Awake() override;

private:
    using UIPopup::Init;
    void Init(GameItemBundlePack* pack);
    void BuyBundlePack();
    void OnPackChanged(GameItemBundlePack& pack);
    void OnPackClaimed(GameItemBundlePack& pack);

    ObjectPool<UIRewardPack> groups;
};
