#pragma once

#include "ui/widgets/BusySign.h"

// Lies over a screen that sells for real money, and keeps the player from pressing anything until the store
// has answered. It opens after a while in any case: a purchase that is answered later still pays.
class StoreCover : public Component {
public:
    CLASS(StoreCover, Component)
    FIELDS(cover)

    Ref<BusySign> cover;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Close() { cover->Show(); }
    void Open() { cover->Hide(); }
};
