/*
 * Bends, scales, tints and splits the colours of a finished frame on its way to the screen.
 * Enabled volumes enter themselves in a shared list; Target hands out a texture for the frame
 * while that list has entries, and Show draws this texture through a shader fed with the combined
 * profiles. Show needs a preceding Target call that did not return null.
 */
#include "platform/draw/PicturePass.h"

#include "platform/base/PerGame.h"
#include "platform/draw/Material.h"
#include "platform/draw/Renderer.h"

REGISTER_CLASS(PictureProfile)
REGISTER_CLASS(PictureVolume)

namespace {

// The last line of Bend mirrors what lies outside 0..1: 1.2 becomes 0.8 and -0.2 becomes 0.2. This
// string must stand above the two shaders that are built from it.
const std::string bend = R"(
vec2 Bend(vec2 way) {
    vec2 place = 0.5 + way * (1.0 + _Distortion * dot(way, way));
    return 1.0 - abs(1.0 - abs(place));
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
const std::string parted = bend + R"(
vec4 Shade(vec4 color, vec2 uv) {
    vec2 way = (uv - 0.5) / _Scale;
    vec2 place = Bend(way);
    vec2 apart = way * _Aberration;
    return Warm(vec4(texture2D(picture, place + apart).r, texture2D(picture, place).g,
                     texture2D(picture, place - apart).b, 1.0));
}
)";

struct PicturePassState {
    std::vector<PictureVolume*> volumes;
    std::unique_ptr<RenderTexture> picture;
    Material material;
};
PerGame<PicturePassState> picturePassState;

void FillMaterial(Material& material) {
    PictureProfile sum;
    // Scales multiply while the other values add up, so 1.5 and 2 together enlarge three times.
    for (const PictureVolume* volume : picturePassState->volumes) {
        if (!volume->profile) continue;
        sum.distortion += volume->profile->distortion;
        sum.scale *= volume->profile->scale;
        sum.temperature += volume->profile->temperature;
        sum.aberration += volume->profile->aberration;
    }
    // Shifts that cancel out to exactly 0 also get the shader with a single read.
    material.shader = sum.aberration == 0 ? whole : parted;
    material.SetFloat("_Distortion", sum.distortion * 0.03f);
    material.SetFloat("_Scale", sum.scale);
    material.SetFloat("_Warmth", sum.temperature * 0.004f);
    material.SetFloat("_Aberration", sum.aberration * 0.012f);
}

}  // namespace

void PictureVolume::OnEnable() {
    picturePassState->volumes.push_back(this);
}
// The list holds bare pointers, so a volume has to leave it before it is destroyed.
void PictureVolume::OnDisable() {
    std::erase(picturePassState->volumes, this);
}

// The state keeps the texture; the pointer holds until a later call finds another size or no
// volumes.
RenderTexture* PicturePass::Target(Vector2 size) {
    std::unique_ptr<RenderTexture>& picture = picturePassState->picture;
    if (picturePassState->volumes.empty())
        picture = nullptr;
    else if (!picture || Vector2{float(picture->Width()), float(picture->Height())} != size)
        picture = std::make_unique<RenderTexture>(size.x, size.y);
    return picture.get();
}

void PicturePass::Show() {
    const RenderTexture& picture = *picturePassState->picture;
    Rect screen{0, 0, float(picture.Width()), float(picture.Height())};
    FillMaterial(picturePassState->material);
    Renderer::Begin(picture.Width(), picture.Height(), Color::Black);
    Renderer::DrawTexture(&picture, {}, screen, Color::White, &picturePassState->material);
    Renderer::End();
}
