#pragma once

#include "platform/ui/Image.h"

class UIDialogue;

// Shows pictures of the scene that fill the screen, without anybody speaking over them.
class UIDialogueCustom : public Component {
public:
    CLASS(UIDialogueCustom, Component)
    METHODS(ShowImage, HideImage)

    void ShowImage(Ref<Image> image);
    void HideImage(Ref<Image> image);

protected:
    void Start() override;

private:
    Ref<UIDialogue> _dialogue;  // beside it
};
