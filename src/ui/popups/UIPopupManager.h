#pragma once

#include "core/engine/Singletons.h"

// The one way to open a popup, and the order in which waiting ones appear.
class UIPopupManager : public SingletonPrefab<UIPopupManager> {
public:
    CLASS(UIPopupManager, Component)
};
