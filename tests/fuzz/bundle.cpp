#include <unistd.h>

#include "platform/assets/AssetBundle.h"
#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"

// Any file is either refused or a bundle whose assets can be asked for. Start it with a folder that holds a
// bundle or two.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static const std::string folder = "/dev/shm/fuzz-bundle-" + std::to_string(getpid());
    Log::SetQuiet(true);
    Folders::Content() = folder + "/content";
    Files::Write(folder + "/bundle", {reinterpret_cast<const char*>(data), size});
    if (auto bundle = AssetBundle::Open(folder + "/bundle")) {
        for (const std::string& name : bundle->Names())
            for (const AssetKind& kind : AssetKind::All()) bundle->Load(kind.type, name);
        bundle->Close();
    }
    PerGameBase::EndAll();
    Log::Clear();
    return 0;
}
