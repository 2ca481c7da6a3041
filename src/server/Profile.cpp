#include "server/Profile.h"

#include <algorithm>
#include <limits>

#include "server/Command.h"
#include "server/Goods.h"

namespace server {

// Whoever has just registered has no more than his name.
Profile::Profile(Storage& p_storage, const std::string& p_player)
    : gameData{{"cn", 0}, {"e", 0.0}, {"lv", 1}, {"bl", std::int64_t{0}}, {"inventory", Value::List()}, {"machineInventory", Value::List()}},
      storage(p_storage),
      player(p_player) {
    const Table record = storage.Read("player", player);
    displayName = record.Get<std::string>("name");
    ChangeVariables(gameData, record);
    gameData.Remove("name");
}

void Profile::Write() {
    Table record = gameData;
    record["name"] = displayName;
    storage.Write("player", player, record);
}

static int Add(int p_amount, int p_more) {
    return static_cast<int>(std::clamp<std::int64_t>(std::int64_t{p_amount} + p_more, 0, std::numeric_limits<int>::max()));
}

void Profile::AddCoins(int p_coins) {
    if (p_coins < 0 && std::int64_t{coins()} + p_coins < 0) throw Refusal(SFSErrorCode::NOT_ENOUGH_BALANCE);
    gameData["cn"] = Add(coins(), p_coins);
}

void Profile::Equip() {
    constexpr int COINS = 500;
    if (gameData.Get("isEquipped", false)) return;
    gameData["isEquipped"] = true;
    AddCoins(COINS);
    for (const auto& [item, goods] : Goods::All())
        if (goods.atStart > 0) AddItem(item, goods.atStart);
    Write();
}

// ---- Items

static auto FindEntry(auto& p_inventory, const std::string& p_item) {
    return std::ranges::find_if(p_inventory, [&](const Value& p_entry) { return p_entry.As<Table>().Get<std::string>("i") == p_item; });
}

int Profile::CountItem(const std::string& p_item) const {
    const Value::List& items = gameData.Get<Value::List>("inventory");
    const Value::List::const_iterator found = FindEntry(items, p_item);
    return found == items.end() ? 0 : found->As<Table>().Get<int>("a");
}

int Profile::AddItem(const std::string& p_item, int p_amount) {
    const int held = CountItem(p_item);
    if (held > 0 && p_amount > 0 && Goods::Of(p_item).isUnlimited) return held;
    Value::List items = gameData.Get<Value::List>("inventory");
    Value::List::iterator found = FindEntry(items, p_item);
    if (found == items.end()) found = items.insert(items.end(), Table{{"i", p_item}});
    Table entry = found->As<Table>();
    const int amount = Add(held, p_amount);
    entry["a"] = amount;
    *found = std::move(entry);
    gameData["inventory"] = std::move(items);
    return amount;
}

int Profile::TakeItem(const std::string& p_item) {
    const int held = CountItem(p_item);
    if (held < 1) throw Refusal(SFSErrorCode::NOT_ENOUGH_ITEM);
    return Goods::Of(p_item).isUnlimited ? held : AddItem(p_item, -1);
}

// ---- Experience

const std::vector<double>& Profile::LevelEnds() {
    static const std::vector<double> ends = [] {
        constexpr int LEVELS = 300;
        std::vector<double> made;
        for (int level = 0; level < LEVELS; ++level) made.push_back(level * (80.0 + 20 * level));
        return made;
    }();
    return ends;
}

Table Profile::AddExp(double p_exp) {
    const double exp = std::max(0.0, gameData.Get<double>("e") + p_exp);
    const int before = gameData.Get<int>("lv");
    const int level = static_cast<int>(std::upper_bound(LevelEnds().begin(), LevelEnds().end(), exp) - LevelEnds().begin());
    gameData["e"] = exp;
    if (level == before) return {{"e", exp}};
    gameData["lv"] = level;
    return {{"e", exp}, {"lv", level}};
}

Table Profile::SetLevel(int p_level) {
    const int level = std::clamp(p_level, 1, static_cast<int>(LevelEnds().size()));
    gameData["e"] = LevelEnds()[static_cast<std::size_t>(level - 1)];
    gameData["lv"] = level;
    return {{"e", gameData.Get<double>("e")}, {"lv", level}};
}

}  // namespace server
