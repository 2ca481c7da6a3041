#include "engine/camera/CameraBrain.h"

#include "engine/object/Register.h"
#include "engine/render/Camera.h"

namespace engine {

REGISTER(CameraBrain)

void CameraBrain::OnConstraint() {
    const Ref<VirtualCamera> found = VirtualCamera::FindActive(object().Get<Camera>()->layers);
    if (found && found != shown) {
        last = isBlending() ? nullptr : shown;  // one that moves goes on while it fades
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
        Show({Lerp(start.position, wanted.position, eased), Slerp(start.rotation, wanted.rotation, eased),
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
