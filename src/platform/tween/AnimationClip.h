#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/object/Component.h"
#include "platform/tween/Tween.h"

// How the parts of an object change over a few seconds, by keyframes. Read from content/animations/NAME.json;
// the form of these files is described in content/README.md.
class AnimationClip : public Asset {
public:
    static constexpr const char* AssetType = "AnimationClip";
    CLASS(AnimationClip, Asset)

    using Numbers = std::array<float, 4>;  // of a vector or colour; one number is the first
    struct Key {
        double time;
        Numbers value;
        Ease ease;  // from the key before to this one
    };
    struct Curve {
        std::string path;    // of the child, "" for the object itself
        std::string member;  // "pos", "Image.color"
        std::vector<Key> keys;

        Numbers At(double time) const;
    };
    struct AnimationEvent {
        double time;
        std::string method;  // from METHODS of a component on the object
        Variant argument;
    };

    double length = 0;
    bool loop = false;
    double rate = 0;  // steps a second; 0: one for each frame of the game
    std::vector<Curve> curves;
    std::vector<AnimationEvent> events;

    static std::shared_ptr<AnimationClip> Read(std::string_view text);  // throws JsonError
};

// A clip at work on one object.
class ClipPlayer {
public:
    ClipPlayer() = default;
    ClipPlayer(std::shared_ptr<AnimationClip> clip, SceneObject* object);

    // Moves `time` on, also backwards, shows the object as it is then, and raises the clip's events on the
    // way. True when the clip has reached its end; one that loops goes on from there.
    bool Advance(double& time, double seconds);

    const std::shared_ptr<AnimationClip>& Clip() const { return clip; }

private:
    // Where a curve writes to: a member of an object or a field of a component.
    struct Binding {
        const AnimationClip::Curve* curve;
        Ref<SceneObject> object;
        void (*write)(SceneObject& object, const AnimationClip::Numbers& value) = nullptr;
        Ref<Component> component;
        const FieldInfo* field = nullptr;
    };
    bool Bind(Binding& binding) const;
    void Show(double time);
    void Raise(const AnimationClip::AnimationEvent& event) const;

    std::shared_ptr<AnimationClip> clip;
    Ref<SceneObject> object;
    std::vector<Binding> bindings;
};
