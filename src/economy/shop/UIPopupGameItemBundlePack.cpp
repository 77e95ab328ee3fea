/*
 * Shows the rewards of one pack and sells it through the store. BuyBundlePack only starts the
 * purchase; the outcome arrives through the events that Awake subscribes to, and their handlers
 * act only if the pack is the one shown here. The groups of rewards stay between openings and are
 * built again only for a different pack.
 */
#include "economy/shop/UIPopupGameItemBundlePack.h"

#include "accounts/ThirdPartyManager.h"
#include "economy/shop/GameItemBundleManager.h"
#include "economy/shop/GameItemManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "ui/localization/LocalizationManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPopupGameItemBundlePack)

void UIPopupGameItemBundlePack::DescribeMethods(MethodList& list) {
    list.Add("Show", With<GameItemBundlePack*>(&UIPopupGameItemBundlePack::Show));
}

void UIPopupGameItemBundlePack::Awake() {
    Super::Awake();
    groups.Init("Panel Reward Pack", prefabRewardPack, container);
    buyButton->AddListener({this, &UIPopupGameItemBundlePack::BuyBundlePack});

    GameItemBundleManager& offers = G::GameItemBundle();
    offers.eventOnGameItemBundlePackBuySuccess += {this, &UIPopupGameItemBundlePack::OnPackChanged};
    offers.eventOnGameItemBundlePackBuyFailed += {this, &UIPopupGameItemBundlePack::OnPackChanged};
    offers.eventOnGameItemBundlePackClaimed += {this, &UIPopupGameItemBundlePack::OnPackClaimed};
    offers.eventOnGameItemBundlePackCompleted += {this, &UIPopupGameItemBundlePack::OnPackChanged};
}

// ---- Opening

void UIPopupGameItemBundlePack::Show(GameItemBundlePack* pack) {
    if (!pack || isAnimating || isActive) return;
    UIPopup::Show();
    G::UI()->RearrangeChildToTop(object);
    // For the same pack the groups are still right, and only the button and the price may have
    // changed.
    if (pack == currentGameItemBundlePack) return UpdateUI();
    // Clears what the former pack left, before Init takes groups from the pool for the new one.
    for (const Ref<UIRewardPack>& group : groups.GetList()) group->Reset();
    Init(pack);
}

void UIPopupGameItemBundlePack::Init(GameItemBundlePack* pack) {
    currentGameItemBundlePack = pack;
    // The item may not be found. The rewards are shown all the same, but UpdateUI then stops after
    // the header and BuyBundlePack does nothing.
    currentGameItem = G::GameItem().GetGameItem(pack->gameItemID());
    if (currentGameItem) gameShopItem->InitStatic(currentGameItem);
    for (const auto& [type, rewards] : pack->dictReward) groups.GetNewObject()->Init(type, rewards);
    UpdateUI();
}

void UIPopupGameItemBundlePack::UpdateUI() {
    textHeader->SetText(G::Localization().GetValue("TextOfferIncludes"));
    if (!currentGameItemBundlePack || !currentGameItem) return;

    const StoreProduct* product = G::ThirdParty()->IAP.GetProductByName(currentGameItem->ProductID());
    buyButton->Show();
    // Needs both a product known to the store and a pack that is for sale, so the button stays
    // dead until the store has its products.
    buyButton->interactable = product && currentGameItemBundlePack->IsForSale();
    // A completed pack shows no price. Otherwise the store's own price text goes first, and the
    // item's price with a dollar sign stands in while there is no product.
    if (currentGameItemBundlePack->completed())
        textPrice->SetText(G::Localization().GetValue("TextClaimed"));
    else
        TableLocalizationManager::SetPlainText(
            textPrice, product ? product->price : CDebug::Join("$ ", currentGameItem->Price()));
}

// ---- Buying

void UIPopupGameItemBundlePack::BuyBundlePack() {
    if (isAnimating || !isActive || !currentGameItem) return;
    G::ThirdParty()->IAP.Buy(currentGameItem->ProductID());
}

void UIPopupGameItemBundlePack::OnPackChanged(GameItemBundlePack& pack) {
    // Compares addresses, so news about another pack changes nothing here.
    if (currentGameItemBundlePack == &pack) UpdateUI();
}

void UIPopupGameItemBundlePack::OnPackClaimed(GameItemBundlePack& pack) {
    if (currentGameItemBundlePack != &pack) return;
    UpdateUI();
    PopupData data;
    data.type = PopupType::Reward;
    data.sTitle = G::Localization().GetValue("TextClaimed");
    data.sDescription = "UIPopupGameItemBundlePack_OnTop";
    data.sOptionYES = G::Localization().GetValue("TextOK");
    G::Popup()->ShowRewards(data, pack.listReward);
}
