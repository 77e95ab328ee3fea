#include "story/screens/ButtonQuizAnswer.h"

#include "story/features/ChapterQuiz.h"

REGISTER_CLASS(ButtonQuizAnswer)

void ButtonQuizAnswer::Init(const ChapterQuestionAnswer& answer) {
    ID = answer.ID();
    SetText(answer.Name());
}
