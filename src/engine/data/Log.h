#pragma once

#include <string>

namespace engine {

enum class LogLevel { INFO, WARNING, ERROR };

inline LogLevel consoleLogLevel = LogLevel::ERROR;  // lines below it are dropped

// Writes a line to the terminal. The game keeps a log of its own besides.
void WriteLog(LogLevel p_level, const std::string& p_text);

int countLoggedErrors();                                  // since the program started
extern void (*errorObserver)(const std::string& p_text);  // called with each error, if set

}  // namespace engine
