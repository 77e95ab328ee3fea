#pragma once

#include "core/records/CurrencyType.h"
#include "economy/shop/GameShopItem.h"
#include "menus/popups/UIPopup.h"
#include "menus/status/StatusBarLook.h"
#include "platform/object/ObjectPool.h"
#include "platform/ui/ScrollView.h"
#include "ui/effects/VivuzivParticleFX.h"

class UIStatus;

// The shop for real money: one row of cards. It lies in the floating menu, and the status bar opens it.
class UIPanelGameShopNew : public UIPopup {
public:
    CLASS(UIPanelGameShopNew, UIPopup)
    FIELDS(moreOffersButton, closeButton, container, scrollView, itemTemplate, vivuzivParticle)

    void Show() override;  // what is always on sale, and a way to more
    void Show(CurrencyType type);
    void ShowNonStandard();  // the offers: those for once, then the special ones
    void Hide() override;
    void Hide(Action onHidden);
    void InitHierarchy(SceneObject* tempParent);  // it lies there until it has closed

    void InitPackage(CurrencyType type);  // adds the cards of a group
    void InitNonPackage();
    void CheckScrolling();  // only when the cards do not fit

    void Init() override;
    void HideFinish() override;
    void Reset() override;

    Ref<Button> moreOffersButton, closeButton;
    Ref<SceneObject> container;
    Ref<ScrollView> scrollView;
    Ref<GameShopItem> itemTemplate;
    Ref<VivuzivParticleFX> vivuzivParticle;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    bool Open();
    void ReturnHome();
    void OnClickClose();
    void OnClickMoreOffers();
    GameShopItem* FindCard(const GameItem& item) const;
    void OnPurchaseSuccess(GameItem* item);
    void Burst(Vector3 place, const GameItem& item);

    ObjectPool<GameShopItem> cards;
    Action onHidden;
    Ref<VivuzivParticleFX> burst;  // the last one

    StatusBarLook statusBarLook;

    Ref<SceneObject> homeParent;  // while it lies elsewhere
    int homeIndex = 0;
};
