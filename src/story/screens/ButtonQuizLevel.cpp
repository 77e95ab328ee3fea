/*
 * Labels a quiz button with name, price and currency icon, and stores the quiz's ID on it so that
 * a press can be traced to the quiz.
 */
#include "story/screens/ButtonQuizLevel.h"

#include "menus/UIManager.h"
#include "platform/text/Format.h"
#include "story/features/ChapterQuiz.h"

REGISTER_CLASS(ButtonQuizLevel)

void ButtonQuizLevel::SetChapterQuiz(const ChapterQuiz& quiz) {
    SetText(quiz.Name());
    ID = quiz.ID();
    textPrice->SetText(FormatNumber(quiz.Price(), "n0"));
    imagePrice->sprite = G::UI()->GetSpriteCurrency(quiz.CurrencyType());
}
