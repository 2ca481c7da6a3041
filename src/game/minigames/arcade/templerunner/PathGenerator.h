#pragma once

#include <deque>

#include "engine/ui/Tweener.h"
#include "game/minigames/arcade/common/ObjectPool.h"
#include "game/minigames/arcade/common/ScoreManager.h"
#include "game/minigames/arcade/common/TrackPiece.h"

namespace game::arcade::templerunner {

// The types of the things on the path, by their effect on the runner.
enum class ItemType {
    Stair,
    Ground,
    LastGround,  // a corner
    Saw,         // the blade of a saw trap
    FireTrap,
    IceTrap,
    SpeedDownTrap,
    FireBall,
    Coin,
    Obstacle,
    SawTrap,
    ThornTrap,
    TorusTrap,
    Rock,
    Bullet,
};

class ItemController : public Component {
    EXPOSE(ItemController, Component, itemType)
public:
    ItemType itemType = ItemType::Ground;

    static bool isObstacle(ItemType p_type) { return p_type >= ItemType::Saw && p_type != ItemType::FireBall && p_type != ItemType::Coin; }
};

// A corner, which lights up when the runner has turned there.
class LastGroundController : public Component {
    EXPOSE(LastGroundController, Component, highLightMesh)
public:
    Ref<SceneObject> highLightMesh;

    void Change() { highLightMesh->SetActive(true); }
    void OnEnable() override { highLightMesh->SetActive(false); }
};

// Spikes that shoot up as soon as the runner steps on them.
class ThornTrapController : public Component {
    EXPOSE(ThornTrapController, Component, spikes)
public:
    Ref<Tweener> spikes;

    void Up() { spikes->Restart(); }
    void OnEnable() override { spikes->Reset(); }
};

// A square of the path. Its place is the middle of its upper side.
struct PathPiece : TrackPiece {
    ItemType itemType = ItemType::Ground;  // its own type, or that of the obstacle on it
    Vector3 direction;                     // the direction of its leg; a corner is the end of a leg

    float HeightAt(const Vector3& p_place) const;
};

// The endless path. It consists of straight legs of squares, which lead alternately forward (+z) and to the right (+x), with corners between them. It
// is laid ahead of the runner step by step, and removed behind. A higher score adds further kinds of traps.
class PathGenerator : public Component {
    EXPOSE(PathGenerator, Component, pools, scoreManager, groundPrefab, lastGroundPrefab, stairPrefab, torusTrapPrefab, coinPrefab, startPoint,
           listTrapPrefab, listObstaclePrefab, listRockPrefab, coinFrequency, stairFrequency, hiddenGroundFrequency, trapFrequency, obstacleFrequency,
           minGroundNumber, maxGroundNumber, initialGround, scoreToCreateNewTrap)
public:
    static constexpr float GROUND_SIZE = 2.5f;                                                               // the side of a square
    static Vector3 OtherDirection(const Vector3& p_direction) { return {p_direction.z, 0, p_direction.x}; }  // forward or to the right

    Ref<ObjectPools> pools;
    Ref<ScoreManager> scoreManager;
    Ref<SceneObject> groundPrefab, lastGroundPrefab, stairPrefab, torusTrapPrefab, coinPrefab;
    Ref<SceneObject> startPoint;                                       // the objects around the first square
    std::vector<Ref<SceneObject>> listTrapPrefab;                      // in the order in which they are added
    std::vector<Ref<SceneObject>> listObstaclePrefab, listRockPrefab;  // the rocks are below the corners
    float coinFrequency = 0.1f, stairFrequency = 0.1f, hiddenGroundFrequency = 0.1f, trapFrequency = 0.1f, obstacleFrequency = 0.1f;
    int minGroundNumber = 4, maxGroundNumber = 7;  // the number of squares in a leg, without its corner
    int initialGround = 15;                        // the number of steps that are laid at the start
    int scoreToCreateNewTrap = 10;                 // the points after which another kind of trap is added

    void CreatePath();                                    // lays one step
    void TakeUpBehind(const Vector3& p_runner);           // removes passed squares, and lays as many ahead
    const PathPiece* At(const Vector3& p_place) const;    // the square below or above a place; null over gaps and beside the path
    const PathPiece& Next(const Vector3& p_place) const;  // the same, but over a gap it is the square after the gap

    void OnStart() override;

private:
    PathPiece& Lay(SceneObject& p_template, const Vector3& p_facing);
    SceneObject& PickATrap() const;  // returns the template of a trap
    bool isRoomForHazard() const;
    void CreateGround();
    void CreateCorner();
    void CreateCoin(PathPiece& p_piece);
    void Put(PathPiece& p_piece, SceneObject& p_template, const Vector3& p_offset, const Vector3& p_facing);
    int trapLevel() const { return scoreManager->Score() / scoreToCreateNewTrap; }

    std::deque<PathPiece> pieces;  // passed squares come first
    Vector3 generateDirection = Vector3::FORWARD, nextPos;
    int groundNumberOnPath = 0, groundCount = 0;  // the steps of the present leg, and how many have been laid
    int trapCount = 0;                            // how many hazards have been laid in a row
    bool isLegFlat = true;                        // whether a bullet can fly along the leg
    std::size_t rockCount = 0;
};

}  // namespace game::arcade::templerunner
