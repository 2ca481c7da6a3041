// In a realm that nobody owns, machines must neither shut players in or out nor keep them from seeing. A machine of another player that for a second
// holds the local player up, keeps them above a pad or covers them from the camera is neither solid nor drawn until they have left it.
#include <algorithm>

#include "engine/object/LiveList.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/LayerHelper.h"
#include "game/data/PlayerManager.h"
#include "game/world/objects/actions/WorldObjectAction.h"
#include "game/world/objects/machines/WorldHandlerMachine.h"
#include "game/world/objects/machines/WorldVehicleController.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

static constexpr float PATIENCE = 1;              // seconds
static constexpr Vector3 SOLE{0.1f, 0.1f, 0.1f};  // half the size of the room below the feet, in metres

static std::vector<Ref<Collider>> FindBlocks(const Vector3& p_place, const Vector3& p_halfSize) {
    return Physics::FindInBox(p_place, p_halfSize, {}, {LayerHelper::LAYER_DYNAMIC_BUILDING}, Triggers::IGNORE);
}

void WorldHandlerMachine::OnFrame() {
    if (!isReady() || !Camera::Main() || WorldController::currentRoom()->isPlayerWorld) return;
    PassObstacles();
    SeeThroughCovers();
}

// Whether the player stands on a machine that covers a pad, a portal or the place in front of a stall.
static bool IsAboveTrigger(const Vector3& p_feet) {
    constexpr Vector3 HALF_SIZE{1, 10, 1};  // metres
    const auto isCovered = [&](const Ref<Collider>& p_area) {
        return p_area->isTrigger && p_area->bounds().max.y < p_feet.y && p_area->object().Get<WorldObjectAction>();
    };
    return !FindBlocks(p_feet, SOLE).empty() &&
           std::ranges::any_of(Physics::FindInBox(p_feet - Vector3::UP * HALF_SIZE.y, HALF_SIZE, {}, {LayerHelper::LAYER_DEFAULT}, Triggers::HIT),
                               isCovered);
}

static void HideMachinesAt(const Vector3& p_place, const Vector3& p_halfSize) {
    for (const Ref<Collider>& block : FindBlocks(p_place, p_halfSize)) {
        const Ref<WorldBlockGroup> machine = block->object().GetInParents<WorldBlockGroup>();
        if (machine && machine->owner != PlayerManager::userName()) machine->SwitchLayer(LayerHelper::LAYER_HIDDEN);
    }
}

void WorldHandlerMachine::PassObstacles() {
    constexpr float SLOW = 0.5f;               // metres per second
    constexpr float TOO_HIGH = 1.5f;           // metres; anything lower can be jumped onto, such as a friend's car
    constexpr Vector3 JUMP{0.5f, 0.9f, 0.5f};  // half the size of the room that such a jump takes, in metres
    const CharacterLocomotion& walker = *mainPlayer()->locomotion();
    const Vector3 feet = walker.object().position();
    const bool isStuck = walker.isTriggerMove && walker.rigid->velocity.flat().length() < SLOW;
    heldUpFor = isStuck || IsAboveTrigger(feet) ? heldUpFor + Clock::delta() : 0;
    if (heldUpFor < PATIENCE) return;
    HideMachinesAt(feet + Vector3::UP * (TOO_HIGH + JUMP.y), JUMP);
    HideMachinesAt(feet, SOLE);  // which may have raised them above a doorway
}

// Hides what covers the player, and shows what they have left.
void WorldHandlerMachine::SeeThroughCovers() {
    constexpr float CHEST = 1.25f;            // metres above the feet
    constexpr float HIGHEST_JUMP = 2;         // metres
    constexpr Vector3 GAP{1.5f, 1.5f, 1.5f};  // metres
    const Vector3 chest = mainPlayer()->object().position() + Vector3::UP * CHEST;
    const Vector3 toCamera = Camera::Main()->object().position() - chest;
    const auto isCover = [&](const Ref<WorldObject>& p_thing) {
        if (!p_thing || !p_thing->boundInfo) return false;
        const Vector3 way = p_thing->object().VectorToLocal(toCamera);
        float distance = 0;
        return p_thing->boundInfo->bound.Intersects(Ray{p_thing->object().ToLocal(chest), way}, distance) && distance < way.length();
    };
    // A friend's truck or house carries the player on, whatever it covers. Whoever is inside of a block stands on nothing.
    const Hit floor = Physics::CastRay({chest, -Vector3::UP}, CHEST + HIGHEST_JUMP, {LayerHelper::LAYER_DYNAMIC_BUILDING}, Triggers::IGNORE);
    const auto isStoodOn = [&](const WorldBlockGroup& p_machine) { return floor && floor.collider->object().IsBelow(p_machine.object()); };
    const auto isLeft = [&](const WorldBlockGroup& p_machine) {
        const Bounds& box = p_machine.boundInfo->bound;
        return !Bounds{box.min - GAP, box.max + GAP}.Contains(p_machine.object().ToLocal(chest));
    };
    bool isCovered = false;
    for (const auto& [owner, machines] : allPlayerMachines)
        for (WorldBlockGroup& machine : LiveList(machines)) {
            if (owner == PlayerManager::userName()) continue;
            const bool isHidden = machine.object().layer == LayerHelper::LAYER_HIDDEN;
            if (isCover(&machine) && std::ranges::any_of(machine.objects, isCover)) {
                isCovered = true;
                if (!isHidden && coveredFor > PATIENCE && !isStoodOn(machine)) machine.SwitchLayer(LayerHelper::LAYER_HIDDEN);
            } else if (isHidden && isLeft(machine)) {
                const bool isDriven = machine.vehicleController && machine.vehicleController->isCharacterInsideCockpit;
                machine.SwitchLayer(isDriven ? LayerHelper::LAYER_PLAYER : LayerHelper::LAYER_DYNAMIC_BUILDING);
            }
        }
    coveredFor = isCovered ? coveredFor + Clock::delta() : 0;
}

}  // namespace game
