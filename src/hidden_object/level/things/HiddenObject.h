#pragma once

#include "core/util/ObjectColorType.h"
#include "hidden_object/level/units/AbstractCoreUnit.h"

class ConveyorBeltItem;
class Drone;
class Material;

// What the combo bar has paid for a thing.
struct ScoreCashPair {
    float cash = 0;
    int score = 0;
};

// One thing to find in a level's picture. The belt lists it; the player taps it, which selects it, and hands
// it to a drone. In veiled levels it hides until it is tapped, or lit by a drone.
//
// Its own image only takes taps and is a quarter larger than the thing; the visible one lies in a child.
class HiddenObject : public AbstractCoreUnit {
public:
    CLASS(HiddenObject, AbstractCoreUnit)
    FIELDS(spriteMask, isMasking, conveyorBeltSprite, conveyorBeltTemplate)
    OPTIONAL(spriteMask, conveyorBeltSprite, conveyorBeltTemplate)

    // ---- In and out of play
    void Init() override;  // it can be found from now on, in a colour of those in play
    void Enable() override;
    void Disable() override;  // stays to be seen, but takes no taps
    void Reset() override;
    void Hide() override;
    Routine UpdateCycle() override;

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

    // ---- The veil: 0 is fully visible, 1 is gone
    void SetMaterial(std::shared_ptr<Material> material);  // a copy of its own
    enum class Change { Any, OnlyMore, OnlyLess };
    void TweenStealth(float seconds, float targetStrength, Change change = Change::Any, float delay = 0);
    float GetCurrentStealthStrength() const { return _currentStealthStrength; }
    void SetPair(HiddenObject* pendant) { _memoryPair = pendant; }

    // ---- Touch
    void OnPointerDown(PointerEvent event) override;
    void OnPointerExit(PointerEvent) override {}
    void Clicked(PointerEvent event) override;
    void Drag(PointerEvent event) override;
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

    // ---- Set in content
    std::shared_ptr<Sprite> conveyorBeltSprite;  // on the belt; none: its own picture
    std::shared_ptr<Sprite> spriteMask;          // shown in its place once it is found, with `isMasking`
    bool isMasking = false;
    Ref<SceneObject> conveyorBeltTemplate;

protected:
    void OnEnable() override;

private:
    float _currentStealthStrength = 0;
};
