#pragma once

#include <map>

#include "economy/shop/VivuzivShopItem.h"
#include "menus/popups/UIPopup.h"

// A small shop for what helps in the levels, paid in Vivuziv.
class UIPopupVivuzivShop : public UIPopup {
public:
    CLASS(UIPopupVivuzivShop, UIPopup)
    FIELDS(closeButton, gameShopButton, textMoney, textVivuziv, container, itemTemplate)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(Action callback);  // when it has closed
    void UpdateUI() override;
    void HideFinish() override;

    void OnClickCloseButton();
    void OnClickVivuzivButton();  // closes as well, and opens the shop for real money

    Ref<Button> closeButton, gameShopButton;
    Ref<Text> textMoney, textVivuziv;
    Ref<SceneObject> container;
    Ref<VivuzivShopItem> itemTemplate;

protected:
    void Start() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    std::map<std::string, Ref<VivuzivShopItem>> vivuzivShopList;  // by the rows' names
    Action _callback;
};
