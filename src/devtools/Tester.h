#pragma once

#include "core/engine/Singletons.h"

class IEngine;

// Tries things out while the game runs.
class Tester : public SingletonBehaviour<Tester> {
public:
    CLASS(Tester, Component)

    void Initialize();

private:
    void OnEngineInitialized(IEngine& engine);
    void OnEngineStarted(IEngine& engine);
};
