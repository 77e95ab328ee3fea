#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// Says why the game cannot open, and offers a way on: another run has it open, the saved game cannot be read,
// or the start has broken off.
class UILoadingError : public Component {
public:
    CLASS(UILoadingError, Component)
    FIELDS(panelError, textError, textDetails, buttonTry)

    Ref<SceneObject> panelError;
    Ref<Text> textError;
    Ref<Text> textDetails;  // for whoever reports it
    Ref<Button> buttonTry;

protected:
    void Start() override;

private:
    Routine WatchStart();
    void Show(const char* text, const char* wayOn, Action go);
};
