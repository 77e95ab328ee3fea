// Records a template as a video:
//
//     record_video tools/videos/marker.json 320x320 2 content/videos/marker.ogv [SOUND.ogg]
//
// shows it for 2 seconds, in which it plays marker.clip.json if there is one, and writes 24 pictures a
// second. tools/make-videos records all of the game's own.

#include <theora/theoraenc.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>

#include "platform/app/FrameLoop.h"
#include "platform/app/Window.h"
#include "platform/base/Screen.h"
#include "platform/data/Files.h"
#include "platform/draw/Renderer.h"
#include "platform/object/Template.h"
#include "platform/tween/Animation.h"

namespace fs = std::filesystem;

namespace {

// Goes into the video's header, the time step and the number of frames alike, so the video runs as
// fast as the animation did.
constexpr int FrameRate = 24;

// A picture in the form that the encoder takes: brightness, and two colour differences for each 2 x 2 pixels.
struct Planes {
    // One full plane and two of a quarter each make 3 / 2: 320 x 320 needs 102400 + 2 * 25600 =
    // 153600 bytes. Both sides must be even. The buffer points into bytes, so a copy would still
    // point into the original.
    Planes(int width, int height) : width(width), height(height), bytes(size_t(width) * height * 3 / 2) {
        uint8_t* colors = bytes.data() + width * height;
        buffer[0] = {width, height, width, bytes.data()};
        buffer[1] = {width / 2, height / 2, width / 2, colors};
        buffer[2] = {width / 2, height / 2, width / 2, colors + width * height / 4};
    }

    // Rows are as long as the planes, not the picture. What was added to reach a multiple of 16
    // stays zero and lies outside the visible part.
    void Fill(const Pixels& from) {
        for (int y = 0; y < from.height; ++y)
            for (int x = 0; x < from.width; ++x)
                buffer[0].data[y * width + x] = Mix(from, x, y, 1, {0.257f, 0.504f, 0.098f}, 16);
        for (int y = 0; y < from.height / 2; ++y) {
            for (int x = 0; x < from.width / 2; ++x) {
                int at = y * width / 2 + x;
                // The three weights add up to 0, so any grey gives 128 in both colour planes.
                buffer[1].data[at] = Mix(from, x * 2, y * 2, 2, {-0.148f, -0.291f, 0.439f}, 128);
                buffer[2].data[at] = Mix(from, x * 2, y * 2, 2, {0.439f, -0.368f, -0.071f}, 128);
            }
        }
    }

    th_ycbcr_buffer buffer;

private:
    // Averages a square of pixels, leaving out alpha, and adds 0.5 to round. White gives 16 + 255
    // * 0.859 = 235 for brightness; with these weights the results stay between 16 and 240, so the
    // cast can't overflow.
    static uint8_t Mix(const Pixels& from, int left, int top, int size, Vector3 parts, float zero) {
        float sum = 0;
        for (int y = top; y < top + size; ++y) {
            for (int x = left; x < left + size; ++x) {
                const uint8_t* pixel = &from.rgba[(size_t(y) * from.width + x) * 4];
                sum += Dot(parts, {float(pixel[0]), float(pixel[1]), float(pixel[2])});
            }
        }
        return uint8_t(zero + sum / float(size * size) + 0.5f);
    }

    int width, height;
    std::vector<uint8_t> bytes;
};

// Encodes pictures to Ogg pages, kept in two strings so that the sound fits between them. Add
// wants the pictures in order and isLast with the final one, which closes the stream.
class Recording {
public:
    // Theora codes whole blocks of 16 x 16, so 100 becomes 112 and 320 stays; pic_width and
    // pic_height keep the true size.
    Recording(int width, int height) : planes((width + 15) / 16 * 16, (height + 15) / 16 * 16) {
        th_info info;
        th_info_init(&info);
        info.frame_width = ogg_uint32_t(planes.buffer[0].width);
        info.frame_height = ogg_uint32_t(planes.buffer[0].height);
        info.pic_width = ogg_uint32_t(width);
        info.pic_height = ogg_uint32_t(height);
        info.fps_numerator = FrameRate;
        info.fps_denominator = 1;
        info.pixel_fmt = TH_PF_420;
        info.quality = 48;  // of 63
        info.keyframe_granule_shift = 5;
        encoder = th_encode_alloc(&info);
        // Thrown before the stream is set up, because the destructor won't run for a half-built
        // object.
        if (!encoder) throw std::runtime_error("the encoder refuses this size");
        // The sound ends up in the same file, so its stream needs a serial number other than 1.
        ogg_stream_init(&stream, 1);

        th_comment comment;
        th_comment_init(&comment);
        ogg_packet packet;
        // The first header stands on a page of its own, before the first one of the sound.
        while (th_encode_flushheader(encoder, &comment, &packet) > 0) {
            ogg_stream_packetin(&stream, &packet);
            // Flushing also ends the last header's page, so the first picture begins a new one.
            WritePages(packet.packetno == 0 ? first : rest, true);
        }
    }

    ~Recording() {
        ogg_stream_clear(&stream);
        th_encode_free(encoder);
    }
    Recording(const Recording&) = delete;

    void Add(const Pixels& picture, bool isLast) {
        planes.Fill(picture);
        th_encode_ycbcr_in(encoder, planes.buffer);
        ogg_packet packet;
        while (th_encode_packetout(encoder, isLast, &packet) > 0) ogg_stream_packetin(&stream, &packet);
        WritePages(rest, isLast);
    }

    std::string first, rest;

private:
    void WritePages(std::string& to, bool all) {
        ogg_page page;
        // Pageout hands over only pages that are full enough; flush also gives the remainder. A
        // page points into the stream's memory, so it is copied before the next call.
        while (all ? ogg_stream_flush(&stream, &page) : ogg_stream_pageout(&stream, &page)) {
            to.append(reinterpret_cast<char*>(page.header), size_t(page.header_len));
            to.append(reinterpret_cast<char*>(page.body), size_t(page.body_len));
        }
    }

    Planes planes;
    th_enc_ctx* encoder;
    ogg_stream_state stream;
};

std::string Read(const std::string& file) {
    std::optional<std::string> bytes = Files::Read(file);
    if (!bytes) throw std::runtime_error("there is no " + file);
    return *bytes;
}

std::string Record(const std::string& file, int width, int height, int frames, const std::string& sound) {
    Window window(width, height);
    // The planes are sized from the arguments, and a larger screen would write past their end.
    if (Screen::Width() != width || Screen::Height() != height)
        throw std::runtime_error("windows cannot be as small as that");
    std::shared_ptr<Template> shown = Template::Read(Read(file), file);
    Animation* animation = Instantiate(shown)->AddComponent<Animation>();
    std::string clipFile = fs::path(file).replace_extension(".clip.json");
    if (fs::exists(clipFile)) animation->clip = AnimationClip::Read(Read(clipFile));
    animation->Play();
    Recording recording(width, height);
    for (int frame = 0; frame < frames; ++frame) {
        // No time passes before the first picture, so it shows the animation's start; the last of
        // 48 shows it at 47 / 24 s.
        FrameLoop::RunFrame(frame ? 1.0 / FrameRate : 0);
        recording.Add(Renderer::ReadScreen(), frame == frames - 1);
        window.ShowFrame();
    }
    // An Ogg file opens with the first page of each stream, so the sound's must come before the
    // other video headers.
    return recording.first + sound + recording.rest;
}

}  // namespace

int main(int count, char** words) {
    int width = 0, height = 0;
    if (count < 5 || std::sscanf(words[2], "%dx%d", &width, &height) != 2) {
        std::fprintf(stderr, "record_video TEMPLATE.json WIDTHxHEIGHT SECONDS VIDEO.ogv [SOUND.ogg]\n");
        return 2;
    }
    try {
        // SDL reads this when the window is opened, so it has to be set before Record.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        // Rounds to the nearest frame: 2 s make 48, and 0.1 s makes 2.
        int frames = int(std::atof(words[3]) * FrameRate + 0.5);
        // Record finishes before Write begins, so an error in it leaves an existing video
        // untouched.
        Files::Write(words[4], Record(words[1], width, height, frames, count > 5 ? Read(words[5]) : ""));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
