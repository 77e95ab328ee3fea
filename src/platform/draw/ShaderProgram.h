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

    // The numbers that decide, at this moment, how it draws.
    std::vector<float> SettingsOf(const Material* material) const;

    // Makes it the current one. Positions are multiplied with the first two numbers of `toTarget`, then the
    // other two are added. `maskPlace` leads from target pixels to the mask texture in the same way.
    void Use(const std::vector<float>& settings, const float (&toTarget)[4], const float (&maskPlace)[4]);

private:
    uint32_t id = 0;
    int toTargetPlace, maskPlacePlace, timePlace;
    std::vector<int> settingPlaces;  // the material's by name, then the time
};

// One program for each shader; materials that differ only in their numbers share it.
class ShaderPrograms {
public:
    ShaderProgram& For(const Material* material, bool masked);

private:
    std::map<std::string, std::unique_ptr<ShaderProgram>> programs;  // by their code
    std::unique_ptr<ShaderProgram> plain[2];
};
