#pragma once

#include <vector>

#include "engine/audio/Audio.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Texture.h"
#include "game/combat/weapons/RangeWeaponController.h"
#include "game/world/realm/WorldRoomInfo.h"

namespace game {

class ShipController;
class SpaceAsteroidController;
class SpaceBasePlayerController;

struct SpaceAsteroidConfig {
    EXPOSE(SpaceAsteroidConfig, void, isTriggerAsteroid, asteroidPrefabs, numAsteroid)
public:
    bool isTriggerAsteroid = false;
    std::vector<Ref<SceneObject>> asteroidPrefabs;
    int numAsteroid = 0;  // the number of asteroids that the realm always has

    Ref<SceneObject> GetRandomAsteroid() const;
};

// The exhaust of the local player's ship: it trails behind, grows with the thrust, and hums.
class ParticleFollowShip : public Component {
    EXPOSE(ParticleFollowShip, Component, m_particleScaleRange, m_positionSmooth, m_rotationSmooth)
public:
    Vector2 m_particleScaleRange{0.05f, 0.2f};
    float m_positionSmooth = 20, m_rotationSmooth = 12;  // parts of the way in a second
    Ref<ShipController> m_target;

    void SetShip(const Ref<ShipController>& p_ship) { m_target = p_ship; }
    void OnLateFrame() override;

private:
    Ref<Sound> engine;
};

// The content of the space realm, with the asteroids that ships shoot apart. Each client has asteroids of its own.
class SpaceRoomProcess : public WorldRoomInfo {
    EXPOSE(SpaceRoomProcess, WorldRoomInfo, particleFollowShip, customCursor, asteroidConfig, explosion)
public:
    Ref<SpaceWorldController> worldController;
    Ref<ParticleFollowShip> particleFollowShip;  // optional
    Shared<Texture> customCursor;                // optional
    SpaceAsteroidConfig asteroidConfig;
    Ref<SceneObject> explosion;  // optional
    std::vector<Ref<SpaceAsteroidController>> trackAsteroids;

    using WorldRoomInfo::Init;
    void Init(SpaceWorldController& p_controller) override;
    void OnWorldReady() override;
    void CallDestroy() override;

    void AddPlayer(SpaceBasePlayerController& p_player);
    void RemovePlayer(SpaceBasePlayerController& p_player);

    void OnFrame() override;

private:
    void HideMissingGames() const;
    void SpawnAsteroid();
    SpaceAsteroidController& SpawnAsteroid(float p_sizeMin, float p_sizeMax, const Vector3& p_position, bool p_showUp);
    void SpawnSmallerAsteroids(const SpaceAsteroidController& p_asteroid);
    void OnAsteroidBlowUp(SpaceAsteroidController& p_asteroid);
    BulletHitResponse ProcessBulletHit(Ref<RangeWeaponController>, BulletController& p_bullet, const Vector3&, Collider& p_collider,
                                       const Collision*);
};

}  // namespace game
