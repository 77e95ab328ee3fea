#pragma once

#include "core/util/ObjectColorType.h"
#include "hidden_object/level/units/AbstractCoreUnit.h"

class ConveyorBeltItem;
class Drone;
class Material;
class SpriteMask;

// What the combo bar has paid for a thing.
struct ScoreCashPair {
    float cash = 0;
    int score = 0;
};

// One thing to find in a level's picture. The belt lists it; the player taps it, which selects it, and hands
// it to a drone. In stealth mode it hides until it is tapped, or lit by a drone.
//
// Its own image only takes taps and is a quarter larger than the thing; the visible one lies in a child.
class HiddenObject : public AbstractCoreUnit {
public:
    CLASS(HiddenObject, AbstractCoreUnit)
    FIELDS(spriteMask, conveyorBeltSprite, conveyorBeltTemplate, _col)
    OPTIONAL(spriteMask, conveyorBeltSprite, conveyorBeltTemplate)

    // ---- In and out of play
    // It can be found from now on, in a colour of those in play; once more, too, when it has been found.
    void Init() override;
    void Enable();
    void Disable();  // stays to be seen, but takes no taps
    void Hide() override;

    // ---- On the belt
    void PutOnBelt();
    void RemoveFromBelt();
    void AssignColor(ObjectColorType newColor);  // the belt's icon follows

    // ---- Found
    void SelectObject();
    void DeselectObject();
    void SetDroneTarget();  // marks it as waiting for a drone
    void AnimateToDestination(SceneObject* destination, Action callback) override;
    using AbstractCoreUnit::AnimateToDestination;
    void CreateStarItem(int starRating);
    void RemoveStar();

    // Selected and not yet taken by a drone, in the order they were found.
    static std::vector<Ref<HiddenObject>>& currentSelectedHiddenObjects();
    static Ref<HiddenObject>& CurrentSelectedObject();  // in Memory: the first of a pair that is tried

    // ---- Hints
    void PlayHint();  // it pulses until it is found
    void StopHint();
    void AnimateShowYourSelf();
    SceneObject* highlightObject();  // the light around it, made when it is first asked for

    // ---- Stealth: 0 is fully visible, 1 is gone
    void SetMaterial(const std::shared_ptr<Material>& material);  // a copy of its own
    enum class Change { Any, OnlyMore, OnlyLess };
    void TweenStealth(float seconds, float targetStrength, Change change = Change::Any, float delay = 0);
    float GetCurrentStealthStrength() const { return _currentStealthStrength; }
    void SetPair(HiddenObject* pendant) { _memoryPair = pendant; }

    // ---- Touch
    void OnPointerDown(PointerEvent event) override;
    void OnPointerUp(PointerEvent event) override;
    void OnPointerExit(PointerEvent) override {}  // a finger may carry it anywhere
    void Clicked(PointerEvent event) override;
    void Drag(PointerEvent event) override;  // to a drone, where levels allow it
    void Dragged(PointerEvent event) override;

    bool isFounded = false;   // on its way to a drone, or gone
    bool isOnBelt = false;    // its icon shows there
    bool isSelected = false;  // found, and not yet sent away
    bool isHinting = false;
    ObjectColorType colorType = ObjectColorType::None;
    ScoreCashPair scoreCashPair;
    Ref<ConveyorBeltItem> conveyorBeltItem;
    Ref<HiddenObject> _memoryPair;  // its twin, in Memory
    Ref<Image> image;               // takes the taps
    Ref<Image> picture;             // what is seen
    bool isMasking = false;         // it shows `spriteMask` once it is found
    Vector3 startPosition;          // in its parent

    // ---- Set in content
    std::shared_ptr<Sprite> conveyorBeltSprite;  // on the belt; null: its own picture
    std::shared_ptr<Sprite> spriteMask;
    Ref<SceneObject> conveyorBeltTemplate;
    Color _col = Color::Clear;  // of the tap area

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    void MakePicture();
    void MakeBeltIcon();
    void CompleteTweens();
    void LieAbove(bool isAbove);  // in a layer of its own

    static HiddenObject* FirstOnBelt(Vector2 screenPoint);
    void MoveBehindNeighbours();
    void LeaveBelt();
    void LeaveStealth();
    void TryPair();
    void Rate();
    Routine ClearPair(Ref<HiddenObject> other);
    Routine HidePair(Ref<HiddenObject> other);

    void PutBack();
    Drone* NearestDrone(Vector3 position) const;
    void LinkTo(Drone* drone);

    Routine Pulse();
    void AddStealth();
    void SetStealthiness(float strength);

    std::shared_ptr<Sprite> _spriteOriginal;
    Color startColor;
    Ref<SceneObject> myStar, selectionObject, _highlightObject;
    Ref<Drone> selectedDrone;  // that it would go to if it were dropped now
    bool blocksGestures = false;
    RoutineHandle hintRoutine;
    Tween _tweenHintUsed;

    float _currentStealthStrength = 0, _stealthTargetStrength = 0;
    Tween stealthChange;
    Ref<SpriteMask> _spriteMask;
};
