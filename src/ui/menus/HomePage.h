#pragma once

#include "ui/framework/UIPanel.h"

// A page of the home scene that only leads to others: each button below it that is named like a page opens
// that one, and the back key leads to the main page.
class HomePage : public UIPanel {
public:
    CLASS(HomePage, UIPanel)

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void GoHome() { GotoPanel(PanelMenuType::main); }
};
