/*
 * Checks when a trophy unlocks, when its platinum key is paid and what is saved of both. The
 * fixture puts a trophy table of one row in place, rebuilds the manager from it and writes down
 * the manager's events in order. The tests then move the Owls statistic or edit the save, let the
 * game run so that the manager catches up, and read the trophy and the number of keys.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/StatisticEngine.h"
#include "platform/app/Application.h"
#include "platform/data/Preferences.h"
#include "support/CastGame.h"

namespace {

// A running game whose only trophy wants ten owls, and brings a platinum key.
struct TrophyGame : CastGame {
    TrophyGame() {
        G::GameDB().DB->Trophies = {
            std::make_shared<TrophyDB>(TrophyDB{.Id = 9,
                                                .Expression = "Statistic.GetStatisticValue(Owls)",
                                                .TargetValue = 10,
                                                .PlatinumKeyReward = 1})};
        G::Player().Save().PlatinumKey = 0;
        Rebuild(G::Trophy());
        // The handlers are attached after Rebuild, so whatever the manager raises while it is
        // built is not written down.
        auto note = [this](Event<Trophy&>& event, const char* name) {
            event += [this, name] { raised += name; };
        };
        note(G::Trophy().OnTrophyUnlocked, "unlocked ");
        note(G::Trophy().OnFetchReward, "rewarded ");
        note(G::Trophy().OnTrophyUpdated, "updated ");
        note(G::Trophy().OnTrophyClaimed, "claimed ");
    }

    static void SetOwls(double owls) { G::Statistic().SetStatisticValue("Owls", owls); }
    static double Keys() { return G::Player().PlatinumKey(); }
    static Trophy& Owls() { return *G::Trophy().GetTrophy(9); }

    // Event names in the order they came, each with a space after it, so that one comparison
    // checks both their order and their number.
    std::string raised;
};

}  // namespace

TEST(Trophies, AreUnlockedAndRewardedOnce) {
    TrophyGame game;
    game.SetOwls(4);
    game.Run(1.2_s);
    EXPECT_EQ(game.raised, "updated ");
    EXPECT_FALSE(G::Trophy().ClaimTrophy(game.Owls()));
    game.SetOwls(10);
    game.Run(1.2_s);
    EXPECT_TRUE(game.Owls().Unlocked());
    EXPECT_EQ(game.Keys(), 1);
    EXPECT_TRUE(G::Trophy().ClaimTrophy(game.Owls()));
    EXPECT_FALSE(G::Trophy().ClaimTrophy(game.Owls()));
    // Reaching the target raises no second "updated", and the two refused claims leave no trace.
    EXPECT_EQ(game.raised, "updated unlocked rewarded claimed ");

    // The value falls, and the game is started again, twice.
    game.SetOwls(3);
    for (int start : {1, 2}) {
        Rebuild(G::Trophy());
        EXPECT_FALSE(game.Owls().Unlocked()) << "start " << start;
    }
    // The trophy unlocks anew, but its key was paid the first time, so the count stays at 1.
    game.SetOwls(10);
    game.Run(1_s);
    EXPECT_TRUE(game.Owls().Unlocked());
    EXPECT_EQ(game.Keys(), 1);
}

TEST(Trophies, BringNothingForWhatWasReachedBefore) {
    struct Case {
        const char* name;
        bool unlocked, claimed;
        double owls;
    };
    // With 12 owls the target is passed before the manager is built; with 3 owls the value is
    // below it, though the save says the trophy was had. None of the three may bring a key, not
    // even when the value reaches 10 later.
    const Case cases[] = {
        {"the trophy is new", false, false, 12},
        {"unlocked in an older version", true, false, 3},
        {"claimed in an older version", false, true, 3},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        TrophyGame game;
        G::Data().UserData = std::make_shared<UserData>();
        auto save = G::Data().UserData->GetTrophySave(9);
        save->Unlocked = c.unlocked;
        save->Claimed = c.claimed;
        game.SetOwls(c.owls);
        Rebuild(G::Trophy());
        game.Run(1_s);
        // The value of the moment decides, not the saved flag: 3 owls leave the trophy locked even
        // where Unlocked was saved as true.
        EXPECT_EQ(game.Owls().Unlocked(), c.owls >= 10);
        game.SetOwls(10);
        game.Run(1_s);
        EXPECT_TRUE(game.Owls().Unlocked());
        EXPECT_EQ(game.Keys(), 0);
    }
}

TEST(Trophies, RewardWhatTheTimeAwayHasBrought) {
    TrophyGame game;
    game.SetOwls(9);
    Application::ReportPause(true);
    // The tenth owl comes only when the statistic engine starts again after the pause. It still
    // counts as new and pays the key, unlike a value that was there before the manager was built.
    auto hatch = [&] { game.SetOwls(10); };
    G::Statistic().OnStarted += Callback<IEngine&>(hatch);
    Application::ReportPause(false);
    game.Run(1_s);
    EXPECT_TRUE(game.Owls().Unlocked());
    EXPECT_EQ(game.Keys(), 1);
}

TEST(Trophies, AreSavedWithTheirRewards) {
    struct Case {
        const char* name;
        Action save;
    };
    const Case cases[] = {
        {"now and then", [] { G::Data().Save(); }},
        {"at a pause", [] { Application::ReportPause(true); }},
        {"at the end", [] { Application::RaiseQuit(); }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        TrophyGame game;
        game.SetOwls(10);
        // The save is asked for right after the value changes, with no frame in between. The
        // stored text has to hold the unlock and the key together, so that a restart neither loses
        // the key nor pays it twice.
        c.save();
        game.Frame();
        auto saved = ReadJson<UserData>(Preferences::GetText("UserData"));
        EXPECT_TRUE(saved.GetTrophySave(9)->Unlocked);
        EXPECT_EQ(saved.Player.PlatinumKey, 1);
    }
}

TEST(Trophies, AboutIconsAreReachedOverSeveralPlays) {
    PlayerGame game;
    game.StartAll();
    G::Player().Save().VivUziv = G::Player().Save().Money = 1000;
    // A play takes one answer at a choice, so the chapter is reset after each and the trophies
    // have to add up over all the plays.
    for (const std::shared_ptr<ChapterChoiceDB>& answer : G::GameDB().DB->ChapterChoices) {
        const SubChapter& part = *G::Chapter().GetSubChapter(answer->SubChapterId);
        G::Chapter().ChooseChoice(*part.GetChapterChoice(answer->ChoiceNumber), ToString(part.ID()), 1);
        G::Chapter().GetChapter(part.ChapterID())->Reset();
    }
    game.Run(1_s);
    for (const auto& trophy : G::Trophy().Trophies) {
        // Only expressions that start with "Inventory." are held to this; the other trophies pass
        // in any state.
        bool isAboutIcons = trophy->Expression().starts_with("Inventory.");
        EXPECT_TRUE(trophy->Unlocked() || !isAboutIcons) << trophy->Name();
    }
}

TEST(Trophies, CountWhatWasAchievedInLevels) {
    TrophyGame game;
    for (const char* value : {"Levels.Won", "Levels.BonusTasks", "Levels.Chests"}) {
        auto row = std::make_shared<TrophyDB>(TrophyDB{.Id = 1, .Expression = value, .TargetValue = 3});
        G::GameDB().DB->Trophies = {row};
        // The round before left three flags set, which would count again if its trophy is measured
        // by the same saves.
        G::Data().UserData->LevelMenuChallengeSaves.clear();
        Rebuild(G::Trophy());
        game.Frames(2);
        const Trophy& trophy = *G::Trophy().GetTrophy(1);
        // Levels 1 to 3 carry only the flag under test, and level 4 has a save without it. A value
        // of 4 would mean that saves are counted instead of flags.
        for (int level = 1; level <= 4; ++level) {
            auto save = G::Data().UserData->GetLevelMenuChallengeSave(1010101, level);
            save->ChallengeCompleted = level <= 3 && row->Expression == "Levels.Won";
            save->IsChallengeBonusRewardGiven = level <= 3 && row->Expression == "Levels.BonusTasks";
            save->IsChallengeChestRewardGiven = level <= 3 && row->Expression == "Levels.Chests";
        }
        // No frame has run since the flags were set, so the trophy is still locked and catches up
        // during the next second.
        EXPECT_FALSE(trophy.Unlocked()) << value;
        game.Run(1_s);
        EXPECT_EQ(trophy.CurrentValue(), 3) << value;
        EXPECT_TRUE(trophy.Unlocked()) << value;
    }
}
