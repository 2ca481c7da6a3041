#pragma once

#include "game/combat/agents/AISyncChannels.h"
#include "game/minigames/goalmatch/airhockey/HockeyPlayers.h"

namespace game::goalmatch {

// Where the host has put the power-up.
class HockeyPowerupSync : public HostOnly<SFSSyncTransform> {
    EXPOSE(HockeyPowerupSync, HostOnly)
};

// The power-up on the table: at most one at a time.
class HockeyPowerupController : public Component {
    EXPOSE(HockeyPowerupController, Component, bumperIcon, transformIcon, shieldIcon)
public:
    POWERUPS powerup = POWERUPS::NONE;
    Ref<SceneObject> bumperIcon, transformIcon, shieldIcon;

    void SetPowerup(POWERUPS p_powerup);
    void Reset() { SetPowerup(POWERUPS::NONE); }
};

// Puts power-ups on the table, at random places between its four markers.
class HockeyPowerupSpawner : public Component {
    EXPOSE(HockeyPowerupSpawner, Component, minX, maxX, minZ, maxZ, spawnContainer, spawnPowerupFX, acquirePowerupFX, isDebugKeysOn)
public:
    Ref<SceneObject> minX, maxX, minZ, maxZ;
    Ref<HockeyPowerupController> spawnContainer;
    Ref<ParticleSystem> spawnPowerupFX, acquirePowerupFX;
    Callback<void(POWERUPS)> OnPowerupSpawn;  // called on the host, which has already sent the place to the others
    bool isDebugKeysOn = false;               // enables the key 1, which spawns a power-up

    void AddSyncTransform(std::string_view p_id, bool p_isSender);
    void SpawnPowerup();                    // a random one, at a random place
    void SpawnPowerup(POWERUPS p_powerup);  // at the place of the container
    void AcquirePowerup();                  // somebody has collected it
    void Reset();

    void OnFrame() override;

private:
    void ShowAt(ParticleSystem& p_effect) const;
    Ref<HockeyPowerupSync> syncTransform;
};

// Bobs up and down.
class HockeyFloater : public Component {
    EXPOSE(HockeyFloater, Component, amplitude, frequency)
public:
    float amplitude = 0.5f, frequency = 1;  // metres; half cycles per second

    void OnStart() override { posOffset = object().localPosition(); }
    void OnFrame() override;

private:
    Vector3 posOffset;
};

}  // namespace game::goalmatch
