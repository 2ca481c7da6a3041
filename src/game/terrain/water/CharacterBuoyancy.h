#pragma once

#include "game/terrain/water/Buoyancy.h"

namespace game {

class CharacterLocomotion;

// Lets a character swim where the water is too deep to stand: it tells the motor of the water, and floats as deep as that wants to.
class CharacterBuoyancy : public Buoyancy {
    EXPOSE(CharacterBuoyancy, Buoyancy, locomotion)
public:
    Ref<CharacterLocomotion> locomotion;

    void Init() override;
    void OnChangeWaterStatus() override;
    void OnPhysicsStep() override;

private:
    bool HasToSwim() const;
};

}  // namespace game
