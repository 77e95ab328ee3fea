#pragma once

#include "platform/object/Component.h"

// The small menu at the edge. The back key closes it.
class StatusMenu : public Component {
public:
    CLASS(StatusMenu, Component)

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Close() { object->SetActive(false); }
};
