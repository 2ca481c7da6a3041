#pragma once

#include <deque>
#include <vector>

#include "game/minigames/arcade/common/ObjectPool.h"
#include "game/minigames/arcade/common/TrackPiece.h"
#include "game/minigames/arcade/hoverrunner/RiderIvuduObstacle.h"

namespace game::arcade::hoverrunner {

enum class CollectItem_Type { NONE, COIN, LASER, MAGNET };

// A coin or a power-up over the track, taken by flying into it.
class RiderIvuduItem : public Component {
    EXPOSE(RiderIvuduItem, Component, itemType)
public:
    CollectItem_Type itemType = CollectItem_Type::NONE;
    Ref<SceneObject> pulledBy;  // what it flies to
    float pullSpeed = 0;        // units a second

    void Take();

    void OnEnable() override { pulledBy = nullptr; }
    void OnFrame() override;
};

// The scenery of a stretch, by the side of the track.
struct Environment {
    EXPOSE(Environment, void, listLeftBG, listRightBG)
public:
    std::vector<Ref<SceneObject>> listLeftBG, listRightBG;
};

// The endless track. It runs along x with the left at positive z, and is laid ahead of the ship piece by piece, each with at most one obstacle or gap
// and one thing to collect.
class RiderIvuduTrack : public Component {
    EXPOSE(RiderIvuduTrack, Component, pools, player, pathPackPrefab, blackHolePrefab, boxesPrefab, rollingRockPrefab, leftBarrierPrefab,
           rightBarrierPrefab, pyramidPrefab, rotatingWallPrefab, spindlePrefab, hingePrefab, bombPrefab, rollingBallPrefab, coinPrefab, laserPrefab,
           magnetPrefab, environments, pieceLength, tileWidth, firstPathNumber, initialPath, minCoinPathNumber, maxCoinPathNumber, coinFrequency,
           coinPathFrequency, laserFrequency, magnetFrequency)
public:
    Ref<ObjectPools> pools;
    Ref<SceneObject> player;
    Ref<SceneObject> pathPackPrefab;   // a row of tiles, from the left to the right
    Ref<SceneObject> blackHolePrefab;  // what is seen through a gap
    Ref<SceneObject> boxesPrefab, rollingRockPrefab, leftBarrierPrefab, rightBarrierPrefab, pyramidPrefab, rotatingWallPrefab, spindlePrefab,
        hingePrefab, bombPrefab, rollingBallPrefab, coinPrefab, laserPrefab, magnetPrefab;
    std::vector<Environment> environments;
    float pieceLength = 12, tileWidth = 3;
    int firstPathNumber = 5, initialPath = 10;          // bare pieces at the beginning, and others ahead
    int minCoinPathNumber = 5, maxCoinPathNumber = 10;  // pieces of a coin run; the maximum is exclusive
    float coinFrequency = 0.1f, coinPathFrequency = 0.1f, laserFrequency = 0.1f, magnetFrequency = 0.1f;

    void Reset();   // lays the first stretch
    int Advance();  // takes away what the ship has passed, and lays as much ahead; returns the number of pieces
    void CreatePath(bool p_createPathOnly);
    void NextEnvironment();

private:
    SceneObject& Put(const Ref<SceneObject>& p_template, const Vector3& p_place);  // on the last piece
    void PutOnTile(const Ref<SceneObject>& p_template, int p_tile, float p_height = 0);
    int RandomTile() const;
    int tileCount() const;

    void CreateEnvironment();
    void CreateTrap();
    void CreateBombs();
    void HideGround();
    void CreateItems();
    void CreateCoinPath();

    std::deque<TrackPiece> pieces;  // the passed ones first
    int environmentIndex = 0, sceneryCount = 0;
    int coinPathNumber = 0, pathChildIndex = 0;  // pieces left of a coin run, and its tile
    bool isNextFree = false;                     // before and after a coin run, or nobody could get there in time
};

}  // namespace game::arcade::hoverrunner
