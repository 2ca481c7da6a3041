/*
 * Manages the pets in a realm: the local player's one, and a list of those of other players. The
 * local pet is announced through a user variable; the same variable, arriving from others,
 * creates, reloads or removes their pets here. Single actions such as eating or expressions travel
 * as separate commands, and are played only on pets that are already listed. Pets are matched by
 * petUserName, which joins owner and pet id, so every place that builds this name must do it in
 * the same way.
 */
#include "game/world/player/WorldHandlerPet.h"

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/GameSessionManager.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerMessage.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/net/sync/SFSSyncPlayerUVTransform.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/PetController.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(WorldHandlerPet)

void WorldHandlerPet::Init(WorldController& p_controller) {
    Parent::Init(p_controller);
    PetManager::LoadPetfoodFromInventory();
    PetManager::LoadPetItemsFromInventory();
}

void WorldHandlerPet::AddEvents() {
    Listen(SFSEventId::USER_EXIT_ROOM, Call<&WorldHandlerPet::EventUserExitRoom>(this));
    Listen(WorldEventId::COMMAND_PET_ACTION, Call<&WorldHandlerPet::EventCommandPetAction>(this));
}

void WorldHandlerPet::CallDestroy() {
    Parent::CallDestroy();
    if (mainPlayerPet) {
        mainPlayerPet->CallDestroy();
        // Set only when a pet was out as the realm closed.
        PetManager::hasLeftPet = true;
    }
    for (PetController& pet : LiveList(remotePlayerPets)) RemoveRemotePlayer(&pet);
    mainPlayerPet = nullptr;
    remotePlayerPets.clear();
}

// ---- The local player's pet

Ref<PetController> WorldHandlerPet::GenerateMainPlayerPet(const Shared<PetData>& p_pet, const Vector3& p_position, const Quaternion& p_rotation) {
    SetMainPlayerPet(PetManager::Instantiate(p_pet, p_position, p_rotation, "Player"));
    // Publishes the pet's record as a user variable, the counterpart of what
    // EventPetVariableUpdate reads for other players.
    UpdatePetData(p_pet, true);
    return mainPlayerPet;
}

// Tries the four diagonals around the owner, along the world's axes, and takes the first with a
// free line at chest height. The line runs 1.3 times as far as the pet will stand: an offset of
// 0.75 is tested to 0.975 on both axes. If all four are blocked, the pet gets the owner's own
// spot, raised by the offset's height.
Vector3 WorldHandlerPet::FindPlaceBeside(const SceneObject& p_owner, const Vector3& p_offset) {
    constexpr float WITH_ROOM = 1.3f;
    const Vector3 chest = p_owner.position() + Vector3::UP, above = p_owner.position() + Vector3::UP * p_offset.y;
    for (const Vector3& side : {Vector3{1, 0, 1}, Vector3{-1, 0, 1}, Vector3{1, 0, -1}, Vector3{-1, 0, -1}}) {
        const Vector3 aside = Scale(side, p_offset);
        if (!Physics::CastLine(chest, chest + aside * WITH_ROOM, LayerHelper::layerMaskMainGroundChecking, Triggers::IGNORE)) return above + aside;
    }
    return above;
}

Ref<PetController> WorldHandlerPet::TakeOut(const Shared<PetData>& p_pet) {
    constexpr Vector3 BESIDE_OWNER{0.75f, 0.1f, 0.75f};
    const Ref<WorldPlayerController> owner = worldController->mainPlayer();
    // Gives null without a main player or where pets aren't allowed. The pet becomes the selected
    // one only after it has really been made.
    if (!owner || !WorldRoomManager::isAllowPet()) return nullptr;
    const Ref<PetController> pet = GenerateMainPlayerPet(p_pet, FindPlaceBeside(owner->object(), BESIDE_OWNER), {});
    if (!pet) return nullptr;
    PetManager::SelectPet(p_pet);
    pet->EquipItems();
    return pet;
}

void WorldHandlerPet::UpdatePetData(const Shared<PetData>& p_pet, bool p_notify) {
    if (p_pet && p_notify) SFSManager::handlerUser().UpdateUserVariables(p_pet->ToPetRemoteVariable());
}

// Only publishes the empty variable; the pet object in the realm is not touched here.
void WorldHandlerPet::RemovePlayerPet(const Shared<PetData>&) { SFSManager::handlerUser().UpdateUserVariables(PetData::ToEmptyPetVariable()); }

// ---- Remote pets

Ref<PetController> WorldHandlerPet::GenerateRemotePlayerPet(const UserData& p_user, const Shared<PetData>& p_pet, const Vector3& p_position,
                                                            const Quaternion& p_rotation, bool p_addToList) {
    const Ref<PetController> pet = PetManager::RemoteInstantiate(p_user, p_pet, p_position, p_rotation);
    UpdatePetReady(pet);
    // A pet that isn't added to the list can't be found by the lookups below, so commands don't
    // reach it and CallDestroy doesn't remove it.
    if (pet && p_addToList) remotePlayerPets.push_back(pet);
    return pet;
}

void WorldHandlerPet::UpdatePetReady(const Ref<PetController>& p_pet) {
    if (!p_pet) return;
    if (p_pet->syncTransform) {
        p_pet->syncTransform->SetFirstSync();
        p_pet->syncTransform->LoadReceiverData();
    }
    p_pet->EnablePhysics(true);
}

void WorldHandlerPet::RemoveRemotePlayer(const Ref<PetController>& p_pet) {
    if (!p_pet) return;
    // The owner's name is read from the pet's record, so this comes before the pet is destroyed.
    PetManager::RemovePetByOwner(p_pet->petData->Owner);
    std::erase(remotePlayerPets, p_pet);
    p_pet->CallDestroy();
}

// One search serves both lookups, with the field to compare passed as a member pointer. The first
// match wins.
static Ref<PetController> FindPet(const std::vector<Ref<PetController>>& p_pets, std::string PetData::*p_field, const std::string& p_value) {
    for (PetController& pet : LiveList(p_pets))
        if ((*pet.petData).*p_field == p_value) return &pet;
    return nullptr;
}

// Ids are stored as text, hence the conversion. The owner isn't compared, so use the name lookup
// when the owner matters.
Ref<PetController> WorldHandlerPet::GetRemotePlayerPet(int p_id) const { return FindPet(remotePlayerPets, &PetData::player_pet_id, ToText(p_id)); }

Ref<PetController> WorldHandlerPet::GetRemotePlayerPet(const std::string& p_petUserName) const {
    return FindPet(remotePlayerPets, &PetData::petUserName, p_petUserName);
}

Ref<PetController> WorldHandlerPet::GetPlayerPet(int p_id) const {
    // The local player's pet is tried first and hides a remote pet with the same id.
    return mainPlayerPet && mainPlayerPet->petData->player_pet_id == ToText(p_id) ? mainPlayerPet : GetRemotePlayerPet(p_id);
}

Ref<PetController> WorldHandlerPet::GetPlayerPet(const std::string& p_petUserName) const {
    return mainPlayerPet && mainPlayerPet->petData->petUserName == p_petUserName ? mainPlayerPet : GetRemotePlayerPet(p_petUserName);
}

void WorldHandlerPet::EventPetVariableUpdate(const Shared<UserData>& p_user, const ServerUser& p_sfsUser) {
    if (!isReady() || !p_user || p_user->isMe) return;
    const Value& value = p_sfsUser.variables.Find(SFSVariable::PET);
    // Anything but a table means that the user has no pet out.
    if (!value.Is<Table>()) return RemovePetOf(p_user->username);
    // Another player's data may be malformed. Such an error is logged and goes no further, and
    // since the record is read before any pet is replaced, a record that can't be read leaves the
    // shown pet in place.
    try {
        ShowRemotePet(p_user, value.As<Table>());
    } catch (const DataError& error) {
        SFSManager::LogFault("pet", Text(p_user->username, " shows no proper pet: ", error.what()));
    }
}

// Lets another player's pet sleep that had fallen asleep before we came, or has changed its clothes since.
static void LetSleepOn(PetController& p_pet) {
    // The second test keeps an idle action that is already running from being started over.
    if (p_pet.petData->petEmote != PetEmote::Asleep || p_pet.IsDoingIdleAction()) return;
    if (const Shared<PetActionData> sleep = p_pet.GetAction(PetController::SLEEP)) p_pet.OnCommand(sleep, nullptr);
}

// Shows a user's pet, in place of any other pet that the user had out.
void WorldHandlerPet::ShowRemotePet(const Shared<UserData>& p_user, const Table& p_object) {
    constexpr float DISTANCE = 2;  // the distance at which the pet follows
    const Ref<WorldPlayerController> owner = worldController->handlerPlayer->GetRemotePlayer(p_user->username);
    if (!WorldRoomManager::isAllowPet() || !owner) return;
    const auto record = std::make_shared<PetData>();
    record->LoadRemoteSFSObject(p_object);
    record->Owner = p_user->username;
    // Owner "Player1" with pet id 7 gives "Player1_7", the name that EventCommandPetAction builds
    // from a command.
    record->petUserName = Text(record->Owner, "_", record->player_pet_id);

    if (const Ref<PetController> pet = GetRemotePlayerPet(record->petUserName)) {
        // The same pet is already out, so it is reloaded in place. Its current emote is carried
        // over, because LetSleepOn uses it to tell whether the pet should go on sleeping.
        record->petEmote = pet->petData->petEmote;
        PetManager::RemoteReloadPet(record);
        pet->LoadModel(Shared<PetData>(record));
        return LetSleepOn(*pet);
    }
    // The old pet is looked up by its owner, so it has to go before the new one is made for the
    // same owner.
    RemovePetOf(p_user->username);
    const Vector3 position = owner->object().position() + Vector3(1, 0.05f, 1);
    const Ref<PetController> pet = GenerateRemotePlayerPet(*p_user, record, position, {}, true);
    if (!pet) return;
    pet->SetOwnerTransform(&owner->object());
    pet->SetLocomotionTarget(&owner->object(), DISTANCE, false, StopTrigger::OWNER);
}

void WorldHandlerPet::RemovePetOf(const std::string& p_userName) {
    // Goes from owner to record to pet. Without a record nothing happens, and RemoveRemotePlayer
    // accepts null if the pet isn't listed.
    if (const Shared<PetData> record = PetManager::GetPetByPetOwner(p_userName)) RemoveRemotePlayer(GetRemotePlayerPet(record->petUserName));
}

void WorldHandlerPet::EventUserExitRoom(const Shared<ServerUser>& p_user, const Shared<ServerRoom>&) {
    if (!isReady() || p_user->isItMe || !PetManager::GetPetByPetOwner(p_user->name)) return;
    DbLog::Log("despawn pet when existing");
    RemovePetOf(p_user->name);
}

// ---- Expressions and commands

void WorldHandlerPet::SendPetExpression(const PetData& p_pet, PetEmote p_emote) {
    // The emote is sent as its number in text, which the receiver compares with the numbers it
    // knows.
    SendPetCommand(p_pet, PetActionDAO::DO_EXPRESSION, ToText(static_cast<int>(p_emote)));
}

void WorldHandlerPet::SendPetCommand(const PetData& p_pet, const std::string& p_command, const std::string& p_data, bool p_processLocal) {
    const Shared<PetActionDAO> command = PetActionDAO::GetNewDAO();
    command->Set(PlayerManager::userName(), p_pet.player_pet_id, p_command, p_data);
    SendPetCommand(command, p_processLocal);
}

void WorldHandlerPet::SendPetCommand(const Shared<PetActionDAO>& p_command, bool p_processLocal) {
    // The local dispatch also reaches EventCommandPetAction, which drops it because the sender is
    // the local player.
    if (p_processLocal) EventManager::DispatchEvent(WorldEventId::COMMAND_PET_ACTION, p_command);
    SFSManager::handlerMessage().SendPetAction(*p_command);
}

// The pet's movement comes with its transform, so only its actions are shown here. Implausible ones are ignored.
void WorldHandlerPet::EventCommandPetAction(const Shared<PetActionDAO>& p_command) const {
    const Shared<UserData> sender = PlayerManager::GetUser(p_command->user);
    if (!sender || sender->isMe) return;
    const Ref<PetController> pet = GetRemotePlayerPet(Text(p_command->user, "_", p_command->petId));
    if (!pet) return;
    if (p_command->action == PetActionDAO::DO_EXPRESSION) {
        // Comparing texts instead of parsing means that "abc", "03" or a number outside the range
        // matches nothing. Numbers without a named emote are skipped too.
        for (int emote = 0; emote <= LAST_NAMED_VALUE<PetEmote>; ++emote)
            if (ToText(emote) == p_command->data && !NameOf(static_cast<PetEmote>(emote)).empty())
                pet->OnChangeExpression(static_cast<PetEmote>(emote));
        return LetSleepOn(*pet);
    }
    if (p_command->action == PetActionDAO::TAKE_TOY) return pet->TakeToy();
    if (p_command->action == PetActionDAO::EAT) {
        // An unknown food id is ignored; otherwise the pet eats a single portion.
        if (const Shared<PetFoodVO> food = PetManager::GetPetFoodVO(p_command->data)) pet->OnEat(std::make_shared<PetFoodData>(food, 1), nullptr);
        return;
    }
    // For the remaining commands the data names a slot, which is looked up among this pet's own
    // actions, so a slot it doesn't have ends here.
    const Shared<PetActionData> action = pet->petData->GetPetActionBySlot(p_command->data);
    if (!action) return;
    if (p_command->action == PetActionDAO::CANCEL_ACTION) pet->CancelCommand(sender, action, nullptr);
    // A cancel command has done its work above and returns here, as do unknown commands.
    if (p_command->action != PetActionDAO::DO_ACTION) return;
    pet->OnCommand(sender, action, nullptr);
    if (const Ref<PetController> own = PetManager::currentPlayerPet)
        GameSessionManager::TrackPetActions(action->action_id, own->petData->name, own->petData->Pet->petType == PetType::DRONE);
}

}  // namespace game
