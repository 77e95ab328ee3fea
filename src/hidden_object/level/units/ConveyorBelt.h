#pragma once

#include <array>

#include "hidden_object/level/units/AbstractCoreUnit.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

class ConveyorBeltItem;
class HiddenObject;
enum class ObjectColorType;

// Shows what to find next, and for how long it is worth most: its one timer leads from the best star stage,
// 5, down to 0. When it has run out the things fall off and others come. It also gives hints.
class ConveyorBelt : public AbstractCoreUnit {
public:
    CLASS(ConveyorBelt, AbstractCoreUnit)
    FIELDS(itemLifetime, ConveyorBeltLayoutGroup, HintText, hintInfinityIcon, hintIcon, HintPanelButton,
           RatingPositions, ProgressPosition, LightningStrike, Frost, myProgressDotsMask, myProgressDotsImage,
           enterAnimation)
    OPTIONAL(myProgressDotsMask, myProgressDotsImage, enterAnimation)

    static ConveyorBelt* myInstance();  // null outside of a level
    void Init() override;

    // ---- The row
    void PopulateBelt();
    bool AddItemFromPool();  // false when there is no more
    void RemoveItem(ConveyorBeltItem* item);
    void MoveRemainingItems(ConveyorBeltItem* item);  // those behind it close up; before it is removed
    void SetItemColors(ObjectColorType type);
    int PositionOnBelt(const HiddenObject* ho) const;  // -1: not on it
    // In stealth mode: the thing rides over the belt into the warehouse.
    void SeekAndDestroyClearItem(ConveyorBeltItem* item);

    // ---- The timer, in BeltTimer.cpp
    void ResetTimer();
    Routine UpdateCycle() override;

    void Clicked(PointerEvent) override {}  // only what lies on it answers

    // ---- Hints
    bool UseHint(ConveyorBeltItem* origin);  // from there onward; false when there was none to give
    void UseSuperGoggle();

    // ---- What boosters show
    void ShowLightning();
    void ShowFreezeProgress(float value);  // 0: thawed

    std::vector<Ref<ConveyorBeltItem>> conveyorbeltItems;
    int capacity = 1;
    int hintAmount = 5;
    int currentStage = 5;  // a StarRatings, Grey to Fire

    // ---- Set by its template
    float itemLifetime = 10;                   // seconds
    Ref<SceneObject> ConveyorBeltLayoutGroup;  // lays the icons out in a row
    Ref<Text> HintText;
    Ref<SceneObject> hintInfinityIcon;
    Ref<Image> hintIcon;  // pale while there is nothing to hint at
    Ref<Button> HintPanelButton;
    std::vector<Ref<SceneObject>> RatingPositions;  // the stages' parts of the progress bar
    Ref<SceneObject> ProgressPosition;              // the marker that travels along it
    Ref<SceneObject> LightningStrike;
    Ref<Image> Frost;
    Ref<Image> myProgressDotsMask, myProgressDotsImage;
    std::shared_ptr<AnimationClip> enterAnimation;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    static inline Ref<ConveyorBelt> current;

    void AddItem(ConveyorBeltItem* item);
    bool ConveyorbeltItemsDone() const;
    void SetTimings(float extraTime);
    void HintClicked() { UseHint(nullptr); }
    void PlayEnterAnimation() { PlayClip(enterAnimation); }
    void StepDown();
    void EndWindow();
    void DropItems();
    Routine ShowFall(ConveyorBeltItem* item);
    Routine Clear(Ref<ConveyorBeltItem> item);
    void LineUpForWarehouse();
    bool GiveHints(const ConveyorBeltItem* origin);
    void PayHint();
    void ShowHintAmount();
    void SetProgress(float value);
    void AssignColor();

    double startTime = 0;            // of the window, in game time
    double lastUpdate = 0;           // the same clock
    double currentStarDuration = 0;  // seconds in this stage
    std::array<float, 6> starTimeDuration{};
    bool timeIsUp = false;  // in this window
};
