#include "support/ProcessFolder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <string>

// So begins the name of a folder once it is locked, and no other is ever removed. The lock ends with its
// process, and is seen in containers, too, that share the memory but not the list of processes.
static const std::string Locked = "locked-game-";

// Below 0 when another process has it.
static int Lock(const std::filesystem::path& folder) {
    int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC);
    if (handle < 0 || flock(handle, LOCK_EX | LOCK_NB) == 0) return handle;
    close(handle);
    return -1;
}

static std::filesystem::path MakeFolder(const std::filesystem::path& place) {
    std::string folder = place / "test-XXXXXX";
    if (!mkdtemp(folder.data())) throw std::runtime_error("there can be no folder in " + place.string());
    return folder;
}

ProcessFolder::ProcessFolder(const std::filesystem::path& place) : path(MakeFolder(place)), lock(Lock(path)) {
    if (lock < 0) return;  // this disk knows no locks
    std::filesystem::path locked = place / (Locked + path.filename().string());
    std::filesystem::rename(path, locked);
    path = locked;
}

ProcessFolder::~ProcessFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
    if (lock >= 0) close(lock);
}

void ProcessFolder::RemoveUnused(const std::filesystem::path& place) {
    std::error_code ignored;  // another process may be removing the same
    for (const auto& entry : std::filesystem::directory_iterator(place, ignored)) {
        if (!entry.path().filename().string().starts_with(Locked)) continue;
        int lock = Lock(entry.path());
        if (lock < 0) continue;
        std::filesystem::remove_all(entry.path(), ignored);
        close(lock);
    }
}

// In memory where possible: a real disk takes 40 ms to make sure that a game is saved. A container often has
// too little there for all the parts of ./test together.
static std::filesystem::path ChoosePlace() {
    constexpr uintmax_t enough = 512 << 20;
    std::filesystem::path memory = "/dev/shm", disk = std::filesystem::temp_directory_path();
    for (const std::filesystem::path& place : {memory, disk}) ProcessFolder::RemoveUnused(place);
    std::error_code missing;
    std::filesystem::space_info room = std::filesystem::space(memory, missing);
    return !missing && room.available >= enough ? memory : disk;
}

std::filesystem::path ProcessFolder::MakeTestFolder() {
    static const ProcessFolder own(ChoosePlace());
    return MakeFolder(own.path);
}
