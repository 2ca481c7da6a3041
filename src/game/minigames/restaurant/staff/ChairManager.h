#pragma once

#include <string>
#include <vector>

#include "engine/physics/Collider.h"
#include "game/character/CharacterLocomotion.h"

namespace game::restaurant {

// A seat at a table. It takes hold of a seated player who touches it, and lets go through the ChairManager.
class GameChair : public Component {
    EXPOSE(GameChair, Component, landingSpot, boxCollider, room)
public:
    Ref<CharacterLocomotion> charLoco;  // of who sits here
    Ref<Collider> landingSpot;          // where they stand afterwards
    Ref<Collider> boxCollider;
    Ref<SceneObject> room;

    bool isTaken() const { return charLoco && charLoco->isSit; }
    void Free();

    void OnCreate() override;
    void OnFrame() override;

private:
    void OnCollisionPlayer(SceneObject& p_player, CharacterLocomotion& p_locomotion);
    Vector3 GetDefaultPosition() const;
};

class ChairManager : public Component {
    EXPOSE(ChairManager, Component, gameChair)
public:
    std::vector<Ref<GameChair>> gameChair;

    void LeaveChair(const std::string& p_userName);
};

}  // namespace game::restaurant
