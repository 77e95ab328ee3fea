#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Text.h"

// The latest lines of the log, on the screen.
class LogWindow : public Component {
public:
    CLASS(LogWindow, Component)
    FIELDS(textLog)

protected:
    void Update() override;

private:
    Ref<Text> textLog;
};
