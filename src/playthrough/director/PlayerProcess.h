#pragma once

#include <sys/types.h>

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "playthrough/Channel.h"
#include "playthrough/Protocol.h"
#include "playthrough/language/Words.h"

namespace playthrough {

// The director's handle for the game of one player. The game's managers are process-wide, so each game runs in a child process, which only works
// while it answers a request. Destroying the handle kills the process.
class PlayerProcess {
public:
    struct Progress {
        StepState state = StepState::BUSY;
        std::string text;
    };

    PlayerProcess(const std::string& p_name, const std::string& p_logFile, const Table& p_boot);
    ~PlayerProcess();

    // Sends a request and returns the reply. The server keeps running meanwhile. Throws an error if the game has crashed.
    Table Ask(Request p_request, Table p_parameters = {});

    int StartStep(const Words& p_words);  // returns its id
    const Progress& ProgressOf(int p_step) const { return steps.at(p_step); }
    void EndStep(int p_step);  // cancels it if it is still running

    const std::string name;
    std::vector<std::string> errors;  // logged by the game
    bool hasEnded = false;            // it has quit or crashed

private:
    void Spawn(const std::string& p_logFile);
    std::string DescribeCrash() const;

    const std::string dataFolder;
    pid_t process = 0;
    std::unique_ptr<Channel> channel;
    std::map<int, Progress> steps;
    int lastStep = 0;
};

}  // namespace playthrough
