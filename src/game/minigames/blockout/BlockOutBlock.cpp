/*
 * Runs a falling piece and its cells. SpawnSetUp parses the shape, builds the cells and sets the
 * speeds; after that OnFrame makes the piece fall and slide, while the input methods move it, turn
 * it or change its pace. Its place is kept twice, and both must change together: xPosition and
 * yPosition are tested against the board, and the object's local position is what one sees. Moves
 * and turns are tested before they are applied, so a blocked one changes neither. The local
 * player's piece ends by freezing and handing its matrix to OnSetBlock.
 */
#include "game/minigames/blockout/BlockOutBlock.h"

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/render/Renderer.h"
#include "game/minigames/blockout/BlockOutPlayerController.h"
#include "game/minigames/blockout/BlockOutSoundConfig.h"
#include "game/ui/tweens/LTweens.h"

namespace game::blockout {

REGISTER(BlockOutCube)
REGISTER(BlockOutBlock)

// ---- A cell

void BlockOutCube::PlayFastForwardVFX() {
    if (fastForwardVFX) fastForwardVFX->Play();
}

void BlockOutCube::StopFastForwardVFX() {
    if (fastForwardVFX) fastForwardVFX->Stop();
}

void BlockOutCube::PlayStackVFX() {
    if (blockStackVFX) blockStackVFX->Play();
}

void BlockOutCube::FallOneRow() {
    constexpr float SECONDS = 0.2f;
    const Vector3 middle{0.5f, -0.5f, 0}, place = object().localPosition();
    object().SetLocalPosition({place.x, Round(place.y - 1), place.z});
    // The object has already dropped by 1, so adding 1 keeps the visible part where it was. From
    // rest at y -0.5 it starts at 0.5 and bounces back to -0.5; a second fall in mid-bounce starts
    // from wherever the part then is.
    const Vector3 seen = vfxHolder->localPosition() + Vector3::UP;
    LTweenPosition::Play(vfxHolder, {.from = seen, .to = middle, .time = SECONDS, .ease = LTweenEase::BounceOut, .replaceCurrentTween = true});
}

void BlockOutCube::RotateCubeModelLeft() {
    if (vfxHolder) vfxHolder->SetLocalRotation(vfxHolder->localRotation() * Quaternion::About(Vector3::FORWARD, 90));
}

// ---- Setting a piece up

void BlockOutBlock::SpawnSetUp(BlockOutPlayerController& p_player) {
    playerControl = &p_player;
    blockID = p_player.userData ? p_player.userData->playId : 0;
    Init();
    isFallActive = true;
}

void BlockOutBlock::Init() {
    if (BlockStructure.empty()) return;
    matrix = BlockMatrix::Parse(BlockStructure);
    FormShape();

    const int width = playerControl->gridWidth(), height = playerControl->gridHeight();
    // Must give the same left edge as PlaceAtStart. On a board 10 wide, a box of 3 gets column 5 -
    // 1 = 4 and its middle at 5.5, which is 1.5 further right; a box of 4 gets 3 and 5.
    xPosition = width / 2 - matrix.size / 2;
    yPosition = height - 1;
    PlaceAtStart();

    constexpr float REMOTE_DELAY = 1.05f;  // another player's piece falls a little later here than on their client
    if (!playerControl->isMe()) fallingInterval *= REMOTE_DELAY;
    currentFallInterval = fallingInterval;
    // Derived after the remote delay, so that it stretches these too: 1 second per row becomes
    // 1.05 for a remote piece, with 0.0525 for a soft drop and 0.06825 for fast forward.
    softDropFallInterval = 0.05f * fallingInterval;
    fastForwardFallInterval = 0.065f * fallingInterval;
}

void BlockOutBlock::FormShape() {
    for (const auto& [column, row] : matrix.cells) {
        SceneObject& cell = cubus->Instantiate(object());
        // Puts the object's origin in the middle of the box, which is the point that
        // RotateClockwise turns it about.
        cell.SetLocalPosition({static_cast<float>(column) - halfSizeFloat(), halfSizeFloat() - static_cast<float>(row), 0});
        cell.GetInChildren<MeshRenderer>()->materials = {blockMaterial};
        const Ref<BlockOutCube> cube = spawnedCubes.emplace_back(cell.Get<BlockOutCube>());
        cube->cubeID = blockID;
    }
    SetFast(isFForwarded);
}

void BlockOutBlock::PlaceAtStart() {
    const float x = static_cast<float>(playerControl->gridWidth() / 2) + (matrix.size % 2 ? 0.5f : 0);
    const float y = static_cast<float>(playerControl->gridHeight() - 1) - halfSizeFloat();
    object().SetLocalPosition({x, y, object().localPosition().z});
}

// ---- Falling

float BlockOutBlock::FindFallInterval() {
    return currentFallInterval = isFForwarded ? fastForwardFallInterval : isSoftDrop ? softDropFallInterval : fallingInterval;
}

void BlockOutBlock::OnFrame() {
    if (frozen) return;
    if (isFallActive && (fallTime += Clock::delta()) >= FindFallInterval()) {
        fallTime = 0;
        Fall();
    }
    // Fall may have frozen the piece in this very frame, so frozen is tested again; otherwise a
    // landed piece could still slide.
    if (!isAutoMoveHorizontal || frozen || (autoMoveTime += Clock::delta()) < autoMoveInterval) return;
    autoMoveTime = 0;
    MoveHorizontal(currentMoveDirection);
}

bool BlockOutBlock::Collides(int p_right, int p_up) const { return playerControl->CheckBlock(matrix, xPosition + p_right, yPosition + p_up); }

void BlockOutBlock::Fall() {
    if (!Collides(0, -1)) {
        --yPosition;
        return object().SetLocalPosition(object().localPosition() - Vector3::UP);
    }
    if (!playerControl->isMe()) {
        // Stops only the falling. The piece is not frozen, so a late move or turn can still reach
        // it.
        isFallActive = false;
        return;
    }
    Freeze();
    playerControl->OnSetBlock(matrix, xPosition, yPosition);
}

// ---- Input of the player

void BlockOutBlock::Move(int p_direction, BlockMove_Config p_config) {
    if (frozen || dropped) return;
    currentMoveDirection = p_direction;
    if (p_config == BlockMove_Config::NONE) return;
    isAutoMoveHorizontal = p_config == BlockMove_Config::APPLY_AUTO;
    if (p_config == BlockMove_Config::MANUAL_MOVE) MoveHorizontal(p_direction);
}

void BlockOutBlock::MoveHorizontal(int p_direction) {
    if (Collides(p_direction, 0)) return;
    xPosition += p_direction;
    object().SetLocalPosition(object().localPosition() + Vector3::RIGHT * static_cast<float>(p_direction));
    if (playerControl->isMe()) Audio::Play(BlockOutSoundConfig::PIECE_MOVE);
}

void BlockOutBlock::RotateClockwise() {
    if (frozen || isDisableRotation) return;
    const BlockMatrix turned = matrix.Turned(true);
    // A turn is tried in place only; if it doesn't fit there, the piece is not shifted to make
    // room.
    if (playerControl->CheckBlock(turned, xPosition, yPosition)) return;
    matrix = turned;
    for (const Ref<BlockOutCube>& cube : spawnedCubes) cube->RotateCubeModelLeft();
    object().SetLocalRotation(object().localRotation() * Quaternion::About(Vector3::FORWARD, -90));
}

void BlockOutBlock::HardDrop() {
    if (frozen) return;
    // With no interval, the next frame's time is enough for a row. The automatic move has to end
    // here, because Move ignores input once dropped is set.
    fallingInterval = autoMoveTime = 0;
    isAutoMoveHorizontal = false;
    dropped = isDisableRotation = true;
}

void BlockOutBlock::SoftDrop(bool p_isHeld) {
    if (!frozen) isSoftDrop = p_isHeld;
}

void BlockOutBlock::SetFast(bool p_isFast) {
    isFForwarded = p_isFast;
    if (p_isFast) PlayFastForwardVFX();
    else StopFastForwardVFX();
}

void BlockOutBlock::PlayFastForwardVFX() {
    for (const Ref<BlockOutCube>& cube : spawnedCubes)
        if (cube) cube->PlayFastForwardVFX();
}

void BlockOutBlock::StopFastForwardVFX() {
    for (const Ref<BlockOutCube>& cube : spawnedCubes)
        if (cube) cube->StopFastForwardVFX();
}

}  // namespace game::blockout
