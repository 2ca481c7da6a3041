#pragma once

#include "engine/render/Renderer.h"

namespace engine {

// The base of renderers that draw camera-facing quads: particles, trails, lines.
class BillboardRenderer : public Renderer {
    EXPOSE(BillboardRenderer, Renderer, isVisible, colors, form, blend, material)
public:
    enum class Form { DOT, DISC, RING, STAR, PUFF, LEAF, LINE };

    bool isVisible = true;
    std::vector<Color> colors{{}, {1, 1, 1, 0}};  // over the life of a particle, or along a ribbon
    Form form = Form::DOT;
    Blend blend = Blend::TRANSLUCENT;
    Shared<Material> material;  // if set, its texture and blend replace `form` and `blend`

protected:
    Color ColorAt(float p_part) const;
};

}  // namespace engine
