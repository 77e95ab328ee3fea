/*
 * Works through a queue of small drawings, one for each call of DrawNext, each with a texture and
 * a draw list that last only for that call.
 */
#include "platform/draw/ShaderWarmup.h"

#include <utility>

#include "platform/assets/Resources.h"
#include "platform/draw/GpuTexture.h"

// Side 16 is a power of two and 15 is not. Each gets four plain steps and one for each material: 3
// materials make 2 * (4 + 3) = 14 steps.
std::deque<ShaderWarmup::Step> ShaderWarmup::AllSteps() {
    std::deque<Step> steps;
    std::vector<std::shared_ptr<Material>> materials = Resources::LoadFolder<Material>("");
    for (int textureSide : {15, 16}) {
        for (const Color& color : {Color::White, Color{0.5f, 0.5f, 0.5f, 1}})
            for (bool isOpaque : {true, false}) steps.push_back({nullptr, color, isOpaque, textureSide});
        for (const auto& material : materials) steps.push_back({material, Color::White, false, textureSide});
    }
    return steps;
}

void ShaderWarmup::DrawNext(Batch& batch, DrawSubmitter& submitter, Vector2 screenSize) {
    // The queue is filled at the first call only; once empty it stays so, which is what IsOver
    // relies on.
    if (!std::exchange(hasBegun, true)) steps = AllSteps();
    if (steps.empty()) return;
    Step step = std::move(steps.front());
    steps.pop_front();

    const Rect area{0, 0, 256, 256};  // large enough for the fast paths
    RenderTexture texture(float(step.textureSide), float(step.textureSide));
    DrawList list;
    list.Begin(screenSize, {});
    batch.SetList(&list);
    batch.SetClip(area);
    batch.SetMask({});
    batch.Use(GpuTexture::Of(texture).State(), step.material.get());
    batch.AddRect(Matrix(), area, {0, 0, 1, 1}, step.color, step.isOpaque);
    // The list ends with this call, so the batch must not keep pointing to it.
    batch.SetList(nullptr);
    submitter.SubmitPart(list, area);  // as a part, because clearing one takes a shader as well
}
