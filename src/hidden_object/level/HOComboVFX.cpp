/*
 * Listens to the shared level state and answers on the combo bar: a new rating starts a
 * half-second flash of the explosion, a new combo count a short shake. A flash or shake that is
 * still running is ended first, so that two of them do not pile up.
 */
#include "hidden_object/level/HOComboVFX.h"

#include "platform/object/Template.h"

REGISTER_CLASS(HOComboVFX)

void HOComboVFX::Start() {
    ShowExplosion(false);
    HOData->starRating.Subscribe(this, [this](int rating) {
        flash.Stop();  // each is a whole one, however quickly they come
        ShowExplosion(false);
        if (object->IsActive()) flash = StartRoutine(ChangeComboColor(rating));
    });
    HOData->comboCounter.Subscribe(this, [this] { ShakeComboBar(); });
}

void HOComboVFX::OnDisable() {
    ShowExplosion(false);  // the flash ends here as well
}

void HOComboVFX::ShowExplosion(bool isShown) {
    if (explosionParticle) explosionParticle->object->SetActive(isShown);
}

// A rating outside 4 to 6 leaves the particles in their last colour, but the explosion still shows
// for its half second.
Routine HOComboVFX::ChangeComboColor(int rating) {
    if (rating >= 4 && rating <= 6) {
        Color color = rating == 6 ? fire : rating == 5 ? water : yellow;
        for (Particles* particles : {explosionParticle.Get(), shockwave.Get(), ember.Get()})
            if (particles) particles->color = color;
    }
    ShowExplosion(true);
    co_await Wait(0.5_s);
    ShowExplosion(false);
}

// The former effect goes in any case, so a rating below 4 just clears it.
void HOComboVFX::CreateComboVFX(int rating) {
    if (currentParticle) currentParticle->Destroy();
    SceneObject* original = rating == 6   ? fireParticle
                            : rating == 5 ? waterParticle
                            : rating == 4 ? yellowParticle
                                          : nullptr;
    if (original) currentParticle = Instantiate(original, object);
}

void HOComboVFX::ShakeComboBar() {
    shake.Complete();  // puts the bar back where it belongs
    shake = ShakePosition(parentTransform, 0.2_s, 10);
}
