#include "game/world/ui/photo/Polaroid.h"

#include <algorithm>

#include "engine/camera/CameraProtection.h"
#include "engine/input/Input.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/PetAIBehaviour.h"
#include "game/pets/actor/PetController.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(Polaroid)

static std::vector<Ref<WorldPlayerController>> FindCompany(const WorldPlayerController& p_player) {
    constexpr float REACH = 3;  // metres
    std::vector<Ref<WorldPlayerController>> company;
    for (WorldPlayerController& other : LiveList(p_player.worldController->handlerPlayer->remotePlayers))
        if (other.isShowing() && other.isModelLoaded() && Distance(other.object().position(), p_player.object().position()) < REACH)
            company.emplace_back(&other);
    return company;
}

// Sends the player's pet out of the line from the camera to the player, if possible to the side with fewer people.
void Polaroid::SendPetAside() const {
    const float away = isSelfie ? 0.8f : 1.6f;  // metres
    const Ref<WorldPlayerController> player = WorldController::instance->mainPlayer();
    const Ref<PetController> pet = PetManager::currentPlayerPet;
    if (!player || !pet) return;
    Vector3 middle;
    for (const auto& other : FindCompany(*player)) middle += other->object().position() - player->object().position();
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

constexpr float OWN_WEIGHT = 5;  // of the player in the rating of a selfie; each friend has 1

// Returns how much of somebody the camera sees, from 0 to 1: above all their head, then their hips and legs. It is 0 if the picture cuts them off.
// Friends, pets, machines and walls hide them, and so does what stands on these, such as flowers or a name.
static float GetVisiblePart(const WorldPlayerController& p_player, const Vector3& p_camera, const Quaternion& p_view, LayerMask p_obstacles) {
    constexpr float ARM = 0.4f, THIN = 0.1f, ON_TOP = 0.5f;  // metres
    constexpr float EDGE = 0.5f;                             // from the middle of the picture, at a distance of 1: within the viewfinder's corners
    const Vector3 below = p_camera - Vector3::UP * ON_TOP;
    float visible = 0;
    for (const HumanBone bone : {HumanBone::HEAD, HumanBone::HIPS, HumanBone::LEFT_SHIN}) {
        const Vector3 part = p_player.character->modelController->GetBone(bone)->position(), seen = p_view.inverse() * (part - p_camera);
        if (bone == HumanBone::HEAD && std::max(std::abs(seen.x), std::abs(seen.y)) + ARM > EDGE * seen.z) return 0;
        // It looks both ways, because a cast misses what it starts in, such as a friend close by.
        const Hit first = Physics::CastSphere({p_camera, part - p_camera}, THIN, Distance(part, p_camera), p_obstacles, Triggers::IGNORE);
        if (first && first.collider != p_player.locomotion()->collider) continue;
        if (!Physics::CastSphere({part, below - part}, THIN, Distance(part, below), p_obstacles, Triggers::IGNORE))
            visible += bone == HumanBone::HEAD ? 0.9f : 0.05f;
    }
    return visible;
}

// Rates a picture by how much of the player and their friends it shows. Friends count less from behind, and in front of the player.
static float RateSelfie(const WorldPlayerController& p_player, const std::vector<Ref<WorldPlayerController>>& p_company, const Vector3& p_camera,
                        const Quaternion& p_view, LayerMask p_obstacles) {
    const float distance = Distance(p_player.object().position(), p_camera);
    float rating = OWN_WEIGHT * GetVisiblePart(p_player, p_camera, p_view, p_obstacles);
    for (const auto& other : p_company) {
        const Vector3 way = other->object().position() - p_camera;
        const float face = 0.8f - 0.2f * Dot(other->object().forward(), way.normalized());
        rating += GetVisiblePart(*other, p_camera, p_view, p_obstacles) * face * std::min(1.f, way.length() / distance);
    }
    return rating;
}

// The camera goes round the player, and up as it steps back, to where it sees the most of them and their friends. If something is in front of them,
// such as a shop or fountain, they turn their back to it, so that it is in the picture. The camera aims at the middle of all, or at the player.
void Polaroid::FrameSelfie(const WorldPlayerController& p_player) {
    constexpr float NEAREST = 2, FARTHEST = 4.5f, STEP = 0.8f, RISE = 0.6f;  // metres, and metres up for each one back
    constexpr float TURN = 20, MOST_SEATED = 45;                             // degrees
    constexpr float PER_METRE = 0.17f, PER_DEGREE_SEATED = 0.01f;            // what a picture is worth less from afar, or from the side
    const LayerMask obstacles = (freeLookCam->camProtect->layers & selfieCam->layers) |
                                LayerMask{LayerHelper::LAYER_MAIN_PLAYER, LayerHelper::LAYER_PLAYER, LayerHelper::LAYER_PET};
    const float heading = p_player.object().rotation().euler().y;  // a diver leans
    const auto company = FindCompany(p_player);
    Vector3 middle = selfieSubject;
    if (!PetManager::currentPlayerPet)  // which waits on the other side of the player
        for (const auto& other : company) middle += (other->object().position() - p_player.object().position()) / (company.size() + 1);
    float best = -INFINITY;
    const auto tryFrom = [&](float p_turn, float p_cost = 0) {
        const Vector3 side = Quaternion::About(Vector3::UP, heading + p_turn) * Vector3::FORWARD;
        for (float back = 0, cost = p_cost; back <= FARTHEST - NEAREST; back += STEP, cost += STEP * PER_METRE) {
            if (OWN_WEIGHT + company.size() - cost <= best) return;  // not even a picture of all would be better
            const Vector3 place = selfieSubject + side * (NEAREST + back) + Vector3::UP * back * RISE, camera = KeepOutOfWalls(place);
            for (const Quaternion& view : {Quaternion::Looking(middle - place), Quaternion::Looking(selfieSubject - place)}) {
                const float rating = RateSelfie(p_player, company, camera, view, obstacles) - cost - Distance(place, camera) * PER_METRE;
                if (rating <= best) continue;
                best = rating;
                selfiePosition = place;
                selfieAngles = {AngleBetween(0, view.euler().x), view.euler().y, 0};
            }
        }
    };
    tryFrom(0);
    if (p_player.isInLockPosition() || p_player.isInsideCockpit()) {  // and cannot turn
        for (float more = TURN; more <= MOST_SEATED; more += TURN)
            for (const float turn : {-more, more}) tryFrom(turn, more * PER_DEGREE_SEATED);
    } else {
        for (float more = 180; more > 0; more -= TURN)
            for (const float turn : {more, -more}) tryFrom(turn);
    }
}

void Polaroid::SwitchToSelfieCam() {
    const Ref<WorldPlayerController> player = WorldController::instance->mainPlayer();
    if (!player || !player->isModelLoaded()) return;
    selfieCam->layers = freeLookCam->camera->layers;
    selfieCam->layers.Add(LayerHelper::LAYER_MAIN_PLAYER);
    selfieCam->clear = freeLookCam->camera->clear;

    selfieSubject = FindSubject(*player);
    FrameSelfie(*player);
    player->TurnTowards(selfiePosition);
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
    if (const Ref<WorldPlayerController> player = WorldController::worldPlayer(); player && player->isModelLoaded())
        player->character->modelController->SetPosing(p_use);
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

void Polaroid::PlaceSelfieCam() { selfieCam->object().SetPlace(KeepOutOfWalls(selfiePosition), Quaternion::FromEuler(selfieAngles)); }

Vector3 Polaroid::KeepOutOfWalls(const Vector3& p_place) const {
    constexpr float MARGIN = 0.15f;  // metres
    const Hit wall = Physics::CastLine(selfieSubject, p_place, freeLookCam->camProtect->layers, Triggers::IGNORE);
    return wall ? wall.point + wall.normal * MARGIN : p_place;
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
