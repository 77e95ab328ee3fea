#pragma once

#include <stdexcept>

#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/video/VideoPlayer.h"

// A video of two seconds, 24 frames each, that goes from black to white, with the sound of a chime.
struct BrighterVideo {
    static constexpr int FrameCount = 48;

    static std::string Bytes() {
        return Files::Read(Folders::ApplicationData() + "/tests/support/brighter.ogv").value();
    }
    static std::shared_ptr<VideoClip> Read(std::string bytes) {
        auto clip = AssetKind::Find("VideoClip")->read("brighter", "brighter.ogv", std::move(bytes));
        return std::dynamic_pointer_cast<VideoClip>(clip);
    }
    static std::shared_ptr<VideoClip> Clip() { return Read(Bytes()); }

    // The frame that these pixels show, told by their brightness.
    static int FrameIn(const Pixels& pixels) {
        return int(pixels.At(pixels.width / 2, pixels.height / 2).g * FrameCount + 0.5f);
    }
};
