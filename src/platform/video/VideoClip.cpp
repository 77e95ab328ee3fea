/*
 * Makes a VideoClip of an .ogv file. The file is split into streams, a decoder is opened on the
 * video just to read its size, length and rate, and the sound goes to the reader of AudioClip.
 * Damaged headers make the decoder's constructor throw, so no clip comes of them.
 */
#include "platform/video/VideoClip.h"

#include <stdexcept>

#include "platform/video/OggStreams.h"
#include "platform/video/VideoDecoder.h"

namespace {

std::shared_ptr<AudioClip> ReadSound(const std::string& name, const std::string& file, std::string bytes) {
    if (bytes.empty()) return nullptr;
    auto sound = AssetKind::Find("AudioClip")->read(name, file, std::move(bytes));
    return std::dynamic_pointer_cast<AudioClip>(sound);
}

std::shared_ptr<Asset> ReadClip(const std::string& name, const std::string& file, std::string bytes) {
    OggStreams streams(std::move(bytes));
    auto clip = std::make_shared<VideoClip>();
    clip->data = std::make_shared<const std::vector<std::string>>(std::move(streams.video));
    VideoDecoder decoder(clip->data);
    clip->width = decoder.Width();
    clip->height = decoder.Height();
    clip->frameCount = decoder.FrameCount();
    clip->frameRate = decoder.FrameRate();
    clip->sound = ReadSound(name, file, std::move(streams.sound));
    return clip;
}

const bool isRegisteredVideoClip = AssetKind::Register({"VideoClip", "videos", {".ogv"}, ReadClip});

}  // namespace

void VideoClip::Destroy() {
    // A decoder that shares the packets keeps them until it ends itself.
    data = nullptr;
    sound = nullptr;
    Asset::Destroy();
}
