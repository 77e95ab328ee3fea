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

double WorthOf(const std::function<void()>& receive) {
    double before = WorthOfPossessions(*G::Data().UserData);
    receive();
    return WorthOfPossessions(*G::Data().UserData) - before;
}

double WorthOf(std::initializer_list<std::string> templates) {
    return WorthOf([&] {
        for (const std::string& id : templates)
            RewardFactory::FetchRewardFromList(RewardFactory::CreateRewardFromTemplate(id));
    });
}

// Paid for, and each answer right.
void Play(ChapterQuiz& quiz) {
    Chapter* chapter = G::Chapter().GetChapter(quiz.ChapterID());
    chapter->QuizList.MoveToID(quiz.ID());
    ASSERT_TRUE(G::Question().BuyQuiz(quiz, false));
    G::Question().StartQuiz(*chapter);
    for (const auto& question : quiz.Questions.ToList())
        for (const auto& answer : question->Answers)
            if (answer->CorrectAnswer()) G::Question().AnswerQuestion(answer.get());
    ASSERT_TRUE(quiz.Completed());
}

}  // namespace

// In money, of which 50 are worth one Vivuziv.
TEST(Gifts, AreWorthTheirEvening) {
    PlayerGame game;
    game.StartAll();
    G::Player().Save().Money = 10000;
    G::Player().AddCurrencyValue(CurrencyType::Exp, 10000);  // or else gifts bring new levels, with theirs
    const GameDB& tables = *G::GameDB().DB;

    struct Kind {
        const char* name;
        size_t inAnEvening;
        double most;  // that a single one may be worth
        std::vector<double> gifts;
    };
    Kind quizzes{"quiz", 2, 300}, chapters{"chapter", 1, 4000}, levels{"level", 10, 150},
        chests{"chest", 3, 4000}, days{"day", 1, 1000}, playerLevels{"player's level", 1, 1000},
        commanders{"commander's level", 1, 3500}, presents{"present", 1, 500}, trophies{"trophy", 1, 4000},
        answers{"answer", 5, 200};
    for (const auto& quiz : G::Question().ChapterQuizList)
        quizzes.gifts.push_back(WorthOf([&] { Play(*quiz); }));
    for (const auto& chapter : G::Chapter().Chapters)
        chapters.gifts.push_back(WorthOf([&] { chapter->Complete(); }) +
                                 WorthOf({chapter->ChapterCompleteRewardTemplateId()}));
    for (const auto& level : tables.LevelMenuChallenges) {
        levels.gifts.push_back(
            WorthOf({level->ChallengePassRewardTemplateId, level->ChallengePerfectRewardTemplateId,
                     level->ChallengeBonusRewardTemplateId}));
        chests.gifts.push_back(WorthOf({level->ChallengeChestRewardTemplateId}));
    }
    for (const auto& day : tables.PlayerMissions) days.gifts.push_back(WorthOf({day->RewardTemplateID}));
    for (const auto& level : tables.PlayerLevels)
        playerLevels.gifts.push_back(WorthOf({level->RewardTemplateId}));
    for (const auto& level : tables.CommanderLevels)
        commanders.gifts.push_back(WorthOf({level->CommanderUpgradeRewardTemplateId}));
    for (const auto& present : tables.GlobalRewards)
        presents.gifts.push_back(WorthOf({present->RewardTemplateId}));
    for (const auto& trophy : G::Trophy().Trophies)
        trophies.gifts.push_back(WorthOf([&] { trophy->fetchReward(); }));
    for (const auto& answer : tables.ChapterChoices)
        answers.gifts.push_back(WorthOf({answer->RewardTemplateId}));

    double usual = 0, luckiest = 0;
    for (Kind* kind : {&quizzes, &chapters, &levels, &chests, &days, &playerLevels, &commanders, &presents,
                       &trophies, &answers}) {
        std::vector<double>& gifts = kind->gifts;
        std::sort(gifts.rbegin(), gifts.rend());
        ASSERT_FALSE(gifts.empty()) << kind->name;
        EXPECT_LE(gifts.front(), kind->most) << "the best " << kind->name;
        EXPECT_GT(gifts.front(), 0) << "the best " << kind->name;
        size_t count = std::min(kind->inAnEvening, gifts.size());
        luckiest += std::accumulate(gifts.begin(), gifts.begin() + long(count), 0.0);
        usual += std::accumulate(gifts.begin(), gifts.end(), 0.0) / double(gifts.size()) * double(count);
    }
    EXPECT_NEAR(usual / 50, 150, 20) << "Vivuziv in an evening";
    EXPECT_LT(luckiest / 50, 560) << "Vivuziv, and six platinum keys among them";
}
