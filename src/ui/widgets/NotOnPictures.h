#pragma once

#include "platform/ui/Canvas.h"

// Belongs to a control that is of no use on a picture which the player shares: it is not to be seen there.
class NotOnPictures : public CanvasGroup {
public:
    CLASS(NotOnPictures, CanvasGroup)

    static void HideAll(bool hide);

protected:
    void Awake() override;
};
