/*
 * Keeps a player's buddy relations as a table of tables in one record under the player's name, and
 * converts its entries to Relation and back. A lookup sees only the side of the player whose
 * record it reads, so checking both sides takes two calls. LoadBuddies copies the stored state
 * into a player.
 */
#include "server/Buddies.h"

#include "engine/gameserver/ServerRecords.h"
#include "server/Keys.h"

namespace server {

Relation Relation::FromTable(const Table& p_table) {
    // The first four fields are read without a default, but IS_NEW needs one, since ToTable leaves
    // it out when it is false.
    return {p_table.Get<std::string>(Key::NAME), p_table.Get<bool>(Key::REQUEST), p_table.Get<bool>(Key::ACCEPT), p_table.Get<bool>(Key::BLOCK),
            p_table.Get(Key::IS_NEW, false)};
}

Table Relation::ToTable() const {
    Table relation{{Key::NAME, displayName}, {Key::REQUEST, isAsked}, {Key::ACCEPT, isAccepted}, {Key::BLOCK, isBlocked}};
    if (isNews) relation[Key::IS_NEW] = true;
    return relation;
}

Table ReadRelations(const Storage& p_storage, const std::string& p_player) { return p_storage.Read("buddies", p_player); }
void WriteRelations(Storage& p_storage, const std::string& p_player, const Table& p_relations) { p_storage.Write("buddies", p_player, p_relations); }

std::optional<Relation> FindRelation(const Storage& p_storage, const std::string& p_whose, const std::string& p_about) {
    const Table relations = ReadRelations(p_storage, p_whose);
    return relations.Has(p_about) ? std::optional(Relation::FromTable(relations.Get<Table>(p_about))) : std::nullopt;
}

bool CountsAsBuddy(const Storage& p_storage, const std::string& p_whose, const std::string& p_about) {
    const auto relation = FindRelation(p_storage, p_whose, p_about);
    return relation && relation->isAccepted && !relation->isBlocked;
}

void LoadBuddies(Player& p_player, const Storage& p_storage) {
    // A relation that is both accepted and blocked lands in both sets, although CountsAsBuddy
    // returns false for it.
    for (const auto& [name, stored] : ReadRelations(p_storage, p_player.name)) {
        const Relation relation = Relation::FromTable(stored.As<Table>());
        if (relation.isAccepted) p_player.buddies.insert(name);
        if (relation.isBlocked) p_player.blocked.insert(name);
    }
    p_player.buddyVariables = p_storage.Read("buddyVariables", p_player.name);
}

Table LastingVariables(const Table& p_variables) {
    Table lasting;
    // The prefix alone decides, and it stays part of the name in the result.
    for (const auto& [name, value] : p_variables)
        if (name.starts_with(ServerBuddy::OFFLINE_PREFIX)) lasting[name] = value;
    return lasting;
}

}  // namespace server
