#pragma once

#include <deque>
#include <vector>

#include "game/minigames/arcade/common/ObjectPool.h"
#include "game/minigames/arcade/common/TrackPiece.h"
#include "game/minigames/arcade/hoverrunner/RiderIvuduObstacle.h"

namespace game::arcade::hoverrunner {

class RiderIvuduPlayerController;

enum class CollectItem_Type { NONE, COIN, LASER, MAGNET };

// A coin or a power-up above the track, which the ship collects by flying into it.
class RiderIvuduItem : public Component {
    EXPOSE(RiderIvuduItem, Component, itemType, playerControl)
public:
    CollectItem_Type itemType = CollectItem_Type::NONE;
    Ref<RiderIvuduPlayerController> playerControl;

    void Take();

    void OnEnable() override;
    void OnFrame() override;

private:
    bool isCheckPlayerMagnetMode = false;  // whether it is a coin that no magnet has attracted yet
    bool isPulled = false;                 // flies to the ship, until a pause or a crash
};

// The scenery beside a stretch of the track.
struct Environment {
    EXPOSE(Environment, void, listLeftBG, listRightBG)
public:
    std::vector<Ref<SceneObject>> listLeftBG, listRightBG;
};

// The endless track. It runs along x, with positive z on the left, and is laid ahead of the ship piece by piece. Each piece has at most one obstacle
// or gap, and one item.
class RiderIvuduTrack : public Component {
    EXPOSE(RiderIvuduTrack, Component, pools, player, pathPackPrefab, blackHolePrefab, boxesPrefab, rollingRockPrefab, leftBarrierPrefab,
           rightBarrierPrefab, pyramidPrefab, rotatingWallPrefab, spindlePrefab, hingePrefab, bombPrefab, rollingBallPrefab, coinPrefab, laserPrefab,
           magnetPrefab, environments, pieceLength, tileWidth, firstPathNumber, initialPath, minCoinPathNumber, maxCoinPathNumber, coinFrequency,
           coinPathFrequency, laserFrequency, magnetFrequency)
public:
    Ref<ObjectPools> pools;
    Ref<SceneObject> player;
    Ref<SceneObject> pathPackPrefab;   // a row of tiles, from left to right
    Ref<SceneObject> blackHolePrefab;  // shown in a gap
    Ref<SceneObject> boxesPrefab, rollingRockPrefab, leftBarrierPrefab, rightBarrierPrefab, pyramidPrefab, rotatingWallPrefab, spindlePrefab,
        hingePrefab, bombPrefab, rollingBallPrefab, coinPrefab, laserPrefab, magnetPrefab;
    std::vector<Environment> environments;
    float pieceLength = 12, tileWidth = 3;
    int firstPathNumber = 5, initialPath = 10;          // the index of the last empty piece at the start, and the number of pieces laid after it
    int minCoinPathNumber = 5, maxCoinPathNumber = 10;  // the length of a coin run in pieces; the maximum is exclusive
    float coinFrequency = 0.1f, coinPathFrequency = 0.1f, laserFrequency = 0.1f, magnetFrequency = 0.1f;

    void Reset();  // lays the first stretch
    bool IsPiecePassed() const;
    void Advance();  // removes the passed piece, and lays another one ahead
    void CreatePath(bool p_createPathOnly);
    void NextEnvironment();

private:
    SceneObject& Put(const Ref<SceneObject>& p_template, const Vector3& p_place);  // puts a copy on the last piece
    void PutOnTile(const Ref<SceneObject>& p_template, int p_tile, float p_height = 0);
    int RandomTile() const;
    int tileCount() const;

    void CreateEnvironment();
    void CreateTrap();
    void CreateBombs();
    void HideGround();
    void CreateItems();
    void PutItem(const Ref<SceneObject>& p_item, int p_tile);
    void CreateCoinPath();

    std::deque<TrackPiece> pieces;  // passed pieces come first
    int environmentIndex = 0, sceneryCount = 0;
    int coinPathNumber = 0, pathChildIndex = 0;  // the remaining pieces of the present coin run, and its tile
    bool isNextFree = false;                     // keeps the next piece free before and after a coin run, so that the ship can get there in time
};

}  // namespace game::arcade::hoverrunner
