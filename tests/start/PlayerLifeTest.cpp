#include <gtest/gtest.h>

#include "accounts/ThirdPartyManager.h"
#include "backend/GameDBEngine.h"
#include "characters/InventoryManager.h"
#include "characters/TrophyManager.h"
#include "characters/VotingManager.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/StatisticEngine.h"
#include "economy/shop/GameItemManager.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/meta/WarehouseManager.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"

namespace {

constexpr int Prologue = ChapterManager::PrologueID, One = ChapterManager::ChapterOneID, Two = 1010102;

// What the player owns, as one line.
std::string Purse() {
    const PlayerManager& player = G::Player();
    std::string text;
    for (auto [name, amount] : {std::pair{"money", player.Money()},
                                {"vivuziv", player.VivUziv()},
                                {"keys", player.Key()},
                                {"platinum", player.PlatinumKey()},
                                {"level", double(player.Level())},
                                {"exp", player.Exp()},
                                {"total", player.TotalExp()}})
        text += (text.empty() ? "" : " ") + std::string(name) + " " + ToText(amount);
    return text;
}

// The whole game without its screens. It has a short prologue, which the sample content leaves out.
class Life : public PlayerGame {
public:
    explicit Life(const std::string& date, std::filesystem::path device = {})
        : PlayerGame({.folder = std::move(device)}) {
        SetDate(date);
        G::GameDB().OnInitialized += &Life::AddPrologue;
        StartAll();
        Run(1_s);
    }

    // All its parts from the first to the last.
    void Play(int chapterID) {
        ASSERT_TRUE(G::Chapter().ChapterStart(chapterID));
        Chapter* chapter = G::Chapter().GetChapter(chapterID);
        for (size_t parts = chapter->SubChapters().size(); parts > 0; --parts) {
            Run(1_s);
            G::Chapter().SubChapterComplete();
            if (parts > 1) G::Chapter().SubChapterStart();
        }
        EXPECT_TRUE(chapter->Completed());
        Run(1_s);
    }

private:
    static void AddPrologue(IEngine&) {
        GameDB& tables = *G::GameDB().DB;
        auto chapter = std::make_shared<ChapterDB>();
        chapter->Id = Prologue;
        chapter->EpisodeId = 10101;
        chapter->ChapterNumber = "0";
        chapter->ExpReward = 10;
        chapter->MoneyReward = 40;
        tables.Chapters.insert(tables.Chapters.begin(), chapter);
        auto part = std::make_shared<SubChapterDB>();
        part->Id = Prologue * 100 + 1;
        part->ChapterId = Prologue;
        tables.SubChapters.insert(tables.SubChapters.begin(), part);
    }
};

}  // namespace

TEST(PlayerLife, EveryCoinIsThereAfterTwoDaysAndARestart) {
    std::filesystem::path device;
    {
        Life game("20260105 20:00:00");
        EXPECT_EQ(Purse(), "money 250 vivuziv 25 keys 2 platinum 0 level 1 exp 0 total 0");

        G::Chapter().ForceUnlock(G::Chapter().GetChapter(Prologue));
        game.Play(Prologue);
        // With 25 experience for the first trophy
        EXPECT_EQ(Purse(), "money 290 vivuziv 25 keys 2 platinum 0 level 1 exp 35 total 35") << "prologue";

        game.ExpectError("UIPopupLevelUp");  // not there yet
        EXPECT_TRUE(G::Chapter().UnlockChapter(G::Chapter().GetChapter(One), CurrencyType::Key, false));
        EXPECT_TRUE(G::Chapter().ChapterStart(One));
        EXPECT_TRUE(G::Chapter().ChooseChoice(*G::Chapter().GetSubChapter(One * 100 + 1)->GetChapterChoice(1),
                                              G::Chapter().GenerateKeldChoiceID(12, 1), 1));
        EXPECT_EQ(Purse(), "money 290 vivuziv 21 keys 1 platinum 0 level 1 exp 35 total 35")
            << "a paid answer";
        game.Play(One);
        // With 100 money for level 2, which takes 50 experience
        EXPECT_EQ(Purse(), "money 640 vivuziv 21 keys 1 platinum 0 level 2 exp 35 total 85") << "chapter 1";
        EXPECT_TRUE(G::Trophy().GetTrophy(1)->Unlocked());

        EXPECT_TRUE(G::Chapter().UnlockChapter(G::Chapter().GetChapter(Two), CurrencyType::Vivuziv, false));
        EXPECT_EQ(Purse(), "money 640 vivuziv 6 keys 1 platinum 0 level 2 exp 35 total 85")
            << "chapter 2 unlocked";

        Inventory* icon = G::Inventory().GetInventory(2);
        EXPECT_EQ(icon->Value(), 1);
        game.ExpectError("InsufficientConversionValues");
        EXPECT_FALSE(G::Inventory().ConvertToPlatinum({{icon, 1}}));
        EXPECT_TRUE(G::Inventory().BuyInventory(2, 10, CurrencyType::Money, 4, false));
        EXPECT_TRUE(G::Inventory().ConvertToPlatinum({{icon, 5}}));
        game.Run(1_s);
        EXPECT_EQ(Purse(), "money 630 vivuziv 6 keys 1 platinum 1 level 2 exp 35 total 85") << "icons";

        VotingTicket* ticket = G::Voting().GetVotingTicket(1);
        EXPECT_TRUE(G::Voting().BuyVotingTicket(1, 2));
        EXPECT_TRUE(G::Character().Vote(1, 1, *ticket));
        game.Run(1_s);
        EXPECT_EQ(ticket->NumOfTicket(), 1);
        EXPECT_EQ(Purse(), "money 455 vivuziv 6 keys 1 platinum 1 level 2 exp 40 total 90") << "a vote";

        G::ThirdParty()->IAP.Buy("vivuziv_050");
        game.Run(1_s);
        EXPECT_EQ(Purse(), "money 455 vivuziv 56 keys 1 platinum 1 level 2 exp 40 total 90")
            << "50 Vivuziv for money";
        EXPECT_TRUE(G::GameItem().BuyGameItem(12));
        game.Run(1_s);
        EXPECT_EQ(Purse(), "money 955 vivuziv 46 keys 1 platinum 1 level 2 exp 40 total 90")
            << "money for 10 Vivuziv";

        Ability* shelves = G::WarehouseManager().GetAbility("warehouse_capacity");
        EXPECT_EQ(shelves->BuyUpgrade(), PurchaseState::success);
        EXPECT_EQ(Purse(), "money 905 vivuziv 46 keys 1 platinum 1 level 2 exp 40 total 90") << "an upgrade";
        game.Run(5_s);
        device = game.LeaveFolder();
    }
    Life game("20260107 21:00:00", device);
    // Three free keys have come back meanwhile.
    EXPECT_EQ(Purse(), "money 905 vivuziv 46 keys 4 platinum 1 level 2 exp 40 total 90");
    EXPECT_TRUE(G::Statistic().IsDailyLogin());
    EXPECT_EQ(G::Voting().GetVotingTicket(3)->NumOfTicket(), 1);
    EXPECT_EQ(G::Voting().GetVotingTicket(1)->NumOfTicket(), 1);
    EXPECT_EQ(G::Chapter().GetChapter(One)->Completed(), true);
    EXPECT_EQ(G::Chapter().GetChapter(Two)->Unlocked(), true);
    EXPECT_EQ(G::Chapter().CurrentChapter()->ID(), One);
    EXPECT_EQ(G::Character().GetCharacter(1)->GetNumOfVote(G::Voting().GetVote(1)), 1);

    Ability* shelves = G::WarehouseManager().GetAbility("warehouse_capacity");
    EXPECT_EQ(shelves->timerUpgrading.State(), TimerState::Finished);
    shelves->LevelUp();
    EXPECT_EQ(shelves->level(), 2);
}
