#pragma once

#include "engine/object/SceneObject.h"
#include "engine/ui/Sprite.h"
#include "game/Engine.h"

namespace engine {
class Camera;
}

namespace game::restaurant {

// Turns a sign in the world towards the camera.
class WorldSpaceUIHandler : public Component {
    EXPOSE(WorldSpaceUIHandler, Component, cam, isFollow, isLimit, minX, maxX)
public:
    Ref<Camera> cam;  // the main one, unless it is set
    bool isFollow = true;
    bool isLimit = false;  // limits how far it tilts to these parts of its local rotation
    float minX = -0.1f, maxX = 0.1f;

    void SetCamera(const Ref<Camera>& p_cam);
    void UpdateCameraDirection();

    void OnStart() override;
    void OnLateFrame() override { UpdateCameraDirection(); }
};

// A sign that something is loading.
class LoaderUIHandler : public WorldSpaceUIHandler {
    EXPOSE(LoaderUIHandler, WorldSpaceUIHandler, greenSprite, whiteSprite)
public:
    Ref<Sprite> greenSprite, whiteSprite;

    void ShowLoader(bool p_show);
};

// Hides its object some time after it was shown.
class SelfHide : public Component {
    EXPOSE(SelfHide, Component, MaxTime)
public:
    float ActiveTime = 0, MaxTime = 10;  // seconds

    void OnEnable() override { ActiveTime = 0; }
    void OnFrame() override;
};

}  // namespace game::restaurant
