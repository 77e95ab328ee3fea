#pragma once

#include "platform/object/Component.h"
#include "platform/tween/Tween.h"

ENUM(ShakeType, SuperLight, Light, Medium, Intense)

// Shakes a dialogue box. The dialogue arms it for a line and sets it off when that line is shown.
class DialogBoxShake : public Component {
public:
    CLASS(DialogBoxShake, Component)
    FIELDS(type, duration, punch)

    void Activate(Action onFinish = {});

    ShakeType type = ShakeType::SuperLight;
    float duration = 2;  // seconds
    float punch = 10;    // how far it goes, right and up

    bool isReady = false;   // armed, until its shake has ended
    int nodeID = 0;         // of the dialogue
    std::string commentID;  // the lines that set it off: "0,2", or "-1" for any

private:
    void Finish(Vector3 position, const Action& onFinish);

    Tween shake;
};
