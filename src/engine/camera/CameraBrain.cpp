#include "engine/camera/CameraBrain.h"

#include "engine/camera/CameraProtection.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"

namespace engine {

REGISTER(CameraBrain)

void CameraBrain::OnConstraint() {
    const Ref<VirtualCamera> found = VirtualCamera::FindActive(object().Get<Camera>()->layers);
    if (found && found != shown) {
        last = isBlending() ? nullptr : shown;  // one that moves goes on while it fades
        wasProtected = shown && shown->protection();
        start = view;
        passed = hasView ? 0 : blendTime;
    }
    shown = found;
    if (!shown) return;

    passed += Clock::delta();
    const View wanted = shown->Step(Clock::delta());
    if (isBlending()) {
        if (last) start = last->Step(Clock::delta());
        const float part = passed / blendTime, eased = part * part * (3 - 2 * part);
        const Vector3 between = Lerp(start.position, wanted.position, eased);
        const Ref<CameraProtection> protection = wasProtected ? shown->protection() : nullptr;  // so that it cuts no corner
        Show({protection ? protection->KeepInSight(between) : between, Slerp(start.rotation, wanted.rotation, eased),
              Lerp(start.fieldOfView, wanted.fieldOfView, eased)});
    } else {
        Show(wanted);
    }
}

void CameraBrain::Show(const View& p_view) {
    view = p_view;
    hasView = true;
    object().SetPlace(p_view.position, p_view.rotation);
    object().Get<Camera>()->fieldOfView = p_view.fieldOfView;
}

}  // namespace engine
