#pragma once

#include <string>
#include <vector>

#include "game/character/input/InputComponentJoystick.h"
#include "game/character/input/InputComponentVirtualButton.h"
#include "game/minigames/arcade/splineshooter/MissileMover.h"

namespace game::arcade::splineshooter {

// Input from keys and gamepad. It finds out which of two fire buttons the player has: with the second one, the second stick also steers. The first
// one that is released counts until the program ends.
class InputHelper : public Component {
    EXPOSE(InputHelper, Component)
public:
    static inline std::string whichInput;  // "1" or "2", empty at first

    static float Horizontal() { return Read("Horizontal"); }
    static float Vertical() { return Read("Vertical"); }

    void OnFrame() override;

private:
    static float Read(const std::string& p_axis);
};

// Lets the player choose between a stick and a pad on the screen.
class MobileInputSelector : public Component {
    EXPOSE(MobileInputSelector, Component, MobileStick, DirPad, SelectJoystick, SelectDirPad)
public:
    Ref<SceneObject> MobileStick, DirPad;

    void SelectJoystick() { Select(*MobileStick); }
    void SelectDirPad() { Select(*DirPad); }

private:
    void Select(const SceneObject& p_controls) const;
};

// The player's ship, which fires as long as the button is held. After a hit it disappears for a second, and then cannot be hit for three.
class PlayerLogicController : public Component {
    EXPOSE(PlayerLogicController, Component, look, PlayerMissile, FireDelay, fireButton)
public:
    Ref<SceneObject> look;
    Ref<SceneObject> PlayerMissile;
    float FireDelay = 0.25f;  // seconds
    Ref<InputComponentVirtualButton> fireButton;

    bool IsInvincible = false;
    bool isDead = false;

    void PlayerDied();
    void StartRespawn() { StartRoutine(Respawn()); }  // the same as after a hit

    void OnFrame() override;
    void OnContactBegin(SceneObject& p_other) override;

private:
    Routine Respawn();
    void FireMissile();

    float currFireTime = 0;  // seconds to the next shot
};

// Moves the ship, within limits that depend on the shape of the window.
class PlayerMover : public Component {
    EXPOSE(PlayerMover, Component, joysticks, MinY, MaxY, VelXMult, VelYMult)
public:
    std::vector<Ref<InputComponentJoystick>> joysticks;
    float MinX = -6.9f, MaxX = 6.9f, MinY = -6.6f, MaxY = 5;
    float VelXMult = 5, VelYMult = 5;  // units a second

    void OnStart() override;
    void OnFrame() override;
};

}  // namespace game::arcade::splineshooter
