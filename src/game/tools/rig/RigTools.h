#pragma once

// Components that help an artist prepare the parts of an avatar. Each works on the renderer of its own object.

#include <string_view>
#include <vector>

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "game/avatar/AvatarItems.h"

namespace game {

// Stores the bone list of a skinned part, binds the part to another skeleton by bone names, and finds the bones that move a vertex.
class AvatarBonesConfig : public Component {
    EXPOSE(AvatarBonesConfig, Component, defaultBones, bones, LoadMeshBones, ClearMeshBones, SetMeshBonesFromConfig, SetMeshBonesToDefault)
public:
    std::vector<Ref<SceneObject>> defaultBones;  // the bones of the part when this component was created
    std::vector<Ref<SceneObject>> bones;         // the bones that were last read from the renderer
    Mesh::Skin vertexBoneWeight;                 // the weights of the vertex that was inspected last

    SkinnedRenderer& skinMesh() const { return *object().Get<SkinnedRenderer>(); }
    void LoadMeshBones();
    void ClearMeshBones() { skinMesh().bones.clear(); }
    void SetMeshBonesFromConfig() { skinMesh().bones = bones; }
    void SetMeshBonesToDefault() { skinMesh().bones = defaultBones; }
    void LoadBonesFromAnother(const Ref<SkinnedRenderer>& p_skinMesh);
    void ReloadBoneReferences(Ref<SceneObject> p_rootBone);                                           // null: this object's parent
    static Ref<SceneObject> FindBone(const Ref<SceneObject>& p_parent, std::string_view p_boneName);  // depth first, in any letter case

    int FindVertexNear(const Ref<SceneObject>& p_targetPos) const;  // also moves the marker to it; -1 without a marker or vertices
    void GetVertextBoneWeight(int p_vertexIndex);                   // also logs it
    void GetVertextBoneWeightNear(const Ref<SceneObject>& p_targetPos) { GetVertextBoneWeight(FindVertexNear(p_targetPos)); }

    void OnEnable() override { LoadMeshBones(); }
};

// Gives each vertex of a mesh a marker object, tagged "handle", and writes the markers' positions back into the mesh in every frame.
class MeshVertexHandler : public Component {
    EXPOSE(MeshVertexHandler, Component)
public:
    Shared<Mesh> mesh;                      // a MeshRenderer gets a copy of its own; a skinned mesh stays shared
    std::vector<Ref<SceneObject>> handles;  // by vertex

    void OnEnable() override;
    void OnDisable() override;  // removes every marker in the scene
    void OnFrame() override;
};

// Copies the three tints between a skin's material and its record.
class SkinColorUpdate : public Component {
    EXPOSE(SkinColorUpdate, Component, skinVO, SetColorToVO, LoadColorFromVO)
public:
    Shared<AvatarSkinVO> skinVO;

    SkinnedRenderer& skinMesh() const { return *object().Get<SkinnedRenderer>(); }
    void SetColorToVO();
    void LoadColorFromVO();  // only the channels that the record changes
};

}  // namespace game
