#pragma once

#include <string>
#include <vector>

#include "engine/render/ParticleSystem.h"
#include "game/Engine.h"
#include "game/minigames/blockout/BlockOutTypes.h"
#include "game/minigames/framework/BlockField.h"

namespace game::blockout {

class BlockOutPlayerController;

// A cell of a piece or of a board. Its object's origin is the cell's top left corner.
class BlockOutCube : public Component {
    EXPOSE(BlockOutCube, Component, vfxHolder, fastForwardVFX, blockStackVFX)
public:
    Ref<SceneObject> vfxHolder;  // in the middle of the cell; the objects below it stay upright while a piece turns
    Ref<ParticleSystem> fastForwardVFX, blockStackVFX;

    int cubeID = 0;      // the slot of the player who owns the board
    bool isSet = false;  // whether it has landed

    void PlayFastForwardVFX();
    void StopFastForwardVFX();
    void PlayStackVFX();
    void FallOneRow();  // moves its object at once, and its visible part a moment later
    void RotateCubeModelLeft();
};

// A falling piece, or the preview of one. The local player's piece decides when it has landed; that of another player waits for their action.
class BlockOutBlock : public Component {
    EXPOSE(BlockOutBlock, Component, blockType, BlockStructure, cubus, blockMaterial, fallingInterval, autoMoveInterval, isFForwarded)
public:
    Block_Type blockType = Block_Type::NONE;
    std::vector<std::string> BlockStructure;  // the rows of its square box from the top; "1" is a cell
    Ref<SceneObject> cubus;                   // the template of a cell
    Shared<Material> blockMaterial;
    float fallingInterval = 1;      // seconds per row
    float autoMoveInterval = 0.5f;  // seconds per column while a key is held
    bool isFForwarded = false;      // it falls fast, whatever the player does

    int blockID = 0;  // the slot of the player who owns the piece
    Ref<BlockOutPlayerController> playerControl;
    std::vector<Ref<BlockOutCube>> spawnedCubes;
    int xPosition = 0, yPosition = 0;  // the board's cell under the top left corner of its box
    float softDropFallInterval = 0, fastForwardFallInterval = 0, currentFallInterval = 0;
    bool isFallActive = false, isSoftDrop = false, isDisableRotation = false;
    bool isAutoMoveHorizontal = false;
    int currentMoveDirection = 0;  // -1 is left

    int size() const { return matrix.size; }
    float halfSizeFloat() const { return static_cast<float>(matrix.size) * 0.5f; }
    const BlockMatrix& blockMatrix() const { return matrix; }
    bool isFrozen() const { return frozen; }
    bool isDropped() const { return dropped; }
    void SetFast(bool p_isFast);

    void SpawnSetUp(BlockOutPlayerController& p_player);  // puts the piece at the top of the board
    void PlaceAtStart();                                  // puts only its object there
    bool hasRoom() const { return !Collides(0, 0); }      // whether it fits where it is

    void Freeze() { frozen = true; }
    void Unfreeze() { frozen = false; }
    void SetFallingInterval(float p_seconds) { fallingInterval = p_seconds; }

    void MoveLeft(BlockMove_Config p_config) { Move(-1, p_config); }
    void MoveRight(BlockMove_Config p_config) { Move(1, p_config); }
    void RotateClockwise();
    void HardDrop();  // the piece then falls a row in each frame
    void SoftDrop(bool p_isHeld);

    void PlayFastForwardVFX();
    void StopFastForwardVFX();

    void OnFrame() override;

private:
    void Init();
    void FormShape();
    bool Collides(int p_right, int p_up) const;
    float FindFallInterval();
    void Fall();
    void Move(int p_direction, BlockMove_Config p_config);
    void MoveHorizontal(int p_direction);

    BlockMatrix matrix;
    bool frozen = false, dropped = false;
    float fallTime = 0, autoMoveTime = 0;  // seconds since the last step
};

}  // namespace game::blockout
