/*
 * Reads a state machine from JSON and registers the asset kind that does so for the files of
 * "animators". The member "always" holds the transitions from any state, and every other member is
 * a state under its name. Targets are checked only after all states are read, because a transition
 * may lead to a state further down.
 */
#include "platform/assets/Resources.h"
#include "platform/reflect/Json.h"
#include "platform/tween/Animator.h"

REGISTER_CLASS(AnimatorStates)

namespace {

std::vector<AnimatorStates::Transition> ReadTransitions(const Json& json) {
    if (!json.AsObject()) json.Fail("expected {\"condition\": \"State\"}");
    std::vector<AnimatorStates::Transition> transitions;
    for (const auto& [condition, to] : *json.AsObject()) {
        if (!to.AsText()) to.Fail("expected the name of a state");
        transitions.push_back({condition, *to.AsText()});
    }
    return transitions;
}

AnimatorStates::State ReadState(const std::string& name, const Json& json) {
    // What a state leaves out keeps these values: no clip, normal speed, no transitions of its
    // own.
    AnimatorStates::State state{name, nullptr, 1, {}};
    if (!json.AsObject()) json.Fail("expected {...} for the state '" + name + "'");
    for (const auto& [member, value] : *json.AsObject()) {
        // A clip that is not text falls through to the last branch and fails there.
        if (member == "clip" && value.AsText()) {
            state.clip = Resources::Load<AnimationClip>(*value.AsText());
            if (!state.clip) value.Fail("there is no animation '" + *value.AsText() + "'");
        } else if (member == "speed") {
            ReadJson(value, state.speed);
        } else if (member == "next") {
            state.next = ReadTransitions(value);
        } else {
            value.Fail("did not expect this as '" + member + "'");
        }
    }
    return state;
}

// Checks the targets only. A condition may have any name, since one that the game never sets just
// counts as off.
void CheckTransitions(const Json& json, const AnimatorStates& states,
                      const std::vector<AnimatorStates::Transition>& transitions) {
    for (const AnimatorStates::Transition& transition : transitions)
        if (!states.Find(transition.to)) json.Fail("there is no state '" + transition.to + "'");
}

std::shared_ptr<Asset> ReadStates(const std::string&, const std::string&, std::string bytes) {
    return AnimatorStates::Read(bytes);
}
// Needed for its initialiser, which registers the kind when the program starts.
const bool isRegisteredAnimatorStates =
    AssetKind::Register({"AnimatorStates", "animators", {".json"}, ReadStates});

}  // namespace

std::shared_ptr<AnimatorStates> AnimatorStates::Read(std::string_view text) {
    auto result = std::make_shared<AnimatorStates>();
    Json json = Json::ParseContent(text);
    if (!json.AsObject()) json.Fail("expected {\"State\": {...}}");
    for (const auto& [name, value] : *json.AsObject()) {
        if (name == "always")
            result->always = ReadTransitions(value);
        else
            result->states.push_back(ReadState(name, value));
    }
    CheckTransitions(json, *result, result->always);
    // Find gives a value here, since each state was read from the member of that name.
    for (const State& state : result->states) CheckTransitions(*json.Find(state.name), *result, state.next);
    return result;
}

// The result points into `states` and holds only as long as that vector is not changed.
const AnimatorStates::State* AnimatorStates::Find(std::string_view name) const {
    for (const State& state : states)
        if (state.name == name) return &state;
    return nullptr;
}
