#pragma once

#include <string>

namespace engine {

// Keeps every other process out of a folder for as long as it lives, and no longer than this process does.
class FolderLock {
public:
    // An error with that reason when somebody else has the folder, and keeps it for the moment that a closing program may still need.
    FolderLock(const std::string& p_folder, const std::string& p_reason);
    FolderLock(const FolderLock&) = delete;
    ~FolderLock();

private:
    const int file;
};

}  // namespace engine
