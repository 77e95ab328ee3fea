#pragma once

#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"

// Fades of whole panels. They change nothing but the alpha: whether the panel is active or can be pressed is
// up to the caller. A fade does not stop an earlier one on the same group; keep the tween to kill it.
class UIAnimation {
public:
    static constexpr Seconds DURATION_FADE = 0.5_s;

    // From nothing, and from everything.
    static Tween FadeIn(CanvasGroup* canvas, Seconds duration = DURATION_FADE, Action callback = {});
    static Tween FadeIn(CanvasGroup* canvas, Action callback);
    static Tween FadeOut(CanvasGroup* canvas, Seconds duration = DURATION_FADE, Action callback = {});
    static Tween FadeOut(CanvasGroup* canvas, Action callback);
    // From what is to be seen now.
    static Tween FadeInRelative(CanvasGroup* canvas, Seconds duration = DURATION_FADE, Action callback = {});
    static Tween FadeInRelative(CanvasGroup* canvas, Action callback);
    static Tween FadeOutRelative(CanvasGroup* canvas, Seconds duration = DURATION_FADE, Action callback = {});
    static Tween FadeOutRelative(CanvasGroup* canvas, Action callback);

    // For the caller to start:
    // Turns the image by `step` degrees, now and after every `delay`. Ends with the image alone.
    // An image that starts out turned moves on by that angle too, each time.
    static Routine RotateForever(Ref<Image> image, float step = 30, Seconds delay = 0.5_s);
    static Routine DelayCallbackCoroutine(Seconds delay, Action callback);
};
