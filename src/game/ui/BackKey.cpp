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
REGISTER(NextKey)

// Nothing lies over it.
static bool IsReachable(const SceneObject& p_button) {
    const Ref<Camera> camera = Camera::Of(p_button.layer);
    const Ref<TouchArea> area = p_button.Get<TouchArea>();
    if (!camera || !area || !area->isEnabled()) return false;
    const Vector3 place = camera->WorldToScreen(p_button.position());
    return Touches::Find({place.x, place.y}) == area;
}

template <typename Mark> static void PressTopmost(KeyCode p_key) {
    if (!Input::IsDown(p_key) || TextField::focused()) return;
    std::vector<Component*> buttons;
    for (const Ref<Mark>& button : SceneObject::FindAll<Mark>())
        if (button->isOn() && IsReachable(button->object())) buttons.push_back(button.Get());
    if (buttons.empty()) return;
    SortFromBottom(buttons);
    Touch(buttons.back()->object());
}

void BackKey::Read() { PressTopmost<BackKey>(KeyCode::ESCAPE); }
void NextKey::Read() { PressTopmost<NextKey>(KeyCode::RETURN); }

}  // namespace game
