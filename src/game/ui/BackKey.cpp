#include "game/ui/BackKey.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Touches.h"

namespace game {

REGISTER(BackKey)

void BackKey::Read() {
    if (!Input::IsDown(KeyCode::ESCAPE) || TextField::focused()) return;
    std::vector<Component*> buttons;
    for (const Ref<BackKey>& button : SceneObject::FindAll<BackKey>())
        if (button->isReachable()) buttons.push_back(button.Get());
    if (buttons.empty()) return;
    SortFromBottom(buttons);
    Touch(buttons.back()->object());
}

// Nothing lies over it.
bool BackKey::isReachable() const {
    const Ref<Camera> camera = Camera::Of(object().layer);
    const Ref<TouchArea> area = object().Get<TouchArea>();
    if (!camera || !area || !area->isEnabled()) return false;
    const Vector3 place = camera->WorldToScreen(object().position());
    return Touches::Find({place.x, place.y}) == area;
}

}  // namespace game
