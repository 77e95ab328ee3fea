/*
 * Runs the panel that covers a level while it loads. Enabling it makes it the current instance and
 * calls StartLoading, which resets the bar, picks the texts and fills the container. Progress then
 * comes from outside through SetProgress, until LoadingFinished starts the routine that reveals
 * the start button. ShowGoals leaves two save keys behind, and OnStartClick writes them before it
 * starts the level, so the texts must be chosen before the click.
 */
#include "hidden_object/level/PanelLoadingDynamicContent.h"

#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "platform/assets/Resources.h"
#include "platform/base/Time.h"
#include "platform/data/StringTables.h"
#include "platform/draw/Renderer.h"
#include "platform/object/SpawnPool.h"
#include "saves/SaveDataManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(PanelLoadingDynamicContent)

PanelLoadingDynamicContent* PanelLoadingDynamicContent::myInstance() {
    return current;
}

void PanelLoadingDynamicContent::Awake() {
    StartButton->OnClick += {this, &Self::OnStartClick};
    CancelButton->OnClick += {this, [] { G::CoreEngineLoader()->UnloadGameEngine(); }};
    if (ResetButton) ResetButton->OnClick += {this, [] { G::CoreEngineLoader()->ResetCurrentGameModule(); }};
}

void PanelLoadingDynamicContent::OnEnable() {
    current = this;
    StartLoading();
}

void PanelLoadingDynamicContent::StartLoading() {
    // An OfferStart still waiting from an earlier load would otherwise show the start button in
    // the middle of this one.
    finishing.Stop();
    SetStartVisible(false);
    SetProgress(0);
    ShowGoals();
    // Enabling the panel again comes through here too; copies that are already in the container
    // are kept, not doubled.
    if (!ObjectContainer || ObjectContainer->ChildCount() > 0) return;
    for (SceneObject* original : objectsToLoad)
        Spawn(original, {.parent = ObjectContainer, .scale = original->LocalScale()});
}

static bool IsNew(const std::string& text) {
    return G::Save().GetInteger(text) == 0;
}

// The first of these settings that a level has decides, before those that the player has read about.
static const char* HowToPlay(const Table<LevelMenuChallengePassConditionDB>& conditions) {
    struct Instruction {
        std::string_view setting, value;
        const char* text;
    };
    constexpr Instruction instructions[] = {
        {"GameMode", "SeekAndDestroy", "Level_HowToUnveil"},
        {"GameMode", "Memory", "Level_HowToPair"},
        {"DronesLocked", "1", "Level_HowToFind"},
        {"ObjectsCorrectColor", "", "Level_HowToSort"},
        {"ColorsInRow", "", "Level_HowToRecolour"},
        {"ComboMistakesAllowed", "", "Level_HowToCombo"},
        {"MissedBeltObjectsAllowed", "", "Level_HowThingsFall"},
        {"DroneAutomation", "1", "Level_HowBirdsHelp"},
    };
    // Holds the first match that was already read, as a fallback. With Memory and
    // ComboMistakesAllowed, the player gets Level_HowToPair, then Level_HowToCombo once that is
    // read, and Level_HowToPair again when both are.
    const char* known = nullptr;
    for (const Instruction& instruction : instructions) {
        auto isMeant = [&](const auto& condition) {
            return condition->ConditionType == instruction.setting &&
                   (instruction.value.empty() || condition->ConditionValue == instruction.value);
        };
        // An empty value in the table matches whatever value the condition has; otherwise both
        // strings must be equal.
        if (std::ranges::none_of(conditions, isMeant)) continue;
        if (IsNew(instruction.text)) return instruction.text;
        if (!known) known = instruction.text;
    }
    return known ? known : "Level_HowToLoad";
}

static bool IsGoal(const std::shared_ptr<const LevelMenuChallengePassConditionDB>& condition) {
    // Relies on the order of the enum: types declared before DroneAutomation count as goals, the
    // rest as settings. A new type must be placed on the right side of it.
    return ParseEnum<ConditionType>(condition->ConditionType) < ConditionType::DroneAutomation;
}

void PanelLoadingDynamicContent::ShowGoals() {
    const CoreEngineLoader& loader = *G::CoreEngineLoader();
    // Without a current challenge the panel's texts and both keys stay as they were.
    if (!loader.currentChallengeDB) return;
    const LevelMenuChallengeDB& level = *loader.currentChallengeDB;
    auto conditions = UIPanelChallengeConditionChecker::ConditionsOf(level, loader.initVals);
    howToPlayKey = HowToPlay(conditions);
    goals->SetConditions(conditions, level, true);
    // The words name the number, and need its room.
    for (const auto* goal : goals->object->GetComponentsInChildren<PanelAbstractObjective>())
        goal->QuantityLabelText->object->SetActive(false);
    auto goalCount = std::ranges::count_if(conditions, IsGoal);  // three fill the page
    // A new instruction may appear beside up to two goals, while a known one or a word about the
    // room needs fewer than two and no initVals. With two goals, an instruction therefore shows
    // until it is read and then disappears.
    bool isNew = IsNew(howToPlayKey) && goalCount < 3;
    bool hasSpace = !loader.initVals && goalCount < 2;
    visitsKey = "Level_In_" + level.CoreEngineParameters;
    // The count picks one of three texts: after 4 visits, 4 % 3 = 1 gives the key ending in _1.
    std::string aboutRoom = visitsKey + "_" + std::to_string(G::Save().GetInteger(visitsKey) % 3);
    // A room may be newer than the game's texts.
    if (isNew || !hasSpace || !StringTables::Find("String-Level", aboutRoom)) visitsKey.clear();
    // An empty visitsKey from here on means that the room's text was not chosen, and OnStartClick
    // then leaves the count alone.
    howToPlay->SetText(visitsKey.empty() ? howToPlayKey : aboutRoom);
    howToPlay->object->SetActive(isNew || hasSpace);
    // The level number comes from the save of the current challenge, so levelText is left
    // untouched without one or when initVals are given.
    if (loader.initVals || !loader.currentChallengeSave) return;
    G::TableLocalization()->SetStringFormat(
        levelText, {"String-Level", "LEVEL {0}", {loader.currentChallengeSave->Level}});
}

void PanelLoadingDynamicContent::ShowRoom(const std::string& picture) {
    FetchPicture(room, picture + "-level", nullptr, picture);
}

// Nobody needs to read twice how it is played. Each room has a few words, which take turns.
void PanelLoadingDynamicContent::OnStartClick() {
    // A room's text replaces only an instruction that is no longer new, so marking the key here
    // cannot hide one that was never shown.
    if (howToPlay->object->IsActiveSelf()) G::Save().SetInteger(howToPlayKey, 1);
    if (!visitsKey.empty()) G::Save().SetInteger(visitsKey, G::Save().GetInteger(visitsKey) + 1);
    G::CoreEngineLoader()->StartCurrentGameModule();
}

void PanelLoadingDynamicContent::SetProgress(float progress) {
    progressImage->fillAmount = progress;
    // The cast cuts off decimals: 0.999 reads 99%, and 100% needs a full 1.
    progressText->SetText(std::to_string(int(progress * 100)) + "%");
}

void PanelLoadingDynamicContent::LoadingFinished() {
    SetProgress(1);
    // The handle is kept so that StartLoading can stop the wait.
    finishing = StartRoutine(OfferStart());
}

// What the level before has left behind goes first.
Routine PanelLoadingDynamicContent::OfferStart() {
    CDebug::Log("unload Start : ", Time::RealNow());
    co_await WaitReal(0.125_s);
    // Polled every 0.1 s; the button has to wait until the release is done and the renderer has
    // finished preparing.
    AsyncOperationPtr release = Resources::ReleaseUnused();
    while (!release->IsDone()) co_await WaitReal(0.1_s);
    co_await WaitReal(0.125_s);
    while (Renderer::IsPreparing()) co_await NextFrame();  // the room
    SetStartVisible(true);
}

void PanelLoadingDynamicContent::SetResetVisible(bool isActive) {
    if (ResetButton) ResetButton->object->SetActive(isActive);
}

void PanelLoadingDynamicContent::SetStartVisible(bool isActive) {
    StartButton->object->SetActive(isActive);
    loadingImage->SetActive(!isActive);
    progressBar->SetActive(!isActive);
}
