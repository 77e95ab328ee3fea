#include "story/screens/UIPanelChapterQuestion.h"

#include "story/features/QuestionManager.h"
#include "ui/framework/UIManager.h"

REGISTER_CLASS(UIPanelChapterQuestion)

void UIPanelChapterQuestion::Awake() {
    Super::Awake();
    _poolButtonOption.Init("Button Option", buttonOption, containerButtonAnswer);
    buttonClose->OnClick += {this, &UIPanelChapterQuestion::UI_PressedClose};
}

void UIPanelChapterQuestion::Show() {
    UpdateUI();
    Super::Show();
}

void UIPanelChapterQuestion::UpdateUI() {
    currentQuestion = G::Question().CurrentQuestion();
    textQuestion->SetText(currentQuestion ? currentQuestion->Name() : "");
    _poolButtonOption.KillAll();
    if (!currentQuestion) return CDebug::LogNotice("[UIPanelChapterQuestion].No question");
    for (const auto& answer : currentQuestion->Answers) {
        ButtonQuizAnswer* button = _poolButtonOption.GetNewObject();
        button->Init(*answer);
        button->SetHandler({this, [this](ButtonText* pressed) { AnswerPressed(pressed->ID); }});
        button->Show();
    }
}

void UIPanelChapterQuestion::AnswerPressed(int answerID) {
    if (!currentQuestion) return;
    for (const auto& answer : currentQuestion->Answers)
        if (answer->ID() == answerID) return G::Question().AnswerQuestion(answer.get());
}

void UIPanelChapterQuestion::UI_PressedClose() {
    if (!isAnimating) G::UI()->ChangeState(StateMenu::home);
}
