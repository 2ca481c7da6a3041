/*
 * Exercises the tools that rebind, inspect and recolour a skinned character and that edit a mesh
 * by handles. Most tests add a tool to a part taken from the explorer model, call it directly and
 * compare the renderer's bones, mesh or material with what was there before. The mesh test works
 * on a plain box instead and needs frames to pass, since its handles take effect there.
 */
#include "game/tools/rig/RigTools.h"

#include <gtest/gtest.h>

#include "support/Make.h"

namespace game::rig_tools_test {

SkinnedRenderer& MakePart() { return *Templates::Find("Models/Characters/Explorer")->Instantiate().GetInChildren<SkinnedRenderer>(); }

TEST(RigToolsTest, RebindsByNameAndKeepsTheDefaultOfAMissingBone) {
    SkinnedRenderer& part = MakePart();
    auto& config = part.object().Add<AvatarBonesConfig>();
    const auto before = part.bones;
    ASSERT_GT(before.size(), 1u);
    SceneObject& skeleton = SceneObject::Make("Other skeleton");
    // The other skeleton has just this one bone, in lower case, so bone 0 must be matched
    // regardless of case and bone 1 must come out empty.
    SceneObject& twin = SceneObject::Make(ToLower(before[0]->name), skeleton);
    config.ReloadBoneReferences(&skeleton);
    EXPECT_EQ(part.bones[0].Get(), &twin);
    EXPECT_FALSE(part.bones[1]);
    for (int vertex = 0; vertex < std::ssize(part.mesh->skins); ++vertex) config.GetVertextBoneWeight(vertex);  // some use the missing bone
    config.SetMeshBonesToDefault();
    EXPECT_EQ(part.bones[1], before[1]);
}

TEST(RigToolsTest, AMarkerSnapsToTheNearestVertex) {
    SkinnedRenderer& part = MakePart();
    // Away from the origin, local and world positions differ, so mixing them up would find another
    // vertex.
    part.object().SetPosition({5, 0, 0});
    const Vector3 vertex = part.object().ToWorld(part.mesh->vertices.at(7));
    SceneObject& marker = MakeAt("Marker", vertex + Vector3::UP * 1e-4f);
    auto& config = part.object().Add<AvatarBonesConfig>();
    config.GetVertextBoneWeightNear(&marker);
    EXPECT_EQ(marker.position(), vertex);
    EXPECT_EQ(config.vertexBoneWeight.bones, part.mesh->skins.at(7).bones);
    config.GetVertextBoneWeightNear(nullptr);
}

TEST(RigToolsTest, HandlesEditOnlyTheirOwnCopyOfAMesh) {
    auto& renderer = Make<MeshRenderer>(R"({ "MeshRenderer": { "mesh": { "size": [1, 1, 1] } } })");
    // Held so that the original can be checked after the edit: its top stays at 0.5, half of the
    // box's height, while the renderer's reaches 9.
    const Shared<Mesh> shared = renderer.mesh;
    auto& handler = renderer.object().Add<MeshVertexHandler>();
    handler.handles.at(2)->SetLocalPosition({0, 9, 0});
    Frame::Run(0);
    EXPECT_EQ(renderer.bounds().max.y, 9);
    EXPECT_EQ(shared->bounds().max.y, 0.5f);
    handler.enabled = false;
    Frame::Run(0);
    EXPECT_TRUE(renderer.object().children().empty());
}

TEST(RigToolsTest, ARecordTintsOnlyTheChannelsThatItChanges) {
    SkinnedRenderer& part = MakePart();
    const Color green = part.OwnMaterial().GetColor("_ColorG");
    auto& tool = part.object().Add<SkinColorUpdate>();
    tool.skinVO = std::make_shared<AvatarSkinVO>();
    // Green is given but not marked as changed. Loading must therefore leave the material's green
    // alone, and writing back replaces the record's blue with it.
    tool.skinVO->colors = {.isChangeRed = true, .colorR = {1, 0, 1}, .colorG = {0, 0, 1}};
    tool.LoadColorFromVO();
    tool.SetColorToVO();
    EXPECT_EQ(part.OwnMaterial().GetColor("_ColorR"), Color(1, 0, 1));
    EXPECT_EQ(tool.skinVO->colors.colorG, green);
}

}  // namespace game::rig_tools_test
