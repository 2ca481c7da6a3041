/*
 * Plays a script by walking its statements as coroutines, which have to be resumed between the
 * ticks. Run first validates the script and its shared steps. RunStatement then fills in the
 * variables of a line and looks for a shared step, then for a command, and sends whatever is left
 * to a player's process through RunOnPlayer. State flows through Context: a statement works on its
 * own copy, and only what it writes to the outer one reaches the lines after it. Remembered values
 * and the latest trace belong to the interpreter itself, so all blocks share them.
 */
#include "playthrough/director/Interpreter.h"

#include <list>

#include "engine/data/Log.h"
#include "engine/maths/Random.h"
#include "playthrough/client/Vocabulary.h"
#include "playthrough/director/ReadyPlayer.h"

namespace playthrough {

// Where a short and a long phrase share a handler, the handler tells them apart by the number of
// arguments.
const std::vector<Interpreter::Command> Interpreter::COMMANDS = {
    {"repeat $count times", &Interpreter::RepeatTimes, true},
    {"repeat until $check...", &Interpreter::RepeatUntil, true},
    {"in any order", &Interpreter::InAnyOrder, true},
    {"if $check...", &Interpreter::If, true},
    {"together", &Interpreter::Together, true},
    {"remember $name as $value...", &Interpreter::Remember},
    {"print $value...", &Interpreter::Print},
    {"patience $seconds seconds", &Interpreter::SetPatience},
    {"allow error $text", &Interpreter::AllowError},
    {"player $name", &Interpreter::AddReadyPlayer},
    {"player $name $description...", &Interpreter::AddReadyPlayer},
    {"new player $name", &Interpreter::AddNewPlayer},
    {"new player $name in scene $scene", &Interpreter::AddNewPlayer},
    {"restart $name", &Interpreter::Restart},
    {"restart $name $description...", &Interpreter::Restart},
    {"quit $name", &Interpreter::Quit},
    {"kill $name", &Interpreter::Kill},
    {"stop server", &Interpreter::StopServer},
    {"start server", &Interpreter::StartServer},
    {"give server $file", &Interpreter::GiveServerFile},
    {"wait $seconds seconds", &Interpreter::Wait},
    {"skip $count $unit", &Interpreter::Skip},
};

namespace {

// Thrown out of a waiting step, to leave a loop whose condition has been met.
struct LoopIsOver {};

// A step in a player's process. It is cancelled when this object is destroyed.
class RemoteStep {
public:
    RemoteStep(const std::shared_ptr<PlayerProcess>& p_player, const Words& p_words)
        : player(p_player), id(p_player->StartStep(p_words)), mayEndGame(p_words[0] == "tap" || p_words[0] == "press") {}
    RemoteStep(const RemoteStep&) = delete;
    // The player is held weakly, because another statement may end the game while this step runs.
    // Then there is nothing left to cancel.
    ~RemoteStep() {
        if (const auto running = player.lock()) running->EndStep(id);
    }

    // Returns the state of the step. If the game has ended, a tap on "Quit" is complete, while any other step has failed.
    const PlayerProcess::Progress& progress() {
        // The latest progress is copied while the process exists, so that the step can still be
        // judged afterwards. The verdict is stored as DONE or FAILED, so later calls return it
        // unchanged.
        if (const auto running = player.lock()) last = running->ProgressOf(id);
        else if (last.state == StepState::WAITING) last = {StepState::FAILED, "The game has ended, and " + last.text};
        else if (last.state == StepState::BUSY) last = {mayEndGame ? StepState::DONE : StepState::FAILED, "The game has ended."};
        return last;
    }

private:
    const std::weak_ptr<PlayerProcess> player;
    const int id;
    const bool mayEndGame;
    PlayerProcess::Progress last;
};

// The words are joined and split again, so the prefix may hold several words itself: "evaluate
// whether" before "swimming" gives three.
Words Prefixed(const char* p_prefix, const Words& p_words) { return SplitWords(Text(p_prefix, " ", JoinWords(p_words))); }

}  // namespace

// ---- Statements

Task Interpreter::Run() {
    Validate(script.statements);
    for (const Definition& definition : script.definitions) Validate(definition.body);
    Context context;
    co_await RunBlock(script.statements, context);
}

// Checks that all steps exist, before anything is played.
void Interpreter::Validate(const Block& p_block) const {
    for (const Statement& statement : p_block) {
        const Words& words = statement.words;
        const auto command = FindMatch(COMMANDS, words);
        // A line that begins with a variable can only be judged once it is filled in, so it passes
        // here. So does a line without words, which may just name a player.
        const bool isKnown =
            words.empty() || words[0].starts_with('$') || command || FindMatch(script.definitions, words) || Vocabulary::HasStep(words);
        if (!isKnown) throw std::invalid_argument(statement.Describe() + "\nThere is no such step; docs/playthroughs.md lists them.");
        const bool needsBody = command && command.entry->hasBody;
        // One comparison catches both mistakes: a body that is needed but empty, and one that is
        // present but not allowed. Lines without words may have a body or not.
        if (!words.empty() && needsBody == statement.body.empty())
            throw std::invalid_argument(statement.Describe() + (needsBody ? "\nIndented lines must follow." : "\nNo indented lines can follow."));
        Validate(statement.body);
        Validate(statement.elseBody);
    }
}

Task Interpreter::RunBlock(const Block& p_block, Context& p_context) {
    for (const Statement& statement : p_block) co_await RunStatement(statement, p_context);
}

Task Interpreter::RunStatement(const Statement& p_statement, Context& p_outer) {
    Call call{p_statement, p_outer, p_outer};
    Context& context = call.context;
    context.trace = p_statement.Describe() + p_outer.trace;
    context.patience = p_statement.patience.value_or(context.patience);
    // Blamed before the substitution, so that a failure in it is reported for this line, and again
    // below, once the player is known.
    Blame(context);

    Variables variables = context.parameters;
    // Inserting keeps existing keys, so a parameter of a shared step hides a remembered value of
    // the same name.
    variables.insert(remembered.begin(), remembered.end());
    if (!p_statement.player.empty()) context.player = Unquote(Substitute({p_statement.player}, variables).at(0));
    const Words words = Substitute(p_statement.words, variables);
    Blame(context);

    // If both match, the shared step wins over the command.
    const auto shared = FindMatch(script.definitions, words);
    const auto command = FindMatch(COMMANDS, words);
    call.arguments = shared ? shared.arguments : command.arguments;
    // A line that only names a player switches the player for the lines after it. If it has a
    // body, the player applies to that body alone.
    if (words.empty() && p_statement.body.empty()) p_outer.player = context.player;
    else if (words.empty()) co_await RunBody(p_statement.body, call);
    else if (shared) co_await RunSharedStep(*shared.entry, call);
    else if (command) co_await (this->*command.entry->run)(call);
    else co_await RunOnPlayer(words, context);
}

// Runs the indented lines below a statement. They have the time limit of the surrounding lines, since "within" applies to the statement as a whole.
Task Interpreter::RunBody(const Block& p_body, const Call& p_call) {
    Context context = p_call.context;
    // RunStatement puts each line's description in front of the trace it inherits. Starting from
    // the outer trace keeps the surrounding loop or condition out of it.
    context.trace = p_call.outer.trace;
    context.patience = p_call.outer.patience;
    co_await RunBlock(p_body, context);
}

// Runs a shared step. If it introduces a player, that player also becomes the current one for its caller.
Task Interpreter::RunSharedStep(const Definition& p_definition, Call& p_call) {
    Context& context = p_call.context;
    // The parameters are replaced, not extended, so the body does not see those of its caller. The
    // trace grows with each call: a line X in a step called by line Y is reported as X, then
    // "from" Y.
    context.parameters = p_definition.phrase.Bind(p_call.arguments);
    context.trace = "\n  from " + context.trace;
    co_await RunBlock(p_definition.body, context);
    if (p_call.statement.player.empty()) p_call.outer.player = context.player;
}

// The words are taken by value because the coroutine outlives the call. The context is only
// referenced, so it must live until the task is over. Leaving by an exception destroys the
// RemoteStep, which cancels the step.
Task Interpreter::RunOnPlayer(Words p_words, const Context& p_context, std::string* p_result) {
    RemoteStep step(simulation.FindPlayer(p_context.player), p_words);
    for (int waited = 0; step.progress().state != StepState::DONE;) {
        const PlayerProcess::Progress progress = step.progress();
        const bool isWaiting = progress.state == StepState::WAITING;
        // Checked before the time limit, so a step that is still waiting when its loop ends does
        // not count as a failure. A busy step is not interrupted.
        if (isWaiting && p_context.isLoopOver && *p_context.isLoopOver) throw LoopIsOver();
        // Only ticks spent waiting count towards the limit, and busy ticks in between do not reset
        // the count.
        if (progress.state == StepState::FAILED || (isWaiting && ++waited > TicksOf(p_context.patience))) {
            // Under "together", other statements may have been blamed since this one started.
            Blame(p_context);
            throw std::runtime_error(isWaiting ? Text("After ", p_context.patience, " s: ", progress.text) : progress.text);
        }
        co_await NextTick();
    }
    if (p_result) *p_result = step.progress().text;
}

void Interpreter::Blame(const Context& p_context) {
    lastTrace = p_context.trace;
    lastActor = p_context.player;
}

// ---- Control flow

Task Interpreter::RepeatTimes(Call& p_call) {
    // A count of zero or less skips the body.
    for (int left = FromText<int>(p_call.text(0)); left > 0; --left) co_await RunBody(p_call.statement.body, p_call);
}

// Repeats the lines until a condition is met. It is checked in every tick, so that short events are not missed.
Task Interpreter::RepeatUntil(Call& p_call) {
    bool isMet = false;
    // This copy is taken before isLoopOver is set, so the watch still observes the flag of a
    // surrounding loop. If that outer loop ends, the waiting watch throws LoopIsOver and this loop
    // ends too. The statement's patience limits the watch, and with it the whole loop.
    const Context watching = p_call.context;
    Task watch = RunOnPlayer(Prefixed("expect", p_call.arguments[0]), watching);
    p_call.context.isLoopOver = &isMet;
    Task loop = RepeatWhileUnmet(p_call, isMet);
    try {
        for (;;) {
            // The watch runs before the body in each tick. Once the condition is met, the finished
            // task is not resumed again, and the body leaves at its next waiting step or at the
            // end of its pass.
            isMet = isMet || watch.Resume();
            if (loop.Resume()) break;
            co_await NextTick();
        }
    } catch (const LoopIsOver&) {
        co_return;
    }
}

Task Interpreter::RepeatWhileUnmet(Call& p_call, const bool& p_isMet) {
    while (!p_isMet) {
        co_await RunBody(p_call.statement.body, p_call);
        // Without this, a body that takes no time would repeat forever within one tick, and the
        // watch could never set the flag.
        co_await NextTick();
    }
}

Task Interpreter::InAnyOrder(Call& p_call) {
    std::vector<const Statement*> statements;
    for (const Statement& statement : p_call.statement.body) statements.push_back(&statement);
    Random::Shuffle(statements);
    // One context serves all lines, so a change of player or patience carries over to whichever
    // line comes next in the shuffled order.
    Context context = p_call.context;
    context.trace = p_call.outer.trace;
    for (const Statement* statement : statements) co_await RunStatement(*statement, context);
}

Task Interpreter::If(Call& p_call) {
    std::string isMet;
    co_await RunOnPlayer(Prefixed("evaluate whether", p_call.arguments[0]), p_call.context, &isMet);
    // Any answer but "true" selects the else lines; if there are none, nothing runs.
    co_await RunBody(isMet == "true" ? p_call.statement.body : p_call.statement.elseBody, p_call);
}

Task Interpreter::Together(Call& p_call) {
    // The tasks keep references to their contexts, which a list leaves in place as it grows. Each
    // line has its own context, so a change of player in one does not affect the others.
    std::list<Context> contexts;
    std::list<Task> running;
    for (const Statement& statement : p_call.statement.body) {
        Context& context = contexts.emplace_back(p_call.context);
        context.trace = p_call.outer.trace;
        running.push_back(RunStatement(statement, context));
    }
    for (;;) {
        // Resume returns true for a finished task, so each tick advances the remaining lines once
        // and drops those that are done.
        running.remove_if([](Task& p_task) { return p_task.Resume(); });
        if (running.empty()) break;
        co_await NextTick();
    }
}

Task Interpreter::Remember(Call& p_call) {
    std::string value;
    co_await RunOnPlayer(Prefixed("evaluate", p_call.arguments[1]), p_call.context, &value);
    // The value stays in the syntax of scripts and is stored as a single word, so a text with
    // spaces is still one argument when it is substituted. Remembering a name again replaces its
    // value.
    remembered[p_call.text(0)] = Words(1, value);
}

Task Interpreter::Print(Call& p_call) {
    std::string value;
    co_await RunOnPlayer(Prefixed("evaluate", p_call.arguments[0]), p_call.context, &value);
    WriteLog(LogLevel::INFO, Text(p_call.statement.Describe(), ": ", Unquote(value)));
}

Task Interpreter::SetPatience(Call& p_call) {
    // Written to the outer context, so it lasts for the following lines of the same block, but not
    // beyond the body or shared step that contains it.
    p_call.outer.patience = FromText<float>(p_call.text(0));
    return {};
}

Task Interpreter::AllowError(Call& p_call) {
    simulation.AllowError(p_call.text(0));
    return {};
}

// ---- Players, the server and time

static Words OptionalArgument(const Phrase::Arguments& p_arguments, std::size_t p_index) {
    return p_index < p_arguments.size() ? p_arguments[p_index] : Words();
}

Task Interpreter::AddReadyPlayer(Call& p_call) {
    const ReadyPlayer player(p_call.text(0), OptionalArgument(p_call.arguments, 1));
    // The account must exist before the game starts, because the first step to arrive is to
    // connect with it.
    simulation.server().EditStorage([&](server::Storage& p_storage) { player.CreateAccount(p_storage); });
    return StartGame(p_call, player.StepsToArrive());
}

Task Interpreter::AddNewPlayer(Call& p_call) {
    const Words scene = OptionalArgument(p_call.arguments, 1);
    return StartGame(p_call, {Prefixed("load scene", scene.empty() ? Words{"ScreenInit"} : scene)});
}

// No account is created here. From a description, only the realm, the place and the guide have an
// effect, since they shape the steps to arrive. Without one, the game starts like that of a new
// player.
Task Interpreter::Restart(Call& p_call) {
    const std::string name = p_call.text(0);
    if (simulation.IsRunning(name)) simulation.QuitPlayer(name);
    if (p_call.arguments.size() == 1) return AddNewPlayer(p_call);
    return StartGame(p_call, ReadyPlayer(name, p_call.arguments[1]).StepsToArrive());
}

Task Interpreter::StartGame(Call& p_call, std::vector<Words> p_steps) {
    // The player becomes current both for the steps below and for the lines after this statement.
    p_call.outer.player = p_call.context.player = p_call.text(0);
    Blame(p_call.context);
    simulation.StartPlayer(p_call.context.player);
    for (const Words& step : p_steps) co_await RunOnPlayer(step, p_call.context);
}

Task Interpreter::Quit(Call& p_call) {
    simulation.QuitPlayer(p_call.text(0));
    return {};
}

Task Interpreter::Kill(Call& p_call) {
    simulation.KillPlayer(p_call.text(0));
    return {};
}

Task Interpreter::StopServer(Call&) {
    simulation.StopServer();
    return {};
}

Task Interpreter::StartServer(Call&) {
    simulation.StartServer();
    return {};
}

Task Interpreter::GiveServerFile(Call& p_call) {
    simulation.GiveServerFile(p_call.text(0));
    return {};
}

Task Interpreter::Wait(Call& p_call) { return WaitTicks(TicksOf(FromText<float>(p_call.text(0)))); }

Task Interpreter::Skip(Call& p_call) {
    struct Unit {
        Phrase phrase;
        int seconds;
    };
    static const Unit UNITS[] = {{"seconds", 1}, {"minutes", 60}, {"hours", 3600}, {"days", 24 * 3600}};
    // Validate accepts any word as the unit, so a wrong one is reported only when the line runs.
    // "skip 2 hours" gives 2 * 3600 = 7200 seconds.
    const auto unit = FindMatch(UNITS, p_call.arguments[1]);
    if (!unit) throw std::invalid_argument("Time is skipped in seconds, minutes, hours or days.");
    simulation.Skip(std::chrono::seconds(FromText<int>(p_call.text(0)) * unit.entry->seconds));
    return WaitTicks(1);
}

}  // namespace playthrough
