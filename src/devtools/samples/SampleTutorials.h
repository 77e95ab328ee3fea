#pragma once

#include "platform/object/Component.h"

// Three tutorial steps in a row: a text over the dimmed screen, a hole over a button, a button that is
// lifted. They point at the object that this lies on:
//
//     { "name": "buttonTutorials", "template": "button", "SampleTutorials": {},
//       "Button": { "onClick": "SampleTutorials.Show" } }
class SampleTutorials : public Component {
public:
    CLASS(SampleTutorials, Component)
    METHODS(Show)

    void Show() { ShowStep(0); }

private:
    void ShowStep(size_t index);
};
