#pragma once

#include <vector>

#include "game/minigames/courserace/dronerace/powerups/DroneRacePowerUpController.h"

namespace game::dronerace {

class DroneRacePowerUpActionBase;

// The power-ups of a race: the available ones, the drones that they can hit, and the rockets and nets on the track.
class DroneRacePowerUpHandler : public Component {
    EXPOSE(DroneRacePowerUpHandler, Component, powerUps)
public:
    static inline Ref<DroneRacePowerUpHandler> instance;

    std::vector<Shared<DroneRacePowerUpVO>> powerUps;
    std::vector<Ref<DroneRacePowerUpControllerBase>> allControllers;
    std::vector<Ref<DroneRacePowerUpActionBase>> active_spawnedPowerUps;

    void AddController(DroneRacePowerUpControllerBase& p_controller);
    Shared<DroneRacePowerUpVO> FindInPowerUpsListByStringName(const std::string& p_displayName) const;  // null if there is none
    static void StopAllPowerUpSFX();
    void CallDestroy();  // also removes the rockets and nets on the track

    void OnCreate() override { instance = this; }
};

}  // namespace game::dronerace
