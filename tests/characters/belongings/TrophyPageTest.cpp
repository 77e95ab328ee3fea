/*
 * Tests the page on which a player picks an icon and sees and claims the trophies that belong to
 * it. TrophyPageGame writes its own trophies and icon amounts, builds the engines again and loads
 * one of two layouts; several tests run with both. Icons are sorted by amount, so the tests change
 * amounts to move them about. Trophies are reached through a statistic that the tests set
 * directly. The last tests look at a single achievement item and at the badge in the inventory's
 * menu.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "characters/inventory/trophies/AchievementItem.h"
#include "characters/inventory/trophies/TrophyPage.h"
#include "core/records/db/GameDB.h"
#include "economy/player/StatisticEngine.h"
#include "support/CastGame.h"
#include "support/FindDeep.h"

namespace {

// The trophies "one" to "five". The first two and the last are about lanterns; the first is reached.
struct TrophyPageGame : CastGame {
    explicit TrophyPageGame(const char* page, int icons = 4, int lanterns = 19) {
        auto& rows = G::GameDB().DB->Inventories;
        // Fills the icon table up to `icons` rows. The new IDs go on from the number of rows,
        // which fits only if the present ones run from 1 without gaps.
        for (int id = int(rows.size()) + 1; id <= icons; ++id)
            rows.push_back(std::make_shared<InventoryDB>(InventoryDB{.Id = id, .ImageName = "icon-ink"}));
        Rebuild(G::Inventory());
        MakeTrophies();
        // Icon 1 gets 19, icon 2 gets 18 and so on, so by default the places follow the IDs. A
        // small `lanterns` moves the first icon back.
        for (int id = 1; id <= icons; ++id) G::Inventory().GetInventory(id)->SetValue(20 - id);
        G::Inventory().GetInventory(1)->SetValue(lanterns);
        Frame();
        // The parameter has the same name as the member, hence `this`.
        this->page = Load(page)->GetComponent<TrophyPage>();
        Frames(2);
    }
    // All trophies look at the same statistic. Its value of 7 reaches the target of 5 but not
    // those of 9, so only "one" can be claimed at first.
    static void MakeTrophies() {
        auto& trophies = G::GameDB().DB->Trophies;
        trophies.clear();
        const struct {
            const char* name;
            int icon, target;
        } rows[] = {{"one", 1, 5}, {"two", 1, 9}, {"three", 3, 9}, {"four", 2, 9}, {"five", 1, 9}};
        for (const auto& row : rows)
            trophies.push_back(
                std::make_shared<TrophyDB>(TrophyDB{.Id = int(trophies.size()) + 1,
                                                    .Name = row.name,
                                                    .Description = "See owls.",
                                                    .Expression = "Statistic.GetStatisticValue(Owls)",
                                                    .TargetValue = row.target,
                                                    .InventoryId = row.icon}));
        G::Statistic().SetStatisticValue("Owls", 7);
        Rebuild(G::Trophy());
    }

    // In the order that the player sees.
    SceneObject& Category(int place) { return *Find("sortContainer")->Child(place); }
    SceneObject& Row(int place) { return *Find("container")->Child(place); }
    // Joins the names of the active rows, each followed by a space; hidden rows are skipped. An
    // empty string therefore means that no trophy is shown.
    std::string Shown() {
        std::string names;
        for (SceneObject* row : Find("container")->Children())
            if (row->IsActive()) names += FindDeep(*row, "trophyName")->GetComponent<Text>()->GetText() + " ";
        return names;
    }
    float CoverAlpha() { return Get<Image>("trophyCoverButton").color.a; }

    TrophyPage* page = nullptr;
};

const char* const pages[] = {"Inventory/AchievementsNew", "Inventory/Trophies"};

}  // namespace

TEST(TrophyPage, ShowsWhatBelongsToTheChosenIcon) {
    for (const char* page : pages) {
        SCOPED_TRACE(page);
        TrophyPageGame game(page);
        EXPECT_EQ(game.Shown(), "one two five ");
        // The statistic stands at 7, but progress is shown only up to the target.
        EXPECT_EQ(FindDeep(game.Row(0), "amount")->GetComponent<Text>()->GetText(), "5/5");
        game.TapAt(game.Category(1));
        EXPECT_EQ(game.Shown(), "four ");

        // It stays chosen, wherever it has moved meanwhile.
        G::Inventory().GetInventory(2)->SetValue(0);
        game.page->object->SetActive(false);
        game.page->object->SetActive(true);
        game.Frame();
        EXPECT_EQ(game.Shown(), "four ");
        // With an amount of 0, icon 2 has gone from the second place to the last of four. The
        // choice must follow the icon, not the place.
        EXPECT_TRUE(game.Category(3).Find("selectedGO")->IsActive());

        // Nothing is about ink, so a press on the cover means nothing.
        game.TapAt(game.Category(2));
        EXPECT_EQ(game.Shown(), "");
        game.Tap("trophyCoverButton");
    }
}

TEST(TrophyPage, BeginsWithLanternsHoweverFewThereAre) {
    TrophyPageGame game(pages[0], 4, 0);
    // No lanterns put that icon in the last place, yet the page opens with it and not with
    // whatever comes first.
    EXPECT_TRUE(game.Category(3).Find("selectedGO")->IsActive());
    EXPECT_EQ(game.Shown(), "one two five ");
}

TEST(TrophyPage, ScrollsToEveryIcon) {
    for (const char* page : pages) {
        SCOPED_TRACE(page);
        TrophyPageGame game(page, 12);
        SceneObject& last = game.Category(11);
        game.TapAt(last);
        EXPECT_FALSE(last.Find("selectedGO")->IsActive()) << "out of sight";
        // The drags run along the middle of the icon row, since a press elsewhere would not move
        // it.
        float height = TestGame::MiddleOf(last).y;
        for (int drag = 0; drag < 3; ++drag) {
            game.PressAt({740, height});
            // Each drag goes 600 units to the left in steps of 100, from 740 to 140. Several are
            // needed to bring the twelfth icon into sight.
            for (float x = 740; x > 40; x -= 100) game.MovePointer({x, height});
            game.Release();
            game.Run(1_s);
        }
        game.TapAt(last);
        EXPECT_TRUE(last.Find("selectedGO")->IsActive());
    }
}

TEST(TrophyPage, GivesATrophyOnce) {
    for (const char* page : pages) {
        for (const char* pressed : {"trophyCoverButton", "container"}) {
            SCOPED_TRACE(CDebug::Join(page, ", ", pressed));
            TrophyPageGame game(page);
            int claims = 0;
            G::Trophy().OnTrophyClaimed += [&] { ++claims; };
            EXPECT_EQ(game.TextOf("_notifBadge"), "1");
            // A trophy can be claimed by its cover or by its row, and both ways must behave alike.
            SceneObject& target = pressed == std::string("container") ? game.Row(0) : *game.Find(pressed);
            game.TapAt(target);
            // The second tap comes at once, while the cover still fades. It must not claim again.
            game.TapAt(target);
            EXPECT_EQ(claims, 1);
            EXPECT_FALSE(game.IsShown("_notifBadge"));
            EXPECT_TRUE(FindDeep(game.Row(0), "highlightedFrame")->IsActive());
            game.Run(1.1_s);
            EXPECT_FALSE(game.IsShown("trophyCoverButton"));
            EXPECT_TRUE(FindDeep(game.Row(0), "claimContainer")->IsActive());
            EXPECT_FALSE(FindDeep(game.Row(0), "highlightedFrame")->IsActive());
        }
    }
}

TEST(TrophyPage, KeepsTheNextTrophyCoveredWhileTheCoverOfOneFades) {
    TrophyPageGame game(pages[0]);
    G::Statistic().SetStatisticValue("Owls", 9);  // reaches them all
    game.Tap("trophyCoverButton");
    game.Run(0.4_s);
    EXPECT_LT(game.CoverAlpha(), 0.9f);
    // This tap falls into the fade of the first cover. It may bring up the second trophy, fully
    // covered again, but must not claim it; the same tap after the fade does.
    game.TapAt(game.Row(1));
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("trophyCoverButton"));
    EXPECT_EQ(game.CoverAlpha(), 1);
    EXPECT_FALSE(G::Trophy().GetTrophy(2)->Claimed()) << "one at a time";
    game.TapAt(game.Row(1));
    EXPECT_TRUE(G::Trophy().GetTrophy(2)->Claimed());
}

TEST(AchievementItem, TellsHowFarItIs) {
    struct Case {
        bool isClaimed;
        int done, all;
        const char* label;
        float filled;
        bool canBeTaken;
    };
    // One item is used for all cases, so the order matters: the last case has a total of 0 and
    // must leave the label, filling and button of the case before it.
    const Case cases[] = {
        {false, 1, 4, "1/4", 0.25f, false},
        {false, 4, 4, "Take it", 1, true},
        {true, 4, 4, "Taken", 1, false},
        {false, 4, 0, "Taken", 1, false},  // makes no sense: it stays as it is
    };
    CastGame game;
    auto& item = *game.Load("Inventory/AchievementItem")->GetComponent<AchievementItem>();
    for (const Case& c : cases) {
        item.init(c.isClaimed, "Title", "What to do", c.done, c.all);
        game.Frame();
        EXPECT_EQ(item.claimButtonDesc->GetText(), c.label);
        EXPECT_EQ(item.claimFiller->fillAmount, c.filled) << c.label;
        EXPECT_EQ(item.claimButton->interactable, c.canBeTaken) << c.label;
    }
}

TEST(TrophyPage, CallsThePlayerFromTheInventorysMenu) {
    PlayerGame game;
    game.StartAtHome();
    game.Tap("avatarButton");
    ASSERT_TRUE(game.Opens("UIPanelInventoryNew"));
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("achievementsButton/badge"));
    // The badge must appear while the menu stays open, as soon as the statistic reaches a trophy.
    G::Statistic().SetStatisticValue("NumOfChapterCompleted", 1);
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("achievementsButton/badge"), "1");

    game.Tap("achievementsButton");
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("container/trophyName"), "Night Owl");
    game.Tap("trophyCoverButton");
    EXPECT_FALSE(game.IsShown("achievementsButton/badge"));
}
