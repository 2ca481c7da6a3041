// Steps that control the player's pet without the pet hub.

#include "game/avatar/ModelCharacterController.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/ModelPetController.h"
#include "game/pets/actor/PetAnimatorController.h"
#include "game/pets/actor/PetController.h"
#include "game/world/player/WorldHandlerPet.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "playthrough/client/Target.h"
#include "playthrough/client/Vocabulary.h"

namespace playthrough {

using namespace game;

// Takes out a fully trained pet, which the server does not know.
static void TakeOut(std::string p_kind, std::string p_name) {
    const auto pet = std::make_shared<PetData>(ItemManager::GetItem(p_kind).As<PetVO>(), "9001", PlayerManager::userName(), p_name, 0, false);
    // The pet's id is the kind as the script wrote it, so it replaces whatever id the constructor
    // has set.
    pet->id = p_kind;
    pet->isMe = true;
    // The order matters: the actions are loaded first, the loop then raises the progress of each
    // one, and the pet is only taken out once it is trained.
    PetManager::LoadActionsToPet(*pet);
    for (const auto& action : pet->petActions) action->UpdateProgress(5);
    PetManager::worldHandlerPet()->TakeOut(pet);
}
STEP("take out $pet called $name", TakeOut)

static void TellPet(std::string p_action) {
    // This needs a pet that is already out, from "take out" or from normal play, since the current
    // pet is dereferenced directly.
    PetController& pet = *PetManager::currentPlayerPet;
    pet.OnCommand(PlayerManager::playerData(), pet.GetAction(p_action), nullptr);
}
STEP("tell the pet to $action", TellPet)

static void PutAway() { PetManager::currentPlayerPet->CallDestroy(); }
STEP("put the pet away", PutAway)

static std::string TrickOf(Target p_pet) {
    // The action is null while the pet does no trick, so it is checked before its name is read.
    const Shared<PetActionVO> action = p_pet.object().Get<PetController>()->modelController->animator->CurrentAction;
    return action ? action->actionName : "";
}
QUERY("trick of $pet", TrickOf)

}  // namespace playthrough
