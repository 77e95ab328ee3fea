#include "platform/draw/GpuTexture.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <cstring>

namespace {

uint32_t currentContext = 1;

// Mesa's software renderer has a fast way for textures in this order of bytes, and phones do not mind it.
bool HasBgra() {
    static uint32_t askedContext = 0;
    static bool has = false;
    if (askedContext != currentContext) {
        auto extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
        has = extensions && std::strstr(extensions, "GL_EXT_texture_format_BGRA8888");
        askedContext = currentContext;
    }
    return has;
}

std::vector<uint8_t> Premultiply(const Pixels& pixels, bool bgra) {
    std::vector<uint8_t> bytes(pixels.rgba.size());
    int red = bgra ? 2 : 0;
    for (size_t i = 0; i < bytes.size(); i += 4) {
        unsigned alpha = pixels.rgba[i + 3];
        bytes[i + red] = uint8_t((pixels.rgba[i] * alpha + 127) / 255);
        bytes[i + 1] = uint8_t((pixels.rgba[i + 1] * alpha + 127) / 255);
        bytes[i + 2 - red] = uint8_t((pixels.rgba[i + 2] * alpha + 127) / 255);
        bytes[i + 3] = uint8_t(alpha);
    }
    return bytes;
}

}  // namespace

GpuTexture::GpuTexture(int textureWidth, int textureHeight)
    : context(currentContext), width(textureWidth), height(textureHeight) {
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    for (auto filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (auto wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
    GLenum format = HasBgra() ? GL_BGRA_EXT : GL_RGBA;
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(format), width, height, 0, format, GL_UNSIGNED_BYTE, nullptr);
    // In strips, as a whole page of fresh memory takes long to get.
    const int strip = 32;
    std::vector<uint8_t> transparent(size_t(width) * strip * 4);
    for (int y = 0; y < height; y += strip)
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, y, width, std::min(strip, height - y), format, GL_UNSIGNED_BYTE,
                        transparent.data());
}

GpuTexture::~GpuTexture() {
    if (context != currentContext) return;
    if (framebuffer) glDeleteFramebuffers(1, &framebuffer);
    glDeleteTextures(1, &id);
}

void GpuTexture::Write(int x, int y, const Pixels& pixels) {
    std::vector<uint8_t> bytes = Premultiply(pixels, HasBgra());
    glBindTexture(GL_TEXTURE_2D, id);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, pixels.width, pixels.height, HasBgra() ? GL_BGRA_EXT : GL_RGBA,
                    GL_UNSIGNED_BYTE, bytes.data());
}

void GpuTexture::BindAsTarget() {
    if (framebuffer) return glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, id, 0);
}

GpuTexture& GpuTexture::Of(const Texture& texture) {
    std::unique_ptr<GpuTexture>& gpu = texture.gpu;
    bool fits = gpu && gpu->context == currentContext && gpu->width == texture.width && gpu->height == texture.height;
    if (!fits) gpu = std::make_unique<GpuTexture>(texture.width, texture.height);
    if (fits && gpu->version == texture.version) return *gpu;
    if (!texture.pixels.rgba.empty()) gpu->Write(0, 0, texture.pixels);
    gpu->version = texture.version;
    return *gpu;
}

void GpuTexture::ContextChanged() {
    ++currentContext;
}
