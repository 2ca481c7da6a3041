#pragma once

#include "engine/object/Component.h"
#include "game/Engine.h"

namespace game {

// Fades and grows the widget on its object in, each time that is shown.
class PopIn : public Component {
    EXPOSE(PopIn, Component, fromScale, isLargerOnPhones)
public:
    float fromScale = 0.94f;        // 1 for what is held to an edge, which is placed by its size
    bool isLargerOnPhones = false;  // as far as there is room

    void OnEnable() override;
    void OnFrame() override;

private:
    void Apply();

    float progress = 1;
};

}  // namespace game
