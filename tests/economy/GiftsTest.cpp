/*
 * Adds up what an evening of play gives and holds the sums within bounds, then walks through the
 * chapters to see that their gifts pay for what they cost. Both tests receive gifts through
 * WorthOf, which compares the player's possessions before and after. The first test receives the
 * gifts of a whole table in one running game, so possessions pile up and the differences are what
 * counts. The second pays in table order, so a chapter can spend what the start and the earlier
 * chapters have left, plus its own completion reward where a platinum key is due.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <numeric>

#include "backend/GameDBEngine.h"
#include "characters/TrophyManager.h"
#include "core/records/db/GameDB.h"
#include "economy/Wealth.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "saves/DataManager.h"
#include "story/features/QuestionManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"

namespace {

// The result is a net gain: whatever `receive` spends on its way, such as the price of a quiz, is
// taken off it.
double WorthOf(const std::function<void()>& receive) {
    double before = WorthOfPossessions(*G::Data().UserData);
    receive();
    return WorthOfPossessions(*G::Data().UserData) - before;
}

// Receives the templates one after another and measures them as one gift. The rewards stay with
// the player, which the second test relies on when it drops the result.
double WorthOf(std::initializer_list<std::string> templates) {
    return WorthOf([&] {
        for (const std::string& id : templates)
            RewardFactory::FetchRewardFromList(RewardFactory::CreateRewardFromTemplate(id));
    });
}

// Paid for, and each answer right.
void Play(ChapterQuiz& quiz) {
    // StartQuiz takes the chapter and not the quiz, so the chapter's list has to point at this
    // quiz first.
    Chapter* chapter = G::Chapter().GetChapter(quiz.ChapterID());
    chapter->QuizList.MoveToID(quiz.ID());
    // A failed ASSERT leaves only Play. The caller still measures whatever was received until
    // then.
    ASSERT_TRUE(G::Question().BuyQuiz(quiz, false));
    G::Question().StartQuiz(*chapter);
    for (const auto& question : quiz.Questions.ToList())
        for (const auto& answer : question->Answers)
            if (answer->CorrectAnswer()) G::Question().AnswerQuestion(answer.get());
    ASSERT_TRUE(quiz.Completed());
}

}  // namespace

// In money, of which 100 are worth one Vivuziv.
TEST(Gifts, AreWorthTheirEvening) {
    PlayerGame game;
    game.StartAll();
    G::Player().Save().Money = 10000;
    G::Player().AddCurrencyValue(CurrencyType::Exp, 10000);  // or else gifts bring new levels, with theirs
    const GameDB& tables = *G::GameDB().DB;

    double usual = 0, luckiest = 0, vivuziv = 0;
    // `most` is what a single one may be worth.
    auto weigh = [&](const char* kind, size_t inAnEvening, double most, const auto& all, auto worth) {
        // Adds one kind of gift to the three sums. With three in an evening and gifts worth 100,
        // 60, 20 and 20, the luckiest evening grows by the best three, 180, and the usual one by
        // the mean of 50 times three, 150.
        std::vector<double> gifts;
        double before = G::Player().VivUziv();
        for (const auto& one : all) gifts.push_back(worth(*one));
        double received = G::Player().VivUziv() - before;
        // Has to come before front() and the divisions by the size, which an empty table would
        // break. It leaves the lambda, not the test.
        ASSERT_FALSE(gifts.empty()) << kind;
        // Reverse iterators sort the best gift to the front.
        std::sort(gifts.rbegin(), gifts.rend());
        EXPECT_LE(gifts.front(), most) << "the best " << kind;
        EXPECT_GT(gifts.front(), 0) << "the best " << kind;
        // A table with fewer gifts than an evening asks for counts with what it has, which also
        // keeps the sum below inside the vector.
        size_t count = std::min(inAnEvening, gifts.size());
        luckiest += std::accumulate(gifts.begin(), gifts.begin() + long(count), 0.0);
        usual += std::accumulate(gifts.begin(), gifts.end(), 0.0) / double(gifts.size()) * double(count);
        vivuziv += received / double(gifts.size()) * double(count);
    };
    weigh("quiz", 2, 300, G::Question().ChapterQuizList,
          [](auto& quiz) { return WorthOf([&] { Play(quiz); }); });
    weigh("chapter", 1, 4000, G::Chapter().Chapters, [](auto& chapter) {
        // Completing the chapter and its reward template are measured apart and added.
        return WorthOf([&] { chapter.Complete(); }) + WorthOf({chapter.ChapterCompleteRewardTemplateId()});
    });
    weigh("level", 10, 200, tables.LevelMenuChallenges, [](auto& level) {
        return WorthOf({level.ChallengePassRewardTemplateId, level.ChallengePerfectRewardTemplateId,
                        level.ChallengeBonusRewardTemplateId});
    });
    weigh("chest", 3, 4000, tables.LevelMenuChallenges,
          [](auto& level) { return WorthOf({level.ChallengeChestRewardTemplateId}); });
    weigh("day", 1, 1000, tables.PlayerMissions, [](auto& day) { return WorthOf({day.RewardTemplateID}); });
    weigh("player's level", 1, 1000, tables.PlayerLevels,
          [](auto& level) { return WorthOf({level.RewardTemplateId}); });
    weigh("commander's level", 1, 3500, tables.CommanderLevels,
          [](auto& level) { return WorthOf({level.CommanderUpgradeRewardTemplateId}); });
    weigh("present", 1, 500, tables.GlobalRewards,
          [](auto& present) { return WorthOf({present.RewardTemplateId}); });
    weigh("trophy", 1, 4000, G::Trophy().Trophies,
          [](auto& trophy) { return WorthOf([&] { trophy.fetchReward(); }); });
    for (const auto& answer : tables.ChapterChoices)  // they give again whenever the chapter is read again
        EXPECT_EQ(WorthOf({answer->RewardTemplateId}), 0)
            << answer->SubChapterId << " " << answer->ChoiceNumber;

    EXPECT_NEAR(usual, 4800, 600) << "in an evening";
    EXPECT_LT(luckiest, 9000) << "in the best one";
    EXPECT_NEAR(vivuziv, 11, 2) << "Vivuziv, each of which buys a key: fewer than all there is would take";
}

// Nobody has to buy a key.
TEST(Gifts, OpenAllChaptersAndTheirLevels) {
    // The order within a chapter matters: first its unlock price, then its completion reward, then
    // the platinum key, and last the chests, which can help only later chapters.
    PlayerGame game;
    game.StartAll();
    const GameDB& tables = *G::GameDB().DB;
    auto pay = [](const ChapterDB& chapter, CurrencyType currency, double price) {
        // An EXPECT lets the walk go on, and the price is still taken, so one chapter that is too
        // dear may make later ones fail as well.
        EXPECT_FALSE(G::Player().InsufficientCurrency(currency, price))
            << chapter.Name << " takes a " << EnumName(currency);
        G::Player().AddCurrencyValue(currency, -price);
    };
    for (const auto& chapter : tables.Chapters) {
        for (const auto& price :
             FindRows(tables.ChapterUnlockPrices, &ChapterUnlockPriceDB::ChapterId, chapter->Id))
            if (price->CurrencyType != CurrencyType::Vivuziv)
                pay(*chapter, price->CurrencyType, price->Price);
        WorthOf({chapter->ChapterCompleteRewardTemplateId});
        if (chapter->IsHOAvailable) pay(*chapter, CurrencyType::PlatinumKey, 1);
        for (const auto& level :
             FindRows(tables.LevelMenuChallenges, &LevelMenuChallengeDB::ChapterId, chapter->Id))
            if (!level->IsLooping) WorthOf({level->ChallengeChestRewardTemplateId});
    }
}
