/*
 * Fades canvas groups and offers two small routines for timed work. FadeIn and FadeOut first set
 * the alpha to the opposite end, then hand over to the relative versions, which start from the
 * alpha they find. The overloads without a duration fill in DURATION_FADE.
 */
#include "ui/framework/UIAnimation.h"

#include "platform/ui/UiTween.h"

Tween UIAnimation::FadeInRelative(CanvasGroup* canvas, Seconds duration, Action callback) {
    return FadeTo(canvas, 1, duration).OnComplete(std::move(callback));
}

Tween UIAnimation::FadeOutRelative(CanvasGroup* canvas, Seconds duration, Action callback) {
    return FadeTo(canvas, 0, duration).OnComplete(std::move(callback));
}

Tween UIAnimation::FadeIn(CanvasGroup* canvas, Seconds duration, Action callback) {
    // Takes effect at once: a panel at 0.6 drops to 0 before it rises.
    canvas->alpha = 0;
    return FadeInRelative(canvas, duration, std::move(callback));
}

Tween UIAnimation::FadeOut(CanvasGroup* canvas, Seconds duration, Action callback) {
    canvas->alpha = 1;
    return FadeOutRelative(canvas, duration, std::move(callback));
}

Tween UIAnimation::FadeIn(CanvasGroup* canvas, Action callback) {
    // The duration has to be passed: with the callback alone this overload would call itself.
    return FadeIn(canvas, DURATION_FADE, std::move(callback));
}
Tween UIAnimation::FadeOut(CanvasGroup* canvas, Action callback) {
    return FadeOut(canvas, DURATION_FADE, std::move(callback));
}
Tween UIAnimation::FadeInRelative(CanvasGroup* canvas, Action callback) {
    return FadeInRelative(canvas, DURATION_FADE, std::move(callback));
}
Tween UIAnimation::FadeOutRelative(CanvasGroup* canvas, Action callback) {
    return FadeOutRelative(canvas, DURATION_FADE, std::move(callback));
}

Routine UIAnimation::RotateForever(Ref<Image> image, float step, Seconds delay) {
    if (!image) co_return;
    float start = image->object->LocalRotation().z;
    // Asked again after each wait, because the image may be destroyed meanwhile.
    while (image) {
        Vector3 rotation = image->object->LocalRotation();
        rotation.z += start + step;
        image->object->SetLocalRotation(rotation);
        co_await Wait(delay);
    }
}

Routine UIAnimation::DelayCallbackCoroutine(Seconds delay, Action callback) {
    co_await Wait(delay);
    callback();
}
