#pragma once

#include <string>

#include "engine/ui/Sprite.h"
#include "game/character/input/InputComponentJoystick.h"
#include "game/character/input/InputComponentVirtualButton.h"
#include "game/minigames/arcade/common/ObjectPool.h"

namespace game::arcade::invaders {

class RiduVuzevodiGamePlayManager;

// A missile of either side. It leaves a trail, and is removed when it hits something or leaves the field.
class RiduVuzevodiGameMissileController : public Component {
    EXPOSE(RiduVuzevodiGameMissileController, Component, pools, trail, yvel, TracerSpawnDelay)
public:
    Ref<ObjectPools> pools;
    Ref<SceneObject> trail;
    float yvel = 4;                  // units a second, upwards
    float TracerSpawnDelay = 0.05f;  // seconds

    void PlayerFired(const Vector3& p_from, bool p_isAuto);  // an automatic missile hits nothing
    void EnemyFired(const SceneObject& p_enemy);
    void killMissile() { object().SetActive(false); }

    void OnFrame() override;
    void OnContactBegin(SceneObject& p_other) override;

private:
    void Launch(const Vector3& p_from, float p_direction, const char* p_sound);

    float dropTime = 0;  // seconds until the next piece of the trail
};

// A piece of a trail, which shrinks and fades.
class RiduVuzevodiGameTrailSpriteController : public Component {
    EXPOSE(RiduVuzevodiGameTrailSpriteController, Component, sprite, ScaleDownSpeed, FadeSpeed)
public:
    Ref<Sprite> sprite;
    float ScaleDownSpeed = 0.2f, FadeSpeed = 2.5f;  // a second

    void OnEnable() override;
    void OnFrame() override;
};

// The cannon, which moves along the ground and has one missile in the air at a time. Without a player it moves to and fro.
class RiduVuzevodiGamePlayerController : public Component {
    EXPOSE(RiduVuzevodiGamePlayerController, Component, joystick, fireButton, missile, ExplosionFX, autoMode, PlayerMoveSpeed)
public:
    Ref<InputComponentJoystick> joystick;
    Ref<InputComponentVirtualButton> fireButton;
    Ref<RiduVuzevodiGameMissileController> missile;
    Ref<SceneObject> ExplosionFX;
    Ref<RiduVuzevodiGamePlayManager> gameLogicManager;
    bool autoMode = true;
    float PlayerMoveSpeed = 2.5f;  // units a second

    void restart();
    void fireMissile(bool p_isAuto);
    void MovementIvader(float p_offset);  // from -1 to 1
    void missileHit();

    void OnEnable() override;
    void OnFrame() override;
    void OnPhysicsStep() override;

private:
    void GoToMiddle() { object().SetPosition({0, object().position().y, object().position().z}); }
};

// Finds out which of two fire buttons the player has: the first one that is released is used until the program ends.
class RiduVuzevodiGameInputHelper : public Component {
    EXPOSE(RiduVuzevodiGameInputHelper, Component)
public:
    static inline std::string whichInput, FIREBUTTON = "Jump";

    void OnFrame() override;
};

}  // namespace game::arcade::invaders
