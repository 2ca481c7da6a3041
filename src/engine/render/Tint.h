#pragma once

#include "engine/render/Renderer.h"

namespace engine {

// Applies one color to several surfaces and particle systems, so that a template can offer it as a setting. Their opacity stays the same.
class Tint final : public Component {
    EXPOSE(Tint, Component, color, renderers)
public:
    Color color;
    std::vector<Ref<Renderer>> renderers;

    void OnCreate() override;
};

}  // namespace engine
