#include "engine/device/CrashRecords.h"

#include <execinfo.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <array>
#include <charconv>
#include <csignal>
#include <cstring>
#include <ctime>
#include <filesystem>

#include "engine/data/Files.h"
#include "engine/data/Text.h"

namespace engine {

static std::string FolderOf(const std::string& p_server) {
    return Text(Files::dataFolder, "/Crashes", p_server.empty() ? "" : Files::SafeName("@" + p_server));
}

// ---- In the crash handler. Memory may be damaged: it allocates none, and calls only async-signal-safe functions.

static std::array<char, 4096> folder;  // a null-terminated path
static std::array<char, 1 << 16> spareStack;

static void Write(int p_file, const char* p_text) {
    if (write(p_file, p_text, std::strlen(p_text)) < 0) return;
}

static int OpenRecord() {
    mkdir(folder.data(), 0700);
    const std::size_t length = std::strlen(folder.data());
    folder[length] = '/';
    char* end = std::to_chars(&folder[length + 1], folder.end() - 8, std::time(nullptr)).ptr;
    std::strcpy(end, ".txt");
    return open(folder.data(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
}

static void WriteRecord(int p_signal) {
    std::array<void*, 64> calls;
    const int file = OpenRecord();
    if (file >= 0) {
        Write(file, p_signal == SIGSEGV || p_signal == SIGBUS ? "Memory that is not there was used.\n"
                    : p_signal == SIGABRT                     ? "The program gave up.\n"
                                                              : "An instruction could not be carried out.\n");
        backtrace_symbols_fd(calls.data(), backtrace(calls.data(), static_cast<int>(calls.size())), file);
        close(file);
    }
    raise(p_signal);  // the default action now ends the program
}

// ---- Before and after

void CrashRecords::Watch(const std::string& p_server) {
    const std::string path = std::filesystem::absolute(FolderOf(p_server));
    if (path.size() + 40 > folder.size()) return;
    std::strcpy(folder.data(), path.c_str());
    Files::MakeFolder(Files::dataFolder);
    void* call = nullptr;
    backtrace(&call, 1);  // the first call loads a library, which a crash handler must not do

    const stack_t spare = {spareStack.data(), 0, spareStack.size()};
    sigaltstack(&spare, nullptr);  // a crash may be a stack overflow, so the handler needs a stack of its own
    struct sigaction action = {};
    action.sa_handler = &WriteRecord;
    action.sa_flags = static_cast<int>(SA_RESETHAND) | SA_ONSTACK | SA_NODEFER;
    for (const int signal : {SIGSEGV, SIGBUS, SIGABRT, SIGFPE, SIGILL}) sigaction(signal, &action, nullptr);
}

// "/home/ann/oru/build/play(main+0x12) [0x1234]" becomes "play(main+0x12) [0x1234]".
static std::string WithoutPaths(const std::string& p_text) {
    std::vector<std::string_view> lines = Split(p_text, "\n");
    for (std::string_view& line : lines) line.remove_prefix(line.find_last_of('/', line.find('(')) + 1);
    return Join(lines, "\n");
}

std::vector<CrashRecord> CrashRecords::All(const std::string& p_server) {
    std::vector<CrashRecord> records;
    for (const std::string& path : Files::List(FolderOf(p_server), "[0-9]*.txt"))
        records.push_back({FromText<std::int64_t>(std::filesystem::path(path).stem().string()) * 1000, WithoutPaths(Files::Read(path))});
    return records;
}

void CrashRecords::DeleteAll(const std::string& p_server) { Files::Delete(FolderOf(p_server)); }

}  // namespace engine
