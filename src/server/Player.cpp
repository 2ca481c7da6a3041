#include "server/Player.h"

#include "engine/gameserver/Messages.h"
#include "server/Buddies.h"
#include "server/Connection.h"

namespace server {

void Player::Tell(ServerEventType p_type, const Table& p_params) { Tell(Pack(static_cast<int>(p_type), p_params)); }
void Player::Tell(std::string_view p_packed, bool p_isQuick) {
    if (!isLeaving) connection.Tell(p_packed, p_isQuick);
}
void Player::Disconnect(const std::string& p_reason) { connection.SayGoodbye(p_reason); }

void Player::OpenQuickLink() { connection.OpenQuickLink(); }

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
