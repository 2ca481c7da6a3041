#pragma once

#include "game/terrain/water/Buoyancy.h"

namespace game {

class CharacterLocomotion;

// Makes a character swim where the water is too deep to stand: it reports the water to the motor, and floats at the depth that the motor asks for.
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
