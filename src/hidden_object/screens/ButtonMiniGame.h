#pragma once

#include "story/screens/IconLock.h"
#include "ui/widgets/ButtonExtension.h"

class Chapter;

// A chapter on the chapter page when that offers the games: it leads to the ladder.
class ButtonMiniGame : public Component {
public:
    CLASS(ButtonMiniGame, Component)
    FIELDS(buttonMiniGame, imageStage, imageFrame, panelIconLoading, panelIconLock)

    void Init(const Chapter& chapter);
    void SetLock();

    Ref<ButtonExtension> buttonMiniGame;
    Ref<Image> imageStage, imageFrame;
    Ref<SceneObject> panelIconLoading;
    Ref<IconLock> panelIconLock;

private:
    void ButtonPressedMiniGame();
};
