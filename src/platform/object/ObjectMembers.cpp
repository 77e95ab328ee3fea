/*
 * Applies an object's own members from JSON to a SceneObject, through a table that pairs each name
 * with a reader. ReadObjectMembers goes through the table and not through the JSON, so the order
 * in the content does not matter. A reader refuses bad input by throwing JsonError, which is
 * caught for each member and handed to `report`, so that the remaining members are still read.
 */
#include "platform/object/ObjectMembers.h"

#include <algorithm>

namespace {

template <class T>
T Get(const Json& json) {
    // Refused before ReadJson sees it, so that a member written as null is reported.
    if (json.IsNull()) json.Fail("expected a value");
    T value{};
    ReadJson(json, value);
    return value;
}

struct Anchors {
    const char* name;
    Vector2 min, max;
};
const Anchors namedAnchors[] = {
    {"center", {0.5f, 0.5f}, {0.5f, 0.5f}},
    {"top", {0.5f, 1}, {0.5f, 1}},
    {"bottom", {0.5f, 0}, {0.5f, 0}},
    {"left", {0, 0.5f}, {0, 0.5f}},
    {"right", {1, 0.5f}, {1, 0.5f}},
    {"topLeft", {0, 1}, {0, 1}},
    {"topRight", {1, 1}, {1, 1}},
    {"bottomLeft", {0, 0}, {0, 0}},
    {"bottomRight", {1, 0}, {1, 0}},
    {"stretch", {0, 0}, {1, 1}},
    {"stretchTop", {0, 1}, {1, 1}},
    {"stretchMiddle", {0, 0.5f}, {1, 0.5f}},
    {"stretchBottom", {0, 0}, {1, 0}},
    {"stretchLeft", {0, 0}, {0, 1}},
    {"stretchCenter", {0.5f, 0}, {0.5f, 1}},
    {"stretchRight", {1, 0}, {1, 1}},
};

Anchors GetAnchors(const Json& json) {
    if (json.AsList()) {
        auto sides = Get<std::vector<float>>(json);
        if (sides.size() != 4) json.Fail("expected [minX, minY, maxX, maxY]");
        return {"", {sides[0], sides[1]}, {sides[2], sides[3]}};
    }
    auto name = Get<std::string>(json);
    for (const Anchors& anchors : namedAnchors)
        if (anchors.name == name) return anchors;
    json.Fail("there is no place '" + name + "'");
}

void ReadAt(SceneObject& object, const Json& json) {
    Anchors anchors = GetAnchors(json);
    object.SetAnchors(anchors.min, anchors.max);
    // Where the anchors of an axis meet, the pivot goes to that spot, otherwise to the middle:
    // topRight gives (1, 1), stretchTop (0.5, 1).
    auto pivot = [](float min, float max) { return min == max ? min : 0.5f; };
    object.SetPivot({pivot(anchors.min.x, anchors.max.x), pivot(anchors.min.y, anchors.max.y)});
}

void ReadPosition(SceneObject& object, const Json& json) {
    auto position = Get<Vector3>(json);
    object.SetLocalPosition(position);  // for the depth; what it hangs in is not known yet
    // Replaces the x and y worked out by the call before, so they count from the anchor point; z
    // stays.
    object.SetAnchoredPosition(Vector2(position));
}

void ReadMargins(SceneObject& object, const Json& json) {
    auto sides = Get<std::vector<float>>(json);
    if (sides.size() != 4) json.Fail("expected [left, bottom, right, top]");
    // Offsets grow to the right and up, hence the minus signs: [10, 20, 30, 40] becomes (10, 20)
    // and (-30, -40). This overwrites what `size` and `pos` have set.
    object.SetOffsets({sides[0], sides[1]}, {-sides[2], -sides[3]});
}

void ReadScale(SceneObject& object, const Json& json) {
    if (!json.AsList()) {
        auto scale = Get<float>(json);
        return object.SetLocalScale({scale, scale, scale});
    }
    auto scale = Get<Vector3>(json);
    // Two numbers scale only the plane; a z of 0 would leave the matrix without an inverse.
    if (json.AsList()->size() == 2) scale.z = 1;
    object.SetLocalScale(scale);
}

void ReadRotation(SceneObject& object, const Json& json) {
    // A single number turns about z, in the plane of the screen.
    object.SetLocalRotation(json.AsList() ? Get<Vector3>(json) : Vector3(0, 0, Get<float>(json)));
}

struct Member {
    const char* name;
    void (*read)(SceneObject& object, const Json& json);
};
// In the order in which they are read: margins count from the pivot, which `at` sets first.
const Member members[] = {
    {"name", [](SceneObject& object, const Json& json) { object.name = Get<std::string>(json); }},
    {"tag", [](SceneObject& object, const Json& json) { object.tag = Get<std::string>(json); }},
    {"active", [](SceneObject& object, const Json& json) { object.SetActive(Get<bool>(json)); }},
    {"at", ReadAt},
    {"pivot", [](SceneObject& object, const Json& json) { object.SetPivot(Get<Vector2>(json)); }},
    {"size", [](SceneObject& object, const Json& json) { object.SetSizeDelta(Get<Vector2>(json)); }},
    {"pos", ReadPosition},
    {"margins", ReadMargins},
    {"scale", ReadScale},
    {"rotation", ReadRotation},
};

}  // namespace

bool IsObjectMember(std::string_view name) {
    return std::any_of(std::begin(members), std::end(members),
                       [&](const Member& member) { return member.name == name; });
}

void ReadObjectMembers(SceneObject& object, const Json& json,
                       const std::function<void(const JsonError&)>& report) {
    for (const Member& member : members) {
        const Json* value = json.Find(member.name);
        if (!value) continue;
        try {
            // Readers parse and check their value before they set anything, so a member with a
            // malformed value leaves the object as it was.
            member.read(object, *value);
        } catch (const JsonError& error) {
            report(error);
        }
    }
}
