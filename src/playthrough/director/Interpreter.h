#pragma once

#include <string>

#include "playthrough/Task.h"
#include "playthrough/director/Simulation.h"
#include "playthrough/language/Script.h"

namespace playthrough {

// Runs the statements of a script. It runs loops, conditions, shared steps and steps about the server or a whole game itself. Every other step is
// sent to the process of a player.
class Interpreter {
public:
    Interpreter(const Script& p_script, Simulation& p_simulation) : script(p_script), simulation(p_simulation) {}

    Task Run();  // has to be resumed between the ticks

    // The statement that has failed, or else the latest one.
    const std::string& where() const { return lastTrace; }
    const std::string& lastPlayer() const { return lastActor; }

private:
    // The state that a statement inherits from earlier and surrounding ones.
    struct Context {
        std::string player;
        float patience = 10;  // seconds of game time that a step may wait
        Variables parameters;
        std::string trace;                 // the statement, and the calls of shared steps that contain it
        const bool* isLoopOver = nullptr;  // whether the condition of the innermost "repeat until" is met
    };
    // A statement that is running.
    struct Call {
        const Statement& statement;
        Context& outer;  // changes to it also apply to the following statements
        Context context;
        Phrase::Arguments arguments;

        std::string text(std::size_t p_index) const { return Unquote(JoinWords(arguments.at(p_index))); }
    };
    struct Command {
        Phrase phrase;
        Task (Interpreter::*run)(Call&);
        bool hasBody = false;
    };
    static const std::vector<Command> COMMANDS;

    void Validate(const Block& p_block) const;
    Task RunBlock(const Block& p_block, Context& p_context);
    Task RunStatement(const Statement& p_statement, Context& p_outer);
    Task RunBody(const Block& p_body, const Call& p_call);
    Task RunSharedStep(const Definition& p_definition, Call& p_call);
    Task RunOnPlayer(Words p_words, const Context& p_context, std::string* p_result = nullptr);
    void Blame(const Context& p_context);

    // ---- Control flow
    Task RepeatTimes(Call& p_call);
    Task RepeatUntil(Call& p_call);
    Task RepeatWhileUnmet(Call& p_call, const bool& p_isMet);
    Task InAnyOrder(Call& p_call);
    Task If(Call& p_call);
    Task Together(Call& p_call);
    Task Remember(Call& p_call);
    Task Print(Call& p_call);
    Task SetPatience(Call& p_call);
    Task AllowError(Call& p_call);

    // ---- Players, the server and time
    Task AddReadyPlayer(Call& p_call);
    Task AddNewPlayer(Call& p_call);
    Task Restart(Call& p_call);
    Task Quit(Call& p_call);
    Task Kill(Call& p_call);
    Task StartGame(Call& p_call, std::vector<Words> p_steps);
    Task StopServer(Call& p_call);
    Task StartServer(Call& p_call);
    Task GiveServerFile(Call& p_call);
    Task Wait(Call& p_call);
    Task Skip(Call& p_call);

    const Script& script;
    Simulation& simulation;
    Variables remembered;
    std::string lastTrace, lastActor;
};

}  // namespace playthrough
