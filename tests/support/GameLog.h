#pragma once

#include <string>
#include <vector>

#include "engine/data/Text.h"
#include "game/core/DbLog.h"
#include "support/DataFolder.h"

// Collects the game's log lines during its lifetime.
class GameLog {
public:
    GameLog() { game::DbLog::LOG = true; }
    ~GameLog() { game::DbLog::LOG = false; }

    // Returns the lines without their times: "[SFSManager] Logout".
    static std::vector<std::string> Lines() {
        std::vector<std::string> lines;
        for (const std::string& file : engine::Files::List(engine::Files::dataFolder + "/Logs")) {
            const std::string text = engine::Files::Read(file);
            for (const std::string_view line : engine::Split(text, "\r\n"))
                if (const auto time = line.find(": ["); time != line.npos) lines.emplace_back(line.substr(time + 2));
        }
        return lines;
    }

private:
    DataFolder folder;
};
