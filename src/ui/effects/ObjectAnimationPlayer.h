#pragma once

#include "platform/tween/Animation.h"

// Plays a clip on a copy of something in the scene, from any point of it, so that many beside each other do
// not move alike. It goes on at its own pace while the game is slowed down or paused.
class ObjectAnimationPlayer : public Component {
public:
    CLASS(ObjectAnimationPlayer, Component)
    FIELDS(_animation, _intensity, _speed, ObjectPlaceholder, randomStartpoint)

    Ref<Animation> _animation;
    float _intensity = 1;  // how far the clip moves things; their own size stays. Counts at every enabling
    float _speed = 1;      // changes nothing: the clip always plays at its own pace
    Ref<SceneObject> ObjectPlaceholder;  // its first child is what is animated
    bool randomStartpoint = true;

protected:
    void OnEnable() override;
};
