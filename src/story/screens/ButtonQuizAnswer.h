#pragma once

#include "ui/widgets/ButtonText.h"

class ChapterQuestionAnswer;

// One of the answers to a question.
class ButtonQuizAnswer : public ButtonText {
public:
    CLASS(ButtonQuizAnswer, ButtonText)

    void Init(const ChapterQuestionAnswer& answer);
    using ButtonText::Init;
};
