#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// Asks a new player for consent to the privacy agreement. The loading screen waits for it, so it lies in the
// first scene and is active there.
class UIPanelPrivacy : public Component {
public:
    CLASS(UIPanelPrivacy, Component)
    FIELDS(PrivacyContainer, AcceptButton, QuitButton, PrivacyText, ContainerButton)

    void AcceptPressed();
    void QuitPressed();  // asked again at the next start

    Ref<SceneObject> PrivacyContainer;
    Ref<Button> AcceptButton, QuitButton;
    Ref<Text> PrivacyText;
    Ref<SceneObject> ContainerButton;  // with the two buttons

protected:
    void Start() override;

private:
    Routine CheckPrivacy();
    void UnbindButtons();
};
