#pragma once

#include <string>

#include "engine/resources/Templates.h"
#include "game/Engine.h"

namespace game::dronerace {

enum class PowerUp_Name { NONE, SPEED_BOOST, ROCKET, ELECTRIC_NET };
enum class PowerUp_Type { NONE, ATTACK, BUFF };
enum class PreferredSpawnPoint { NONE, FRONT, REAR };

// A power-up that a box on the track can hold, in assets/Records/Data/DroneRacePowerUpVO.
class DroneRacePowerUpVO : public Asset {
    EXPOSE(DroneRacePowerUpVO, Asset, powerUp_Type, powerUp_Name, SpawnPoint, displayName, iconName, PUDuration, PUEffectVal, PUPrefab)
public:
    PowerUp_Type powerUp_Type = PowerUp_Type::NONE;
    PowerUp_Name powerUp_Name = PowerUp_Name::NONE;
    PreferredSpawnPoint SpawnPoint = PreferredSpawnPoint::NONE;  // where an attack is created: before or behind its user
    std::string displayName;
    std::string iconName;   // a sprite
    float PUDuration = 0;   // seconds for which a buff lasts, or for which a drone that was hit is slow and can use nothing
    float PUEffectVal = 1;  // the drone's thrust meanwhile, as a part of the normal one
    TemplatePath PUPrefab;  // the object that an attack creates
};

}  // namespace game::dronerace
