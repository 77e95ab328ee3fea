#pragma once

#include "platform/draw/Line.h"

// A jagged bolt between two objects that never stands still.
class LightningBolt : public Line {
public:
    CLASS(LightningBolt, Line)

    void Draw(const Matrix& view, float alpha) override;
};
