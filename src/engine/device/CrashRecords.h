#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

struct CrashRecord {
    std::int64_t time;  // in milliseconds since 1970, for FormatTime
    std::string text;   // what happened, and the functions that were at work
};

// The crash dumps that earlier runs have left in the data folder.
class CrashRecords {
public:
    static void Watch();  // from now on a crash of this run is written down, too

    static std::vector<CrashRecord> All();  // the oldest first
    static void DeleteAll();
};

}  // namespace engine
