#include "server/Player.h"

#include <algorithm>

#include "engine/gameserver/Messages.h"
#include "server/Buddies.h"
#include "server/Connection.h"
#include "server/Host.h"
#include "server/Room.h"

namespace server {

void Player::Send(ServerEventType p_type, const Table& p_params, Delivery p_delivery) { Send(MakePacket(p_type, p_params), p_delivery); }

void Player::Send(const Packet& p_packet, Delivery p_delivery) {
    if (!isLeaving) connection.host.Send(connection, p_packet, p_delivery);
}

void Player::Disconnect(const std::string& p_reason) {
    connection.host.Schedule(connection.id, {}, [p_reason](Connection& p_connection) { p_connection.SayGoodbye(p_reason); });
}

void Player::OpenQuickLink() { connection.OpenQuickLink(); }
bool Player::isSilent() const { return Time::now() - lastChange > std::chrono::seconds(10); }

bool Player::IsCompanionOf(const Player& p_player) const {
    return companions.contains(&p_player) && p_player.companions.contains(this) && !HasBlockWith(p_player);
}

// Whether a companion may still follow the player into a lobby: they may look at the results for long, or at the modes after BACK.
static bool MayFollow(const Player& p_companion, const Player& p_player, const Room& p_lobby) {
    constexpr auto PATIENCE = std::chrono::seconds(30);
    if (!p_player.IsCompanionOf(p_companion)) return false;
    const auto& wentBack = p_companion.wentBack;
    if ((wentBack || p_player.wentBack) && !p_player.HasBuddy(p_companion)) return false;
    if (Time::now() - std::max(p_player.lastSearch, wentBack.value_or(p_player.lastSearch)) > PATIENCE) return false;
    return std::ranges::none_of(p_companion.rooms, [&](const Room* p_room) {
        const bool isOtherMode = p_room->settings.groupId == p_lobby.settings.groupId && p_room->mode != p_lobby.mode;
        return p_room->isLobby() || isOtherMode;  // PLAY AGAIN leads from a match into its own mode
    });
}

Player::Players Player::expected(const Room& p_lobby) const {
    Players players = invited;
    std::erase_if(players, [this](const Player* p_invitee) { return !HasInvited(*p_invitee); });
    for (const Player* other : companions)
        if (other != this && MayFollow(*other, *this, p_lobby)) players.insert(other);
    return players;
}

Table Player::Describe() const {
    Table description{{"id", id}, {"name", name}};
    if (right == Right::MODERATOR) description["isModerator"] = true;
    if (right == Right::ADMINISTRATOR) description["isAdministrator"] = true;
    return description;
}

Table Player::DescribeFully() const {
    Table description = Describe();
    description["variables"] = variables;
    return description;
}

Table Player::DescribeAsBuddy(bool p_isOnline) const {
    Table description{{"name", name}, {"variables", p_isOnline ? buddyVariables : LastingVariables(buddyVariables)}};
    if (p_isOnline) description["id"] = id;
    return description;
}

}  // namespace server
