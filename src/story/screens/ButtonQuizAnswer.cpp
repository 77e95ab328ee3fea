/*
 * Fills a pool of buttons with the answers to a quiz question. The handler receives only the
 * button, so the answer's ID is stored on it.
 */
#include "story/screens/ButtonQuizAnswer.h"

#include "story/features/ChapterQuiz.h"

REGISTER_CLASS(ButtonQuizAnswer)

void ButtonQuizAnswer::Init(const ChapterQuestionAnswer& answer) {
    ID = answer.ID();
    SetText(answer.Name());
}

void ShowAnswers(ObjectPool<ButtonQuizAnswer>& pool, const ChapterQuestion& question,
                 Callback<ButtonText*> onPressed) {
    // Buttons of the previous question go back first, or both sets would be on display.
    pool.KillAll();
    for (const auto& answer : question.Answers) {
        ButtonQuizAnswer* button = pool.GetNewObject();
        button->Init(*answer);
        button->SetHandler(onPressed);
        button->Show();
    }
}
