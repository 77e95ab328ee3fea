#pragma once

#include "platform/ui/Text.h"

// Counts a minute down again and again.
class DynamiteTextCounter : public Component {
public:
    CLASS(DynamiteTextCounter, Component)
    FIELDS(textCounter)

    static std::string GetShortTime(float time);  // "02:05" of 125 seconds; hours are left out

    Ref<Text> textCounter;
    float timer = 60;  // seconds

protected:
    void OnEnable() override;

private:
    Routine Count();
};
