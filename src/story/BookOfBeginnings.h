#pragma once

#include "platform/audio/AudioSource.h"
#include "platform/object/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// Something to read while there is no story yet. Each press shows how another book begins.
class BookOfBeginnings : public Component {
public:
    CLASS(BookOfBeginnings, Component)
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
