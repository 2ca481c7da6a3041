/*
 * Prints lines to the terminal by level, and counts errors and hands them to an observer.
 */
#include "engine/data/Log.h"

#include <atomic>
#include <cstdio>

#include "engine/data/EnumTable.h"

namespace engine {

static std::atomic<int> errors = 0;
void (*errorObserver)(const std::string&) = nullptr;

void WriteLog(LogLevel p_level, const std::string& p_text) {
    static constexpr EnumTable<LogLevel, const char*> PREFIXES({"", "warning: ", "error: "});
    // No level is above ERROR, so errors get past this and are counted.
    if (p_level < consoleLogLevel) return;
    std::fprintf(p_level == LogLevel::INFO ? stdout : stderr, "%s%s\n", PREFIXES[p_level], p_text.c_str());
    // Output to a pipe would otherwise wait in a buffer.
    if (p_level == LogLevel::INFO) std::fflush(stdout);
    if (p_level != LogLevel::ERROR) return;
    ++errors;
    if (errorObserver) errorObserver(p_text);
}

int countLoggedErrors() { return errors; }

}  // namespace engine
