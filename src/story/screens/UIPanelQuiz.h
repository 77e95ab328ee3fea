#pragma once

#include "platform/object/ObjectPool.h"
#include "story/screens/ButtonQuizAnswer.h"
#include "story/screens/ButtonQuizLevel.h"
#include "ui/framework/UIPanel.h"

class ChapterQuestion;

// The page of the home menu with the quizzes of the current chapter. Once one of them has started, its
// questions take the place of the list. The last one stays until the player leaves.
class UIPanelQuiz : public UIPanel {
public:
    CLASS(UIPanelQuiz, UIPanel)
    FIELDS(buttonQuizLevel, buttonQuizAnswer, panelLevel, panelQuestion, containerQuizLevel,
           containerQuizAnswer, textHint, textQuestion, buttonClose)

    void Show() override;

    Ref<ButtonQuizLevel> buttonQuizLevel;  // templates
    Ref<ButtonQuizAnswer> buttonQuizAnswer;
    Ref<SceneObject> panelLevel, panelQuestion;
    Ref<SceneObject> containerQuizLevel, containerQuizAnswer;
    Ref<Text> textHint;  // how it goes, or that the chapter has none
    Ref<Text> textQuestion;
    Ref<Button> buttonClose;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnButtonQuizLevelPressed(ButtonText* button);
    void OnQuizStarted();
    void OnQuestionShown(ChapterQuestion& question);
    void OnButtonQuizAnswerPressed(ButtonText* button);
    void ButtonClosePressed();

    ObjectPool<ButtonQuizLevel> _poolButtonQuizLevel;
    ObjectPool<ButtonQuizAnswer> _poolButtonQuizAnswer;
};
