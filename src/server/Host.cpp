#include "server/Host.h"

#include <malloc.h>

#include <algorithm>
#include <future>

#include "engine/data/Log.h"
#include "engine/object/Guard.h"
#include "server/Minigames.h"
#include "server/Realms.h"
#include "server/Validation.h"

namespace server {

using namespace std::chrono_literals;

namespace {

constexpr int MAX_ANONYMOUS_CONNECTIONS = 500;  // includes guests
constexpr std::size_t MAX_TOTAL_BACKLOG = 256 << 20;

constexpr double RELAY_WEIGHT = 0.25;         // relayed messages can be dropped, so they count less as traffic to others
constexpr double BYTES_PER_REQUEST = 20'000;  // this much output to all receivers together counts as one more request

Packet PackResponse(std::string_view p_command, Table p_params) {
    Table response{{"cmd", p_command}};
    response["params"] = std::move(p_params);
    return MakePacket(ServerEventType::EXTENSION_RESPONSE, response);
}

}  // namespace

// ---- Connections

void Host::Accept(std::unique_ptr<Stream> p_stream) {
    LimitAnonymousConnections();
    const int id = ++lastConnection;
    connections.emplace(id, std::make_unique<Connection>(*this, id, std::move(p_stream)));
}

// Closes one anonymous connection when there are too many: the oldest one of the network address that has the most, and there of the account that is
// tried the most. So neither silent connections nor password guessers can push out a player who logs in from the same address.
void Host::LimitAnonymousConnections() {
    std::vector<Connection*> anonymous;
    for (const auto& [id, connection] : connections)
        if (connection->isAnonymous()) anonymous.push_back(connection.get());
    if (anonymous.size() < MAX_ANONYMOUS_CONNECTIONS) return;
    std::map<std::string_view, int> atAddress;
    std::map<std::pair<std::string_view, std::string_view>, int> atAccount;
    for (const Connection* connection : anonymous) {
        ++atAddress[connection->address];
        ++atAccount[{connection->address, connection->triedAccount}];
    }
    const auto rank = [&](const Connection* p_other) {
        return std::pair(atAddress[p_other->address], atAccount[{p_other->address, p_other->triedAccount}]);
    };
    Evict(**std::ranges::max_element(anonymous, {}, rank));
}

// Closes one connection when all of them together hold too much, since each has a limit of its own, but there may be many: the one with the largest
// backlog at the network address that has the most. So nobody can push out players elsewhere who are just loading a realm.
void Host::LimitBacklog() {
    std::size_t total = 0;
    for (const auto& [id, connection] : connections) total += connection->backlog();
    if (total <= MAX_TOTAL_BACKLOG) return;
    std::map<std::string_view, std::size_t> atAddress;
    for (const auto& [id, connection] : connections) atAddress[connection->address] += connection->backlog();
    const auto rank = [&](const auto& p_entry) { return std::pair(atAddress[p_entry.second->address], p_entry.second->backlog()); };
    Connection& largest = *std::ranges::max_element(connections, {}, rank)->second;
    WriteLog(LogLevel::WARNING, Text(largest.player ? largest.player->name : largest.address, " is cut off: too much waits to be read"));
    Evict(largest);
}

void Host::Evict(Connection& p_connection) {
    Release(p_connection);
    connections.erase(int{p_connection.id});
}

Connection* Host::Find(int p_connection) const {
    const auto connection = connections.find(p_connection);
    return connection == connections.end() ? nullptr : connection->second.get();
}

Connection* Host::FindByKey(std::string_view p_key) const {
    for (const auto& [id, connection] : connections)
        if (connection->player && connection->key == p_key) return connection.get();
    return nullptr;
}

void Host::Schedule(int p_connection, std::chrono::microseconds p_delay, std::function<void(Connection&)> p_task) {
    const auto run = [this, p_connection, task = std::move(p_task)] {
        if (Connection* connection = Find(p_connection)) task(*connection);
    };
    if (p_delay > 0us) loop.After(p_delay, run);
    else loop.Post(run);
}

void Host::Remove(int p_connection, bool p_isWhole) {
    Schedule(p_connection, {}, [this, p_connection, p_isWhole](Connection& p_removed) {
        Release(p_removed);
        if (p_isWhole) connections.erase(p_connection);
    });
}

void Host::Release(Connection& p_connection) {
    if (!p_connection.player) return;
    Player& player = *p_connection.player;
    player.isLeaving = true;
    Guard("payLeavingPlayer", [&] { EditStorage([&](Storage&) { PayLeavingPlayer({player, nullptr, {}, storage, zone}); }); });
    Guard("leaveZone", [&] { EditStorage([&](Storage&) { zone.Leave(player); }); });
    p_connection.Release();
}

// Returns how long the connection has to wait. Accounts at one address that have used more than their share also wait for each other, so that their
// expensive requests do not come all at once.
std::chrono::duration<double> Host::UseProcessor(const Connection& p_connection, double p_seconds) {
    const std::string& account = p_connection.isAnonymous() ? p_connection.address : p_connection.player->name;
    const double own = -timeByAccount.Take(account, p_seconds) / ACCOUNT_SHARE;
    const double together = -timeByAddress.Take(p_connection.address, p_seconds) / ADDRESS_SHARE;
    return std::chrono::duration<double>(own > 0 ? std::max(own, together) : 0);
}

void Host::OnDatagram(const std::string& p_address, std::string_view p_bytes) {
    if (const Player* player = zone.FindPlayer(DatagramLink::IdOf(p_bytes))) player->connection.OnDatagram(p_address, p_bytes);
}

// Schedules a flush. Messages are batched until then. The longer a flush takes, the longer is the pause before the next one, so that sending uses a
// limited share of the thread. With few players there is hardly any pause.
void Host::PlanFlush(int p_connection) {
    toFlush.push_back(p_connection);
    if (toFlush.size() > 1) return;
    const auto pause = std::chrono::ceil<std::chrono::microseconds>(nextFlush - Time::now());
    if (pause > 0us) loop.After(pause, [this] { Flush(); });
    else loop.Post([this] { Flush(); });
}

void Host::Flush() {
    constexpr auto LONGEST_PAUSE = 10ms;
    const auto begin = Time::now();
    for (const int id : std::exchange(toFlush, {}))
        if (Connection* connection = Find(id)) connection->FlushAll();
    LimitBacklog();
    const auto end = Time::now();
    nextFlush = end + std::min<Time::duration>(4 * (end - begin), LONGEST_PAUSE);
}

void Host::OnSynced() {
    for (const auto& [id, connection] : connections) connection->OnSynced(storage.durable(), storage.hasFailed());
}

// Opens the storage again after a failed sync, as soon as the disk works.
void Host::ReopenStorage() {
    if (!storage.hasFailed() || std::ranges::any_of(readers, &BackgroundReader::isBusy)) return;
    readers.clear();
    Guard("reopenStorage", [this] { storage.Reopen(); });
    OpenReaders();
}

void Host::Tick() {
    loop.After(1s, [this] { Tick(); });  // first, so that an error in this tick does not end the timer
    for (const auto& [id, connection] : connections) connection->Tick(Time::now());
    ReopenStorage();
    zone.Tick();
    AnnounceEvents();
    passwordQueue.RunNext();
    if (!std::exchange(isDeserted, connections.empty()) && isDeserted) malloc_trim(0);  // the allocator keeps hundreds of MB after a crowd
}

void Host::AnnounceEvents() {
    for (const EventRun& run : zone.events.TakeNewRuns(storage))
        for (const auto& [id, player] : zone.allPlayers())
            if (player->right >= Right::PLAYER) player->Answer(SFSCommand::EVENT_TRIGGER_EVENT, run.ToAnnouncement());
}

void Host::CollectGarbage() {
    std::chrono::milliseconds pause = 1s;
    try {
        const bool hasReturned = ReturnNextItems(storage, zone), hasMore = storage.CollectGarbage() || hasReturned;
        storage.Commit();
        if (hasMore) pause = 20ms;
    } catch (const std::exception& error) {
        storage.Rollback();
        WriteLog(LogLevel::ERROR, error.what());
        pause = 1min;
    }
    loop.After(pause, [this] { CollectGarbage(); });
}

// ---- Requests

// Finds what a request is about: a deal, a realm and a thing in it, a possession or an item.
static Table FindSubject(const Table& p_params) {
    constexpr std::size_t LONGEST_ID = 100;
    Table subject;
    for (const char* key : {Key::REF_ID, Key::WORLD_ID, Key::ID, Key::UNIQUE_ID, Key::ITEM_ID})
        if (const Value& id = p_params.Find(key); id.Is<std::string>() && id.As<std::string>().size() <= LONGEST_ID) subject[key] = id;
    return subject;
}

void Host::OnRequest(Connection& p_connection, const Message& p_message, bool p_isQuick) {
    const Table& params = p_message.params.Get<Table>("p");
    const Request request{p_message.params.Get<std::string>("c"), params, p_message.params.Get<int>("r", 0), p_isQuick};
    if (request.name == "login") return Login(p_connection, params);
    if (request.name == "logout") return Logout(p_connection);
    const Player* player = p_connection.player.get();
    if (player && !trafficToOthers.Allows(player->name)) return p_connection.CutOff("floods other players");

    const Command* command = Command::Find(request.name);
    const Command::Options options = command ? command->options : Command::Options();
    const Caller caller{p_connection, request.name, options.refusal, FindSubject(params)};
    Perform(caller, [&] {
        if (!command || p_message.size > options.longest) throw Refusal(SFSErrorCode::BAD_REQUEST);
        if (!player || player->right < options.right) throw Refusal(SFSErrorCode::NO_PERMISSION);
        ValidateParams(params);
        CheckRate(*player, *command);
        if (options.prepare) Prepare(caller, *command, request);
        else Run(p_connection, *command, request);
    });
}

void Host::CheckRate(const Player& p_player, const Command& p_command) {
    const int perMinute = p_command.options.perMinute;
    if (perMinute == 0) return;
    RateLimiter& limiter = commandLimiters.try_emplace(&p_command, perMinute, perMinute / 60.0).first->second;
    if (!limiter.TryTake(p_player.name)) throw Refusal(SFSErrorCode::TIME_NOT_REACH);
}

void Host::Prepare(const Caller& p_caller, const Command& p_command, const Request& p_request) {
    const auto task = std::make_shared<std::packaged_task<Table()>>(std::bind_front(p_command.options.prepare, p_request.params));
    const auto work = [task] {
        (*task)();
        return true;
    };
    PerformAfter(p_caller, {.work = work},
                 [this, task, &p_command, name = p_request.name, room = p_request.room, asker = p_caller.connection.player->id](
                     Connection& p_connection, bool) {
                     const Table params = task->get_future().get();
                     if (zone.FindPlayer(asker)) Run(p_connection, p_command, {name, params, room, false});
                 });
}

void Host::Run(Connection& p_connection, const Command& p_command, const Request& p_request) {
    Player& player = *p_connection.player;
    Room* room = p_request.room ? zone.FindRoom(p_request.room) : player.rooms.empty() ? nullptr : player.rooms.back();
    if (p_request.room && (!room || !room->Has(player))) throw Refusal(SFSErrorCode::NO_PERMISSION);
    Call call{player, room, p_request.params, storage, zone, p_request.isQuick};
    if (std::optional<Table> answer = p_command.run(call)) player.Send(PackResponse(p_request.name, std::move(*answer)));
    if (!call.slowAnswer) return;
    storage.Commit();  // the background reader only sees what is committed
    AnswerInBackground(p_connection, p_request.name, call);
}

// Requests for the same response join the one that waits already, so that a realm is not read and packed for each player of a crowd that enters it.
void Host::AnswerInBackground(Connection& p_connection, const std::string& p_command, Call& p_call) {
    const auto isSame = [&](const SlowResponse& p_other) {
        return !p_other.key.empty() && p_other.key == p_call.slowAnswerKey && p_other.command == p_command &&
               p_other.isCompressed == p_connection.readsCompressed;
    };
    auto response = std::ranges::find_if(slowResponses, isSame);
    if (response == slowResponses.end()) response = slowResponses.insert(response, {p_command, p_call.slowAnswerKey, p_connection.readsCompressed});
    response->build = std::move(p_call.slowAnswer);  // the latest one knows all that the others do
    response->askers.emplace_back(p_connection.id, p_connection.player->id);
    p_connection.Pause();
    BuildNextResponse();
}

void Host::BuildNextResponse() {
    const auto reader = std::ranges::find(readers, false, &BackgroundReader::isBusy);
    if (slowResponses.empty() || reader == readers.end()) return;
    const auto response = std::make_shared<SlowResponse>(std::move(slowResponses.front()));
    slowResponses.pop_front();
    const auto task = std::make_shared<std::packaged_task<Packet()>>([=] {
        constexpr std::size_t LARGE = 1 << 20;
        Packet packet = PackResponse(response->command, response->build(reader->storage));
        response->bytes = static_cast<double>(packet->size());
        if (packet->size() < LARGE) return packet;
        if (response->isCompressed) packet = Compress(packet);
        malloc_trim(0);  // the records of a full realm have taken 100 MB, which the allocator would keep
        return packet;
    });
    const auto send = [=, this] {
        reader->isBusy = false;
        BuildNextResponse();
        const std::shared_future<Packet> packet = task->get_future();
        for (const auto& [id, asker] : response->askers) {
            Connection* connection = Find(id);
            if (!connection) continue;
            if (Player* player = zone.FindPlayer(asker))
                Perform({*connection, response->command, ServerEventType::EXTENSION_RESPONSE}, [&] {
                    player->Send(packet.get());
                    output->totalBytes = response->bytes;
                });
            connection->Resume();
        }
    };
    reader->isBusy = true;
    reader->thread.loop.Post([this, task, send] {
        (*task)();
        loop.Post(send);
    });
}

// ---- Transactions

void Host::EditStorage(const std::function<void(Storage&)>& p_edit) try {
    p_edit(storage);
    storage.Commit();
} catch (...) {
    storage.Rollback();
    throw;
}

void Host::Perform(const Caller& p_caller, const std::function<void()>& p_action) {
    const std::int64_t committedBefore = storage.committed();
    const Player* player = p_caller.connection.player.get();
    output.emplace(p_caller.connection, player ? player->name : "");
    try {
        p_action();
        storage.Commit();
    } catch (const Refusal& refusal) {
        Refuse(p_caller, refusal.what());
    } catch (const DataError& error) {
        Refuse(p_caller, SFSErrorCode::BAD_REQUEST, error.what());
    } catch (const std::exception& error) {
        WriteLog(LogLevel::ERROR, Text(p_caller.command, ": ", error.what()));
        Refuse(p_caller, SFSErrorCode::SERVICE_UNAVAILABLE);
    }
    DeliverStaged(p_caller.connection, storage.committed() == committedBefore ? 0 : storage.committed());
}

// Refuses a request and rolls its transaction back. The staged responses are dropped, since they describe writes that no longer exist. Events about
// rooms and variables are still sent, since that state is in memory.
void Host::Refuse(const Caller& p_caller, std::string_view p_code, std::string_view p_reason) {
    constexpr auto RESPONSE = ServerEventType::EXTENSION_RESPONSE;
    if (storage.Rollback())
        std::erase_if(output->staged, [](const auto& p_message) { return KindOf(p_message.second) == static_cast<int>(RESPONSE); });
    Table response = p_caller.subject;
    response[Key::ERROR] = p_code;
    response["reason"] = p_reason;
    const Packet refusal = p_caller.refusal == RESPONSE ? PackResponse(p_caller.command, std::move(response))
                                                        : MakePacket(p_caller.refusal, {{"errorMessage", p_code}, {"errorCode", 1}});
    Send(p_caller.connection, refusal, Delivery::RELIABLE);
}

void Host::Send(Connection& p_to, const Packet& p_packet, Delivery p_delivery) {
    if (!output) return p_to.Deliver(p_packet, p_delivery);
    const auto bytes = static_cast<double>(p_packet->size());
    const bool isRelayed = p_delivery != Delivery::RELIABLE;
    output->totalBytes += bytes;
    if (&p_to != &output->asker && std::exchange(output->lastCounted, p_packet.get()) != p_packet.get())
        output->bytesPerReceiver += bytes * (isRelayed ? RELAY_WEIGHT : 1);
    if (!isRelayed) output->staged.emplace_back(&p_to, p_packet);
    else if (p_to.AcceptsRelay(output->sender, p_packet->size())) p_to.Deliver(p_packet, p_delivery);
}

// Sends the staged messages. The sender of the request is charged for all traffic that it has caused.
void Host::DeliverStaged(Connection& p_asker, std::int64_t p_commit) {
    for (const auto& [to, packet] : output->staged) to->Deliver(packet, Delivery::RELIABLE, to == &p_asker ? p_commit : 0);
    const std::string& payer = p_asker.player ? p_asker.player->name : output->sender;  // before the login, the player had no name
    if (output->bytesPerReceiver > 0) trafficToOthers.Take(payer, output->bytesPerReceiver);
    p_asker.Charge(1 + output->totalBytes / BYTES_PER_REQUEST);
    output.reset();
}

void Host::PerformAfter(const Caller& p_caller, PasswordQueue::Job p_job, std::function<void(Connection&, bool)> p_action) {
    if (std::exchange(p_caller.connection.isBusy, true)) throw Refusal(SFSErrorCode::BAD_REQUEST);
    p_job.address = p_caller.connection.address;
    p_job.isWanted = [this, id = p_caller.connection.id] { return Find(id) != nullptr; };
    p_job.onDone = [this, p_caller, p_action](bool p_result) {
        p_caller.connection.isBusy = false;
        Perform(p_caller, [&] { p_action(p_caller.connection, p_result); });
    };
    passwordQueue.Add(std::move(p_job));
}

}  // namespace server
