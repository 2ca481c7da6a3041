#pragma once

#include <vector>

#include "engine/render/Renderer.h"
#include "game/world/objects/actions/WorldObjectAction.h"

namespace game {

// Lays a material over its object while the touch is on it. Renderers whose name begins with "_nohl_" are left out.
class WorldActionObjectHighlight : public WorldObjectAction {
    EXPOSE(WorldActionObjectHighlight, WorldObjectAction, renderers, matOverHighlight)
public:
    std::vector<Ref<SurfaceRenderer>> renderers;  // all below the object, unless the template names some
    Shared<Material> matOverHighlight;            // "Materials/Highlight", unless the template names another one

    void ApplyMaterial(const Shared<Material>& p_material, bool p_add);

    void Init(Ref<WorldObject> p_mainObject) override;
    void TriggerAction() override { ApplyMaterial(matOverHighlight, true); }
    void TriggerAction(const Payload& p_add) override { ApplyMaterial(matOverHighlight, p_add.As<bool>()); }
    void EventOnOver() override { TriggerAction(); }
    void EventOnOut() override { TriggerAction(false); }
};

}  // namespace game
