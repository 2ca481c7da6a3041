/*
 * Drives a tank, charges and fires its cannon, and moves the camera that watches it. The input
 * turns stick, mouse and keys into a movement target and an aim; the locomotion moves the body,
 * and the player controller turns the aim into a launch force. Input exists on the local tank
 * alone, so copies of other players' tanks skip the aiming and get their force from outside. Shell
 * hits come back through the callbacks set in SetWeapon, which decide who takes damage and which
 * block is reported. The camera smooths its position and zoom so that its targets stay in view.
 */
#include "game/minigames/battle/tank/BattleTankPlayerController.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/input/InputController.h"
#include "game/minigames/battle/tank/BattleTankBlocks.h"
#include "game/net/sync/SFSSyncActionShoot.h"

namespace game::battle {

REGISTER(BattleTankCharacterInput)
REGISTER(BattleTankCharacterLocomotion)
REGISTER(BattleTankCharacterUIHandler)
REGISTER(BattleTankPlayerController)
REGISTER(BattleTankCameraControl)

// ---- Driving

void BattleTankCharacterInput::Init() {
    MachineBaseInput::Init();
    isAllowMouseTouchControl = false;
}

void BattleTankCharacterInput::SetJoystickComponents(const Ref<InputComponentVirtualJoystick>& p_move,
                                                     const Ref<InputComponentVirtualJoystick>& p_aim) {
    joystickMovement = p_move;
    joystickAiming = p_aim;
}

Vector3 BattleTankCharacterInput::PullOf(const InputComponentVirtualJoystick& p_stick) const {
    // The larger axis gives the strength, so a stick at x 0.3 and y -0.8 pulls with 0.8, and one
    // at rest gives a zero vector.
    return InputController::FindDirection(*mainCam, p_stick.x, p_stick.y) * std::max(std::abs(p_stick.x), std::abs(p_stick.y));
}

// Fingers aim only with the stick, since they also touch the field beside it.
static bool IsMouseAiming() { return Input::isMouseHovering() && InputController::instance->isWorldPress(); }

bool BattleTankCharacterInput::CheckAimJoystickDown() const { return (joystickAiming && joystickAiming->isPress()) || IsMouseAiming(); }

Vector3 BattleTankCharacterInput::FindAim() const {
    constexpr float RANGE = 20;  // metres that a shell flies at full force; half the force takes it half as far
    if (!IsMouseAiming()) return joystickAiming ? PullOf(*joystickAiming) : Vector3{};
    const Ray ray = camera->ScreenToRay(InputController::instance->position);
    const Vector3 place = object().position();
    // Finds where the mouse ray meets the horizontal plane at the tank's height. From a camera at
    // height 12 to a tank at 2, a ray direction of -0.5 in y has to be followed for 20 units.
    const Vector3 way = (ray.origin + ray.direction * ((place.y - ray.origin.y) / ray.direction.y) - place).flat();
    // Dividing by at least RANGE keeps the result within length 1: 10 metres away gives 0.5, and
    // 30 metres gives 1. It also avoids a division by zero when the mouse is on the tank.
    return way / std::max(way.length(), RANGE);
}

void BattleTankCharacterInput::OnLateFrame() {
    const auto tank = locomotion.As<BattleTankCharacterLocomotion>();
    // Set before the early returns, so a tank whose controls are locked loses its last turn input.
    tank->turnInputValue = isAllowControl() ? inputHorizontal : 0;
    if (!isAllowControl() || !InputController::instance->isAllowInput) return;
    const Vector3 pull = joystickMovement ? PullOf(*joystickMovement) : Vector3{};
    // A stick at rest changes neither heading nor target, which leaves the tank to the keys.
    if (pull.length() <= 0) return;
    tank->rigid->TurnTo(Quaternion::Looking(pull));
    // The target lies along the tank's own heading, and a stronger pull puts it farther ahead.
    tank->SetMoveTo(InputController::instance->FindTarget(object().position(), object().forward() * pull.length()));
}

void BattleTankCharacterInput::UpdateKeyMovingTarget() {
    // Without input no target is set, so the last one can lapse. A negative input puts the target
    // behind the tank.
    if (inputVertical == 0) return;
    locomotion->SetMoveTo(InputController::instance->FindTarget(object().position(), object().forward() * inputVertical));
}

// The tank stops as soon as nobody steers it.
void BattleTankCharacterLocomotion::OnLateFrame() {
    MachineLocomotion::OnLateFrame();
    LetTargetLapse();
}

void BattleTankCharacterLocomotion::UpdateMovement() {
    // Copies of other players' tanks are kinematic and are moved by their sync.
    if (!rigid || rigid->isKinematic) return;
    if (isTriggerMove) {
        // Closes part of the gap to full speed: a movementSmooth of 5 and a step of 0.02 seconds
        // close a tenth of it.
        moveSpeed = Lerp(moveSpeed, maxMoveSpeed, speed.movementSmooth * Clock::delta());
        return MoveToTarget(true);
    }
    constexpr float ROLLING_ON = 0.9f;
    isMoving = false;
    movePower = moveSpeed = 0;
    const Vector3 velocity = rigid->velocity;
    // Sideways and forward speed drop by a tenth per call, from 10 to 9 to 8.1. The vertical speed
    // is kept, so that a tank in the air still falls normally.
    rigid->velocity = {velocity.x * ROLLING_ON, velocity.y, velocity.z * ROLLING_ON};
}

void BattleTankCharacterLocomotion::UpdateRotation() {
    if (!rigid || rigid->isKinematic) return;
    if (turnInputValue != 0) rigid->TurnTo(rigid->rotation() * Quaternion::FromEuler({0, turnInputValue * speed.rotationSpeed * Clock::delta(), 0}));
    // Clears the spin from collisions, which would otherwise go on turning the tank.
    rigid->angularVelocity = {};
}

// ---- The player

void BattleTankCharacterUIHandler::ShowHealth(bool p_show) {
    CharacterUIShooterHandler::ShowHealth(p_show);
    ShowName(p_show);
}

void BattleTankPlayerController::SetUserData(const Shared<UserData>& p_user) {
    MachinePlayerBaseController::SetUserData(p_user);
    // The check for an existing input keeps a second call from adding another one.
    if (isMe() && !input) AddCharacterInput<BattleTankCharacterInput>();
}

void BattleTankPlayerController::Reset() {
    Fighter::Reset();
    // Drops a charge that was still held, so that it cannot go off after the reset.
    currentLaunchForce = 0;
    isCharged = false;
}

void BattleTankPlayerController::SetControl(bool p_isAllowed) {
    isDisabled = !p_isAllowed;
    if (input) input->LockControl(*this, !p_isAllowed);
    if (p_isAllowed) return;
    locomotion->StopMovement(true);
    // OnLateFrame does nothing while the tank is disabled, so the slider would stay on the screen
    // if it were not hidden here.
    if (aimSlider) aimSlider->object().SetActive(false);
}

void BattleTankPlayerController::OnDeath() {
    // Sets the flag and reads its old value in one step, so a second call ends here and the death
    // is reported once.
    if (std::exchange(isDead, true)) return;
    if (explosionTemplate) explosionTemplate->Instantiate(object().position(), {}).Destroy(3);
    Audio::Play("tank_gethit_playereliminated", {.position = object().position()});
    DisableControl();
    locomotion->DisableLocomotionAndCollision();
    // The member is emptied before the cannon is destroyed, so nothing can reach it through the
    // tank any more.
    if (const Ref<RangeWeaponController> cannon = std::exchange(weapon, nullptr)) cannon->CallDestroy();
    HideCharacter();
    if (uiHandler) uiHandler->CallDestroy();
    // isGameOver follows after the delay, while the listeners of OnActionDeath hear of the death
    // at once.
    CallLater(deathDelay, {this, [this] { isGameOver = true; }});
    OnActionDeath(*this);
}

void BattleTankPlayerController::OnLateFrame() {
    const Ref<BattleTankCharacterInput> controls = tankInput();
    if (!controls || isDead || isDisabled || !weapon) return;
    UpdateShot(*controls);
    UpdateAim(*controls);
}

void BattleTankPlayerController::UpdateAim(const BattleTankCharacterInput& p_input) {
    // A zero pull has no direction, so the turret keeps its last one.
    if (p_input.GetAimJoystickMagnitude() > 0) tankLocomotion()->UpdateAimRotation(p_input.GetAimRotation());
}

// The farther the stick is pulled, the farther the shell flies. It is fired when the stick is released and the cannon is ready.
void BattleTankPlayerController::UpdateShot(const BattleTankCharacterInput& p_input) {
    const bool isAiming = p_input.CheckAimJoystickDown();
    if (aimSlider) aimSlider->object().SetActive(isAiming);
    if (isAiming) {
        isCharged = true;
        // With limits of 10 and 30, half a pull gives 15, while a pull of 0.2 gives 6 and is
        // raised to 10.
        currentLaunchForce = std::clamp(maxLaunchForce * p_input.GetAimJoystickMagnitude(), minLaunchForce, maxLaunchForce);
        if (aimSlider) aimSlider->value = currentLaunchForce / maxLaunchForce;
    } else if (isCharged && weapon->CheckReadyShoot()) {
        // If the cannon is not ready at the release, isCharged stays set and the shot follows
        // later with the last force.
        isCharged = false;
        // Sent before the shot, since the copies need the force when they spawn their shells.
        OnActionApplyShootForce(*this, currentLaunchForce);
        weapon->CheckAndShoot();
        OnActionShoot(*this);
    }
}

// ---- The cannon

void BattleTankPlayerController::SetWeapon(LayerMask p_hitLayers) {
    // The cannon must already be among the tank's children, as it is used without a check.
    weapon = object().GetInChildren<RangeWeaponController>();
    weapon->weaponProcess->SetHitLayerMask(p_hitLayers);
    weapon->SetOwner(userData->username);
    weapon->SetSyncShoot(AddSyncData<SFSSyncActionShoot>(userData->username, isMe(), !isMe()));
    weapon->EventSpawnBullets = Call<&BattleTankPlayerController::OnSpawnBullets>(this);
    weapon->EventBulletHit = Call<&BattleTankPlayerController::OnHitTarget>(this);
    weapon->EventBulletAreaHit = Call<&BattleTankPlayerController::OnAreaHitTarget>(this);
    weapon->EventCheckPass = Call<&BattleTankPlayerController::IsSpared>(this);
}

// Shells fly through the tanks of mates.
bool BattleTankPlayerController::IsSpared(const Collider& p_collider) const {
    const auto tank = p_collider.object().Get<BattleTankPlayerController>();
    return tank && IsMate(*tank);
}

void BattleTankPlayerController::OnSpawnBullets(RangeWeaponController&, WeaponSlotProcess&, const BulletList& p_shells) {
    // On a copy, the force comes from a message or is still 0 after a reset. Clamping brings it
    // into this tank's own limits, so a 0 becomes minLaunchForce.
    const float force = std::clamp(currentLaunchForce, minLaunchForce, maxLaunchForce);
    for (BulletController& shell : LiveList(p_shells)) {
        shell.move.shootForce = force;
        shell.object().SetActive(true);  // before its velocity is set, since an inactive body keeps none
        shell.rigid->velocity = shell.move.direction * force;
    }
    Audio::Play("tank_weapons_cannon", {.position = fireTransform->position()});
}

BulletHitResponse BattleTankPlayerController::OnHitTarget(Ref<RangeWeaponController>, BulletController& p_shell, const Vector3&, Collider& p_collider,
                                                          const Collision*) {
    const auto target = p_collider.object().Get<BattleTankPlayerController>();
    // A shell that is already spent, or that meets a mate, flies on without any effect.
    if (p_shell.isDead || IsSpared(p_collider)) return BulletHitResponse::PASS;
    // The shell is also simulated on other clients, so the shooter's alone reports the block. The
    // block is removed when the report is handled, not here.
    if (const auto block = p_collider.object().GetInParents<BattleTankBlockController>(); block && isMe()) block->EventDestroyBlock(*block);
    // Also called for walls and blocks, with a null target.
    OnActionHitTarget(*this, target, p_shell, p_shell.move.damage);
    return BulletHitResponse::HIT;
}

BulletHitResponse BattleTankPlayerController::OnAreaHitTarget(Ref<RangeWeaponController>, BulletController& p_shell, const Vector3&,
                                                              Collider& p_collider, float p_distance) {
    if (p_shell.isDead) return BulletHitResponse::PASS;
    const auto target = p_collider.object().Get<BattleTankPlayerController>();
    const float damage = p_shell.AreaDamageAt(p_distance);
    // Unlike a direct hit, a blast is reported for tanks alone, and just when the distance leaves
    // some damage.
    if (target && damage > 0) OnActionHitTarget(*this, target, p_shell, damage);
    return BulletHitResponse::HIT;
}

// ---- The camera

void BattleTankCameraControl::OnPhysicsStep() {
    constexpr float NO_LIMIT = std::numeric_limits<float>::max();
    const Vector3 wanted = FindAveragePosition();
    object().SetPosition(SmoothDamp(object().position(), wanted, moveVelocity, dampTime, NO_LIMIT, Clock::delta()));
    // The size is worked out for the wanted position rather than the current one, so the zoom
    // heads for its final value while the camera is still moving.
    gameCamera->halfHeight = SmoothDamp(gameCamera->halfHeight, FindRequiredSize(wanted), zoomSpeed, dampTime, NO_LIMIT, Clock::delta());
}

void BattleTankCameraControl::SetStartPositionAndSize() {
    // The position is set first, because the size is measured from it.
    object().SetPosition(FindAveragePosition());
    gameCamera->halfHeight = FindRequiredSize(object().position());
}

Vector3 BattleTankCameraControl::FindAveragePosition() const {
    Vector3 sum;
    int count = 0;
    for (const SceneObject& target : LiveList(targets)) {
        sum += target.position();
        ++count;
    }
    // With no target left, the camera stays where it is instead of dividing by zero.
    if (count == 0) return object().position();
    const Vector3 average = sum / static_cast<float>(count);
    // The camera rig keeps its own height and follows in the horizontal plane.
    return {average.x, object().position().y, average.z};
}

float BattleTankCameraControl::FindRequiredSize(const Vector3& p_position) const {
    float size = 0;
    for (const SceneObject& target : LiveList(targets)) {
        const Vector3 offset = object().DirectionToLocal(target.position() - p_position);
        // Dividing by the aspect turns a width into the half height that shows it. At an aspect of
        // 2, an offset of 16 across and 5 up needs 8.
        size = std::max({size, std::abs(offset.y), std::abs(offset.x) / gameCamera->aspect()});
    }
    // The margin is added before the lower limit applies: 8 with a margin of 4 gives 12, unless
    // minSize is larger.
    return std::max(size + screenEdgeBuffer, minSize);
}

}  // namespace game::battle
