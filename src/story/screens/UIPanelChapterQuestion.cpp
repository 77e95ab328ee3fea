/*
 * Shows the current question with one pooled button for each answer and passes the chosen answer
 * to the question manager. The question is remembered in UpdateUI(), and AnswerPressed() looks up
 * the pressed ID among that question's answers.
 */
#include "story/screens/UIPanelChapterQuestion.h"

#include "core/util/ListUtil.h"
#include "menus/UIManager.h"
#include "story/features/QuestionManager.h"

REGISTER_CLASS(UIPanelChapterQuestion)

void UIPanelChapterQuestion::Awake() {
    Super::Awake();
    _poolButtonOption.Init("Button Option", buttonOption, containerButtonAnswer);
    buttonClose->OnClick += {this, &UIPanelChapterQuestion::UI_PressedClose};
}

// Filled before it is shown, so the previous question does not appear for a moment.
void UIPanelChapterQuestion::Show() {
    UpdateUI();
    Super::Show();
}

void UIPanelChapterQuestion::UpdateUI() {
    currentQuestion = G::Question().CurrentQuestion();
    textQuestion->SetText(currentQuestion ? currentQuestion->Question() : "");
    // Cleared before the check below, so that without a question no old answers stay to be
    // pressed.
    _poolButtonOption.KillAll();
    if (!currentQuestion) return CDebug::LogNotice("[UIPanelChapterQuestion].No question");
    CDebug::Log("QUESTION : ", currentQuestion->Question());
    ShowAnswers(_poolButtonOption, *currentQuestion,
                {this, [this](ButtonText* pressed) { AnswerPressed(pressed->ID); }});
}

void UIPanelChapterQuestion::AnswerPressed(int answerID) {
    if (currentQuestion) G::Question().AnswerQuestion(ListUtil::FindByID(currentQuestion->Answers, answerID));
}

void UIPanelChapterQuestion::UI_PressedClose() {
    if (!isAnimating) G::UI()->ChangeState(StateMenu::home);
}
