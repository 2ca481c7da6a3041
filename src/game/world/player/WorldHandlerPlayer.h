#pragma once

#include <string>
#include <vector>

#include "game/world/realm/RealmPlayers.h"
#include "game/world/realm/SpawnPoint.h"

namespace game {

class CharacterActionDAO;
class CharacterBaseController;
class FoodVO;
class HoldItemDAO;
class LootProperties;
class RewardItemDAO;
class WorldDivePlayerController;
class WorldObject;
class WorldRoomProcess;
struct LockPositionData;
struct WorldSubRoomInfo;

// Owns the avatars of a realm: the local player's, those of the other users in the server room, and for two seconds those of users
// who have left. A remote avatar is created hidden, is shown once its user is ready, and follows the user's variables from then on.
// Seats, held items and loot, which the server confirms, have a source file each.
class WorldHandlerPlayer : public RealmPlayers<WorldHandlerBase, WorldPlayerController> {
    EXPOSE(WorldHandlerPlayer, RealmPlayers)
public:
    Ref<WorldDivePlayerController> mainPlayerDiver;      // only during a sky dive
    std::vector<Ref<WorldPlayerController>> npcPlayers;  // avatars of users who have left

    Ref<WorldRoomProcess> roomProcess() const;  // null in a realm without social games

    // ---- The main player
    WorldPlayerController& GenerateMainPlayer(bool p_withDiveControl);  // hidden, without physics or control
    void InitMainPlayerReady();                                         // others see the player from now on
    void TeleportMainPlayer(const SpawnPoint& p_point);                 // puts them next to the point if somebody stands there; also moves the camera
    void SetPlayerPosition(const Vector3& p_position) const;            // moves the player exactly there, out of any seat or machine
    void SetPlayerRotation(const Quaternion& p_rotation) const;
    void SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room);
    void SendPlayerInGame(const std::string& p_gameId) const;
    void PrepareSwitchWorldRoom() { RemoveEvents(); }

    // ---- All players
    using RealmPlayers::GetPlayer;
    Ref<WorldPlayerController> GetPlayer(const std::string& p_userName, bool p_includeLeaving) const;
    Ref<WorldPlayerController> GetNPCPlayer(const std::string& p_userName) const;
    bool GetIsFirstPlayer() const;  // by login name; true on exactly one client of the room. GetAgentHost tells who steers the enemies.

    WorldPlayerController& GenerateRemotePlayer(const Shared<UserData>& p_user, bool p_addToList = true);  // hidden until its user is ready
    void CheckPlayersOutOfRange();                                         // deactivates avatars that are far away; does so every two seconds at most
    virtual void CheckReloadIdleUsers(const ServerRoom&, const Names&) {}  // idle users have no avatars

    // Tells the room of a gesture or pose of the main player, whose own avatar shows it too if it is processed locally.
    static void SendCharacterAction(const Shared<CharacterActionDAO>& p_action, bool p_processLocal = true);
    static void SendCharacterAction(const std::string& p_action, const std::string& p_data, bool p_processLocal = true);

    static void ShowLoginNames(bool p_areShown);  // over the players' heads, for moderators

    // ---- Food. What does not fit into the hand waits, if need be until the player arrives in the next realm.
    static constexpr const char* HANDS_ARE_FULL = "Your hands are full. You'll get it afterwards.";
    static bool GiveFood(const FoodVO& p_food);  // returns whether the player gets it now
    void PutFoodAway() const;                    // because the hand is needed for something else
    void UnpackFood() const;

    // ---- Loot
    static inline float LOOT_CHECK_TIME = 60;  // seconds of moving, or of digging in a player's realm, between two requests for loot
    std::string currentArea;                   // the area of the LootTriggers that the player is in, as "temple"; empty outside
    void SetCurrentArea(const std::string& p_area) { currentArea = p_area; }
    // Flies an object from the world to a place of the interface, as the picture of its item; without one, as for a coin, it is the object that
    // flies.
    Routine StartMoveObject(Shared<ItemVO> p_item, Ref<SceneObject> p_object, Ref<SceneObject> p_target, float p_flightsPerSecond,
                            Callback<void()> p_onComplete);

    void AddEvents() override;
    void OnWorldReady() override;
    void CallDestroy() override;
    void OnFrame() override;

private:
    void AddRemotePlayer(const Shared<UserData>& p_user) override { GenerateRemotePlayer(p_user); }
    void RemoveRemotePlayer(const Player& p_player) override;
    void UpdatePlayer(WorldPlayerController& p_player, const ServerUser& p_user, const Names& p_changed) override;

    void ChooseShadows() const;
    WorldPlayerController& GeneratePlayer(const Ref<SceneObject>& p_template, const std::string& p_prefix, const Shared<UserData>& p_user);
    void StepAsideLater();
    void StepAside(const Vector3& p_arrival);
    std::vector<Vector3> GetOtherPositions(bool p_onlyEarlier = false) const;  // p_onlyEarlier leaves out players who came online later

    void EventTestSpawnPlayer(int p_count, bool p_near);
    void UpdateNPCPlayers();
    void RemoveNPCPlayer(WorldPlayerController& p_player) const;

    void EventUpdatePlayerAvatar(const UserData& p_user) const;
    void EventUpdatePlayerAvatarName() const;
    void UpdatePlayerReady(WorldPlayerController& p_player) const;
    void UpdatePlayerSubRoom(WorldPlayerController& p_player) const;
    static void UpdatePlayerAvatar(WorldPlayerController& p_player);

    void EventCommandCharacterAction(const Shared<CharacterActionDAO>& p_action) const;

    SceneObject& GetTarget(const Ref<SceneObject>& p_target) const;  // a seat or item event without a target is about the main player

    void EventPlayerLockPosition(const Ref<SceneObject>& p_target, const Shared<LockPositionData>& p_seat, bool p_isRequest);
    void EventPlayerUnlockPosition(const Ref<SceneObject>& p_target, const Shared<LockPositionData>& p_seat, bool p_isRequest) const;
    void EventExtensionPlayerLockPosition(const Table& p_reply, const std::string& p_error);
    void ReloadPlayerLockPosition(SceneObject& p_target, const Value& p_seat) const;

    void EventPlayerHoldItem(const Ref<SceneObject>& p_target, const Shared<HoldItemDAO>& p_item, bool p_isRequest) const;
    void EventPlayerUnholdItem(const Ref<SceneObject>& p_target, const Shared<HoldItemDAO>&, bool p_isRequest) const;
    void EventPlayerActionOnHoldItem(const Ref<SceneObject>& p_target, const std::string& p_action, bool p_isRequest);
    void EventExtensionPlayerHoldItem(const Table& p_reply, const std::string& p_error) const;
    static void ReloadPlayerHoldItem(SceneObject& p_target, const Value& p_item);
    void RequestHoldItem(HoldItemDAO& p_item) const;
    void PutIntoHand(WorldPlayerController& p_player, const Shared<HoldItemDAO>& p_item) const;
    Ref<WorldObject> FindOrGenerateObject(const WorldPlayerController& p_holder, const HoldItemDAO& p_item) const;
    void DropHoldItem(WorldPlayerController& p_player) const;
    bool areHandsBusy() const;
    void OnPlayerEatFoodComplete(CharacterBaseController& p_character, const Shared<HoldItemDAO>& p_item) const;

    void UpdateLoot();
    void CheckLoot();
    void EventGetLootingReward(const std::vector<Shared<RewardItemDAO>>& p_rewards, const std::string&, const Table&);
    Routine GiveLootInTurn(std::vector<Shared<RewardItemDAO>> p_rewards);
    void GiveLoot(const Shared<RewardItemDAO>& p_reward);
    LootProperties& LiftIntoHolder(const Shared<ItemVO>& p_item, SceneObject& p_object) const;
    void CollectLoot(Shared<RewardItemDAO> p_reward);

    Shared<LockPositionData> requestedSeat;              // until the server answers
    Vector3 seatRequestedAt;                             // the player's position
    double lastCheckPlayers = 0;                         // real time
    float lootTimer = 0;                                 // seconds
    std::vector<Shared<RewardItemDAO>> uncollectedLoot;  // credited on arrival, or when the realm is left
};

}  // namespace game
