/*
 * Passes a player's outgoing messages to the host of their connection, and builds the tables that
 * describe the player to clients.
 */
#include "server/Player.h"

#include "engine/gameserver/Messages.h"
#include "server/Buddies.h"
#include "server/Connection.h"
#include "server/Host.h"

namespace server {

void Player::Send(ServerEventType p_type, const Table& p_params, Delivery p_delivery) { Send(MakePacket(p_type, p_params), p_delivery); }

void Player::Send(const Packet& p_packet, Delivery p_delivery) {
    if (!isLeaving) connection.host.Send(connection, p_packet, p_delivery);
}

void Player::Disconnect(const std::string& p_reason) {
    // The reason is captured by value, because the scheduled function runs after this call has
    // returned.
    connection.host.Schedule(connection.id, {}, [p_reason](Connection& p_connection) { p_connection.SayGoodbye(p_reason); });
}

void Player::OpenQuickLink() { connection.OpenQuickLink(); }
bool Player::isSilent() const { return Time::now() - lastChange > std::chrono::seconds(10); }

Table Player::Describe() const {
    Table description{{"id", id}, {"name", name}};
    // The flags are only present when they apply; guests and ordinary players get neither.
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
    // An offline buddy is described without an id, and only with those variables that
    // LastingVariables keeps.
    Table description{{"name", name}, {"variables", p_isOnline ? buddyVariables : LastingVariables(buddyVariables)}};
    if (p_isOnline) description["id"] = id;
    return description;
}

}  // namespace server
