#include "hidden_object/level/units/ConveyorBelt.h"

#include <algorithm>

#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/Warehouse.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/UIManager.h"
#include "menus/tutorial/UIPopupTutorial.h"
#include "platform/text/ParseNumber.h"
#include "platform/ui/LayoutGroup.h"

REGISTER_CLASS(ConveyorBelt)

ConveyorBelt* ConveyorBelt::myInstance() {
    return current;
}

void ConveyorBelt::OnEnable() {
    Super::OnEnable();
    current = this;
    Init();
    HintPanelButton->OnClick += {this, &ConveyorBelt::HintClicked};
    Register();
}

void ConveyorBelt::OnDisable() {
    Super::OnDisable();
    HintPanelButton->OnClick -= {this, &ConveyorBelt::HintClicked};
    Unregister();
}

void ConveyorBelt::Init() {
    Super::Init();
    const HOScriptableData& data = *HOScriptableData::myInstance();
    capacity = std::max(data.conveyorBeltCapacity, 1);
    hintAmount = data.hintAmount;
    ShowHintAmount();
    ResetTimer();
    SetTimings(data.timeWindowExtraTime);
}

// ---- The row

void ConveyorBelt::PopulateBelt() {
    int added = 0;
    for (int free = capacity - int(conveyorbeltItems.size()); free > 0; --free) added += AddItemFromPool();
    if (added == capacity) PlayEnterAnimation();
}

// In the end game of a level that asks for colours in a row, things come in the colour that helps.
static void HelpWithColor(HiddenObject& thing) {
    const UIPanelChallengeConditionChecker& checker = *UIPanelChallengeConditionChecker::myInstance();
    auto inRow = checker.conditions.find(ConditionType::ColorsInRow);
    if (inRow == checker.conditions.end() || inRow->second.status == 1) return;
    int goal = ParseInt(inRow->second.goal).value_or(0);
    int value = ParseInt(inRow->second.value).value_or(0);
    if (G::GameHiddenObject()->_numberObjectRemaining < goal - 3 * value &&
        checker.lastColor != ObjectColorType::None)
        thing.AssignColor(checker.lastColor);
}

bool ConveyorBelt::AddItemFromPool() {
    if (int(conveyorbeltItems.size()) > capacity) return false;
    HiddenObject* thing = G::GameHiddenObject()->GetAvailableHiddenObject();
    if (!thing) return false;
    HelpWithColor(*thing);
    AddItem(thing->conveyorBeltItem);
    return true;
}

void ConveyorBelt::AddItem(ConveyorBeltItem* item) {
    HiddenObject& thing = *item->hiddenObject;
    if (thing.isFounded || thing.isSelected) return;
    item->object->SetParent(ConveyorBeltLayoutGroup, Placement::KeepLocal);
    item->Show();
    thing.PutOnBelt();
    conveyorbeltItems.push_back(item);
    item->PlayEnterAnimation();
    UIPopupTutorial::SetTutorialDataIsWaitingFinished();
    ResetTimer();
}

void ConveyorBelt::RemoveItem(ConveyorBeltItem* item) {
    HiddenObject& thing = *item->hiddenObject;
    thing.RemoveFromBelt();
    std::erase(conveyorbeltItems, item);
    item->object->SetParent(thing.object, Placement::KeepLocal);  // which may be turned, and of any size
    item->object->SetPosition(thing.object->Position());
    item->Hide();
}

void ConveyorBelt::MoveRemainingItems(ConveyorBeltItem* item) {
    auto at = std::find(conveyorbeltItems.begin(), conveyorbeltItems.end(), item);
    if (at == conveyorbeltItems.end()) return;
    std::for_each(at + 1, conveyorbeltItems.end(), [](auto& other) { other->PlayEnterAnimation(); });
}

void ConveyorBelt::SetItemColors(ObjectColorType type) {
    for (const auto& item : conveyorbeltItems) item->hiddenObject->AssignColor(type);
}

int ConveyorBelt::PositionOnBelt(const HiddenObject* ho) const {
    auto at = std::find_if(conveyorbeltItems.begin(), conveyorbeltItems.end(),
                           [&](auto& item) { return item->hiddenObject == ho; });
    return at == conveyorbeltItems.end() ? -1 : int(at - conveyorbeltItems.begin());
}

bool ConveyorBelt::ConveyorbeltItemsDone() const {
    if (HOScriptableData::myInstance()->IsStealthMode())
        return G::GameHiddenObject()->_numberObjectRemaining <= 0;
    return std::all_of(conveyorbeltItems.begin(), conveyorbeltItems.end(),
                       [](auto& item) { return item->hiddenObject->isSelected; });
}

// ---- The way of things in stealth mode

void ConveyorBelt::SeekAndDestroyClearItem(ConveyorBeltItem* item) {
    StartRoutine(Clear(item));
    ResetTimer();
}

static void Vanish(HiddenObject* thing) {
    if (!thing) return;
    thing->RemoveStar();
    thing->TweenStealth(0.5f, 1);
}

static void Leave(HiddenObject* thing) {
    if (!thing) return;
    thing->Hide();
    thing->conveyorBeltItem->Hide();
}

// The ride ends in the last place. Those that come while it is taken stop behind, and move up.
void ConveyorBelt::LineUpForWarehouse() {
    float x = -ConveyorBeltLayoutGroup->Size().x / 2;
    for (const auto& item : conveyorbeltItems) {
        float width = item->object->Size().x;
        item->SlideTo(x + width / 2);
        x -= width + ConveyorBeltLayoutGroup->GetComponent<RowGroup>()->Spacing();
    }
}

Routine ConveyorBelt::Clear(Ref<ConveyorBeltItem> item) {
    while (int(conveyorbeltItems.size()) >= capacity) co_await NextFrame();

    // It gets its place in the row first, unseen, and rides on from there.
    conveyorbeltItems.push_back(item);
    item->object->SetParent(ConveyorBeltLayoutGroup, Placement::KeepLocal);
    item->Show();
    item->imageIcon->SetEnabled(false);
    co_await EndOfFrame();
    item->object->SetParent(ConveyorBeltLayoutGroup->Parent());
    item->imageIcon->SetEnabled(true);
    item->PlayFullExitAnimationSeekAndDestroy();
    LineUpForWarehouse();
    co_await Wait(1_s);

    while (!Warehouse::myInstance()->AddItemToWarehouse(item)) co_await Wait(0.1_s);
    Ref<HiddenObject> thing = item->hiddenObject, twin = thing->_memoryPair;
    Vanish(thing);
    Vanish(twin);
    ScaleTo(item->imageIcon->object, 0, 0.5_s).SetRealTime();  // the icon alone, which the ride has moved
    co_await WaitReal(0.5_s);
    Leave(twin);
    Leave(thing);
    std::erase(conveyorbeltItems, item);
    LineUpForWarehouse();
    G::GameHiddenObject()->RemoveHiddenObject(thing);
    if (twin) G::GameHiddenObject()->RemoveHiddenObject(twin);
}

// ---- Hints

static bool HasGoggle() {
    return G::BoosterManager().IsActive(BoosterType::hintSuperGoggle);
}

void ConveyorBelt::ShowHintAmount() {
    bool isUnlimited = G::UI()->isUnlimitedHintOnForHO;
    HintText->SetText(std::to_string(hintAmount));
    HintText->object->SetActive(!isUnlimited);
    hintInfinityIcon->SetActive(isUnlimited);
    // In stealth mode the drones show where things are.
    bool canHint = (hintAmount > 0 || HasGoggle()) && !HOScriptableData::myInstance()->IsStealthMode();
    hintIcon->SetAlpha(canHint ? 1 : 0.4f);
}

bool ConveyorBelt::UseHint(ConveyorBeltItem* origin) {
    bool isGiven = (hintAmount > 0 || HasGoggle()) && GiveHints(origin);
    if (isGiven && !G::UI()->isUnlimitedHintOnForHO) PayHint();
    G::GameHiddenObject()->CheckTutorialHint();
    return isGiven || HasGoggle();
}

bool ConveyorBelt::GiveHints(const ConveyorBeltItem* origin) {
    auto row = conveyorbeltItems;
    if (auto at = std::find(row.begin(), row.end(), origin); at != row.end())
        std::rotate(row.begin(), at, row.end());
    HOScriptableData& data = *HOScriptableData::myInstance();
    int given = 0;
    for (const auto& item : row) {
        if (given == data.hintedObjects) break;
        // In stealth mode the belt carries what was found already.
        if (item->hiddenObject->isHinting || item->hiddenObject->isSelected) continue;
        item->hiddenObject->PlayHint();
        data.OnEventHintUsed();
        ++given;
    }
    return given > 0;
}

void ConveyorBelt::PayHint() {
    hintAmount = std::max(hintAmount - 1, 0);
    if (HOScriptableData::myInstance()->enableBackend) {
        Booster& torch = *G::BoosterManager().GetBooster(BoosterType::hintTorchlight);
        torch.SetAmount(std::max(torch.amount() - 1, 0));
    }
    ShowHintAmount();
    UIPanelChallengeConditionChecker::myInstance()->AddHintsUsed(1);
}

// The one that was taken along goes on working: it is paid for the whole level.
void ConveyorBelt::UseSuperGoggle() {
    for (const auto& item : conveyorbeltItems) {
        item->hiddenObject->PlayHint();
        HOScriptableData::myInstance()->OnEventHintUsed();
    }
    UIPanelChallengeConditionChecker::myInstance()->AddHintsUsed(1);
}

// ---- What boosters show

void ConveyorBelt::ShowLightning() {
    LightningStrike->SetActive(false);
    LightningStrike->SetActive(true);
}

void ConveyorBelt::ShowFreezeProgress(float value) {
    Frost->object->SetActive(value > 0);
    Frost->fillAmount = std::max(value, 0.0f);
}
