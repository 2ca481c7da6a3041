#pragma once

#include <string>

#include "game/character/CharacterLocomotion.h"
#include "game/world/realm/SpawnPoint.h"

namespace game::restaurant {

// A seat at a table. A seated player who touches it is bound to it, until the ChairManager frees the chair.
class GameChair : public Component, public SpawnAreas {
    EXPOSE(GameChair, Component, landingSpot, boxCollider, room, spawnPositions)
public:
    Ref<CharacterLocomotion> charLoco;  // the player who sits here
    Ref<Collider> landingSpot;          // where the player stands after getting up: the default area
    Ref<Collider> boxCollider;

    bool isTaken() const { return charLoco && charLoco->isSit; }
    void Free();  // makes the player who sits here get up

    void OnCreate() override;
    void OnFrame() override;
    void OnContactBegin(SceneObject& p_other) override { Meet(p_other); }
    void OnContactStay(SceneObject& p_other) override { Meet(p_other); }

private:
    void Meet(SceneObject& p_other);
    bool IsSeatOf(const SceneObject& p_player) const;
    void OnCollisionPlayer(SceneObject& p_player, CharacterLocomotion& p_locomotion);
};

// The parent of all chairs of a restaurant.
class ChairManager : public Component {
    EXPOSE(ChairManager, Component)
public:
    void LeaveChair(const std::string& p_userName);
};

}  // namespace game::restaurant
