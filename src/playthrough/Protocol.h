#pragma once

namespace playthrough {

// What the director asks of a player's process, under the key "request". Every reply holds "errors", those logged since the last one,
// and "steps": for the "id" of each running step its "state", and in "text" its result, its failure or what it is waiting for.
enum class Request {
    BOOT,     // "port" of the server, "time" of day, "seed", "width", "height", "dataFolder", "outFolder"
    START,    // a step: "id", "line"
    CANCEL,   // "id"
    TICK,     // one tick of time, after "skip" seconds have passed at once
    EXPLAIN,  // takes the picture "file", and replies with "text": what can be seen and touched
    QUIT,
};

enum class StepState { BUSY, WAITING, DONE, FAILED };  // only waiting uses up the script's patience

constexpr int PLAYER_SOCKET = 3;  // the file descriptor of the channel in a player's process

}  // namespace playthrough
