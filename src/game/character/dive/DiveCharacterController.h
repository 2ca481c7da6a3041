#pragma once

#include "game/character/CharacterBaseController.h"
#include "game/character/dive/PlayerState.h"
#include "game/ui/tweens/LTweenBase.h"

namespace game {

class PlayerBaseController;

// The visible part of a sky diver: the parachute, the poses of falling, and the point that the dive's camera follows.
class DiveCharacterController : public CharacterBaseController {
    EXPOSE(DiveCharacterController, CharacterBaseController, cameraLookAt, maxFreeFallTilt, maxGlideTilt, parachuteTween)
public:
    Ref<SceneObject> cameraLookAt;
    float maxFreeFallTilt = 20, maxGlideTilt = 20;  // degrees at full stick
    Ref<LTweenBase> parachuteTween;                 // opens the parachute, which is its object

    void AddParachuteToAvatar();
    void AddSyncToBodyHolder(const PlayerBaseController& p_player);  // synchronises the lean of the body

    void RunningAnim(bool p_runs);
    void JumpAnim();
    void FreeFallAnim(bool p_falls);
    void DiveAnim(bool p_dives);
    void ActivateParachuteAnim();
    void LandingAnim(bool p_isPerfect);
    void PlayParachuteDeploymentAnim() { PlayParachute(false); }
    void PlayParachuteHideAnim() { PlayParachute(true); }

    void ResetCamLookAt() { cameraLookAt->SetLocalPlace({}, {}, Vector3::ONE); }
    void SetAndStartRotation_CamLookAt(const Quaternion& p_rotation);
    void SetPosition_CamLookAt(const Vector3& p_position) { cameraLookAt->SetLocalPosition(p_position); }

    void TiltAvatar(float p_x, float p_y, Player_State p_state);  // covers a part of the angle; called in each physics step
    float GetMaxTiltValue(Player_State p_state) const;
    void ResetAvatarTilt();

    void OnPhysicsStep() override;

private:
    void PlayParachute(bool p_isReversed);
    void PutParachuteAway();

    Quaternion targetRotation;
    bool isRotate = false;
};

}  // namespace game
