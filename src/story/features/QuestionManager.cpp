/*
 * Builds the quizzes from the database, hangs them on their chapters and runs the one being
 * played. StartQuiz recounts the points and shows the current question; from there either
 * AnswerQuestion or a time-out in UpdateEngine leads to GoOn, which shows the next question or
 * finishes the quiz. Progress is written to the saves at once, whereas points and combo are only
 * held here and can be worked out again from the saved answers. The timer always belongs to
 * timedQuestion, which ShowQuestion sets.
 */
#include "story/features/QuestionManager.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "economy/player/PlayerManager.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(QuestionManager)

QuestionManager& G::Question() {
    return QuestionManager::Instance();
}

// SetUp looks up chapters to add quizzes to them, so it depends on the chapter manager.
Engines QuestionManager::Dependencies() {
    return {&G::Chapter()};
}

// ---- Building the quizzes

void QuestionManager::SetUp() {
    scoring = G::GameDB().DB->Question;
    TotalPoint = ComboCounter = 0;
    LeaveQuiz();
    ChapterQuizList.clear();
    ChapterQuestions.clear();
    const auto& rows = G::GameDB().DB->ChapterQuizList;
    CDebug::Log("[QuestionManager].Chapter Quiz ##################################################### : ",
                rows.size());
    for (const auto& row : rows) AddQuiz(row);
    // Needs the complete trees, hence after the last row has been added.
    FindCurrentOnes();
    CDebug::Log("[QuestionManager].ChapterQuiz[", ChapterQuizList.size(), "] ##########");

    HelpItems.clear();  // the player finds them filled up at each start
    HelpItems.push_back(std::make_unique<FiftyQuizHelpItem>("HI001", 2));
    HelpItems.push_back(std::make_unique<AskFriendQuizHelpItem>("HI002", 100));
    CDebug::Log("[QuestionManager].HelpItems[", HelpItems.size(), "] : ", *HelpItems[0], *HelpItems[1]);
}

void QuestionManager::AddQuiz(const std::shared_ptr<const ChapterQuizDB>& row) {
    // The quiz is listed even if its chapter is not found. It can then be looked up by id, but no
    // chapter leads to it.
    ChapterQuizList.push_back(std::make_shared<ChapterQuiz>(row));
    const std::shared_ptr<ChapterQuiz>& quiz = ChapterQuizList.back();
    CDebug::Log("quiz qmanager ", row->ChapterId);
    if (Chapter* chapter = G::Chapter().GetChapter(row->ChapterId))
        chapter->AddQuiz(quiz);
    else
        CDebug::LogError("quiz error chapter null ", row->ChapterId);
    for (const auto& question :
         FindRows(G::GameDB().DB->ChapterQuestions, &ChapterQuestionDB::ChapterQuizId, row->Id))
        AddQuestion(*quiz, question);
}

// With questions 1 and 2 answered and 3 open, play goes on at 3. Quizzes are treated likewise
// within each chapter, by whether they are completed.
void QuestionManager::FindCurrentOnes() {
    for (const auto& quiz : ChapterQuizList)
        quiz->Questions.MoveTo([](const ChapterQuestion& question) { return !question.Answered(); });
    for (const auto& chapter : G::Chapter().Chapters)
        chapter->QuizList.MoveTo([](const ChapterQuiz& quiz) { return !quiz.Completed(); });
}

void QuestionManager::AddQuestion(ChapterQuiz& quiz, const std::shared_ptr<const ChapterQuestionDB>& row) {
    ChapterQuestions.push_back(std::make_shared<ChapterQuestion>(row));
    const std::shared_ptr<ChapterQuestion>& question = ChapterQuestions.back();
    for (const auto& answer : FindRows(G::GameDB().DB->ChapterQuestionAnswers,
                                       &ChapterQuestionAnswerDB::ChapterQuestionId, row->Id))
        question->AddAnswer(std::make_shared<ChapterQuestionAnswer>(answer));
    quiz.AddQuestion(question);
}

// ---- Finding them

ChapterQuiz* QuestionManager::GetChapterQuiz(int id) const {
    return ListUtil::FindByID(ChapterQuizList, id);
}

ChapterQuestion* QuestionManager::GetChapterQuestion(int id) const {
    return ListUtil::FindByID(ChapterQuestions, id);
}

ChapterQuestionAnswer* QuestionManager::GetChapterQuestionAnswer(int id) const {
    for (const auto& question : ChapterQuestions)
        if (ChapterQuestionAnswer* answer = ListUtil::FindByID(question->Answers, id)) return answer;
    return nullptr;
}

QuizHelpItem* QuestionManager::GetHelpItem(HelpItemType type) const {
    for (const auto& item : HelpItems)
        if (item->SubType == type) return item.get();
    return nullptr;
}

// Null as soon as one link is missing: no current chapter, no current quiz or no current question.
ChapterQuestion* QuestionManager::CurrentQuestion() const {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    const ChapterQuiz* quiz = chapter ? chapter->QuizList.Current : nullptr;
    return quiz ? quiz->Questions.Current : nullptr;
}

// ---- Starting a quiz

bool QuestionManager::BuyQuiz(ChapterQuiz& quiz, bool force) {
    return G::Player().Purchase(quiz, force);
}

void QuestionManager::StartQuiz() {
    Chapter* chapter = G::Chapter().CurrentChapter();
    CDebug::Log("[QuestionManager].Start Quiz of Chapter ", Ref<Chapter>(chapter));
    if (chapter) StartQuiz(*chapter);
}

void QuestionManager::StartQuiz(Chapter& chapter) {
    ChapterQuiz* quiz = chapter.QuizList.Current;
    CDebug::LogNotice("[QuestionManager].StartQuiz : ", Ref<ChapterQuiz>(quiz));
    if (!quiz) return Fail("No Quiz found !!!");
    if (!quiz->Bought()) return Fail("Quiz '" + quiz->Name() + "' has not been bought !!!");
    // Has to come before the recount, which would otherwise work from the answers of the former
    // round.
    if (quiz->Completed()) Reset(*quiz);
    RecountPoints(*quiz);
    QuizStarted = true;
    OnQuizStarted(*quiz);
    ShowQuestion(*quiz);
}

void QuestionManager::NextQuiz() {
    Chapter* chapter = G::Chapter().CurrentChapter();
    CDebug::Log("[QuestionManager].Start Next Quiz of Chapter ", Ref<Chapter>(chapter));
    if (chapter) NextQuiz(*chapter);
}

void QuestionManager::NextQuiz(Chapter& chapter) {
    chapter.QuizList.MoveNext();
    StartQuiz(chapter);
}

// Leaves the current question and the saved answers alone, which is why StartQuiz can take up the
// quiz at the same place.
void QuestionManager::LeaveQuiz() {
    QuizStarted = false;
    Timer.Reset();
}

void QuestionManager::Reset(ChapterQuiz& quiz) {
    quiz.Reset();
    TotalPoint = ComboCounter = 0;
    Timer.Reset();
}

void QuestionManager::Fail(const std::string& message) {
    CDebug::LogNotice("[QuestionManager].", message);
    OnError(message);
}

// ---- Points

// For all answers before the current question: the player may have left, or played another quiz meanwhile.
void QuestionManager::RecountPoints(const ChapterQuiz& quiz) {
    // Replays the saved answers in order; a question without an answer, such as one that timed
    // out, counts as wrong. With Point 10 and a MaxCombo of at least 2, right, right, wrong, right
    // gives 10 + 20 + 0 + 10 = 40 and leaves the combo at 1. Without a current question the walk
    // covers the whole list.
    TotalPoint = ComboCounter = 0;
    for (const ChapterQuestion* each = quiz.Questions.Head(); each != quiz.Questions.Current;
         each = each->Next) {
        const ChapterQuestionAnswer* answer = each->GetAnswer();
        AddPoints(answer && answer->CorrectAnswer());
    }
}

// The combo is raised before it multiplies, so the first right answer earns one Point. With Point
// 10 and MaxCombo 3, four right answers earn 10, 20, 30 and 30. A wrong one sets the combo to 0
// and thus adds nothing.
void QuestionManager::AddPoints(bool isCorrect) {
    ComboCounter = isCorrect ? std::min(ComboCounter + 1, MaxCombo()) : 0;
    TotalPoint += Point() * ComboCounter;
}

// ---- Question by question

void QuestionManager::ShowQuestion(ChapterQuiz& quiz) {
    ChapterQuestion* question = quiz.Questions.Current;
    if (!question) return Fail("No Question found !!!");
    timedQuestion = question;
    OnQuestionShown(*question);
    // Started after the listeners have been told, so the time they take to show the question is
    // not taken from the player.
    Timer.Start(question->Duration());
}

// Runs at each update but does nothing while no question is timed. A running clock is reported
// through OnCounting, a finished one is handled once as a time-out.
void QuestionManager::UpdateEngine() {
    TimerState state = Timer.State();
    if (state == TimerState::None) return;
    CDebug::LogWarning("[QuestionManager].", Timer);
    if (state == TimerState::Started)
        OnCounting(Timer.TimeElapsed().TotalMilliseconds(), Timer.TimeRemaining().TotalMilliseconds());
    if (state != TimerState::Finished) return;
    // Must come before GoOn, which may start the timer for the next question; a reset afterwards
    // would stop that one.
    Timer.Reset();
    if (!timedQuestion) return;
    ChapterQuestion& question = *timedQuestion;
    // A time-out breaks the row just as a wrong answer does, in line with RecountPoints.
    ComboCounter = 0;
    question.TimeIsOut = true;
    OnTimeOut(question);
    GoOn(question);
}

// Once: those before it that were left open lead back to it at the next start.
static void RewardCheckPoint(ChapterQuiz& quiz, const ChapterQuestion& question) {
    // One flag for each question in the user data: question 7 uses the key CheckPointRewards/7. It
    // is set before the reward is fetched.
    std::string key = "CheckPointRewards/" + ToString(question.ID());
    UserData& user = *G::Data().UserData;
    if (user.GetKeyValue(key)->value == "1") return;
    user.SetKeyValue(key, "1");
    quiz.FetchCheckPointReward(1);
}

// Finds the question and the quiz by their ids, so a null answer or an unknown id ends in the
// guard below and changes nothing.
void QuestionManager::AnswerQuestion(ChapterQuestionAnswer* answer) {
    ChapterQuestion* question = answer ? GetChapterQuestion(answer->ChapterQuestionID()) : nullptr;
    ChapterQuiz* quiz = question ? GetChapterQuiz(question->ChapterQuizID()) : nullptr;
    // A second press comes when the quiz has gone on already.
    if (!quiz || quiz->Completed() || quiz->Questions.Current != question || question->TimeIsOut) return;
    // Saved before anything is announced, so that listeners already see the question as answered.
    question->Save().ChapterQuestionAnswerId = answer->ID();
    double former = TotalPoint;
    AddPoints(answer->CorrectAnswer());
    if (answer->CorrectAnswer()) {
        CDebug::Log("[QuestionManager].Current.Total : ", former, ", point : ", TotalPoint - former);
        CDebug::Log("[QuestionManager].After.Total : ", TotalPoint);
        if (question->CheckPoint()) RewardCheckPoint(*quiz, *question);
    }
    // The elapsed time has to be read before GoOn, which restarts or resets the timer.
    OnQuestionAnswered(*question, Timer.TimeElapsed().TotalMilliseconds());
    GoOn(*question);
}

// Shared by answers and time-outs. The question passed in is the current one, so its Next tells
// whether the quiz is over.
void QuestionManager::GoOn(ChapterQuestion& question) {
    ChapterQuiz* quiz = GetChapterQuiz(question.ChapterQuizID());
    if (!quiz) return;
    if (!question.Next) return Finish(*quiz);
    quiz->Questions.MoveNext();
    ShowQuestion(*quiz);
}

void QuestionManager::Finish(ChapterQuiz& quiz) {
    CDebug::Log("[QuestionManager].reach last question ...");
    quiz.Save().Completed = true;
    quiz.FetchQuizRewards(TotalPoint);
    // Puts a replay back at the first question; the recount in StartQuiz then covers no answers
    // and begins at 0.
    quiz.Questions.MoveFirst();
    // Before the event, so a listener that starts another quiz does not have it stopped again.
    // TotalPoint is kept for the listeners.
    LeaveQuiz();
    OnQuizFinish(quiz, TotalPoint);
    Chapter* chapter = G::Chapter().GetChapter(quiz.ChapterID());
    // Also raised when the chapter is not found, so listeners must expect null.
    if (!chapter || !quiz.Next) OnAllQuizFinished(chapter);
}

// ---- Help

bool QuestionManager::UseHelpItem(HelpItemType type) {
    // The stock is not checked here but in Use, which also decides whether the item had any
    // effect.
    QuizHelpItem* item = GetHelpItem(type);
    if (!QuizStarted || !item) {
        CDebug::LogNotice("[QuestionManager].", QuizStarted ? CDebug::Join("Item '", type, "' not found !!!")
                                                            : "Quiz not started yet !!!");
        return false;
    }
    bool isUsed = item->Use();
    if (const ChapterQuestion* question = CurrentQuestion())
        for (const auto& answer : question->Answers)
            CDebug::LogNotice("[QuestionManager].", answer->Name(), "[", answer->Percentage(),
                              "] : ", answer->Visible(), ", Correct : ", answer->CorrectAnswer());
    return isUsed;
}

void QuestionManager::HideAnswer(ChapterQuestionAnswer& answer) {
    // Keeps the event to real changes: hiding an answer twice is announced once.
    if (!answer.Visible()) return;
    answer.Save().Visible = false;
    OnAnswerVisibilityChanged(answer);
}
