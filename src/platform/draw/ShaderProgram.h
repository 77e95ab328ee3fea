#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

class Material;

// The compiled form of a material's shader.
class ShaderProgram {
public:
    ShaderProgram(const Material* material, bool masked, bool tinted = true);
    ~ShaderProgram();
    ShaderProgram(const ShaderProgram&) = delete;
    ShaderProgram& operator=(const ShaderProgram&) = delete;

    // The values that its uniforms get from the material and the clock.
    std::vector<float> UniformsOf(const Material* material) const;

    // Makes it the current one. `toTarget` holds a scale and an offset, x and y each, from target pixels to
    // clip space; `toMask` the same from target pixels to the mask texture.
    void Use(const std::vector<float>& uniforms, const float (&toTarget)[4], const float (&toMask)[4]);

private:
    uint32_t id = 0;
    int toTargetLocation, toMaskLocation, timeLocation;
    std::vector<int> uniformLocations;  // the material's by name, then the time
};

// One program for each shader; materials that differ only in their uniforms share it.
class ShaderPrograms {
public:
    ShaderProgram& For(const Material* material, bool masked);

private:
    std::map<std::string, std::unique_ptr<ShaderProgram>> programs;  // by their code
    std::unique_ptr<ShaderProgram> plain[2];
};
