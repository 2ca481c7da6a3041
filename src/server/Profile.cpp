/*
 * Holds a player's saved game in memory between loading and Write. The constructor splits the
 * stored record into stacks, unique items, counters and the remaining gameData, and ToTable joins
 * them again for the client and for storage. The other methods change only the memory, and report
 * a broken rule by throwing a Refusal; except for Equip, which writes by itself, the caller has to
 * call Write afterwards, or the changes are lost. Two Profile objects of one player do not see
 * each other's unwritten changes.
 */
#include "server/Profile.h"

#include <algorithm>
#include <limits>

#include "game/core/GameConfig.h"
#include "server/Command.h"
#include "server/Goods.h"
#include "server/Keys.h"
#include "server/Pets.h"

namespace server {

static constexpr std::size_t MAX_UNIQUE_ITEMS = 200;

// Loads the profile. The record of a new account only contains the name.
Profile::Profile(Storage& p_storage, const std::string& p_player)
    : player(p_player), gameData{{Key::COIN, 0}, {Key::EXP, 0.0}, {Key::LEVEL, 1}, {Key::BLOCK, std::int64_t{0}}}, storage(p_storage) {
    Table record = storage.Read("player", player);
    displayName = record.Get<std::string>("name");
    std::vector<Table::Entry> amounts, counts;
    for (const Table& entry : record.Get(Key::INVENTORY, std::vector<Table>())) {
        // The unique id tells pets and eggs from stacks, which share the saved list with them.
        if (entry.Has(Key::UNIQUE_ID))
            uniques.push_back({entry.Get<std::string>(Key::UNIQUE_ID), entry.Get<std::string>(Key::ITEM_ID), entry.Get<Table>(Key::DATA)});
        else amounts.emplace_back(entry.Get<std::string>(Key::ITEM_ID), entry.Find(Key::AMOUNT));
    }
    for (const Table& counter : record.Get(Key::TRACK, std::vector<Table>()))
        counts.emplace_back(counter.Get<std::string>(Key::ID), counter.Find(Key::AMOUNT));
    stacks = Table(std::move(amounts));
    tracked = Table(std::move(counts));
    // These fields live in members of their own. Left in gameData, the name would also become part
    // of the table that ToTable returns.
    for (const char* key : {"name", Key::INVENTORY, Key::TRACK}) record.Remove(key);
    // The saved fields are applied to the defaults set above, so a new account, with nothing left
    // in its record, starts with 0 coins at level 1.
    ChangeVariables(gameData, record);
}

Table Profile::ToTable() const {
    Value::List inventory, track;
    for (const auto& [item, amount] : stacks) inventory.push_back(Table{{Key::ITEM_ID, item}, {Key::AMOUNT, amount}});
    for (const UniqueItem& unique : uniques) inventory.push_back(unique.ToTable());
    for (const auto& [key, amount] : tracked) track.push_back(Table{{Key::ID, key}, {Key::AMOUNT, amount}});
    Table table = gameData;
    table[Key::INVENTORY] = std::move(inventory);
    table[Key::TRACK] = std::move(track);
    return table;
}

void Profile::Write() {
    Table record = ToTable();
    record["name"] = displayName;
    storage.Write("player", player, record);
}

static int Add(int p_amount, int p_more) {
    // The sum is formed in 64 bits, since it could overflow an int: 2147483000 + 1000 is stored as
    // 2147483647. Sums below zero become 0.
    return static_cast<int>(std::clamp<std::int64_t>(std::int64_t{p_amount} + p_more, 0, std::numeric_limits<int>::max()));
}

void Profile::AddCoins(int p_coins) {
    // Has to be checked before Add, which would turn a debt into 0: with 30 coins, a price of 50
    // is refused and the 30 are kept.
    if (p_coins < 0 && std::int64_t{coins()} + p_coins < 0) throw Refusal(SFSErrorCode::NOT_ENOUGH_BALANCE);
    gameData[Key::COIN] = Add(coins(), p_coins);
}

void Profile::Equip() {
    constexpr int COINS = 500;
    if (!gameData.Get("isEquipped", false)) {
        // The flag is saved by the same Write as the gifts, so they are not given again at the
        // next call.
        gameData["isEquipped"] = true;
        AddCoins(COINS);
        for (const auto& [item, goods] : Goods::All())
            if (goods.atStart > 0) AddItem(item, goods.atStart);
        Write();
    }
    // With a full inventory the flag stays unset, so the crate is given at a later call, once
    // there is room. AddEgg would refuse the command here.
    if (!gameData.Get("hasDroneCrate", false) && uniques.size() < MAX_UNIQUE_ITEMS) {  // players from before this gift get it, too
        gameData["hasDroneCrate"] = true;
        AddEgg(*this, "Egg_Crate");
        Write();
    }
}

// ---- Stacks

int Profile::CountItem(const std::string& p_item) const { return stacks.Get(p_item, 0); }

int Profile::AddItem(const std::string& p_item, int p_amount) {
    const Goods& goods = Goods::Of(p_item);
    if (goods.isEgg || goods.isPet) throw Refusal(SFSErrorCode::ITEM_INVALID);
    const int held = CountItem(p_item);
    // The first gift of an unlimited item is stored with its amount; later ones leave that amount
    // as it is.
    if (held > 0 && p_amount > 0 && goods.isUnlimited) return held;
    stacks[p_item] = Add(held, p_amount);
    return CountItem(p_item);
}

int Profile::TakeItem(const std::string& p_item, int p_amount) {
    const int held = CountItem(p_item);
    const bool isUnlimited = Goods::Of(p_item).isUnlimited;
    // One unlimited item is enough for any amount. Of other items, taking 4 when 3 are held is
    // refused and takes none.
    if (held < (isUnlimited ? 1 : p_amount)) throw Refusal(SFSErrorCode::NOT_ENOUGH_ITEM);
    return isUnlimited ? held : AddItem(p_item, -p_amount);
}

// ---- Pets and eggs

UniqueItem& Profile::AddUniqueItem(const std::string& p_item, const Table& p_data) {
    if (uniques.size() >= MAX_UNIQUE_ITEMS) throw Refusal(SFSErrorCode::PET_LIMIT_REACHED);
    // The last id is kept in gameData and saved with it, so the numbers go on after an item has
    // been removed or the profile loaded again.
    const int id = gameData.Get("lastInstanceId", 0) + 1;
    gameData["lastInstanceId"] = id;
    return uniques.emplace_back(UniqueItem{ToText(id), p_item, p_data});
}

UniqueItem& Profile::GetUniqueItem(const std::string& p_instanceId) {
    const auto found = std::ranges::find(uniques, p_instanceId, &UniqueItem::instanceId);
    return found != uniques.end() ? *found : throw Refusal(SFSErrorCode::ITEM_INVALID);
}

// An unknown id throws before anything is erased. The position is the distance of the found item
// from the start of the vector's array.
void Profile::RemoveUniqueItem(const std::string& p_instanceId) { uniques.erase(uniques.begin() + (&GetUniqueItem(p_instanceId) - uniques.data())); }

// ---- Counters

Table Profile::SetCounter(const std::string& p_key, double p_amount) {
    constexpr std::size_t MAX_COUNTERS = 2000, MAX_KEY_LENGTH = 100;
    // A full table only refuses new keys; counters that exist can still change.
    const bool isFull = !tracked.Has(p_key) && tracked.size() >= MAX_COUNTERS;
    if (isFull || p_key.empty() || p_key.size() > MAX_KEY_LENGTH) throw Refusal(SFSErrorCode::INVALID_DATA);
    tracked[p_key] = p_amount;
    return {{Key::ID, p_key}, {Key::AMOUNT, p_amount}};
}

// ---- Experience

Table Profile::AddExp(double p_exp) {
    constexpr auto& ends = game::GameConfig::LEVEL_ENDS;
    // Stopping at the last end keeps the level below from exceeding the number of ends.
    const double exp = std::min(std::max(0.0, gameData.Get<double>(Key::EXP) + p_exp), ends.back());
    const int before = gameData.Get<int>(Key::LEVEL);
    // The level is the number of ends that the experience has reached. With ends of 0, 100 and
    // 250, 99 gives level 1, and 100 gives level 2.
    const int level = static_cast<int>(std::ranges::upper_bound(ends, exp) - ends.begin());
    gameData[Key::EXP] = exp;
    if (level == before) return {{Key::EXP, exp}};
    gameData[Key::LEVEL] = level;
    return {{Key::EXP, exp}, {Key::LEVEL, level}};
}

Table Profile::SetLevel(int p_level) {
    constexpr auto& ends = game::GameConfig::LEVEL_ENDS;
    const int level = std::clamp(p_level, 1, static_cast<int>(ends.size()));
    // The lowest experience of the level, from which AddExp works out the same level again.
    gameData[Key::EXP] = ends[static_cast<std::size_t>(level - 1)];
    gameData[Key::LEVEL] = level;
    return {{Key::EXP, gameData.Get<double>(Key::EXP)}, {Key::LEVEL, level}};
}

// ---- For others to see

Table WithOwnName(const Call& p_call, Table p_shown, std::string_view p_nameKey, std::string_view p_levelKey) {
    // Only keys that the client has sent are replaced; none are added.
    const bool hasName = !p_shown.Find(p_nameKey).isAbsent(), hasLevel = !p_shown.Find(p_levelKey).isAbsent();
    // Saves reading the profile from storage when there is nothing to replace.
    if (!hasName && !hasLevel) return p_shown;
    const Profile profile(p_call.storage, p_call.player.name);
    if (hasName && !profile.displayName.empty()) p_shown[p_nameKey] = profile.displayName;
    if (hasLevel) p_shown[p_levelKey] = profile.gameData.Get(Key::LEVEL, 1);
    return p_shown;
}

}  // namespace server
