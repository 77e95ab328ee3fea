/*
 * Lists the quizzes of the current chapter and plays the chosen one on the same page. Show fills
 * the list; a press on a level button moves the chapter's QuizList to that quiz and asks the
 * question manager to start. The manager's events drive the rest: OnQuizStarted swaps the two
 * panels, and OnQuestionShown puts up a question whose answer buttons report back to the manager.
 * The handlers are attached only while the page is enabled.
 */
#include "story/screens/UIPanelQuiz.h"

#include "menus/UIManager.h"
#include "story/features/QuestionManager.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(UIPanelQuiz)

void UIPanelQuiz::Awake() {
    _poolButtonQuizLevel.Init("Button Quiz Level", buttonQuizLevel, containerQuizLevel, 2);
    _poolButtonQuizAnswer.Init("Button Quiz Answer", buttonQuizAnswer, containerQuizAnswer, 2);
    buttonClose->OnClick += {this, &UIPanelQuiz::ButtonClosePressed};
    Super::Awake();
}

void UIPanelQuiz::OnEnable() {
    G::Question().OnQuizStarted += {this, &UIPanelQuiz::OnQuizStarted};
    G::Question().OnQuestionShown += {this, &UIPanelQuiz::OnQuestionShown};
}

void UIPanelQuiz::OnDisable() {
    G::Question().OnQuizStarted -= {this, &UIPanelQuiz::OnQuizStarted};
    G::Question().OnQuestionShown -= {this, &UIPanelQuiz::OnQuestionShown};
    G::Question().LeaveQuiz();  // or its time would run out unseen
}

// ---- The quizzes of the chapter

void UIPanelQuiz::Show() {
    G::UI()->UpdateAndroidBackButton({this, &UIPanelQuiz::ButtonClosePressed});
    Super::Show();
    G::Question().LeaveQuiz();  // also when something has covered the page and closes
    panelLevel->SetActive(true);
    panelQuestion->SetActive(false);
    // Cleared before the chapter is looked up, so that without one no buttons of an earlier
    // chapter remain.
    _poolButtonQuizLevel.KillAll();
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return CDebug::LogNotice("[UIPanelQuiz].No current chapter");
    textHint->SetText(chapter->QuizList.Head() ? "UIPanelQuiz_Hint" : "UIPanelQuiz_None");
    for (const auto& quiz : chapter->QuizList.ToList()) {
        ButtonQuizLevel* button = _poolButtonQuizLevel.GetNewObject();
        button->SetChapterQuiz(*quiz);
        button->SetHandler({this, &UIPanelQuiz::OnButtonQuizLevelPressed});
        button->Show();
    }
}

void UIPanelQuiz::OnButtonQuizLevelPressed(ButtonText* button) {
    Chapter* chapter = G::Chapter().CurrentChapter();
    ChapterQuiz* quiz = chapter ? chapter->QuizList.GetNode(button->ID) : nullptr;
    // A bought quiz goes straight on. BuyQuiz is tried only for the others, and when it returns
    // false the list stays as it is.
    if (!quiz || (!quiz->Bought() && !G::Question().BuyQuiz(*quiz, false))) return;
    // StartQuiz takes no argument, so the list has to stand on the chosen quiz first.
    chapter->QuizList.MoveToID(quiz->ID());
    G::Question().StartQuiz();
}

// ---- Its questions

void UIPanelQuiz::OnQuizStarted() {
    panelLevel->SetActive(false);
    panelQuestion->SetActive(true);
}

void UIPanelQuiz::OnQuestionShown(ChapterQuestion& question) {
    textQuestion->SetText(question.Name());
    ShowAnswers(_poolButtonQuizAnswer, question, {this, &UIPanelQuiz::OnButtonQuizAnswerPressed});
}

void UIPanelQuiz::OnButtonQuizAnswerPressed(ButtonText* button) {
    G::Question().AnswerQuestion(G::Question().GetChapterQuestionAnswer(button->ID));
}

void UIPanelQuiz::ButtonClosePressed() {
    if (!G::UI()->IsBlocked() && !isAnimating) GotoPanel(PanelMenuType::main);
}
