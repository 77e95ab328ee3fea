/*
 * Plays a list of sprites on two layers. Enabling starts Play, which calls ShowStep for each
 * picture; this sets up the layers and then either waits or fades with CrossFade. SetColor and
 * SetSprite write to images and sprite renderers alike, while EnableLayers decides which kind is
 * seen. TargetColor is read whenever a colour is worked out, so a new tint shows while the
 * animation runs.
 */
#include "ui/effects/SpriteAnimation.h"

#include "core/util/ListUtil.h"
#include "platform/base/Time.h"

REGISTER_CLASS(SpriteAnimation)

namespace {

constexpr Color Full{1, 1, 1, 1}, Off{1, 1, 1, 0}, OneThird{1, 1, 1, 0.33f}, TwoThirds{1, 1, 1, 0.66f};

}  // namespace

void SpriteAnimation::OnEnable() {
    activeRoutine = StartRoutine(Play());
}
void SpriteAnimation::OnDisable() {
    activeRoutine.Stop();
}

void SpriteAnimation::ChangeColor(Color newColor, bool overrideAlpha, bool MultiplyAlpha) {
    // With a tint alpha of 0.5 and a new one of 0.4, the result is 0.5 without overrideAlpha, 0.4
    // with it, and 0.2 with both flags. MultiplyAlpha alone has no effect, and repeated calls with
    // both multiply again.
    if (!overrideAlpha) newColor.a = TargetColor.a;
    if (overrideAlpha && MultiplyAlpha) newColor.a *= TargetColor.a;
    TargetColor = newColor;
}

// ---- Playing

Routine SpriteAnimation::Play() {
    // Read once, so pictures added later count from the next enabling.
    int count = int(spriteList.size());
    if (count == 0) co_return;
    for (int current = 0; current < count; ++current) {
        // Done for each picture, so that a change of isUsingSpriteRenderer shows at the next one.
        EnableLayers();
        co_await ShowStep(current, (current + 1) % count);
        // Without a length no step waits, and a looping animation would never give up control.
        if (frameLength <= 0) co_await EndOfFrame();
        // The loop's own increment turns -1 into 0, the first picture.
        if (isLooping && current == count - 1) current = -1;
    }
}

// The picture that fades in on the second layer is the one that the next step shows on the first.
Routine SpriteAnimation::ShowStep(int current, int next) {
    // Also completes the fade of the step before, which stops just short of its end.
    SetColor(1, Full * TargetColor);
    SetColor(2, Off * TargetColor);
    SetSprite(1, current);
    if (animationMode == AnimationMode::swap) {
        if (frameLength > 0) co_await Wait(Seconds(frameLength));
        co_return;
    }
    SetSprite(2, next);
    // The first layer stays full underneath, so the background does not show through while the
    // next picture comes in.
    if (animationMode == AnimationMode::fadeIn)
        co_await CrossFade(Clock::Real, Time::RealNow() + frameLength, std::nullopt, {Off, Full});
    if (animationMode == AnimationMode::fadeInOut)
        co_await CrossFade(Clock::Real, Time::RealNow() + frameLength, Fade{Full, Off}, {Off, Full});
    if (animationMode == AnimationMode::fadeInOutThirds) co_await FadeThirds();
}

// The coming picture leads, so that there is no dip in brightness halfway.
Routine SpriteAnimation::FadeThirds() {
    // All three ends count from one start, so a late frame in one part does not lengthen the
    // whole. For a length of 1 second they lie at 0.33, 0.66 and 1. Unlike the other fades, this
    // one follows the game clock.
    double start = Time::Now(), third = 0.33 * frameLength;
    bool isTinted = !isUsingSpriteRenderer;
    co_await CrossFade(Clock::Game, start + third, std::nullopt, {Off, OneThird, isTinted, isTinted});
    co_await CrossFade(Clock::Game, start + third * 2, Fade{Full, OneThird}, {OneThird, TwoThirds});
    co_await CrossFade(Clock::Game, start + frameLength, Fade{OneThird, Off, false},
                       {TwoThirds, Full, false});
}

Routine SpriteAnimation::CrossFade(Clock clock, double end, std::optional<Fade> first, Fade second) {
    bool isReal = clock == Clock::Real;
    double start = isReal ? Time::RealNow() : Time::Now();
    // Keeps t from 0 to below 1. If the end is not after the start nothing is written, which also
    // avoids a division by zero.
    for (double now = start; now < end; now = isReal ? Time::RealNow() : Time::Now()) {
        float t = float((now - start) / (end - start));
        if (first) SetColor(1, At(*first, t));
        SetColor(2, At(second, t));
        // The pause must follow the clock that measures the fade, or a real-time fade would stall
        // while game time stands still.
        Seconds pause(fadeRefreshRate);
        co_await (isReal ? WaitReal(pause) : Wait(pause));
    }
}

// ---- The layers

void SpriteAnimation::EnableLayers() {
    for (Component* image : {image1.Get(), image2.Get()})
        if (image) image->SetEnabled(!isUsingSpriteRenderer);
    for (Component* renderer : {spriteRenderer1.Get(), spriteRenderer2.Get()})
        if (renderer) renderer->SetEnabled(isUsingSpriteRenderer);
}

void SpriteAnimation::SetColor(int layer, Color color) {
    if (Image* image = layer == 1 ? image1 : image2) image->color = color;
    if (SpriteRenderer* renderer = layer == 1 ? spriteRenderer1 : spriteRenderer2) renderer->color = color;
}

void SpriteAnimation::SetSprite(int layer, int index) {
    std::shared_ptr<Sprite> sprite = ListUtil::SafeGet(spriteList, index);
    if (Image* image = layer == 1 ? image1 : image2) image->sprite = sprite;
    if (SpriteRenderer* renderer = layer == 1 ? spriteRenderer1 : spriteRenderer2) renderer->sprite = sprite;
}

Color SpriteAnimation::At(const Fade& fade, float t) const {
    return Lerp(fade.isFromTinted ? fade.from * TargetColor : fade.from,
                fade.isToTinted ? fade.to * TargetColor : fade.to, t);
}
