/*
 * Moves the local player from one end of a stack of ladders to the other by a teleport event.
 * EventOnSelect gets the outermost ladders from FindEnd and their heights from HeightOf, takes the
 * end farther from the player's feet, and lets FindPlaceAt look for a floor there.
 */
#include "game/world/objects/actions/WorldActionLadder.h"

#include <cmath>

#include "engine/object/Register.h"
#include "engine/physics/Physics.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/EventManager.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/world/WorldHelper.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(WorldActionLadder)

void WorldActionLadder::EventOnSelect(int) {
    constexpr float REACH = 3;  // metres
    const Ref<WorldPlayerController> player = WorldController::instance ? WorldController::instance->mainPlayer() : nullptr;
    if (!player || WorldController::instance->isBuilding() || !mainObject || !mainObject->boundInfo) return;
    const Vector3 feet = player->object().position();
    const float top = FindEnd(Vector3::UP).HeightOf(Vector3::UP), bottom = FindEnd(-Vector3::UP).HeightOf(-Vector3::UP);
    // The sideways distance counts from the tapped ladder, the height from the whole stack: with
    // ends at 0 and 6, the feet must be between -3 and 9.
    const bool isNear = (feet - object().position()).flat().length() < REACH && feet.y > bottom - REACH && feet.y < top + REACH;
    if (!isNear) return;
    // With those ends the middle is 3, so feet at 1 go up and feet at 4 go down.
    const bool isAbove = feet.y > (bottom + top) / 2 && !player->locomotion()->isInWater;  // swimmers climb out
    const Vector3 place = isAbove ? FindPlaceAt(bottom, object().forward()) : FindPlaceAt(top, -object().forward());
    EventManager::DispatchEvent(WorldEventId::MAP_TELEPORT_PLAYER, place, std::nullopt);
}

const WorldActionLadder& WorldActionLadder::FindEnd(const Vector3& p_way) const {
    constexpr float GAP = 0.1f;  // metres
    // The sphere covers 0.05 to 0.15 m beyond the end, so it stays outside this ladder's own bound
    // and finds only a ladder that nearly touches it.
    const Vector3 beyond = mainObject->boundInfo->boundWorldCenter() + p_way * (mainObject->boundInfo->halfBoundScaledSize.y + GAP);
    for (const Ref<Collider>& collider : Physics::FindInSphere(beyond, GAP / 2, {LayerHelper::LAYER_DYNAMIC_BUILDING}, Triggers::IGNORE))
        if (const auto next = WorldHelper::GetObjectAction<WorldActionLadder>(collider, true); next && next.Get() != this)
            return next->FindEnd(p_way);
    return *this;
}

float WorldActionLadder::HeightOf(const Vector3& p_end) const {
    // p_end.y is 1 or -1: a center at 2 and a half height of 1.5 give 3.5 or 0.5.
    return mainObject->boundInfo->boundWorldCenter().y + p_end.y * mainObject->boundInfo->halfBoundScaledSize.y;
}

// Finds a floor on one side of the ladder, or on the other. Without one, the player stands on the ladder.
Vector3 WorldActionLadder::FindPlaceAt(float p_height, const Vector3& p_firstSide) const {
    constexpr float STEP = 0.7f, HEAD_ROOM = 1, DEEPEST = 0.8f;  // metres
    const Vector3 center = mainObject->boundInfo->boundWorldCenter(), end{center.x, p_height, center.z};
    for (const Vector3& side : {p_firstSide, -p_firstSide}) {
        // The ray starts 1 m above the end and is 1.8 m long. For a height of 4 it finds floors
        // between 5 and 3.2.
        const Ray down{end + side * STEP + Vector3::UP * HEAD_ROOM, -Vector3::UP};
        if (const Hit floor = Physics::CastRay(down, HEAD_ROOM + DEEPEST, LayerHelper::layerMaskMainGroundChecking, Triggers::IGNORE))
            return floor.point;
    }
    return end;
}

}  // namespace game
