/*
 * Lays the path as a queue of squares, each at nextPos, which then moves on by one square along
 * generateDirection. OnStart lays the first stretch, and TakeUpBehind lays one new square for each
 * that it removes. CreatePath picks the next step by chance, and turns to CreateCorner when the
 * leg has all its steps. Lookups by place search the same queue, which is in order of distance
 * since the path never leads back; a pointer to a square holds until that square is removed.
 */
#include "game/minigames/arcade/templerunner/PathGenerator.h"

#include <algorithm>
#include <cmath>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"

namespace game::arcade::templerunner {

REGISTER(ItemController)
REGISTER(LastGroundController)
REGISTER(ThornTrapController)
REGISTER(PathGenerator)

// The path only runs along x and z, so the sum of both is the distance that it has covered.
static float DistanceTo(const Vector3& p_place) { return p_place.x + p_place.z; }

static Vector3 RandomFacing() {
    static constexpr Vector3 FACINGS[] = {{0, 0, 1}, {1, 0, 0}, {0, 0, -1}, {-1, 0, 0}};
    return FACINGS[Random::Int(0, 4)];
}

// ---- Finding pieces

float PathPiece::HeightAt(const Vector3& p_place) const {
    // A stair falls by 1 along its direction: by 0 at the edge where the runner enters, 0.5 in the
    // middle and 1 at the far edge.
    if (itemType != ItemType::Stair) return place.y;
    return place.y - std::clamp(Dot(p_place - place, direction) / PathGenerator::GROUND_SIZE + 0.5f, 0.f, 1.f);
}

const PathPiece* PathGenerator::At(const Vector3& p_place) const {
    const auto found = std::ranges::find_if(pieces, [&](const PathPiece& p_piece) {
        const Vector3 offset = p_place - p_piece.place;
        return std::max(std::abs(offset.x), std::abs(offset.z)) <= GROUND_SIZE / 2;
    });
    return found == pieces.end() ? nullptr : &*found;
}

const PathPiece& PathGenerator::Next(const Vector3& p_place) const {
    if (const PathPiece* piece = At(p_place)) return *piece;
    const auto next = std::ranges::find_if(pieces, [&](const PathPiece& p_piece) { return DistanceTo(p_piece.place) > DistanceTo(p_place); });
    return next == pieces.end() ? pieces.back() : *next;
}

// ---- Laying pieces

void PathGenerator::OnStart() {
    constexpr int BARE_SQUARES = 5;
    groundNumberOnPath = Random::Int(minGroundNumber, maxGroundNumber + 1);
    nextPos = object().position();
    Put(Lay(*groundPrefab, generateDirection), *startPoint, {}, generateDirection);
    // The start square and these five do not count as steps, so the first leg is six squares
    // longer than groundNumberOnPath.
    for (int i = 0; i < BARE_SQUARES; ++i) Lay(*groundPrefab, RandomFacing());
    for (int i = 0; i < initialGround; ++i) CreatePath();
}

void PathGenerator::TakeUpBehind(const Vector3& p_runner) {
    constexpr float BEHIND = 20;  // the distance behind the runner at which pieces are out of view, and behind the fireball
    while (DistanceTo(pieces.front().place) < DistanceTo(p_runner) - BEHIND) {
        pieces.front().TakeUp();
        pieces.pop_front();
        CreatePath();
    }
}

PathPiece& PathGenerator::Lay(SceneObject& p_template, const Vector3& p_facing) {
    SceneObject& ground = pools->Spawn(p_template, nextPos, Quaternion::Looking(p_facing));
    pieces.push_back({{nextPos, &ground, {}}, ground.Get<ItemController>()->itemType, generateDirection});
    nextPos += generateDirection * GROUND_SIZE;
    return pieces.back();
}

void PathGenerator::Put(PathPiece& p_piece, SceneObject& p_template, const Vector3& p_offset, const Vector3& p_facing) {
    p_piece.things.push_back(&pools->Spawn(p_template, p_piece.place + p_offset, Quaternion::Looking(p_facing)));
}

// Hazards are neither at the ends of a leg, nor more than two in a row.
bool PathGenerator::isRoomForHazard() const { return groundCount >= 2 && groundCount < groundNumberOnPath && trapCount < 2; }

void PathGenerator::CreatePath() {
    if (groundCount == groundNumberOnPath) return CreateCorner();
    ++groundCount;
    // The count already includes this step, so a leg of 4 can have hazards at steps 2 and 3 only.
    if (Random::Chance(trapFrequency) && isRoomForHazard()) {
        ++trapCount;
        Lay(PickATrap(), generateDirection);
    } else if (Random::Chance(0.5f) && Random::Chance(stairFrequency)) {
        trapCount = 0;
        isLegFlat = false;
        Lay(*stairPrefab, generateDirection);
        // The stair itself is placed at the upper height; the squares after it are 1 lower, where
        // HeightAt ends.
        nextPos.y -= 1;
    } else if (Random::Chance(hiddenGroundFrequency) && isRoomForHazard()) {
        ++trapCount;
        nextPos += generateDirection * GROUND_SIZE;  // leaves a gap
        // Lays the square beyond the gap, never a corner, because a gap needs at least one more
        // step in the leg.
        CreatePath();
    } else {
        CreateGround();
    }
}

SceneObject& PathGenerator::PickATrap() const {
    // With 10 points for a level, a score of 25 gives level 2 and a choice among the first three
    // templates.
    const int known = std::min(trapLevel() + 1, static_cast<int>(listTrapPrefab.size()));
    return *listTrapPrefab.at(static_cast<std::size_t>(Random::Int(0, known)));
}

// Lays a square, which may have an obstacle or a coin.
void PathGenerator::CreateGround() {
    PathPiece& piece = Lay(*groundPrefab, RandomFacing());
    if (Random::Chance(obstacleFrequency) && isRoomForHazard()) {
        ++trapCount;
        isLegFlat = false;
        piece.itemType = ItemType::Obstacle;
        Put(piece, *Random::Of(listObstaclePrefab), {}, RandomFacing());
    } else {
        trapCount = 0;
        CreateCoin(piece);
    }
}

void PathGenerator::CreateCoin(PathPiece& p_piece) {
    constexpr float LOW = 1, HIGH = 2.5f;
    if (Random::Chance(coinFrequency)) Put(p_piece, *coinPrefab, {0, Random::Chance(0.5f) ? HIGH : LOW, 0}, Vector3::FORWARD);
}

void PathGenerator::CreateCorner() {
    constexpr int TORUS_LEVEL = 5;
    PathPiece& corner = Lay(*lastGroundPrefab, RandomFacing());
    Put(corner, *listRockPrefab.at(rockCount++ % listRockPrefab.size()), {}, RandomFacing());
    if (Random::Chance(trapFrequency) && trapLevel() >= TORUS_LEVEL) {
        // The trap stands one square beyond the corner and faces back along the leg, which must be
        // free of stairs and obstacles.
        if (isLegFlat) Put(corner, *torusTrapPrefab, generateDirection * GROUND_SIZE, -generateDirection);
        else CreateCoin(corner);
    }
    generateDirection = OtherDirection(generateDirection);
    // Lay has moved nextPos straight on, so it is set again from the corner: after one at x = 0, z
    // = 20, the next square is at x = 2.5, z = 20.
    nextPos = corner.place + generateDirection * GROUND_SIZE;
    groundNumberOnPath = Random::Int(minGroundNumber, maxGroundNumber + 1);
    groundCount = trapCount = 0;
    isLegFlat = true;
}

}  // namespace game::arcade::templerunner
