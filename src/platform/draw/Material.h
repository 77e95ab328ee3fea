#pragma once

#include <map>
#include <string>

#include "platform/assets/Asset.h"

// How something is drawn: a shader and its uniforms. content/materials/NAME.json names the shader, which lies
// beside it as NAME.glsl, and the uniforms' starting values; or it says "additive" and needs none. Shared by
// all who use it; take a Copy to change one alone.
class Material : public Asset {
public:
    static constexpr const char* AssetType = "Material";
    using Uniforms = std::map<std::string, float, std::less<>>;

    float GetFloat(std::string_view name) const;  // 0 when not set
    void SetFloat(std::string_view name, float value);
    const Uniforms& Floats() const { return floats; }

    std::shared_ptr<Material> Copy() const;

    // The fragment code: vec4 Shade(vec4 color, vec2 uv), with `picture`, `time` and the floats.
    // content/README.md tells more.
    std::string shader;
    std::string shaderFile;  // for messages

private:
    Uniforms floats;
};
