#pragma once

#include <string>
#include <vector>

#include "game/core/EventId.h"
#include "game/data/PlayerData.h"
#include "game/data/RewardItemDAO.h"

namespace game {

class ItemVO;
class PlayerInventory;
class MachineInventory;
class WorldDAO;
struct PlayerTrackDataInfo;

// The registry of known users, with one record for each. The first is the local player.
class PlayerManager {
public:
    static constexpr EventId<PlayerData&> EVENT_UPDATE_AVATAR{"Player.UpdateAvatarData"};
    static constexpr EventId<PlayerData&> EVENT_UPDATE_SHIP{"Player.UpdateShipData"};
    static constexpr EventId<Shared<ItemVO>, int> EVENT_INVENTORY_ITEM_UPDATE{"Player.InventoryItemUpdate"};  // new amount
    // The owner, an error text, the realms.
    static constexpr EventId<std::string, std::string, std::vector<Shared<WorldDAO>>> EVENT_GET_PLAYER_WORLD{"Player.GetPlayerWorld"};
    static constexpr EventId<int, int> EVENT_UPDATE_PLAYER_COIN{"Player.UpdateCoin"};       // coins, coins before
    static constexpr EventId<double, int> EVENT_UPDATE_PLAYER_EXP{"Player.UpdateExp"};      // experience, level
    static constexpr EventId<int, double> EVENT_UPDATE_PLAYER_LEVEL{"Player.UpdateLevel"};  // level, experience
    static constexpr EventId<float> EVENT_UPDATE_PLAYER_HEALTH{"Player.UpdateHealth"};
    static constexpr EventId<PlayerData&, std::string> EVENT_CHANGE_AVATAR_NAME{"Player.ChangeAvatarName"};                     // error text
    static constexpr EventId<std::vector<Shared<RewardItemDAO>>, std::string> EVENT_GET_PROMO_REWARD{"Player.GetPromoReward"};  // error text
    static constexpr EventId<Shared<PlayerTrackDataInfo>> EVENT_UPDATE_TRACK_DATA{"Player.UpdateTrackData"};

    static void Initialise();

    // ---- The player
    static const Shared<PlayerData>& playerData();
    static PlayerInventory& inventory();
    static MachineInventory& machineInventory();
    static const std::string& name() { return playerData()->name; }
    static const std::string& userName() { return playerData()->username; }
    static int userId() { return playerData()->id; }
    static bool isModerator() { return playerData()->isModerator(); }
    static const Shared<AvatarData>& avatarData() { return playerData()->avatarData; }  // null until the player has created one
    static const Shared<ShipData>& shipData() { return playerData()->shipData; }
    static std::int64_t blockCounter() { return playerData()->blockCounter; }
    static PlayerTrackData& trackData() { return playerData()->trackData; }
    static void SetUser(const Shared<ServerUser>& p_user);  // the user who has just logged in; clears the data of the previous player
    static void SetAvatarData(const Shared<AvatarData>& p_avatar) { playerData()->SetAvatarData(p_avatar); }
    static void SetShipData(const Shared<ShipData>& p_ship) { playerData()->SetShipData(p_ship); }
    static std::int64_t IncreaseBlockCounter() { return ++playerData()->blockCounter; }
    static void ReloadCoin(int p_coins) { playerData()->ReloadCoin(p_coins); }
    static void CollectRewardItem(const Shared<RewardItemDAO>& p_reward);
    static bool GetAllowPermission(WorldPermission p_permission, const std::string& p_owner);  // for the player in a realm of p_owner

    // ---- All users
    static std::vector<Shared<UserData>>& listUsers();               // newest last
    static Shared<UserData> GetUser(const std::string& p_userName);  // including buddies and blocked users in other rooms
    static Shared<UserData> GetUser(int p_id);
    static Shared<UserData> GetUser(const Shared<ServerUser>& p_user) { return p_user ? GetUser(p_user->name) : nullptr; }
    static Shared<UserData> AddUser(const Shared<UserData>& p_user);  // replaces the record with the same login name
    static Shared<UserData> AddUser(const Shared<ServerUser>& p_user);
    static Shared<UserData> AddUser(const Shared<ServerBuddy>& p_buddy);
    static bool RemoveUser(const Shared<UserData>& p_user);
    static bool RemoveUser(int p_id) { return RemoveUser(GetUser(p_id)); }
    static bool RemoveUser(const Shared<ServerUser>& p_user) { return RemoveUser(GetUser(p_user)); }
    static void ClearUserList() { listUsers().clear(); }

    // ---- Server responses
    static void LoadPlayerData(const Table& p_reply) { playerData()->LoadPlayerData(p_reply); }
    static void OnCreateWorld(const Table& p_reply, const std::string& p_error) { playerData()->OnCreateWorld(p_reply, p_error); }
    static void OnGetPlayerUpdateCoin(const Table& p_reply, const std::string& p_error);
    static void OnGetPlayerUpdateExp(const Table& p_reply, const std::string& p_error);
    static void OnGetPlayerPromo(const Table& p_reply, const std::string& p_error);
    static void OnGetPlayerWorld(const Table& p_reply, const std::string& p_error);
    static void OnPlayerChangeAvatarName(const Table& p_reply, const std::string& p_error);
    static void OnGetTrackData(const Table& p_reply, const std::string& p_error);
    static void OnGetRewardItem(const Table& p_reply, const std::string& p_error);
    static void OnGetReturnedItems(const Table& p_reply, const std::string& p_error);  // the items of a realm that was cleared

    // ---- Random users
    static Shared<UserData> GenerateRandomBotUser(const std::string& p_name = "", const std::string& p_userName = "");
    static Shared<AvatarData> GenerateRandomAvatarData();
    static Shared<ShipData> GenerateRandomShipData();
    static std::string GenerateRandomAvatarName();
    static void InitQuickTestPlayer();  // for tests of a realm without a login

private:
    static void ResetManagers();  // defined in app/LoginResets.cpp
    static void EventLogin(const ServerEvent& p_event);

    static inline int NPC_COUNT = 0;
    static inline bool isInited = false;
};

}  // namespace game
