#pragma once

#include "economy/shop/UIGameShopItem.h"
#include "menus/popups/UIPopup.h"
#include "platform/ui/Toggle.h"

// Asks before something is bought with the game's currencies, until the player has had enough of being asked
// for this kind of thing.
class UIPopupConfirmationBuyItem : public UIPopup {
public:
    CLASS(UIPopupConfirmationBuyItem, UIPopup)
    FIELDS(buttonBuy, textButtonBuy, textButtonPriceDuration, textDescription, textToggleDisablePopup,
           toggleDisableConfirmation, gameShopItem, containerVotingTicket, imageVotingTicket, iconCurrency)
    static void DescribeMethods(MethodList& list);

    static bool IsWantedFor(RewardType type);  // who sells something asks for this first

    using UIPopup::Show;
    void Show(GameItem* item, Action action);  // which buys it
    void HideFinish() override;
    void UI_ToggleConfirm(bool value);

    Ref<ButtonExtension> buttonBuy;
    Ref<Text> textButtonBuy, textButtonPriceDuration, textDescription, textToggleDisablePopup;
    Ref<Toggle> toggleDisableConfirmation;
    Ref<UIGameShopItem> gameShopItem;
    Ref<SceneObject> containerVotingTicket;  // tickets show this in place of the card
    Ref<Image> imageVotingTicket, iconCurrency;

protected:
    void Start() override;
    void Update() override;

private:
    void ShowItem();
    void ShowPrice();
    void OnEventButtonPressed();

    Ref<GameItem> _currentGameItem;
    Action _callback;
    const GameItemDiscount* shownDiscount = nullptr;  // to tell it from the present one
};
