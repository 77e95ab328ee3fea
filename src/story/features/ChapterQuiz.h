/*
 * These classes join fixed database rows to the player's saved progress. A quiz holds its
 * questions in a tree, and each question holds its answers in a vector. The getters read content
 * such as names, prices and durations from the const row, and state such as bought, completed,
 * chosen or visible from the save record. The Save() accessors give out that record for writing,
 * which is how QuestionManager and the help items store progress without going through a setter
 * here.
 */
#pragma once

#include <memory>
#include <vector>

#include "core/records/db/StoryRows.h"
#include "core/util/TreeObject.h"
#include "economy/player/IPurchasable.h"
#include "economy/rewards/Reward.h"
#include "saves/DataManager.h"

// One possible answer. Its text and whether it is right come from the row, while its visibility
// and percentage change during play and live in the save.
class ChapterQuestionAnswer : public RefTarget {
public:
    explicit ChapterQuestionAnswer(std::shared_ptr<const ChapterQuestionAnswerDB> row);

    int ID() const { return row->Id; }
    const std::string& Name() const { return row->Name; }  // as it is shown
    const std::string& Answer() const { return row->Answer; }
    int AnswerNumber() const { return row->AnswerNumber; }
    bool CorrectAnswer() const { return row->CorrectAnswer; }
    int ChapterQuestionID() const { return row->ChapterQuestionId; }
    bool Visible() const { return save->Visible; }  // still offered
    double Percentage() const;                      // how likely it is said to be right
    // Returns a mutable record even from a const answer, so a caller that only holds a const
    // question can still hide an answer or set its percentage.
    ChapterQuestionAnswerSave& Save() const { return *save; }

    void Reset() { save->Visible = true; }
    std::string ToString() const override;

private:
    std::shared_ptr<const ChapterQuestionAnswerDB> row;
    std::shared_ptr<ChapterQuestionAnswerSave> save;
};

class ChapterQuestion : public RefTarget, public ITreeNode<ChapterQuestion> {
public:
    explicit ChapterQuestion(std::shared_ptr<const ChapterQuestionDB> row);

    int ID() const override { return row->Id; }
    const std::string& Name() const { return row->Name; }  // as it is shown
    const std::string& Question() const { return row->Question; }
    const std::string& ImageName() const { return row->ImageName; }
    double Duration() const { return row->Duration; }  // seconds
    bool CheckPoint() const { return row->CheckPoint; }
    int ChapterQuizID() const { return row->ChapterQuizId; }
    int ChapterQuestionAnswerID() const { return save->ChapterQuestionAnswerId; }
    // An id of 0 or less means that nothing has been chosen yet. A question without answers stays
    // open whatever its save says: with saved id 12 and an empty list this is false.
    bool Answered() const { return !Answers.empty() && ChapterQuestionAnswerID() > 0; }
    ChapterQuestionSave& Save() const { return *save; }

    void AddAnswer(std::shared_ptr<ChapterQuestionAnswer> answer) { Answers.push_back(std::move(answer)); }
    void ClearAnswer() { Answers.clear(); }
    ChapterQuestionAnswer* GetAnswer() const;  // the player's; null until it is given
    void Reset();
    std::string ToString() const override;
    std::string ToStringNode() const override;

    std::vector<std::shared_ptr<ChapterQuestionAnswer>> Answers;
    // Kept in memory only, not in the save. QuestionManager sets it when the clock runs out, and
    // from then on ignores answers to this question.
    bool TimeIsOut = false;

private:
    std::shared_ptr<const ChapterQuestionDB> row;
    std::shared_ptr<ChapterQuestionSave> save;
};

// Timed questions about a chapter.
class ChapterQuiz : public RefTarget, public ITreeNode<ChapterQuiz>, public IPurchasable {
public:
    explicit ChapterQuiz(std::shared_ptr<const ChapterQuizDB> row);

    int ID() const override { return row->Id; }
    std::string Name() const override { return row->Name; }
    QuizDifficult Difficult() const { return row->Difficult; }
    const std::string& ImageName() const { return row->ImageName; }
    int ChapterID() const { return row->ChapterId; }
    ::CurrencyType CurrencyType() const override { return row->CurrencyType; }
    double Price() const override { return row->Price; }
    bool Completed() const { return save->Completed; }
    bool Bought() const override { return save->Bought; }
    // Only records the purchase; what follows from it belongs in OnBuy.
    void SetBought(bool bought) override { save->Bought = bought; }
    void OnBuy() override;
    ChapterQuizSave& Save() const { return *save; }

    void AddQuestion(std::shared_ptr<ChapterQuestion> question) { Questions.AddNode(std::move(question)); }
    void ClearQuestions() { Questions.Clear(); }
    bool HasAnswerAllQuestion() const;
    // At the end of a quiz the multiplier is the player's total of points, so a quiz without a
    // right answer passes 0. The checkpoint reward is fetched with 1 instead.
    void FetchQuizRewards(double multiplier);
    void FetchCheckPointReward(double multiplier);
    void Reset();
    std::string ToString() const override;
    std::string ToStringNode() const override;

    // Current is the question to be asked next, or being asked. Points are recounted from the head
    // up to it, so moving it also changes which answers count.
    TreeObject<ChapterQuestion> Questions;
    RewardList QuizRewards;
    std::shared_ptr<Reward> CheckPointReward;  // null for some currencies

private:
    std::shared_ptr<const ChapterQuizDB> row;
    std::shared_ptr<ChapterQuizSave> save;
};
