#pragma once

#include "game/minigames/arcade/templerunner/PlayerController.h"

namespace game::arcade::templerunner {

// A coin above the path, which also gives a point.
class CoinController : public Component {
    EXPOSE(CoinController, Component, look, scoreManager, coinManager, pools, sparkle)
public:
    Ref<SceneObject> look;
    Ref<ScoreManager> scoreManager;
    Ref<CoinManager> coinManager;
    Ref<ObjectPools> pools;
    Ref<SceneObject> sparkle;

    void OnEnable() override;
    void OnFrame() override;
    void OnContactBegin(SceneObject& p_other) override;

private:
    float speed = 0;  // of its spin, in degrees per second
    bool isTaken = false;
};

// A ring behind a corner, which fires one bullet along the leg as soon as the runner approaches on it.
class TorusTrapController : public Component {
    EXPOSE(TorusTrapController, Component, playerControl, pools, bulletPrefab)
public:
    Ref<PlayerController> playerControl;
    Ref<ObjectPools> pools;
    Ref<SceneObject> bulletPrefab;

    void OnEnable() override { hasFired = false; }
    void OnFrame() override;

private:
    bool hasFired = false;
};

// A bullet that flies ahead until it is far out of the picture.
class BulletController : public ItemController {
    EXPOSE(BulletController, ItemController, bulletSpeed)
public:
    float bulletSpeed = 10;

    void OnFrame() override;
};

// Chases the runner along the path, jumps over gaps, and catches up with a runner who is slowed down.
class FireBallController : public ItemController {
    EXPOSE(FireBallController, ItemController, playerController, path, look, gravity, radius, maxDistance)
public:
    Ref<PlayerController> playerController;
    Ref<PathGenerator> path;
    Ref<SceneObject> look;
    float gravity = 25;
    float radius = 1;
    float maxDistance = 10;  // the distance that it keeps, unless the runner is slowed down

    Vector3 movingDir = Vector3::FORWARD;

    bool IsTimeToStart() const;  // whether the runner has gained the distance at which it starts

    void OnFrame() override;

private:
    void Roll(float p_distance) const;
    float FindJumpForce(const Vector3& p_place, float p_speed) const;

    float verticalVelocity = 0;
    bool isGrounded = true;
};

}  // namespace game::arcade::templerunner
