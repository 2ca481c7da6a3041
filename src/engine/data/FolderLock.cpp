/*
 * Locks a folder by holding flock on a file in it for as long as the descriptor is open. The
 * constructor tries repeatedly, and closing the descriptor lets go.
 */
#include "engine/data/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <stdexcept>
#include <thread>

#include "engine/data/Files.h"
#include "engine/data/Text.h"

namespace engine {

static std::string LockFileIn(const std::string& p_folder) { return p_folder + "/.lock"; }

static int OpenLockFile(const std::string& p_folder) {
    Files::MakeFolder(p_folder);
    const int file = open(LockFileIn(p_folder).c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0 && errno == EACCES)
        throw std::runtime_error(Text("You may not change the files in ", p_folder, ". They may belong to another user."));
    return file;
}

// On a full disk, or a file system without locks, the folder is used unlocked.
FolderLock::FolderLock(const std::string& p_folder, const std::string& p_reason) : file(OpenLockFile(p_folder)) {
    constexpr auto PAUSE = std::chrono::milliseconds(50);
    // Tries 40 times with 39 pauses of 50 ms, so it gives up after about two seconds. Errors other
    // than EWOULDBLOCK end the loop without a lock.
    for (int attempts = 40; flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; std::this_thread::sleep_for(PAUSE)) {
        if (--attempts > 0) continue;
        // The destructor does not run when the constructor throws.
        close(file);
        throw std::runtime_error(p_reason);
    }
}

FolderLock::~FolderLock() {
    if (file >= 0) close(file);
}

bool FolderLock::IsHeld(const std::string& p_folder) {
    const int file = open(LockFileIn(p_folder).c_str(), O_RDWR | O_CLOEXEC);
    // Without a lock file the descriptor is -1 and flock fails with EBADF, which counts as not
    // held.
    const bool isHeld = flock(file, LOCK_SH | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (file >= 0) close(file);
    return isHeld;
}

}  // namespace engine
