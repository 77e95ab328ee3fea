#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Text.h"

class IEngine;

// What the player sees from the first frame on until the game can be played.
class UILoadingInitial : public Component {
public:
    CLASS(UILoadingInitial, Component)
    FIELDS(panelLoadingMV, panelReady, textVersion)
    METHODS(OpenHome)

    void ShowLoadingMV();  // while something runs that has no progress to show
    void ShowLoadingSG() { ShowLoadingMV(); }
    void OpenHome();  // once everything is ready

protected:
    void Awake() override;

private:
    void Init(IEngine& engine);
    Routine ShowReady();

    Ref<SceneObject> panelLoadingMV;
    Ref<CanvasGroup> panelReady;
    Ref<Text> textVersion;
};
