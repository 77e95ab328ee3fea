/*
 * Joins the fixed rows of quizzes, questions and answers with the player's saved rows for them. A
 * quiz holds its questions and a question its answers, so Reset and ToString work their way down.
 * A quiz creates its rewards from its row when it is built; the two Fetch methods pay them out,
 * both guided by the saved Rewarded flag.
 */
#include "story/features/ChapterQuiz.h"

#include <utility>

#include "core/engine/CDebug.h"
#include "core/util/ListUtil.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"

// ---- Answers

ChapterQuestionAnswer::ChapterQuestionAnswer(std::shared_ptr<const ChapterQuestionAnswerDB> row)
    : row(std::move(row)), save(G::Data().UserData->GetChapterQuestionAnswerSave(ID())) {}

// Until a friend was asked, the right one counts as certain.
double ChapterQuestionAnswer::Percentage() const {
    // A saved 0 gives 100 for the right answer and 0 for a wrong one; a saved 30 gives 30 for
    // either.
    return save->Percentage == 0 && CorrectAnswer() ? 100 : save->Percentage;
}

std::string ChapterQuestionAnswer::ToString() const {
    return CDebug::Join("ChapterQuestionAnswer #####\n_db : ", *row, ", _saveData : ", *save);
}

// ---- Questions

ChapterQuestion::ChapterQuestion(std::shared_ptr<const ChapterQuestionDB> row)
    : row(std::move(row)), save(G::Data().UserData->GetChapterQuestionSave(ID())) {}

ChapterQuestionAnswer* ChapterQuestion::GetAnswer() const {
    return Answered() ? ListUtil::FindByID(Answers, ChapterQuestionAnswerID()) : nullptr;
}

void ChapterQuestion::Reset() {
    save->ChapterQuestionAnswerId = 0;
    TimeIsOut = false;
    for (const auto& answer : Answers) answer->Reset();
}

std::string ChapterQuestion::ToString() const {
    std::string text = "ChapterQuestion #####\n" + ToStringNode();
    for (const auto& answer : Answers) text += "\n" + answer->ToString();
    return text;
}

std::string ChapterQuestion::ToStringNode() const {
    return CDebug::Join("{ _db : ", *row, ", _saveData : ", *save, "}");
}

// ---- Quizzes

ChapterQuiz::ChapterQuiz(std::shared_ptr<const ChapterQuizDB> row)
    : QuizRewards(RewardFactory::CreateRewardFromTemplate(row->QuizRewardTemplateId)),
      CheckPointReward(RewardFactory::CreateReward(row->CurrencyType, row->Price)),
      row(row),
      save(G::Data().UserData->GetChapterQuizSave(row->Id)) {}

void ChapterQuiz::OnBuy() {
    CDebug::LogNotice(*this, " has Bought...");
}

// True for a quiz without questions as well, as all_of is for an empty list.
bool ChapterQuiz::HasAnswerAllQuestion() const {
    return std::ranges::all_of(Questions.ToList(), [](const auto& question) { return question->Answered(); });
}

void ChapterQuiz::FetchQuizRewards(double multiplier) {
    CDebug::LogNotice("Before.VivUziv : ", G::Player().VivUziv());
    // Once, however often it is played. Without a point there is nothing to give yet.
    if (multiplier > 0 && !std::exchange(save->Rewarded, true))
        for (const auto& reward : QuizRewards) reward->FetchReward(multiplier);
    CDebug::LogNotice("After.VivUziv : ", G::Player().VivUziv());
}

void ChapterQuiz::FetchCheckPointReward(double multiplier) {
    CDebug::LogNotice("Before.Money : ", G::Player().Money());
    // Reads the flag without setting it: this reward can be given repeatedly until
    // FetchQuizRewards has paid, and not afterwards. A quiz may have no such reward.
    if (CheckPointReward && !save->Rewarded) CheckPointReward->FetchReward(multiplier);
    CDebug::LogNotice("After.Money : ", G::Player().Money());
}

// Rewarded stays as it is, so playing again does not bring the quiz rewards a second time.
void ChapterQuiz::Reset() {
    save->Completed = false;
    for (const auto& question : Questions.ToList()) question->Reset();
    Questions.MoveFirst();
}

std::string ChapterQuiz::ToString() const {
    std::string text = "ChapterQuiz #####\n" + ToStringNode();
    for (const auto& question : Questions.ToList()) text += "\n" + question->ToString();
    return text;
}

std::string ChapterQuiz::ToStringNode() const {
    return CDebug::Join("{ _db : ", *row, ", _saveData : ", *save, "}");
}
