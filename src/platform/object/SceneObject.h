#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/Ref.h"
#include "platform/base/Vector.h"
#include "platform/object/Matrix.h"

class Component;
class ClassInfo;
class Scene;
class Template;

enum class Inactive { Skip, Include };
enum class Placement { KeepLocal, KeepWorld };  // which transform stays as it is under a new parent

// A game object, one node in the tree of a scene: a name, a transform, components that make it do something,
// and children that follow it. Content describes it in a scene or in a template, the prefab that Instantiate
// copies (Template.h). The update loop and the coroutines belong to its components (Component.h).
//
// The transform is that of a rectangle. It hangs between two anchors in the parent's rectangle (0..1 on each
// axis), and `anchoredPosition` leads from there to the pivot, y up. In the world, away from any canvas,
// rectangles have no size and the anchored position is simply the local position.
class SceneObject : public RefTarget {
public:
    explicit SceneObject(std::string name = "");  // outside of any scene until it gets a parent or a scene
    ~SceneObject() override;

    // A new active object at the root of the active scene, or under `parent`.
    static SceneObject* Create(std::string name, SceneObject* parent = nullptr);

    std::string name;
    std::string tag;
    std::string ToString() const override { return name; }

    // ---- Activity
    void SetActive(bool active);
    bool IsActiveSelf() const { return activeSelf; }    // its own flag
    bool IsActive() const { return activeInTree; }      // its own and all parents', in a scene
    double ActiveSince() const { return activeSince; }  // in real time

    // ---- Hierarchy
    SceneObject* Parent() const { return parent; }
    void SetParent(SceneObject* parent, Placement placement = Placement::KeepWorld);  // as the last child
    std::vector<SceneObject*> Children() const { return children; }  // a copy: the loop may change the tree
    int ChildCount() const { return int(children.size()); }
    const std::vector<SceneObject*>& ChildList() const { return children; }  // for loops that change nothing
    SceneObject* Child(int index) const;                                     // null when out of range
    int SiblingIndex() const;
    void SetSiblingIndex(int index);  // later siblings draw on top; clamped to the range
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
    void DetachChildren();
    bool IsChildOf(const SceneObject* ancestor) const;  // also true for itself

    // "frame/title": children by name, or null. A plain name is looked for among the direct children.
    SceneObject* Find(std::string_view path) const;
    void Visit(Inactive inactive, const std::function<void(SceneObject&)>& visit) const;  // itself first

    Scene* GetScene() const { return scene; }  // null for templates
    void KeepAcrossScenes();                   // survives scene changes; moves to the root if it has a parent

    // The first active object of exactly this name, or all of them, active or not, in hierarchy order.
    static SceneObject* FindActive(std::string_view name);
    static std::vector<SceneObject*> FindAll(std::string_view name);

    // Ends it and its children now: OnDisable, then OnDestroy, then every Ref to them is null. The memory
    // stays until the end of the frame, so an object may destroy itself and finish what it was doing.
    void Destroy();

    // ---- Components; more in Component.h
    template <class T>
    T* AddComponent();
    Component* AddComponent(const ClassInfo& info);
    template <class T>
    T* GetComponent() const;
    template <class T>
    T* GetOrAddComponent();
    template <class T>
    std::vector<T*> GetComponents() const;
    template <class T>
    T* GetComponentInChildren(Inactive inactive = Inactive::Skip) const;  // itself first, depth first
    template <class T>
    std::vector<T*> GetComponentsInChildren(Inactive inactive = Inactive::Skip) const;
    template <class T>
    T* GetComponentInParents() const;                           // itself first, then the nearest
    Component* GetComponent(std::string_view className) const;  // also finds classes derived from it
    std::vector<Component*> GetComponents(const ClassInfo& info) const;
    std::vector<Component*> Components() const { return components; }
    // For loops that change nothing.
    const std::vector<Component*>& ComponentList() const { return components; }

    // ---- Local transform, relative to the parent
    Vector2 AnchoredPosition() const { return anchoredPosition; }
    void SetAnchoredPosition(Vector2 position);
    Vector3 LocalPosition() const;  // from the parent's pivot to this one's
    void SetLocalPosition(Vector3 position);
    Vector3 LocalRotation() const { return rotation; }  // degrees about x, y and z
    void SetLocalRotation(Vector3 degrees);
    Vector3 LocalScale() const { return scale; }
    void SetLocalScale(Vector3 scale);

    // ---- World transform; screen pixels within an overlay canvas
    Vector3 Position() const;
    void SetPosition(Vector3 position);
    float Rotation() const;  // about z, parents' included
    void SetRotation(float degrees);
    Vector3 WorldScale() const;
    const Matrix& LocalToWorld() const;
    Vector3 ToWorld(Vector3 localPoint) const;
    Vector3 ToLocal(Vector3 worldPoint) const;

    // ---- Rectangle
    Vector2 AnchorMin() const { return anchorMin; }
    Vector2 AnchorMax() const { return anchorMax; }
    Vector2 Pivot() const { return pivot; }
    Vector2 SizeDelta() const { return sizeDelta; }  // the size less what the anchors span
    void SetAnchors(Vector2 min, Vector2 max);
    void SetPivot(Vector2 pivot);
    void SetSizeDelta(Vector2 size);
    void SetOffsets(Vector2 min, Vector2 max);  // corners relative to their anchors
    Vector2 Size() const;
    void SetSize(Vector2 size);  // at the present anchors
    void SetWidth(float width) { SetSize({width, Size().y}); }
    void SetHeight(float height) { SetSize({Size().x, height}); }
    Rect LocalRect() const;                             // around the pivot
    void GetWorldCorners(Vector3 (&corners)[4]) const;  // from the lower left, clockwise

    // Called by canvases only: gives a root object the rectangle of the screen.
    void SetRootRect(Vector2 size, const Matrix& toWorld);
    void ClearRootRect();

    // Called when this object's size, children or activity change; the UI lays out again then.
    static void (*onLayoutChange)(SceneObject& object);

private:
    friend class Component;
    friend class Lifecycle;
    friend class Scenes;
    friend class TreeCopy;
    friend class TemplateReader;

    void Attach(Component* component);

    void Link(SceneObject* newParent, Scene* newScene);  // as the last child; runs no hooks
    void Unlink();
    void Join();  // after Link: runs the hooks
    void SetScene(Scene* newScene);
    std::vector<SceneObject*>* Siblings() const;  // the list that it stands in; null outside of any tree
    void KeepWorldTransform(const std::function<void()>& move);

    void UpdateActivity();  // after anything that may change IsActive: runs the hooks that this causes
    void MarkActive(bool active, std::vector<Component*>& changed);
    void EndComponents();
    void EndTreeReferences();

    void TransformChanged();  // marks the transform as dirty, and with it the children's
    void SizeChanged();
    void LayoutChanged();
    void UpdateTransform() const;
    Vector2 AnchorPoint() const;   // where the anchored position counts from, seen from the parent's pivot
    Matrix WorldRotation() const;  // the rotation alone, without position and scale

    SceneObject* parent = nullptr;
    std::vector<SceneObject*> children;
    std::vector<Component*> components;
    Scene* scene = nullptr;
    bool activeSelf = true;
    bool activeInTree = false;
    double activeSince = 0;
    bool destroying = false;
    // Templates that fields of its components refer to: they live at least as long.
    std::shared_ptr<std::vector<std::shared_ptr<Template>>> usedTemplates;

    Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vector2 anchoredPosition, sizeDelta;
    float z = 0;
    Vector3 rotation, scale{1, 1, 1};

    std::unique_ptr<std::pair<Vector2, Matrix>> rootRect;
    mutable Matrix toWorld;
    mutable Vector2 size;
    mutable bool transformIsCurrent = false;  // never true below an object where it is false
};
