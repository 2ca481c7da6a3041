#include "server/GameServer.h"

#include <system_error>

#include "engine/data/Files.h"
#include "engine/object/Guard.h"
#include "server/Host.h"

namespace server {

struct GameServer::State {
    explicit State(const ServerOptions& p_options) : host(loop, p_options) {}
    ~State() {
        loop.Post([this] { host.SayGoodbye(); });
        runner.WaitUntil([this] { return host.isEmpty(); }, std::chrono::milliseconds(100));
    }

    Loop loop;
    Host host;
    LoopRunner runner{loop};
};

static std::string PortFileIn(const std::string& p_folder) { return p_folder + "/port"; }

GameServer::GameServer(const ServerOptions& p_options) {
    int attempts = p_options.port ? 1 : 5;  // a free TCP port may be taken for UDP, which is only noticed when it is opened
    while (!state) {
        try {
            state = std::make_unique<State>(p_options);
        } catch (const std::system_error&) {
            if (--attempts == 0) throw;
        }
    }
    Guard("port", [&] { Files::Write(PortFileIn(p_options.folder), ToText(port())); });  // a full disk must not prevent the start
}

GameServer::~GameServer() = default;

int GameServer::PortOfRunning(const std::string& p_folder) {
    return FolderLock::IsHeld(p_folder) ? FromText<int>(Files::Read(PortFileIn(p_folder))) : 0;
}

int GameServer::port() const { return state->host.port(); }

void GameServer::EditStorage(const std::function<void(Storage&)>& p_edit) {
    state->runner.Call([&] { state->host.EditStorage(p_edit); });
}

}  // namespace server
