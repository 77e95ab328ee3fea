/*
 * Builds the GL programs that pictures are drawn with, and keeps them for reuse.
 * ShaderPrograms::For looks a program up and compiles it at its first use; a material whose shader
 * fails gets the plain one in its place. UniformsOf collects a material's values and Use sends
 * them, matched by index alone with the locations that the constructor found. All of it needs a
 * current GL context.
 */
#include "platform/draw/ShaderProgram.h"

#include <GLES2/gl2.h>

#include "platform/base/Log.h"
#include "platform/base/Time.h"
#include "platform/draw/Material.h"

namespace {

const char* const vertexCode = R"(
attribute vec2 position;
attribute vec2 uv;
attribute vec4 color;
attribute float depth;
uniform vec4 toTarget;
varying vec4 shownColor;
varying vec2 shownUv;
void main() {
    gl_Position = vec4(position * toTarget.xy + toTarget.zw, depth, 1.0);
    shownUv = uv;
    shownColor = color;
})";

// Mesa's software renderer has a fast path for the plain shader, which halves the time of a frame. It needs
// highp everywhere (phones, too, then keep large textures sharp) and the colour before the uv, or else it
// mixes them up. Some old phones do not know highp here, and would draw nothing.
const char* const fragmentStart = R"(#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
precision highp sampler2D;
#else
precision mediump float;
#endif
varying vec4 shownColor;
varying vec2 shownUv;
uniform sampler2D picture;
uniform sampler2D mask;
uniform vec4 toMask;
uniform float time;
)";

// A material's shader has to define Shade(color, uv), which replaces the whole plain expression;
// `tinted` therefore matters only without a material. The mask's alpha scales all four channels.
std::string FragmentCode(const Material* material, bool masked, bool tinted) {
    std::string code = fragmentStart;
    if (material) {
        for (const auto& [name, value] : material->Floats()) code += "uniform float " + name + ";\n";
        // Restarts the line count, so that error messages refer to lines of the material's own
        // text and not to the generated ones above it.
        code += "#line 1\n" + material->shader;
    }
    code += "\nvoid main() {\n    gl_FragColor = ";
    // The fast path gets other shaders than the plain one wrong; max() keeps them off it.
    code += material ? "max(Shade(shownColor, shownUv), 0.0)" : "texture2D(picture, shownUv)";
    if (!material && tinted) code += " * shownColor";
    if (masked) code += " * texture2D(mask, gl_FragCoord.xy * toMask.xy + toMask.zw).a";
    return code + ";\n}\n";
}

// Returns the shader even when it did not compile, so that Link can attach and delete it in either
// case; failure shows in `problem`.
uint32_t Compile(GLenum kind, const std::string& code, std::string& problem) {
    uint32_t shader = glCreateShader(kind);
    const char* text = code.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) return shader;

    char message[1000] = "";
    glGetShaderInfoLog(shader, sizeof message, nullptr, message);
    problem = message;
    return shader;
}

// 0 when there is a problem.
uint32_t Link(const Material* material, bool masked, bool tinted, std::string& problem) {
    uint32_t program = glCreateProgram();
    for (uint32_t shader : {Compile(GL_VERTEX_SHADER, vertexCode, problem),
                            Compile(GL_FRAGMENT_SHADER, FragmentCode(material, masked, tinted), problem)}) {
        glAttachShader(program, shader);
        glDeleteShader(shader);  // when the program goes
    }
    // Locations take effect only when the program is linked, so they are bound before that. Being
    // the same in every program, they let one vertex layout serve them all.
    glBindAttribLocation(program, 0, "position");
    glBindAttribLocation(program, 1, "uv");
    glBindAttribLocation(program, 2, "color");
    glBindAttribLocation(program, 3, "depth");  // 0 for all that is flat
    GLint linked = 0;
    if (problem.empty()) {
        glLinkProgram(program);
        glGetProgramiv(program, GL_LINK_STATUS, &linked);
    }
    if (linked) return program;
    // Also reached when a shader failed with an empty log, so a failure never leaves `problem`
    // empty.
    if (problem.empty()) problem = "does not link";
    glDeleteProgram(program);
    return 0;
}

}  // namespace

ShaderProgram::ShaderProgram(const Material* material, bool masked, bool tinted) {
    std::string problem;
    id = Link(material, masked, tinted, problem);
    // The fallback stands in for good: For keeps it under the material's key, so the error is
    // logged once and not in every frame.
    if (!id && material) {
        Log::Error(material->shaderFile + ": " + problem);
        problem.clear();
        id = Link(nullptr, masked, tinted, problem);
    }
    if (!id) Log::Error("The plain shader: " + problem);

    toTargetLocation = glGetUniformLocation(id, "toTarget");
    toMaskLocation = glGetUniformLocation(id, "toMask");
    timeLocation = glGetUniformLocation(id, "time");
    glUseProgram(id);
    // Texture units are stored in the program that is in use, so setting them once after
    // glUseProgram is enough: the picture in unit 0, the mask in unit 1.
    glUniform1i(glGetUniformLocation(id, "picture"), 0);
    glUniform1i(glGetUniformLocation(id, "mask"), 1);
    if (!material) return;
    // Names that the program lacks get -1 but still take a place, as after a fallback; otherwise
    // later values would go to the wrong uniforms.
    for (const auto& [name, value] : material->Floats())
        uniformLocations.push_back(glGetUniformLocation(id, name.c_str()));
    if (timeLocation >= 0) uniformLocations.push_back(timeLocation);
}

ShaderProgram::~ShaderProgram() {
    glDeleteProgram(id);
}

// The order must stay that of uniformLocations: the floats as Floats() lists them, then the time
// under the same condition as in the constructor.
std::vector<float> ShaderProgram::UniformsOf(const Material* material) const {
    std::vector<float> uniforms;
    if (!material) return uniforms;
    for (const auto& [name, value] : material->Floats()) uniforms.push_back(value);
    if (timeLocation >= 0) uniforms.push_back(float(Time::Now()));
    return uniforms;
}

// `uniforms` must come from UniformsOf with a material that has the same float names as the one
// this was built for, or else the indices do not fit.
void ShaderProgram::Use(const std::vector<float>& uniforms, const float (&toTarget)[4],
                        const float (&toMask)[4]) {
    glUseProgram(id);
    glUniform4fv(toTargetLocation, 1, toTarget);
    if (toMaskLocation >= 0) glUniform4fv(toMaskLocation, 1, toMask);
    for (size_t i = 0; i < uniforms.size(); ++i)
        if (uniformLocations[i] >= 0) glUniform1f(uniformLocations[i], uniforms[i]);
}

ShaderProgram& ShaderPrograms::For(const Material* material, bool masked) {
    std::unique_ptr<ShaderProgram>* program = &plain[masked];
    if (material) {
        // The key holds the names of the floats but not their values: a shader S with floats a and
        // b gives "S\n a b", and "S\nmasked a b" with a mask. The names belong in it because they
        // are declared in the generated code and fix the order of the locations.
        std::string code = material->shader + (masked ? "\nmasked" : "\n");
        for (const auto& [name, value] : material->Floats()) code += " " + name;
        program = &programs[code];
    }
    if (!*program) *program = std::make_unique<ShaderProgram>(material, masked);
    return **program;
}
