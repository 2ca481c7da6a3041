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

int Profile::AddItem(const std::string& p_item, int p_amount) {
    Value::List items = gameData.Get<Value::List>("inventory");
    auto found = std::find_if(items.begin(), items.end(), [&](const Value& p_entry) { return p_entry.As<Table>().Get<std::string>("i") == p_item; });
    if (found == items.end()) found = items.insert(items.end(), Table{{"i", p_item}, {"a", 0}});
    Table entry = found->As<Table>();
    const int amount = Add(entry.Get<int>("a"), p_amount);
    entry["a"] = amount;
    *found = std::move(entry);
    gameData["inventory"] = std::move(items);
    return amount;
}

}  // namespace server
