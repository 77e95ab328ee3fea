#pragma once

#include "menus/popups/UIPopup.h"

// What there is to read besides the current chapter. Each of its buttons is named like the page or the scene
// that it opens.
class UIPopupContents : public UIPopup {
public:
    CLASS(UIPopupContents, UIPopup)
    FIELDS(quiz)

    void Show() override;

    Ref<SceneObject> quiz;  // some chapters have none

protected:
    void Awake() override;

private:
    void Open(const std::string& name);
};
