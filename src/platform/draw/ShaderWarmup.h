#pragma once

#include <deque>
#include <memory>

#include "platform/draw/Batch.h"
#include "platform/draw/DrawSubmitter.h"
#include "platform/draw/Material.h"

// Lets every shader draw once before a screen needs it; the frame then covers that. Graphics drivers finish a
// shader only when it first draws. Mesa's software renderer does so anew for each fast path of the
// DrawSubmitter and for textures whose sides are powers of two: without this, a screen's first frame took up
// to 50 ms longer.
class ShaderWarmup {
public:
    // One step a frame, on the bound screen: during the first ones the game is still loading.
    void DrawNext(Batch& batch, DrawSubmitter& submitter, Vector2 screenSize);
    bool IsOver() const { return hasBegun && steps.empty(); }

private:
    struct Step {
        std::shared_ptr<Material> material;  // null: the plain shader
        Color color;
        bool isOpaque;
        int textureSide;
    };
    static std::deque<Step> AllSteps();

    std::deque<Step> steps;
    bool hasBegun = false;
};
