#pragma once

#include "platform/audio/AudioSource.h"
#include "platform/object/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// The library at night, until the game has a first scene of its own. Each press shows how a book begins.
class FirstScene : public Component {
public:
    CLASS(FirstScene, Component)
    FIELDS(beginnings, textBeginning, buttonOpen, soundPage)

protected:
    void Start() override;

private:
    void OpenBook();

    std::vector<std::string> beginnings;
    Ref<Text> textBeginning;
    Ref<Button> buttonOpen;
    Ref<AudioSource> soundPage;
    size_t opened = 0;
};
