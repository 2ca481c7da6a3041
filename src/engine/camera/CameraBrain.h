#pragma once

#include "engine/camera/VirtualCamera.h"

namespace engine {

// Drives the camera on its object from the active virtual camera on its layers, and blends between them. It runs after all constraints.
class CameraBrain final : public Component {
    EXPOSE(CameraBrain, Component, blendTime)
public:
    static constexpr int ORDER = 10;

    float blendTime = 1;  // in seconds, from one virtual camera to the next

    Ref<VirtualCamera> active() const { return shown; }
    bool isBlending() const { return passed < blendTime; }

    void OnConstraint() override;

private:
    void OpenHole();
    void Show(const View& p_view);

    Ref<VirtualCamera> shown, last;  // the active camera, and the one that is blended out
    View start, view;                // the view of the last camera, from which it blends, and the view that is shown
    float passed = 1e6f;
    bool hasView = false;
    bool wasProtected = false;  // whether the last camera had a CameraProtection
};

}  // namespace engine
