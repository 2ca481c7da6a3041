// The PetManager's pets in the realm: the local player's, and those that other players have out.
#include <algorithm>

#include "engine/data/Find.h"
#include "game/core/DbLog.h"
#include "game/data/PlayerManager.h"
#include "game/net/sync/SFSSyncPlayerUVTransform.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/PetAIBehaviour.h"
#include "game/pets/actor/PetController.h"
#include "game/world/player/WorldHandlerPet.h"
#include "game/world/realm/WorldController.h"

namespace game {

// The pet handler of the current realm; none outside of realms.
Ref<WorldHandlerPet> PetManager::worldHandlerPet() {
    const Ref<WorldController> realm = WorldController::instance;
    return realm ? realm->handlerPet : nullptr;
}

// The other overloads build on this one, which returns null if the record, its catalogue entry or
// the prefab is missing. The entry is looked up again by id at each call and stored in the record,
// even when the lookup finds nothing.
Ref<PetController> PetManager::Instantiate(const Pet& p_pet, const Vector3& p_position, const Quaternion& p_rotation) {
    if (!p_pet) return nullptr;
    p_pet->Pet = GetPetVO(p_pet->id);
    if (!p_pet->Pet || !p_pet->Pet->petControllerPrefab) return nullptr;
    const Ref<PetController> pet = p_pet->Pet->petControllerPrefab->Instantiate(p_position, p_rotation).Get<PetController>();
    // The controller is handed its record here. Synchronise reads the pet's id back from the
    // controller's petData, so it can only follow this call.
    pet->LoadModel(p_pet);
    if (pet->locomotion)
        pet->locomotion->SetLocomotionType(p_pet->Pet->petType == PetType::DRONE ? LocomotionType::Aerial : LocomotionType::Grounded);
    return pet;
}

static void Synchronise(PetController& p_pet, const std::string& p_owner, bool p_isSender, SFSSyncMode p_mode) {
    // The object's name contains the id of the sync transform, so the transform has to be assigned
    // first.
    p_pet.AssignSyncTransform(SFSSyncPetUVTransform::PetSync(&p_pet.object(), p_owner, p_pet.petData->player_pet_id, p_isSender, p_mode));
    p_pet.object().name = Text(p_isSender ? "MainPlayerPet_" : "RemotePlayerPet_", p_pet.syncTransform->id);
}

static void BecomePlayerPet(const Ref<PetController>& p_pet, const std::string& p_ownerTag, SFSSyncMode p_mode) {
    // A pet that could not be created leaves currentPlayerPet as it was.
    if (!p_pet) return;
    p_pet->SetOwnerTransform(SceneObject::FindTagged(p_ownerTag));
    Synchronise(*p_pet, PlayerManager::userName(), true, p_mode);
    PetManager::currentPlayerPet = p_pet;
}

// Unlike the overload that takes an id, this one uses SFSSyncMode::NONE and lets the pet be
// controlled at once.
Ref<PetController> PetManager::Instantiate(const Pet& p_pet, const Vector3& p_position, const Quaternion& p_rotation, const std::string& p_ownerTag) {
    const Ref<PetController> pet = Instantiate(p_pet, p_position, p_rotation);
    BecomePlayerPet(pet, p_ownerTag, SFSSyncMode::NONE);
    if (pet) pet->locomotion->isControlable = true;
    return pet;
}

Ref<PetController> PetManager::Instantiate(const std::string& p_petId, const Vector3& p_position, const Quaternion& p_rotation,
                                           const std::string& p_ownerTag) {
    const Ref<PetController> pet = Instantiate(GetPetById(p_petId), p_position, p_rotation);
    BecomePlayerPet(pet, p_ownerTag, SFSSyncMode::EXTRAPOLATION);
    return pet;
}

Ref<PetController> PetManager::RemoteInstantiate(const UserData& p_user, const Pet& p_pet, const Vector3& p_position, const Quaternion& p_rotation) {
    if (!p_pet) return nullptr;
    p_pet->isMe = false;
    LoadActionsToPet(*p_pet);
    const Ref<PetController> pet = Instantiate(p_pet, p_position, p_rotation);
    if (!pet) return nullptr;
    Synchronise(*pet, p_user.username, false, SFSSyncMode::EXTRAPOLATION);
    // The movement comes from the owner's client, so physics, the pet's AI and both control flags
    // are switched off. Left on, they could move the pet against the received data.
    pet->EnablePhysics(false);
    pet->syncTransform->EventReceiveSyncTarget = Call<&PetController::EventReceiveSyncTarget>(pet.Get());
    if (pet->petAI) pet->petAI->enabled = false;
    pet->locomotion->isControlable = pet->locomotion->aiControlled = false;
    // The record is entered only once the pet exists in the realm, and it replaces an earlier one
    // of the same user.
    allPets[p_user.username] = p_pet;
    return pet;
}

Ref<PetController> PetManager::RemoteInstantiate(const UserData& p_user, const std::string& p_id, const std::string& p_playerPetId,
                                                 const Vector3& p_position, const Quaternion& p_rotation) {
    const auto pet = std::make_shared<PetData>();
    // Only the two ids are known here, so the record is loaded with an empty table.
    pet->Load(p_id, p_playerPetId, {});
    return RemoteInstantiate(p_user, pet, p_position, p_rotation);
}

void PetManager::RemoteReloadPet(const Pet& p_pet) {
    p_pet->isMe = false;
    LoadActionsToPet(*p_pet);
    // Only the record is exchanged; a controller that is already in the realm is not touched here.
    allPets[p_pet->Owner] = p_pet;
}

void PetManager::AddToAllPet(const Pet& p_pet) {
    // A record that the owner already has is kept, whereas RemoteReloadPet overwrites it. Only a
    // new entry is logged.
    if (allPets.try_emplace(p_pet->Owner, p_pet).second) DbLog::Log(Text("adding ", p_pet->Owner, "'s", p_pet->player_pet_id));
}

void PetManager::RemovePetByOwner(const std::string& p_owner) {
    DbLog::Log("removing pet owned by : " + p_owner);
    // This copy of the shared pointer keeps the record alive during the erase, even if p_owner
    // refers to the record's own Owner string.
    const Pet pet = GetPetByPetOwner(p_owner);
    if (!pet) return;
    DbLog::Log(Text("removing ", p_owner, "'s", pet->player_pet_id));
    allPets.erase(p_owner);
}

PetManager::Pet PetManager::GetPetByPetOwner(const std::string& p_owner) { return FindAt(allPets, p_owner); }

PetManager::Pet PetManager::GetPetByPetUserName(const std::string& p_petUserName) {
    // The map is keyed by owner, so a search by the pet's user name goes through the entries in
    // turn. If two pets share the name, the one whose owner sorts first is returned.
    const auto found = std::ranges::find_if(allPets, [&](const auto& p_entry) { return p_entry.second->petUserName == p_petUserName; });
    return found == allPets.end() ? nullptr : found->second;
}

}  // namespace game
