// The transform of a SceneObject: position, rotation, scale and size.

#include <algorithm>

#include "platform/object/Scenes.h"

// ---- Computed on demand

void SceneObject::TransformChanged() {
    // The walk can end here: a child is only brought up to date after its parent, so below a stale
    // object all is stale already, except what a rootRect makes independent of it.
    if (!transformIsCurrent) return;
    transformIsCurrent = false;
    for (SceneObject* child : children) child->TransformChanged();
}

void SceneObject::UpdateTransform() const {
    if (transformIsCurrent) return;
    if (rootRect) {
        // A rootRect overrules everything else: parent, anchors, position, rotation and scale do
        // not count.
        std::tie(size, toWorld) = *rootRect;
    } else if (parent) {
        parent->UpdateTransform();
        // Anchors from 0 to 1 in a parent 200 wide, with a sizeDelta of -40, give a width of 160.
        size = (anchorMax - anchorMin) * parent->size + sizeDelta;
        toWorld = parent->toWorld * Matrix::TRS(LocalPosition(), rotation, scale);
    } else {
        size = sizeDelta;
        toWorld = Matrix::TRS(LocalPosition(), rotation, scale);
    }
    transformIsCurrent = true;
}

Vector2 SceneObject::AnchorPoint() const {
    if (!parent) return {};
    // The anchor at the pivot's share of the way from min to max, measured from the parent's
    // pivot: anchor 1, parent pivot 0.5 and parent width 200 give 100.
    Vector2 anchor = anchorMin + (anchorMax - anchorMin) * pivot;
    return (anchor - parent->pivot) * parent->Size();
}

// ---- Relative to the parent

void SceneObject::SetAnchoredPosition(Vector2 position) {
    if (anchoredPosition == position) return;
    anchoredPosition = position;
    TransformChanged();
}

Vector3 SceneObject::LocalPosition() const {
    Vector2 position = AnchorPoint() + anchoredPosition;
    return {position.x, position.y, z};
}

void SceneObject::SetLocalPosition(Vector3 position) {
    // Only the distance from the anchor point is stored, so the object moves along when the
    // parent's size changes later.
    anchoredPosition = Vector2(position) - AnchorPoint();
    z = position.z;
    TransformChanged();
}

void SceneObject::SetLocalRotation(Vector3 degrees) {
    rotation = degrees;
    TransformChanged();
}

void SceneObject::SetLocalScale(Vector3 newScale) {
    scale = newScale;
    TransformChanged();
}

// ---- In the world

const Matrix& SceneObject::LocalToWorld() const {
    UpdateTransform();
    return toWorld;
}

Vector3 SceneObject::Position() const {
    return LocalToWorld().origin;
}

void SceneObject::SetPosition(Vector3 position) {
    SetLocalPosition(parent ? parent->ToLocal(position) : position);
}

float SceneObject::Rotation() const {
    return rotation.z + (parent ? parent->Rotation() : 0);
}

void SceneObject::SetRotation(float degrees) {
    // Takes off what Rotation adds for the parents: 90 degrees below a parent at 30 are stored as
    // 60.
    SetLocalRotation({rotation.x, rotation.y, degrees - (parent ? parent->Rotation() : 0)});
}

Vector3 SceneObject::WorldScale() const {
    // The axes of the root matrix already contain the whole scale as their lengths, so the way up
    // the parents ends here.
    if (rootRect) {
        const Matrix& canvas = rootRect->second;
        return {canvas.x.Length(), canvas.y.Length(), canvas.z.Length()};
    }
    return parent ? scale * parent->WorldScale() : scale;
}

Vector3 SceneObject::ToWorld(Vector3 localPoint) const {
    return LocalToWorld().Point(localPoint);
}

Vector3 SceneObject::ToLocal(Vector3 worldPoint) const {
    // When the matrix has no inverse, Inverse gives the identity and the point comes back
    // unchanged.
    return LocalToWorld().Inverse().Point(worldPoint);
}

Matrix SceneObject::WorldRotation() const {
    // Without scale, as EulerAngles needs it in KeepWorldTransform.
    Matrix own = Matrix::TRS({}, rotation, {1, 1, 1});
    return parent ? parent->WorldRotation() * own : own;
}

void SceneObject::KeepWorldTransform(const std::function<void()>& move) {
    // All of this has to be measured before `move` changes the parent.
    Vector3 oldPosition = Position(), oldScale = WorldScale();
    Matrix oldRotation = WorldRotation(), oldParentRotation = parent ? parent->WorldRotation() : Matrix();
    move();
    Matrix parentRotation = parent ? parent->WorldRotation() : Matrix();
    // Skipped when the parents are turned alike, so that the angles stay as they were set: the way
    // through a matrix would turn 370 degrees into 10.
    if (parentRotation != oldParentRotation)
        rotation = (parentRotation.Inverse() * oldRotation).EulerAngles();

    Vector3 parentScale = parent ? parent->WorldScale() : Vector3(1, 1, 1);
    auto divide = [](float world, float parent, float present) {
        // Below a parent scaled to 0 no scale can restore the old one, so the present one stays.
        // Otherwise a world scale of 2 below a parent of 4 becomes 0.5.
        return parent == 0 ? present : world / parent;
    };
    scale = {divide(oldScale.x, parentScale.x, scale.x), divide(oldScale.y, parentScale.y, scale.y),
             divide(oldScale.z, parentScale.z, scale.z)};
    // This also marks the transform as stale, which the direct writes to rotation and scale have
    // not done.
    SetPosition(oldPosition);
}

// ---- Rectangle

void SceneObject::SetAnchors(Vector2 min, Vector2 max) {
    if (min == anchorMin && max == anchorMax) return;
    anchorMin = min;
    anchorMax = max;
    SizeChanged();
}

void SceneObject::SetPivot(Vector2 newPivot) {
    pivot = newPivot;
    TransformChanged();
}

void SceneObject::SetSizeDelta(Vector2 newSize) {
    if (newSize == sizeDelta) return;
    sizeDelta = newSize;
    SizeChanged();
}

void SceneObject::SetOffsets(Vector2 min, Vector2 max) {
    // The size goes first, as the position is worked out from the new sizeDelta: offsets 10 and
    // -30 with pivot 0.5 give a sizeDelta of -40 and a position of 10 - 20 = -10.
    SetSizeDelta(max - min);
    SetAnchoredPosition(min + sizeDelta * pivot);
}

Vector2 SceneObject::Size() const {
    UpdateTransform();
    return size;
}

void SceneObject::SetSize(Vector2 newSize) {
    // The reverse of UpdateTransform: 160 wide, stretched across a parent of 200, is stored as
    // -40.
    SetSizeDelta(parent ? newSize - (anchorMax - anchorMin) * parent->Size() : newSize);
}

Rect SceneObject::LocalRect() const {
    Vector2 own = Size();
    return {-pivot.x * own.x, -pivot.y * own.y, own.x, own.y};
}

void SceneObject::GetWorldCorners(Vector3 (&corners)[4]) const {
    Rect rect = LocalRect();
    // From the corner at the smallest x and y, up along y first, then around.
    corners[0] = ToWorld({rect.x, rect.y});
    corners[1] = ToWorld({rect.x, rect.y + rect.height});
    corners[2] = ToWorld({rect.x + rect.width, rect.y + rect.height});
    corners[3] = ToWorld({rect.x + rect.width, rect.y});
}

void SceneObject::SetRootRect(Vector2 newSize, const Matrix& newToWorld) {
    // Setting the same values again must not make the whole tree stale and lay it out anew.
    if (rootRect && rootRect->first == newSize && rootRect->second == newToWorld) return;
    rootRect = std::make_unique<std::pair<Vector2, Matrix>>(newSize, newToWorld);
    SizeChanged();
}

void SceneObject::ClearRootRect() {
    if (!rootRect) return;
    rootRect = nullptr;
    SizeChanged();
}

// ---- Telling the UI

void SceneObject::SizeChanged() {
    // Comes before LayoutChanged, so that a listener asking for the size gets the new one.
    TransformChanged();
    LayoutChanged();
    // Only children stretched between their anchors take their size from this one; the others at
    // most move, which TransformChanged has covered.
    for (SceneObject* child : children)
        if (child->anchorMin != child->anchorMax) child->SizeChanged();
}

void SceneObject::LayoutChanged() {
    if (onLayoutChange && scene) onLayoutChange(*this);
}
