/*
 * Holds three independent tools for the bones, vertices and tints of a renderer. The bone tool
 * keeps two lists beside the renderer's own and rebinds a part by looking up names under a new
 * root. The vertex tool turns vertices into child objects when enabled and copies their positions
 * back each frame. The tint tool walks one table in both directions between material and record.
 */
#include "game/tools/rig/RigTools.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/core/DbLog.h"

namespace game {

REGISTER(AvatarBonesConfig)
REGISTER(MeshVertexHandler)
REGISTER(SkinColorUpdate)

// ---- Bones

void AvatarBonesConfig::LoadMeshBones() {
    bones = skinMesh().bones;
    // Filled once only, so later loads refresh bones but keep the list that SetMeshBonesToDefault
    // restores.
    if (defaultBones.empty()) defaultBones = bones;
}

void AvatarBonesConfig::LoadBonesFromAnother(const Ref<SkinnedRenderer>& p_skinMesh) {
    // The skins of the mesh refer to bones by index, so the other renderer must list its bones in
    // the same order.
    if (p_skinMesh) bones = skinMesh().bones = p_skinMesh->bones;
}

void AvatarBonesConfig::ReloadBoneReferences(Ref<SceneObject> p_rootBone) {
    if (!p_rootBone) p_rootBone = object().parent();
    // Captures the defaults before the renderer's list is overwritten below.
    if (defaultBones.empty()) LoadMeshBones();
    const auto findTwin = [&](const Ref<SceneObject>& p_bone) { return p_bone ? FindBone(p_rootBone, p_bone->name) : nullptr; };
    // A default bone without a twin keeps its old reference, whereas the renderer's entry becomes
    // null further down.
    for (Ref<SceneObject>& bone : defaultBones)
        if (const Ref<SceneObject> twin = findTwin(bone)) bone = twin;
    SkinnedRenderer& renderer = skinMesh();
    if (renderer.bones.empty()) return;
    // Entries are replaced in place, and a missing twin leaves a null, so the indices used by the
    // skins don't shift.
    for (Ref<SceneObject>& bone : renderer.bones) bone = findTwin(bone);
    renderer.rootBone = findTwin(renderer.rootBone);
}

Ref<SceneObject> AvatarBonesConfig::FindBone(const Ref<SceneObject>& p_parent, std::string_view p_boneName) {
    // The start object is itself a candidate. Of several objects with the same name, the first one
    // reached wins. A null parent ends the search with null.
    if (!p_parent || ToLower(p_parent->name) == ToLower(p_boneName)) return p_parent;
    for (const auto& child : p_parent->children())
        if (const Ref<SceneObject> found = FindBone(child.get(), p_boneName)) return found;
    return nullptr;
}

int AvatarBonesConfig::FindVertexNear(const Ref<SceneObject>& p_targetPos) const {
    const std::vector<Vector3>& vertices = skinMesh().mesh->vertices;
    if (!p_targetPos || vertices.empty()) return -1;
    // Vertices are stored in the mesh's local space, so the marker is converted before distances
    // are compared. The stored positions are used, without the influence of the bones.
    const Vector3 point = object().ToLocal(p_targetPos->position());
    const auto nearest = std::ranges::min_element(vertices, {}, [&](const Vector3& p_vertex) { return Distance(p_vertex, point); });
    p_targetPos->SetPosition(object().ToWorld(*nearest));
    return static_cast<int>(nearest - vertices.begin());
}

void AvatarBonesConfig::GetVertextBoneWeight(int p_vertexIndex) {
    const SkinnedRenderer& renderer = skinMesh();
    // Also catches the -1 of FindVertexNear and meshes without skins; vertexBoneWeight then keeps
    // its previous value.
    if (p_vertexIndex < 0 || p_vertexIndex >= std::ssize(renderer.mesh->skins)) return;
    vertexBoneWeight = renderer.mesh->skins[p_vertexIndex];
    DbLog::Log("======== BONE AFFECT ======");
    for (std::size_t slot = 0; slot < vertexBoneWeight.bones.size(); ++slot) {
        const std::size_t index = vertexBoneWeight.bones[slot];
        // A slot can point past the list, for instance after ClearMeshBones, or at a null entry;
        // both are logged as "no bone".
        const Ref<SceneObject> bone = index < renderer.bones.size() ? renderer.bones[index] : nullptr;
        DbLog::Log(Text(bone ? bone->name : "no bone", " : ", vertexBoneWeight.parts[slot]));
    }
}

// ---- Vertices

void MeshVertexHandler::OnEnable() {
    if (const Ref<MeshRenderer> renderer = object().Get<MeshRenderer>()) {
        // Vertices, triangles, colors and uvs are all that is carried over. The normals come from
        // RecalculateNormals in OnFrame.
        mesh = std::make_shared<Mesh>(renderer->mesh->vertices, renderer->mesh->triangles);
        mesh->colors = renderer->mesh->colors;
        mesh->uvs = renderer->mesh->uvs;
        renderer->mesh = mesh;
    } else {
        mesh = object().Get<SkinnedRenderer>()->mesh;
    }
    // Starting from an empty list keeps handles[i] paired with vertices[i], which OnFrame depends
    // on.
    handles.clear();
    for (const Vector3& vertex : mesh->vertices) {
        SceneObject& handle = SceneObject::Make(Text(object().name, "_vert_", handles.size()), object());
        handle.tag = "handle";
        handle.SetLocalPosition(vertex);
        handles.push_back(&handle);
    }
}

void MeshVertexHandler::OnDisable() {
    for (const Ref<SceneObject>& handle : SceneObject::FindAllTagged("handle")) handle->Destroy();
    // The exchange empties handles first, so OnFrame has no markers left to read.
    for (const Ref<SceneObject>& handle : std::exchange(handles, {}))  // FindAllTagged does not find the handles of inactive objects
        if (handle) handle->Destroy();
}

void MeshVertexHandler::OnFrame() {
    // A vertex whose marker is gone stays where it was last put.
    for (std::size_t i = 0; i < handles.size(); ++i)
        if (handles[i]) mesh->vertices[i] = handles[i]->localPosition();
    mesh->RecalculateNormals();
    mesh->Changed();
}

// ---- Skin colors

static constexpr struct {
    // Together with the two member pointers, this ties a shader property to its flag and color in
    // the record, so both functions handle the channels in one loop.
    const char* property;
    bool PartSetColors::*isChanged;
    Color PartSetColors::*color;
} TINTS[] = {{"_ColorR", &PartSetColors::isChangeRed, &PartSetColors::colorR},
             {"_ColorG", &PartSetColors::isChangeGreen, &PartSetColors::colorG},
             {"_ColorB", &PartSetColors::isChangeBlue, &PartSetColors::colorB}};

void SkinColorUpdate::SetColorToVO() {
    if (!skinVO) return;
    // Copies all three colors whatever the flags say; the flags matter only in LoadColorFromVO.
    for (const auto& tint : TINTS) skinVO->colors.*tint.color = skinMesh().OwnMaterial().GetColor(tint.property);
}

void SkinColorUpdate::LoadColorFromVO() {
    if (!skinVO) return;
    for (const auto& tint : TINTS)
        if (skinVO->colors.*tint.isChanged) skinMesh().OwnMaterial().SetColor(tint.property, skinVO->colors.*tint.color);
}

}  // namespace game
