#pragma once

#include <string>
#include <vector>

#include "game/tools/lightmaps/SceneLightmaps.h"

namespace game {

// Which part of which lightmap a renderer had.
struct MeshRendererLightmapData {
    EXPOSE(MeshRendererLightmapData, void, friendlyName, actualMeshRenderer, RendererLightmapIndex, RendererLightmapScale, RendererLightmapOffset)
public:
    std::string friendlyName;  // of its object
    Ref<LightmapSlot> actualMeshRenderer;
    int RendererLightmapIndex = -1;
    Vector2 RendererLightmapScale{1, 1}, RendererLightmapOffset;
};

// A saved set.
struct CustomLightmapsArray {
    EXPOSE(CustomLightmapsArray, void, friendlyName, customLightmaps, meshRendererLightmapDataFromScene)
public:
    std::string friendlyName;
    std::vector<CustomLightmaps> customLightmaps;
    std::vector<MeshRendererLightmapData> meshRendererLightmapDataFromScene;
};

// Records the lightmaps of a scene as numbered sets, and restores one of them: to repair what a partial bake has broken, or to change between
// variants such as day and night. The selected set is restored when the scene starts.
class TessikLightmapManager : public Component {
    EXPOSE(TessikLightmapManager, Component, m_savedSceneLightmaps, m_LightmapSelectionToRestoreFrom, m_AlsoSaveLightmapDataFromAllMeshRenderers,
           SaveLightmapData, LoadLightmapData)
public:
    std::vector<CustomLightmapsArray> m_savedSceneLightmaps;
    int m_LightmapSelectionToRestoreFrom = 0;  // the set that was saved or restored last
    bool m_AlsoSaveLightmapDataFromAllMeshRenderers = false;

    // With the slots of the renderers it adds a set; without, it replaces the textures of the last one.
    void SaveLightmapData();
    void LoadLightmapData(int p_lightmapSelectionToRestoreFrom);  // a number without a set changes nothing

    void OnStart() override { LoadLightmapData(m_LightmapSelectionToRestoreFrom); }

private:
    static Ref<SceneLightmaps> scene() { return SceneObject::FindFirst<SceneLightmaps>(); }
};

}  // namespace game
