#pragma once

#include "platform/object/Component.h"

// Lets its object survive scene changes.
class DontDestroyOnLoadExtension : public Component {
public:
    CLASS(DontDestroyOnLoadExtension, Component)

protected:
    void OnEnable() override { object->KeepAcrossScenes(); }
};
