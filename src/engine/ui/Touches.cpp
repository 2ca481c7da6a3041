#include "engine/ui/Touches.h"

#include "engine/object/Register.h"
#include "engine/ui/Controls.h"

namespace engine {

REGISTER(TouchArea)

Rectangle TouchArea::place() const {
    const Ref<Widget> widget = object().Get<Widget>();
    return size.x > 0 || !widget ? Rectangle::Around({}, size) : widget->place();
}

int Touches::current() { return NOBODY; }
bool Touches::isOverInterface() { return false; }
bool Touches::IsOverInterface(int) { return false; }
void Touches::Tell() {}

bool Touch(SceneObject& p_object) {
    const auto area = p_object.Get<TouchArea>();
    const auto button = p_object.Get<Button>();
    if (!area || !area->isOn() || (button && !button->enabled)) return false;
    bool isHandled = !area->EventClick.isEmpty();
    Guard(*area, [&] { isHandled |= area->click(p_object); });
    if (area) area->EventClick();
    return isHandled;
}

}  // namespace engine
