#pragma once

#include "platform/object/Component.h"

// Shows every effect there is: the templates in Samples/Effects, one at a time. Their buttons set off what
// does not run by itself.
class SampleEffects : public Component {
public:
    CLASS(SampleEffects, Component)
    FIELDS(buttonEffect, stage)

    Ref<SceneObject> buttonEffect;  // copied for each effect
    Ref<SceneObject> stage;

protected:
    void Awake() override;
    void Update() override;

private:
    void Show(const std::string& effect);
    void OnButton(const std::string& name);

    Ref<SceneObject> shown;
};
