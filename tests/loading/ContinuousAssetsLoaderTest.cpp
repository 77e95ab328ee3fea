/*
 * Checks that assets are loaded piece by piece over two runs of the game. The saved `old_index`
 * tells how far this has come: it stands still during a level, goes on in the next run and returns
 * to 0 at the end.
 */
#include <gtest/gtest.h>

#include "backend/records/LocalCopy.h"
#include "menus/UIManager.h"
#include "saves/SaveDataManager.h"
#include "support/PlayerGame.h"

TEST(ContinuousAssets, ArriveOverSeveralRunsWhileThePlayerIsNotBusy) {
    auto position = [] { return G::Save().GetInteger("old_index"); };
    std::optional<PlayerGame> game(std::in_place);
    game->StartAtHome();
    ASSERT_TRUE(game->RunUntil([&] { return position() == 40; }, 200_s));
    G::UI()->currentStateMenu = StateMenu::CoreGameEngine;
    game->Run(60_s);
    EXPECT_EQ(position(), 40) << "a level needs every frame";

    // The folder is taken out of the game before that is destroyed, so the second run finds its
    // saves.
    std::filesystem::path device = game->LeaveFolder();
    game.reset();
    game.emplace(TestGame::Options{.folder = device});
    game->StartAtHome();
    int earliest = 40;
    auto isDone = [&] {
        // 0 means done and is left out. A fresh beginning would show as a number below 40.
        if (position() > 0) earliest = std::min(earliest, position());
        return position() == 0;
    };
    ASSERT_TRUE(game->RunUntil(isDone, 300_s));
    EXPECT_EQ(earliest, 40) << "it begins anew with each run";
    for (const char* name : {"last-desk", "vfx_last-desk"}) EXPECT_TRUE(LocalCopy(name).Exists()) << name;
}
