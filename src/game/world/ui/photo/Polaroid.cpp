#include "game/world/ui/photo/Polaroid.h"

#include <algorithm>

#include "engine/camera/CameraProtection.h"
#include "engine/input/Input.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/PetAIBehaviour.h"
#include "game/pets/actor/PetController.h"
#include "game/world/player/WorldHandlerPet.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(Polaroid)

// ---- Who is near the player

// The ways from the player to all others who could stand, or fly, in front of the selfie camera.
static std::vector<Vector3> FindCompany(const WorldPlayerController& p_player) {
    constexpr float REACH = 2.5f;  // metres
    std::vector<Vector3> ways;
    const auto add = [&](const SceneObject& p_other) {
        const Vector3 way = p_other.position() - p_player.object().position();
        if (way.length() < REACH) ways.push_back(way.flat());
    };
    for (const WorldPlayerController& other : LiveList(p_player.worldController->handlerPlayer->remotePlayers))
        if (other.isShowing()) add(other.object());
    for (const PetController& pet : LiveList(p_player.worldController->handlerPet->remotePlayerPets))
        if (pet.isShowing() && pet.locomotion->locomotionType == LocomotionType::Aerial) add(pet.object());
    return ways;
}

// Sends the player's pet out of the line from the camera to the player, if possible to the side with fewer people.
void Polaroid::SendPetAside() const {
    const float away = isSelfie ? 0.8f : 1.6f;  // metres
    const Ref<WorldPlayerController> player = WorldController::instance->mainPlayer();
    const Ref<PetController> pet = PetManager::currentPlayerPet;
    if (!player || !pet) return;
    Vector3 middle;
    for (const Vector3& way : FindCompany(*player)) middle += way;
    const Vector3 right = cam->object().right() * away, aside = Dot(middle, right) > 0 ? -right : right;
    if (!pet->petAI->WaitBeside(aside)) pet->petAI->WaitBeside(-aside);
}

// ---- Opening and closing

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
    SendPetAside();
}

void Polaroid::CloseCamera() {
    if (!realmZoomMin) return;
    SwitchToMainCam();
    freeLookCam->SetZoomMinMax(*realmZoomMin, freeLookCam->zoomMax);
    if (wasThroughEyes) freeLookCam->SetZoom(*realmZoomMin);
    realmZoomMin = std::nullopt;
    freeLookCam->hidesPlayer = false;
    if (const Ref<PetController> pet = PetManager::currentPlayerPet) pet->petAI->ReturnToOwner();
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
    SendPetAside();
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

struct Selfie {
    float turn = 0;      // degrees by which the player turns
    float distance = 2;  // metres from the player to the camera
    float rating = 0;    // how many others are in the picture; below 0 if something hides the player
};

// Rates a selfie from p_side by how many others are beside the player in the picture, and chooses a distance from which it cuts off none of them.
static Selfie RateSelfie(const std::vector<Vector3>& p_company, const Vector3& p_side) {
    constexpr float FARTHEST = 3.5f, SHOULDER = 0.3f, LEVEL = 0.1f, IN_FRONT = 0.8f;  // metres
    constexpr float HIDDEN = 0.22f, EDGE = 0.46f;                                     // from the middle of the picture, at a distance of 1
    Selfie selfie;
    for (const Vector3& way : p_company) {
        const float ahead = Dot(way, p_side), aside = (way - p_side * ahead).length();
        if (ahead > LEVEL && aside < 2 * SHOULDER) return {.rating = -1};  // they hide the player
        const float distance = std::max(selfie.distance, ahead + (aside + SHOULDER) / EDGE);
        if (distance > FARTHEST || ahead > IN_FRONT || aside < HIDDEN * (distance - ahead)) continue;
        selfie.distance = distance;
        ++selfie.rating;
    }
    return selfie;
}

// The player turns by as little as shows most of those who are near. Whoever has walked up to a friend, a shop or a fountain turns their back to it
// first, so that it is in the picture.
static Selfie FindSelfie(const WorldPlayerController& p_player, float p_heading, const CameraProtection& p_walls) {
    constexpr float NEAREST = 1.5f, RADIUS = 0.2f, TO_KNEES = 0.7f;  // metres; from nearer, the picture cuts off the player's head
    constexpr float STEP = 15;                                       // degrees
    const Vector3 subject = FindSubject(p_player);
    const std::vector<Vector3> company = FindCompany(p_player);
    const auto rate = [&](float p_turn) {
        const Vector3 side = Quaternion::About(Vector3::UP, p_heading + p_turn) * Vector3::FORWARD;
        if (Physics::CastSphere({subject, side}, RADIUS, NEAREST, p_walls.layers, Triggers::IGNORE)) return Selfie{.rating = -1};
        const Ray low{subject - Vector3::UP * TO_KNEES, side};
        Selfie selfie = RateSelfie(company, side);
        if (Physics::CastRay(low, NEAREST, p_walls.walls(), Triggers::IGNORE)) selfie.rating -= 0.5f;  // a rim: better than a wall
        selfie.turn = p_turn;
        return selfie;
    };
    const bool isSeated = p_player.isInLockPosition() || p_player.isInsideCockpit();
    const float most = isSeated ? 45 : 180, first = !isSeated && rate(0).rating < 0 ? 180 : 0;
    Selfie best = rate(first);
    for (float more = STEP; more <= most; more += STEP)
        for (const float turn : {first - more, first + more})
            best = std::max(best, rate(turn), [](auto& p_one, auto& p_other) { return p_one.rating < p_other.rating; });
    return best;
}

void Polaroid::SwitchToSelfieCam() {
    const Ref<WorldPlayerController> player = WorldController::instance->mainPlayer();
    if (!player) return;
    selfieCam->layers = freeLookCam->camera->layers;
    selfieCam->layers.Add(LayerHelper::LAYER_MAIN_PLAYER);
    selfieCam->clear = freeLookCam->camera->clear;

    selfieSubject = FindSubject(*player);
    const float heading = player->object().rotation().euler().y;  // a diver leans
    const Selfie selfie = FindSelfie(*player, heading, *freeLookCam->camProtect);
    selfiePosition = selfieSubject + Quaternion::About(Vector3::UP, heading + selfie.turn) * Vector3::FORWARD * selfie.distance;
    selfieAngles = {0, heading + selfie.turn + 180, 0};
    if (selfie.turn != 0) player->TurnTowards(selfiePosition);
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
