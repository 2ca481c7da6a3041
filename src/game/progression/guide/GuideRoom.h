#pragma once

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game {

// Keeps a wide button on the right from overlapping the guide's box in the lower left corner, by shrinking the button on narrow screens.
class GuideRoom : public Component {
    EXPOSE(GuideRoom, Component)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    float fullWidth = 0;
};

}  // namespace game
