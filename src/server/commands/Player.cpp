// What a player owns and has reached, and the realms that he may visit.

#include "server/Accounts.h"
#include "server/Buddies.h"
#include "server/Command.h"

namespace server {

// The record "player" has his display name and all that the game calls his data, as far as it differs from a beginner's.
static Table GetData(Call& p_call) {
    const Table record = p_call.storage.Read("player", p_call.player.name);
    Table gameData{{"cn", 0}, {"e", 0.0}, {"lv", 1}, {"bl", std::int64_t{0}}, {"inventory", Value::List()}, {"machineInventory", Value::List()}};
    ChangeVariables(gameData, record);
    gameData.Remove("name");
    gameData["lgn"] = Account::Find(p_call.storage, p_call.player.name).value().logins;
    return {{"name", record.Get<std::string>("name")}, {"gameData", gameData}};
}
COMMAND("player.getData", GetData)

// The records "shop" change what the game's own catalogue says.
static Table GetShopData(Call& p_call) {
    Value::List entries;
    for (auto& [id, entry] : p_call.storage.List("shop")) entries.push_back(std::move(entry));
    return {{"d", entries}};
}
COMMAND("player.getShopData", GetShopData)

// ---- Realms of players. Each has a record "realm" with its owner "ow" and who may see it, "pm"; its room opens when somebody comes.

static bool MayVisit(const Call& p_call, const Table& p_realm) {
    enum class Permission { NONE = -1, PRIVATE, FRIENDS, CUSTOM, PUBLIC };
    const auto permission = p_realm.Get<Permission>("pm", Permission::PRIVATE);
    const auto& owner = p_realm.Get<std::string>("ow");
    if (permission == Permission::NONE || permission == Permission::PUBLIC) return permission == Permission::PUBLIC;
    if (owner == p_call.player.name) return true;
    const Table relations = ReadRelations(p_call.storage, owner);
    return permission == Permission::FRIENDS && relations.Has(p_call.player.name) &&
           Relation::FromTable(relations.Get<Table>(p_call.player.name)).isAccepted;
}

static Table JoinPlayerWorld(Call& p_call) {
    const auto& id = p_call.params.Get<std::string>("id");
    const Table realm = p_call.storage.Read("realm", id);
    if (realm.size() == 0) throw Refusal(SFSErrorCode::WORLD_INVALID);
    if (!MayVisit(p_call, realm)) throw Refusal(SFSErrorCode::NO_PERMISSION);
    Room* room = p_call.zone.FindRoom(id);
    if (!room) {
        RoomSettings settings;
        settings.name = id;
        settings.groupId = "realms";
        settings.maxUsers = 50;
        settings.maxVariables = 1000;
        room = &p_call.zone.Open(settings, realm.Get<std::string>("ow"));
        room->isOpenToAll = false;
    }
    if (!room->HasFreePlace(false)) throw Refusal(SFSErrorCode::GAME_JOIN_ROOM_FAILED);
    p_call.zone.Join(p_call.player, *room);
    return {{"id", id}};
}
COMMAND("player.joinPlayerWorld", JoinPlayerWorld)

}  // namespace server
