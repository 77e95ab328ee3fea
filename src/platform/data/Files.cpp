/*
 * Reads, writes, copies, moves, lists and deletes files and folders. New content is first written
 * in full to a temporary file beside the target and then renamed over it, so a failed write leaves
 * the former file in place. Missing files and folders are mostly reported through the result, as
 * false, an empty list or no value, while failures to read or write throw.
 */
#include "platform/data/Files.h"

#include <fcntl.h>
#include <sys/stat.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "platform/text/DeviceClock.h"

namespace fs = std::filesystem;

namespace {

// What is still being written has this extension. A crash may leave such a file behind; lists pass over it.
constexpr std::string_view unfinished = ".unfinished";

void MakeFolderOf(const std::string& file) {
    // A bare file name has no parent path, and there is nothing to create for it.
    fs::path folder = fs::path(file).parent_path();
    if (!folder.empty()) fs::create_directories(folder);
}

bool IsSameFile(const std::string& a, const std::string& b) {
    std::error_code missing;
    // Compares the files themselves, not the spelling of the paths, so a link counts as its
    // target. An error, such as a missing file, gives false.
    return fs::equivalent(a, b, missing);
}

template <class Iterator, class Wanted>
std::vector<std::string> ListWhere(const std::string& folder, Wanted wanted) {
    std::vector<std::string> names;
    if (!Files::FolderExists(folder)) return names;
    for (const fs::directory_entry& entry : Iterator(folder))
        if (wanted(entry)) names.push_back(entry.path().lexically_relative(folder));
    // Directory iteration comes in no particular order; sorting makes the result repeatable.
    std::sort(names.begin(), names.end());
    return names;
}

bool IsFinishedFile(const fs::directory_entry& entry) {
    return entry.is_regular_file() && !entry.path().native().ends_with(unfinished);
}

DateTime ToLocal(const statx_timestamp& time) {
    // Dividing by 100 turns nanoseconds into ticks of 100 ns: half a second, 500,000,000 ns, makes
    // 5,000,000 ticks.
    TimeSpan sinceEpoch(time.tv_sec * TimeSpan::TicksPerSecond + time.tv_nsec / 100);
    return DeviceClock::ToLocal(UnixEpoch + sinceEpoch);
}

}  // namespace

std::string Files::Inside(const std::string& folder, std::string_view name) {
    // Normalized before the test, so "a/../b" passes as "b", while "a/../../b" becomes "../b" and
    // is refused.
    fs::path path = fs::path(name).lexically_normal();
    bool leaves = path.empty() || path == "." || path.is_absolute() || *path.begin() == "..";
    // System calls end a path at a null character, so the file opened would differ from the name
    // tested here.
    if (leaves || name.find('\0') != name.npos)
        throw std::runtime_error("the name '" + std::string(name) + "' leads out of the folder " + folder);
    return (fs::path(folder) / path).string();
}

bool Files::Exists(const std::string& file) {
    std::error_code missing;
    return fs::is_regular_file(file, missing);
}

bool Files::FolderExists(const std::string& folder) {
    std::error_code missing;
    return fs::is_directory(folder, missing);
}

std::optional<std::string> Files::Read(const std::string& file) {
    if (!Exists(file)) return std::nullopt;
    std::ifstream stream(file, std::ios::binary);
    // An empty file gives an empty string, unlike a missing one, which gives no value. If the file
    // shrinks after its size was taken, the read falls short and throws.
    std::string bytes(fs::file_size(file), '\0');
    stream.read(bytes.data(), std::streamsize(bytes.size()));
    if (!stream) throw std::runtime_error(file + " cannot be read");
    return bytes;
}

void Files::Replace(const std::string& file, const std::function<void(const std::string& temporary)>& fill) {
    MakeFolderOf(file);
    std::string temporary = file + std::string(unfinished);
    fs::remove(temporary);  // left by a crash
    try {
        fill(temporary);
        // The temporary file lies in the same folder, so the rename stays within one file system
        // and puts the new content in place in a single step.
        fs::rename(temporary, file);
    } catch (...) {
        std::error_code ignored;
        // Takes an error code so that a failure here does not replace the exception that is being
        // passed on.
        fs::remove(temporary, ignored);
        throw;
    }
}

void Files::Write(const std::string& file, std::string_view bytes) {
    Replace(file, [&](const std::string& temporary) {
        // Cleared so that the message below does not report an error from some earlier call.
        errno = 0;
        std::ofstream stream(temporary, std::ios::binary | std::ios::trunc);
        stream.write(bytes.data(), std::streamsize(bytes.size()));
        // Closed before the check, because buffered bytes may reach the disk only now, and a full
        // disk would show up here.
        stream.close();
        if (!stream) throw std::runtime_error(file + " cannot be written: " + std::strerror(errno));
    });
}

bool Files::Copy(const std::string& from, const std::string& to) {
    if (!Exists(from)) return false;
    if (IsSameFile(from, to)) return true;
    Replace(to, [&](const std::string& temporary) {
        fs::copy_file(from, temporary, fs::copy_options::overwrite_existing);
    });
    return true;
}

bool Files::Move(const std::string& from, const std::string& to) {
    if (!Exists(from)) return false;
    if (IsSameFile(from, to)) return true;
    MakeFolderOf(to);
    std::error_code otherDisk;
    fs::rename(from, to, otherDisk);
    // A rename cannot cross file systems; after any failure the file is copied instead. The
    // original is deleted only once the copy has succeeded.
    return !otherDisk || (Copy(from, to) && Delete(from));
}

bool Files::Delete(const std::string& file) {
    // Folders are left alone and give false, because only regular files count as existing.
    return Exists(file) && fs::remove(file);
}

std::vector<std::string> Files::List(const std::string& folder) {
    return ListWhere<fs::directory_iterator>(folder, IsFinishedFile);
}

std::vector<std::string> Files::ListWithSubfolders(const std::string& folder) {
    return ListWhere<fs::recursive_directory_iterator>(folder, IsFinishedFile);
}

std::vector<std::string> Files::ListFolders(const std::string& folder) {
    return ListWhere<fs::directory_iterator>(folder, [](auto& entry) { return entry.is_directory(); });
}

void Files::Empty(const std::string& folder) {
    if (!FolderExists(folder)) return;
    // Removes subfolders with all they hold, but keeps the folder itself.
    for (const fs::directory_entry& entry : fs::directory_iterator(folder)) fs::remove_all(entry.path());
}

bool Files::DeleteFolder(const std::string& folder) {
    return FolderExists(folder) && fs::remove_all(folder) > 0;
}

int64_t Files::Size(const std::string& file) {
    return Exists(file) ? int64_t(fs::file_size(file)) : 0;
}

std::optional<Files::Times> Files::TimesOf(const std::string& file) {
    struct statx found;
    // Unlike the functions that ask for a regular file first, this answers for folders too. The
    // mask in the result tells which fields were filled in.
    if (statx(AT_FDCWD, file.c_str(), 0, STATX_BASIC_STATS | STATX_BTIME, &found) != 0) return std::nullopt;
    // Some file systems do not know when a file was made.
    const statx_timestamp& created = found.stx_mask & STATX_BTIME ? found.stx_btime : found.stx_mtime;
    return Times{ToLocal(created), ToLocal(found.stx_mtime), ToLocal(found.stx_atime)};
}

bool Files::IsWebPath(std::string_view path) {
    // The markers may stand anywhere in the path. "jar:file:/a" has no "://", hence the second
    // test.
    return path.find("://") != path.npos || path.find("jar:") != path.npos;
}
