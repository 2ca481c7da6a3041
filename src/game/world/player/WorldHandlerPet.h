#pragma once

#include <string>
#include <vector>

#include "game/pets/PetData.h"
#include "game/world/realm/WorldHandlerBase.h"

namespace engine {
struct ServerRoom;
struct ServerUser;
}  // namespace engine

namespace game {

class PetController;
class UserData;

// Shows the pets of a realm: the one that the local player has taken out, and those of the other users, whose user variable "pet" says so. It also
// carries what the pets do and feel from player to player.
class WorldHandlerPet : public WorldHandlerBase {
    EXPOSE(WorldHandlerPet, WorldHandlerBase)
public:
    Ref<PetController> mainPlayerPet;
    std::vector<Ref<PetController>> remotePlayerPets;  // in order of appearance

    void Init(WorldController& p_controller) override;
    void AddEvents() override;
    void CallDestroy() override;

    // ---- The local player's pet
    static Vector3 FindPlaceBeside(const SceneObject& p_owner, const Vector3& p_offset);  // or on another side, if there is a wall
    Ref<PetController> GenerateMainPlayerPet(const Shared<PetData>& p_pet, const Vector3& p_position, const Quaternion& p_rotation);
    Ref<PetController> TakeOut(const Shared<PetData>& p_pet);  // puts the pet beside the player, with its items; null where pets are not allowed
    void SetMainPlayerPet(const Ref<PetController>& p_pet) { mainPlayerPet = p_pet; }
    void UpdatePetData(const Shared<PetData>& p_pet, bool p_notify);  // sends the pet's new look to the other players
    void RemovePlayerPet(const Shared<PetData>& p_pet);               // tells the other players that the pet has been put away

    // ---- Remote pets
    Ref<PetController> GenerateRemotePlayerPet(const UserData& p_user, const Shared<PetData>& p_pet, const Vector3& p_position,
                                               const Quaternion& p_rotation, bool p_addToList);
    static void UpdatePetReady(const Ref<PetController>& p_pet);
    void RemoveRemotePlayer(const Ref<PetController>& p_pet);
    Ref<PetController> GetRemotePlayerPet(int p_id) const;  // the first with that player_pet_id; other owners may have one, too
    Ref<PetController> GetRemotePlayerPet(const std::string& p_petUserName) const;
    Ref<PetController> GetPlayerPet(int p_id) const;  // these two also find the local player's pet
    Ref<PetController> GetPlayerPet(const std::string& p_petUserName) const;
    void EventPetVariableUpdate(const Shared<UserData>& p_user, const ServerUser& p_sfsUser);

    // ---- Expressions and commands, for everybody in the realm
    static void SendPetExpression(const PetData& p_pet, PetEmote p_emote);
    static void SendPetAction(const PetData& p_pet, const std::string& p_slot) { SendPetCommand(p_pet, PetActionDAO::DO_ACTION, p_slot); }
    static void SendCancelPetAction(const PetData& p_pet, const std::string& p_slot) { SendPetCommand(p_pet, PetActionDAO::CANCEL_ACTION, p_slot); }
    static void SendPetCommand(const PetData& p_pet, const std::string& p_command, const std::string& p_data, bool p_processLocal = true);
    static void SendPetCommand(const Shared<PetActionDAO>& p_command, bool p_processLocal = true);

private:
    void ShowRemotePet(const Shared<UserData>& p_user, const Table& p_object);
    void RemovePetOf(const std::string& p_userName);
    void EventUserExitRoom(const Shared<ServerUser>& p_user, const Shared<ServerRoom>&);
    void EventCommandPetAction(const Shared<PetActionDAO>& p_command) const;
};

}  // namespace game
