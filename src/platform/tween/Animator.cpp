/*
 * Runs the state machine of each enabled animator and plays the clip of its current state. In a
 * frame, Advance first looks for a transition, enters the state it leads to, and then moves that
 * state's clip on through `player`. The game only writes into `values`; the transitions read them
 * there and use up the triggers. `current` points into the asset that `shown` holds, so the two
 * have to change together.
 */
#include "platform/tween/Animator.h"

#include <algorithm>

#include "platform/base/PerGame.h"
#include "platform/base/Time.h"

REGISTER_CLASS(Animator)

static PerGame<std::vector<Ref<Animator>>> enabledAnimators;

void Animator::UpdateAll() {
    // Walks a copy, because events of a clip may enable or disable animators and so change the
    // list.
    for (const Ref<Animator>& animator : std::vector(*enabledAnimators))
        if (animator) animator->Advance();
}

void Animator::OnEnable() {
    enabledAnimators->push_back(this);
}

void Animator::OnDisable() {
    std::erase(*enabledAnimators, this);
    // Without a current state the next Advance enters the first one. `values` stay as the game set
    // them.
    if (!object->IsActive()) current = nullptr;
}

// ---- What the game says

void Animator::SetTrigger(std::string_view name) {
    values[std::string(name)] = Value::Trigger;
}
void Animator::SetBool(std::string_view name, bool value) {
    values[std::string(name)] = value ? Value::On : Value::Off;
}
bool Animator::GetBool(std::string_view name) const {
    auto found = values.find(name);
    // A trigger not yet used counts as on, a name never set as off.
    return found != values.end() && found->second != Value::Off;
}

// ---- What it shows

void Animator::Advance() {
    if (!states || states->states.empty()) return;
    // `current` points into the old asset, which may be freed once `shown` lets go of it.
    if (shown != states) current = nullptr;
    shown = states;

    if (!current) {
        Enter(&states->states.front());
    } else {
        // At most one change a frame. Looking uses up triggers, so the state's own transitions are
        // asked only if none from any state holds.
        const AnimatorStates::State* next = FindNext(states->always);
        if (!next) next = FindNext(current->next);
        if (next) Enter(next);
    }
    if (!current->clip || (isAtEnd && !current->clip->loop)) return;
    // Its events may hide this object, which ends the state.
    const AnimatorStates::State* playing = current;
    bool ended = player.Advance(time, Time::Delta() * speed * playing->speed);
    // Stays true once a looping clip has been through, so "end" holds from its first round on.
    if (current == playing) isAtEnd |= ended;
}

void Animator::Enter(const AnimatorStates::State* state) {
    current = state;
    time = 0;
    // A state without a clip is at its end at once, so an "end" transition leaves it in the next
    // frame.
    isAtEnd = !state->clip;
    if (state->clip) player = ClipPlayer(state->clip, object);
}

const AnimatorStates::State* Animator::FindNext(const std::vector<AnimatorStates::Transition>& transitions) {
    for (const AnimatorStates::Transition& transition : transitions) {
        // A bool that stays on would else begin its state anew in each frame.
        if (&transitions == &states->always && transition.to == current->name &&
            !IsTriggered(transition.condition))
            continue;
        // The first that holds wins; the conditions after it are not tested and keep their
        // triggers.
        if (Holds(transition.condition)) return states->Find(transition.to);
    }
    return nullptr;
}

bool Animator::Holds(std::string_view condition) {
    if (condition == "end") return isAtEnd;
    if (condition.starts_with('!')) return !GetBool(condition.substr(1));
    if (!IsTriggered(condition)) return GetBool(condition);
    SetBool(condition, false);
    return true;
}

bool Animator::IsTriggered(std::string_view name) const {
    auto found = values.find(name);
    return found != values.end() && found->second == Value::Trigger;
}

std::vector<std::shared_ptr<AnimationClip>> Animator::Clips() const {
    std::vector<std::shared_ptr<AnimationClip>> clips;
    for (const AnimatorStates::State& state : states ? states->states : std::vector<AnimatorStates::State>())
        if (state.clip && !std::count(clips.begin(), clips.end(), state.clip)) clips.push_back(state.clip);
    return clips;
}

double Animator::ClipLength(std::string_view clipName) const {
    for (const auto& clip : Clips())
        if (clip->name == clipName) return clip->length;
    return 0;
}
