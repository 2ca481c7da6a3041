/*
 * Gives the listed renderers the red, green and blue of one color when OnCreate runs; later
 * changes to the color are not passed on.
 */
#include "engine/render/Tint.h"

#include <algorithm>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/render/BillboardRenderer.h"

namespace engine {

REGISTER(Tint)

void Tint::OnCreate() {
    const auto tint = [this](Color& p_color) { p_color = {color.r, color.g, color.b, p_color.a}; };
    for (Renderer& renderer : LiveList(renderers)) {
        if (auto* surface = dynamic_cast<SurfaceRenderer*>(&renderer)) tint(surface->OwnMaterial().color);
        // Renderers of other kinds are left as they are.
        if (auto* billboards = dynamic_cast<BillboardRenderer*>(&renderer)) std::ranges::for_each(billboards->colors, tint);
    }
}

}  // namespace engine
