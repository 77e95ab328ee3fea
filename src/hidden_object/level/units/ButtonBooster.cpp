#include "hidden_object/level/units/ButtonBooster.h"

#include <algorithm>

#include "backend/AssetBundleManager.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/units/ComboBar.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/level/units/Warehouse.h"
#include "hidden_object/meta/BoosterManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/base/Time.h"
#include "platform/text/ParseNumber.h"
#include "saves/DataManager.h"

REGISTER_CLASS(ButtonBooster)

// ---- What it shows

void ButtonBooster::OnEnable() {
    Super::OnEnable();
    AddListener({this, &ButtonBooster::OnClicked});
    Init();
    boosterData->OnAmountChanged += {this, &ButtonBooster::UpdateBoosterAmount};
}

void ButtonBooster::OnDisable() {
    if (boosterData) boosterData->OnAmountChanged -= {this, &ButtonBooster::UpdateBoosterAmount};
    Super::OnDisable();
}

void ButtonBooster::Init() {
    boosterData = G::BoosterManager().GetBooster(type);
    buttonText->SetText(boosterData->Name());
    if (!boosterData->IconName().empty())
        buttonIcon->sprite = G::AssetBundle()->GetSprite(boosterData->IconName());
    // Also when its time has ended, as long as the list still has it.
    const auto& unlimited = G::Data().UserData->Player.UnlimitedBoosterUntilKeys;
    bool isFree = std::ranges::find(unlimited, EnumName(type)) != unlimited.end();
    infinityIcon->SetActive(isFree);
    boosterAmountText->object->SetActive(!isFree);
    UpdateBoosterAmount();
}

void ButtonBooster::UpdateBoosterAmount() {
    boosterAmountText->SetText(std::to_string(boosterData->amount()));
    bool isThere = boosterData->amount() > 0 || infinityIcon->IsActiveSelf();
    buttonIcon->SetAlpha(isThere ? 1 : 0.4f);
}

// ---- Using it

void ButtonBooster::OnClicked() {
    UseBooster();
    if (GameHiddenObject* level = G::GameHiddenObject())
        level->StartRoutine(level->ShowTutorialBooster(this, false));
}

void ButtonBooster::UseBooster() {
    Action effect = FindEffect();
    if (effect && Spend()) effect();
}

// None where it would be spent in vain.
Action ButtonBooster::FindEffect() {
    GameHiddenObject* level = G::GameHiddenObject();
    if (!level || !level->isStarted || level->isPaused) return {};
    ConveyorBelt* belt = ConveyorBelt::myInstance();
    switch (type) {
        case BoosterType::timeFreeze: return [this] { FreezeTime(FreezeSeconds()); };
        case BoosterType::resetConveyorBeltItem:
            return [belt] {
                belt->ShowLightning();
                belt->ResetTimer();
            };
        case BoosterType::instantProcessing:
            if (ItemsToFind().empty()) return {};
            return {this, &ButtonBooster::ProcessBeltItems};
        case BoosterType::hintSuperGoggle: {
            auto isShown = [](const Ref<ConveyorBeltItem>& item) { return item->hiddenObject->isHinting; };
            if (std::ranges::all_of(ItemsToFind(), isShown)) return {};
            return {belt, &ConveyorBelt::UseSuperGoggle};
        }
        case BoosterType::objectProcessingSpeedUp:
            if (G::BoosterManager().IsActive(type) || Warehouse::myInstance()->isLocked) return {};
            return [this] { G::BoosterManager().AddActiveBooster(type); };
        case BoosterType::hintTorchlight:
        case BoosterType::hintGoggle:
        case BoosterType::doubleCash:
        case BoosterType::doubleScore:
        case BoosterType::lifes:
        case BoosterType::randomBooster: return {};  // they work without a button
    }
    return {};
}

bool ButtonBooster::Spend() {
    if (infinityIcon->IsActiveSelf() || G::BoosterManager().IsUnlimitedBoosterOn(type)) return true;
    if (boosterData->amount() < 1) return false;
    boosterData->SetAmount(boosterData->amount() - 1);
    return true;
}

// ---- Time freeze

// Chapters without a commander leave it as long as it is by itself.
float ButtonBooster::FreezeSeconds() const {
    double own = ParseDouble(boosterData->GetValueAsString(), Culture::Invariant()).value_or(0);
    CommanderData* commander = G::CommanderManager().GetSelectedCommander();
    return float(commander ? commander->GetAbilityValue("commander_timeFreeze", own) : own);
}

// A second one while the first still works makes it longer.
void ButtonBooster::FreezeTime(float seconds) {
    frozenSecondsLeft += seconds;
    frozenSeconds = frozenSecondsLeft;
    if (!freeze) freeze = StartRoutine(TimeFreeze());
}

Routine ButtonBooster::TimeFreeze() {
    const GameHiddenObject& level = *G::GameHiddenObject();
    ConveyorBelt& belt = *ConveyorBelt::myInstance();
    belt.ShowFreezeProgress(1);
    co_await WaitReal(0.01_s);
    while (level.isPaused || G::Tutorial().isTutorialRunning()) co_await NextFrame();
    while (frozenSecondsLeft > 0 && level.isStarted) {
        Time::SetScale(0.0001);  // each time: whoever leaves the game and comes back finds it running
        co_await NextFrame();
        frozenSecondsLeft -= float(Time::RealDelta());
        float gone = 1 - frozenSecondsLeft / frozenSeconds;
        belt.ShowFreezeProgress(1 - gone * gone);
    }
    frozenSecondsLeft = 0;
    belt.ShowFreezeProgress(0);
    Time::SetScale(1);
}

// ---- Instant processing

// In stealth mode the belt only carries what was found already.
std::vector<Ref<ConveyorBeltItem>> ButtonBooster::ItemsToFind() {
    std::vector<Ref<ConveyorBeltItem>> items = ConveyorBelt::myInstance()->conveyorbeltItems;
    std::erase_if(items, [](const Ref<ConveyorBeltItem>& item) {
        return !item || item->hiddenObject->isSelected || item->hiddenObject->isFounded;
    });
    return items;
}

void ButtonBooster::ProcessBeltItems() {
    std::vector<Ref<ConveyorBeltItem>> items = ItemsToFind();
    size_t count = size_t(std::max(ParseInt(boosterData->GetValueAsString()).value_or(0), 0));
    items.resize(std::min(items.size(), count));
    for (const Ref<ConveyorBeltItem>& item : items) Process(*item);
    // The last thing may have decided the level.
    GameHiddenObject* level = G::GameHiddenObject();
    if (level->isStarted && !level->isPaused) ConveyorBelt::myInstance()->PopulateBelt();
}

// In one step, all that happens to a thing between a tap and the warehouse.
void ButtonBooster::Process(ConveyorBeltItem& item) {
    GameHiddenObject& level = *G::GameHiddenObject();
    ConveyorBelt& belt = *ConveyorBelt::myInstance();
    auto& checker = *UIPanelChallengeConditionChecker::myInstance();
    HiddenObject& thing = *item.hiddenObject;

    ComboBar::myInstance()->StartCombo(&thing);
    belt.ResetTimer();
    belt.MoveRemainingItems(&item);
    belt.RemoveItem(&item);
    thing.isFounded = true;
    thing.Disable();
    thing.Hide();
    --level._numberObjectSelected;
    checker.AddObjectsSelected(1);
    checker.RegisterColor(ObjectColorType::Cyan);
    level.AddScore(20, nullptr);
    checker.AddMatchingColor(1);
    for (const Ref<Drone>& drone : level.droneList)
        if (drone && drone->colorType == thing.colorType) drone->CreateLightning(thing.object, true, 1.5_s);
    Warehouse::myInstance()->PayForItem();
}
