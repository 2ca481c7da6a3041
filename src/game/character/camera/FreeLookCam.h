#pragma once

#include <string>

#include "engine/maths/Bounds.h"
#include "game/character/camera/GameBaseCam.h"

namespace game {

class WorldComponentCockpit;

// The third-person camera of the realms: it follows the player, and dragging on the world orbits it. Zoomed in far enough, it switches to first
// person.
class FreeLookCam : public GameBaseCam {
    EXPOSE(FreeLookCam, GameBaseCam, defaultPlayerCameraRadius, defaultPlayerCameraHeight, joystickControl, camEyes)
public:
    static constexpr float NEAREST_BEHIND = 2;          // metres; a closer zoom switches to first person
    static constexpr float AIM = 2, AIM_AT_BED = 0.6f;  // metres above the player

    float defaultPlayerCameraRadius = 1, defaultPlayerCameraHeight = 0;  // of the lowest orbit around a walker
    std::string joystickControl;                                         // the on-screen stick that turns the camera; empty: drags do
    float aim = 0;  // metres above the player, and lower below a low ceiling; 0: as the scene has it
    bool isInWater = false;
    bool hidesPlayer = false;   // on foot, at any distance, as in the photo mode
    Ref<FollowCamera> camEyes;  // the first-person camera

    void SetCameraRotationManual();
    void SetCameraRotationFollowMouse();  // turns with every movement of the mouse, even without a button
    void SetCameraRotationJoystick(const std::string& p_joystick);
    void SetCameraInWater(bool p_inWater);
    void JumpBehind(const SceneObject& p_target);  // moves at once, and looks in the direction that the target faces

    // Turns a direction of view by as little as is needed to keep the camera off a wall right behind the player.
    Vector3 FindOpenView(const Vector3& p_player, const Vector3& p_ahead) const;
    void TurnToOpenView(const Vector3& p_player, const Vector3& p_ahead);  // at the same height
    void TurnToOpenView(const Vector3& p_player) { TurnToOpenView(p_player, Quaternion::FromEuler({0, lookAngle(), 0}) * Vector3::FORWARD); }

    bool WillShow(const Vector3& p_place) const;  // whether no wall hides who or what stands there from where the camera is about to be

    // Called when the player enters or leaves a machine. From as near as a walker, the driver of a bus would only see its back wall. Outside, the
    // view only turns if the machine would hide the player.
    void MoveInsideCockpit(const WorldComponentCockpit& p_cockpit);
    void MoveOutsideCockpit(const SceneObject& p_player) { TurnToOpenView(p_player.position()); }

    // Called when the player sits or lies down, and gets up. In a low room, where the camera is in their head, they would look at the wall behind the
    // seat; from the foot of a bed, they see themselves.
    void MoveOntoSeat(const SceneObject& p_player, bool p_isBed);
    void MoveOffSeat(const SceneObject& p_player);

    void ForceCameraPostion(const Vector3& p_position, const Quaternion& p_rotation = {}) override;
    using GameBaseCam::SetFollowTarget;
    void SetFollowTarget(const Ref<SceneObject>& p_target, bool p_setLookTarget) override;
    void SetZoom(float p_zoom, ZoomLimits p_limits = ZoomLimits::CLAMP) override;
    void SetOrbitRadius(float p_radius) override;
    void SetFirstPersonView() override;
    void SetThirdPersonView() override;

    void OnFrame() override;

protected:
    void CheckRotate() override;
    float unitsPerPixel() const override { return 1; }  // sideways it turns by pixels of the screen
    void CameraRotationUpdate(float p_moveX, float p_moveY, float p_startTilt) override;

private:
    bool isFollowingPlayer() const;
    bool isDriving() const;
    bool isThroughEyes() const { return isFirstPersonView && camEyes; }
    void ChooseView();
    Ref<SceneObject> FindHead() const;
    void FollowHead();
    void StayOutsideMachine(float p_part);  // p_part of the way
    void AimBelowCeiling(float p_part);
    void HidePlayerTooNear();
    void KeepPlayerInSight();
    void CheckRotateTouch();
    void CheckRotateJoystick();

    bool isPlayerHidden = false;
    bool isAtFootOfBed = false;
    float presentAim = AIM;
    Bounds machine;  // what the player's machine has above and behind the seat, seen from there
};

}  // namespace game
