// The logins of Host. Passwords are checked on a worker thread; players who are admitted enter the zone.

#include "game/core/GameConfig.h"
#include "server/Buddies.h"
#include "server/Host.h"
#include "server/Keys.h"
#include "server/Validation.h"

namespace server {

// Perform turns each exception thrown in here into a LOGIN_ERROR for the client. For an account,
// this only checks the request and queues the password check; FinishLogin or FailLogin completes
// it later.
void Host::Login(Connection& p_connection, const Table& p_params) {
    const Caller caller{p_connection, "login", ServerEventType::LOGIN_ERROR};
    Perform(caller, [&] {
        ValidateParams(p_params);
        if (const std::string reason = pages.MaintenanceMessage(); !reason.empty()) throw Refusal(reason);
        const auto &name = p_params.Get<std::string>("name"), &wanted = p_params.Get<std::string>("zone");
        const Table& own = p_params.Get<Table>("params");
        if (p_connection.player || p_connection.isBusy) throw Refusal(SFSErrorCode::BAD_REQUEST);
        // A registering client enters as a guest without a password, and no account is written
        // here. The name has to be free both among the players in the zone and among the accounts,
        // so Admit finds nobody to replace.
        if (wanted == "Register") {
            if (!Account::IsName(name) || zone.FindPlayer(name) || Account::Find(storage, name)) throw Refusal(SFSErrorCode::USERNAME_INVALID);
            return Admit(p_connection, {.name = name, .right = Right::GUEST});
        }
        const bool sendsOwnParams = wanted != "DefaultNoCustomLogin";  // the same zone, for clients that only send a name and a password
        if (sendsOwnParams && wanted != "Default") throw Refusal(SFSErrorCode::BAD_REQUEST);
        if (sendsOwnParams && own.Get<std::string>("version") != game::GameConfig::VERSION) throw Refusal(SFSErrorCode::VERSION_UNAVAILABLE);
        CheckPassword(caller, p_params);
    });
}

// The name is lowered, so its case does not matter. A missing record reads as an empty table and
// means no ban, while an end of 0 means a ban that does not run out.
static bool IsBanned(Storage& p_storage, const std::string& p_name) {
    const Table ban = p_storage.Read("ban", ToLower(p_name));
    if (ban.size() == 0) return false;
    const auto until = ban.Get<std::int64_t>("until");
    return until == 0 || !IsWaitOver(until, ban.Get("length", until));
}

// An unknown name counts as a failed attempt and gets the same answer as a wrong password, without
// a job being queued.
void Host::CheckPassword(const Caller& p_caller, const Table& p_params) {
    const std::optional<Account> account = Account::Find(storage, p_params.Get<std::string>("name"));
    if (!account) return FailLogin(p_caller.connection);
    p_caller.connection.triedAccount = account->name;
    // The password is in one of these two places. The other one is empty.
    const std::string password = p_params.Get<std::string>("password") + p_params.Get<Table>("params").Get<std::string>("password");
    // The job holds copies of the password and the hash, so the worker thread does not touch the
    // storage. The check for an empty key matters after SetPassword, which clears it: a client
    // that sends an empty key must not pass for a known device.
    const PasswordQueue::Job job{.account = account->name,
                                 .isKnownDevice = !account->deviceKey.empty() && account->deviceKey == p_params.Get<std::string>("deviceKey"),
                                 .work = [password, hash = account->passwordHash] { return IsPassword(password, hash); }};
    // The result arrives when Login has returned and its caller is gone, so the connection comes
    // as a parameter and only the name is captured. FinishLogin reads the account again, since it
    // may have changed meanwhile.
    PerformAfter(p_caller, job, [this, name = account->name](Connection& p_connection, bool p_isRight) {
        if (p_isRight) FinishLogin(p_connection, name);
        else FailLogin(p_connection);
    });
}

// The count belongs to the connection, not to the account. Failures 1 to 4 throw and are answered
// as refusals; the fifth cuts the connection off instead.
void Host::FailLogin(Connection& p_connection) {
    constexpr int MAX_FAILED_LOGINS = 5;
    if (++p_connection.failedLogins < MAX_FAILED_LOGINS) throw Refusal(SFSErrorCode::BAD_CREDENTIALS);
    p_connection.CutOff("fails to log in");
}

// The ban is looked up only after the password proved right, so a wrong one gets BAD_CREDENTIALS
// even for a banned account. The device key is made when there is none and then kept across
// logins.
void Host::FinishLogin(Connection& p_connection, const std::string& p_name) {
    if (IsBanned(storage, p_name)) throw Refusal(SFSErrorCode::ACCOUNT_LOCKED);
    Account account = Account::Find(storage, p_name).value();
    ++account.logins;
    if (account.deviceKey.empty()) account.deviceKey = ToHex(MakeKey(16));
    account.Write(storage);
    storage.Commit();  // needed before Admit, which cannot be rolled back
    Admit(p_connection, account);
}

// An earlier player of the same name is told and released first, so that the new one can take the
// name in the zone. Groups, variables and buddies are set before the player enters.
void Host::Admit(Connection& p_connection, const Account& p_account) {
    if (Player* other = zone.FindPlayer(p_account.name)) {
        other->Answer(SFSCommand::ACCOUNT_MULTIPLE_LOGIN, {});
        Release(other->connection);
    }
    p_connection.Admit(std::make_unique<Player>(p_connection, ++lastPlayer, p_account.name, p_account.right));
    Player& player = *p_connection.player;
    // Without groups, a guest matches no room in the loop below and gets an empty room list.
    if (player.right == Right::GUEST) player.groups.clear();
    constexpr int USER_TYPE_MODERATOR = 3;
    if (player.right >= Right::MODERATOR) player.variables[Key::USER_TYPE] = USER_TYPE_MODERATOR;
    LoadBuddies(player, storage);
    zone.Enter(player);

    Value::List rooms;
    for (const auto& [id, room] : zone.allRooms())
        if (player.groups.contains(room->settings.groupId)) rooms.push_back(room->Describe());
    // The client takes this for the time in the middle between its request and the answer, which may have waited for other logins.
    const auto waited = std::chrono::duration_cast<std::chrono::milliseconds>(p_connection.TimeSinceRequest());
    // For example, a request that came at 9600 ms and is answered at 10000 ms has waited 400 ms,
    // so the time sent is 9800.
    const Table data{
        {"time", Now() - waited.count() / 2}, {"token", ToHex(MakeKey(8))}, {"linked", !p_account.parent.empty()}, {"linkCode", p_account.linkCode}};
    Table welcome{{"user", player.DescribeFully()}, {"rooms", rooms}, {"data", data}};
    if (!p_account.deviceKey.empty()) welcome["deviceKey"] = p_account.deviceKey;
    player.Send(ServerEventType::LOGIN, welcome);
}

// The charge comes first, so a logout without a player costs something too. The answer goes
// through the connection, because the player has already been released.
void Host::Logout(Connection& p_connection) {
    p_connection.Charge(1);
    if (!p_connection.player) return;
    Release(p_connection);
    p_connection.Deliver(MakePacket(ServerEventType::LOGOUT, {}));
}

}  // namespace server
