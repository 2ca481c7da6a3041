#pragma once

#include <string>

#include "engine/data/Table.h"
#include "server/Player.h"
#include "server/Storage.h"

namespace server {

// What a player and another one are to each other, from his side. All of a player's relations are stored in one record, by the login
// names of the others.
struct Relation {
    std::string displayName;
    bool isAsked = false;     // he has asked the other one, who has not answered yet
    bool isAccepted = false;  // they are buddies; if neither is so, the other one has asked him
    bool isBlocked = false;

    static Relation FromTable(const Table& p_table);
    Table ToTable() const;
};

Table ReadRelations(const Storage& p_storage, const std::string& p_player);
void WriteRelations(Storage& p_storage, const std::string& p_player, const Table& p_relations);

// Whom he has blocked, and what he has said of himself.
void LoadBuddies(Player& p_player, const Storage& p_storage);

// Those that buddies see while he is away.
Table LastingVariables(const Table& p_variables);

}  // namespace server
