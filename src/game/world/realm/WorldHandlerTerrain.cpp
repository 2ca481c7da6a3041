#include "game/world/realm/WorldHandlerTerrain.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "engine/resources/Templates.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"
#include "game/core/LocalizationManager.h"
#include "game/core/WorldEventId.h"
#include "game/data/ActionRecords.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerMessage.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "game/terrain/VoxelTerrainData.h"
#include "game/ui/StatusBanner.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/indicators/WorldTerraformIndicator.h"
#include "game/world/player/TerraformGlove.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(WorldHandlerTerrain)

static constexpr float TIME_DO_TERRAFORM = 0.15f;  // seconds between two strokes
static constexpr float AFTER_STROKE = 0.001f;      // seconds; the timer is at 0 only before the first stroke, which does not wait

InputController& WorldHandlerTerrain::inputControl() const { return *worldController->inputControl; }

bool WorldHandlerTerrain::isAllowTerraform() const {
    return voxelTerrain && voxelTerrain->isAllowTerraform && WorldRoomManager::currentRoom->isAllowTerraform;
}

// Listens from the start, since others may change the ground while the realm is loading.
void WorldHandlerTerrain::Init(WorldController& p_controller) {
    WorldHandlerBase::Init(p_controller);
    Listen(WorldEventId::REMOTE_TERRAFORM_ACTION, Call<&WorldHandlerTerrain::EventRemoteTerraformAction>(this));
}

void WorldHandlerTerrain::AddEvents() {
    ApplyStrokes();
    RepeatUnsentStrokes();
    if (voxelTerrain) PlaceBuoys();
    Listen(WorldEventId::CHECK_TERRAFORM_MODE_TRIGGER, Call<&WorldHandlerTerrain::EventCheckTriggerTerraformMode>(this));
    Listen(WorldEventId::TERRAFORM_MODE_TRIGGER, Call<&WorldHandlerTerrain::EventTriggerTerraformMode>(this));
    Listen(WorldEventId::REMOTE_PLAYER_READY, Call<&WorldHandlerTerrain::RepeatPose>(this));
    Listen(WorldEventId::ALLOW_TERRAFORM_MODE, Call<&WorldHandlerTerrain::EventAllowTerraform>(this));
}

void WorldHandlerTerrain::CallDestroy() {
    StopEffects();
    voxelTerrain = nullptr;
    WorldHandlerBase::CallDestroy();
}

// ---- Border walls, around their places, and the buoys in front of them

static constexpr float THICK = 10;  // metres

void WorldHandlerTerrain::GenerateTerrainWalls(float p_size, float p_height) {
    const float half = p_size / 2, wide = p_size + THICK, high = p_height + THICK;
    const struct {
        const char* name;
        Vector3 place, size;
    } walls[] = {
        {"left wall", {0, p_height / 2, half}, {THICK, high, wide}}, {"right wall", {p_size, p_height / 2, half}, {THICK, high, wide}},
        {"near wall", {half, p_height / 2, 0}, {wide, high, THICK}}, {"far wall", {half, p_height / 2, p_size}, {wide, high, THICK}},
        {"up wall", {half, p_height, half}, {wide, THICK, wide}},
    };
    for (const auto& [name, place, size] : walls) {
        SceneObject& wall = SceneObject::Make(name);
        wall.layer = LAYER_IGNORE_RAYCAST;
        wall.SetPosition(place);
        wall.Add<BoxCollider>().size = size;
    }
}

void WorldHandlerTerrain::PlaceBuoys() const {
    constexpr float NEAR = THICK / 2 + 1, SPACING = 12;  // metres
    const SceneObject& buoy = *Templates::Find("World/Outdoors/Buoy");
    const float far = static_cast<float>(voxelTerrain->dataVO->terrainSize) - NEAR, water = voxelTerrain->waterLevel();
    for (float along = NEAR; along < far; along += SPACING)
        for (const Vector3& place :
             {Vector3{along, water, NEAR}, {far, water, along}, {far + NEAR - along, water, far}, {NEAR, water, far + NEAR - along}})
            if (voxelTerrain->GetTerrainExactHeight(place) < water) buoy.Instantiate(place, {});
}

// ---- Terraform mode

void WorldHandlerTerrain::EventCheckTriggerTerraformMode(VoxelTerrainEditMode p_mode) {
    if (isAllowTerraform() && p_mode != terrainEditMode)
        EventManager::DispatchEvent(WorldEventId::TERRAFORM_MODE_TRIGGER, p_mode, isInTerraformMode());
}

// The realm's owner may withdraw the right while the player shapes the ground. The server refuses what it has not heard by then.
void WorldHandlerTerrain::EventAllowTerraform() {
    if (!voxelTerrain || isAllowTerraform()) return;
    if (isInTerraformMode()) {
        EventManager::DispatchEvent(WorldEventId::TERRAFORM_MODE_TRIGGER, VoxelTerrainEditMode::NONE, true);
        StatusBanner::ShowNews(LocalizationManager::GetError(SFSErrorCode::TERRAFROM_NOT_ALLOW));
    }
    voxelTerrain->TakeBackPredictions();
}

void WorldHandlerTerrain::RepeatPose() const {
    if (isInTerraformMode()) WorldHandlerPlayer::SendCharacterAction(CharacterActionDAO::TERRAFORM, "1");
}

void WorldHandlerTerrain::EventTriggerTerraformMode(VoxelTerrainEditMode p_mode, bool) {
    if (!voxelTerrain || (p_mode != VoxelTerrainEditMode::NONE && !isAllowTerraform())) return;
    inputControl().CleanUpInput();
    const bool wasOn = isInTerraformMode();
    terrainEditMode = p_mode;
    isDoingTerraform = isCheckedTerrainEditMode = false;  // the finger may still be down
    voxelTerrain->editParams.SetBrush(terrainEditMode);
    WorldHandlerPlayer::SendCharacterAction(CharacterActionDAO::TERRAFORM, isInTerraformMode() ? "1" : "0");
    if (!terraformIndicator) terraformIndicator = worldController->listIndicators.GenerateTerraformIndicator();
    terraformIndicator->SetEditMode(terrainEditMode);
    terraformIndicator->Show(false);
    if (isInTerraformMode()) return worldController->handlerPlayer->PutFoodAway();  // a tap on the avatar digs instead of eating
    StopEffects();
    if (wasOn) worldController->handlerPlayer->UnpackFood();
}

// ---- Terraforming

void WorldHandlerTerrain::OnFrame() {
    if (!isReady() || !isInTerraformMode()) return;
    if (!CheckTerraformPositionOk()) {
        terraformIndicator->Show(false);
        if (!inputControl().isMainTouchPress)
            isDoingTerraform = isCheckedTerrainEditMode = false;  // a finger that is still down may return to the ground
        return StopEffects();
    }
    terraformIndicator->Show(true);
    ChooseStrokePlace();
    terraformIndicator->UpdateRing(*voxelTerrain);
    CheckAndDoTerraform();
}

bool WorldHandlerTerrain::CheckTerraformPositionOk() const {
    const Ref<Collider> hit = inputControl().raycastHitCollider;
    return !inputControl().isOverUI && inputControl().isLessThanTwoTouch() && hit && hit->object().layer == LayerHelper::LAYER_TERRAIN;
}

// Chooses the place of the next stroke, which stays the same while the finger rests. The ground under the finger changes with each stroke, so
// choosing the place anew would let a hill grow towards the camera, and push the player away.
void WorldHandlerTerrain::ChooseStrokePlace() {
    constexpr float LEAST_MOVE = 8;  // of the finger, in pixels of the reference screen
    const bool isWalking = inputControl().GetInputHorizontal() != 0 || inputControl().GetInputVertical() != 0;
    const float moved = (inputControl().position - strokePosition).length() * InputController::nativeScreenScale();
    if (isDoingTerraform && inputControl().isMainTouchPress && !isWalking && moved < LEAST_MOVE) return;
    strokePlace = FindPointedGround();
    strokePosition = inputControl().position;
    terraformIndicator->UpdateIndicator(inputControl());
    terraformIndicator->object().SetPosition(strokePlace);
}

// Returns the ground below the point of the surface that the finger touches. The ray itself goes on to the bottom of the water, far behind it.
Vector3 WorldHandlerTerrain::FindPointedGround() const {
    const Ray& ray = inputControl().currentRay;
    const Vector3& hit = inputControl().raycastHit.point;
    const float surface = voxelTerrain->waterLevel();
    if (ray.origin.y <= surface || hit.y >= surface) return hit;
    Vector3 place = ray.origin + ray.direction * ((surface - ray.origin.y) / ray.direction.y);
    place.y = voxelTerrain->GetTerrainExactHeight(place);
    return place;
}

void WorldHandlerTerrain::CheckAndDoTerraform() {
    const bool wasHeld = isDoingTerraform && isCheckedTerrainEditMode;
    const bool isDue = IsStrokeDue();
    if (wasHeld && !isDoingTerraform) worldController->mainPlayer()->object().GetOrAdd<TerraformGlove>().Rest();
    if (isDoingTerraform) ShowEffects();
    else StopEffects();
    const auto snap = [](float p_value) { return WorldHelper::SnapNumber(p_value, 0.1f); };
    if (!isDue || !DoTerraform({snap(strokePlace.x), snap(strokePlace.y), snap(strokePlace.z)})) return;
    worldController->mainPlayer()->object().GetOrAdd<TerraformGlove>().ShowStroke(terrainEditMode);
    timerTerrafrom = std::max(AFTER_STROKE, std::fmod(timerTerrafrom, TIME_DO_TERRAFORM));
}

// The beginning of a touch decides what it does: a finger that rests shapes the ground until it is lifted, a finger that moves turns the camera, and
// a tap makes a single stroke.
bool WorldHandlerTerrain::IsStrokeDue() {
    if (inputControl().isMainTouchPress) {
        if (!isCheckedTerrainEditMode && inputControl().isLongPress()) {
            isCheckedTerrainEditMode = true;
            isDoingTerraform = !inputControl().isBigMovement();
        }
        if (!isCheckedTerrainEditMode || !isDoingTerraform) return false;
        timerTerrafrom = timerTerrafrom == 0 ? TIME_DO_TERRAFORM : timerTerrafrom + Clock::delta();
        return timerTerrafrom >= TIME_DO_TERRAFORM;
    }
    const bool isTap = inputControl().isMainTouchRelease && !inputControl().isDoubleTap && !isCheckedTerrainEditMode &&
                       !inputControl().isLongPress() && !inputControl().isBigMovement();
    isDoingTerraform = isTap;
    isCheckedTerrainEditMode = false;
    if (isTap) timerTerrafrom = TIME_DO_TERRAFORM;
    return isTap;
}

void WorldHandlerTerrain::ShowEffects() {
    const Ref<WorldPlayerController> player = worldController->mainPlayer();
    player->TurnTowards(strokePlace);
    player->object().GetOrAdd<TerraformGlove>().ShowBeam();
    terraformIndicator->PlayTerraformIndicatorEffect();
}

void WorldHandlerTerrain::StopEffects() {
    if (terraformIndicator) terraformIndicator->StopTerraformIndicatorEffects();
}

bool WorldHandlerTerrain::DoTerraform(const Vector3& p_position, bool p_synchTerraform) {
    const auto stroke = TerraformActionDAO::GetNewDAO();
    voxelTerrain->editParams.position = p_position;
    stroke->Set(PlayerManager::userName(), voxelTerrain->editParams);
    stroke->Parse(stroke->ToString());  // applies the same rounding as on the way to the others, so that all get the same ground
    if (!voxelTerrain->EditTerrain(stroke->position)) return false;
    if (!p_synchTerraform) return true;
    SFSManager::handlerMessage().SendTerrafromAction(*stroke);
    SFSManager::handlerWorld().SendExtDoTerraform(WorldRoomManager::currentRoom->worldId(), timerTerrafrom);
    EventManager::DispatchEvent(WorldEventId::REMOTE_TERRAFORM_ACTION, stroke);
    return true;
}

void WorldHandlerTerrain::EventRemoteTerraformAction(const Shared<TerraformActionDAO>& p_stroke) {
    const bool isOwn = p_stroke->user == PlayerManager::userName();
    if (const auto player = worldController->handlerPlayer->GetRemotePlayer(p_stroke->user))
        player->object().GetOrAdd<TerraformGlove>().ShowStroke(p_stroke->editMode);
    if (p_stroke->user.empty() || (isOwn && p_stroke->number == 0)) return;
    // Until this room is joined, strokes are about the last one, which may have been the same before its reset.
    if (!isReady() && (SFSManager::handlerRoom().isLeavingRoom || !WorldRoomManager::currentRoom->GetSFSRoom())) return;
    strokes.push_back(VoxelTerrainEditParams::Of(*p_stroke));
    strokes.back().isMarkChangedChunk = isOwn;
    ApplyStrokes();
}

void WorldHandlerTerrain::ApplyStrokes() {
    if (!voxelTerrain || !voxelTerrain->isTerrainDataLoaded()) return;
    for (VoxelTerrainEditParams& stroke : std::exchange(strokes, {})) voxelTerrain->EditTerrain(stroke);
}

void WorldHandlerTerrain::RepeatUnsentStrokes() {
    if (!voxelTerrain || !voxelTerrain->isTerrainDataLoaded()) return;
    for (const VoxelTerrainEditParams& stroke : voxelTerrain->terrainData->TakeUnsentStrokes()) {
        if (!isAllowTerraform()) return;
        voxelTerrain->editParams.SetBrush(stroke.editMode);
        DoTerraform(stroke.position);
    }
}

}  // namespace game
