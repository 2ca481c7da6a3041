#include "game/core/DbLog.h"

#include <utility>

#include "engine/data/Files.h"
#include "engine/data/Log.h"
#include "engine/data/Pattern.h"
#include "engine/data/Table.h"
#include "engine/object/Clock.h"
#include "engine/object/Guard.h"
#include "game/core/GameConfig.h"

namespace game {

static constexpr const char* LINE_END = "\r\n";

void DbLog::Initialise() {
    if (std::exchange(isInited, true)) return;
    WriteLog(LogLevel::INFO, "===== INITIALISE DbLog =====");
    if (LOG) ForceCreateLog();  // an earlier line may have created the file already
}

void DbLog::LoadConfig(const Table& p_config) {
    LOG = p_config.Get("log", LOG);
    if (LOG) consoleLogLevel = LogLevel::INFO;
}

static std::string WithoutColorTags(const std::string& p_line) {
    static const Pattern tags("</?color(=[^>]*)?>");
    return tags.Replace(p_line, "");
}

void DbLog::Log(const std::string& p_sender, const std::string& p_text, LogType p_type) {
    const auto level = static_cast<LogLevel>(p_type);  // both enums have the same levels
    if (!LOG && level < consoleLogLevel) return;
    const std::string line = Text(FormatTime("dd-MM-yyyy HH:mm:ss.fff"), ": [", p_sender, "] ", p_text);
    Save(line + LINE_END);
    WriteLog(level, WithoutColorTags(line));
}

void DbLog::LogNewLine(int p_count) {
    std::string lines;
    for (int i = 0; i < p_count; ++i) lines += LINE_END;
    Save(lines);
}

// Limits the size of the log, since a server can switch it on and must not fill the disk with it.
static bool IsTooMuch(std::size_t p_newBytes) {
    constexpr std::size_t MAX_BYTES = 100 << 20;  // for all files of one run of the game
    static std::size_t written = 0;
    written += p_newBytes;
    return written > MAX_BYTES;
}

void DbLog::Save(const std::string& p_lines) {
    if (!LOG) return;
    if (IsTooMuch(p_lines.size())) {
        LOG = false;
        consoleLogLevel = LogLevel::ERROR;
        return;
    }
    if (fileLog.empty() || Clock::realTime() - logInitTime > LOG_TIME) CreateLog();
    Append(p_lines);
}

void DbLog::Append(const std::string& p_lines) {
    try {
        Files::Append(fileLog, p_lines);
    } catch (const DataError& error) {
        WriteLog(LogLevel::ERROR, Text("Can't add log data to ", fileLog, ": ", error.what()));
    }
}

void DbLog::ForceCreateLog() {
    if (fileLog.empty()) CreateLog();
}

void DbLog::CreateLog(const std::string& p_name) {
    logInitTime = Clock::realTime();
    fileLog = Text(Files::dataFolder, "/Logs/", p_name.empty() ? "ORU-" + FormatTime("yyyy-MM-dd HH-mm-ss") : p_name, ".txt");
    WriteLog(LogLevel::INFO, "File Log: " + fileLog);
    if (!p_name.empty()) Guard("DbLog", [] { Files::Delete(fileLog); });  // that of an earlier run
    Append(Text("Version ", GameConfig::VERSION, LINE_END, "Release: ", GameConfig::RELEASE, LINE_END, "Debug: ", GameConfig::DEBUG, LINE_END,
                std::string(26, '-'), LINE_END));  // appended, since another game may have started the same file in this second
}

}  // namespace game
