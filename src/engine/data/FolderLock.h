#pragma once

#include <string>

namespace engine {

// Locks a folder against other processes, until it is destroyed or this process ends.
class FolderLock {
public:
    // Throws an error with that reason if another process still holds the folder after a moment, which a closing program may need.
    FolderLock(const std::string& p_folder, const std::string& p_reason);
    FolderLock(const FolderLock&) = delete;
    ~FolderLock();

    static bool IsHeld(const std::string& p_folder);  // by anybody, also by this process

private:
    const int file;
};

}  // namespace engine
