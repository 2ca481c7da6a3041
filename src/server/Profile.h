#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Table.h"
#include "server/Keys.h"
#include "server/Player.h"
#include "server/Storage.h"

namespace server {

struct Call;

// An inventory entry with its own identity: a pet or an egg.
struct UniqueItem {
    std::string instanceId;  // a decimal number that is never reused for this player
    std::string itemId;
    Table data;

    Table ToTable() const { return {{Key::ITEM_ID, itemId}, {Key::AMOUNT, 1}, {Key::UNIQUE_ID, instanceId}, {Key::DATA, data}}; }
};

// A player's saved game: display name, coins, inventory, counters and experience. Changes are stored by Write.
class Profile {
public:
    Profile(Storage& p_storage, const std::string& p_player);
    void Write();
    void Equip();           // gives a new player the starting coins, items and drone crate, once
    Table ToTable() const;  // "gameData", as the client reads it

    int coins() const { return gameData.Get<int>(Key::COIN); }
    void AddCoins(int p_coins);  // refuses the command if the player has too few coins

    // ---- Stacks of items. Changes return the new amount. The amount of unlimited items does not change.
    int CountItem(const std::string& p_item) const;
    int AddItem(const std::string& p_item, int p_amount);       // refuses pets and eggs
    int TakeItem(const std::string& p_item, int p_amount = 1);  // refuses the command if there are too few

    // ---- Pets and eggs. References are valid until the next one is added or removed. Unknown ids refuse the command.
    const std::vector<UniqueItem>& uniqueItems() const { return uniques; }
    UniqueItem& AddUniqueItem(const std::string& p_item, const Table& p_data);
    UniqueItem& GetUniqueItem(const std::string& p_instanceId);
    void RemoveUniqueItem(const std::string& p_instanceId);

    // ---- Counters, by their full keys ("Quest|Welcome"). Changes return the counter as "wp.trdt" carries it.
    const Table& counters() const { return tracked; }
    double GetCounter(const std::string& p_key) const { return tracked.Get(p_key, 0.0); }
    Table SetCounter(const std::string& p_key, double p_amount);
    Table AddToCounter(const std::string& p_key, double p_amount) { return SetCounter(p_key, GetCounter(p_key) + p_amount); }

    // ---- Experience. Both return the parameters of "player.updateExp", which name the level only when it has changed.
    Table AddExp(double p_exp);
    Table SetLevel(int p_level);

    const std::string player;  // the login name
    std::string displayName;
    Table gameData;  // everything except the inventory and the counters

private:
    Storage& storage;
    Table stacks, tracked;  // amounts by item id, and counters by key
    std::vector<UniqueItem> uniques;
};

// Replaces the display name and the level in variables that a client sends for other players to see. The client could claim any, so the saved ones
// are used.
Table WithOwnName(const Call& p_call, Table p_shown, std::string_view p_nameKey = Key::NAME, std::string_view p_levelKey = Key::LEVEL);

}  // namespace server
