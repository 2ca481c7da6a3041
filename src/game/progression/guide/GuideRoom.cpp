/*
 * Fits a widget's width to the screen each frame, never exceeding its width at creation.
 */
#include "game/progression/guide/GuideRoom.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widget.h"

namespace game {

REGISTER(GuideRoom)

void GuideRoom::OnCreate() { fullWidth = object().Get<Widget>()->size.x; }

void GuideRoom::OnFrame() {
    constexpr float BOX_WIDTH = 832;  // including the margins
    Widget& widget = *object().Get<Widget>();
    const float right = object().position().x + widget.size.x / 2;
    // With a right edge at 780 on a screen 1600 wide, the limit is 780 + 800 - 832 = 748.
    widget.size.x = std::min(fullWidth, right + screenSize().x / 2 - BOX_WIDTH);
}

}  // namespace game
