#pragma once

#include "platform/object/ObjectPool.h"
#include "story/screens/ButtonQuizAnswer.h"
#include "story/screens/ButtonQuizLevel.h"
#include "ui/framework/UIPanel.h"

class ChapterQuestion;

// The page of the home menu with the quizzes of the current chapter. Once one of them has started, its
// questions take the place of the list.
class UIPanelQuiz : public UIPanel {
public:
    CLASS(UIPanelQuiz, UIPanel)
    FIELDS(buttonQuizLevel, buttonQuizAnswer, panelLevel, panelQuestion, containerQuizLevel,
           containerQuizAnswer, textQuestion, buttonClose)

    void Show() override;

    Ref<ButtonQuizLevel> buttonQuizLevel;  // templates
    Ref<ButtonQuizAnswer> buttonQuizAnswer;
    Ref<SceneObject> panelLevel, panelQuestion;
    Ref<SceneObject> containerQuizLevel, containerQuizAnswer;
    Ref<Text> textQuestion;
    Ref<Button> buttonClose;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnButtonQuizLevelPressed(ButtonText* button);
    void OnQuizStarted(ChapterQuiz& quiz);
    void OnQuestionShown(ChapterQuestion& question);
    void OnButtonQuizAnswerPressed(ButtonText* button);
    void ButtonClosePressed();

    ObjectPool<ButtonQuizLevel> levels;
    ObjectPool<ButtonQuizAnswer> answers;
    double shownAt = 0;  // the question, in game time
};
