#pragma once

#include "menus/popups/UIPopup.h"

// What there is to read besides the current chapter. Each of its buttons is named like the page or the scene
// that it opens.
class UIPopupContents : public UIPopup {
public:
    CLASS(UIPopupContents, UIPopup)

protected:
    void Awake() override;

private:
    void Open(const std::string& name);
};
