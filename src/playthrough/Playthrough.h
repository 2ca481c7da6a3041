#pragma once

#include <string>
#include <string_view>

// Plays the game from a script, without a display and as fast as the machine allows. docs/playthroughs.md describes the language.
namespace playthrough {

struct Options {
    std::string script;
    std::string outFolder;  // for pictures and the players' logs; empty: a folder below build/playthroughs
    int width = 1280, height = 720;
    int seed = 1;
};

// Runs the server in this process and every player in a separate one. A failure is logged as an error.
void Play(const Options& p_options);

// The option with which a player's process is started. The process runs RunPlayerProcess in place of the game's main loop.
constexpr std::string_view PLAYER_OPTION = "--scripted-player";
void RunPlayerProcess();

}  // namespace playthrough
