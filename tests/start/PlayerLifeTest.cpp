/*
 * Plays the start of a player's life without screens and follows what it earns and pays. The first
 * test takes a fixed path, compares the purse after each purchase or reward, and reopens the same
 * folder two days later. The second walks the same path through GoOn(), which picks the next step
 * from the state of the game, while random events kill, pause, reset or reload it. Both must reach
 * the same purse after the upgrade, so a step that is paid twice or lost shows up as a different
 * amount.
 */
#include <gtest/gtest.h>

#include <functional>
#include <optional>

#include "accounts/ThirdPartyManager.h"
#include "backend/GameDBEngine.h"
#include "characters/InventoryManager.h"
#include "characters/TrophyManager.h"
#include "characters/VotingManager.h"
#include "core/engine/GameEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/StatisticEngine.h"
#include "economy/shop/GameItemManager.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/meta/WarehouseManager.h"
#include "platform/text/Random.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"

namespace {

constexpr int Prologue = ChapterManager::PrologueID, One = ChapterManager::ChapterOneID, Two = 1010102;

// What the player owns, as one line.
std::string Purse() {
    const PlayerManager& player = G::Player();
    std::string text;
    // The first pair sets the element type for the plain braces after it. All amounts go into one
    // text, so a step that touches a currency it should leave alone fails the comparison too.
    for (auto [name, amount] : {std::pair{"money", player.Money()},
                                {"vivuziv", player.VivUziv()},
                                {"keys", player.Key()},
                                {"platinum", player.PlatinumKey()},
                                {"level", double(player.Level())},
                                {"exp", player.Exp()},
                                {"total", player.TotalExp()}})
        text += (text.empty() ? "" : " ") + std::string(name) + " " + ToString(amount);
    return text;
}

// The whole game without its screens.
class Life : public PlayerGame {
public:
    using PlayerGame::PlayerGame;

    void Open(const std::string& date) {
        SetDate(date);
        knowsPrologue = false;
        // Added before StartAll() so that the price is changed when the database comes up. Level 2
        // then costs 20, which later takes the money from 665 to 645.
        G::GameDB().OnInitialized += [] {
            FindRow(G::GameDB().DB->AbilityPrices, &AbilityPriceDB::AbilityType, "warehouse_capacity",
                    &AbilityPriceDB::Level, 2)
                ->Value = 20;
        };
        StartAll();
        Run(1_s);
    }

    // All its parts from the first to the last.
    void Play(int chapterID) {
        // A failed ASSERT leaves this method but not the test that called it.
        ASSERT_TRUE(G::Chapter().ChapterStart(chapterID));
        Chapter* chapter = G::Chapter().GetChapter(chapterID);
        for (size_t parts = chapter->SubChapters().size(); parts > 0; --parts) {
            Run(1_s);
            G::Chapter().SubChapterComplete();
            // ChapterStart has begun the first part already, so a chapter of three parts needs
            // three completions but two starts.
            if (parts > 1) G::Chapter().SubChapterStart();
        }
        EXPECT_TRUE(chapter->Completed());
        Run(1_s);
    }
};

}  // namespace

TEST(PlayerLife, EveryCoinIsThereAfterTwoDaysAndARestart) {
    // Declared outside the block because the folder must outlive the first game, which is
    // destroyed before the second one opens it.
    std::filesystem::path device;
    auto votes = [] { return G::Character().GetCharacter(1)->GetNumOfVote(G::Voting().GetVote(1)); };
    int votesAtNoon = 0;
    {
        Life game;
        game.Open("20260105 20:00:00");
        EXPECT_EQ(Purse(), "money 250 vivuziv 5 keys 2 platinum 1 level 1 exp 0 total 0");

        G::Chapter().ForceUnlock(G::Chapter().GetChapter(Prologue));
        game.Play(Prologue);
        // With 25 experience for the first trophy, and 100 money for level 2, which takes 50 experience
        EXPECT_EQ(Purse(), "money 350 vivuziv 5 keys 2 platinum 1 level 2 exp 0 total 50") << "prologue";

        EXPECT_TRUE(G::Chapter().UnlockChapter(G::Chapter().GetChapter(One), CurrencyType::Key, false));
        EXPECT_TRUE(G::Chapter().ChapterStart(One));
        // The key pays for the chapter and 2 Vivuziv for the answer. Play() then starts the
        // chapter again, and the purse shows that the answer is not charged a second time.
        EXPECT_TRUE(G::Chapter().ChooseChoice(*G::Chapter().GetSubChapter(One * 100 + 1)->GetChapterChoice(2),
                                              G::Chapter().GenerateKeldChoiceID(12, 2), 1));
        EXPECT_EQ(Purse(), "money 350 vivuziv 3 keys 1 platinum 1 level 2 exp 0 total 50") << "a paid answer";
        game.Play(One);
        EXPECT_EQ(Purse(), "money 350 vivuziv 3 keys 1 platinum 1 level 2 exp 50 total 100") << "chapter 1";
        EXPECT_TRUE(G::Trophy().GetTrophy(1)->Unlocked());

        EXPECT_TRUE(G::Chapter().UnlockChapter(G::Chapter().GetChapter(Two), CurrencyType::Key, false));
        EXPECT_EQ(Purse(), "money 350 vivuziv 3 keys 0 platinum 1 level 2 exp 50 total 100")
            << "chapter 2 unlocked";

        Inventory* icon = G::Inventory().GetInventory(2);
        EXPECT_EQ(icon->Value(), 2);
        // The expected error has to be announced before the call that reports it. One icon is too
        // few to convert; the 2 at hand and 3 bought for 10 money make the 5 that give one
        // platinum key.
        game.ExpectError("InsufficientConversionValues");
        EXPECT_FALSE(G::Inventory().ConvertToPlatinum({{icon, 1}}));
        EXPECT_TRUE(G::Inventory().BuyInventory(2, 10, CurrencyType::Money, 3, false));
        EXPECT_TRUE(G::Inventory().ConvertToPlatinum({{icon, 5}}));
        game.Run(1_s);
        EXPECT_EQ(Purse(), "money 340 vivuziv 3 keys 0 platinum 2 level 2 exp 50 total 100") << "icons";

        VotingTicket* ticket = G::Voting().GetVotingTicket(1);
        // Two tickets are bought and one is used, so one is left. Together the two steps take 175
        // money, from 340 to 165, and bring 5 experience.
        EXPECT_TRUE(G::Voting().BuyVotingTicket(1, 2));
        EXPECT_TRUE(G::Character().Vote(1, 1, *ticket));
        game.Run(1_s);
        EXPECT_EQ(ticket->NumOfTicket(), 1);
        EXPECT_EQ(Purse(), "money 165 vivuziv 3 keys 0 platinum 2 level 2 exp 55 total 105") << "a vote";

        G::ThirdParty()->IAP.Buy("vivuziv_pinch");
        game.Run(1_s);
        EXPECT_EQ(Purse(), "money 165 vivuziv 8 keys 0 platinum 2 level 2 exp 55 total 105")
            << "5 Vivuziv for money";
        EXPECT_TRUE(G::GameItem().BuyGameItem(12));
        game.Run(1_s);
        EXPECT_EQ(Purse(), "money 665 vivuziv 4 keys 0 platinum 2 level 2 exp 55 total 105")
            << "money for 4 Vivuziv";

        Ability* shelves = G::WarehouseManager().GetAbility("warehouse_capacity");
        EXPECT_EQ(shelves->BuyUpgrade(), PurchaseState::success);
        EXPECT_EQ(Purse(), "money 645 vivuziv 4 keys 0 platinum 2 level 2 exp 55 total 105") << "an upgrade";
        game.Run(5_s);
        votesAtNoon = votes();
        // Taken last, after the game has run on for 5 seconds, so that the second game finds the
        // finished purchases in this folder.
        device = game.LeaveFolder();
    }
    Life game({.folder = device});
    game.Open("20260107 21:00:00");
    // Three free keys have come back meanwhile.
    EXPECT_EQ(Purse(), "money 645 vivuziv 4 keys 3 platinum 2 level 2 exp 55 total 105");
    EXPECT_TRUE(G::Statistic().IsDailyLogin());
    EXPECT_EQ(G::Voting().GetVotingTicket(3)->NumOfTicket(), 1);
    EXPECT_EQ(G::Voting().GetVotingTicket(1)->NumOfTicket(), 1);
    EXPECT_EQ(G::Chapter().GetChapter(One)->Completed(), true);
    EXPECT_EQ(G::Chapter().GetChapter(Two)->Unlocked(), true);
    // Chapter 2 was unlocked but not started, so chapter 1 stays the current one.
    EXPECT_EQ(G::Chapter().CurrentChapter()->ID(), One);
    EXPECT_EQ(votes(), votesAtNoon);

    Ability* shelves = G::WarehouseManager().GetAbility("warehouse_capacity");
    // The upgrade was bought in the first game and its timer ran out during the 49 hours between
    // the two openings. The test then raises the level itself through LevelUp().
    EXPECT_EQ(shelves->timerUpgrading.State(), TimerState::Finished);
    shelves->LevelUp();
    EXPECT_EQ(shelves->level(), 2);
}

namespace {

// The next thing that this player has not done yet, judged by the save alone. False: all is done.
bool GoOn() {
    // The checks follow the order of the purchases, and later ones rely on earlier ones being
    // done. A step that a kill has undone is found again here, and one that was saved is passed
    // over. A purchase that fails also returns false and ends the walk, which the final purse then
    // reveals.
    ChapterManager& chapters = G::Chapter();
    // Finishes one part for each call, so an event can fall between two parts of a chapter.
    auto playPart = [&](int chapterID) {
        EXPECT_TRUE(chapters.ChapterStart(chapterID));
        chapters.SubChapterComplete();
        return true;
    };
    Chapter *prologue = chapters.GetChapter(Prologue), *one = chapters.GetChapter(One),
            *two = chapters.GetChapter(Two);
    // The comma drops the result of the unlocking: the step counts as done, and the next call
    // looks at the chapter again.
    if (!prologue->Unlocked()) return chapters.ForceUnlock(prologue), true;
    if (!prologue->Completed()) return playPart(Prologue);
    if (!one->Unlocked()) return chapters.UnlockChapter(one, CurrencyType::Key, false);
    const std::string answer = "an answer";
    // A fixed text stands in for a generated ID, so that the paid answer can be found again after
    // a restart.
    if (!chapters.CheckChoiceHasChoosed(answer, 2)) {
        chapters.ChapterStart(One);
        return chapters.ChooseChoice(*chapters.GetSubChapter(One * 100 + 1)->GetChapterChoice(2), answer, 1);
    }
    if (!one->Completed()) return playPart(One);
    if (!two->Unlocked()) return chapters.UnlockChapter(two, CurrencyType::Key, false);

    Inventory* icon = G::Inventory().GetInventory(2);
    // The amount tells how far the player is: 2 before the purchase, 5 before the conversion, and
    // anything else means that both are done.
    if (icon->Value() == 2) return G::Inventory().BuyInventory(2, 10, CurrencyType::Money, 3, false);
    if (icon->Value() == 5) return G::Inventory().ConvertToPlatinum({{icon, 5}});

    VotingTicket* ticket = G::Voting().GetVotingTicket(1);
    // By what it brought: the server may have counted a vote that the killed game did not save.
    bool hasVoted = G::Player().TotalExp() == 105;
    // Tickets that survived a restart are used before new ones are bought, or 175 money would be
    // paid twice.
    if (!hasVoted && ticket->NumOfTicket() == 0) return G::Voting().BuyVotingTicket(1, 2);
    if (!hasVoted) return G::Character().Vote(1, 1, *ticket);

    if (G::GameItem().GetGameItemByID("vivuziv_pinch")->TotalBought() == 0)
        return G::ThirdParty()->IAP.Buy("vivuziv_pinch"), true;
    // The purse holds 3 + 5 = 8 Vivuziv before this item and 4 after it, so the condition holds
    // just once.
    if (G::Player().VivUziv() > 4) return G::GameItem().BuyGameItem(12);
    Ability* shelves = G::WarehouseManager().GetAbility("warehouse_capacity");
    // A timer that has been started means the upgrade is paid. The result is then false without a
    // second purchase, and this ends the walk.
    return shelves->timerUpgrading.State() == TimerState::None &&
           shelves->BuyUpgrade() == PurchaseState::success;
}

}  // namespace

TEST(PlayerLife, EndsWithTheSameCoinsWhateverComesInBetween) {
    // The fixed seed gives the same events on each run. One generator serves all four lives, so
    // they differ from each other.
    Random random(5);
    for (int life = 0; life < 4; ++life) {
        std::optional<Life> game(std::in_place);
        game->Open("20260105 20:00:00");
        auto restart = [&] {
            KilledGame killed;
            // The new game gets the folder of the old one and thus its save. It opens at the same
            // date, so no free keys come back as they do after two days, and the expected keys
            // stay 0.
            killed.Replace(game, TestGame::Options{.folder = game->LeaveFolder()});
            game->Open("20260105 20:00:00");
        };
        auto kill = [&] {
            // Two times out of three the save is written first; otherwise whatever was not yet
            // saved is lost, and GoOn() has to do it again.
            if (random.Range(0, 3) > 0) G::Data().Save();
            restart();
        };
        auto load = [&] {
            G::Data().LoadFromCloud();
            game->Run(0.5_s);
            // A load after which the data manager no longer keeps changes is followed by a
            // restart, because steps played from there would not last.
            if (!G::Data().KeepsChanges()) restart();
        };
        auto pause = [] {
            Application::ReportPause(true);
            Application::ReportPause(false);
        };
        auto reset = [&] {
            G::Engine()->ResetEngine();
            // GoOn() uses the managers right after an event, so the engine must have started again
            // by then.
            game->RunUntil([] { return G::Engine()->Started(); });
        };
        const std::pair<const char*, std::function<void()>> events[] = {
            {"killed", kill},
            {"paused", pause},
            {"engines reset", reset},
            {"loaded from the cloud", load},
        };

        std::string story;  // to read when it ends badly
        // The limit ends the loop if some step is undone or offered again without end.
        for (int steps = 0; steps < 100 && GoOn(); ++steps) {
            game->Frames(random.Range(1, 60));
            story += Purse() + "\n";
            // About one step in three is followed by an event, but none after step 50, which
            // leaves the remaining steps undisturbed to finish the path.
            if (steps > 50 || random.Range(0, 3) > 0) continue;
            const auto& [name, happen] = events[random.Range(0, 4)];
            happen();
            game->Run(0.5_s);
            story += std::string(name) + ": " + Purse() + "\n";
        }
        // The same purse as after the upgrade in the test above, whatever events came in between.
        game->Run(1_s);
        EXPECT_EQ(Purse(), "money 645 vivuziv 4 keys 0 platinum 2 level 2 exp 55 total 105")
            << "life " << life << "\n"
            << story;
    }
}
