/*
 * Listens to two values of HOData from the start on: a star rating colours the explosion and shows
 * it for half a second, and the combo counter shakes the bar. CreateComboVFX works apart from
 * these routines and replaces the one effect it keeps.
 */
#include "ui/effects/HOComboVFX.h"

#include "platform/object/Template.h"
#include "platform/tween/Tween.h"

REGISTER_CLASS(HOComboVFX)

void HOComboVFX::Start() {
    explosionParticle->object->SetActive(false);
    HOData->starRating.Subscribe(this, [this](int rating) {
        // A rating that comes while the object is hidden is passed over, not made up for later.
        if (object->IsActive()) StartRoutine(ChangeComboColor(rating));
    });
    HOData->comboCounter.Subscribe(this, [this] { ShakeComboBar(); });
}

Routine HOComboVFX::ChangeComboColor(int rating) {
    // Other ratings leave the colours as they are, but still set off the explosion.
    if (rating >= 4 && rating <= 6) {
        Color color = rating == 6 ? fire : rating == 5 ? water : yellow;
        for (Particles* particles : {explosionParticle.Get(), shockwave.Get(), ember.Get()})
            if (particles) particles->color = color;
    }
    explosionParticle->object->SetActive(true);
    co_await Wait(0.5_s);
    // Asked again, because the particles may have gone during the wait.
    if (explosionParticle) explosionParticle->object->SetActive(false);
}

void HOComboVFX::CreateComboVFX(int rating) {
    // The old effect goes in any case, so a rating outside 4 to 6 just clears it.
    if (currentParticle) currentParticle->Destroy();
    SceneObject* original = rating == 6   ? fireParticle
                            : rating == 5 ? waterParticle
                            : rating == 4 ? yellowParticle
                                          : nullptr;
    if (original) currentParticle = Instantiate(original, object);
}

void HOComboVFX::ShakeComboBar() {
    ShakePosition(parentTransform, 0.2_s, 10);
}
