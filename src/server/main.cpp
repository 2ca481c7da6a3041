#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <filesystem>
#include <vector>

#include "engine/data/Files.h"
#include "engine/data/Log.h"
#include "engine/data/Text.h"
#include "server/GameServer.h"

using namespace engine;

static constexpr const char* HELP = R"(Runs a game server for other machines, until it is stopped with Ctrl+C.

  --data DIR              keeps accounts, players and realms in that folder; without it in "server-data", if that is
                          here, or else where your own game keeps them, so that you go on with your player
  --port N                9933 without it, for TCP and UDP
  --sign-ups N            new accounts per hour from one address; 60 without it, 0 for no limit
  --moderator NAME        gives that player the rights of a moderator, for good
  --administrator NAME    the same with those of an administrator
  --player NAME           takes such rights away
  --password NAME         asks you for a new password for that player, who can then log in with no other
  --delete NAME           deletes that player's account with everything in it, once
  --help                  shows this
)";

// Reads the options of the command line. Returns false if the server must not start.
static bool Read(const std::vector<std::string>& p_words, server::ServerOptions& p_options) {
    for (std::size_t i = 0; i < p_words.size(); i += 2) {
        const std::string& name = p_words[i];
        if (name == "--help") {
            std::fputs(HELP, stdout);
            return false;
        }
        if (i + 1 == p_words.size()) throw std::invalid_argument(name + " is no option, or says too little; --help tells");
        const std::string& value = p_words[i + 1];
        if (name == "--data") p_options.folder = std::filesystem::absolute(value);
        else if (name == "--port") p_options.port = FromText<int>(value);
        else if (name == "--sign-ups") p_options.signUpsPerHour = FromText<int>(value);
        else if (name == "--moderator") p_options.moderators.push_back(value);
        else if (name == "--administrator") p_options.administrators.push_back(value);
        else if (name == "--player") p_options.players.push_back(value);
        else if (name == "--password") p_options.passwords[value] = getpass(Text("New password for ", value, ": ").c_str());
        else if (name == "--delete") p_options.deleted.push_back(value);
        else throw std::invalid_argument(name + " is no option; --help tells");
    }
    constexpr int LAST_PORT = 65535;
    if (p_options.port < 0 || p_options.port > LAST_PORT) throw std::invalid_argument(Text("there is no port ", p_options.port));
    return true;
}

// Raises the limit of open files, since each connection needs a file descriptor.
static void AllowManyConnections() {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

// Whether the caller has had the signal ignored, as nohup does for SIGHUP, which comes when the terminal is closed. A blocked signal would arrive all
// the same.
static bool IsIgnored(int p_signal) {
    struct sigaction now {};
    sigaction(p_signal, nullptr, &now);
    return now.sa_handler == SIG_IGN;
}

// Where the host's own game keeps its server.
static std::string GameFolder() { return Files::UserDataFolder() + "/server"; }

// Returns that folder, or the one that was the default before, if the host has that.
static std::string StandardFolder() {
    const std::string former = std::filesystem::absolute("server-data");
    return Files::Exists(former) ? former : GameFolder();
}

int main(int p_count, char** p_words) {
    engine::consoleLogLevel = engine::LogLevel::INFO;
    sigset_t ends;
    sigemptyset(&ends);
    for (const int end : {SIGINT, SIGTERM}) sigaddset(&ends, end);
    if (!IsIgnored(SIGHUP)) sigaddset(&ends, SIGHUP);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // blocked in all threads, so that only this thread receives them
    umask(077);                                  // the server's files are private, even in a folder that others can read
    try {
        server::ServerOptions options{.folder = StandardFolder(), .port = 9933, .isForOthers = true, .signUpsPerHour = 60};
        if (!Read({p_words + 1, p_words + p_count}, options)) return 0;
        std::filesystem::current_path(std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path());  // where the content is
        AllowManyConnections();
        const server::GameServer gameServer(options);
        WriteLog(LogLevel::INFO, Text("The server answers on port ", gameServer.port(), " and keeps its data in ", options.folder));
        if (options.folder != GameFolder())
            WriteLog(LogLevel::INFO, Text("Your own game uses another server. Join this one with ./play --server localhost:", gameServer.port()));
        int end = 0;
        sigwait(&ends, &end);
        return 0;
    } catch (const std::exception& error) {
        WriteLog(LogLevel::ERROR, error.what());
        return 1;
    }
}
