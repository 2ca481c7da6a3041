#include "engine/data/Files.h"

#include <fcntl.h>
#include <fnmatch.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/data/DataError.h"
#include "engine/data/Text.h"

namespace engine {

namespace {

constexpr const char* UNFINISHED = ".new";  // ends the names of files that are being written

[[noreturn]] void Fail(const char* p_what, const std::string& p_path) {
    throw DataError(Text(p_path, " cannot be ", p_what, ": ", std::strerror(errno)));
}

// A file that is synced to the disk before it counts as written. New files are readable by the player only, since some hold secrets.
class OpenFile {
public:
    OpenFile(const std::string& p_path, int p_flags) : path(p_path), handle(open(p_path.c_str(), p_flags | O_CLOEXEC, 0600)) {
        if (handle < 0) Fail("opened", path);
    }
    ~OpenFile() {
        if (handle >= 0) close(handle);
    }
    void Write(std::string_view p_content) {
        while (!p_content.empty()) {
            const ssize_t written = write(handle, p_content.data(), p_content.size());
            if (written < 0 && errno == EINTR) continue;
            if (written < 0) Fail("written", path);
            p_content.remove_prefix(static_cast<std::size_t>(written));
        }
    }
    void Keep() {
        if (fsync(handle) != 0) Fail("written", path);
    }
    void KeepFolder() {  // the shared folders of some virtual machines cannot be synced
        if (fsync(handle) != 0 && errno != EINVAL) Fail("written", path);
    }

private:
    const std::string path;
    const int handle;
};

std::string FolderOf(const std::string& p_path) {
    const std::string folder = std::filesystem::path(p_path).parent_path();
    return folder.empty() ? "." : folder;
}

constexpr const char* BELOW_HOME = "/.local/share/oru";

// Returns the home folder of a process without HOME, such as a system service. These used to keep their data in the game's own folder, and go on
// there if they have any.
std::string FindHome() {
    const std::string former = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
    const passwd* user = getpwuid(getuid());
    return Files::Exists(former + BELOW_HOME) || !user ? former : user->pw_dir;
}

}  // namespace

std::string Files::UserDataFolder() {
    const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
    return data && *data ? Text(data, "/oru") : Text(home ? home : FindHome(), BELOW_HOME);
}

bool Files::Exists(const std::string& p_path) {
    std::error_code error;
    return std::filesystem::exists(p_path, error);
}

std::string Files::Read(const std::string& p_path) {
    const std::ifstream file(p_path, std::ios::binary);
    if (!file || std::filesystem::is_directory(p_path)) throw DataError("there is no file " + p_path);
    std::ostringstream text;
    text << file.rdbuf();
    return text.str();
}

void Files::Write(const std::string& p_path, std::string_view p_content) {
    MakeFolder(FolderOf(p_path));
    const std::string unfinished = p_path + UNFINISHED;
    try {
        OpenFile file(unfinished, O_WRONLY | O_CREAT | O_TRUNC);
        file.Write(p_content);
        file.Keep();
        if (std::rename(unfinished.c_str(), p_path.c_str()) != 0) Fail("written", p_path);
    } catch (const DataError&) {
        std::remove(unfinished.c_str());  // what it takes of a full disk, smaller files may still need
        throw;
    }
    OpenFile(FolderOf(p_path), O_RDONLY | O_DIRECTORY).KeepFolder();  // syncs the folder, so that the new name is on the disk, too
}

void Files::Append(const std::string& p_path, std::string_view p_content) {
    MakeFolder(FolderOf(p_path));
    OpenFile(p_path, O_WRONLY | O_CREAT | O_APPEND).Write(p_content);
}

void Files::MakeFolder(const std::string& p_path) {
    std::error_code error;
    std::filesystem::create_directories(p_path, error);
    if (error) throw DataError(Text(p_path, " cannot be made: ", error.message()));
}

void Files::Delete(const std::string& p_path) {
    std::error_code error;
    std::filesystem::remove_all(p_path, error);
    if (error) throw DataError(Text(p_path, " cannot be deleted: ", error.message()));
}

std::vector<std::string> Files::List(const std::string& p_folder, const std::string& p_pattern) {
    std::vector<std::string> found;
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(p_folder, error))
        if (entry.is_regular_file(error) && entry.path().extension() != UNFINISHED &&
            fnmatch(p_pattern.c_str(), entry.path().filename().c_str(), 0) == 0)
            found.push_back(entry.path());
    std::ranges::sort(found);
    return found;
}

std::string Files::SafeName(std::string_view p_name) {
    static constexpr char DIGITS[] = "0123456789ABCDEF";
    std::string safe;
    for (const char character : p_name) {
        const auto code = static_cast<unsigned char>(character);
        const bool isPlain = (character >= 'a' && character <= 'z') || (character >= 'A' && character <= 'Z') ||
                             (character >= '0' && character <= '9') || character == '-' || character == '_';
        if (isPlain) safe += character;
        else safe.append({'%', DIGITS[code >> 4], DIGITS[code & 15]});
    }
    return safe.empty() ? "%" : safe;
}

}  // namespace engine
