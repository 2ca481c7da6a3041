#include "game/minigames/restaurant/staff/ChairManager.h"

#include "engine/object/Register.h"
#include "engine/physics/RigidBody.h"
#include "game/minigames/restaurant/RestaurantPlayerController.h"

namespace game::restaurant {

REGISTER(GameChair)
REGISTER(ChairManager)

void GameChair::OnCreate() {
    defaultPosition = landingSpot;
    if (!boxCollider) boxCollider = object().Get<Collider>();
}

void GameChair::Meet(SceneObject& p_other) {
    const Ref<CharacterLocomotion> locomotion = p_other.tag == "Player" ? p_other.Get<CharacterLocomotion>() : nullptr;
    if (locomotion && locomotion->isSit && IsSeatOf(p_other)) OnCollisionPlayer(p_other, *locomotion);
}

// The avatar of a remote player may still be on its way to the seat, and touch other chairs.
bool GameChair::IsSeatOf(const SceneObject& p_player) const {
    constexpr float TOLERANCE = 0.3f;  // metres
    const auto player = p_player.Get<RestaurantPlayerController>();
    const bool isRemote = player && !player->isMe() && player->syncTransform;
    return !isRemote || Distance(player->syncTransform->lastPos, object().position()) < TOLERANCE;
}

void GameChair::OnCollisionPlayer(SceneObject& p_player, CharacterLocomotion& p_locomotion) {
    charLoco = &p_locomotion;
    boxCollider->enabled = false;
    p_player.SetPlace(object().position(), object().rotation());
    p_player.Get<RigidBody>()->isKinematic = true;
}

// Frees the chair when its player has moved away, as nobody can keep one chair and sit on another.
void GameChair::OnFrame() {
    constexpr float REACH = 1;
    if (charLoco && Distance(charLoco->object().position(), object().position()) > REACH) charLoco = nullptr;
    if (!charLoco) boxCollider->enabled = true;
}

void GameChair::Free() {
    charLoco->object().SetPosition(GetDefaultPosition().position);
    charLoco = nullptr;
    boxCollider->enabled = true;
}

void ChairManager::LeaveChair(const std::string& p_userName) {
    for (const Ref<GameChair>& chair : object().GetAllInChildren<GameChair>())
        if (chair->charLoco && chair->charLoco->object().Get<RestaurantPlayerController>()->userName() == p_userName) chair->Free();
}

}  // namespace game::restaurant
