#pragma once

#include "game/Engine.h"
#include "game/minigames/arcade/spacehunter/PlayerController.h"

namespace game::arcade::spacehunter {

enum class ItemType { COIN, MAGNET, HEART, DOUBLE_BULLET, TRIBBLE_BULLET };

// A coin or a power-up that an enemy has dropped. It spins until the ship flies over it. The magnet attracts coins.
class ItemController : public Component {
    EXPOSE(ItemController, Component, itemType, reach, minRotatingSpeed, maxRotatingSpeed)
public:
    ItemType itemType = ItemType::COIN;
    float reach = 2.6f;                                    // the distance to the ship at which it is collected
    float minRotatingSpeed = 150, maxRotatingSpeed = 350;  // degrees a second

    void OnEnable() override;
    void OnFrame() override;

private:
    void Collect(PlayerController& p_player) const;
    float rotatingSpeed = 0;
};

}  // namespace game::arcade::spacehunter
