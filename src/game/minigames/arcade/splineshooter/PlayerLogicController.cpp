/*
 * Turns input into the movement and shots of the ship, and handles its loss. PlayerMover adds the
 * axes from InputHelper to the joysticks on the screen, while PlayerLogicController fires and
 * reports contact with enemies to GamePlayLogic, which counts the ships and calls PlayerDied.
 * Respawn then controls two flags: isDead stops moving and firing, and IsInvincible, which lasts
 * longer, keeps off further hits.
 */
#include "game/minigames/arcade/splineshooter/PlayerLogicController.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/minigames/arcade/splineshooter/GamePlayLogic.h"

namespace game::arcade::splineshooter {

REGISTER(InputHelper)
REGISTER(MobileInputSelector)
REGISTER(PlayerLogicController)
REGISTER(PlayerMover)

// ---- Controls

void InputHelper::OnFrame() {
    if (!whichInput.empty()) return;
    if (Input::IsUp("Fire1")) whichInput = "1";
    else if (Input::IsUp("Fire2")) whichInput = "2";
}

float InputHelper::Read(const std::string& p_axis) {
    const float second = whichInput == "2" ? Input::RawAxis(p_axis + "2") : 0;
    // Two sticks pushed together are no faster than one: 0.7 and 0.6 give 1, not 1.3.
    return std::clamp(Input::RawAxis(p_axis) + second, -1.f, 1.f);
}

void MobileInputSelector::Select(const SceneObject& p_controls) const {
    for (const Ref<SceneObject>& controls : {MobileStick, DirPad}) controls->SetActive(&*controls == &p_controls);
}

void PlayerMover::OnStart() {
    const float aspect = Camera::Main()->aspect();
    // A 16:9 window (1.78) gives 6.9, 4:3 (1.33) gives 5.9 and 5:4 (1.25) gives 5.4. This replaces
    // the initial values of MinX and MaxX.
    MaxX = aspect >= 1.5f ? 6.9f : aspect >= 1.3f ? 5.9f : 5.4f;
    MinX = -MaxX;
    object().SetPosition({0, MinY, 0});
}

void PlayerMover::OnFrame() {
    if (object().Get<PlayerLogicController>()->isDead) return;
    Vector2 push{InputHelper::Horizontal(), InputHelper::Vertical()};
    for (const Ref<InputComponentJoystick>& joystick : joysticks) push += {joystick->x, joystick->y};
    const Vector3 place = object().position() + Vector3{push.x * VelXMult, push.y * VelYMult, 0} * Clock::delta();
    object().SetPosition({std::clamp(place.x, MinX, MaxX), std::clamp(place.y, MinY, MaxY), place.z});
}

// ---- The ship

void PlayerLogicController::OnFrame() {
    currFireTime -= Clock::delta();
    // A delta of 0 means that time stands still, and then no shot is fired.
    if (isDead || currFireTime > 0 || Clock::delta() == 0) return;
    if (fireButton->isPress() || Input::IsHeld("Jump")) FireMissile();
}

void PlayerLogicController::FireMissile() {
    constexpr float AHEAD = 0.5f;
    // The delay starts again even if no missile is created, so a button held while a wave enters
    // gives its first shot up to FireDelay after the wave becomes active.
    currFireTime = FireDelay;
    const GamePlayLogic& play = *GamePlayLogic::instance;
    if (play.IsWaveActive()) play.Spawn(*PlayerMissile, object().position() + Vector3{0, AHEAD, 0});
}

void PlayerLogicController::OnContactBegin(SceneObject& p_other) {
    if (p_other.tag == "Enemy") GamePlayLogic::instance->PlayerHit(&p_other);
}

void PlayerLogicController::PlayerDied() {
    if (IsInvincible) return;
    object().Get<Explodable>()->SpawnExplosion(object().position());
    StartRespawn();
}

Routine PlayerLogicController::Respawn() {
    constexpr float GONE = 1, BLINKS = 3, BLINK = 0.1f;  // seconds
    IsInvincible = isDead = true;
    look->SetActive(false);
    co_await Seconds(GONE);
    // From here on the ship moves and fires again, but IsInvincible stays set while it blinks.
    isDead = false;
    for (const double end = Clock::timeIn(BLINKS); !Clock::isPast(end);) {
        look->SetActive(!look->isActiveSelf());
        co_await Seconds(BLINK);
    }
    // The blinking can end on a hidden frame, so the look is switched on explicitly.
    look->SetActive(true);
    IsInvincible = false;
}

}  // namespace game::arcade::splineshooter
