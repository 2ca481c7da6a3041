/*
 * Shows one player's board and fits the camera to it. The board holds no game state: others tell
 * it which player it belongs to, where to stand and which effects to show, and many of its parts
 * may be absent, in which case their calls do nothing. The camera controller needs a UI camera and
 * a basis renderer before UpdateCameraSize has any effect; after the first fit, OnFrame repeats it
 * whenever the aspect changes.
 */
#include "game/minigames/blockout/BlockOutBoard.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/render/Renderer.h"
#include "game/core/DbLog.h"
#include "game/minigames/blockout/BlockOutPanels.h"
#include "game/minigames/blockout/BlockOutPlayerController.h"
#include "game/minigames/blockout/BlockOutSoundConfig.h"

namespace game::blockout {

REGISTER(BlockOutBoard)
REGISTER(BlockOutCameraController)

static void SetActive(const Ref<SceneObject>& p_object, bool p_isActive) {
    if (p_object) p_object->SetActive(p_isActive);
}

void BlockOutBoard::OnCreate() {
    for (const Ref<SceneObject>& hidden : {boardBG, cameraZoomBasis, winVFX, loseVFX, dangerVFX}) SetActive(hidden, false);
    if (nameHandler) nameHandler->Show(false);
    if (debugPanel) debugPanel->Hide();
}

void BlockOutBoard::AssignPlayerToBoard(BlockOutPlayerController& p_player, const Shared<UserData>& p_user) {
    assigned_player = &p_player;
    if (nameHandler && p_user) nameHandler->SetText(WithoutMarks(p_user->name));
    SetActive(boardBG, true);
    ResetContainerPositions();
}

void BlockOutBoard::ResetContainerPositions() {
    for (const Ref<SceneObject>& container : {gridContainer, blocksContainer}) container->SetLocalPosition({default_xPos, default_yPos, 0});
}

void BlockOutBoard::ShowName() {
    if (!nameHandler) return;
    const Shared<UserData> user = assigned_player ? assigned_player->userData : nullptr;
    nameHandler->SetText(user ? WithoutMarks(user->name) : "");
    nameHandler->Show(true);
}

void BlockOutBoard::MoveTo(const SceneObject& p_place) {
    const Vector3 scale = p_place.localScale();
    object().SetPosition(p_place.position());
    object().SetLocalScale(scale);
    // Cancels the scale that the board has just taken over: at a scale of 0.5, a name of scale 1
    // gets 2, and 2 * 0.5 is 1 again.
    if (nameHandler) nameHandler->object().SetLocalScale(Divide(nameHandler->object().localScale(), scale));
}

Vector3 BlockOutBoard::bottom() const {
    constexpr float HALF_HEIGHT = 8.5f;  // half the height of a board with its frame
    return object().ToWorld(Vector3::UP * -HALF_HEIGHT);
}

bool BlockOutBoard::isMine() const { return assigned_player && assigned_player->isMe(); }

// ---- Effects

void BlockOutBoard::PlayVFX_Bomb() {
    if (bombVFX) bombVFX->Play();
}

void BlockOutBoard::PlayVFX_Shield() {
    // A shield that starts within the delay after the last one ended would otherwise lose its
    // sound to the pending stop.
    CancelCall(Call<&BlockOutBoard::DelayedStopShieldLoopSFX>(this));
    if (shieldVFX) shieldVFX->Play();
}

void BlockOutBoard::StopVFX_Shield() {
    if (!shieldVFX) return;
    shieldVFX->Stop();
    // StopAll is not tied to one board, so the end of another player's shield must not silence the
    // local player's loop.
    if (!isMine()) return;
    CancelCall(Call<&BlockOutBoard::DelayedStopShieldLoopSFX>(this));
    CallLater(0.45f, Call<&BlockOutBoard::DelayedStopShieldLoopSFX>(this));
}

void BlockOutBoard::DelayedStopShieldLoopSFX() { Audio::StopAll(BlockOutSoundConfig::SHIELD_LOOP, 0.5f); }

void BlockOutBoard::PlayVFX_Lightning() {
    if (lightningVFX) lightningVFX->Play();
}

void BlockOutBoard::StopVFX_Lightning() {
    if (lightningVFX) lightningVFX->Stop();
}

void BlockOutBoard::PlayLineClearVFX(const std::vector<int>& p_rows) {
    // Rows without an effect of their own are skipped, including negative ones.
    for (const int row : p_rows)
        if (row >= 0 && row < std::ssize(linesClearVFX)) linesClearVFX[static_cast<std::size_t>(row)]->Play();
}

void BlockOutBoard::PlayWinVFX(bool p_show) {
    Audio::Play(BlockOutSoundConfig::ENDGAME_STING);
    SetActive(winVFX, p_show);
}

void BlockOutBoard::PlayLoseVFX(bool p_show) { SetActive(loseVFX, p_show); }
void BlockOutBoard::ShowDanger(bool p_show) { SetActive(dangerVFX, p_show); }

// ---- The camera

void BlockOutCameraController::OnCreate() {
    if (!gameCamera) gameCamera = object().Get<Camera>();
}

void BlockOutCameraController::OnFrame() {
    // Until a first fit has succeeded, fittedAspect is 0 and nothing is followed.
    if (fittedAspect > 0 && uiCamera && uiCamera->aspect() != fittedAspect) UpdateCameraSize();
}

float BlockOutCameraController::FindCameraSize(float p_aspect, const Vector2& p_basis) {
    const float half = p_basis.y / 2, basisAspect = p_basis.x / p_basis.y;
    // A screen at least as wide in shape as the basis is limited by height, a narrower one by
    // width. For a basis of 10 by 20, an aspect of 0.6 gives 10; an aspect of 0.4 gives 0.5 / 0.4
    // * 10 = 12.5, which shows a width of 2 * 12.5 * 0.4 = 10.
    return p_aspect >= basisAspect ? Round(half) : basisAspect / p_aspect * half;
}

void BlockOutCameraController::UpdateCameraSize() {
    if (!basisRenderer || !uiCamera) return;
    const Vector3 size = basisRenderer->bounds().size();
    fittedAspect = uiCamera->aspect();
    gameCamera->halfHeight = FindCameraSize(fittedAspect, {size.x, size.y});
    DbLog::Log("Camera Size Updated");
}

}  // namespace game::blockout
