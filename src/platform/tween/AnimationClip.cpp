/*
 * Reads animation clips from JSON and works out a curve's value at a given time. Read goes through
 * the members of the top object and gives curves to ReadCurve and ReadKey, events to ReadEvent.
 * These check ranges and order, which At relies on without looking again. The helpers report bad
 * input through Json's Fail and go on as if it did not return: the lines behind it use the
 * pointers just tested.
 */
#include "platform/tween/AnimationClip.h"

#include <algorithm>
#include <cmath>

#include "platform/reflect/Json.h"

REGISTER_CLASS(AnimationClip)

namespace {

double ReadNumber(const Json& json) {
    // Anything but a number becomes NaN. The negated comparison below is true for NaN too, so one
    // test refuses both wrong types and huge values.
    double number = json.AsInt() ? double(*json.AsInt()) : json.AsDouble() ? *json.AsDouble() : NAN;
    if (!(std::abs(number) <= 1e9)) json.Fail("expected a number of a sensible size");
    return number;
}

// Times are in seconds from 0 to an hour: nothing longer is meant seriously.
double ReadTime(const Json& json) {
    double time = ReadNumber(json);
    if (!(time >= 0 && time <= 3600)) json.Fail("expected a time in seconds");
    return time;
}

// Brings each way of writing a value into the same row of numbers, with zeros in the places not
// given. true is 1, and a colour fills four places.
AnimationClip::Numbers ReadValue(const Json& json, const std::string& member) {
    if (const bool* flag = json.AsBool()) return {*flag ? 1.0f : 0.0f};
    if (const std::string* text = json.AsText()) {
        Color color;
        if (!Color::Parse(*text, color)) json.Fail("expected a number, [...] or a colour");
        return {color.r, color.g, color.b, color.a};
    }
    if (const Json::List* list = json.AsList()) {
        AnimationClip::Numbers numbers{};
        // Checked before the loop, which writes into an array of fixed size.
        if (list->size() > numbers.size()) json.Fail("too many numbers");
        for (size_t i = 0; i < list->size(); ++i) numbers[i] = float(ReadNumber((*list)[i]));
        return numbers;
    }
    float number = float(ReadNumber(json));
    // A single number means all three axes for a scale and the third one for a rotation; other
    // members take it in first place.
    if (member == "scale") return {number, number, number};
    if (member == "rotation") return {0, 0, number};
    return {number};
}

// [time, value] or [time, value, "Ease"]
AnimationClip::Key ReadKey(const Json& json, const std::string& member) {
    const Json::List* parts = json.AsList();
    if (!parts || parts->size() < 2 || parts->size() > 3)
        json.Fail("expected [time, value] or [time, value, \"Ease\"]");
    // The easing belongs to the way towards this key, as At uses that of the later key. On a first
    // key it has no effect.
    AnimationClip::Key key{ReadTime((*parts)[0]), ReadValue((*parts)[1], member), Ease::Linear};
    if (parts->size() == 3) {
        const std::string* name = (*parts)[2].AsText();
        std::optional<Ease> ease = name ? ParseEnumExactly<Ease>(*name) : std::nullopt;
        if (!ease) (*parts)[2].Fail("unknown easing");
        key.ease = *ease;
    }
    return key;
}

AnimationClip::Curve ReadCurve(const std::string& name, const Json& json) {
    // The last slash separates the object's path from the member: "Body/Arm/position" gives
    // "Body/Arm" and "position". Without a slash the path stays empty.
    size_t slash = name.rfind('/');
    AnimationClip::Curve curve;
    if (slash != name.npos) curve.path = name.substr(0, slash);
    curve.member = slash == name.npos ? name : name.substr(slash + 1);

    // At and Read both use the last key, so a curve needs at least one.
    if (!json.AsList() || json.AsList()->empty()) json.Fail("expected a list of keys for '" + name + "'");
    for (const Json& key : *json.AsList()) {
        curve.keys.push_back(ReadKey(key, curve.member));
        // Equal times are allowed and make a jump: with keys 5 and 9 both at second 1, the value
        // there is 9.
        if (curve.keys.size() > 1 && curve.keys.back().time < curve.keys[curve.keys.size() - 2].time)
            key.Fail("the keys' times do not ascend");
    }
    return curve;
}

// [time, "Method"] or [time, "Method", argument]
AnimationClip::AnimationEvent ReadEvent(const Json& json) {
    const Json::List* parts = json.AsList();
    if (!parts || parts->size() < 2 || parts->size() > 3 || !(*parts)[1].AsText())
        json.Fail("expected [time, \"Method\"] or [time, \"Method\", argument]");
    AnimationClip::AnimationEvent event{ReadTime((*parts)[0]), *(*parts)[1].AsText(), {}};
    if (parts->size() < 3) return event;
    const Json& argument = (*parts)[2];
    if (argument.AsText())
        event.argument = *argument.AsText();
    else if (argument.AsBool())
        event.argument = *argument.AsBool();
    else if (argument.AsInt())
        event.argument = int(ReadNumber(argument));
    else
        event.argument = float(ReadNumber(argument));
    return event;
}

std::shared_ptr<Asset> ReadClip(const std::string&, const std::string&, std::string bytes) {
    return AnimationClip::Read(bytes);
}
// The constant is there for its initializer, which registers ReadClip for this kind of asset.
const bool isRegisteredAnimationClip =
    AssetKind::Register({"AnimationClip", "animations", {".json"}, ReadClip});

}  // namespace

std::shared_ptr<AnimationClip> AnimationClip::Read(std::string_view text) {
    auto clip = std::make_shared<AnimationClip>();
    Json json = Json::ParseContent(text);
    if (!json.AsObject()) json.Fail("expected {...}");
    const Json* length = nullptr;
    for (const auto& [name, value] : *json.AsObject()) {
        if (name == "length") {
            // Only remembered for now: "length" may stand before the curves and events, and it has
            // to win over what they give.
            length = &value;
        } else if (name == "rate") {
            clip->rate = ReadNumber(value);
            if (clip->rate <= 0) value.Fail("expected a number above 0");
        } else if (name == "loop" && value.AsBool()) {
            clip->loop = *value.AsBool();
        } else if (name == "curves" && value.AsObject()) {
            for (const auto& [member, keys] : *value.AsObject())
                clip->curves.push_back(ReadCurve(member, keys));
        } else if (name == "events" && value.AsList()) {
            for (const Json& each : *value.AsList()) clip->events.push_back(ReadEvent(each));
        } else {
            // Reached by unknown names and also by known ones with the wrong type, such as "loop":
            // 1.
            value.Fail("did not expect this as '" + name + "'");
        }
    }
    // The keys ascend, so a curve's last one is its latest. Events are not checked for order, so
    // each one's time is compared.
    for (const Curve& curve : clip->curves) clip->length = std::max(clip->length, curve.keys.back().time);
    for (const AnimationEvent& event : clip->events) clip->length = std::max(clip->length, event.time);
    // A written length replaces the computed one even when it is shorter.
    if (length) clip->length = ReadTime(*length);
    return clip;
}

AnimationClip::Numbers AnimationClip::Curve::At(double time) const {
    // Finds the first key later than `time`. Before the first key its value holds, after the last
    // key that one's.
    auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                 [](double t, const Key& key) { return t < key.time; });
    if (next == keys.begin()) return next->value;
    if (next == keys.end()) return keys.back().value;
    const Key& last = *(next - 1);
    // `next` is later than `time` and `last` is not, so the divisor is above 0. Between keys at 0
    // and 2 seconds, time 0.5 gives 0.25 before easing.
    float t = Evaluate(next->ease, float((time - last.time) / (next->time - last.time)));
    Numbers value;
    for (size_t i = 0; i < value.size(); ++i) value[i] = last.value[i] + (next->value[i] - last.value[i]) * t;
    return value;
}
