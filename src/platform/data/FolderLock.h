#pragma once

#include <string>

// An exclusive lock on a folder, for one process at a time. It ends with the process at the latest, however
// that ends, and leaves no lock file behind.
class FolderLock {
public:
    explicit FolderLock(const std::string& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

    // Another process has it. Where the folder cannot be locked at all this is false.
    bool IsTaken() const { return isTaken; }

private:
    int handle;
    bool isTaken = false;
};
