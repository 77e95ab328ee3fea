/*
 * Flattens the object tree of a canvas into a list in drawing order, parents before their
 * children, with the alpha, clip and tap state inherited from above already worked out. Drawing
 * walks the list forwards and the search for tap targets walks it backwards, so both agree on what
 * lies on top. World graphics that belong above the UI are set aside until DrawAbove empties their
 * queue.
 */
#include "platform/ui/ShownGraphics.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

#include "platform/draw/Camera.h"
#include "platform/draw/Renderer.h"
#include "platform/draw/WorldGraphic.h"
#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Graphic.h"

namespace {

struct Shown {
    Component* component;  // a Graphic or a WorldGraphic
    float alpha;
    int clip;  // an index into `clips`; 0 cuts nothing
    bool takesTaps;
    const Button* button;  // that gives way with it; null when it lies still
};

// What holds for everything below an object.
struct Surroundings {
    float alpha = 1;
    int clip = 0;
    bool takesTaps = true;
    const Button* button = nullptr;

    // Nested groups multiply: 0.5 within 0.5 shows at 0.25. Once a group has turned taps off, none
    // below it turns them on again.
    void Add(const CanvasGroup& group) {
        alpha *= group.alpha;
        takesTaps &= group.blocksTaps;
    }
};

struct ShownAbove {
    WorldGraphic* graphic;
    Matrix view;
    float alpha;
};
std::vector<ShownAbove> waiting;  // for DrawAbove

// One canvas as a flat list. Rebuilt for each use; only the memory is kept.
struct List {
    const Canvas* canvas = nullptr;
    std::vector<Shown> graphics;
    std::vector<Rect> clips;  // in target pixels, already cut by those around them
    Matrix view;              // from the world to target pixels
    bool isOverlay = true;    // both are the same then

    void Fill(Canvas& canvas);
    void Add(const SceneObject& object, Surroundings around);
    int AddClip(const SceneObject& object, int outer);
    Matrix TransformOf(const SceneObject& object) const {
        return isOverlay ? object.LocalToWorld() : view * object.LocalToWorld();
    }
    void Draw(const Shown& shown) const;
};

// Drawn smaller, towards the middle of the button.
Matrix ShrinkWithButton(Matrix transform, const Button& button) {
    float scale = button.ShownScale();
    Vector3 center = button.object->ToWorld(Vector3(button.object->LocalRect().Center()));
    // Axes and origin shrink alike, so the parts of a button keep their arrangement: at a scale of
    // 0.9, an origin 100 units from the button's center ends up 90 from it.
    return {transform.x * scale, transform.y * scale, transform.z * scale,
            center + (transform.origin - center) * scale};
}

// A point of the target in an object's own units, however that is rotated; none when it has no area.
std::optional<Vector2> ToLocal(const Matrix& transform, Vector2 point) {
    // The determinant of the two axes, for inverting them. Axes (2, 0) and (0, 4) give 8, and a
    // point (6, 8) away from the origin becomes (3, 2).
    float area = transform.x.x * transform.y.y - transform.y.x * transform.x.y;
    if (std::abs(area) < 1e-9f) return {};
    Vector2 d = point - Vector2(transform.origin);
    return Vector2{(d.x * transform.y.y - d.y * transform.y.x) / area,
                   (d.y * transform.x.x - d.x * transform.x.y) / area};
}

// Half a pixel within, or in the middle of what is thinner.
float Nearest(float point, float from, float length, float pixel) {
    // From 0 with a length of 10 and a pixel of 1, a point at 12 gives 9.5. Thinner than a pixel,
    // the limits of the clamp would cross.
    return length > pixel ? std::clamp(point, from + pixel / 2, from + length - pixel / 2)
                          : from + length / 2;
}

void List::Fill(Canvas& canvas) {
    graphics.clear();
    clips.assign(1, Rect());
    this->canvas = &canvas;
    const Camera* camera = canvas.EventCamera();
    isOverlay = !camera;
    view = camera ? camera->WorldToTarget() : Matrix();

    Surroundings around;
    // Groups above a nested canvas still fade it and turn off its taps. Clips above it are not
    // collected, so they do not cut it.
    for (const SceneObject* above = canvas.object->Parent(); above; above = above->Parent())
        for (Component* component : above->ComponentList())
            if (component->role == UIRole::CanvasGroup && component->IsEnabled())
                around.Add(*static_cast<CanvasGroup*>(component));
    Add(*canvas.object, around);
}

int List::AddClip(const SceneObject& object, int outer) {
    // An upright rectangle, also for a rotated object. Already cut by the outer clip, it can be
    // used alone, without the outer one in force.
    Rect area = TransformOf(object).Bounds(object.LocalRect());
    clips.push_back(outer ? area.Intersection(clips[outer]) : area);
    return int(clips.size()) - 1;
}

// Goes over the components twice, first to settle what holds here and then to list the graphics,
// so a group counts wherever it stands among them. `around` is a copy, which keeps changes from
// the siblings.
void List::Add(const SceneObject& object, Surroundings around) {
    int innerClip = around.clip;
    for (Component* component : object.ComponentList()) {
        if (component->role == UIRole::Canvas && component != canvas &&
            (!component->IsEnabled() || static_cast<Canvas*>(component)->order != 0))
            return;  // hidden, or drawn by its own order
        if (!component->IsEnabled()) continue;
        if (component->role == UIRole::Clip) innerClip = AddClip(object, around.clip);
        if (component->role == UIRole::CanvasGroup) around.Add(*static_cast<CanvasGroup*>(component));
        if (component->role == UIRole::Button && static_cast<Button*>(component)->ShownScale() < 1)
            around.button = static_cast<Button*>(component);
    }
    for (Component* component : object.ComponentList()) {
        if (!component->IsEnabled()) continue;
        if (component->role == UIRole::WorldGraphic)
            graphics.push_back({component, around.alpha, around.clip, false, nullptr});
        if (component->role != UIRole::Graphic) continue;
        auto graphic = static_cast<Graphic*>(component);
        // What is not maskable ignores clips for taps as well as for drawing.
        graphics.push_back({graphic, around.alpha, graphic->maskable ? around.clip : 0,
                            around.takesTaps && graphic->tapTarget, around.button});
    }
    // Only now, since a clip cuts the children and not the graphics of its own object.
    around.clip = innerClip;
    for (const SceneObject* child : object.ChildList())
        if (child->IsActiveSelf()) Add(*child, around);
}

void List::Draw(const Shown& shown) const {
    const SceneObject& object = *shown.component->object;
    if (shown.component->role == UIRole::WorldGraphic)
        return static_cast<WorldGraphic*>(shown.component)->Draw(view, shown.alpha);
    Matrix transform =
        shown.button ? view * ShrinkWithButton(object.LocalToWorld(), *shown.button) : TransformOf(object);
    auto graphic = static_cast<Graphic*>(shown.component);
    DrawContext context{transform, object.LocalRect(), shown.alpha};
    shown.alpha > 0 ? graphic->Draw(context) : graphic->PrepareToDraw(context);
}

bool IsAboveAll(const Component* component) {
    return component->role == UIRole::WorldGraphic &&
           static_cast<const WorldGraphic*>(component)->layer == SortingLayer::AboveUI;
}

// The reference shows the latest canvas only: the next call refills the same list, so finish with
// one canvas before asking for another.
List& ListOf(Canvas& canvas) {
    static List list;
    list.Fill(canvas);
    return list;
}

}  // namespace

void ShownGraphics::Draw(Canvas& canvas) {
    const List& list = ListOf(canvas);
    int clip = 0;
    for (const Shown& shown : list.graphics) {
        // Unseen graphics still go through List::Draw, which only prepares them; unseen world
        // graphics are skipped.
        if (shown.alpha <= 0) {
            if (shown.component->role == UIRole::Graphic) list.Draw(shown);
            continue;
        }
        if (IsAboveAll(shown.component)) {
            waiting.push_back({static_cast<WorldGraphic*>(shown.component), list.view, shown.alpha});
            continue;
        }
        // Neighbours with the same clip share one push, and the old clip is popped before the
        // next: 0, 1, 1, 2 gives push 1, pop, push 2.
        if (clip != shown.clip) {
            if (clip) Renderer::PopClip();
            if (shown.clip) Renderer::PushClip(list.clips[shown.clip]);
            clip = shown.clip;
        }
        list.Draw(shown);
    }
    if (clip) Renderer::PopClip();
}

void ShownGraphics::DrawAbove() {
    for (const ShownAbove& above : std::exchange(waiting, {})) above.graphic->Draw(above.view, above.alpha);
}

// Shows `visit` each object that takes taps at the point, or would if it reached there, topmost first, until
// it returns true.
template <class Visit>
static void VisitTapTargets(Vector2 screenPoint, Visit visit) {
    std::vector<Canvas*> canvases = Canvas::InOrder();
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) {
        const Camera* camera = (*canvas)->EventCamera();
        if (camera && camera->target) continue;  // seen only in a picture

        const List& list = ListOf(**canvas);
        for (size_t i = list.graphics.size(); i-- > 0;) {
            const Shown& shown = list.graphics[i];
            if (!shown.takesTaps || (shown.clip && !list.clips[shown.clip].Contains(screenPoint))) continue;
            SceneObject* object = shown.component->object;
            // The full transform, without the shrinking that Draw applies: a button that gives way
            // keeps its whole touch area.
            if (visit(object, list.TransformOf(*object))) return;
        }
    }
}

SceneObject* ShownGraphics::FindTapTarget(Vector2 screenPoint) {
    SceneObject* found = nullptr;
    VisitTapTargets(screenPoint, [&](SceneObject* object, const Matrix& transform) {
        // Tested in the object's own units, so the empty corners around a rotated picture do not
        // count.
        std::optional<Vector2> point = ToLocal(transform, screenPoint);
        if (point && object->LocalRect().Contains(*point)) found = object;
        return found != nullptr;
    });
    return found;
}

std::vector<ShownGraphics::TapArea> ShownGraphics::TapAreasNear(Vector2 screenPoint, float distance) {
    Vector2 reach{distance, distance}, from = screenPoint - reach, to = screenPoint + reach;
    Rect around{from.x, from.y, distance * 2, distance * 2};
    std::vector<TapArea> areas;
    VisitTapTargets(screenPoint, [&](SceneObject* object, const Matrix& transform) {
        Rect rect = object->LocalRect(), area = transform.Bounds(rect);
        std::optional<Vector2> point = ToLocal(transform, screenPoint);
        if (!point || !area.Intersects(around)) return false;

        // Pixels per unit along each side. At 2 pixels per unit and a width of 40 from 0, a point
        // at 50 has its nearest at 39.75, half a pixel inside, and the way there is -20.5 pixels.
        Vector2 unit{Vector2(transform.x).Length(), Vector2(transform.y).Length()};
        Vector2 nearest{Nearest(point->x, rect.x, rect.width, 1 / unit.x),
                        Nearest(point->y, rect.y, rect.height, 1 / unit.y)};
        areas.push_back({object,
                         area,
                         {rect.width * unit.x, rect.height * unit.y},
                         Vector2(transform.Point(nearest)),
                         {(nearest.x - point->x) * unit.x, (nearest.y - point->y) * unit.y}});
        // With two opposite corners inside an upright rectangle the whole square is, so the search
        // ends here, also for the canvases below.
        return area.Contains(from) && area.Contains(to);
    });
    return areas;
}
