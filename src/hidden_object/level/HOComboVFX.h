#pragma once

#include "hidden_object/level/HOScriptableData.h"
#include "platform/draw/Particles.h"
#include "platform/tween/Tween.h"

// The combo bar of a level: it shakes with each combo, and an explosion in the colour of the streak follows
// the rating.
class HOComboVFX : public Component {
public:
    CLASS(HOComboVFX, Component)
    FIELDS(yellow, water, fire, HOData, yellowParticle, waterParticle, fireParticle, explosionParticle, ember,
           shockwave, parentTransform)
    OPTIONAL(yellowParticle, waterParticle, fireParticle)

    Routine ChangeComboColor(int rating);
    void CreateComboVFX(int rating);  // the lasting effect of a streak, in place of the former one
    void ShakeComboBar();

    Color yellow, water, fire;  // of the ratings 4, 5 and 6
    std::shared_ptr<HOScriptableData> HOData = HOScriptableData::myInstance();
    Ref<SceneObject> yellowParticle, waterParticle, fireParticle;  // templates for CreateComboVFX
    Ref<Particles> explosionParticle, ember, shockwave;
    Ref<SceneObject> parentTransform;  // the combo bar
    Ref<SceneObject> currentParticle;

protected:
    void Start() override;
    void OnDisable() override;

private:
    void ShowExplosion(bool isShown);

    RoutineHandle flash;
    Tween shake;
};
