#pragma once

#include "platform/ui/Image.h"
#include "ui/widgets/ButtonText.h"

class ChapterQuiz;

// A quiz in the list, with its price.
class ButtonQuizLevel : public ButtonText {
public:
    CLASS(ButtonQuizLevel, ButtonText)
    FIELDS(textPrice, imagePrice)

    void SetChapterQuiz(const ChapterQuiz& quiz);

    Ref<Text> textPrice;
    Ref<Image> imagePrice;
};
