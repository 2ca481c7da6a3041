// Realms of players: creating, joining, changing and removing them.

#include <algorithm>

#include "server/Command.h"
#include "server/Goods.h"
#include "server/Minigames.h"
#include "server/Profile.h"
#include "server/Quests.h"
#include "server/Realms.h"
#include "server/Validation.h"

namespace server {

// Copies the name and the five permissions from the call into the realm's record, for a new realm
// as well as for a changed one. It writes only to the table; the callers store it. A new realm has
// no name yet, so its name goes through ValidateName, while an unchanged name is kept as it is.
static void ApplySettings(const Call& p_call, Table& p_realm) {
    const auto& name = p_call.params.Get<std::string>(Key::USER_WORLD_NAME);
    const bool isKept = p_realm.Has(Key::USER_WORLD_NAME) && p_realm.Get<std::string>(Key::USER_WORLD_NAME) == name;
    if (!isKept) p_realm[Key::USER_WORLD_NAME] = ValidateName(p_call, name);  // an older name may hold a word that is refused since
    // Numbers outside the range are moved to its nearest end instead of being refused: 7 becomes
    // 3, and -5 becomes -1.
    for (const char* permission :
         {Key::PERMISSION, Key::TERRAFROM_PERMISSION, Key::BUILDER_PERMISSION, Key::MACHINE_PERMISSION, Key::COLLECT_PERMISSION})
        p_realm[permission] = std::clamp(p_call.params.Get<int>(permission), -1, 3);
}

// Takes the item that a realm is created with. Returns the size of the realm, which the item determines.
static int UseUpItem(Profile& p_profile, const std::string& p_item) {
    // The size is checked before the profile is touched, so an item that stands for no realm is
    // refused without being taken.
    const int size = Goods::Of(p_item).realm;
    if (size <= 0) throw Refusal(SFSErrorCode::ITEM_INVALID);
    p_profile.Equip();
    p_profile.TakeItem(p_item);
    return size;
}

// Applies the overload for one player to everybody who is seen in the realm's room. Without an
// open room the list stays empty and nothing happens.
static void EndUninvitedVisits(const Call& p_call, const Realm& p_realm) {
    const Room* room = p_realm.FindRoom(p_call);
    // The visitors are collected first, so that ending a visit cannot disturb the loop over the
    // zone's players.
    std::vector<Player*> visitors;
    for (const auto& [id, player] : p_call.zone.allPlayers())
        if (room && Zone::IsSeenIn(*player, *room)) visitors.push_back(player);
    for (Player* visitor : visitors) EndUninvitedVisits(p_call, *visitor);
}

// Limit, name and item are checked before the first write, so these refusals leave both the stored
// profile and the list of realms unchanged. Only a Refusal becomes an answer here; other
// exceptions go on to the caller.
static Table CreateWorld(Call& p_call) try {
    const std::string beginning = Realm::BeginningFor(p_call.player.name);
    if (Realm::ListOf(p_call.storage, p_call.player.name).size() >= Realm::MAX_OF_PLAYER) throw Refusal(SFSErrorCode::REALM_LIMIT_REACHED);
    // Takes the lowest free number. If 1 and 3 are in use, the new realm gets 2, so the id of a
    // removed realm can come back.
    int number = 1;
    while (p_call.storage.Has("realm", Text(beginning, number))) ++number;
    const std::string id = Text(beginning, number);
    Profile profile(p_call.storage, p_call.player.name);
    Table realm{{Key::USER_WORLD_ID, id}, {Key::OWNER, p_call.player.name}, {Key::OWNER_NAME, profile.displayName}};
    ApplySettings(p_call, realm);
    // This follows ApplySettings, so that a refused name costs no item.
    realm[Key::SIZE] = UseUpItem(profile, p_call.params.Get<std::string>(Key::ID));
    profile.Write();
    p_call.storage.Write("realm", id, realm);
    EndUninvitedVisits(p_call, {id, realm});  // players may still be in the room of a removed realm with the same id
    return realm;
} catch (const Refusal& refusal) {  // the refusal names the item, so that the client can return it to the player
    Table answer = p_call.params;
    answer[Key::ERROR] = refusal.what();
    return answer;
}
COMMAND(SFSCommand::WORLD_CREATE_WORLD, CreateWorld)

static Realm OwnRealm(const Call& p_call, const char* p_key) {
    const Realm realm = Realm::Find(p_call, p_call.params.Get<std::string>(p_key));
    // Changing, clearing and removing a realm all pass this check, so nobody but its owner gets
    // further.
    return realm.owner() == p_call.player.name ? realm : throw Refusal(SFSErrorCode::NO_PERMISSION);
}

static Table UpdateSetting(Call& p_call) {
    Realm realm = OwnRealm(p_call, Key::ID);
    ApplySettings(p_call, realm.record);
    p_call.storage.Write("realm", realm.id, realm.record);
    // The overload for one player is not handed the changed record, so the new settings are
    // written to the storage before this call.
    EndUninvitedVisits(p_call, realm);
    if (Room* room = realm.FindRoom(p_call))
        room->BroadcastToOthers(p_call.player, ServerEventType::EXTENSION_RESPONSE,
                                {{"cmd", SFSCommand::WORLD_UPDATE_SETTING}, {"params", realm.record}});
    return realm.record;
}
COMMAND(SFSCommand::WORLD_UPDATE_SETTING, UpdateSetting)

// Clears a realm. All players who have built there get their items back.
static Table ClearRealm(Call& p_call, Realm& p_realm) {
    const std::string own = p_realm.NameOf(p_call.player.name);
    Table answer{{Key::USER_WORLD_ID, p_realm.id}};
    // The caller's own items travel back in the answer. Their entry is removed before the realm is
    // cleared, so that it is gone when Clear deals with what is left.
    if (p_call.storage.Has("usedItems", own)) {
        answer[Key::INVENTORY] = ReturnItems(p_call.storage, p_call.player.name, p_call.storage.Read("usedItems", own));
        p_call.storage.Remove("usedItems", own);
    }
    p_realm.Clear(p_call.storage);
    // An open room holds its own copy of the strokes, which JoinPlayerWorld loads only when it
    // opens the room.
    if (Room* room = p_realm.FindRoom(p_call)) room->strokes.clear();
    return answer;
}

static Table ResetWorld(Call& p_call) {
    Realm realm = OwnRealm(p_call, Key::USER_WORLD_ID);
    const Table answer = ClearRealm(p_call, realm);
    // The others learn only which realm was reset. The returned inventory stands in the answer to
    // the owner alone.
    if (Room* room = realm.FindRoom(p_call))
        room->BroadcastToOthers(
            p_call.player, ServerEventType::EXTENSION_RESPONSE,
            {{"cmd", SFSCommand::WORLD_RESET_WORLD}, {"params", Table{{Key::USER_WORLD_ID, realm.id}, {Key::STATUS, SFSStatus::IS_FROM_ANOTHER}}}});
    return answer;
}
COMMAND(SFSCommand::WORLD_RESET_WORLD, ResetWorld, .perMinute = 10)

static Table RemoveWorld(Call& p_call) {
    Realm realm = OwnRealm(p_call, Key::USER_WORLD_ID);
    const Table answer = ClearRealm(p_call, realm);
    // The record goes last, after its contents. An open room is not closed here, which is why
    // CreateWorld looks for visitors when an id is used again.
    p_call.storage.Remove("realm", realm.id);
    return answer;
}
COMMAND(SFSCommand::WORLD_REMOVE_WORLD, RemoveWorld)

static Table GetPlayerWorld(Call& p_call) {
    const auto& owner = p_call.params.Get<std::string>(Key::ID);
    Value::List realms;
    for (const auto& [id, record] : Realm::ListOf(p_call.storage, owner))
        if (Realm{id, record}.Allows(p_call, Key::PERMISSION)) realms.push_back(record);
    return {{Key::ID, owner}, {Key::USER_WORLD_NAME, Profile(p_call.storage, owner).displayName}, {Key::USER_WORLDS, realms}};
}
COMMAND(SFSCommand::PLAYER_GET_PLAYER_WORLD, GetPlayerWorld)

static Table JoinPlayerWorld(Call& p_call) {
    const Realm realm = Realm::Find(p_call, p_call.params.Get<std::string>(Key::ID));
    if (!realm.Allows(p_call, Key::PERMISSION)) throw Refusal(SFSErrorCode::NO_PERMISSION);
    Room* room = realm.FindRoom(p_call);
    // The first visitor opens the room, and later ones find it. Strokes are read from the storage
    // only at this point.
    if (!room) {
        RoomSettings settings;
        settings.name = realm.id;
        settings.groupId = "realms";
        settings.maxUsers = 50;
        settings.maxVariables = 1000;
        room = &p_call.zone.Open(settings);
        room->isOpenToAll = false;
        room->strokes = realm.LatestStrokes(p_call.storage, nullptr);
    }
    // The owner gets in even when the room is full.
    if (!room->HasFreePlace(false) && realm.owner() != p_call.player.name) throw Refusal(SFSErrorCode::GAME_JOIN_ROOM_FAILED);
    // Every refusal of this function lies above, so a player who is turned away keeps the current
    // minigame as it is.
    SettleMinigame(p_call);
    if (realm.owner() == p_call.player.name) CountVisit(p_call, RealmIdOf(p_call.zone, *room));
    p_call.zone.Join(p_call.player, *room);
    Table answer = realm.record;  // what its owner allows may have changed since the player chose it
    answer[Key::ID] = realm.id;
    return answer;
}
COMMAND(SFSCommand::PLAYER_JOIN_PLAYER_WORLD, JoinPlayerWorld)

}  // namespace server
