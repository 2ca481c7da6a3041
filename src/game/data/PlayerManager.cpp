/*
 * Holds the records of the local player and the other known users, and applies server replies to
 * them. A login reaches EventLogin, whose SetUser wipes the previous player's data before the new
 * user is attached; later replies go to the handlers, which update the player or the inventory, or
 * raise an event with the result. Rewards pass through CollectRewardItem, which asks
 * PendingRewards first. The user functions share listUsers(), which has the newest record at the
 * back, where lookups begin. Initialise has to run before the first login event, as it registers
 * the listener.
 */
#include "game/data/PlayerManager.h"

#include <algorithm>
#include <utility>

#include "engine/maths/Random.h"
#include "engine/resources/Texts.h"
#include "game/core/DbLog.h"
#include "game/core/EventManager.h"
#include "game/data/BuddyManager.h"
#include "game/data/MachineInventory.h"
#include "game/data/NotificationMessageManager.h"
#include "game/data/PendingRewards.h"
#include "game/data/PlayerInventory.h"
#include "game/data/ShipData.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerBuddy.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/progression/ProgressionManager.h"
#include "game/progression/notifications/NotificationDialogManager.h"

namespace game {

void PlayerManager::Initialise() {
    // A second call does nothing, so the login listener is registered once.
    if (std::exchange(isInited, true)) return;
    DbLog::Log("===== INITIALISE PlayerManager =====");
    inventory();
    machineInventory();
    EventManager::AddListener(SFSEventId::LOGIN, Call<&PlayerManager::EventLogin>());
}

// ---- The player

const Shared<PlayerData>& PlayerManager::playerData() {
    // The object is allocated and never deleted, so it can still be used while other static
    // objects are destroyed at exit. The pointer itself stays the same too: SetUser overwrites the
    // object instead of replacing it.
    static auto& player = *new Shared<PlayerData>(std::make_shared<PlayerData>());
    return player;
}

PlayerInventory& PlayerManager::inventory() { return PlayerInventory::instance(); }
MachineInventory& PlayerManager::machineInventory() { return MachineInventory::instance(); }

// Creates the local player in the first step of a login, before the player's data arrive. The temporary user of a registration is ignored.
void PlayerManager::EventLogin(const ServerEvent& p_event) {
    const std::string step = SFSExtensions::GetStep(p_event);
    if ((!step.empty() && step != "login") || SFSManager::connectConfig().isTempUser) return;
    SetUser(SFSExtensions::GetUser(p_event));
    // Without this parameter the player keeps the defaults that SetUser has just restored: not
    // linked, and no code.
    if (!SFSExtensions::HasParam(p_event, "data")) return;
    const Table& data = SFSExtensions::GetData(p_event);
    playerData()->isParentLinked = data.Get("linked", false);
    playerData()->linkCode = data.Get<std::string>("linkCode", "");
}

// Resets the player in place, so that pointers to the shared object stay valid from one login to
// the next. The list is rebuilt with the player as its sole entry, which drops the users of the
// previous session. The server user is attached last, because the assignment at the top would wipe
// it.
void PlayerManager::SetUser(const Shared<ServerUser>& p_user) {
    *playerData() = PlayerData();
    inventory().Reset(true);
    machineInventory().Reset();
    listUsers() = {playerData()};
    ResetManagers();
    playerData()->UserData::SetUser(p_user);
}

void PlayerManager::CollectRewardItem(const Shared<RewardItemDAO>& p_reward) {
    // Claim also marks the reward as credited, so it must come after the null check and directly
    // before the crediting. A second call for a listed reward ends here.
    if (!p_reward || !PendingRewards::Claim(p_reward)) return;
    const int amount = static_cast<int>(p_reward->amount);
    const Shared<ItemVO> item = p_reward->type == RewardType::ITEM ? p_reward->itemVO() : nullptr;
    if (item && item->itemType != ItemType::EGG) inventory().AddItem(item, amount);  // eggs arrive by "pet.collectEgg"
    if (p_reward->type == RewardType::COIN) ReloadCoin(playerData()->coins + amount);
}

// NONE and PUBLIC are decided before the owner is looked at, so NONE refuses even the owner. With
// FRIENDS the owner and the owner's buddies are allowed, and any other value leaves the owner
// alone.
bool PlayerManager::GetAllowPermission(WorldPermission p_permission, const std::string& p_owner) {
    if (p_permission == WorldPermission::NONE || p_permission == WorldPermission::PUBLIC) return p_permission == WorldPermission::PUBLIC;
    return p_owner == userName() || (p_permission == WorldPermission::FRIENDS && BuddyManager::IsBuddy(p_owner));
}

// ---- All users

std::vector<Shared<UserData>>& PlayerManager::listUsers() {
    static auto& users = *new std::vector<Shared<UserData>>{playerData()};
    return users;
}

// Searches from the back, so that the latest record wins if several match. Returns null if none
// does.
template <class Condition> static Shared<UserData> FindNewest(Condition p_condition) {
    const auto& users = PlayerManager::listUsers();
    const auto found = std::find_if(users.rbegin(), users.rend(), p_condition);
    return found == users.rend() ? nullptr : *found;
}

Shared<UserData> PlayerManager::GetUser(const std::string& p_userName) {
    const auto user = FindNewest([&](const auto& p_user) { return p_user->username == p_userName; });
    // A record found through BuddyManager need not be in listUsers(), which the AddUser functions
    // below have to allow for.
    return user ? user : BuddyManager::GetRelated(p_userName);
}

Shared<UserData> PlayerManager::GetUser(int p_id) {
    return FindNewest([&](const auto& p_user) { return p_user->id == p_id; });
}

// Adds the record unless it is null or already listed. An older record with the same login name is
// destroyed and removed, whereas one that merely has the same id stays in the list under another
// id.
Shared<UserData> PlayerManager::AddUser(const Shared<UserData>& p_user) {
    if (!p_user || Contains(listUsers(), p_user)) return p_user;
    // GetUser may return p_user itself through BuddyManager, although it is not in the list yet;
    // the comparison keeps it from being destroyed here.
    if (const Shared<UserData> same = p_user->username.empty() ? nullptr : GetUser(p_user->username); same && same != p_user) {
        DbLog::LogWarning("PlayerManager", Text("Has user with same username when adding new user. Username: ", same->username,
                                                " / new username: ", p_user->username));
        same->CallDestroy();
        RemoveUser(same);
    }
    if (const Shared<UserData> same = p_user->id > 0 ? GetUser(p_user->id) : nullptr) {
        DbLog::Log("PlayerManager", Text("Has user with same id when adding new user. Id: ", p_user->id, " / current username: ", same->username,
                                         " / new username: ", p_user->username));
        // Negating the id frees it for the new record: if both have 7, the older one becomes -7
        // and GetUser(7) finds the new one. Ids of 0 or below skip this step, which includes the
        // negative ids of generated bots.
        same->id = -same->id;
    }
    listUsers().push_back(p_user);
    return p_user;
}

Shared<UserData> PlayerManager::AddUser(const Shared<ServerUser>& p_user) {
    if (!p_user) return nullptr;
    if (p_user->isItMe) {
        // The local player keeps its PlayerData record, so no plain UserData is created for it.
        playerData()->UpdateUser(p_user);
        return playerData();
    }
    Shared<UserData> user = GetUser(p_user->name);
    if (!user) user = std::make_shared<UserData>();
    user->SetUser(p_user);
    // For a listed record this returns at once; a buddy's record that was found outside the list
    // is added to it.
    return AddUser(user);
}

Shared<UserData> PlayerManager::AddUser(const Shared<ServerBuddy>& p_buddy) {
    if (!p_buddy) return nullptr;
    Shared<UserData> user = GetUser(p_buddy->name);
    const bool isNew = !user;
    if (isNew) user = std::make_shared<UserData>();
    user->SetUser(p_buddy);
    // Unlike the server user above, a buddy whose record exists is just updated, and is not added
    // to the list if it was missing there.
    return isNew ? AddUser(user) : user;
}

bool PlayerManager::RemoveUser(const Shared<UserData>& p_user) { return std::erase(listUsers(), p_user) > 0; }

// ---- Server responses

void PlayerManager::OnGetPlayerUpdateCoin(const Table& p_reply, const std::string& p_error) {
    if (p_error.empty() && p_reply.Has(Key::COIN)) ReloadCoin(p_reply.Get<int>(Key::COIN));
}

void PlayerManager::OnGetPlayerUpdateExp(const Table& p_reply, const std::string& p_error) {
    if (!p_error.empty() || !p_reply.Has(Key::EXP)) return;
    playerData()->ReloadExp(p_reply.Get<double>(Key::EXP));
    if (p_reply.Has(Key::LEVEL)) {
        // The old level has to be read before ReloadLevel overwrites it, as the level-up dialog
        // needs both.
        const int previousLevel = playerData()->level;
        playerData()->ReloadLevel(p_reply.Get<int>(Key::LEVEL));
        // The new level is sent to other players and buddies if there is a server connection
        // object.
        if (SFSManager::sfserver) {
            SFSManager::handlerUser().UpdateUserVariables({playerData()->LevelToUserVariable()});
            SFSManager::handlerBuddy().SetLevel(playerData()->level);
        }
        NotificationDialogManager::AddLevelUp(previousLevel, playerData()->level);
    }
    // The rewards are passed on even if the reply has no level.
    NotificationDialogManager::AddLevelUpItems(RewardItemDAO::Generate(p_reply.Find(Key::REWARD)));
}

void PlayerManager::OnGetPlayerPromo(const Table& p_reply, const std::string& p_error) {
    // After an error the list is empty, and the listener learns the reason from the error text.
    const auto rewards = p_error.empty() ? RewardItemDAO::Generate(p_reply.Find(Key::REWARD)) : PendingRewards::Rewards();
    // The player may have left the panel with its scene, and sees the rewards in a dialog.
    if (!EventManager::HasListener(EVENT_GET_PROMO_REWARD)) return NotificationDialogManager::AddPromoItems(rewards);
    // The rewards must be listed before the event. If a listener collected one first, Claim would
    // not know it, and the later entry would let CreditAll count it again.
    PendingRewards::Add(rewards);
    EventManager::DispatchEvent(EVENT_GET_PROMO_REWARD, rewards, p_error);
}

void PlayerManager::OnGetPlayerWorld(const Table& p_reply, const std::string& p_error) {
    // The owner is read before the error check, since the event names the owner in both cases.
    const std::string owner = p_reply.Get<std::string>(Key::ID);
    if (!p_error.empty()) return EventManager::DispatchEvent(EVENT_GET_PLAYER_WORLD, owner, p_error, std::vector<Shared<WorldDAO>>());
    std::vector<Shared<WorldDAO>> worlds;
    for (const Value& found : p_reply.Get(Key::USER_WORLDS, Value::List()))
        if (const Shared<WorldDAO> world = WorldDAO::Load(found.As<Table>())) {
            world->SetOwner(owner, p_reply.Get<std::string>(Key::NAME));
            worlds.push_back(world);
        }
    EventManager::DispatchEvent(EVENT_GET_PLAYER_WORLD, owner, p_error, worlds);
}

void PlayerManager::OnPlayerChangeAvatarName(const Table& p_reply, const std::string& p_error) {
    // Each reply leads to one event: UpdateAvatarName raises it after a success, and the other
    // branch raises it with the error text and the unchanged player.
    if (p_error.empty()) playerData()->UpdateAvatarName(p_reply.Get<std::string>(Key::NAME));
    else EventManager::DispatchEvent(EVENT_CHANGE_AVATAR_NAME, *playerData(), p_error);
}

void PlayerManager::OnGetTrackData(const Table& p_reply, const std::string& p_error) {
    if (!p_error.empty()) return;
    // The two keys hold different types, a table and a list, so they call different overloads.
    // DATA is preferred if both are present.
    if (p_reply.Has(Key::DATA)) trackData().Reload(p_reply.Get<Table>(Key::DATA));
    else if (p_reply.Has(Key::TRACK)) trackData().Reload(p_reply.Get<Value::List>(Key::TRACK));
}

// Sets the amount of a rewarded item. Moderators also receive this response for rewards to other players, which are ignored.
void PlayerManager::OnGetRewardItem(const Table& p_reply, const std::string& p_error) {
    if (p_error.empty() && p_reply.Has(Key::ITEM_ID) && p_reply.Get<std::string>(Key::UPDATE_USER) == userName())
        inventory().SetTotal(p_reply.Get<std::string>(Key::ITEM_ID), p_reply.Get<int>(Key::AMOUNT));
}

void PlayerManager::OnGetReturnedItems(const Table& p_reply, const std::string& p_error) {
    if (!p_error.empty()) return;
    // The amounts are totals, as in OnGetRewardItem, and are not added to what the player has.
    for (const Table& item : p_reply.Get(Key::INVENTORY, std::vector<Table>()))
        inventory().SetTotal(item.Get<std::string>(Key::ITEM_ID), item.Get<int>(Key::AMOUNT));
}

// ---- Random users

Shared<UserData> PlayerManager::GenerateRandomBotUser(const std::string& p_name, const std::string& p_userName) {
    const auto bot = std::make_shared<UserData>();
    bot->isBot = bot->isReady = true;
    bot->level = Random::Int(2, 40);
    bot->name = p_name.empty() ? GenerateRandomAvatarName() : p_name;
    // The counter is raised here, before the id is taken from it, so the first unnamed bot is
    // "npc1" with the id -1. A negative id cannot match the positive id of a server user.
    bot->username = p_name.empty() ? Text("npc", ++NPC_COUNT) : p_userName;
    bot->id = -NPC_COUNT;
    bot->SetAvatarData(GenerateRandomAvatarData());
    bot->SetShipData(GenerateRandomShipData());
    return bot;
}

static Color RandomColor() {
    const float r = Random::Part(), g = Random::Part(), b = Random::Part();
    return {r, g, b, 1};
}

Shared<AvatarData> PlayerManager::GenerateRandomAvatarData() {
    const auto avatar = std::make_shared<AvatarData>();
    avatar->character = ItemManager::GetItem<CharacterVO>("CharacterHuman");
    AvatarCustomData& look = avatar->customization;
    // The body type is chosen before PICKS is built, because its row for the legs offers shorts or
    // a skirt accordingly.
    look.bodyType = Random::Chance(0.5f) ? BodyType::MALE : BodyType::FEMALE;
    look.skin = ItemManager::GetItem<AvatarSkinVO>(Text("Skin_", Random::Chance(0.8f) ? Random::Int(1, 8) : Random::Int(8, 12)));
    look.hairColor = RandomColor();
    // Eyebrows and eyes often copy the hair colour, so that one has to be set first.
    look.eyebrowColor = Random::Chance(0.7f) ? look.hairColor : RandomColor();
    look.eyesColor = Random::Chance(0.5f) ? look.hairColor : RandomColor();

    using enum AccessoriesType;
    // Each row gives at most one item, drawn from all accessories of its types together, with the
    // chance beside it. A cap and a helmet share a row with 0.3, so a bot wears one of them in
    // about 30 of 100 cases, and not both. A row without any accessories is skipped.
    const std::pair<std::vector<AccessoriesType>, float> PICKS[]{
        {{HEAD_EYEBROWS}, 1},
        {{HEAD_HAIRSTYLE}, 1},
        {{HEAD_HEADSET}, 1},
        {{HEADGEAR_CAP, HEADGEAR_HELMET}, 0.3f},
        {{ACCESSORY_EYEWEAR}, 0.2f},
        {{ACCESSORY_MASK}, 0.2f},
        {{ACCESSORY_GAUNTLET, ACCESSORY_WRISTWEAR}, 0.3f},
        {{TOP_HOODIE, TOP_TSHIRT, TOP_LONGSLEEVES}, 1},
        {{TOP_CHESTPLATE}, 0.1f},
        {{TOP_SHOULDERPAD}, 0.1f},
        {{BOTTOM_PANTS, look.bodyType == BodyType::MALE ? BOTTOM_SHORTS : BOTTOM_SKIRT}, 1},
        {{FOOTWEAR_RUBBERSHOES, FOOTWEAR_BOOTS}, 1},
    };
    // The list is optional and must exist before the loop appends to it; it stays empty if nothing
    // is picked.
    avatar->items.emplace();
    for (const auto& [types, chance] : PICKS)
        if (const auto choice = ItemManager::GetAccessories(types); !choice.empty() && Random::Chance(chance))
            avatar->items->push_back(Random::Of(choice));
    return avatar;
}

Shared<ShipData> PlayerManager::GenerateRandomShipData() {
    const auto ship = std::make_shared<ShipData>();
    ship->ship = ItemManager::GetRandomShipVO();
    return ship;
}

std::string PlayerManager::GenerateRandomAvatarName() {
    static const std::string text = Texts::Find("Names").value();
    // Newlines at the end are cut off first, so that they do not produce empty names: "Ann\nBob\n"
    // is split as "Ann\nBob". For a text without any other character, npos + 1 wraps to 0 and the
    // view is empty.
    static const auto names = Split(std::string_view(text).substr(0, text.find_last_not_of('\n') + 1), "\n");
    return std::string(names[static_cast<std::size_t>(Random::Int(0, static_cast<int>(names.size())))]);
}

// Fills in just what is missing, so a player who already has an avatar, a ship or a login name
// keeps them. Avatar and ship go through the setters, which raise the update events.
void PlayerManager::InitQuickTestPlayer() {
    PlayerData& player = *playerData();
    if (!player.hasAvatar()) player.SetAvatarData(GenerateRandomAvatarData());
    if (!player.shipData || !player.shipData->ship) player.SetShipData(GenerateRandomShipData());
    if (!player.username.empty()) return;
    player.username = Text("user", Random::Int(1, 100'000));
    player.name = GenerateRandomAvatarName();
}

}  // namespace game
