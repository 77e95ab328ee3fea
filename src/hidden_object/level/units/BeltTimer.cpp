// The belt's timer: its stages, what happens when it has run out, and the bar that shows it.

#include <algorithm>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ComboBar.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "platform/base/Time.h"
#include "platform/object/Template.h"

void ConveyorBelt::ResetTimer() {
    timeIsUp = false;
    startTime = lastUpdate = Time::Now();
    currentStarDuration = 0;
    currentStage = int(starTimeDuration.size()) - 1;
    AssignColor();
}

// The database tells when each stage ends, counted backwards from the end of the window.
void ConveyorBelt::SetTimings(float extraTime) {
    constexpr const char* names[] = {"Green", "Yellow", "Purple", "Water", "Fire", "Max"};
    auto& ends = HOScriptableData::myInstance()->starPercentageDurations;
    for (const auto& row : G::GameDB().DB->StarRatings) {
        auto name = std::find(std::begin(names), std::end(names), row->StarName);
        if (name == std::end(names)) continue;
        bool isLast = name == std::end(names) - 1;
        ends[size_t(name - names)] = row->RatingWindow - (isLast ? 0 : extraTime);
    }

    float start = 0;
    for (size_t stage = 0; stage < ends.size(); start = ends[stage++]) {
        starTimeDuration[stage] = ends[stage] - start;
        if (stage >= RatingPositions.size()) continue;
        SceneObject& part = *RatingPositions[stage];
        part.SetAnchors({start / ends.back(), part.AnchorMin().y},
                        {ends[stage] / ends.back(), part.AnchorMax().y});
    }
    AssignColor();
}

Routine ConveyorBelt::UpdateCycle() {
    double now = Time::Now(), passed = now - lastUpdate;
    lastUpdate = now;
    if (CoreGameEngine::myInstance()->isPaused)
        startTime += passed;
    else
        currentStarDuration += passed;

    if (!ConveyorbeltItemsDone()) {
        if (currentStage > 0)
            StepDown();
        else if (!timeIsUp && now - startTime > itemLifetime)
            EndWindow();
    }
    SetProgress(float(1 - (Time::Now() - startTime) / itemLifetime));
    co_return;
}

void ConveyorBelt::StepDown() {
    if (currentStarDuration <= starTimeDuration[size_t(currentStage)]) return;
    if (currentStage-- == int(StarRatings::Fire))
        ComboBar::myInstance()->ReduceCombo(int(StarRatings::Water));
    currentStarDuration = 0;
    AssignColor();
}

void ConveyorBelt::EndWindow() {
    timeIsUp = true;
    const HOScriptableData& data = *HOScriptableData::myInstance();
    if (data.IsStealthMode()) return;
    ComboBar::myInstance()->AddPenalty(object, -25);
    if (!data.persistentConveyorbelt) DropItems();
}

void ConveyorBelt::DropItems() {
    GameHiddenObject& level = *G::GameHiddenObject();
    while (!conveyorbeltItems.empty()) {
        ConveyorBeltItem* item = conveyorbeltItems.front();
        HiddenObject* thing = item->hiddenObject;
        StartRoutine(ShowFall(item));
        RemoveItem(item);
        thing->image->tapTarget = false;
        UIPanelChallengeConditionChecker::myInstance()->AddMissedObject(1);
        if (HOScriptableData::myInstance()->restackConveyorbeltMissedObjects) {
            level.AddGameHiddenObjectToPool(thing);
            continue;
        }
        --level._numberObjectSelected;
        level.ReduceRemaining(1);
    }
    // The last one may have decided the level.
    if (level.isStarted && !level.isPaused) PopulateBelt();
}

// A grey copy falls, as the icon itself may be needed again immediately.
Routine ConveyorBelt::ShowFall(ConveyorBeltItem* item) {
    Ref<ConveyorBeltItem> copy = Instantiate(item, ConveyorBeltLayoutGroup->Parent());
    copy->object->SetPosition(item->object->Position());
    copy->imageIcon->color = Color::Gray;
    copy->imageIcon->tapTarget = false;
    copy->PlayExitAnimation();
    co_await WaitReal(Seconds(copy->exitAnimation ? copy->exitAnimation->length : 0));
    if (copy) copy->object->Destroy();
}

void ConveyorBelt::SetProgress(float value) {
    value = std::clamp(value, 0.0f, 1.0f);
    ProgressPosition->SetAnchors({value, ProgressPosition->AnchorMin().y},
                                 {value, ProgressPosition->AnchorMax().y});
    ProgressPosition->SetOffsets({-20, -20}, {20, 20});
    if (myProgressDotsMask) myProgressDotsMask->fillAmount = 1 - value;
}

void ConveyorBelt::AssignColor() {
    static constexpr Color starColors[] = {{0.5f, 0.5f, 0.5f}, {0, 1, 0}, {1, 0.92156863f, 0.015686275f},
                                           {0.5f, 0, 1},       {0, 0, 1}, {1, 0, 0}};
    if (myProgressDotsImage) myProgressDotsImage->color = starColors[currentStage];
}
