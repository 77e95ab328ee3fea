#pragma once

#include "core/engine/AbstractEngine.h"
#include "core/util/Timer.h"
#include "story/features/ChapterQuiz.h"
#include "story/features/QuizHelpItem.h"

class Chapter;

// The quizzes of the chapters, and the one that is played: question by question against the clock. Correct
// answers in a row earn more and more points; these multiply the reward.
class QuestionManager : public AbstractEngine<QuestionManager> {
public:
    CLASS(QuestionManager, PlainEngine)

    // In the order of the database. The chapters list their quizzes as well.
    std::vector<std::shared_ptr<ChapterQuiz>> ChapterQuizList;
    std::vector<std::shared_ptr<ChapterQuestion>> ChapterQuestions;
    std::vector<std::unique_ptr<QuizHelpItem>> HelpItems;

    // Null when there is no such one.
    ChapterQuiz* GetChapterQuiz(int id) const;
    ChapterQuestion* GetChapterQuestion(int id) const;
    ChapterQuestionAnswer* GetChapterQuestionAnswer(int id) const;
    QuizHelpItem* GetHelpItem(HelpItemType type) const;
    ChapterQuestion* CurrentQuestion() const;  // of the current chapter's current quiz

    // ---- Playing

    bool BuyQuiz(ChapterQuiz& quiz, bool force);
    // The current quiz of the chapter. One that was interrupted goes on, a completed one begins anew.
    void StartQuiz();
    void StartQuiz(Chapter& chapter);
    void NextQuiz();
    void NextQuiz(Chapter& chapter);
    void LeaveQuiz();                                    // pauses it until it is started again
    void AnswerQuestion(ChapterQuestionAnswer* answer);  // ignored unless its question is being asked
    bool UseHelpItem(HelpItemType type);
    void HideAnswer(ChapterQuestionAnswer& answer);
    void Reset(ChapterQuiz& quiz);

    Event<ChapterQuiz&> OnQuizStarted;
    Event<ChapterQuestion&> OnQuestionShown, OnTimeOut;
    Event<ChapterQuestion&, double> OnQuestionAnswered;  // after so many milliseconds
    Event<ChapterQuestionAnswer&> OnAnswerVisibilityChanged;
    Event<double, double> OnCounting;          // milliseconds that have passed and that remain
    Event<ChapterQuiz&, double> OnQuizFinish;  // and all points
    Event<Chapter*> OnAllQuizFinished;         // the last one of this chapter
    Event<std::string> OnError;

    double Point() const { return scoring.Point; }  // for the first correct answer
    int MaxCombo() const { return scoring.MaxCombo; }
    int ComboCounter = 0;
    double TotalPoint = 0;
    bool QuizStarted = false;
    ::Timer Timer;  // of the question that is shown

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;

protected:
    void SetUp() override;
    void UpdateEngine() override;

private:
    void AddQuiz(const std::shared_ptr<const ChapterQuizDB>& row);
    void AddQuestion(ChapterQuiz& quiz, const std::shared_ptr<const ChapterQuestionDB>& row);
    void FindCurrentOnes();  // the first quizzes and questions that are left to do
    void RecountPoints(const ChapterQuiz& quiz);
    void AddPoints(bool isCorrect);
    void ShowQuestion(ChapterQuiz& quiz);
    void GoOn(ChapterQuestion& question);
    void Finish(ChapterQuiz& quiz);
    void Fail(const std::string& message);

    QuestionDB scoring;
    Ref<ChapterQuestion> timedQuestion;
};

namespace G {
QuestionManager& Question();
}
