#include "ui/effects/DrawingLine.h"

#include "platform/ui/Graphic.h"

REGISTER_CLASS(DrawingLine)

void DrawingLine::Start() {
    auto image = GetComponent<Graphic>();
    if (!image || !image->material) return;
    drawingMat = image->material;
    drawingMat->SetFloat("_Line", 0.5f);
    // Goes on while this one is hidden, because others may show the same line.
    Sequence frames(this);
    frames.AppendInterval(1_s).SetLoops(Endless).SetRealTime().OnUpdate({this, &DrawingLine::OnFrame});
}

void DrawingLine::OnFrame() {
    if (++frame % 5 != 0) return;
    float line = drawingMat->GetFloat("_Line");
    drawingMat->SetFloat("_Line", line < maxThreshold ? line + increase : minThreshold);
}
