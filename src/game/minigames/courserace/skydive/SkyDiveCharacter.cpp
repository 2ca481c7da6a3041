#include "game/minigames/courserace/skydive/SkyDiveCharacter.h"

#include <algorithm>
#include <array>

#include "engine/audio/Audio.h"
#include "engine/data/Contains.h"
#include "engine/input/PlayKeys.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/input/InputController.h"
#include "game/minigames/courserace/skydive/SkyDiveSoundConfig.h"
#include "game/net/SFSManager.h"

namespace game::skydive {

REGISTER(SkyDiveCameraController)
REGISTER(SkyDivePlayerDetection)
REGISTER(SkyDiveCharacterUIHandler)
REGISTER(SkyDiveSyncProcess)
REGISTER(SkyDiveCharacterLocomotion)
REGISTER(SkyDivePlayerInput)
REGISTER(SkyDiveCharacterController)

// ---- Camera

// Hides the clouds, since the dive begins in orbit.
void SkyDiveCameraController::OnCreate() {
    DiveCameraController::OnCreate();
    HideCloudBGVFX(true);
}

void SkyDiveCameraController::OnLateFrame() {
    constexpr float SPEED = 3;  // damping rate, per second
    DiveCameraController::OnLateFrame();
    float& view = camera_body->Get<Camera>()->fieldOfView;
    view = Lerp(view, isFast ? fastView : normalView, std::min(SPEED * Clock::delta(), 1.f));
}

// ---- Divers of other clients

static constexpr float LAWN = 0;  // the height of the island

// Divers stop at once when they land, so near the ground the prediction gets shorter.
float SkyDiveSyncProcess::FindPrediction() const {
    constexpr float SOFT_HEIGHT = 40;
    return SFSSyncVehicleProcess::FindPrediction() * std::clamp((lastPos.y - LAWN) / SOFT_HEIGHT, 0.f, 1.f);
}

// Keeps the diver above the lawn until the landing has been received.
void SkyDiveSyncProcess::OnFrame() {
    SFSSyncVehicleProcess::OnFrame();
    const Vector3 place = object().position();
    if (const float lowest = std::min(lastPos.y, LAWN); place.y < lowest) object().SetPosition({place.x, lowest, place.z});
}

// ---- Motor

void SkyDiveCharacterLocomotion::StartRunning(bool p_isMe) {
    if (platform_StartPos) object().SetPlace(platform_StartPos->position(), {});
    DiveCharacterLocomotion::StartRunning(p_isMe);
}

void SkyDiveCharacterLocomotion::PlatformRunningStart() {
    constexpr float PART = 0.05f;  // of the remaining way, in each physics step
    constexpr float AT_EDGE = 1;   // metres
    const Vector3 place = player_rigidBody->position(), edge = platform_EndPos ? platform_EndPos->position() : place;
    if (Distance(place, edge) <= AT_EDGE) DiveCharacterLocomotion::PlatformRunningStart();
    else player_rigidBody->MoveTo(Lerp(place, edge, PART));
}

void SkyDiveCharacterLocomotion::JumpOffPlatform() {
    Audio::Play(SkyDiveSoundConfig::SKY_JUMP);
    DiveCharacterLocomotion::JumpOffPlatform();
}

void SkyDiveCharacterLocomotion::Fall() {
    DiveCharacterLocomotion::Fall();
    player_rigidBody->velocity.y *= fallFactor;
}

// ---- Input

// The right mouse button acts like a key, and so does nothing while a panel covers the controls.
static constexpr int RIGHT_BUTTON = 1;

void SkyDivePlayerInput::OnFrame() {
    if (isAllowInput && Input::IsMouseDown(RIGHT_BUTTON) && !PlayKeys::areSuspended()) StartParachute();
    DiveCharacterInput::OnFrame();
}

bool SkyDivePlayerInput::CheckDiving() const {
    return DiveCharacterInput::CheckDiving() || (Input::IsMouseHeld(RIGHT_BUTTON) && !PlayKeys::areSuspended());
}

bool SkyDivePlayerInput::CheckKeyMoving() {
    constexpr float LEAST_DRAG = 20;  // pixels of the reference screen
    InputController& controller = *InputController::instance;
    if (DiveCharacterInput::CheckKeyMoving()) controller.TakePress();  // a key ends a drag
    if (!controller.isWorldPress()) return isKeyMoving;
    const Vector2 drag = controller.touchMoveDistance();
    const auto push = [](float p_drag) { return p_drag >= LEAST_DRAG ? 1.f : p_drag <= -LEAST_DRAG ? -1.f : 0.f; };
    inputX = push(drag.x);
    inputY = push(drag.y);
    return isKeyMoving = inputX != 0 || inputY != 0;
}

// ---- Gear

bool SkyDiveCharacterController::IsGear(const Shared<AccessoriesVO>& p_item) {
    static constexpr std::array KINDS{AccessoriesType::HEADGEAR_HELMET, AccessoriesType::TOP_ELBOWPAD, AccessoriesType::BOTTOM_KNEEPAD,
                                      AccessoriesType::PACK};
    return p_item && Contains(KINDS, p_item->accessoriesType);
}

void SkyDiveCharacterController::AddToEquipmentList(const Shared<AccessoriesVO>& p_item) {
    if (!IsGear(p_item)) return;
    std::erase_if(equipments, [&](const auto& p_worn) { return p_worn->accessoriesType == p_item->accessoriesType; });
    equipments.push_back(p_item);
    EventAddEquipItem(p_item->id);
}

void SkyDiveCharacterController::SetupPlayerEquipment() {
    if (modelController) modelController->AddParts(equipments);
    EventSetupEquipment();
}

}  // namespace game::skydive
