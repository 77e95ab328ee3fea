/*
 * Reads materials from JSON, loads the shader code they name and keeps their uniforms by name. The
 * reader is registered with the assets during static initialisation. Errors in a file are thrown,
 * so no half-read material is returned.
 */
#include "platform/draw/Material.h"

#include <stdexcept>

#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/reflect/Json.h"

namespace {

std::shared_ptr<Asset> ReadMaterial(const std::string&, const std::string&, std::string bytes) {
    Json json = Json::ParseContent(bytes);
    if (!json.AsObject()) throw std::runtime_error("expected {\"shader\": \"NAME\", ...}");

    auto material = std::make_shared<Material>();
    // The member's presence decides, and the others are not read. `shader` stays empty.
    if (json.Find("additive")) return material;  // needs no shader
    for (const auto& [name, value] : *json.AsObject()) {
        if (name == "shader" && value.AsText()) {
            material->shaderFile =
                Files::Inside(Folders::Content() + "/materials", *value.AsText() + ".glsl");
        } else if (value.AsInt() || value.AsDouble()) {
            // Every number becomes a uniform of that name, whole ones as floats too.
            material->SetFloat(name, value.AsInt() ? float(*value.AsInt()) : float(*value.AsDouble()));
        } else {
            value.Fail("'" + name + "' is no number");
        }
    }
    if (material->shaderFile.empty()) throw std::runtime_error("names no shader");
    auto code = Files::Read(material->shaderFile);
    if (!code) throw std::runtime_error("no shader " + material->shaderFile);
    material->shader = std::move(*code);
    return material;
}

const bool isRegisteredMaterial = AssetKind::Register({"Material", "materials", {".json"}, ReadMaterial});

}  // namespace

float Material::GetFloat(std::string_view name) const {
    auto found = floats.find(name);
    return found == floats.end() ? 0 : found->second;
}

void Material::SetFloat(std::string_view name, float value) {
    // Looks up by string_view; a string is made only for a name that is new.
    auto found = floats.find(name);
    if (found == floats.end())
        floats.emplace(name, value);
    else
        found->second = value;
}

// The uniforms are copied by value, so a later SetFloat on either leaves the other alone.
std::shared_ptr<Material> Material::Copy() const {
    auto copy = std::make_shared<Material>();
    copy->name = name;
    copy->shader = shader;
    copy->shaderFile = shaderFile;
    copy->floats = floats;
    return copy;
}
