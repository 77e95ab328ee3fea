#pragma once

#include "platform/object/ObjectPool.h"
#include "ui/widgets/ButtonText.h"

class ChapterQuestion;
class ChapterQuestionAnswer;

// One of the answers to a question.
class ButtonQuizAnswer : public ButtonText {
public:
    CLASS(ButtonQuizAnswer, ButtonText)

    void Init(const ChapterQuestionAnswer& answer);
    using ButtonText::Init;
};

// One button for each answer of this question, in place of those of the last one.
void ShowAnswers(ObjectPool<ButtonQuizAnswer>& pool, const ChapterQuestion& question,
                 Callback<ButtonText*> onPressed);
