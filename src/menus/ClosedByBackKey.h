#pragma once

#include "platform/object/Component.h"

// For what opens without being a popup, such as a small menu: the back key closes it before anything below.
class ClosedByBackKey : public Component {
public:
    CLASS(ClosedByBackKey, Component)

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Close() { object->SetActive(false); }
};
