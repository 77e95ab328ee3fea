/*
 * Keeps textures on the GPU in step with their Texture objects and survives the loss of the
 * graphics context. Of compares context and version numbers and then reuses, refills or replaces
 * the GPU's copy. Each new picture gets its own content number, by which others can tell that a
 * texture shows something else. Ended textures are collected until FreeEnded, while a change of
 * context drops them undeleted. All of this needs the current context and shares plain globals
 * without a lock.
 */
#include "platform/draw/GpuTexture.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <cstring>

namespace {

// Starts at 1 while each askedContext starts at 0, so the first call asks the driver, and so does
// the first after a change of context.
uint32_t currentContext = 1;
uint64_t contents = 0;  // counts them
std::vector<GLuint> endedTextures;

// Mesa's software renderer has a fast path for textures in this order of bytes, and phones do not mind it.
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

GLenum ByteOrder() {
    return HasBgra() ? GL_BGRA_EXT : GL_RGBA;
}

// Textures are filled in strips: one piece of memory as large as a whole picture would take long to get.
int RowsInStrip(int width) {
    // Some 256 KB a strip: 64 rows at a width of 1024. The outer max gives very wide pictures one
    // row, as the loops need a step above 0.
    return std::max(1, (256 << 10) / (std::max(1, width) * 4));
}

// Colours times alpha, rounded to the nearest by the 127: 200 at alpha 128 gives 100. `red` is the
// place of the red byte, 2 or 0, and blue takes the other one.
void Premultiply(const uint8_t* from, size_t count, uint8_t* to) {
    int red = HasBgra() ? 2 : 0;
    for (const uint8_t* end = from + count * 4; from != end; from += 4, to += 4) {
        unsigned alpha = from[3];
        to[red] = uint8_t((from[0] * alpha + 127) / 255);
        to[1] = uint8_t((from[1] * alpha + 127) / 255);
        to[2 - red] = uint8_t((from[2] * alpha + 127) / 255);
        to[3] = uint8_t(alpha);
    }
}

}  // namespace

GpuTexture::GpuTexture(int textureWidth, int textureHeight)
    : context(currentContext), content(++contents), width(textureWidth), height(textureHeight) {
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    // No mipmaps are made, so the default filter would leave the texture incomplete. OpenGL ES 2
    // also demands clamping for sizes that are no powers of two.
    for (auto filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (auto wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(ByteOrder()), width, height, 0, ByteOrder(), GL_UNSIGNED_BYTE,
                 nullptr);
}

GpuTexture::~GpuTexture() {
    // The ids belong to a context that is gone, and in the present one the same numbers may name
    // other things.
    if (context != currentContext) return;
    if (framebuffer) glDeleteFramebuffers(1, &framebuffer);
    if (depth) glDeleteRenderbuffers(1, &depth);
    endedTextures.push_back(id);
}

void GpuTexture::FreeEnded() {
    glDeleteTextures(GLsizei(endedTextures.size()), endedTextures.data());
    endedTextures.clear();
}

void GpuTexture::WriteRows(int x, int y, const Pixels& pixels, int from, int end) {
    glBindTexture(GL_TEXTURE_2D, id);
    int strip = std::min(RowsInStrip(pixels.width), end - from);
    size_t rowBytes = size_t(pixels.width) * 4;
    std::vector<uint8_t> bytes(rowBytes * strip);
    // Rows 0 to 150 at a width of 1024 go up as 64, 64 and 22. `row` counts within `pixels`, so `y
    // + row` is its place in the texture.
    for (int row = from; row < end; row += strip) {
        int rows = std::min(strip, end - row);
        Premultiply(&pixels.rgba[rowBytes * row], size_t(pixels.width) * rows, bytes.data());
        glTexSubImage2D(GL_TEXTURE_2D, 0, x, y + row, pixels.width, rows, ByteOrder(), GL_UNSIGNED_BYTE,
                        bytes.data());
    }
}

void GpuTexture::Clear() {
    glBindTexture(GL_TEXTURE_2D, id);
    int strip = RowsInStrip(width);
    std::vector<uint8_t> transparent(size_t(width) * strip * 4);
    for (int y = 0; y < height; y += strip)
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, y, width, std::min(strip, height - y), ByteOrder(),
                        GL_UNSIGNED_BYTE, transparent.data());
}

void GpuTexture::BindAsTarget() {
    // The framebuffer is built at the first call and only bound later, so `hasDepth` must be set
    // before that, as Make does.
    if (framebuffer) return glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, id, 0);
    if (!hasDepth) return;
    glGenRenderbuffers(1, &depth);
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT16, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
}

// The former GpuTexture ends here, and with it references to it. Taking over the version keeps Of
// from replacing the new one at its next call.
GpuTexture& GpuTexture::Make(const Texture& texture) {
    texture.gpu = std::make_unique<GpuTexture>(texture.width, texture.height);
    texture.gpu->version = texture.version;
    texture.gpu->hasDepth = texture.hasDepth;
    return *texture.gpu;
}

GpuTexture& GpuTexture::Of(const Texture& texture) {
    GpuTexture* gpu = texture.gpu.get();
    bool isAlive = gpu && gpu->context == currentContext;
    if (isAlive && gpu->version == texture.version) return *gpu;
    // Nothing to upload, as with a render texture: a new version means a new, transparent texture,
    // even if the size is the same.
    if (texture.pixels.rgba.empty()) {
        GpuTexture& made = Make(texture);
        made.Clear();
        return made;
    }

    // With the same size the id and memory are used again, and only the pixels go up.
    bool fits = isAlive && gpu->width == texture.width && gpu->height == texture.height;
    if (!fits) gpu = &Make(texture);
    gpu->Write(0, 0, texture.pixels);
    gpu->version = texture.version;
    gpu->content = ++contents;
    return *gpu;
}

int GpuTexture::MaxSide() {
    static uint32_t askedContext = 0;
    static GLint side = 0;
    if (askedContext != currentContext) glGetIntegerv(GL_MAX_TEXTURE_SIZE, &side);
    askedContext = currentContext;
    return side;
}

void GpuTexture::ContextChanged() {
    // Forgotten, not deleted: in the new context these ids could belong to new textures.
    endedTextures.clear();
    ++currentContext;
}
