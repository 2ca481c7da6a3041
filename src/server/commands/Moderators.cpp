// Moderator commands: rewards, messages, kicks and bans, and starting and ending timed events.

#include <chrono>

#include "engine/data/Contains.h"
#include "server/Accounts.h"
#include "server/Command.h"
#include "server/Goods.h"
#include "server/Profile.h"
#include "server/Rewards.h"

namespace server {

using namespace std::chrono_literals;

// Carries out moderators' requests on accounts, online players and timed events. Handlers that
// change an account first turn the typed name into the stored name of an existing account, or
// refuse, so they also work for players who are offline. What must last goes into the profile or
// the storage, while messages and removals reach only players found in the zone. Kicks and bans
// share one path that sets a time for the removal, and lifting a ban can still cancel it before
// then. Event changes are announced to the others online.
static std::string RequireAccount(const Call& p_call, const char* p_key) {
    const auto account = Account::Find(p_call.storage, p_call.params.Get<std::string>(p_key));
    return account ? account->name : throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
}

// ---- Rewards

static void SendToPlayer(const Call& p_call, const std::string& p_name, std::string_view p_command, const Table& p_params) {
    // Skips a player who is offline. The callers keep the change itself in the profile, so only
    // the notice is lost.
    if (Player* player = p_call.zone.FindPlayer(p_name)) player->Answer(p_command, p_params);
}

// Shared by the experience and coin commands. The reward goes to the profile of the named account,
// not to that of the moderator who sends the request.
static Table Grant(Call& p_call, const Reward& p_reward) {
    Profile profile(p_call.storage, RequireAccount(p_call, Key::UPDATE_USER));
    GiveRewards(p_call, profile, {p_reward}, CoinUpdate::PUSH_TOTAL);
    return {{Key::UPDATE_USER, profile.player}};
}
static Table AddExp(Call& p_call) { return Grant(p_call, Reward::Exp(p_call.params.Get<double>(Key::EXP))); }
static Table AddCoin(Call& p_call) { return Grant(p_call, Reward::Coins(p_call.params.Get<int>(Key::COIN))); }
COMMAND(SFSCommand::MOD_ADD_EXP, AddExp, .right = Right::MODERATOR)
COMMAND(SFSCommand::MOD_ADD_COIN, AddCoin, .right = Right::MODERATOR)

static Table SetLevel(Call& p_call) {
    Profile profile(p_call.storage, RequireAccount(p_call, Key::UPDATE_USER));
    // SetLevel runs as an argument, before SendToPlayer looks for the player, so the level also
    // changes for someone who is offline.
    SendToPlayer(p_call, profile.player, SFSCommand::PLAYER_UPDATE_EXP, profile.SetLevel(p_call.params.Get<int>(Key::LEVEL)));
    profile.Write();
    return {{Key::UPDATE_USER, profile.player}};
}
COMMAND(SFSCommand::MOD_SET_LEVEL, SetLevel, .right = Right::MODERATOR)

static Table RewardItem(Call& p_call) {
    const std::string name = RequireAccount(p_call, Key::UPDATE_USER);
    const auto& item = p_call.params.Get<std::string>(Key::ITEM_ID);
    if (!Goods::All().contains(item)) throw Refusal(SFSErrorCode::ITEM_INVALID);
    Profile profile(p_call.storage, name);
    GiveRewards(p_call, profile, {Reward::Item(item, p_call.params.Get<int>(Key::AMOUNT))});
    // The amount in the answer is what the profile holds after the grant, not the amount that was
    // asked for.
    const Table answer{{Key::UPDATE_USER, name}, {Key::ITEM_ID, item}, {Key::AMOUNT, profile.CountItem(item)}};
    // Moderators who reward themselves already get this table as the answer to their request, so
    // it is not sent to them twice.
    if (name != p_call.player.name) SendToPlayer(p_call, name, SFSCommand::MOD_REWARD_ITEM, answer);
    return answer;
}
COMMAND(SFSCommand::MOD_REWARD_ITEM, RewardItem, .right = Right::MODERATOR)

// ---- Messages

static void Write(const Player& p_sender, Player& p_receiver, const std::string& p_message) {
    p_receiver.Send(ServerEventType::MODERATOR_MESSAGE, {{"sender", p_sender.Describe()}, {"message", p_message}});
}

// Sends a message to several players, whose names are separated by commas, or to all.
static Table SendMessage(Call& p_call) {
    const std::string targets = ToLower(p_call.params.Get<std::string>(Key::USER));
    const auto names = Split(targets, ",");
    const auto& message = p_call.params.Get<std::string>(Key::MESSAGE);
    bool isSent = false;
    for (const auto& [id, player] : p_call.zone.allPlayers()) {
        // Both sides are in lower case, so it does not matter how a name or the word "all" was
        // typed.
        if (targets != "all" && !Contains(names, ToLower(player->name))) continue;
        Write(p_call.player, *player, message);
        isSent = true;
    }
    // Names that match nobody online are passed over silently. The request is refused only if not
    // a single player got the message.
    if (!isSent) throw Refusal(SFSErrorCode::BUDDY_NOT_ONLINE);
    return {};
}
COMMAND(SFSCommand::MOD_MESSAGE, SendMessage, .right = Right::MODERATOR)

// ---- Kicks and bans, with an optional delay and message. Without a delay, the player has time to read the message.

static void PutOut(const Call& p_call, const std::string& p_name, const char* p_reason) {
    constexpr int TIME_TO_READ = 8, LONGEST = 3600;  // seconds
    Player* player = p_call.zone.FindPlayer(p_name);
    if (!player) return;
    const bool hasMessage = p_call.params.Has(Key::MESSAGE);
    if (hasMessage) Write(p_call.player, *player, p_call.params.Get<std::string>(Key::MESSAGE));
    // An explicit delay wins over both defaults, which are 8 seconds with a message and 0 without
    // one.
    const int delay = p_call.params.Get(Key::DELAY_TIME, hasMessage ? TIME_TO_READ : 0);
    // The clamp turns a delay of -5 into 0 and one of 5000 into 3600 seconds. A later call
    // replaces a removal that is still pending, along with its reason.
    player->removal = {Time::now() + std::chrono::seconds(std::clamp(delay, 0, LONGEST)), p_reason};
    p_call.zone.RemoveDue(*player);
}

static std::string RequireLower(const Call& p_call) {
    const auto account = Account::Find(p_call.storage, p_call.params.Get<std::string>(Key::USER));
    if (!account) throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
    // The right must be strictly lower, so moderators cannot put out their equals. It is read from
    // the stored account, which makes the check work for offline players too.
    return account->right < p_call.player.right ? account->name : throw Refusal(SFSErrorCode::NO_PERMISSION);
}

static Table Kick(Call& p_call) {
    const std::string name = RequireLower(p_call);
    // PutOut does nothing for an offline player, so without this check the moderator would be told
    // that the kick had worked.
    if (!p_call.zone.FindPlayer(name)) throw Refusal(SFSErrorCode::BUDDY_NOT_ONLINE);
    PutOut(p_call, name, DisconnectReason::KICK);
    return {{Key::USER, name}};
}
COMMAND(SFSCommand::MOD_KICK, Kick, .right = Right::MODERATOR)

static Table Ban(Call& p_call) {
    constexpr int FOR_EVER = 0;
    const std::string name = RequireLower(p_call);
    const int minutes = p_call.params.Get<int>(Key::DURATION, FOR_EVER);
    // Widened before multiplying: as an int, the product would overflow from 35,792 minutes on,
    // which is about 25 days.
    const std::int64_t length = std::int64_t{minutes} * 60'000;
    // A ban of 30 minutes is saved with a length of 1,800,000 ms and ends that long after now. One
    // without a duration has 0 for both values. Unban must use the same lower-case key to find the
    // record.
    p_call.storage.Write("ban", ToLower(name), {{"until", minutes == FOR_EVER ? std::int64_t{0} : Now() + length}, {"length", length}});
    // The ban is saved first, so it is already in place when the player is removed, and it also
    // holds for a player who is offline.
    PutOut(p_call, name, DisconnectReason::BAN);
    return {{Key::USER, name}};
}
COMMAND(SFSCommand::MOD_BAN, Ban, .right = Right::MODERATOR)

static Table Unban(Call& p_call) {
    const std::string name = RequireAccount(p_call, Key::USER);
    p_call.storage.Remove("ban", ToLower(name));
    Player* player = p_call.zone.FindPlayer(name);
    // Only a removal caused by a ban is cancelled, and a pending kick still goes ahead. The string
    // view makes this a comparison of the text instead of the pointers.
    if (player && player->removal && player->removal->reason == std::string_view(DisconnectReason::BAN)) player->removal.reset();
    return {{Key::USER, name}};
}
COMMAND(SFSCommand::MOD_UNBAN, Unban, .right = Right::MODERATOR)

// ---- Timed events

static void SendToAll(const Call& p_call, std::string_view p_command, const Table& p_params) {
    for (const auto& [id, player] : p_call.zone.allPlayers())
        if (player != &p_call.player) player->Answer(p_command, p_params);
}

static Table TriggerEvent(Call& p_call) {
    constexpr int HOUR = 3'600'000;
    const auto& id = p_call.params.Get<std::string>(Key::ID);
    const int duration = p_call.params.Get<int>(Key::DURATION);
    if (!p_call.zone.events.Has(id)) throw Refusal(SFSErrorCode::INVALID_DATA);
    const std::int64_t start = Now() + std::max(0, p_call.params.Get<int>(Key::NOTIFY_TIME));
    // Times are in milliseconds. With a notice of 60,000 and a duration of 0, the run starts in
    // one minute and lasts the default hour, so it ends 61 minutes from now.
    const EventRun run{id, start, start + (duration > 0 ? duration : HOUR)};
    // If the run is not taken over, the other players hear nothing and only the moderator gets an
    // answer.
    if (!p_call.zone.events.Override(p_call.storage, run)) return run.ToTable();
    SendToAll(p_call, SFSCommand::EVENT_TRIGGER_EVENT, run.ToAnnouncement());
    return run.ToAnnouncement();
}
COMMAND(SFSCommand::EVENT_TRIGGER_EVENT, TriggerEvent, .right = Right::MODERATOR)

static Table EndEvent(Call& p_call) {
    const auto& id = p_call.params.Get<std::string>(Key::ID);
    const std::vector<EventRun> runs = p_call.zone.events.ListRuns(p_call.storage);
    // The iterator points into the list above, which therefore has to stay in a variable of its
    // own until the run has been ended.
    const auto run = std::ranges::find(runs, id, &EventRun::id);
    if (run == runs.end()) throw Refusal(SFSErrorCode::INVALID_DATA);
    p_call.zone.events.End(p_call.storage, *run);
    const Table answer{{Key::ID, id}, {Key::STATUS, SFSStatus::IS_EVENT_CHANGED}};
    SendToAll(p_call, SFSCommand::EVENT_END_EVENT, answer);
    return answer;
}
COMMAND(SFSCommand::EVENT_END_EVENT, EndEvent, .right = Right::MODERATOR)

}  // namespace server
