#pragma once

#include <string>

#include "engine/resources/Templates.h"
#include "game/Engine.h"

namespace game::dronerace {

enum class PowerUp_Name { NONE, SPEED_BOOST, ROCKET, ELECTRIC_NET };
enum class PowerUp_Type { NONE, ATTACK, BUFF };
enum class PreferredSpawnPoint { NONE, FRONT, REAR };

// What a box on the track may hold, in assets/Records/Data/DroneRacePowerUpVO.
class DroneRacePowerUpVO : public Asset {
    EXPOSE(DroneRacePowerUpVO, Asset, powerUp_Type, powerUp_Name, SpawnPoint, displayName, iconName, PUDuration, PUEffectVal, PUPrefab)
public:
    PowerUp_Type powerUp_Type = PowerUp_Type::NONE;
    PowerUp_Name powerUp_Name = PowerUp_Name::NONE;
    PreferredSpawnPoint SpawnPoint = PreferredSpawnPoint::NONE;  // of what an attack creates: before or behind its user
    std::string displayName;
    std::string iconName;   // a sprite
    float PUDuration = 0;   // seconds that a buff lasts, or that whoever is hit is slow and may use nothing
    float PUEffectVal = 1;  // the drone's thrust meanwhile, as a part of the normal one
    TemplatePath PUPrefab;  // what an attack creates
};

}  // namespace game::dronerace
