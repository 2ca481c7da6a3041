#pragma once

#include <map>
#include <string>
#include <vector>

#include "playthrough/Channel.h"
#include "playthrough/Protocol.h"
#include "playthrough/Task.h"

namespace playthrough {

// The main loop of a player's process: the real game, whose frames run when the director says so, and the steps that play it.
class ScriptedClient {
public:
    void Run();  // until the game quits or the director has gone

    static void SavePicture(const std::string& p_file);  // of the screen as it is now; a relative path leads to the playthrough's folder

private:
    Table Answer(const Table& p_request);
    static void Boot(const Table& p_request);
    static void RunTick(std::int64_t p_skippedSeconds);
    static void Quit();
    Table Resume(int p_step);

    static inline std::string outFolder;
    static inline Value::List errors;  // since the last reply

    Channel channel{PLAYER_SOCKET};
    std::map<int, Task> steps;
};

}  // namespace playthrough
