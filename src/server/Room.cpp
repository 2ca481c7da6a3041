#include "server/Room.h"

#include <algorithm>

#include "engine/gameserver/Messages.h"
#include "server/Command.h"
#include "server/Validation.h"

namespace server {

Room::Room(int p_id, const RoomSettings& p_settings)
    : id(p_id), settings(p_settings), mode(settings.variables.Get<std::string>(Key::ROOM_GAME_MODE)) {}

void Room::Broadcast(ServerEventType p_type, const Table& p_params, Delivery p_delivery) {
    const Packet packet = MakePacket(p_type, p_params);
    for (const Place& place : places) place.player->Send(packet, p_delivery);
}

void Room::BroadcastToOthers(const Player& p_player, ServerEventType p_type, const Table& p_params, Delivery p_delivery) {
    const Packet packet = MakePacket(p_type, p_params);
    for (const Place& place : places)
        if (place.player != &p_player) place.player->Send(packet, p_delivery);
}

// ---- Variables

// The greatest sum of all variables. A full kitchen needs 70 KB, other matches less than one, and anybody can create rooms for them; a town shows
// many idle players.
constexpr std::size_t MAX_BYTES = 512 << 10, MAX_GAME_BYTES = 128 << 10;

// Sets variables. A variable without an owner, such as those with which the room was created, does not get one when it is changed.
void Room::SetVariables(const Table& p_variables, const Player* p_owner) {
    const std::size_t maxBytes = settings.isGame ? MAX_GAME_BYTES : MAX_BYTES;
    VariableQuota{static_cast<std::size_t>(settings.maxVariables), maxBytes}.Check(settings.variables, p_variables);
    if (p_owner && !settings.isGame) CheckQuotaOf(*p_owner, p_variables);
    for (const auto& [name, value] : p_variables) {
        if (!p_owner || value.isAbsent()) variableOwners.erase(name);
        else if (variableOwners.contains(name) || !settings.variables.Has(name)) variableOwners[name] = p_owner->id;
        if (value.isAbsent()) variableWriters.erase(name);
    }
    ChangeAndBroadcast(p_variables);
}

void Room::ChangeAndBroadcast(const Table& p_variables) {
    ChangeVariables(settings.variables, p_variables);
    Broadcast(ServerEventType::ROOM_VARIABLES_UPDATE, {{"room", id}, {"changedVars", p_variables}});
}

void Room::SetVariablesFor(const Player& p_player, const Table& p_variables, bool p_areLasting) {
    if (settings.isGame && !IsHost(p_player)) CheckShareOf(p_player, p_variables);
    if (!settings.isGame && p_areLasting) CheckDoorsOf(p_player, p_variables);
    SetVariables(p_variables, p_areLasting ? nullptr : &p_player);
    for (const auto& [name, value] : p_variables)
        if (!value.isAbsent()) variableWriters[name] = p_player.name;
}

// Returns the variables that belong to a player, who is identified by id or name.
template <class Key> static Table Select(const Table& p_variables, const std::map<std::string, Key>& p_players, const Key& p_player) {
    std::vector<Table::Entry> selected;
    for (const auto& [name, player] : p_players)
        if (player == p_player) selected.emplace_back(name, p_variables.Find(name));
    return Table(std::move(selected));
}

// Checks the quota of a player, so that a single visitor cannot use up the variables of a whole realm.
void Room::CheckQuotaOf(const Player& p_owner, const Table& p_changes) const {
    constexpr VariableQuota PER_PLAYER{50, 16 << 10};
    PER_PLAYER.Check(Select(settings.variables, variableOwners, p_owner.id), p_changes);
}

// Checks the share of a player in the variables of a match, which remain when the player leaves. Only the host may need more than half.
void Room::CheckShareOf(const Player& p_writer, const Table& p_changes) const {
    const VariableQuota half{(static_cast<std::size_t>(settings.maxVariables) + 1) / 2, MAX_GAME_BYTES / 2};
    half.Check(Select(settings.variables, variableWriters, p_writer.name), p_changes);
}

// Checks the quota of a player in the lasting variables of a realm, which are those of doors. They have no owner.
void Room::CheckDoorsOf(const Player& p_writer, const Table& p_changes) const {
    constexpr VariableQuota DOORS{200, 16 << 10};
    DOORS.Check(Select(settings.variables, variableWriters, p_writer.name), p_changes);
}

void Room::RemoveVariablesOf(const Player& p_player) {
    std::vector<Table::Entry> removals;
    for (const auto& [name, owner] : variableOwners)
        if (owner == p_player.id) removals.emplace_back(name, nullptr);
    if (!removals.empty()) SetVariables(Table(std::move(removals)));
}

// ---- Social games

const Room::SocialGame& Room::JoinSocialGame(const Player& p_player, const std::string& p_place) {
    constexpr std::int64_t TIME_TO_JOIN = 10'000;
    if (!socialGames[p_place].players.contains(p_player.id)) LeaveSocialGame(p_player);
    SocialGame& game = socialGames[p_place];
    if (IsWaitOver(game.start, TIME_TO_JOIN)) game = {Text(p_place, "_", Now()), Now() + TIME_TO_JOIN};
    game.players.insert(p_player.id);
    return game;
}

void Room::LeaveSocialGame(const Player& p_player) {
    for (auto& [place, game] : socialGames) game.players.erase(p_player.id);
    std::erase_if(socialGames, [](const auto& p_entry) { return p_entry.second.players.empty(); });
}

// ---- Who is in it

int Room::PlayerIdOf(const Player& p_player) const {
    const auto place = std::ranges::find_if(places, [&](const Place& p_place) { return p_place.player == &p_player; });
    return place == places.end() ? 0 : place->playerId;
}

// Returns a free id behind the host's, if there is one, so that the host remains the host.
int Room::NextPlayerId() const {
    std::set<int> taken;
    for (const Place& place : places)
        if (place.playerId > 0) taken.insert(place.playerId);
    const auto firstFree = [&taken](int p_from) {
        while (taken.contains(p_from)) ++p_from;
        return p_from;
    };
    const int behindHost = firstFree(taken.empty() ? 1 : *taken.begin());
    return behindHost <= settings.maxUsers ? behindHost : firstFree(1);
}

bool Room::Has(const Player& p_player) const { return PlayerIdOf(p_player) != 0; }

bool Room::IsHost(const Player& p_player) const {
    const int own = PlayerIdOf(p_player);
    const auto isBefore = [own](const Place& p_place) { return p_place.playerId > 0 && p_place.playerId < own; };
    return settings.isGame && own > 0 && std::ranges::none_of(places, isBefore);
}

int Room::spectatorCount() const {
    return static_cast<int>(std::ranges::count_if(places, [](const Place& p_place) { return p_place.playerId < 0; }));
}
int Room::userCount() const { return static_cast<int>(places.size()) - spectatorCount(); }

Players Room::players() const {
    Players present;
    for (const Place& place : places) present.insert(place.player);
    return present;
}

bool Room::HasFreePlace(bool p_asSpectator) const {
    if (p_asSpectator) return spectatorCount() < settings.maxSpectators;
    return userCount() < settings.maxUsers;
}

// ---- Lobbies

bool Room::isMatchUnderWay() const {
    const auto isSet = [this](const char* p_name) {
        const Value& value = settings.variables.Find(p_name);
        return value.Is<bool>() && value.As<bool>();
    };
    return settings.isGame && (isSet(Key::ROOM_READY) || isSet(Key::ROOM_PLAYING));
}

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
    if (p_name == Key::ROOM_GAME_MODE) return mode;
    return settings.variables.Find(p_name);
}

bool Room::Matches(const MatchExpression& p_expression) const {
    bool isMet = true;
    for (const MatchExpression::Condition& condition : p_expression.conditions) {
        const bool isThisMet = condition.IsMetBy(Property(condition.name));
        isMet = condition.isAnd ? isMet && isThisMet : isMet || isThisMet;
    }
    return isMet;
}

}  // namespace server
