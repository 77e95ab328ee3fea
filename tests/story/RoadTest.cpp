/*
 * Leads a new player through the prologue, chapter one and its ten levels up to chapter two, on
 * screens of different shapes. The helpers each take one side step and wait until the game's own
 * state shows that it is done. The player object is the running game, so closing and opening the
 * game replaces it.
 */
#include <gtest/gtest.h>

#include "core/engine/GameEngine.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/Screen.h"
#include "platform/text/DeviceClock.h"
#include "story/managers/ChapterManager.h"
#include "support/NewPlayer.h"

namespace {

constexpr int One = ChapterManager::ChapterOneID, Two = 1010102;

Ability& Gears() {
    return *G::ConveyorBeltManager().GetAbility("conveyorBelt_objectTimeWindow");
}

void SeeHome(NewPlayer& player) {
    player.GoOn("home", {}, [] { return G::UI()->currentStateMenu == StateMenu::home; });
    EXPECT_EQ(G::Player().Level(), 2);
    EXPECT_FALSE(G::Popup()->Queue().IsRequested("UIPopupLevelUp")) << "the end of the chapter has told it";
}

// The result's tutorial leads there, for who stays to read it.
void LengthenBelt(NewPlayer& player) {
    player.GoOn("to a longer belt", {},
                [] { return G::ConveyorBeltManager().GetAbility("conveyorBelt_capacity")->level() == 2; });
}

void UpgradeGears(NewPlayer& player) {
    // Waits only for the start of the upgrade; that it ends, also across the two restarts, shows
    // in the gears' level after the last game.
    player.GoOn("to slower gears",
                {"confirmationUpgradeButton", "techContainer/upgrade1", "HOResult/techUpgradeButton"},
                [] { return Gears().timerUpgrading.State() == TimerState::Started; });
}

void VisitShop(NewPlayer& player) {
    player.GoOn("into the shop", {"cashButton"}, [&] { return player.IsShown("UIPanelGameShop"); });
    player.GoOn("out of the shop", {"UIPanelGameShop/buttonClose"},
                [&] { return !player.IsShown("UIPanelGameShop"); });
}

void CloseAndOpen(std::unique_ptr<NewPlayer>& player) {
    // Money, time, screen size and folder have to be read while the old game still exists.
    double money = G::Player().Money();
    std::string now = DeviceClock::Now().ToString("yyyyMMdd HH:mm:ss");
    TestGame::Options device{
        .width = Screen::Width(), .height = Screen::Height(), .folder = player->LeaveFolder()};
    // The old game has to be gone before the new one is made, as both work through the same global
    // managers. Assigning alone would build the new one first.
    player.reset();
    player = std::make_unique<NewPlayer>(device);
    // Set before the game has started, so that running timers go on from the time of closing.
    player->SetDate(now);
    player->RunUntil([] { return G::Engine()->Started(); });
    EXPECT_EQ(G::Player().Money(), money);
}

}  // namespace

// End-to-end: what a new player does, on three screens.
TEST(Road, LeadsFromTheFirstTapToChapterTwo) {
    for (auto [width, height] : {std::pair{1280, 720}, {2340, 1080}, {1024, 768}}) {
        SCOPED_TRACE(std::to_string(width) + " x " + std::to_string(height));
        auto player = std::make_unique<NewPlayer>(TestGame::Options{.width = width, .height = height});
        player->Finish(ChapterManager::PrologueID);
        SeeHome(*player);
        player->Finish(One);
        for (int level = 1; level <= 10; ++level) {
            player->Win(level);
            bool hasBelt = level != 5 && level != 7 && level != 9;  // where things hide, there is none
            // The belt holds 3 in levels 1 and 2, and 4 from level 3 on, since it is lengthened
            // after level 2.
            EXPECT_EQ(player->mostOnBelt, !hasBelt ? 0 : level < 3 ? 3 : 4) << "in level " << level;
            if (level == 2) LengthenBelt(*player);
            if (level == 3) UpgradeGears(*player);
            if (level == 4 || level == 7) CloseAndOpen(player);
            if (level == 5) VisitShop(*player);
        }
        EXPECT_EQ(Gears().level(), 2);
        player->Enter(Two);
    }
}
