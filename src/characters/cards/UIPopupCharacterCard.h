#pragma once

#include "ui/popups/UIPopup.h"

class Character;

// Who somebody is, and what players think of them.
class UIPopupCharacterCard : public UIPopup {
public:
    CLASS(UIPopupCharacterCard, UIPopup)
    static void DescribeMethods(MethodList& list);
    using UIPopup::Show;

    void Show(Character* character);
};
