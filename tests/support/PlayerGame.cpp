/*
 * Brings a game to a chosen state and plays parts of it by taps. There are two ways in: Begin and
 * Start add a fixed set of engines by hand, while StartAll loads the first scene and waits for the
 * game's engine. What the save should contain is written from callbacks on the data engine's
 * OnInitialized, so flags and callbacks must be set before the engines start. LoadLevel,
 * WaitForLevel, ReadOn and FindOne then work on the running game.
 */
#include "support/PlayerGame.h"

#include <algorithm>

#include "accounts/ThirdPartyManager.h"
#include "accounts/UserManager.h"
#include "backend/FirebaseManager.h"
#include "backend/GameDBEngine.h"
#include "backend/ShippedFiles.h"
#include "backend/download/DownloadEngine.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/GameEngine.h"
#include "core/engine/MainThread.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "dialogue/scene/UIDialogue.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/StatisticEngine.h"
#include "economy/rewards/GlobalRewardManager.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/level/units/Warehouse.h"
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "hidden_object/meta/DroneManager.h"
#include "hidden_object/meta/WarehouseManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/base/Screen.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "ui/localization/LocalizationManager.h"

PlayerGame::PlayerGame(Options options) : TestGame(options) {
    // Only registers the callback: knowsPrologue is read when the data is ready, so a test or a
    // derived class can still change it after construction.
    G::Data().OnInitialized += Callback<IEngine&>([this] { CompletePrologue(); });
}

void PlayerGame::CompletePrologue() {
    if (!knowsPrologue) return;
    UserData& user = *G::Data().UserData;
    auto prologue = user.GetChapterSave(ChapterManager::PrologueID);
    prologue->Unlocked = prologue->Started = prologue->Played = prologue->Completed = true;
    prologue->ChapterRewardGiven = true;
    int& lastChapter = user.GetEpisodeSave(10101)->LastChapterID;
    // Only a save that names no last chapter yet is moved to chapter 1; one that has come further
    // keeps its place.
    if (lastChapter == 0) lastChapter = ChapterManager::ChapterOneID;
}

void PlayerGame::BeginWithEmptyPurse() {
    G::Data().OnInitialized += Callback<IEngine&>([] {
        StatisticSave& firstStart = *G::Data().UserData->GetStatisticSave(StatisticEngine::INITIAL_TIME);
        // With a first start on record the player does not count as new. A time that the save
        // brings along is kept.
        if (firstStart.Value <= 0) firstStart.Value = double(ODateTime::Now().ticks);
    });
}

void PlayerGame::AddEngines(std::initializer_list<IEngine*> engines) {
    for (IEngine* engine : engines) G::Engine()->AddSubEngine(*engine);
}

void PlayerGame::Begin() {
    AcceptAgreement();
    ShippedFiles files;
    MainThread::Execute(files.Copy());
    AddEngines({&G::EventQueue(), G::ThirdParty(), &G::Download(), &G::Localization(), &G::GameDB(),
                &G::Data(), &G::Player(), &G::User(), &G::Firebase(), &G::Currency(), &G::Statistic()});
    // Has to be registered before InitializeEngine, like AcceptAgreement above, or the data could
    // be ready before the callback is there.
    if (!isFirstSession) BeginWithEmptyPurse();
    G::Engine()->PreInit();
    G::Engine()->InitializeEngine();
}

void PlayerGame::Start(const std::string& userId) {
    Begin();
    if (!RunUntil([] { return G::Engine()->Started(); }))
        throw std::runtime_error("the engines do not start");
    G::User().SetUserID(userId);
    Frame();
}

void PlayerGame::AcceptAgreement() {
    G::Data().OnInitialized += [] { G::Data().UserData->Player.PrivacyAgreementAccepted = true; };
}

void PlayerGame::StartAll() {
    LoadScene("0_SceneInitial");
    if (!RunUntil([] { return G::Engine()->Started(); })) throw std::runtime_error("the game does not start");
    if (!knowsKeys) return;
    if (Tutorial* keys = G::Tutorial().GetTutorial(TutorialType::Tutorial_MainMenu_StoryPopup_1))
        keys->SetCompleted(true);
}

void PlayerGame::StartAtHome() {
    AcceptAgreement();
    StartAll();
    // All of this precedes the change to home, where it could otherwise show. A popup of priority
    // 1 stays enabled, one of priority 2 does not.
    for (auto& row : G::GameDB().DB->PopupPriorities) row->IsEnabled = row->Priority <= 1;
    G::Tutorial().isTutorialEnabled(false);
    G::GlobalReward().GlobalRewards.clear();
    G::UI()->ChangeState(StateMenu::home);
    Run(4_s);
}

void PlayerGame::ShowFloatingMenu() {
    G::GlobalReward().GlobalRewards.clear();
    G::Popup()->ShowFloatingMainMenu();
    Run(3_s);
    if (UIPopup* agreement = G::Popup()->Queue().GetPopupInstance("UIPanelPrivacy")) agreement->ForceHide();
}

bool PlayerGame::Opens(const char* popup) {
    return RunUntil([&] {
        UIPopup* found = G::Popup()->Queue().GetPopupInstance(popup);
        return found && found->isActive;
    });
}

// Each has some time to open: in a level the key would leave it instead.
void PlayerGame::ClosePopups() {
    // Ten rounds at most, so a popup that does not react to the key cannot hold up the test for
    // ever.
    for (int i = 0; i < 10 && G::Popup()->IsPopupActive(); ++i) {
        Run(2_s);
        if (G::Popup()->IsPopupActive()) Key("Escape");
    }
}

void PlayerGame::LoadLevel(int level) {
    // The challenge has to be set before the loader is told to load. Nothing here waits for the
    // level; WaitForLevel does that.
    G::CoreEngineLoader()->SetChallenge(
        G::Data().UserData->GetLevelMenuChallengeSave(ChapterManager::ChapterOneID, level));
    G::CoreEngineLoader()->LoadGameEngine();
}

void PlayerGame::WaitForLevel() {
    if (!RunUntil([this] { return IsShown("StartButton") && !IsShown("PanelLoading"); }))
        throw std::runtime_error("the level does not come");
}

void PlayerGame::ReadOn(size_t option) {
    const UIDialoguePanel* panel = UIDialogue::myInstance()->currentDialoguePanel;
    std::vector<UIDialogueButton*> options;
    if (panel && panel->panelState == DialoguePanelStateEnum::showOption)
        options = panel->panelDialogueOption->object->GetComponentsInChildren<UIDialogueButton>();
    // Without options the tap goes to the middle of the screen, (960, 540) at 1920 by 1080.
    if (options.empty()) return TapAt(Vector2(float(Screen::Width()), float(Screen::Height())) / 2);
    // Options count from 1, and too high a number means the last: 5 among 3 gives index 2. The
    // number must not be 0.
    TapAt(*options[std::min(option, options.size()) - 1]->button->object);
}

void PlayerGame::FindOne() {
    const GameHiddenObject& level = *G::GameHiddenObject();
    std::vector<Ref<HiddenObject>> things;
    for (auto& item : ConveyorBelt::myInstance()->conveyorbeltItems) things.push_back(item->hiddenObject);
    bool isStealthMode = HOScriptableData::myInstance()->IsStealthMode();  // without belt and drones
    if (isStealthMode) things = level.GetAllHiddenObjects();
    auto isReady = [](Drone* drone) { return !drone->isLocked && !drone->isBusy && drone->HasCapacity(); };
    // Puts the things that a ready drone can match in front. The partition is stable, so both
    // groups keep the order they had.
    std::ranges::stable_partition(things, [&](HiddenObject* thing) {  // colours may have to match
        return std::ranges::any_of(level.droneList, [&](Drone* drone) {
            return isReady(drone) && drone->colorType == thing->colorType;
        });
    });
    const UIPanelChallengeConditionChecker& checker = *level.conditionChecker;
    // Comes second and therefore outweighs the drones' colours. With things of colours 1, 2, 3, 2,
    // a ready drone of colour 2 and lastColor 3, the first sorting gives 2, 2, 1, 3 and this one
    // 3, 2, 2, 1.
    if (checker.conditions.contains(ConditionType::ColorsInRow))
        std::ranges::stable_partition(
            things, [&](HiddenObject* thing) { return thing->colorType == checker.lastColor; });

    ObjectColorType color = ObjectColorType::None;
    for (HiddenObject* thing : things) {
        if (thing->isSelected || thing->isFounded) continue;
        color = thing->colorType;
        TapAt(*thing->object);
        if (thing->_memoryPair) TapAt(*thing->_memoryPair->object);
        break;
    }
    if (isStealthMode || level.DronesLocked()) return;
    std::vector<Ref<Drone>> drones = level.droneList;
    // Drones of the tapped colour go first. When nothing was left to tap the colour is None, and
    // the ready drones and the warehouse are tapped all the same.
    std::ranges::stable_partition(drones, [&](Drone* drone) { return drone->colorType == color; });
    for (Drone* drone : drones)
        if (isReady(drone)) TapAt(*drone->object);
    TapAt(*Warehouse::myInstance()->object);
}

Chapter& PlayerGame::BonusChapter() {
    const auto& chapters = G::Chapter().Chapters;
    return **std::find_if(chapters.rbegin(), chapters.rend(),
                          [](const auto& chapter) { return chapter->Type() == ChapterType::Bonus; });
}

std::vector<Ability*> PlayerGame::Upgrades() {
    std::vector<Ability*> all = G::WarehouseManager().GetAllAbility();
    for (Ability* ability : G::ConveyorBeltManager().GetAllAbility()) all.push_back(ability);
    // Only the selected drone adds its abilities. The pointers belong to the game and are not to
    // be deleted.
    for (auto& [type, ability] : G::DroneManager().GetSelectedDrone()->abilities) all.push_back(ability);
    return all;
}
