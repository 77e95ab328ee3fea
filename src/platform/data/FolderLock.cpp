#include "platform/data/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <chrono>
#include <thread>

using namespace std::chrono_literals;

// Not for programs that this one starts: they may outlive it.
FolderLock::FolderLock(const std::string& folder)
    : handle(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
    // Whoever was just closed may still be writing, or letting go of a gigabyte of pictures.
    auto deadline = std::chrono::steady_clock::now() + 5s;
    auto isRefused = [this] { return flock(handle, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; };
    while ((isTaken = isRefused()) && std::chrono::steady_clock::now() < deadline)
        std::this_thread::sleep_for(20ms);
}

FolderLock::~FolderLock() {
    if (handle >= 0) close(handle);
}
