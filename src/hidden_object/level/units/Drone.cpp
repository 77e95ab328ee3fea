#include "hidden_object/level/units/Drone.h"

#include <algorithm>

#include "core/util/Helper.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ComboBar.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/LightningBolt.h"
#include "hidden_object/level/units/Warehouse.h"
#include "platform/base/Time.h"
#include "platform/object/SpawnPool.h"

REGISTER_CLASS(Drone)

static HOScriptableData& Data() {
    return *HOScriptableData::myInstance();
}

static bool IsPaused() {
    CoreGameEngine* level = CoreGameEngine::myInstance();
    return !level || level->isPaused;
}

void Drone::OnEnable() {
    myImage = GetComponent<Image>();
    Super::OnEnable();
    Init();
}

void Drone::Init() {
    Super::Init();
    capacity = std::max(Data().droneCapacity, 1);
    unloadSpeedSeconds = Data().droneProcessingSpeed * Warehouse::ProcessingFactor();
    UpdateDroneCapacity();
    if (!cage) cage = DroneImage->object->LocalPosition();
    Data().droneFull[colorType] = false;
    isLocked = Data().dronesLocked || !std::ranges::count(Data().availableColorList, colorType);
    isAutomated = Data().droneAutomation;

    lockedImage->SetActive(isLocked);
    DroneImage->SetEnabled(!isLocked);
    UnloadBar->SetEnabled(!isLocked);
    if (myImage) myImage->SetEnabled(!isLocked);
    UnloadBar->object->SetActive(Data().IsStealthMode());
    DroneSelectedIcon->color = Helper::GetColorByType(colorType);
    DroneSelectedIcon->object->SetActive(false);
    Register();
}

void Drone::SetSprite(std::shared_ptr<Sprite> sprite) {
    DroneImage->ShowSprite(std::move(sprite));
}

// ---- Its load

bool Drone::AddItem(ConveyorBeltItem* item) {
    if (!HasCapacity() || std::find(items.begin(), items.end(), item) != items.end()) return false;
    items.push_back(item);
    UpdateDroneCapacity();
    return true;
}

void Drone::RemoveItem(ConveyorBeltItem* item) {
    std::erase(items, item);
    UpdateDroneCapacity();
}

void Drone::UpdateDroneCapacity() {
    amountText->SetText(std::to_string(items.size()) + "/" + std::to_string(capacity));
}

void Drone::SelectDrone() {
    Ref<Drone>& selected = G::GameHiddenObject()->currentlySelectedDrone;
    if (selected) selected->DroneSelectedIcon->object->SetActive(false);
    selected = this;
    DroneSelectedIcon->object->SetActive(!isLocked);
}

void Drone::OnPointerDown(PointerEvent event) {
    Super::OnPointerDown(event);
    Use();
    longPress.Stop();
    if (event && !isLocked) longPress = StartRoutine(SwitchColors(event));
}

void Drone::DroneClickedCallback() {
    ConveyorBelt::myInstance()->AddItemFromPool();
}

Routine Drone::SwitchColors(PointerEvent press) {
    constexpr float slip = 20;  // pixels
    co_await Wait(0.5_s);
    bool isHeld = buttonDown && (press->position - press->pressPosition).Length() < slip;
    if (!isHeld || Data().colorSwitchAmount <= 0) co_return;
    --Data().colorSwitchAmount;
    ConveyorBelt::myInstance()->SetItemColors(colorType);
}

void Drone::Use(HiddenObject* hiddenobject) {
    if (Data().IsStealthMode()) return Reveal();
    SelectDrone();
    if (isBusy || IsPaused()) return;
    Load(hiddenobject);
    // Nobody can tap a locked warehouse, which throws everything away.
    Warehouse& warehouse = *Warehouse::myInstance();
    if (isLocked || (!HasCapacity() && (isAutomated || warehouse.isLocked))) warehouse.TakeLoadOf(*this);
}

void Drone::Load(HiddenObject* given) {
    std::vector<Ref<HiddenObject>> things = HiddenObject::currentSelectedHiddenObjects();
    if (given) things = {given};

    int taken = 0, matches = 0;
    Ref<HiddenObject> last;
    for (const Ref<HiddenObject>& thing : things) {
        if (!thing || !Take(*thing)) continue;
        last = thing;
        ++taken;
        matches += thing->colorType == colorType;
    }
    if (!HasCapacity()) AnnounceFull();
    if (matches > 0) ComboBar::myInstance()->AddMatchingColorScore(this, last->scoreCashPair, matches);
    // Otherwise the warehouse counts them off when it has put them away.
    if (taken > 0 && Data().warehouseLocked) G::GameHiddenObject()->ReduceRemaining(taken);
}

// What does not fit stays where it is and waits.
bool Drone::Take(HiddenObject& thing) {
    if (!AddItem(thing.conveyorBeltItem)) return false;
    ConveyorBelt::myInstance()->ResetTimer();
    bool isMatch = thing.colorType == colorType;
    CreateLightning(thing.object, isMatch, isMatch ? 1.5_s : 1.25_s);
    UIPanelChallengeConditionChecker::myInstance()->RegisterColor(thing.colorType);
    thing.AnimateToDestination(object, {});
    thing.DeselectObject();
    return true;
}

void Drone::AnnounceFull() {
    if (isLocked || Data().droneFull[colorType]) return;
    Data().droneFull[colorType] = true;
    Warehouse::myInstance()->AddFullDrone();
    ComboBar::myInstance()->StartCombo(nullptr);
}

// What was found while no drone had room is taken as soon as one has.
void Drone::WorkAlone() {
    if (isBusy || IsPaused() || !(isAutomated || Data().dronesLocked)) return;
    for (const Ref<HiddenObject>& thing : HiddenObject::currentSelectedHiddenObjects())
        if (thing && Data().GetFittingDrone(*thing) == this) return Use();
}

// ---- At the warehouse

void Drone::PrepareUnloading() {
    DroneImage->color = Color::Gray;
    isBusy = true;
    FlyToShelf({float(colorType) / 4, 1});  // above it, beside the others
}

void Drone::UnloadDrone() {
    unloadStartedTime = Time::RealNow();
    FlyToShelf({0.5f, 0.5f});
}

void Drone::UnloadingComplete() {
    FlyHome(0.3_s);
    DroneImage->color = Color::White;
    isBusy = false;
    UnloadBar->object->SetActive(false);
    Data().droneFull[colorType] = false;
}

Routine Drone::UpdateCycle() {
    if (Data().IsStealthMode()) {
        FollowRecharge();
    } else {
        ShowTimeLeft(*UnloadBar, unloadStartedTime, unloadSpeedSeconds);
        WorkAlone();
    }
    co_return;
}

// ---- Out of its cage, above all else. In real time, as it unloads.

void Drone::FlyTo(Vector3 position, Seconds duration) {
    SceneObject* bird = DroneImage->object;
    bird->GetOrAddComponent<Canvas>()->order = G::GameHiddenObject()->mainCanvas->order + 1;
    flight.Kill();
    flight = MoveWorldTo(bird, position, duration).SetRealTime();
}

void Drone::FlyToShelf(Vector2 part) {
    const SceneObject& shelf = *Warehouse::myInstance()->object;
    Rect rect = shelf.LocalRect();
    FlyTo(shelf.ToWorld({rect.x + part.x * rect.width, rect.y + part.y * rect.height}), 0.3_s);
}

void Drone::FlyHome(Seconds duration) {
    auto land = [this] {
        if (auto own = DroneImage->GetComponent<Canvas>()) own->order = 0;  // below its sign again
    };
    flight.Kill();
    flight = MoveLocalTo(DroneImage->object, *cage, duration).SetRealTime().OnComplete({this, land});
}

// ---- The bolt between it and a thing

void Drone::CreateLightning(SceneObject* target, bool colorMatches, std::optional<Seconds> duration) {
    if (isLocked || lightnings.contains(target)) return;
    SceneObject* copy = Spawn(boltTemplate, {object});
    auto bolt = copy ? copy->GetComponent<LightningBolt>() : nullptr;
    if (!bolt) return;

    Color own = Helper::GetColorByType(colorType);
    bolt->from = object;
    bolt->to = target;
    bolt->startColor = colorMatches ? own : own * Color{0.75f, 0.75f, 0.75f, 0.75f};
    bolt->endColor = colorMatches ? own : Color{0.3f, 0.3f, 0.3f, 0.3f};
    bolt->startWidth = colorMatches ? 0.25f : 0.15f;
    bolt->endWidth = colorMatches ? 0.1f : 0.05f;
    lightnings[target] = copy;
    if (duration) StartRoutine(RemoveLightningLater(target, *duration));
}

Routine Drone::RemoveLightningLater(Ref<SceneObject> target, Seconds duration) {
    co_await Wait(duration);
    RemoveLightning(target);
}

void Drone::RemoveLightning(SceneObject* target) {
    auto found = lightnings.find(target);
    if (found == lightnings.end()) return;
    Despawn(found->second);
    lightnings.erase(found);
}
