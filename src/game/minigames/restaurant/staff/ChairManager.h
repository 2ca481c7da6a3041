#pragma once

#include <string>

#include "game/character/CharacterLocomotion.h"
#include "game/world/realm/SpawnPoint.h"

namespace game::restaurant {

// A seat at a table. It takes hold of a seated player who touches it, and lets go through the ChairManager.
class GameChair : public Component, public SpawnAreas {
    EXPOSE(GameChair, Component, landingSpot, boxCollider, room, spawnPositions)
public:
    Ref<CharacterLocomotion> charLoco;  // of who sits here
    Ref<Collider> landingSpot;          // where they stand afterwards: the default area
    Ref<Collider> boxCollider;

    bool isTaken() const { return charLoco && charLoco->isSit; }
    void Free();  // whoever sits here gets up

    void OnCreate() override;
    void OnFrame() override;
    void OnContactBegin(SceneObject& p_other) override { Meet(p_other); }
    void OnContactStay(SceneObject& p_other) override { Meet(p_other); }

private:
    void Meet(SceneObject& p_other);
    void OnCollisionPlayer(SceneObject& p_player, CharacterLocomotion& p_locomotion);
};

// Stands above all chairs of a restaurant.
class ChairManager : public Component {
    EXPOSE(ChairManager, Component)
public:
    void LeaveChair(const std::string& p_userName);
};

}  // namespace game::restaurant
