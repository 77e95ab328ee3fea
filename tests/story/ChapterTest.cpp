/*
 * Tests how a chapter links its parts, finds the one to go on with, counts its plays and pays its
 * rewards. ChapterGame keeps one ChapterDB row and builds a new Chapter from it at each Rebuild,
 * so what has to outlast a restart can only come from the saves, which belong to the same ids. A
 * typical test changes the row or the saves, calls Rebuild, plays, and compares money or parts
 * with what it noted before. Reset has to come between two plays if the second is to count as a
 * new one.
 */
#include "story/model/Chapter.h"

#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "characters/InventoryManager.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "story/features/EasterEggManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"
#include "support/TrackedEvents.h"

namespace {

constexpr int Id = 9090901, Part1 = 909090101, Part2 = 909090102, Part3 = 909090103, Bonus = 909090190;

// A chapter that no content knows, with parts of its own.
class ChapterGame : public PlayerGame {
public:
    ChapterGame() {
        AcceptAgreement();
        StartAll();
        row->Id = Id;
        row->ChapterNumber = "99";
        row->ExpReward = 1;
        row->MoneyReward = 10;
        row->PlatinumKeyReward = 2;
        row->PlatinumKeyReceivedMoneyReward = 5;
        Rebuild({});
    }

    // As the next start of the game does, with what was saved.
    void Rebuild(std::initializer_list<int> ids) {
        // The chapter gets plain pointers and the fixture owns the parts, so they must live as
        // long as the chapter uses them. References to parts or to the chapter that were taken
        // earlier are dead after a Rebuild.
        parts.clear();
        chapter = std::make_unique<Chapter>(row);
        for (int id : ids) chapter->AddSubChapter(&Make(id));
        chapter->AvailableSubChapter();
    }

    SubChapter& Make(int id) {
        auto part = std::make_shared<SubChapterDB>();
        part->Id = id;
        part->ChapterId = Id;
        // The last two digits decide the type: 909090190 gives 90 and is a bonus, 909090180 gives
        // 80 and is a shard, 909090101 gives 1 and is a plain part.
        part->Type = id % 100 >= 90 ? "bonus" : id % 100 >= 80 ? "Shard" : "";
        parts.push_back(std::make_unique<SubChapter>(part));
        return *parts.back();
    }

    // The last part ends together with the chapter.
    void Play() {
        chapter->Start();
        for (SubChapter* part : chapter->SubChapters()) {
            chapter->SetCurrentSubChapter(part);
            part->Start();
            // Next is null at the last part, so with Part1 and Part2 only Part1 is completed here
            // and Part2 is left to the chapter.
            if (part->Next) part->Complete();
        }
        chapter->Complete();
    }

    std::shared_ptr<ChapterDB> row = std::make_shared<ChapterDB>();
    std::vector<std::unique_ptr<SubChapter>> parts;
    std::unique_ptr<Chapter> chapter;
};

// Walks the list forwards, then from its last part back through Prev, putting each number in
// front. Both texts agree only if the links match the list in both directions; an empty chapter
// gives an empty text.
std::string WayOf(const Chapter& chapter) {
    std::string way, back;
    const SubChapter* last = nullptr;
    for (const SubChapter* part : chapter.SubChapters()) {
        way += " " + ToString(part->ID() % 100);
        last = part;
    }
    for (; last; last = last->Prev) back = " " + ToString(last->ID() % 100) + back;
    EXPECT_EQ(way, back) << "the way back";
    return way;
}

}  // namespace

TEST(Chapter, LinksItsPartsInTheOrderOfPlay) {
    ChapterGame game;
    // Bonus + 2 is left out on purpose, as one case needs a bonus part without a saved unlock.
    for (int id : {Bonus, Bonus + 1}) G::Data().UserData->GetSubChapterSave(id)->Unlocked = true;
    G::Player().Save().TimeTravelActivated = true;  // that opens all of them, but not for good
    struct Case {
        std::initializer_list<int> given;
        const char* way;
    };
    // Plain parts come out sorted by id, whatever the order given, and unlocked bonus parts follow
    // them, so 91, 90, 1 becomes 1, 90, 91. A shard is left out when a plain part came first, but
    // one that is given first stays and keeps the plain part out.
    const Case cases[] = {
        {{Part1, Part2, Part3}, " 1 2 3"},
        {{Part3, Part1, Part2}, " 1 2 3"},
        {{Part2, Part3, Part1}, " 1 2 3"},
        {{Part1, Part2, Bonus, Part3}, " 1 2 3 90"},
        {{Bonus + 1, Bonus, Part1}, " 1 90 91"},
        {{Part1, Bonus + 2, Part2}, " 1 2"},  // a bonus one that is locked
        {{Part1, 909090180, Part2}, " 1 2"},  // a shard
        {{909090180, Part1}, " 80"},
    };
    for (const Case& c : cases) {
        game.Rebuild(c.given);
        EXPECT_EQ(WayOf(*game.chapter), c.way) << "case " << &c - cases;
        // Count goes by the links from the first part, so it would differ from the list if a part
        // were linked twice or lost.
        EXPECT_EQ(game.chapter->FirstSubChapter->Count(), int(game.chapter->SubChapters().size()));
    }
}

TEST(Chapter, TakesABonusPartOnceHoweverOftenItIsBought) {
    ChapterGame game;
    game.Rebuild({Part1, Part2, Part3, Bonus});
    // The part is found here although it is still locked and so not yet on the way; Unlock and
    // AddSubChapter bring it in, as a purchase does.
    SubChapter& bonus = *game.chapter->BonusSubChapters.front();
    for (int purchase = 0; purchase < 2; ++purchase) {
        bonus.Unlock();
        game.chapter->AddSubChapter(&bonus);
        ASSERT_EQ(WayOf(*game.chapter), " 1 2 3 90");
        game.chapter->Reset();
    }
}

TEST(Chapter, GoesOnWhereThePlayerIs) {
    struct Case {
        std::initializer_list<int> completed;
        int last, current;
        bool isPartLeft;
    };
    const Case cases[] = {
        {{}, 0, Part1, true},
        {{Part1}, Part1, Part2, true},
        {{Part1, Part2, Part3}, Part2, Part2, false},
        {{Part1, Part2, Part3}, 0, Part1, false},
    };
    // One game serves all cases, and completed parts stay completed, so the order of the cases
    // matters: the last one relies on the three parts finished before it and changes only the last
    // part played.
    ChapterGame game;
    for (const Case& c : cases) {
        for (int id : c.completed) G::Data().UserData->GetSubChapterSave(id)->Completed = true;
        // Has to be set before Rebuild, which looks for the available part while it builds the
        // chapter. With all parts completed the saved id decides: Part2 is kept, while 0 leads
        // back to Part1.
        game.chapter->Save().LastSubChapterId = c.last;
        game.Rebuild({Part1, Part2, Part3});
        EXPECT_EQ(game.chapter->CurrentSubChapter()->ID(), c.current) << "case " << &c - cases;
        EXPECT_EQ(game.chapter->AvailableSubChapter(), c.isPartLeft) << "case " << &c - cases;
    }
}

TEST(Chapter, CountsOnlyPlaysThatBeginAtItsBeginning) {
    ChapterGame game;
    game.Rebuild({Part1, Part2});
    Chapter& chapter = *game.chapter;
    TrackedEvents();
    game.Play();
    // Without a Reset the chapter still stands at its end, so this start must leave the number at
    // 1.
    chapter.Start();  // its end once more
    EXPECT_EQ(chapter.PlayNumber(), 1);
    chapter.Reset();
    game.Play();
    EXPECT_EQ(chapter.PlayNumber(), 2);
    std::string events = TrackedEvents();
    for (const char* event : {"ChapterStart", "ChapterCompleted", "funnel__chapter_99_completed",
                              "ChapterReplay ", "ChapterReplayCompleted"}) {
        size_t at = events.find(event);
        ASSERT_NE(at, events.npos) << event << " is missing or too early in\n" << events;
        // Cuts the text just behind the first letter of the name found, so the same entry can't
        // match again and the next name has to come later. The space in "ChapterReplay " keeps it
        // from matching "ChapterReplayCompleted".
        events.erase(0, at + 1);
    }
    EXPECT_EQ(events.find("funnel"), events.npos) << "only once";
}

// Its end comes again when the game was closed before the rewards were shown.
TEST(Chapter, GivesItsRewardsAtEachEndAndThoseOfItsChoicesOnceAPlay) {
    ChapterGame game;
    auto choice = std::make_shared<ChapterChoiceDB>();
    choice->SubChapterId = Part1;
    choice->ChoiceNumber = 1;
    choice->RewardTemplateId = "371";  // 300 money, and more
    // Rebuild makes new parts, which know nothing of the choice, so it has to be added again each
    // time.
    auto rebuild = [&] {
        game.Rebuild({Part1, Part2});
        game.parts[0]->AddChoice(std::make_unique<ChapterChoice>(choice));
    };
    rebuild();
    const Inventory& icon = *G::Inventory().Inventories.front();
    for (int play = 1; play <= 2; ++play) {
        double money = G::Player().Money(), icons = icon.Value();
        EXPECT_TRUE(game.parts[0]->ChooseChoice("key", 1, 0, CurrencyType::None, 1, icon.ID(), 1));
        game.Play();
        // 10 from the chapter's own MoneyReward and 300 from the template of the choice.
        EXPECT_EQ(G::Player().Money(), money + 310) << "play " << play;
        EXPECT_EQ(icon.Value(), icons + 1);
        EXPECT_EQ(game.chapter->CalcTotalMoneyReward(), 310);

        game.chapter->Complete();
        rebuild();
        EXPECT_EQ(game.chapter->CurrentSubChapter()->ID(), Part2);
        game.chapter->Start();
        game.chapter->Complete();
        // Two more ends, one of them after a restart, add 10 each: 310 + 10 + 10 = 330. The 300
        // and the icon must not come again before the Reset.
        EXPECT_EQ(G::Player().Money(), money + 330) << "play " << play << ", ended three times";
        EXPECT_EQ(icon.Value(), icons + 1);
        game.chapter->Reset();
        EXPECT_EQ(game.chapter->CalcTotalMoneyReward(), 0);
    }
}

TEST(Chapter, RewardsEachPlatinumKeyThatItsIconsBring) {
    ChapterGame game;
    double money = G::Player().Money(), keys = G::Player().PlatinumKey();
    game.chapter->CollectInventory();
    // The new Chapter can know of the first collecting only from the save. So 2 keys at 5 money
    // each give 10 once, not 20.
    game.Rebuild({});
    game.chapter->CollectInventory();
    EXPECT_EQ(G::Player().PlatinumKey(), keys + 2);
    EXPECT_EQ(G::Player().Money(), money + 10);
}

TEST(Chapter, RewardsThoseWhoWereMetForTheFirstTime) {
    ChapterGame game;
    game.row->UnlockCharacterGalleryExpReward = 1;
    game.row->UnlockCharacterGalleryMoneyReward = 100;
    game.Rebuild({Part1});
    auto& cast = G::Character().Characters;
    ASSERT_GE(cast.size(), 3u);
    for (int i = 0; i < 3; ++i) cast[size_t(i)]->Save().UnlockedOnChapterId = i == 2 ? 1010101 : 0;
    // The second one is added twice but counts once, and the third was already met in another
    // chapter. That leaves 2 characters, and 10 + 2 * 100 = 210 money.
    for (int i : {0, 1, 1, 2}) game.chapter->AddCharacter(*cast[size_t(i)]);
    double money = G::Player().Money();
    game.Play();
    EXPECT_EQ(game.chapter->NumOfCharacterUnlocked, 2);
    EXPECT_EQ(G::Player().Money(), money + 210);
}

TEST(Chapter, LetsAnOptionBeTakenOnceAPlayAndKeepsItBought) {
    ChapterGame game;
    game.Rebuild({Part1});
    SubChapter& part = *game.parts[0];
    auto choose = [&] { return part.ChooseChoice("key", 2, 5, CurrencyType::Vivuziv, 1, 0, 0); };
    // Bought before the first choice, so the mark has to outlive both choices and the Reset. The
    // same key and number must find this one entry again, which is why KeldDialogues stays at size
    // 1.
    part.GetKeldDialogue("key", 2).Buy();
    EXPECT_TRUE(choose());
    game.ExpectError("already choosen");
    EXPECT_FALSE(choose());
    game.chapter->Reset();
    EXPECT_TRUE(choose());
    EXPECT_TRUE(part.GetKeldDialogue("key", 2).Bought());
    EXPECT_EQ(part.KeldDialogues.size(), 1u);
}

TEST(Chapter, ForgetsWhatWasChosenAfterAPlaceThatIsPlayedAgain) {
    ChapterGame game;
    Chapter& chapter = *game.chapter;
    // Coming to Part2 again drops its old entry and all after it before the new one is added: 1 2
    // 3 becomes 1 2.
    for (int part : {Part1, Part2, Part3, Part2}) chapter.AddChoiceHistory(1, part, "key", 1);
    game.Rebuild({});
    auto parts = [&] {
        std::string text;
        for (const auto& entry : game.chapter->ChoiceHistories)
            text += " " + ToString(entry->SubChapterId % 100);
        return text;
    };
    EXPECT_EQ(parts(), " 1 2") << "as saved";
    game.chapter->RemoveLastChoiceHistory();
    EXPECT_EQ(parts(), " 1");
}

TEST(Chapter, CountsTheEasterEggsOfItsDialoguesAndItsQuote) {
    ChapterGame game;
    auto buy = [](const std::string& code, EasterEggType type) {
        EasterEgg& egg = *G::EasterEgg().GetEasterEgg(code, type);
        egg.Rewards = {RewardFactory::CreateReward(RewardType::Money, "7")};
        egg.SetBought(true);
    };
    // Two of the three codes name this chapter: 909090102 is one of its part ids, and the quote
    // has 9090901 itself. 909090202 belongs to chapter 9090902, so the sum is 7 + 7 = 14.
    buy("sc909090102keldNodeID12", EasterEggType::Share);
    buy("Screen_St9_Ep90909_Ch9090901_Sc909090101", EasterEggType::ChapterQuote);
    buy("sc909090202keldNodeID12", EasterEggType::Share);
    // Passing true also marks the eggs as claimed, so the second call finds nothing left to pay.
    EXPECT_EQ(game.chapter->CalcEasterEggRewardExpMoney(true)[1], 14);
    EXPECT_EQ(game.chapter->CalcEasterEggRewardExpMoney()[1], 0) << "claimed";
}
