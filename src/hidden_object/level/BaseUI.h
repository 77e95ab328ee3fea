#pragma once

#include "platform/tween/Tween.h"
#include "platform/ui/BoxCollider.h"
#include "platform/ui/Image.h"
#include "platform/ui/Pointer.h"

ENUM(AnchorVertical, Bottom, Middle, Top, Stretch)
ENUM(AnchorHorizontal, Left, Center, Right, Stretch)

// The base of what players touch in a level: it tells taps from drags, and gives feedback with small
// animations that go on in real time, relative to the scale that Init has found.
class BaseUI : public Component,
               public PointerDownHandler,
               public PointerUpHandler,
               public PointerExitHandler {
public:
    CLASS(BaseUI, Component)

    virtual void Init();  // remembers where the object begins
    void RestoreStartPosition();
    virtual void Show() { object->SetActive(true); }
    virtual void Hide() { object->SetActive(false); }

    // ---- Feedback
    // Flies to a point in the world; there it vanishes, or lands as large as it was when it moves back.
    virtual void AnimateToDestination(SceneObject* destination, Action callback);
    virtual void AnimateToDestination(Vector2 destination, Action callback, bool isMovingBack);
    virtual void HighlightObject();
    virtual void QuickBumpObject() { QuickBumpObject(0.5_s, 0.5f); }
    virtual void QuickBumpObject(Seconds duration, float strength);
    virtual void DestroyObject();  // shrinks to nothing, and stays

    // ---- Touch
    virtual void Clicked(PointerEvent event);
    virtual void Drag(PointerEvent) {}     // in each frame
    virtual void Dragged(PointerEvent) {}  // the finger was lifted
    void OnPointerDown(PointerEvent event) override;
    void OnPointerUp(PointerEvent event) override;
    void OnPointerExit(PointerEvent event) override;

    // ---- Position in the parent
    SceneObject* rect() const { return object; }
    Vector2 GetPosition() const { return object->AnchoredPosition(); }
    void SetPosition(Vector2 position) { object->SetAnchoredPosition(position); }
    void SetPosition(AnchorVertical vAnchor, AnchorHorizontal hAnchor, Vector2 position);
    void SetAnchor(AnchorVertical vAnchor, AnchorHorizontal hAnchor);

    bool isAnimating = false;  // taps do not bump it meanwhile
    bool buttonDown = false;
    bool isDragging = false;
    bool dragAllowed = false;  // the level lets the player carry things
    Vector3 _originalLocalScale{1, 1, 1};

protected:
    void OnEnable() override;
    void OnDisable() override;
    virtual Routine DraggingRoutine(PointerEvent event);

    Vector2 _originalPosition;
    Ref<SceneObject> _originalParent;
    Sequence _seqTweenFounded{nullptr};

private:
    void PlayPunch(float strength, Seconds duration, Seconds wayBack);
    void AdjustBoxColliderSize(BoxCollider& collider, const Image& image);
    void EndPress();

    RoutineHandle draggingRoutine;
};
