#include "platform/draw/PicturePass.h"

#include "platform/base/PerGame.h"
#include "platform/draw/Material.h"
#include "platform/draw/Renderer.h"

REGISTER_CLASS(PictureProfile)
REGISTER_CLASS(PictureVolume)

namespace {

const char* const shader = R"(
vec2 Through(vec2 uv, float nearer) {
    vec2 way = (uv - 0.5) / (_Scale * nearer);
    vec2 place = 0.5 + way * (1.0 + _Distortion * dot(way, way));
    return 1.0 - abs(1.0 - mod(place, 2.0));
}
vec4 Shade(vec4 color, vec2 uv) {
    float red = texture2D(picture, Through(uv, 1.0 - _Aberration)).r;
    float green = texture2D(picture, Through(uv, 1.0)).g;
    float blue = texture2D(picture, Through(uv, 1.0 + _Aberration)).b;
    return vec4(red * (1.0 + _Warmth), green, blue * (1.0 - _Warmth), 1.0);
}
)";

struct State {
    std::vector<PictureVolume*> volumes;
    std::unique_ptr<RenderTexture> picture;
    Material material;
};
PerGame<State> state;

void FillMaterial(Material& material) {
    PictureProfile sum;
    for (const PictureVolume* volume : state->volumes) {
        if (!volume->profile) continue;
        sum.distortion += volume->profile->distortion;
        sum.scale *= volume->profile->scale;
        sum.temperature += volume->profile->temperature;
        sum.aberration += volume->profile->aberration;
    }
    material.shader = shader;
    material.SetFloat("_Distortion", sum.distortion * 0.03f);
    material.SetFloat("_Scale", sum.scale);
    material.SetFloat("_Warmth", sum.temperature * 0.004f);
    material.SetFloat("_Aberration", sum.aberration * 0.012f);
}

}  // namespace

void PictureVolume::OnEnable() {
    state->volumes.push_back(this);
}
void PictureVolume::OnDisable() {
    std::erase(state->volumes, this);
}

RenderTexture* PicturePass::Target(Vector2 size) {
    std::unique_ptr<RenderTexture>& picture = state->picture;
    if (state->volumes.empty())
        picture = nullptr;
    else if (!picture || Vector2{float(picture->Width()), float(picture->Height())} != size)
        picture = std::make_unique<RenderTexture>(size.x, size.y);
    return picture.get();
}

void PicturePass::Show() {
    const RenderTexture& picture = *state->picture;
    Rect screen{0, 0, float(picture.Width()), float(picture.Height())};
    FillMaterial(state->material);
    Renderer::Begin(picture.Width(), picture.Height(), Color::Black);
    Renderer::DrawTexture(&picture, {}, screen, Color::White, &state->material);
    Renderer::End();
}
