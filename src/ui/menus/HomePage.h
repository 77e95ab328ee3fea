#pragma once

#include "ui/framework/UIPanel.h"

// A page of the home scene that only leads to the others: each button below it that is named like a page
// opens that one.
class HomePage : public UIPanel {
public:
    CLASS(HomePage, UIPanel)

protected:
    void Awake() override;
};
