#include "engine/camera/CameraBrain.h"

#include <cmath>

#include "engine/camera/CameraProtection.h"
#include "engine/maths/SmoothStep.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"

namespace engine {

REGISTER(CameraBrain)

// Widens the vertical angle for windows narrower than 16:9, so that they show as much to the sides as a 16:9 window.
static float WidenedFor(float p_aspect, float p_fieldOfView) {
    constexpr float DESIGNED_FOR = 16.f / 9;
    return p_aspect >= DESIGNED_FOR ? p_fieldOfView : 2 * std::atan(std::tan(p_fieldOfView / 2 / DEGREES) * DESIGNED_FOR / p_aspect) * DEGREES;
}

void CameraBrain::OnConstraint() {
    const Ref<VirtualCamera> found = VirtualCamera::FindActive(object().Get<Camera>()->layers);
    if (found && found != shown) {
        last = isBlending() ? nullptr : shown;  // the last camera keeps moving during the blend, unless that interrupts another one
        wasProtected = shown && shown->protection();
        start = view;
        passed = hasView ? 0 : blendTime;
    }
    shown = found;
    OpenHole();
    if (!shown) return;

    passed += Clock::delta();
    const View wanted = shown->Step(Clock::delta());
    if (isBlending()) {
        if (last) start = last->Step(Clock::delta());
        const float eased = SmoothStep(passed / blendTime);
        const Vector3 between = Lerp(start.position, wanted.position, eased);
        const Ref<CameraProtection> protection = wasProtected ? shown->protection() : nullptr;  // so that the blend does not cut through walls
        Show({protection ? protection->KeepInSight(between) : between, Slerp(start.rotation, wanted.rotation, eased),
              Lerp(start.fieldOfView, wanted.fieldOfView, eased)});
    } else {
        Show(wanted);
    }
}

// Keeps what a protected camera follows in sight behind the crowns of trees and the like. Other cameras show films or a whole arena. Before the first
// view the hole is open ahead, so that its shader variants are compiled while clouds still cover the scene.
void CameraBrain::OpenHole() {
    constexpr float RADIUS = 1.2f, CHEST = 1.25f, AHEAD = 8, SPEED = 4;  // metres, CHEST above the feet; and metres a second
    constexpr float TOO_NEAR = 1.5f;                                     // metres from the chest: the camera is in the player's head
    Camera& camera = *object().Get<Camera>();
    const Ref<SceneObject> followed = shown && shown->protection() ? shown->follow : nullptr;
    const bool isSeen = followed && camera.layers.Has(followed->layer);
    if (followed) camera.hole.place = followed->position() + Vector3::UP * CHEST;
    else if (!hasView) camera.hole = {object().position() + object().forward() * AHEAD, RADIUS};
    camera.hole.fadeRadius = followed && Distance(object().position(), camera.hole.place) > TOO_NEAR ? RADIUS : 0;
    camera.hole.radius = MoveTowards(camera.hole.radius, isSeen ? RADIUS : 0, SPEED * Clock::delta());
}

void CameraBrain::Show(const View& p_view) {
    view = p_view;
    hasView = true;
    object().SetPlace(p_view.position, p_view.rotation);
    const Ref<Camera> camera = object().Get<Camera>();
    camera->fieldOfView = WidenedFor(camera->aspect(), p_view.fieldOfView);
}

}  // namespace engine
