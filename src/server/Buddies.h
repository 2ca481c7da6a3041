#pragma once

#include <optional>
#include <string>

#include "engine/data/Table.h"
#include "server/Player.h"
#include "server/Storage.h"

namespace server {

// One player's side of a buddy relation. All of a player's relations are stored in one record, by the other players' login names.
// With no flag set, the other player has sent a request.
struct Relation {
    std::string displayName;
    bool isAsked = false;     // this player has sent a request, which is pending
    bool isAccepted = false;  // they are buddies
    bool isBlocked = false;
    bool isNews = false;  // the other player has accepted while this one was away, who has to be told

    static Relation FromTable(const Table& p_table);
    Table ToTable() const;
};

Table ReadRelations(const Storage& p_storage, const std::string& p_player);
void WriteRelations(Storage& p_storage, const std::string& p_player, const Table& p_relations);

std::optional<Relation> FindRelation(const Storage& p_storage, const std::string& p_whose, const std::string& p_about);
bool CountsAsBuddy(const Storage& p_storage, const std::string& p_whose, const std::string& p_about);  // accepted, and not blocked

// Loads the player's buddies, block list and buddy variables.
void LoadBuddies(Player& p_player, const Storage& p_storage);

// The buddy variables that stay visible while their owner is offline.
Table LastingVariables(const Table& p_variables);

}  // namespace server
