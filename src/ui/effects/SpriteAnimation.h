#pragma once

#include <optional>

#include "platform/draw/SpriteRenderer.h"
#include "platform/ui/Image.h"

// A flip-book: pictures that follow each other on two layers, by a swap or by fading over. It plays from the
// beginning each time it is enabled.
class SpriteAnimation : public Component {
public:
    MEMBER_ENUM(AnimationMode, swap, fadeIn, fadeInOut, fadeInOutThirds)
    CLASS(SpriteAnimation, Component)
    FIELDS(animationMode, frameLength, fadeRefreshRate, isLooping, isUsingSpriteRenderer, spriteList, image1,
           image2, spriteRenderer1, spriteRenderer2, TargetColor)
    OPTIONAL(image1, image2, spriteRenderer1, spriteRenderer2)

    // The tint shows from the next colour that the animation writes. Without `overrideAlpha` the tint keeps
    // its alpha; with `MultiplyAlpha` the new alpha is a part of it.
    void ChangeColor(Color newColor, bool overrideAlpha = true, bool MultiplyAlpha = false);

    AnimationMode animationMode = AnimationMode::swap;
    float frameLength = 0.033f;      // seconds that a picture, or a fade to the next one, takes; 0: a frame
    float fadeRefreshRate = 0.001f;  // seconds between two steps of a fade
    bool isLooping = true;
    bool isUsingSpriteRenderer = true;  // else the images
    std::vector<std::shared_ptr<Sprite>> spriteList;
    Ref<Image> image1, image2;
    Ref<SpriteRenderer> spriteRenderer1, spriteRenderer2;
    Color TargetColor;  // multiplied into every colour; stays when the pool uses the object again

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    enum class Clock { Game, Real };
    struct Fade {
        Color from, to;
        bool isFromTinted = true, isToTinted = true;
    };

    Routine Play();
    Routine ShowStep(int current, int next);
    Routine FadeThirds();
    Routine CrossFade(Clock clock, double end, std::optional<Fade> first, Fade second);

    void EnableLayers();
    void SetColor(int layer, Color color);
    void SetSprite(int layer, int index);
    Color At(const Fade& fade, float t) const;

    RoutineHandle activeRoutine;
};
