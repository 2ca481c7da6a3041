/*
 * Shows baked lightmaps on meshes: at the start or on a call of Apply, the scene's list goes to
 * each slot found, which sets up its mesh's material from the entry at its index.
 */
#include "game/tools/lightmaps/SceneLightmaps.h"

#include "engine/object/Register.h"
#include "engine/render/Renderer.h"

namespace game {

REGISTER(CustomLightmaps)
REGISTER(SceneLightmaps)
REGISTER(LightmapSlot)

void SceneLightmaps::Apply() const {
    for (const Ref<LightmapSlot>& slot : SceneObject::FindAll<LightmapSlot>()) slot->Show(lightmaps);
}

void LightmapSlot::Show(const std::vector<CustomLightmaps>& p_lightmaps) {
    // The default index of -1 or one past the list leaves the material unchanged.
    if (lightmapIndex < 0 || lightmapIndex >= std::ssize(p_lightmaps)) return;
    Material& material = object().Get<MeshRenderer>()->OwnMaterial();
    material.shader = "Unlit";
    material.texture = p_lightmaps[static_cast<std::size_t>(lightmapIndex)].lightmapColor;
    material.textureScale = atlasScale;
    material.textureOffset = atlasOffset;
}

}  // namespace game
