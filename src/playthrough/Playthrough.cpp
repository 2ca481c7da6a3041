/*
 * Runs a script by alternating two parts: the interpreter's task goes on until it waits, then the
 * simulation plays one tick, until the task is complete. An exception from either ends the run and
 * is logged with the script position and the state of the last player.
 */
#include "playthrough/Playthrough.h"

#include <chrono>
#include <filesystem>

#include "engine/data/Log.h"
#include "playthrough/client/ScriptedClient.h"
#include "playthrough/director/Interpreter.h"

namespace playthrough {

// For a script "scripts/water/swim.txt" this gives "build/playthroughs/water/swim" below the
// working directory.
static std::string DefaultOutFolder(const std::filesystem::path& p_script) {
    return std::filesystem::absolute("build/playthroughs") / p_script.parent_path().filename() / p_script.stem();
}

void Play(const Options& p_options) {
    consoleLogLevel = LogLevel::INFO;
    const auto start = std::chrono::steady_clock::now();
    // Shortens a path below the working directory, so that messages name the script relative to
    // it.
    const std::string file = p_options.script.starts_with(std::filesystem::current_path().string() + "/")
                                 ? std::filesystem::proximate(p_options.script).string()
                                 : p_options.script;
    const Script script = Script::Load(file);
    Options options = p_options;
    if (options.outFolder.empty()) options.outFolder = DefaultOutFolder(options.script);

    Simulation simulation(options);
    // Declared outside the try block, because the handler still asks both objects what went wrong.
    Interpreter interpreter(script, simulation);
    try {
        for (Task task = interpreter.Run(); !task.Resume();) simulation.Tick();
        simulation.Finish();
    } catch (const std::exception& error) {
        return WriteLog(LogLevel::ERROR,
                        Trim(Text(interpreter.where(), "\n", error.what(), "\n", simulation.ExplainFailure(interpreter.lastPlayer()))));
    }
    const std::chrono::duration<double> duration = std::chrono::steady_clock::now() - start;
    WriteLog(LogLevel::INFO, Text(file, " passed: ", FormatNumber(simulation.seconds(), "0"), " s of play in ", FormatNumber(duration.count(), "0.0"),
                                  " s. Pictures and logs: ", options.outFolder));
}

void RunPlayerProcess() { ScriptedClient().Run(); }

}  // namespace playthrough
