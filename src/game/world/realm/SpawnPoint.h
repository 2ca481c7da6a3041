#pragma once

#include <string>
#include <vector>

#include "engine/physics/Collider.h"
#include "game/Engine.h"

namespace game {

// Where a player arrives, and which way they face.
struct SpawnPoint {
    Vector3 position;
    Quaternion rotation;
};

// The areas in which players can arrive, named by their objects. A player arrives at a random place in one of them, facing the way that it is turned.
struct SpawnAreas {
    Ref<SceneObject> room;  // the place of arrival when there is no area
    Ref<Collider> defaultPosition;
    std::vector<Ref<Collider>> spawnPositions;

    SpawnPoint GetDefaultPosition() const;
    Ref<Collider> GetSpawnArea(const std::string& p_name) const;
    SpawnPoint GetSpawnPosition(const std::string& p_name) const;  // the default one when there is no such area
};

// The wanted position, or the nearest one on the same floor that is clear of those taken and has no wall in between.
Vector3 FindFreePosition(const Vector3& p_wanted, const std::vector<Vector3>& p_taken);

// A point on the ground within a square of 2 x spread around the center; the square shrinks with each round that finds none. Rays look for the ground
// from p_height above the center, so roofs below that count as ground.
Vector3 GetRandomValidPosition(int p_rounds, const Vector3& p_center, float p_spread, float p_height = 30);

}  // namespace game
