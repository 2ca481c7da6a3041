#pragma once

#include <map>
#include <string>
#include <vector>

#include "playthrough/Channel.h"
#include "playthrough/Protocol.h"
#include "playthrough/Task.h"

namespace playthrough {

// The main loop of a player's process. It runs the frames of the real game and the steps of the script, as the director requests.
class ScriptedClient {
public:
    void Run();  // until the game quits or the director has ended

    static void SavePicture(const std::string& p_file);  // of the current screen; relative paths start at the playthrough's folder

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
