#pragma once

#include "engine/object/Component.h"

namespace engine {

// Blurs everything that has been drawn when the camera on its object is done.
class Blur final : public Component {
    EXPOSE(Blur, Component, strength)
public:
    float strength = 12;  // in pixels of a screen that is 1080 pixels high
};

}  // namespace engine
