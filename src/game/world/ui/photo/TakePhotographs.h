#pragma once

#include "game/world/ui/photo/PhotoCamera.h"

namespace game {

// A simple photo camera for any scene: a button, a tap or the space bar shoots, and the photo appears on the screen.
class TakePhotographs : public PhotoCamera {
    EXPOSE(TakePhotographs, PhotoCamera, virtualCamera, imageShot, imageShotParent, OnUIClickTakePhoto, OnUIPressCenterTakePhoto,
           OnUIReleaseCenterTakePhoto)
public:
    Ref<Camera> virtualCamera;
    Ref<SceneObject> imageShot;  // copied for each photo; it has a Picture
    Ref<SceneObject> imageShotParent;

    bool CheckAndTakePhotograph() override;
    void OnUIClickTakePhoto() { CheckAndTakePhotograph(); }
    void OnUIPressCenterTakePhoto();
    void OnUIReleaseCenterTakePhoto();  // a tap shoots; a drag or a long press does not

    void OnStart() override { InitCounter(); }
    void OnLateFrame() override;

private:
    void ShowPolaroid(const Shared<Texture>& p_texture) override;

    bool isPress = false;
    double timerPress = 0;  // real time
    Vector2 pressPosition;  // pixels
};

}  // namespace game
