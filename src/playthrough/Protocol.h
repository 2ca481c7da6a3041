#pragma once

namespace playthrough {

// The requests of the director to a player's process, under the key "request". Every reply contains "errors", the ones logged since the last reply,
// and "steps": for the "id" of each running step its "state", and in "text" its result, its failure or what it is waiting for. A player's process
// that waits for the server in the middle of a request sends "needsServer" instead, and goes on when the director has answered.
enum class Request {
    BOOT,     // the "port" of the server, the "time" of day, and "seed", "width", "height", "dataFolder", "outFolder"
    START,    // starts a step: "id", "line"
    CANCEL,   // cancels a step: "id"
    TICK,     // runs one tick, after skipping "skip" seconds
    EXPLAIN,  // saves a picture to "file", and replies with "text": what can be seen and touched
    QUIT,
};

enum class StepState { BUSY, WAITING, DONE, FAILED };  // only the time in WAITING counts towards a step's time limit

constexpr int PLAYER_SOCKET = 3;  // the file descriptor of the channel in a player's process

}  // namespace playthrough
