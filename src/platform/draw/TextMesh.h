#pragma once

#include "platform/draw/TextLayout.h"
#include "platform/draw/WorldGraphic.h"

// A text in the world, around the object's pivot.
class TextMesh : public WorldGraphic {
public:
    CLASS(TextMesh, WorldGraphic)
    FIELDS(text, font, fontSize, rich, align)

    std::string text;
    std::string font = "body";
    float fontSize = 36;  // in units of the world
    bool rich = true;
    TextAlign align = TextAlign::Center;

    void Draw(const Matrix& view, float alpha) override;

private:
    std::string setText;
    TextStyle setStyle;
    TextLayout layout;  // of the two above
};
