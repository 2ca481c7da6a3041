#pragma once

#include <optional>

#include "engine/render/Daylight.h"
#include "game/world/ui/photo/PhotoCamera.h"

namespace game {

class FreeLookCam;
class WorldPlayerController;

// Turns the realm's camera into a photo camera, with a zoom, a flash, and a selfie camera that faces the player. PolaroidPanel operates it.
class Polaroid : public PhotoCamera {
    EXPOSE(Polaroid, PhotoCamera, freeLookCam, selfieCam, flash, selfiecam_rotate_speed, maxSelfieZoom)
public:
    Signal<const Shared<Texture>&> OnPolaroidFinished;  // a photo is ready to be shown

    Ref<FreeLookCam> freeLookCam;
    Ref<Camera> selfieCam;                // its object is active only in selfie mode
    Ref<Daylight> flash;                  // replaces the sun while its object is active
    float selfiecam_rotate_speed = 1.5f;  // degrees per unit of input
    float maxSelfieZoom = 5;              // metres that the selfie camera travels; it starts in the middle
    bool isFlash = false, isSelfie = false;

    void Init();
    void OpenCamera();  // hides the player, and keeps the zoom out of the first-person view
    void CloseCamera();
    bool ToggleSelfie();  // returns whether selfie mode is on now
    bool CheckAndTakePhotograph() override;

    // A scroll value runs from 0, the farthest view, to 1, the closest.
    void ZoomCamera(float p_value);
    float GetZoomFromScrollVal(float p_value) const;
    float GetSelfieZoomFromScrollVal(float p_value) const { return maxSelfieZoom * (1 - p_value); }
    float GetScrollValueFromZoom() const;  // of the camera in use
    void SetSelfieZoom(float p_zoom);

    void OnFrame() override;

private:
    void SendPetAside() const;
    void SwitchToMainCam();
    void SwitchToSelfieCam();
    void UseSelfieCam(bool p_use);
    void FrameSelfie(const WorldPlayerController& p_player);
    void CheckSelfieRotate();
    void PlaceSelfieCam();
    Vector3 KeepOutOfWalls(const Vector3& p_place) const;
    Routine Flash();
    void ShowPolaroid(const Shared<Texture>& p_texture) override { OnPolaroidFinished(p_texture); }

    std::optional<float> realmZoomMin;  // the realm's own minimum zoom, stored while the photo camera is open
    bool wasThroughEyes = false;        // whether the realm was seen in first person before
    float selfieZoom = 0;
    Vector3 selfieSubject, selfiePosition;  // a point of the player; where the camera stands unless a wall is in between
    Vector3 selfieAngles;                   // degrees
};

}  // namespace game
