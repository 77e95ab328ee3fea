#include <algorithm>
#include <stdexcept>

#include "platform/assets/Asset.h"
#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/draw/Sprite.h"

// Any file is either refused or a picture that can be drawn small and large. Start it with a folder that
// holds some of content/pictures, a PNG and a JPEG, and with -detect_leaks=0: SDL_image loses a few bytes
// when an SVG is damaged.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    Log::SetQuiet(true);
    try {
        std::string bytes(reinterpret_cast<const char*>(data), size);
        auto asset = AssetKind::Find("Sprite")->read("fuzz", "fuzz", std::move(bytes));
        auto sprite = std::dynamic_pointer_cast<Sprite>(asset);
        float longest = float(std::max({sprite->Width(), sprite->Height(), 1}));
        for (float side : {20.0f, 300.0f}) sprite->Draw(side / longest);
    } catch (const std::runtime_error&) {
    }
    PerGameBase::EndAll();
    Log::Clear();
    return 0;
}
