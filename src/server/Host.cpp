#include "server/Host.h"

#include <algorithm>
#include <filesystem>
#include <future>

#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Log.h"
#include "server/Accounts.h"
#include "server/Buddies.h"

namespace server {

using namespace std::chrono_literals;

namespace {

constexpr std::size_t MOST_STRANGERS = 500;  // connections without a player

// The certificate stays the same, so that players know the server again.
std::string CertificateIn(const std::string& p_folder) {
    const std::string file = p_folder + "/certificate.pem";
    if (!Files::Exists(file)) Files::Write(file, MakeCertificate());
    return Files::Read(file);
}

// It holds secrets of the players and of the server.
const std::string& OwnFolder(const std::string& p_folder) {
    Files::MakeFolder(p_folder);
    std::filesystem::permissions(p_folder, std::filesystem::perms::owner_all);
    return p_folder;
}

// The realms that the game comes with. Everybody may see them, and build there where the game lets him.
std::map<std::string, Table, std::less<>> ReadRealms(const std::string& p_file) {
    constexpr int NOBODY = -1, EVERYBODY = 3;
    std::map<std::string, Table, std::less<>> realms;
    if (!Files::Exists(p_file)) return realms;
    for (const auto& [id, record] : ParseJson(Files::Read(p_file)).As<Table>()) {
        const Table& realm = record.As<Table>().begin()->second.As<Table>();
        realms[id] = {{"room", realm.Get<std::string>("sfsRoomName")},
                      {"chunkSize", realm.Get<int>("chunkSize", 32)},
                      {"pm", EVERYBODY},
                      {"bp", realm.Get<bool>("isAllowGlobalBuilder", false) ? EVERYBODY : NOBODY},
                      {"tp", realm.Get<bool>("isAllowTerraform", false) ? EVERYBODY : NOBODY}};
    }
    return realms;
}

Table ReadIfThere(const std::string& p_file) {
    Table table;
    if (Files::Exists(p_file)) InFile(p_file, [&] { table = ParseJson(Files::Read(p_file)).As<Table>(); });
    return table;
}

}  // namespace

Host::Host(Loop& p_loop, const ServerOptions& p_options)
    : loop(p_loop),
      storage(OwnFolder(p_options.folder) + "/storage.db", p_loop, [this] { OnSafe(); }),
      pages(p_options.folder),
      listener(p_loop, p_options.port, p_options.isForOthers, CertificateIn(p_options.folder),
               [this](std::unique_ptr<Stream> p_stream) { TakeIn(std::move(p_stream)); }),
      quick(std::make_unique<Datagrams>(p_loop, port(), p_options.isForOthers,
                                        [this](const std::string& p_address, std::string_view p_bytes) { OnDatagram(p_address, p_bytes); })) {
    for (const std::string& name : p_options.moderators) GiveRight(name, Right::MODERATOR);
    for (const std::string& name : p_options.administrators) GiveRight(name, Right::ADMINISTRATOR);
    zone.shop = ReadIfThere(p_options.folder + "/Shop.json");
    zone.codes = ReadIfThere(p_options.folder + "/Codes.json");
    zone.shippedRealms = ReadRealms(p_options.realms);
    for (const auto& [id, realm] : zone.shippedRealms) {
        RoomSettings settings;
        settings.name = realm.Get<std::string>("room");
        if (settings.name.empty() || zone.FindRoom(settings.name)) continue;
        settings.maxUsers = 200;
        settings.maxVariables = 1000;
        zone.Open(settings);
    }
    Tick();
}

void Host::GiveRight(const std::string& p_name, Right p_right) {
    std::optional<Account> account = Account::Find(storage, p_name);
    if (!account) throw std::invalid_argument(Text("there is no account ", p_name, "; it has to be registered first"));
    account->right = p_right;
    account->Write(storage);
    storage.Keep();
}

Host::~Host() { worker.loop.Stop(); }

void Host::SayGoodbye() {
    for (const auto& [id, connection] : connections) connection->SayGoodbye(DisconnectReason::UNKNOWN);
}

// ---- Connections

void Host::TakeIn(std::unique_ptr<Stream> p_stream) {
    const auto isStranger = [](const auto& p_entry) { return !p_entry.second->player; };
    if (static_cast<std::size_t>(std::count_if(connections.begin(), connections.end(), isStranger)) >= MOST_STRANGERS)
        connections.erase(std::find_if(connections.begin(), connections.end(), isStranger));  // the oldest
    const int id = ++lastConnection;
    connections.emplace(id, std::make_unique<Connection>(*this, id, std::move(p_stream)));
}

Connection* Host::FindByKey(std::string_view p_key) const {
    for (const auto& [id, connection] : connections)
        if (connection->player && connection->key == p_key) return connection.get();
    return nullptr;
}

void Host::Remove(int p_connection, bool p_isWhole) {
    loop.Post([this, p_connection, p_isWhole] {
        const auto connection = connections.find(p_connection);
        if (connection == connections.end()) return;
        Release(*connection->second);
        if (p_isWhole) connections.erase(connection);
    });
}

void Host::Release(Connection& p_connection) {
    if (!p_connection.player) return;
    p_connection.player->isLeaving = true;
    zone.Leave(*p_connection.player);
    p_connection.Release();
}

void Host::OnDatagram(const std::string& p_address, std::string_view p_bytes) {
    if (const Player* player = zone.FindPlayer(DatagramLink::IdOf(p_bytes))) player->connection.OnDatagram(p_address, p_bytes);
}

// What is said between two rounds travels together. The more a round has to do, the longer the pause before the next, so that all
// of them leave most of the time for other things; with few players there is hardly any.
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
        if (const auto connection = connections.find(id); connection != connections.end()) connection->second->FlushAll();
    const auto end = Time::now();
    nextFlush = end + std::min<Time::duration>(4 * (end - begin), LONGEST_PAUSE);
}

void Host::OnSafe() {
    for (const auto& [id, connection] : connections) connection->SendAnswers(storage.safe());
}

void Host::Tick() {
    for (const auto& [id, connection] : connections) connection->Tick(Time::now());
    zone.Tick();
    loop.After(1s, [this] { Tick(); });
}

// ---- Requests

void Host::OnRequest(Connection& p_connection, const Message& p_message, bool p_isQuick) {
    const Table& params = p_message.params.Get<Table>("p");
    const Request request{p_message.params.Get<std::string>("c"), params, p_message.params.Get<int>("r", 0), p_isQuick};
    if (request.name == "login") return Login(p_connection, params);
    if (request.name == "logout") return Logout(p_connection);

    const Command* command = Command::Find(request.name);
    const Command::Options options = command ? command->options : Command::Options();
    const Question question{p_connection, request.name, options.refusal};
    Perform(question, [&] {
        if (!command || p_message.size > options.longest) throw Refusal(SFSErrorCode::BAD_REQUEST);
        if (!p_connection.player || p_connection.player->right < options.right) throw Refusal(SFSErrorCode::NO_PERMISSION);
        if (!options.prepare) return Run(p_connection, *command, request);
        PerformLater(
            question, [prepare = options.prepare, params] { return prepare(params); },
            [this, command, name = request.name, room = request.room](Connection& p_asking, const Table& p_prepared) {
                if (p_asking.player) Run(p_asking, *command, {name, p_prepared, room, false});
            });
    });
}

void Host::Run(Connection& p_connection, const Command& p_command, const Request& p_request) {
    Player& player = *p_connection.player;
    Room* room = p_request.room ? zone.FindRoom(p_request.room) : player.rooms.empty() ? nullptr : player.rooms.back();
    if (p_request.room && (!room || !room->Has(player))) throw Refusal(SFSErrorCode::NO_PERMISSION);
    Call call{player, room, p_request.params, storage, zone, p_request.isQuick};
    if (const std::optional<Table> answer = p_command.run(call)) player.Answer(p_request.name, *answer);
}

void Host::Perform(const Question& p_question, const std::function<void()>& p_action) {
    Connection& connection = p_question.connection;
    const auto refuse = [&](std::string_view p_code, std::string_view p_reason = "") {
        storage.Forget();
        const bool isResponse = p_question.refusal == ServerEventType::EXTENSION_RESPONSE;
        connection.Tell(Pack(static_cast<int>(p_question.refusal),
                             isResponse ? Table{{"cmd", p_question.name}, {"params", Table{{"error", p_code}, {"reason", p_reason}}}}
                                        : Table{{"errorMessage", p_code}, {"errorCode", 1}}));
    };
    const std::int64_t toldBefore = told, keptBefore = storage.kept();
    connection.BeginAnswer();
    try {
        p_action();
        storage.Keep();
    } catch (const Refusal& refusal) {
        refuse(refusal.what());
    } catch (const DataError& error) {
        refuse(SFSErrorCode::BAD_REQUEST, error.what());
    } catch (const std::exception& error) {
        WriteLog(LogLevel::ERROR, Text(p_question.name, ": ", error.what()));
        refuse(SFSErrorCode::SERVICE_UNAVAILABLE);
    }
    connection.EndAnswer(storage.kept() == keptBefore ? 0 : storage.kept(), storage.safe());

    constexpr double BYTES_OF_A_REQUEST = 20'000;  // whoever makes the server say much pays for it
    connection.Charge(1 + static_cast<double>(told - toldBefore) / BYTES_OF_A_REQUEST);
}

template <class Long, class Then> void Host::PerformLater(const Question& p_question, Long p_long, Then p_then) {
    if (std::exchange(p_question.connection.isBusy, true)) throw Refusal(SFSErrorCode::BAD_REQUEST);
    const auto task = std::make_shared<std::packaged_task<decltype(p_long())()>>(std::move(p_long));
    worker.loop.Post([=, this, id = p_question.connection.id, name = p_question.name, refusal = p_question.refusal] {
        (*task)();
        loop.Post([=, this] {
            const auto connection = connections.find(id);
            if (connection == connections.end()) return;
            connection->second->isBusy = false;
            Perform({*connection->second, name, refusal}, [&] { p_then(*connection->second, task->get_future().get()); });
        });
    });
}

// ---- Who is there

void Host::Login(Connection& p_connection, const Table& p_params) {
    const Question question{p_connection, "login", ServerEventType::LOGIN_ERROR};
    Perform(question, [&] {
        const auto &name = p_params.Get<std::string>("name"), &wanted = p_params.Get<std::string>("zone");
        const Table& own = p_params.Get<Table>("params");
        if (p_connection.player || p_connection.isBusy) throw Refusal(SFSErrorCode::BAD_REQUEST);
        if (wanted == "Register") {
            if (!Account::IsName(name) || zone.FindPlayer(name) || Account::Find(storage, name)) throw Refusal(SFSErrorCode::USERNAME_INVALID);
            return Admit(p_connection, name, Right::GUEST);
        }
        if (wanted != "Default") throw Refusal(SFSErrorCode::BAD_REQUEST);
        if (own.Get<std::string>("version") != "1.10") throw Refusal(SFSErrorCode::VERSION_UNAVAILABLE);
        CheckPassword(question, name, p_params.Get<std::string>("password") + own.Get<std::string>("password"));  // one of them is empty
    });
}

static bool IsBanned(Storage& p_storage, const std::string& p_name) {
    const Table ban = p_storage.Read("ban", ToLower(p_name));
    if (ban.size() == 0) return false;
    const auto until = ban.Get<std::int64_t>("until");
    return until == 0 || Now() < until;
}

void Host::CheckPassword(const Question& p_question, const std::string& p_name, const std::string& p_password) {
    const auto fail = [this](Connection& p_connection) {
        constexpr int MOST_FAILED_LOGINS = 5;
        if (++p_connection.failedLogins < MOST_FAILED_LOGINS) throw Refusal(SFSErrorCode::BAD_CREDENTIALS);
        Remove(p_connection.id, true);
    };
    const std::optional<Account> account = Account::Find(storage, p_name);
    if (!account) return fail(p_question.connection);
    PerformLater(
        p_question, [p_password, hash = account->passwordHash] { return IsPassword(p_password, hash); },
        [=, this](Connection& p_connection, bool p_isRight) {
            if (!p_isRight) return fail(p_connection);
            if (IsBanned(storage, p_name)) throw Refusal(SFSErrorCode::ACCOUNT_LOCKED);
            Account current = Account::Find(storage, p_name).value();
            ++current.logins;
            current.Write(storage);
            Admit(p_connection, current.name, current.right);
        });
}

void Host::Admit(Connection& p_connection, const std::string& p_name, Right p_right) {
    if (Player* other = zone.FindPlayer(p_name)) {
        other->Answer("account.notifyMultipleLogin", {});
        Release(other->connection);
    }
    p_connection.Admit(std::make_unique<Player>(p_connection, ++lastPlayer, p_name, p_right));
    Player& player = *p_connection.player;
    constexpr int USER_TYPE_MODERATOR = 3;
    if (p_right >= Right::MODERATOR) player.variables["uty"] = USER_TYPE_MODERATOR;
    LoadBuddies(player, storage);
    zone.Enter(player);

    Value::List rooms;
    for (const auto& [id, room] : zone.allRooms())
        if (player.groups.contains(room->settings.groupId)) rooms.push_back(room->Describe());
    player.Tell(ServerEventType::LOGIN,
                {{"user", player.DescribeFully()}, {"rooms", rooms}, {"data", Table{{"time", Now()}, {"token", ToHex(MakeKey(8))}}}});
}

void Host::Logout(Connection& p_connection) {
    if (!p_connection.player) return;
    Release(p_connection);
    p_connection.Tell(Pack(static_cast<int>(ServerEventType::LOGOUT), {}));
}

}  // namespace server
