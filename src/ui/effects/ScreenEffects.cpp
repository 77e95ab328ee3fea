/*
 * Both effects start two endless tweens in Start, each on one setting of the volume's profile.
 * Swing builds them, and they run independently of each other.
 */
#include "ui/effects/ScreenEffects.h"

#include "platform/tween/Tween.h"

REGISTER_CLASS(KaleidoscopeVFX)
REGISTER_CLASS(ZapVFX)
REGISTER_CLASS(DistortEffect)

// Lets a setting of the profile go back and forth for ever.
static void Swing(const Ref<PostProcessVolume>& volume, float PostProcessProfile::*setting, float from,
                  float to, Seconds duration, Ease ease) {
    // Without a volume or a profile the effect does nothing.
    if (!volume || !volume->profile) return;
    auto profile = volume->profile;
    profile.get()->*setting = from;
    // A fixed start, whatever the profile holds when the tween asks.
    auto get = [from] { return from; };
    // Holds on to this profile, so a volume that gets another one later is not followed.
    auto set = [profile, setting](double now) { profile.get()->*setting = float(now); };
    TweenTo(volume, get, set, to, duration).SetEase(ease).SetLoops(Endless, LoopType::PingPong);
}

void KaleidoscopeVFX::Start() {
    Swing(kaleiProfile, &PostProcessProfile::distortion, 100, -100, 10_s, Ease::Linear);
    Swing(kaleiProfile, &PostProcessProfile::scale, 1, 2, 10_s, Ease::Linear);
}

void ZapVFX::Start() {
    // One way takes a second here, in which the aberration goes there and back.
    Swing(zapProfile, &PostProcessProfile::temperature, 0, -100, 1_s, Ease::OutQuad);
    Swing(zapProfile, &PostProcessProfile::aberration, 0, 1, 0.5_s, Ease::OutQuad);
}
