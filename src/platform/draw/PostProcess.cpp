/*
 * Applies the active post-processing profiles to a whole frame. A caller asks Target where to
 * draw, completes the frame there and then calls Show, which combines the profiles into shader
 * values and draws the texture on the screen. The volume list, the texture and the material live
 * together in postProcessState.
 */
#include "platform/draw/PostProcess.h"

#include "platform/base/PerGame.h"
#include "platform/draw/Material.h"
#include "platform/draw/Renderer.h"

REGISTER_CLASS(PostProcessProfile)
REGISTER_CLASS(PostProcessVolume)

namespace {

const std::string bend = R"(
vec2 Bend(vec2 way) {
    vec2 bent = 0.5 + way * (1.0 + _Distortion * dot(way, way));
    return 1.0 - abs(1.0 - abs(bent));
}
vec4 Warm(vec4 color) {
    return color * vec4(1.0 + _Warmth, 1.0, 1.0 - _Warmth, 1.0);
}
)";
// Reading the picture is what costs: three times only where its colours part.
const std::string whole = bend + R"(
vec4 Shade(vec4 color, vec2 uv) {
    return Warm(texture2D(picture, Bend((uv - 0.5) / _Scale)));
}
)";
// Red is read further out and blue further in, while green stays. The shift grows with the
// distance from the centre, where it is 0; at aberration 1 and scale 1 it is 0.006 of the width at
// the side edges.
const std::string parted = bend + R"(
vec4 Shade(vec4 color, vec2 uv) {
    vec2 way = (uv - 0.5) / _Scale;
    vec2 source = Bend(way);
    vec2 apart = way * _Aberration;
    return Warm(vec4(texture2D(picture, source + apart).r, texture2D(picture, source).g,
                     texture2D(picture, source - apart).b, 1.0));
}
)";

struct PostProcessState {
    std::vector<PostProcessVolume*> volumes;
    std::unique_ptr<RenderTexture> picture;
    Material material;
};
PerGame<PostProcessState> postProcessState;

void FillMaterial(Material& material) {
    // The defaults of a profile change nothing (scale 1, the rest 0), so it can serve as the start
    // of the sum.
    PostProcessProfile sum;
    for (const PostProcessVolume* volume : postProcessState->volumes) {
        // A volume without a profile adds nothing, yet it still makes Target return a texture.
        if (!volume->profile) continue;
        sum.distortion += volume->profile->distortion;
        sum.scale *= volume->profile->scale;
        sum.temperature += volume->profile->temperature;
        sum.aberration += volume->profile->aberration;
    }
    material.shader = sum.aberration == 0 ? whole : parted;
    material.SetFloat("_Distortion", sum.distortion * 0.03f);
    material.SetFloat("_Scale", sum.scale);
    // Temperature 100 gives 0.4: red times 1.4, blue times 0.6.
    material.SetFloat("_Warmth", sum.temperature * 0.004f);
    material.SetFloat("_Aberration", sum.aberration * 0.012f);
}

}  // namespace

void PostProcessVolume::OnEnable() {
    postProcessState->volumes.push_back(this);
}
void PostProcessVolume::OnDisable() {
    std::erase(postProcessState->volumes, this);
}

// Without volumes the texture is released, so its memory is held just while there is something to
// apply.
RenderTexture* PostProcess::Target(Vector2 size) {
    std::unique_ptr<RenderTexture>& picture = postProcessState->picture;
    if (postProcessState->volumes.empty())
        picture = nullptr;
    else if (!picture || Vector2{float(picture->Width()), float(picture->Height())} != size)
        picture = std::make_unique<RenderTexture>(size.x, size.y);
    return picture.get();
}

void PostProcess::Show() {
    // Reads the texture without a check, so this must not be called after Target returned null.
    const RenderTexture& picture = *postProcessState->picture;
    Rect screen{0, 0, float(picture.Width()), float(picture.Height())};
    FillMaterial(postProcessState->material);
    Renderer::Begin(picture.Width(), picture.Height(), Color::Black);
    Renderer::DrawTexture(&picture, {}, screen, Color::White, &postProcessState->material);
    Renderer::End();
}
