#pragma once

#include <deque>
#include <memory>

#include "platform/draw/Batch.h"
#include "platform/draw/DrawSender.h"
#include "platform/draw/Material.h"

// Lets every shader draw once before a screen needs it; the frame then covers that. Graphics drivers finish a
// shader only when it first draws. Mesa's software renderer does so anew for each shortcut of the DrawSender
// and for textures whose sides are powers of two: without this, a screen's first frame took up to 50 ms
// longer.
class ShaderWarmup {
public:
    // One turn a frame, on the bound screen: during the first ones the game is still loading.
    void DrawNext(Batch& batch, DrawSender& sender, Vector2 screenSize);
    bool IsOver() const { return hasBegun && steps.empty(); }

private:
    struct Step {
        std::shared_ptr<Material> material;  // none: the plain shader
        Color color;
        bool isOpaque;
        int textureSide;
    };
    static std::deque<Step> AllSteps();

    std::deque<Step> steps;
    bool hasBegun = false;
};
