/*
 * Stores large drawings as compressed files and reads them back, so they need not be rasterised
 * again. FileOf makes the file name from what is drawn, and Read yields pixels or nothing. Keep
 * puts a finished picture in a short queue, from which each WriteWaiting moves at most one to a
 * background task. Read and Write touch only files and their arguments, while the queue belongs to
 * Keep and WriteWaiting, which take no lock.
 */
#include "platform/draw/KeptDrawings.h"

#include <zlib.h>

#include <algorithm>
#include <filesystem>
#include <vector>

#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/draw/Hash.h"
#include "platform/draw/Svg.h"
#include "platform/routine/Background.h"

namespace fs = std::filesystem;

namespace {

// Higher when the same picture is drawn in another way, or kept in another form.
constexpr int Version = 1;

struct Waiting {
    std::string file;
    std::shared_ptr<const Pixels> pixels;
};
struct KeptDrawingsState {
    std::vector<Waiting> waiting;
    AsyncOperationPtr writing;
};
PerGame<KeptDrawingsState> keptDrawings;

// Each colour as its difference from the pixel to the left: gradients and plain parts become mostly zeros.
std::vector<uint8_t> Differences(const Pixels& pixels) {
    std::vector<uint8_t> differences = pixels.rgba;
    // Backwards, so that the pixel to the left still has its own value. Bytes wrap around: 3 after
    // 250 is kept as 9, and AddUp gets 259, which is 3 again. A row's first pixel is compared with
    // the last of the row above.
    for (size_t i = differences.size(); i-- > 4;) differences[i] -= differences[i - 4];
    return differences;
}
void AddUp(std::vector<uint8_t>& differences) {
    // Forwards, the reverse of Differences: the pixel to the left must already be restored.
    for (size_t i = 4; i < differences.size(); ++i) differences[i] += differences[i - 4];
}

// Saves need the last free part of a disk more than pictures do.
bool MakeRoom(const fs::path& folder) {
    std::error_code unknown;
    // Asks about the parent, as the folder itself may not exist yet. Free space that cannot be
    // told counts as too little, and then the whole cache goes.
    fs::space_info disk = fs::space(folder.parent_path(), unknown);
    if (!unknown && int64_t(disk.available) >= KeptDrawings::leastFreeBytes) return true;
    Files::DeleteFolder(folder);
    return false;
}

void DeleteOldest(const std::string& folder) {
    struct Kept {
        DateTime time;
        std::string file;
        int64_t bytes;
    };
    std::vector<Kept> all;
    int64_t sum = 0;
    for (const std::string& name : Files::List(folder)) {
        std::string file = folder + "/" + name;
        std::optional<Files::Times> times = Files::TimesOf(file);
        if (times) all.push_back({times->changed, file, Files::Size(file)});
        if (times) sum += all.back().bytes;
    }
    // Oldest first. With a limit of 64 MB and files of 30, 30 and 10 MB, the first is deleted and
    // the remaining 40 MB stay.
    std::ranges::sort(all, {}, &Kept::time);
    for (const Kept& kept : all) {
        if (sum <= KeptDrawings::maxBytes) return;
        Files::Delete(kept.file);
        sum -= kept.bytes;
    }
}

}  // namespace

std::string KeptDrawings::FileOf(const Svg& svg, int width, int height) {
    constexpr int large = 500'000;
    // In pixels: 800 x 600 is 480,000 and gives no file, 1000 x 500 is just enough.
    if (width * height < large) return "";
    Hash hash;
    // Version and size are part of the name, so a change of either leads to another file, and the
    // old ones stay until DeleteOldest or MakeRoom removes them.
    for (int number : {Version, width, height}) hash.Add(uint64_t(number));
    svg.AddTo(hash);
    return Folders::Persistent() + "/drawings/" + std::to_string(hash.Value());
}

std::optional<Pixels> KeptDrawings::Read(const std::string& file, int width, int height) {
    std::optional<std::string> bytes;
    TryRun("kept drawing", [&] {
        if (MakeRoom(fs::path(file).parent_path())) bytes = Files::Read(file);
    });
    if (!bytes) return {};

    Pixels pixels{width, height, std::vector<uint8_t>(size_t(width) * height * 4)};
    uLongf size = pixels.rgba.size();
    auto from = reinterpret_cast<const Bytef*>(bytes->data());
    bool isWhole = uncompress(pixels.rgba.data(), &size, from, bytes->size()) == Z_OK;  // it has a checksum
    // The size is checked as well: sound data of a smaller picture would leave the rest of the
    // pixels zero.
    if (!isWhole || size != pixels.rgba.size()) return {};
    AddUp(pixels.rgba);
    return pixels;
}

void KeptDrawings::Write(const std::string& file, const Pixels& pixels) {
    std::string folder = fs::path(file).parent_path();
    if (!MakeRoom(folder)) return;
    std::vector<uint8_t> differences = Differences(pixels);
    // The most that zlib may need. compress2 then puts the true length into `size`, and only that
    // much is written.
    uLongf size = compressBound(differences.size());
    std::string bytes(size, '\0');
    auto to = reinterpret_cast<Bytef*>(bytes.data());
    if (compress2(to, &size, differences.data(), differences.size(), Z_BEST_SPEED) != Z_OK) return;
    Files::Write(file, std::string_view(bytes).substr(0, size));
    // After the write, so that the new file counts towards the limit.
    DeleteOldest(folder);
}

void KeptDrawings::Keep(const std::string& file, Pixels pixels) {
    constexpr size_t most = 3;  // each takes some 10 MB of memory
    std::vector<Waiting>& waiting = keptDrawings->waiting;
    // When three wait, the one waiting longest is dropped unwritten, which costs only a later
    // redraw.
    if (waiting.size() == most) waiting.erase(waiting.begin());
    waiting.push_back({file, std::make_shared<Pixels>(std::move(pixels))});
}

void KeptDrawings::WriteWaiting() {
    KeptDrawingsState& state = *keptDrawings;
    if (state.waiting.empty() || (state.writing && !state.writing->IsDone())) return;
    // A disk that refuses it is no error: the picture has been drawn, and will be again.
    auto write = [next = std::move(state.waiting.back())] { Write(next.file, *next.pixels); };
    state.waiting.pop_back();
    state.writing = Background::Run(write);
}
