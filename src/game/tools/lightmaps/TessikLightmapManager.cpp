/*
 * Copies the lightmap list of the scene's SceneLightmaps into numbered sets and back. Saving
 * leaves the selection on the last set and loading leaves it on the set just applied, so OnStart
 * picks up from there. Both directions return silently when the scene has no SceneLightmaps.
 */
#include "game/tools/lightmaps/TessikLightmapManager.h"

#include "engine/object/Register.h"
#include "game/core/DbLog.h"

namespace game {

REGISTER(MeshRendererLightmapData)
REGISTER(CustomLightmapsArray)
REGISTER(TessikLightmapManager)

void TessikLightmapManager::SaveLightmapData() {
    const Ref<SceneLightmaps> lightmaps = scene();
    if (!lightmaps) return;
    // With the flag off and a set present, the last set is reused and its renderer records stay as
    // they were. The size is read before the push, so the first set's name starts with 0.
    if (m_AlsoSaveLightmapDataFromAllMeshRenderers || m_savedSceneLightmaps.empty())
        m_savedSceneLightmaps.push_back({.friendlyName = Text(m_savedSceneLightmaps.size(), " ")});
    // Taken after the push, because growing the vector can move its elements.
    CustomLightmapsArray& set = m_savedSceneLightmaps.back();
    m_LightmapSelectionToRestoreFrom = static_cast<int>(m_savedSceneLightmaps.size()) - 1;
    set.customLightmaps = lightmaps->lightmaps;
    if (m_AlsoSaveLightmapDataFromAllMeshRenderers)
        for (const Ref<LightmapSlot>& slot : SceneObject::FindAll<LightmapSlot>())
            if (slot->lightmapIndex >= 0)
                set.meshRendererLightmapDataFromScene.push_back(
                    {slot->object().name, slot, slot->lightmapIndex, slot->atlasScale, slot->atlasOffset});
    DbLog::Log("[TessikLightmapManager][SAVED] The scene's current lightmaps are now in m_savedSceneLightmaps");
}

void TessikLightmapManager::LoadLightmapData(int p_lightmapSelectionToRestoreFrom) {
    const Ref<SceneLightmaps> lightmaps = scene();
    // With two sets, 0 and 1 pass while -1 and 2 are refused.
    const bool isSaved = p_lightmapSelectionToRestoreFrom >= 0 && p_lightmapSelectionToRestoreFrom < std::ssize(m_savedSceneLightmaps);
    if (!lightmaps || !isSaved) return;
    m_LightmapSelectionToRestoreFrom = p_lightmapSelectionToRestoreFrom;
    const CustomLightmapsArray& set = m_savedSceneLightmaps[static_cast<std::size_t>(p_lightmapSelectionToRestoreFrom)];
    if (m_AlsoSaveLightmapDataFromAllMeshRenderers)
        for (const MeshRendererLightmapData& saved : set.meshRendererLightmapDataFromScene) {
            // The renderer may be gone since the set was saved; the other records are still
            // applied.
            if (!saved.actualMeshRenderer) continue;
            saved.actualMeshRenderer->lightmapIndex = saved.RendererLightmapIndex;
            saved.actualMeshRenderer->atlasScale = saved.RendererLightmapScale;
            saved.actualMeshRenderer->atlasOffset = saved.RendererLightmapOffset;
        }
    lightmaps->lightmaps = set.customLightmaps;
    // Runs last, when the renderer slots and the lightmap list both belong to the new set.
    lightmaps->Apply();
    DbLog::Log("[TessikLightmapManager][RESTORED] The scene's lightmaps are those of a set of m_savedSceneLightmaps again");
}

}  // namespace game
