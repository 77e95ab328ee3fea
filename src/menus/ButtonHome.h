#pragma once

#include "platform/ui/Button.h"

// Leads from any scene back to the home scene; the back key does the same when nothing else is open.
class ButtonHome : public Button {
public:
    CLASS(ButtonHome, Button)

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void GoHome();
};
