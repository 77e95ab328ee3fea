#include "economy/shop/UIPanelGameItemBundle.h"

#include "economy/shop/GameItemBundleManager.h"

REGISTER_CLASS(UIPanelGameItemBundle)

void UIPanelGameItemBundle::Show(GameItemBundle* bundle) {
    G::GameItemBundle().currentGameItemBundle = bundle;
    Show();
}

bool UIPanelGameItemBundle::ShowFinish() {
    isDisplayedOnce = true;
    return Super::ShowFinish();
}
