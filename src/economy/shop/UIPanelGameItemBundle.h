#pragma once

#include "economy/shop/GameItemBundle.h"
#include "ui/framework/UIPanel.h"

// Shows the offer that is on sale.
class UIPanelGameItemBundle : public UIPanel {
public:
    CLASS(UIPanelGameItemBundle, UIPanel)

    using UIPanel::Show;
    void Show(GameItemBundle* bundle);  // which is the one on sale from then on
    bool ShowFinish() override;

    bool isDisplayedOnce = false;  // in this run
};
