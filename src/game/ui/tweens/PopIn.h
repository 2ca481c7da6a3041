#pragma once

#include "engine/maths/Vector.h"
#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game {

// Fades and scales the widget on its object each time it is shown.
class PopIn : public Component {
    EXPOSE(PopIn, Component, fromScale, isLargerOnPhones)
public:
    float fromScale = 0.94f;        // use 1 for elements at an edge, which are positioned by their size
    bool isLargerOnPhones = false;  // as far as there is room for it

    void OnEnable() override;
    void OnFrame() override;

private:
    void Apply();

    float progress = 1;
    Vector2 lastSize;  // of the widget
};

}  // namespace game
