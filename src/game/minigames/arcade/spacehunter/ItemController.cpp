/*
 * Spins a dropped item and checks its distance to the ship in each frame. Within reach it is
 * switched off and its effect is passed to the player or, for a coin, to the game manager.
 */
#include "game/minigames/arcade/spacehunter/ItemController.h"

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/minigames/arcade/spacehunter/IngameManager.h"

namespace game::arcade::spacehunter {

REGISTER(ItemController)

void ItemController::OnEnable() { rotatingSpeed = Random::Float(minRotatingSpeed, maxRotatingSpeed); }

void ItemController::OnFrame() {
    constexpr float MAGNET_REACH = 60, MAGNET_SPEED = 30;
    PlayerController& player = *IngameManager::instance->player;
    const Vector3 place = object().position(), ship = player.object().position();
    const float distance = Distance(place, ship);
    object().SetRotation(Quaternion::About(Vector3::UP, rotatingSpeed * Clock::delta()) * object().rotation());
    // A destroyed ship keeps its position, so without the check for life it would still collect
    // items. Coins beyond the reach but within 60 units move closer at 30 units a second while the
    // magnet works.
    if (player.isAlive() && distance < reach) Collect(player);
    else if (itemType == ItemType::COIN && player.IsOnMagnetMode() && distance <= MAGNET_REACH)
        object().SetPosition(MoveTowards(place, ship, MAGNET_SPEED * Clock::delta()));
}

void ItemController::Collect(PlayerController& p_player) const {
    // The item is used up even if it has no effect, such as a heart at full health.
    object().SetActive(false);
    switch (itemType) {
        case ItemType::COIN: IngameManager::instance->CollectCoin(object().position()); break;
        case ItemType::MAGNET: p_player.EnableMagnetMode(); break;
        case ItemType::HEART: p_player.HealHealth(); break;
        case ItemType::DOUBLE_BULLET: p_player.EnableMultipleBulletsMode(2); break;
        case ItemType::TRIBBLE_BULLET: p_player.EnableMultipleBulletsMode(3); break;
    }
}

}  // namespace game::arcade::spacehunter
