#pragma once

#include "story/screens/IconLock.h"
#include "ui/widgets/ButtonExtension.h"

class Chapter;

// A chapter on the chapter page when that offers the games: it leads to the ladder.
class ButtonMiniGame : public Component {
public:
    CLASS(ButtonMiniGame, Component)
    FIELDS(buttonMiniGame, buttonMiniGameStart, imageStage, imageFrame, panelIconLoading, panelIconLock)

    void Init(const Chapter& chapter);
    void SetLock();

    Ref<ButtonExtension> buttonMiniGame;
    Ref<Button> buttonMiniGameStart;  // leads there, too, unless the chapter is locked
    Ref<Image> imageStage, imageFrame;
    Ref<SceneObject> panelIconLoading;
    Ref<IconLock> panelIconLock;

protected:
    void Awake() override;

private:
    void ButtonPressedMiniGame();
};
