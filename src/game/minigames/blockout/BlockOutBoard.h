#pragma once

#include <vector>

#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"
#include "game/character/CharacterUIHandler.h"
#include "game/data/UserData.h"

namespace game::blockout {

class BlockOutDebugPanel;
class BlockOutPlayerController;

// The visible part of one player's board. Its origin is the middle of the field.
class BlockOutBoard : public Component {
    EXPOSE(BlockOutBoard, Component, nameHandler, bombVFX, shieldVFX, lightningVFX, winVFX, loseVFX, dangerVFX, linesClearVFX, gridContainer,
           blocksContainer, boardBG, cameraZoomBasis, default_xPos, default_yPos, nextBlockPos, queuedBlockPos, debugPanel)
public:
    Ref<BlockOutPlayerController> assigned_player;

    Ref<CharacterUINameHandler> nameHandler;
    Ref<ParticleSystem> bombVFX, shieldVFX, lightningVFX;
    Ref<SceneObject> winVFX, loseVFX;
    Ref<SceneObject> dangerVFX;                       // shown while the stack is high
    std::vector<Ref<ParticleSystem>> linesClearVFX;   // one for each row, from the lowest
    Ref<SceneObject> gridContainer, blocksContainer;  // the parents of the frame, and of pieces and landed cells
    Ref<SceneObject> boardBG;
    Ref<SceneObject> cameraZoomBasis;  // hidden: its size is what the camera has to show
    float default_xPos = -5, default_yPos = -8;
    Ref<SceneObject> nextBlockPos;
    std::vector<Ref<SceneObject>> queuedBlockPos;
    Ref<BlockOutDebugPanel> debugPanel;

    void AssignPlayerToBoard(BlockOutPlayerController& p_player, const Shared<UserData>& p_user);
    void ResetContainerPositions();
    void ShowName();
    void MoveTo(const SceneObject& p_place);  // also takes over the scale of the place, except for the name
    Vector3 bottom() const;                   // the middle of its lower edge

    void PlayVFX_Bomb();
    void PlayVFX_Shield();
    void StopVFX_Shield();
    void PlayVFX_Lightning();
    void StopVFX_Lightning();
    void PlayLineClearVFX(const std::vector<int>& p_rows);  // rows are counted from 0, the lowest
    void PlayWinVFX(bool p_show);
    void PlayLoseVFX(bool p_show);
    void ShowDanger(bool p_show);

    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }

    void OnCreate() override;

private:
    void DelayedStopShieldLoopSFX();
    bool isMine() const;
};

// Fits the camera to the screen, so that all of cameraZoomBasis is visible on a screen of any shape.
class BlockOutCameraController : public Component {
    EXPOSE(BlockOutCameraController, Component, gameCamera)
public:
    Ref<Camera> gameCamera;  // by default the one on the same object
    Ref<Camera> uiCamera;
    Ref<Renderer> basisRenderer;

    void SetUICamera(const Ref<Camera>& p_camera) { uiCamera = p_camera; }
    void SetCameraZoomBasis(const Ref<SceneObject>& p_basis) { basisRenderer = p_basis->Get<Renderer>(); }
    void UpdateCameraSize();  // also follows later changes of the screen's shape

    static float FindCameraSize(float p_aspect, const Vector2& p_basis);  // half the height of the picture

    void OnCreate() override;
    void OnFrame() override;

private:
    float fittedAspect = 0;  // 0 before the first time
};

}  // namespace game::blockout
