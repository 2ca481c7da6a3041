#include "server/GameServer.h"

#include <system_error>
#include <thread>

#include "server/Host.h"

namespace server {

struct GameServer::State {
    explicit State(const ServerOptions& p_options) : host(loop, p_options), thread([this] { loop.Run(); }) {}
    ~State() {
        loop.Post([this] {
            host.SayGoodbye();
            End(20);
        });
        thread.join();
    }

    // As soon as everybody has gone, or a little later.
    void End(int p_patience) {
        if (host.isEmpty() || p_patience == 0) loop.Stop();
        else loop.After(std::chrono::milliseconds(5), [this, p_patience] { End(p_patience - 1); });
    }

    Loop loop;
    Host host;
    std::thread thread;
};

GameServer::GameServer(const ServerOptions& p_options) {
    int attempts = p_options.port ? 1 : 5;  // any free port has to be free for datagrams too, which shows only when it is taken
    while (!state) {
        try {
            state = std::make_unique<State>(p_options);
        } catch (const std::system_error&) {
            if (--attempts == 0) throw;
        }
    }
}

GameServer::~GameServer() = default;
int GameServer::port() const { return state->host.port(); }

}  // namespace server
