// Relays messages between players: public and private messages, sync records and user variables.

#include <array>

#include "engine/data/Contains.h"
#include "server/Command.h"
#include "server/Machines.h"
#include "server/Profile.h"
#include "server/Realms.h"

namespace server {

static Table MessageFrom(const Call& p_call, Value p_sender) {
    Table message{{"sender", std::move(p_sender)}, {"message", p_call.params.Get<std::string>("message")}};
    if (p_call.params.Has("data")) message["data"] = p_call.params.Get<Table>("data");
    return message;
}

// The prefix of terraforming strokes. Receivers apply a stroke and save the result, so the sender needs the permission to terraform.
constexpr std::string_view STROKE = "tefm::";

static bool IsStroke(const Call& p_call) { return p_call.params.Get<std::string>("message").starts_with(STROKE); }

// Returns the number of the stroke, or 0 if it was made on the ground from before a reset.
static int AddStroke(const Call& p_call, Room& p_room) {
    const Realm realm = Realm::Find(p_call, p_room.settings.name);
    if (!realm.Allows(p_call, Key::TERRAFROM_PERMISSION)) throw Refusal(SFSErrorCode::NO_PERMISSION);
    if (realm.IsOutdatedFor(p_call.player)) return 0;
    return realm.AddStroke(p_call.storage, p_room, p_call.params.Get<std::string>("message").substr(STROKE.size()));
}

constexpr std::string_view CHAT = "chat::";

static bool IsChat(const Call& p_call) { return p_call.params.Get<std::string>("message").starts_with(CHAT); }

// Returns whether a message is no chat, or a line that the game's own chat could have sent, and not one of too many.
static bool IsAllowedChat(const Call& p_call) {
    constexpr int LONGEST = 120;
    const auto& message = p_call.params.Get<std::string>("message");
    return !IsChat(p_call) || (LengthOf(message.substr(CHAT.size())) <= LONGEST && p_call.zone.chatLines.TryTake(p_call.player.name));
}

static void SendPublicMessage(Call& p_call) {
    Room& room = p_call.InRoom();
    if (!IsAllowedChat(p_call)) return;
    Table message = MessageFrom(p_call, p_call.player.id);
    message["room"] = room.id;
    if (IsStroke(p_call)) {
        const int number = AddStroke(p_call, room);
        if (number == 0) return;
        message["data"] = Table{{Key::STROKE, number}};
    } else if (!room.settings.maySendMessages) {
        throw Refusal(SFSErrorCode::NO_PERMISSION);
    }
    room.Broadcast(ServerEventType::PUBLIC_MESSAGE, message, Delivery::RELAYED);
}
COMMAND("publicMessage", SendPublicMessage)

// The receiver's game shows a private chat line like a public one, so it is relayed only where the sender could have said it in public.
static bool MayChatWith(const Call& p_call, const Player& p_receiver) {
    return p_call.room && p_call.room->Has(p_receiver) && p_call.room->settings.maySendMessages;
}

static void SendPrivateMessage(Call& p_call) {
    Player* receiver = p_call.zone.FindPlayer(p_call.params.Get<int>("to"));
    if (!receiver) throw Refusal(SFSErrorCode::BUDDY_NOT_ONLINE);
    if (IsStroke(p_call) || (IsChat(p_call) && !MayChatWith(p_call, *receiver))) throw Refusal(SFSErrorCode::NO_PERMISSION);
    if (!IsAllowedChat(p_call)) return;
    const Table message = MessageFrom(p_call, p_call.player.Describe());
    if (!receiver->blocked.contains(p_call.player.name)) receiver->Send(ServerEventType::PRIVATE_MESSAGE, message, Delivery::RELAYED);
}
COMMAND("privateMessage", SendPrivateMessage)

// Relays synchronised state to the others in the room.
static void SyncData(Call& p_call) {
    if (!p_call.room) return;
    Table record = p_call.params;
    record[Key::SENDER] = p_call.player.name;
    p_call.room->BroadcastToOthers(p_call.player, ServerEventType::EXTENSION_RESPONSE, {{"cmd", SFSCommand::DATA_SYNC_DATA}, {"params", record}},
                                   p_call.isQuick ? Delivery::QUICK : Delivery::RELAYED);
}
COMMAND(SFSCommand::DATA_SYNC_DATA, SyncData)

static void SetUserVariables(Call& p_call) {
    // Only the server sets the user type, machines, seat and held item. A client may remove the last three.
    constexpr std::array<std::string_view, 4> OF_SERVER{Key::USER_TYPE, Key::USER_MACHINES, Key::LOCK_DATA, Key::HOLD_DATA};
    for (const auto& [name, value] : p_call.params)
        if ((Contains(OF_SERVER, name) || SpawnedMachines(p_call.player.name).IsBlueprint(name)) && (!value.isAbsent() || name == Key::USER_TYPE))
            throw Refusal(SFSErrorCode::NO_PERMISSION);
    p_call.zone.SetVariables(p_call.player, WithOwnName(p_call, p_call.params));
    p_call.player.lastChange = Time::now();
}
COMMAND("setUserVariables", SetUserVariables)

static void InitUdp(Call& p_call) { p_call.player.OpenQuickLink(); }
COMMAND("initUdp", InitUdp, .right = Right::GUEST)

}  // namespace server
