#pragma once

#include <deque>

#include "platform/tween/AnimationClip.h"

// Plays animation clips on its object, one at a time.
class Animation : public Component {
public:
    CLASS(Animation, Component)
    FIELDS(clip, clips, playOnEnable, realTime)

    std::shared_ptr<AnimationClip> clip;  // the default one
    std::vector<std::shared_ptr<AnimationClip>> clips;
    bool playOnEnable = true;  // plays the default clip each time it is enabled
    bool realTime = false;     // goes on at time scale 0

    // How a clip is played here; others play it in their own way.
    struct State {
        std::shared_ptr<AnimationClip> clip;
        double speed = 1;  // below 0 it plays backwards; set `time` to the end then
        double time = 0;   // where it is, or will begin; 0 again after its end
        double Length() const { return clip->length; }
    };
    // The default clip's when "", null when there is no such clip.
    State* GetState(std::string_view clipName = "");

    // False when there is no such clip. The one that played stops where it is.
    bool Play(std::string_view clipName = "");
    void Stop();  // and rewinds
    // Any clip when "".
    bool IsPlaying(std::string_view clipName = "") const;

    static void UpdateAll();  // called by the frame loop only

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Advance();

    std::deque<State> states;
    State* playing = nullptr;
    long playedInFrame = 0;
    ClipPlayer player;
};
