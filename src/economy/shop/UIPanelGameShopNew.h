#pragma once

#include "core/records/CurrencyType.h"
#include "economy/shop/GameItem.h"
#include "ui/popups/UIPopup.h"

// The shop for real money: one row of cards. It lies in the floating menu, and the status bar opens it.
class UIPanelGameShopNew : public UIPopup {
public:
    CLASS(UIPanelGameShopNew, UIPopup)

    void Show() override;  // what is always on sale, and a way to more
    void Show(CurrencyType type);
    void ShowNonStandard();  // the offers: those for once, then the special ones
    void Hide() override;
    void Hide(Action onHidden);
    void InitHierarchy(SceneObject* tempParent);  // it lies there until it has closed
};
