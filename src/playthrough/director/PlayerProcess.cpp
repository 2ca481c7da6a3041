/*
 * Runs a player's game as a child process and talks to it over a pair of connected sockets.
 * Starting and cancelling steps both go through Ask, which sends one request, serves the game
 * until the reply arrives, and copies the reported errors, step states and end of the game into
 * this object. ProgressOf therefore shows the state as of the last reply.
 */
#include "playthrough/director/PlayerProcess.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <system_error>

#include "engine/data/Files.h"
#include "engine/device/CrashRecords.h"
#include "engine/gameserver/Loop.h"
#include "playthrough/Playthrough.h"

namespace playthrough {

PlayerProcess::PlayerProcess(const std::string& p_name, const std::string& p_logFile, const Table& p_boot)
    : name(p_name), dataFolder(p_boot.Get<std::string>("dataFolder")) {
    Spawn(p_logFile);
    Ask(Request::BOOT, p_boot);
}

PlayerProcess::~PlayerProcess() {
    // A child that has already exited keeps its process id until waitpid collects it, so the
    // signal cannot hit another process.
    kill(process, SIGKILL);
    waitpid(process, nullptr, 0);
}

void PlayerProcess::Spawn(const std::string& p_logFile) {
    int sockets[2];
    // This socket type keeps the borders between messages and reports when the other end is
    // closed.
    if (socketpair(AF_UNIX, SOCK_SEQPACKET, 0, sockets) != 0) throw std::system_error(errno, std::generic_category(), "socketpair");
    channel = std::make_unique<Channel>(sockets[0]);
    // The parent's copy of this end must not stay open after the spawn, or the death of the child
    // would not end the connection.
    const Channel childEnd(sockets[1]);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    // The socket is moved to its fixed number first, since the next action closes everything above
    // that number.
    posix_spawn_file_actions_adddup2(&files, sockets[1], PLAYER_SOCKET);
    posix_spawn_file_actions_addclosefrom_np(&files, PLAYER_SOCKET + 1);  // or the child would keep the server's port open
    posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, p_logFile.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0644);
    posix_spawn_file_actions_adddup2(&files, STDOUT_FILENO, STDERR_FILENO);
    std::string program = "play", option(PLAYER_OPTION);
    char* arguments[] = {program.data(), option.data(), nullptr};
    // Starts the running executable again; the option tells it to act as a player. Errors are
    // returned, not put into errno.
    const int error = posix_spawn(&process, "/proc/self/exe", &files, nullptr, arguments, environ);
    posix_spawn_file_actions_destroy(&files);
    if (error) throw std::system_error(error, std::generic_category(), "the game cannot be started");
}

Table PlayerProcess::Ask(Request p_request, Table p_parameters) {
    p_parameters["request"] = p_request;
    channel->Send(p_parameters);
    std::optional<Table> reply = channel->Receive();
    // The game can pause its reply until the server has worked. An empty message lets it continue.
    for (; reply && reply->Get("needsServer", false); reply = channel->Receive()) {
        LoopRunner::RunSimulated();
        channel->Send({});
    }
    // Set before throwing, so that EndStep sends no request to a dead process.
    hasEnded = !reply || reply->Get("hasQuit", false);
    if (!reply) throw std::runtime_error(DescribeCrash());
    for (const std::string& error : reply->Get<std::vector<std::string>>("errors")) errors.push_back(error);
    for (const Table& step : reply->Get<std::vector<Table>>("steps"))
        steps[step.Get<int>("id")] = {step.Get<StepState>("state"), step.Get<std::string>("text")};
    return *reply;
}

std::string PlayerProcess::DescribeCrash() const {
    // The crash records are looked up in the game's own folder, not in the director's.
    Files::dataFolder = dataFolder;
    const std::vector<CrashRecord> records = CrashRecords::All();
    return Text("The game of ", name, " has crashed.", records.empty() ? "" : "\n" + records.back().text);
}

int PlayerProcess::StartStep(const Words& p_words) {
    const int id = ++lastStep;
    Ask(Request::START, {{"id", id}, {"line", JoinWords(p_words)}});
    return id;
}

void PlayerProcess::EndStep(int p_step) {
    // Relies on BUSY and WAITING being ordered before DONE. The entry is erased last, because the
    // reply to the cancellation may write it again.
    if (ProgressOf(p_step).state < StepState::DONE && !hasEnded) Ask(Request::CANCEL, {{"id", p_step}});
    steps.erase(p_step);
}

}  // namespace playthrough
