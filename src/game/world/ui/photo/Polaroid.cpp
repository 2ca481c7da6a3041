#include "game/world/ui/photo/Polaroid.h"

#include <algorithm>

#include "engine/camera/CameraProtection.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(Polaroid)

void Polaroid::Init() {
    InitCounter();
    cam = freeLookCam->camera;
}

void Polaroid::OpenCamera() {
    if (!realmZoomMin) {
        realmZoomMin = freeLookCam->zoomMin;
        wasThroughEyes = freeLookCam->zoom < FreeLookCam::NEAREST_BEHIND;
    }
    freeLookCam->SetZoomMinMax(std::max(*realmZoomMin, FreeLookCam::NEAREST_BEHIND), freeLookCam->zoomMax);
    freeLookCam->hidesPlayer = true;
}

void Polaroid::CloseCamera() {
    if (!realmZoomMin) return;
    SwitchToMainCam();
    freeLookCam->SetZoomMinMax(*realmZoomMin, freeLookCam->zoomMax);
    if (wasThroughEyes) freeLookCam->SetZoom(*realmZoomMin);
    realmZoomMin = std::nullopt;
    freeLookCam->hidesPlayer = false;
}

// ---- Zoom

void Polaroid::ZoomCamera(float p_value) {
    if (isSelfie) SetSelfieZoom(GetSelfieZoomFromScrollVal(p_value));
    else freeLookCam->SetZoom(GetZoomFromScrollVal(p_value));
}

float Polaroid::GetZoomFromScrollVal(float p_value) const { return Lerp(freeLookCam->zoomMax, freeLookCam->zoomMin, p_value); }

float Polaroid::GetScrollValueFromZoom() const {
    if (isSelfie) return 1 - selfieZoom / maxSelfieZoom;
    const float range = freeLookCam->zoomMax - freeLookCam->zoomMin;
    return range > 0 ? (freeLookCam->zoomMax - freeLookCam->zoom) / range : 0;
}

void Polaroid::SetSelfieZoom(float p_zoom) {
    if (!isSelfie) return;
    const float oldSelfieZoom = std::exchange(selfieZoom, std::clamp(p_zoom, 0.f, maxSelfieZoom));
    selfiePosition -= selfieCam->object().forward() * (selfieZoom - oldSelfieZoom);
    PlaceSelfieCam();
}

// ---- Selfies

bool Polaroid::ToggleSelfie() {
    if (isSelfie) SwitchToMainCam();
    else SwitchToSelfieCam();
    return isSelfie;
}

void Polaroid::SwitchToMainCam() { UseSelfieCam(false); }

// The player's middle. It is under water while they float, and then the point lies higher. It rises gradually as a diver comes up.
static Vector3 FindSubject(const WorldPlayerController& p_player) {
    constexpr float MIDDLE = 1, ABOVE_WATER = 1.5f;  // metres from the feet
    const CharacterLocomotion& locomotion = *p_player.locomotion();
    const float height = locomotion.isInWater ? std::clamp(ABOVE_WATER + locomotion.waterDeep, MIDDLE, ABOVE_WATER) : MIDDLE;
    return p_player.object().position() + Vector3::UP * height;
}

void Polaroid::SwitchToSelfieCam() {
    constexpr float DISTANCE = 2;  // metres
    const Ref<WorldPlayerController> player = WorldController::instance->mainPlayer();
    if (!player) return;
    selfieCam->layers = freeLookCam->camera->layers;
    selfieCam->layers.Add(LayerHelper::LAYER_MAIN_PLAYER);
    selfieCam->clear = freeLookCam->camera->clear;

    const float heading = player->object().rotation().euler().y;  // a diver leans
    selfieSubject = FindSubject(*player);
    selfiePosition = selfieSubject + Quaternion::About(Vector3::UP, heading) * Vector3::FORWARD * DISTANCE;
    selfieAngles = {0, heading + 180, 0};
    selfieZoom = maxSelfieZoom / 2;
    PlaceSelfieCam();
    UseSelfieCam(true);
}

void Polaroid::UseSelfieCam(bool p_use) {
    isSelfie = p_use;
    freeLookCam->isAllowRotateCamera = freeLookCam->isAllowZoomCamera = !p_use;
    freeLookCam->camera->object().SetActive(!p_use);
    selfieCam->object().SetActive(p_use);
    cam = p_use ? selfieCam : freeLookCam->camera;
}

void Polaroid::OnFrame() {
    const Ref<WorldPlayerController> player = WorldController::worldPlayer();
    if (!isSelfie || !player || !InputController::instance) return;
    selfiePosition += FindSubject(*player) - selfieSubject;  // a diver floats up, and a car rolls on
    selfieSubject = FindSubject(*player);
    CheckSelfieRotate();
}

void Polaroid::CheckSelfieRotate() {
    constexpr float MAX_TILT = 80;
    const InputController& input = *InputController::instance;
    const Vector2 turn = input.isWorldPress() ? input.dragAxes : Vector2{input.GetInputRightHorizontal(), input.GetInputRightVertical()};
    selfieAngles.x = std::clamp(selfieAngles.x - turn.y * selfiecam_rotate_speed, -MAX_TILT, MAX_TILT);
    selfieAngles.y += turn.x * selfiecam_rotate_speed;
    PlaceSelfieCam();
}

void Polaroid::PlaceSelfieCam() {
    constexpr float WALL_MARGIN = 0.15f;  // metres
    const Hit wall = Physics::CastLine(selfieSubject, selfiePosition, freeLookCam->camProtect->layers, Triggers::IGNORE);
    selfieCam->object().SetPlace(wall ? wall.point + wall.normal * WALL_MARGIN : selfiePosition, Quaternion::FromEuler(selfieAngles));
}

// ---- Taking the picture

// The flash starts first, so that it is lit when the photo is rendered at the end of the next frame.
bool Polaroid::CheckAndTakePhotograph() {
    if (!takingPhoto && isFlash && flash) StartRoutine(Flash());
    return Parent::CheckAndTakePhotograph();
}

Routine Polaroid::Flash() {
    if (const Ref<Daylight> daylight = Daylight::Main()) flash->CopyAtmosphere(*daylight);
    co_await NextFrame();
    flash->object().SetRotation(cam->object().rotation());
    flash->object().SetActive(true);
    co_await Seconds(0.1f);
    flash->object().SetActive(false);
}

}  // namespace game
