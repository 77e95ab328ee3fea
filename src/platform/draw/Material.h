#pragma once

#include <map>
#include <string>

#include "platform/assets/Asset.h"

// How something is drawn: a shader and its settings. content/materials/NAME.json names the shader, which lies beside
// it as NAME.glsl, and the settings' starting values. Shared by all who use it; take a Copy to change one alone.
class Material : public Asset {
public:
    static constexpr const char* AssetType = "Material";

    float GetFloat(std::string_view name) const;  // 0 when not set
    void SetFloat(std::string_view name, float value);
    const std::map<std::string, float, std::less<>>& Floats() const { return floats; }

    std::shared_ptr<Material> Copy() const;

    std::string shader;  // the fragment code: vec4 Shade(vec4 color, vec2 uv), with `picture`, `time` and the floats

private:
    std::map<std::string, float, std::less<>> floats;
};
