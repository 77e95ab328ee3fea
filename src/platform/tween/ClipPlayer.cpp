/*
 * Plays a clip on an object. The constructor looks up once what each curve writes to, either a
 * setter from `members` or a field of a component, and Show writes the values for a time through
 * these bindings. Advance works out the new time, shows it and only then raises the events on the
 * way, so their methods find the object already moved. The bindings point into the clip's curves,
 * so they are good only while the player holds that clip.
 */
#include <algorithm>
#include <cmath>

#include "platform/tween/AnimationClip.h"

namespace {

using Numbers = AnimationClip::Numbers;

struct Member {
    std::string_view name;
    void (*write)(SceneObject& object, const Numbers& v);
};
// Bind compares the whole member name with these. "active" is on from 1 upwards, so 0.99 still
// hides the object.
const Member members[] = {
    {"pos",
     [](SceneObject& object, const Numbers& v) {
         object.SetAnchoredPosition({v[0], v[1]});
     }},
    {"size",
     [](SceneObject& object, const Numbers& v) {
         object.SetSizeDelta({v[0], v[1]});
     }},
    {"scale",
     [](SceneObject& object, const Numbers& v) {
         object.SetLocalScale({v[0], v[1], v[2]});
     }},
    {"rotation",
     [](SceneObject& object, const Numbers& v) {
         object.SetLocalRotation({v[0], v[1], v[2]});
     }},
    {"active", [](SceneObject& object, const Numbers& v) { object.SetActive(v[0] >= 1); }},
};

using Kind = TypeInfo::Kind;
// Has to agree with the cases of WriteField: a kind listed here without a case there would bind
// but never change.
constexpr Kind numberKinds[] = {Kind::Bool,    Kind::Int,     Kind::Float, Kind::Double,
                                Kind::Vector2, Kind::Vector3, Kind::Color};

void WriteField(Kind kind, void* field, const Numbers& v) {
    switch (kind) {
        case Kind::Bool: *static_cast<bool*>(field) = v[0] >= 1; break;
        // Rounds down, also below zero: 2.9 gives 2 and -0.5 gives -1.
        case Kind::Int: *static_cast<int*>(field) = int(std::floor(v[0])); break;
        case Kind::Float: *static_cast<float*>(field) = v[0]; break;
        case Kind::Double: *static_cast<double*>(field) = v[0]; break;
        case Kind::Vector2: *static_cast<Vector2*>(field) = {v[0], v[1]}; break;
        case Kind::Vector3: *static_cast<Vector3*>(field) = {v[0], v[1], v[2]}; break;
        case Kind::Color: *static_cast<Color*>(field) = {v[0], v[1], v[2], v[3]}; break;
        default: break;
    }
}

}  // namespace

// Needs a clip and an object, neither null. A curve that finds nothing to move is logged and left
// out, and the others still play.
ClipPlayer::ClipPlayer(std::shared_ptr<AnimationClip> playedClip, SceneObject* object)
    : clip(std::move(playedClip)), object(object) {
    for (const AnimationClip::Curve& curve : clip->curves) {
        Binding binding{&curve, curve.path.empty() ? object : object->Find(curve.path)};
        if (binding.object && Bind(binding))
            bindings.push_back(binding);
        else
            Log::Error("animation '" + clip->name + "': '" + object->name + "' has no '" +
                       (curve.path.empty() ? "" : curve.path + "/") + curve.member + "' that it could move");
    }
}

bool ClipPlayer::Bind(Binding& binding) const {
    const std::string& name = binding.curve->member;
    for (const Member& member : members)
        if (member.name == name) binding.write = member.write;
    if (binding.write) return true;

    size_t dot = name.find('.');
    // "Image.color" splits into the component "Image" and its field "color". A name without a dot
    // can only be one from `members`.
    if (dot == name.npos) return false;
    binding.component = binding.object->GetComponent(std::string_view(name).substr(0, dot));
    if (!binding.component) return false;
    binding.field = binding.component->GetClass().record().Find(name.substr(dot + 1));
    return binding.field &&
           std::count(std::begin(numberKinds), std::end(numberKinds), binding.field->type->kind);
}

void ClipPlayer::Show(double time) {
    // With a rate of 10, the time 0.37 shows the clip as at 0.3. The small addend keeps a product
    // just under a whole number from falling a step back. At the end nothing is rounded, so the
    // last keys are reached even between two steps.
    if (clip->rate > 0 && time < clip->length) time = std::floor(time * clip->rate + 1e-6) / clip->rate;
    for (const Binding& binding : bindings) {
        Numbers value = binding.curve->At(time);
        if (binding.write && binding.object) binding.write(*binding.object, value);
        if (!binding.component) continue;
        const ClassInfo& info = binding.component->GetClass();
        WriteField(binding.field->type->kind, binding.field->In(info.start(binding.component)), value);
    }
}

bool ClipPlayer::Advance(double& time, double seconds) {
    // With the object gone there is nothing left to play, which counts as the end.
    if (!object) return true;
    // No time has passed, as in a paused game: no event is raised and no end reported, or both
    // would come again in each such frame.
    if (seconds == 0) {
        Show(time);
        return false;
    }
    // Sums of frame times fall a little short of round numbers.
    double epsilon = seconds < 0 ? -1e-9 : 1e-9;
    double from = time, to = from + seconds, length = clip->length;
    bool isAtEnd = seconds < 0 ? to + epsilon <= 0 : to + epsilon >= length;
    bool wraps = isAtEnd && clip->loop && length > 0;
    // With a length of 2, going from 1.9 to 2.2 comes out at 0.2, and going back from 0.1 to -0.2
    // comes out at 1.8.
    if (wraps) to -= std::floor((to + epsilon) / length) * length;
    // Stops a clip that does not loop at its ends, and removes the tiny rest below 0 that epsilon
    // may leave after a wrap.
    time = to = std::clamp(to, 0.0, length);
    Show(to);

    // What happens at the present moment belongs to the next frame, unless there is none.
    std::shared_ptr<AnimationClip> playing = clip;  // an event may play another one
    for (const AnimationClip::AnimationEvent& event : playing->events) {
        double at = event.time;
        bool isAfterStart = seconds < 0 ? at <= from : at >= from;
        bool isBeforeNow = seconds < 0 ? at > to : at < to;
        // From 1 to 1.5, an event at 1 is raised now and one at 1.5 in the next frame; at the end
        // of a clip that does not loop, it is raised now. After a wrap from 1.9 to 0.2, those from
        // 1.9 on and those before 0.2 are due. Each is raised once at most, even if the step spans
        // several rounds.
        if (wraps ? isAfterStart || isBeforeNow : isAfterStart && (isBeforeNow || isAtEnd)) Raise(event);
    }
    return isAtEnd;
}

void ClipPlayer::Raise(const AnimationClip::AnimationEvent& event) const {
    if (!object) return;
    bool isKnown = false;
    std::string where = "animation '" + clip->name + "': " + event.method;
    // Every component that knows the method gets the call; the warning comes only if none does.
    for (Component* component : object->Components()) {
        if (component->HasEnded()) continue;
        TryRun(where, [&] { isKnown |= CallByName(*component, event.method, event.argument); });
    }
    if (!isKnown) Log::Warning(where + ": there is no such method on '" + object->name + "'");
}
