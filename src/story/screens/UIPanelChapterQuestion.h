#pragma once

#include "platform/object/ObjectPool.h"
#include "story/screens/ButtonQuizAnswer.h"
#include "ui/framework/UIPanel.h"

class ChapterQuestion;

// A single question of the quiz that is being played, for scenes outside the home menu.
class UIPanelChapterQuestion : public UIPanel {
public:
    CLASS(UIPanelChapterQuestion, UIPanel)
    FIELDS(buttonOption, containerButtonAnswer, textQuestion, buttonClose)

    void Show() override;
    void UpdateUI() override;
    void AnswerPressed(int answerID);

    Ref<ButtonQuizAnswer> buttonOption;  // template
    Ref<SceneObject> containerButtonAnswer;
    Ref<Text> textQuestion;
    Ref<Button> buttonClose;

protected:
    void Awake() override;

private:
    void UI_PressedClose();

    Ref<ChapterQuestion> currentQuestion;
    ObjectPool<ButtonQuizAnswer> _poolButtonOption;
};
