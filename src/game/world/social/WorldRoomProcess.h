#pragma once

#include <string>
#include <vector>

#include "engine/render/Texture.h"
#include "game/avatar/AvatarItems.h"
#include "game/core/EventManager.h"
#include "game/world/realm/WorldRoomInfo.h"

namespace engine {
enum class InvitationReply;
struct ServerUser;
}  // namespace engine

namespace game {

class BaseballController;
class CharacterBaseController;
class ParkRideController;
class SocialGameActionDAO;
class UserData;
class WorldPlayerController;

// The content of a realm in which players do things together: catch, snowball fights, snow angels, dances and park rides. Every client
// carries out each player's actions, which arrive as SocialGameActionDAO records. What somebody holds is in their variables as well, for
// those who come later.
class WorldRoomProcess : public WorldRoomInfo {
    EXPOSE(WorldRoomProcess, WorldRoomInfo, baseballEquipment, snowOutfit, catchGameIcon, snowballTemplate, baseballTemplate, snowballTargetTexture,
           baseballTargetTexture, danceFloorTemplate, ferrisWheelRide, pirateShipRide, octopusRide)
public:
    using Player = Ref<WorldPlayerController>;

    Ref<WorldController> worldController;
    Shared<AccessoriesVO> baseballEquipment;  // the glove of those who play catch
    Shared<AccessoriesVO> snowOutfit;         // optional: what everybody wears here
    Ref<SceneObject> catchGameIcon, snowballTemplate, baseballTemplate, danceFloorTemplate;
    Shared<Texture> snowballTargetTexture, baseballTargetTexture;  // optional: the mouse's pointer with a ball in hand
    Ref<ParkRideController> ferrisWheelRide, pirateShipRide, octopusRide;

    using WorldRoomInfo::Init;
    void Init(WorldController& p_controller) override;
    void OnWorldReady() override;
    void CallDestroy() override;

    virtual void AddEvents();
    virtual void RemoveEvents() { listeners.Clear(); }
    virtual void AddPlayer(const Player& p_player);     // called when a remote avatar is ready
    virtual void RemovePlayer(const Player& p_player);  // called when a remote avatar is removed

protected:
    template <class... Values> void Listen(EventId<Values...> p_id, const EventListener<Values...>& p_listener) { listeners.Add(p_id, p_listener); }

private:
    void EventUserVariablesUpdate(const Shared<ServerUser>& p_user, const std::vector<std::string>& p_changed);
    void EventSocialGameAction(const Shared<SocialGameActionDAO>& p_action);
    void EventRecieveSocialGameInviteReply(const Shared<UserData>& p_user, InvitationReply p_reply, const Table&);
    void RefuseInvitationsWhilePlaying();
    void EndInvitations();  // ends the invitations to the games of this realm, when the player leaves it

    // ---- Whoever takes a ball or a weapon has empty hands
    static void DropSnowball(WorldPlayerController& p_player);
    void DoTakeWeapon(const Player& p_player);

    // ---- Catch
    void RepeatCatch() const;
    void DoPlayBaseball(const Player& p_player, bool p_isHost);
    void DoLeaveBaseball(const Player& p_player);
    void SetBaseBallController(const Player& p_player, const SocialGameActionDAO& p_action);
    void JoinBall(WorldPlayerController& p_player, WorldPlayerController& p_host) const;
    void ShowPlayCatchIcon(const Player& p_player) const;
    static void DestroyPlayCatchIcon(const Player& p_player);
    void GenerateBaseball(WorldPlayerController& p_player) const;
    void EquipBaseballEquipment(WorldPlayerController& p_player, bool p_isHost);
    void UnequipBaseballEquipment(WorldPlayerController& p_player);
    static void OnPartnerLeft(const WorldPlayerController& p_partner, BaseballController& p_ball, WorldPlayerController& p_owner);
    Ref<BaseballController> FindBall(const WorldPlayerController& p_player) const;
    void DoBaseballPickup(const Player& p_player, const SocialGameActionDAO& p_action);
    void DoThrowBaseball(const Player& p_player, const SocialGameActionDAO& p_action);
    Routine ThrowBaseball(Player p_player, Ref<BaseballController> p_ball);

    // ---- Snow
    void DoSnowBallPickUp(const Player& p_player) const;
    void GenerateSnowBall(WorldPlayerController& p_player) const;
    void DoThrowSnowBall(const Player& p_player);
    Routine ThrowSnowBall(Player p_player);
    void MakeSnowAngel(const Player& p_player);
    static Routine KeepPetAside(Player p_player);

    // ---- Dances and rides
    void DoFlashDance(const Player& p_player);
    static void StartParkRide(const Ref<ParkRideController>& p_ride, const std::string& p_since);

    std::vector<Player> AllPlayers() const;
    void AllowMovement(const Player& p_player, bool p_allow) const;
    static void SetGameCursor(const Shared<Texture>& p_texture);
    void DressPlayer(const WorldPlayerController& p_player);  // now, and whenever the player changes their look
    void PutOnOutfit(CharacterBaseController& p_character) const;

    EventListeners listeners;
    int danceFloors = 0;  // lit up so far
};

}  // namespace game
