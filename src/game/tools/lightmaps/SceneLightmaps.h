#pragma once

#include <vector>

#include "engine/object/SceneObject.h"
#include "engine/render/Texture.h"
#include "game/Engine.h"

namespace game {

// The textures of one baked lightmap. Only the color is rendered; the other two are kept for future shaders.
struct CustomLightmaps {
    EXPOSE(CustomLightmaps, void, lightmapColor, lightmapDir, shadowMask)
public:
    Shared<Texture> lightmapColor, lightmapDir, shadowMask;
};

// The lightmaps of a scene. Renderers refer to them by index.
class SceneLightmaps : public Component {
    EXPOSE(SceneLightmaps, Component, lightmaps)
public:
    std::vector<CustomLightmaps> lightmaps;

    void Apply() const;  // called after a change of the list or of a slot
    void OnStart() override { Apply(); }
};

// Lights the surface on its object only by its part of a lightmap. The mesh needs texture coordinates.
class LightmapSlot : public Component {
    EXPOSE(LightmapSlot, Component, lightmapIndex, atlasScale, atlasOffset)
public:
    int lightmapIndex = -1;  // none
    Vector2 atlasScale{1, 1}, atlasOffset;

    void Show(const std::vector<CustomLightmaps>& p_lightmaps);
};

}  // namespace game
