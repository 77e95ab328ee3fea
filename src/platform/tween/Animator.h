#pragma once

#include <map>

#include "platform/tween/AnimationClip.h"

// A state machine: states that play a clip each, and the transitions between them. Read from
// content/animators/NAME.json; the form of these files is described in content/README.md.
class AnimatorStates : public Asset {
public:
    static constexpr const char* AssetType = "AnimatorStates";
    CLASS(AnimatorStates, Asset)

    struct Transition {
        std::string condition;  // a trigger or bool, "!name" for one that is off, "end" of the clip
        std::string to;
    };
    struct State {
        std::string name;
        std::shared_ptr<AnimationClip> clip;  // may be null
        double speed = 1;
        std::vector<Transition> next;
    };
    std::vector<State> states;       // begins with the first
    std::vector<Transition> always;  // from any state

    const State* Find(std::string_view name) const;
    static std::shared_ptr<AnimatorStates> Read(std::string_view text);  // throws JsonError
};

// Moves its object as the game's triggers and bools say. Disabled it stands still; when its object is hidden
// and shown again, it begins anew.
class Animator : public Component {
public:
    CLASS(Animator, Component)
    FIELDS(states, speed)

    std::shared_ptr<AnimatorStates> states;
    float speed = 1;

    void SetTrigger(std::string_view name);  // on until a state change has used it
    void SetBool(std::string_view name, bool value);
    bool GetBool(std::string_view name) const;

    std::vector<std::shared_ptr<AnimationClip>> Clips() const;
    double ClipLength(std::string_view clipName) const;  // in seconds; 0 when there is none of this name

    static void UpdateAll();  // called by the frame loop only

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Advance();
    void Enter(const AnimatorStates::State* state);
    const AnimatorStates::State* FindNext(const std::vector<AnimatorStates::Transition>& transitions);
    bool Holds(std::string_view condition);
    bool IsTriggered(std::string_view name) const;

    enum class Value { Off, On, Trigger };
    std::map<std::string, Value, std::less<>> values;
    std::shared_ptr<AnimatorStates> shown;  // whose state this is; `states` may be replaced
    const AnimatorStates::State* current = nullptr;
    ClipPlayer player;
    double time = 0;
    bool isAtEnd = false;
};
