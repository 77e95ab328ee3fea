/*
 * Brings the game from its first scene to running engines. Start applies the settings, looks for
 * an obstacle and has the asset files copied; the callback of that copy prepares the UI and starts
 * a routine, which shows the loading screen and calls initialize(). That registers the engines and
 * sets them going, and GameEngine reports the end through OnInitialized. Each stage is started by
 * the one before it, so a stage that returns early or never calls back holds up all that follow.
 */
#include "start/Initializer.h"

#include "accounts/InboxManager.h"
#include "accounts/ThirdPartyManager.h"
#include "accounts/TrackingManager.h"
#include "accounts/UserManager.h"
#include "accounts/invites/InviteManager.h"
#include "accounts/news/NewsManager.h"
#include "audio/BasicMusicPlayer.h"
#include "audio/SoundManager.h"
#include "audio/jukebox/MusicManager.h"
#include "backend/AssetBundleManager.h"
#include "backend/FirebaseManager.h"
#include "backend/GameDBEngine.h"
#include "backend/NetworkManager.h"
#include "backend/download/DownloadEngine.h"
#include "characters/CharacterManager.h"
#include "characters/InventoryManager.h"
#include "characters/TrophyManager.h"
#include "characters/VotingManager.h"
#include "core/config/IGameConfig.h"
#include "core/engine/CoroutineManager.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/GameEngine.h"
#include "core/util/ODateTime.h"
#include "core/util/Util.h"
#include "devtools/Tester.h"
#include "economy/missions/PlayerMissionManager.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/StatisticEngine.h"
#include "economy/rewards/GlobalRewardManager.h"
#include "economy/shop/GameItemBundleManager.h"
#include "economy/shop/GameItemManager.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "hidden_object/meta/BoosterManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "hidden_object/meta/DroneManager.h"
#include "hidden_object/meta/WarehouseManager.h"
#include "loading/ContinuousAssetsLoader.h"
#include "loading/UILoadingInitial.h"
#include "menus/UIManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/app/Application.h"
#include "platform/data/Preferences.h"
#include "saves/DataManager.h"
#include "story/features/EasterEggManager.h"
#include "story/features/QuestionManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/managers/StoryManager.h"
#include "ui/localization/LocalizationManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(Initializer)

Initializer* G::Initializer() {
    // The canvas is searched for only while `found` is empty, so a call that comes too early gives
    // null and the next one tries again. The leading `::` is needed because inside G the plain
    // name means this function.
    static Ref<::Initializer> found;
    SceneObject* canvas = found ? nullptr : SceneObject::FindActive("Canvas");
    if (canvas) found = canvas->GetComponent<::Initializer>();
    return found;
}

void Initializer::Awake() {
    Log::Info("Initializer Awake...");
}

void Initializer::Start() {
    Log::Info("Initializer Start...");
    if (inGameDebugConsole) inGameDebugConsole->SetActive(false);
    G::UI()->inGameDebugLog = inGameDebugConsole;

    Application::Settings& settings = Application::GetSettings();
    settings.runInBackground = G::GameConfig().IsRunInBackground();
    settings.verticalSync = 0;
    settings.targetFrameRate = 60;
    settings.screenNeverSleeps = true;

    // The loading screen says why. A second run beside the first, or one that found no saved game, would put
    // an old or an empty one in its place.
    Preferences::Obstacle obstacle = Preferences::FindObstacle();
    // Only another run leads to quitting. Any other obstacle also ends the chain here, before
    // files are copied or engines started, but leaves the program open.
    if (obstacle == Preferences::Obstacle::OtherRun) StartRoutine(EndSecondRun());
    if (obstacle != Preferences::Obstacle::None) return;

    Log::Info("Initializer copy file...");
    Action onCopied(this, &Initializer::OnFilesCopied);
    StartRoutine(G::AssetBundle()->CopyAllAssetInStreamingAssetsToPersistent(onCopied));
}

Routine Initializer::EndSecondRun() {
    Log::Error("The game is already running; this second one ends");
    co_await WaitReal(6_s);  // to read it
    Application::Quit();
}

void Initializer::OnFilesCopied() {
    G::UI()->Init();
    // A routine, because the next stage has to wait for the end of a frame, which a plain callback
    // cannot do.
    StartRoutine(InitAfterLoadingScreenLoaded());
}

Routine Initializer::InitAfterLoadingScreenLoaded() {
    co_await EndOfFrame();
    // As a callback, so that an error in it does not keep the game from starting.
    Action(panelLoadingInitial.Get(), &UILoadingInitial::ShowLoadingMV)();
    initialize();
}

void Initializer::initialize() {
    // Taken before any other work, since OnAllEngineInitialized measures from here. The copying of
    // files is already over and is not counted.
    executionStart = ODateTime::Now();
    G::Network();  // watches the connection from now on

    Log::Info("[Initializer].Game Engine start");
    GameEngine* engine = G::Engine();
    // The order from here on matters. The handler is attached before the engines start, or it
    // could miss the event, and the engines are registered before PreInit, or they would miss that
    // step. InitializeEngine comes last, when the helpers above it have been set up.
    engine->OnInitialized += {this, &Initializer::OnAllEngineInitialized};
    RegisterEngines(*engine);
    engine->PreInit();
    G::Music().PreInit();  // it gets ready by itself, and starts when the player wants it

    G::TableLocalization()->Init();
    G::ContinuousAssetsLoader()->Init();
    G::CoroutineManager()->Init();
    Tester::Instance()->Initialize();
    engine->InitializeEngine();
}

// The engines take every step of their initialization in this order.
void Initializer::RegisterEngines(GameEngine& host) {
    // Some accessors return a pointer and others a reference, hence the mixed ampersands. The
    // position in the list is the position in each step, so a new engine belongs after those it
    // relies on.
    IEngine* const engines[] = {
        &G::EventQueue(),
        G::ThirdParty(),
        &G::Download(),
        &G::Localization(),
        &G::GameDB(),
        &G::Data(),
        &G::Player(),
        &G::User(),
        &G::Firebase(),
        &G::Character(),
        &G::Story(),
        &G::Episode(),
        &G::Chapter(),
        &G::Voting(),
        &G::Question(),
        G::Sound(),
        &G::GameItem(),
        &G::GameItemBundle(),
        &G::Currency(),
        &G::Statistic(),
        &G::Inventory(),
        &G::Trophy(),
        &G::News(),
        &G::Tutorial(),
        &G::ActiveItem(),
        &G::Invite(),
        &G::EasterEgg(),
        &G::GlobalReward(),
        &G::Inbox(),
        &G::AbilityManager(),
        &G::CommanderManager(),
        &G::DroneManager(),
        &G::WarehouseManager(),
        &G::ConveyorBeltManager(),
        &G::BoosterManager(),
        &G::PlayerMission(),
        &G::BasicMusicPlayer(),
    };
    for (IEngine* engine : engines) host.AddSubEngine(*engine);
}

void Initializer::OnAllEngineInitialized(IEngine& sender) {
    double seconds = (ODateTime::Now() - executionStart).TotalSeconds();
    CDebug::LogNotice("[Initializer].Game Engine Initialized ", sender);
    CDebug::LogNotice("[Initializer].OnAllEngineInitialized in : ", Format("{0:f2}", seconds));

    // This is reached at every completed start; keeping it to a single event is left to
    // DoTrackOnce.
    G::Tracking()->DoTrackOnce("funnel__01_first_app_open");
}

void Initializer::OnDisable() {
    // Detached so that the engine does not call a component that is no longer in use. The engine
    // itself may be gone by now, hence the check.
    if (GameEngine* engine = G::Engine())
        engine->OnInitialized -= {this, &Initializer::OnAllEngineInitialized};
}

// One name serves as the file name, as the key in listBundle and as the name of the atlas inside
// the bundle, so the three must agree. When the bundle cannot be opened the routine ends without
// calling `callback`, and a caller must not count on it.
Routine Initializer::loadMainBundle(Action callback) {
    std::string name = "atlas_main" + G::UI()->GetStringSD();
    std::string path = Util::GetPersistentDataPathProjectResources() + "/" + name;
    auto opening = AssetBundle::OpenAsync(path);
    co_await opening;
    if (!opening->bundle) {
        Log::Error("Load atlas_main failed" + path);
        co_return;
    }
    G::AssetBundle()->listBundle[name] = opening->bundle;
    G::UI()->atlasUI = opening->bundle->Load<SpriteAtlas>(name);
    // Has to follow the change of atlasUI, so that the UI is set up with the new atlas.
    G::UI()->Init();
    callback();
}
