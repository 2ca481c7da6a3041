#include "server/Room.h"

#include <algorithm>

#include "engine/data/Binary.h"
#include "engine/gameserver/Messages.h"
#include "server/Command.h"

namespace server {

void Room::Tell(ServerEventType p_type, const Table& p_params) {
    const std::string packed = Pack(static_cast<int>(p_type), p_params);
    for (const Place& place : places) place.player->Tell(packed);
}

void Room::TellOthers(const Player& p_player, ServerEventType p_type, const Table& p_params, bool p_isQuick) {
    const std::string packed = Pack(static_cast<int>(p_type), p_params);
    for (const Place& place : places)
        if (place.player != &p_player) place.player->Tell(packed, p_isQuick);
}

void Room::SetVariables(const Table& p_variables) {
    constexpr std::size_t MOST_BYTES = 256 << 10;
    Table changed = settings.variables;
    ChangeVariables(changed, p_variables);
    if (changed.size() > static_cast<std::size_t>(settings.maxVariables) || ToBytes(changed).size() > MOST_BYTES)
        throw Refusal(SFSErrorCode::INVALID_DATA);
    settings.variables = std::move(changed);
    Tell(ServerEventType::ROOM_VARIABLES_UPDATE, {{"room", id}, {"changedVars", p_variables}});
}

// ---- Who is in it

int Room::PlayerIdOf(const Player& p_player) const {
    const auto place = std::find_if(places.begin(), places.end(), [&](const Place& p_place) { return p_place.player == &p_player; });
    return place == places.end() ? 0 : place->playerId;
}

bool Room::Has(const Player& p_player) const { return PlayerIdOf(p_player) != 0; }

bool Room::IsHost(const Player& p_player) const {
    const int own = PlayerIdOf(p_player);
    const auto isBefore = [own](const Place& p_place) { return p_place.playerId > 0 && p_place.playerId < own; };
    return settings.isGame && own > 0 && std::ranges::none_of(places, isBefore);
}

int Room::spectatorCount() const {
    return static_cast<int>(std::count_if(places.begin(), places.end(), [](const Place& p_place) { return p_place.playerId < 0; }));
}
int Room::userCount() const { return static_cast<int>(places.size()) - spectatorCount(); }

// ---- As others see it

Table Room::Describe() const {
    return {{"id", id},
            {"name", settings.name},
            {"groupId", settings.groupId},
            {"isGame", settings.isGame},
            {"hasPassword", !settings.password.empty()},
            {"maxUsers", settings.maxUsers},
            {"maxSpectators", settings.maxSpectators},
            {"userCount", userCount()},
            {"spectatorCount", spectatorCount()}};
}

Table Room::DescribeFully() const {
    Value::List users;
    for (const auto& [player, playerId] : places) {
        Table user = player->DescribeFully();
        if (settings.isGame) user["playerId"] = playerId;
        users.push_back(std::move(user));
    }
    Table description = Describe();
    description["variables"] = settings.variables;
    description["users"] = std::move(users);
    return description;
}

// ---- Searches

Value Room::Property(const std::string& p_name) const {
    if (p_name == MatchExpression::HAS_FREE_PLACES) return HasFreePlace(false);
    if (p_name == MatchExpression::IS_GAME) return settings.isGame;
    if (p_name == MatchExpression::IS_PRIVATE) return !settings.password.empty();
    return settings.variables.Find(p_name);
}

bool Room::Meets(const MatchExpression& p_expression) const {
    bool isMet = true;
    for (const MatchExpression::Condition& condition : p_expression.conditions) {
        const bool isThisMet = condition.IsMetBy(Property(condition.name));
        isMet = condition.isAnd ? isMet && isThisMet : isMet || isThisMet;
    }
    return isMet;
}

}  // namespace server
