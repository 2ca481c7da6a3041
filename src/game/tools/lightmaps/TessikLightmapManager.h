#pragma once

#include <string>
#include <vector>

#include "game/tools/lightmaps/SceneLightmaps.h"

namespace game {

// The lightmap and the part of it that a renderer used when a set was saved.
struct MeshRendererLightmapData {
    EXPOSE(MeshRendererLightmapData, void, friendlyName, actualMeshRenderer, RendererLightmapIndex, RendererLightmapScale, RendererLightmapOffset)
public:
    std::string friendlyName;  // the name of the object
    Ref<LightmapSlot> actualMeshRenderer;
    int RendererLightmapIndex = -1;
    Vector2 RendererLightmapScale{1, 1}, RendererLightmapOffset;
};

// A saved set of lightmaps.
struct CustomLightmapsArray {
    EXPOSE(CustomLightmapsArray, void, friendlyName, customLightmaps, meshRendererLightmapDataFromScene)
public:
    std::string friendlyName;
    std::vector<CustomLightmaps> customLightmaps;
    std::vector<MeshRendererLightmapData> meshRendererLightmapDataFromScene;
};

// Saves the lightmaps of a scene as numbered sets, and restores one of them: to repair the result of a partial bake, or to switch between variants
// such as day and night. The selected set is restored when the scene starts.
class TessikLightmapManager : public Component {
    EXPOSE(TessikLightmapManager, Component, m_savedSceneLightmaps, m_LightmapSelectionToRestoreFrom, m_AlsoSaveLightmapDataFromAllMeshRenderers,
           SaveLightmapData, LoadLightmapData)
public:
    std::vector<CustomLightmapsArray> m_savedSceneLightmaps;
    int m_LightmapSelectionToRestoreFrom = 0;  // the set that was saved or restored last
    bool m_AlsoSaveLightmapDataFromAllMeshRenderers = false;

    // Adds a set if the slots of the renderers are saved too. Otherwise it replaces the textures of the last set.
    void SaveLightmapData();
    void LoadLightmapData(int p_lightmapSelectionToRestoreFrom);  // does nothing if there is no such set

    void OnStart() override { LoadLightmapData(m_LightmapSelectionToRestoreFrom); }

private:
    static Ref<SceneLightmaps> scene() { return SceneObject::FindFirst<SceneLightmaps>(); }
};

}  // namespace game
