#pragma once

#include "platform/object/Component.h"
#include "platform/text/DateTime.h"

class GameEngine;
class IEngine;
class UILoadingInitial;

// Carries the game from its first scene to the moment in which all engines run. One step leads to the next,
// in the order below.
class Initializer : public Component {
public:
    CLASS(Initializer, Component)
    FIELDS(panelLoadingInitial, inGameDebugConsole)

    // Reads the UI's pictures anew from the bundle that was downloaded for them.
    Routine loadMainBundle(Action callback);

protected:
    void Awake() override;
    void Start() override;
    void OnDisable() override;

private:
    Routine EndSecondRun();
    void OnFilesCopied();
    Routine InitAfterLoadingScreenLoaded();
    void initialize();
    void RegisterEngines(GameEngine& host);
    void OnAllEngineInitialized(IEngine& sender);

    Ref<UILoadingInitial> panelLoadingInitial;
    Ref<SceneObject> inGameDebugConsole;  // the log on the screen
    DateTime executionStart;
};

namespace G {
::Initializer* Initializer();  // of the first scene; null elsewhere
}
