/*
 * Starts the whole game and checks what every start has to achieve: the engines come up in a fixed
 * order and return after a reset, the first opening is reported once, and the start survives the
 * loss of its scene. PlayerGame drives the frames, and TrackedEvents gives the text in which
 * reported events are searched.
 */
#include <gtest/gtest.h>

#include "core/config/LocalConfig.h"
#include "core/engine/GameEngine.h"
#include "menus/UIManager.h"
#include "platform/assets/AssetBundle.h"
#include "saves/SaveDataManager.h"
#include "support/PlayerGame.h"
#include "support/TrackedEvents.h"

namespace {

// Serves both as the name of the event and as the key under which the save remembers that it was
// sent.
constexpr const char* firstOpen = "funnel__01_first_app_open";

bool IsFirstOpenTracked() {
    return TrackedEvents().find(firstOpen) != std::string::npos;
}

}  // namespace

TEST(Start, BringsUpAllEnginesInTheirOrder) {
    PlayerGame game;
    game.StartAll();

    // The names are joined into one text, so a missing, an additional or a moved engine fails the
    // same comparison. Whoever adds an engine has to extend the list at its place. Brackets and
    // full stops come from the engines' own ToString.
    std::string names;
    for (IEngine* engine : G::Engine()->EngineList()) {
        names += engine->ToString() + ' ';
        EXPECT_TRUE(engine->Initialized() && engine->Started()) << engine->ToString();
    }
    EXPECT_EQ(
        names,
        "[EventQueueEngine]. ThirdPartyManager DownloadEngine LocalizationManager GameDBEngine DataManager "
        "PlayerManager UserManager. FirebaseManager CharacterManager StoryManager EpisodeManager "
        "ChapterManager VotingManager QuestionManager SoundManager GameItemManager GameItemBundleManager "
        "CurrencyEngine StatisticEngine InventoryManager TrophyManager NewsManager TutorialManager "
        "ActiveItemManager "
        "InviteManager EasterEggManager GlobalRewardManager InboxManager AbilityManager CommanderManager "
        "DroneManager WarehouseManager ConveyorBeltManager BoosterManager PlayerMissionManager "
        "BasicMusicPlayer ");
}

TEST(Start, BringsAllEnginesBackAfterAReset) {
    PlayerGame game;
    game.StartAll();
    G::Engine()->ResetEngine();
    // The engines do not come back within the call of ResetEngine, so frames must run until they
    // have started.
    EXPECT_TRUE(game.RunUntil([] { return G::Engine()->Started(); }));
    for (IEngine* engine : G::Engine()->EngineList())
        EXPECT_TRUE(engine->Initialized() && engine->Started()) << engine->ToString();
}

TEST(Start, ReportsTheFirstOpeningOncePerInstall) {
    for (bool isFirst : {true, false}) {
        PlayerGame game;
        if (!isFirst) G::Save().SetInteger(firstOpen, 1);  // as the first start left it
        game.AcceptAgreement();
        game.StartAll();
        EXPECT_EQ(IsFirstOpenTracked(), isFirst);
        // The mark is set after either start: the first one writes it, a later one leaves it as it
        // was.
        EXPECT_EQ(G::Save().GetInteger(firstOpen), 1);
    }
}

TEST(Start, GoesOnWhenItsSceneIsGone) {
    PlayerGame game;
    // Hides the canvas as soon as one engine is initialized, in the middle of the start. The
    // handler runs again for later engines, which changes nothing more.
    G::Engine()->OnSubEngineInitialized += [&] { game.Find("Canvas")->SetActive(false); };
    // Has to come to its end even so; what gets lost is the report.
    game.StartAll();
    EXPECT_FALSE(IsFirstOpenTracked()) << "nobody was there to report it";
}

TEST(Start, ShowsTheFrameRateToDevelopersAlone) {
    for (bool isDeveloper : {true, false}) {
        PlayerGame game;
        // Makes the local settings count, so that the flag below decides.
        LocalConfig::Instance().isUsingRemoteConfig = false;
        LocalConfig::Instance().GameSettingList[0].IsUsingDebugConsole = isDeveloper;
        game.StartAtHome();
        // Gives the display time to measure some frames.
        game.Run(1.5_s);
        // The log exists for both kinds of players, so its presence alone does not show the frame
        // rate.
        EXPECT_TRUE(G::UI()->inGameDebugLog) << "the console shows it in every scene";
        EXPECT_EQ(game.IsShown("fpsText"), isDeveloper);
        if (isDeveloper) {
            EXPECT_EQ(game.TextOf("fpsText"), "FPS: 60.0");
        }
    }
}
