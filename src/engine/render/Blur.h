#pragma once

#include "engine/object/Component.h"

namespace engine {

// Blurs what the camera on its object draws, and what was there before.
class Blur final : public Component {
    EXPOSE(Blur, Component, strength)
public:
    float strength = 12;  // in pixels of a screen that is 1080 high
};

}  // namespace engine
