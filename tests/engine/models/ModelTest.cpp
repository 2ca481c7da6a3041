// Models and the meshes that are built from their files.
#include "engine/models/Model.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/data/Json.h"
#include "engine/object/Background.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "support/Make.h"
#include "support/OwnAssets.h"

namespace engine::model_test {

// The object is hung below the scene, so it and its mesh outlive this call, and tests may keep
// references to both.
SceneObject& Build(const std::string& p_text) { return Model::Build("Thing", ParseJson(p_text).As<Table>(), SceneObject::Scene()); }

// Adds up the signed volumes of the tetrahedra between the origin and each triangle. For a closed
// mesh the parts outside of it cancel out, wherever the origin lies. Triangles that face inwards
// count negatively, and shapes that overlap count twice.
float VolumeOf(const Mesh& p_mesh) {
    float volume = 0;
    const auto vertex = [&](std::size_t p_corner) { return p_mesh.vertices[static_cast<std::size_t>(p_mesh.triangles[p_corner])]; };
    for (std::size_t i = 0; i < p_mesh.triangles.size(); i += 3) volume += Dot(vertex(i), Cross(vertex(i + 1), vertex(i + 2))) / 6;
    return volume;
}

TEST(ModelTest, PrimitivesFaceOutwardsAndFillTheirBounds) {
    // The volumes are worked out by hand. The straight tube is pi / 4 * 1 * 3 = 2.356, as "thick"
    // is a diameter. The first slab is a square of 4 less a notch of 1, times 0.5 = 1.5. The
    // tapered box is 2 wide below and 1 above, on average 1.5, so 1.5 * 2 * 2 = 6. The cylinder
    // with four sides is a square with a diagonal of 2, whose area is 2. The two slabs also run
    // round their outlines in opposite directions.
    const std::pair<const char*, float> cases[] = {
        {R"("box": [1, 2, 3], "round": 0)", 6},
        {R"("box": 1, "scale": [1, 2, 1], "round": 0, "both": true, "at": [3, 0, 0])", 4},
        {R"("box": 1, "round": 0, "copies": 3, "step": [2, 0, 0])", 3},
        {R"("tube": [[0, 0, 0], [0, 3, 0]], "thick": 1, "round": 0, "fine": 3)", 2.356f},
        {R"("tube": [[0, 0, 0], [2, 0, 0], [2, 2, 0]], "thick": [0.4, 0.6, 0.4], "deep": 0.2)", 0.3f},
        {R"("slab": [[0, 0], [0, 2], [1, 1], [2, 2], [2, 0]], "thick": 0.5, "round": 0)", 1.5f},
        {R"("slab": [[0, 0], [2, 0], [2, 2], [0, 2]], "thick": 0.5, "round": 0.05)", 1.96f},
        {R"("lathe": [[0, 0], [1, 0], [1, 1], [0, 1]], "fine": 2)", 3.1f},
        {R"("dome": [2, 2, 1], "fine": 2)", 1.7f},
        {R"("box": 2, "taper": [0.5, 1], "round": 0)", 6},
        {R"("cylinder": [2, 1], "sides": 4, "round": 0)", 2},
    };
    for (const auto& [shape, volume] : cases) {
        SceneObject& thing = Build(Text(R"({ "shapes": [{ )", shape, " }] }"));
        // The 6% leave room for round shapes, which flat triangles can only approach. A mesh that
        // is inside out fails as well, since its volume is negative.
        EXPECT_NEAR(VolumeOf(*thing.Get<MeshRenderer>()->mesh), volume, volume * 0.06f) << shape;
    }
}

TEST(ModelTest, SlabsAreFlatBetweenSharpCornersAndSmoothAlongCurves) {
    // The triangle turns by 90 degrees or more at its corners, the octagon by 45 at each of its
    // own. The first must keep hard edges, the second has to share normals between neighbouring
    // sides.
    const std::pair<const char*, bool> cases[] = {
        {"[[0, 0], [2, 0], [2, 2]]", true},
        {"[[1, 0], [2, 0], [3, 1], [3, 2], [2, 3], [1, 3], [0, 2], [0, 1]]", false},
    };
    for (const auto& [outline, isFlat] : cases) {
        const Mesh& mesh = *Build(Text(R"({ "shapes": [{ "slab": )", outline, R"(, "thick": 1, "round": 0 }] })")).Get<MeshRenderer>()->mesh;
        const auto normal = [&](std::size_t p_corner) { return mesh.normals[static_cast<std::size_t>(mesh.triangles[p_corner])]; };
        float bend = 0;  // degrees between the normals at the ends of a side
        // Compares the normals at the first two corners of each triangle and keeps the widest
        // angle. Flat faces give about 0, while one smoothed side is enough to exceed the limit of
        // 1 degree.
        for (std::size_t i = 0; i < mesh.triangles.size(); i += 3) bend = std::max(bend, Angle(normal(i), normal(i + 1)));
        EXPECT_EQ(bend < 1, isFlat) << outline;
    }
}

// Whether a triangle that faces the front covers a point.
bool IsCovered(const Mesh& p_mesh, const Vector2& p_point) {
    for (std::size_t i = 0; i < p_mesh.triangles.size(); i += 3) {
        // The index wraps around, so that side 2 leads from corner 2 back to corner 0.
        const auto corner = [&](std::size_t p_index) { return p_mesh.vertices[static_cast<std::size_t>(p_mesh.triangles[i + p_index % 3])]; };
        const auto isInside = [&](std::size_t p_side) {
            // The z of this cross product depends on x and y alone, so the depth of the triangle
            // does not matter. It is positive if the point lies to the left of the side; a
            // triangle that faces away has the opposite sign and never passes all three. A point
            // exactly on a side gives 0 and is not covered, which is why the tests below ask for
            // points slightly off the middle.
            return Cross(corner(p_side + 1) - corner(p_side), Vector3{p_point.x, p_point.y, 0} - corner(p_side)).z > 0;
        };
        if (isInside(0) && isInside(1) && isInside(2)) return true;
    }
    return false;
}

TEST(ModelTest, TextureOfAPartIsProjectedOnceUnlessItHasAScale) {
    SceneObject& thing = Build(R"({ "parts": {
        "Face": { "material": { "texture": "Pets/Neutral" }, "shapes": [{ "ball": 1 }] },
        "Floor": { "material": { "texture": "Town/Paving", "textureScale": [0.8, 0.8] }, "shapes": [{ "box": 1 }] },
    } })");
    const auto meshOf = [&](const char* p_part) { return thing.Find(p_part)->Get<MeshRenderer>()->mesh; };
    // Without a scale, every vertex needs its own place in the texture; with one, as for the
    // floor, the mesh must have none.
    EXPECT_EQ(meshOf("Face")->uvs.size(), meshOf("Face")->vertices.size());
    EXPECT_TRUE(meshOf("Floor")->uvs.empty());  // triplanar
}

TEST(ModelTest, LettersHaveHolesAreReadFromTheFrontAndFitTheirBox) {
    const auto letters = [](const char* p_text) {
        return Build(Text(R"({ "shapes": [{ "text": ")", p_text, R"(", "size": [3, 1] }] })")).Get<MeshRenderer>()->mesh;
    };
    // The box of 3 by 1 is centred on the origin, so this point is in the hole of the O, and y =
    // 0.43 is in its upper rim, just below the top at 0.5.
    EXPECT_FALSE(IsCovered(*letters("O"), {0, 0.01f}));
    EXPECT_TRUE(IsCovered(*letters("O"), {0.01f, 0.43f}));
    EXPECT_TRUE(IsCovered(*letters("L"), {0.2f, 0.3f})) << "its stem is on the left of whoever looks towards -z";
    EXPECT_FALSE(IsCovered(*letters("L"), {-0.2f, 0.3f}));
    // A short text is limited by the height of its box, a long one by the width, to which it has
    // to shrink.
    EXPECT_NEAR(letters("H")->bounds().size().y, 1, 0.02f);
    EXPECT_NEAR(letters("MUCH TOO LONG")->bounds().size().x, 3, 0.1f);
}

using IncludedModelTest = OwnAssets;

TEST_F(IncludedModelTest, TakesTheColorsOfItsUserAndBringsItsCollider) {
    // A post has a solid box around y = 0 and one around y = 3 that is not solid. The hidden box
    // of its part lies around y = 1, with its top at 1.5.
    Files::Write("assets/Models/Post.json", R"({
        "colors": { "paint": "#000000" },
        "shapes": [{ "box": 1, "color": ["paint", "paint"], "solid": true }, { "box": 1, "at": [0, 3, 0], "color": ["paint", "paint"] }],
        "parts": { "Guard": { "shapes": [{ "box": 1, "at": [0, 1, 0], "hidden": true }] } },
    })");
    // "both" mirrors the first post from x = 2 to x = -2, and the other stands at z = 5. That
    // makes three posts with two visible boxes each, a volume of 6. The first takes the gate's
    // "paint" because the names are the same, the other has it mapped to "other"; the black of the
    // file must appear in neither.
    SceneObject& gate = Build(R"({
        "colors": { "paint": "#FF0000", "other": "#0000FF" },
        "shapes": [{ "model": "Post", "at": [2, 0, 0], "both": true }, { "model": "Post", "at": [0, 0, 5], "colors": { "paint": "other" } }],
    })");
    const Mesh& mesh = *gate.Get<MeshRenderer>()->mesh;
    EXPECT_NEAR(VolumeOf(mesh), 6, 0.1f) << "hidden shapes are not drawn";
    // Relies on the shapes being added in the order of the file: the front belongs to the first
    // entry, the back to the last.
    EXPECT_EQ(mesh.colors.front(), Color::FromRGB(0xFF0000));
    EXPECT_EQ(mesh.colors.back(), Color::FromRGB(0x0000FF));
    // The ray passes the upper box at 3.5, which is not solid, and stops at 1.5 on the hidden one.
    // So hidden shapes collide although they are not drawn, and the mirrored post has its
    // colliders, too.
    for (const float x : {-2.f, 2.f}) EXPECT_NEAR(Physics::CastLine({x, 9, 0}, {x, -9, 0}).point.y, 1.5f, 0.01f);
    EXPECT_FALSE(Physics::CastLine({0, 9, 0}, {0, -9, 0}));
    // Moved by 2, the copy's left post comes to stand at x = 0, where the line before found
    // nothing.
    gate.Instantiate({2, 0, 0}, {});
    EXPECT_TRUE(Physics::CastLine({0, 9, 0}, {0, -9, 0})) << "a copy is solid, too";
    // Removes the colliders, which rays in later tests could hit.
    ClearScene();
}

TEST_F(IncludedModelTest, TakesTheDyesOfItsUser) {
    Files::Write("assets/Models/Pocket.json",
                 R"({ "colors": { "cloth": "#000000", "seam": "#00FF00" }, "shapes": [{ "box": 1, "color": ["cloth", "seam"] }] })");
    // The pocket's "cloth" becomes the trousers' "denim", and with it the dye: the name has to be
    // followed through both files to end up at _ColorB.
    SceneObject& trousers = Build(R"({
        "colors": { "denim": "#3366CC" }, "dyes": { "denim": "_ColorB" }, "shapes": [{ "model": "Pocket", "colors": { "cloth": "denim" } }],
    })");
    const MeshRenderer& renderer = *trousers.Get<MeshRenderer>();
    EXPECT_EQ(renderer.materials.at(0)->GetColor("_ColorB"), Color::FromRGB(0x3366CC));
    // If the colour itself were written into the mesh, its red would be 0x33 / 255 = 0.2. The seam
    // is pure green, so it has no red either.
    for (const Color& color : renderer.mesh->colors) EXPECT_EQ(color.r, 0) << "the mesh has the dye's channel, not the color itself";
}

TEST_F(IncludedModelTest, ARigGivesItsBuildToAllThatBendsWithTheBonesItNames) {
    // The pull moves what hangs on Tip by 1 along z. Its reach of 99 is so large compared with a
    // ball of 0.1 that the whole ball moves by practically the full distance.
    Files::Write("assets/Rigs/Pole.json", R"({
        "bones": [{ "name": "Root", "at": [0, 0, 0] }, { "name": "Tip", "on": "Root", "at": [0, 1, 0] }],
        "pulls": [{ "at": [0, 1, 0], "reach": 99, "by": [0, 0, 1], "bones": ["Tip"] }],
    })");
    // Both balls have the same place and differ only in their bone, so a difference in z can come
    // from nothing but the pull.
    SceneObject& pole = Build(R"({ "rig": "Pole", "parts": {
        "Low": { "bones": ["Root"], "shapes": [{ "ball": 0.1, "at": [0, 1, 0] }] }, "High": { "bones": ["Tip"], "shapes": [{ "ball": 0.1, "at": [0, 1, 0] }] },
    } })");
    const auto meshOf = [&](const char* p_part) { return pole.Find(p_part)->Get<SkinnedRenderer>()->mesh; };
    EXPECT_NEAR(meshOf("Low")->bounds().center().z, 0, 0.001f);
    EXPECT_NEAR(meshOf("High")->bounds().center().z, 1, 0.001f);
    // The pull must already be worked into the vertices instead of being kept as a blend shape.
    EXPECT_TRUE(meshOf("High")->blendShapes.empty()) << "it costs nothing while the game runs";
}

TEST_F(IncludedModelTest, CannotIncludeItself) {
    Files::Write("assets/Models/Mirror.json", R"({ "shapes": [{ "model": "Mirror" }] })");
    // The lookup itself has to fail with a DataError; following the file's reference to itself
    // would never end.
    EXPECT_THROW(Templates::Find("Models/Mirror"), DataError);
}

TEST(ModelTest, PartsHangOnEachOther) {
    // Places are given in the space of the whole model, even for parts that hang on others. "at"
    // of a part is the point it turns about, and does not shift its shapes.
    SceneObject& chest = Build(R"({
        "colors": { "wood": "#804020" },
        "shapes": [{ "box": [1, 0.6, 0.6], "at": [0, 0.3, 0], "color": "wood" }],
        "parts": {
            "Lid": { "at": [0, 0.6, -0.3], "shapes": [{ "box": [1, 0.1, 0.6], "at": [0, 0.65, 0], "color": ["accent", "wood"] }] },
            "Lock": { "on": "Lid", "at": [0, 0.6, 0.3] },
        },
    })");
    SceneObject& lid = *chest.Find("Lid");
    // Were the box placed relative to the hinge, it would be at 0.6 + 0.65 = 1.25.
    EXPECT_NEAR(lid.Get<MeshRenderer>()->bounds().center().y, 0.65f, 0.001f);
    lid.SetLocalRotation(Quaternion::FromEuler({-90, 0, 0}));
    // From the hinge at (0.6, -0.3) in y and z, the middle of the lid is 0.05 up and 0.3 ahead.
    // The turn makes the 0.3 point upwards: 0.6 + 0.3 = 0.9.
    EXPECT_NEAR(lid.Get<MeshRenderer>()->bounds().center().y, 0.9f, 0.001f) << "it turns about its hinge";
    // The lock is 0.6 ahead of the hinge, and after the turn 0.6 above it: y = 1.2 at the hinge's
    // z.
    EXPECT_EQ(lid.Find("Lock")->position(), (Vector3{0, 1.2f, -0.3f}));
    EXPECT_TRUE(chest.Get<MeshRenderer>()->mesh->colors[0].r > chest.Get<MeshRenderer>()->mesh->colors[0].g);
}

TEST(ModelTest, TexturesLieOverDyes) {
    SceneObject& shirt = Build(R"({
        "colors": { "cloth": "#3366CC" }, "dyes": { "cloth": "_ColorR" }, "texture": "Fabrics/Dots",
        "parts": { "Body": { "shapes": [{ "box": 1, "color": "cloth" }] }, "Button": { "shapes": [{ "ball": 0.1, "color": "gold" }] } },
    })");
    for (const char* part : {"Body", "Button"}) {
        const Material& material = *shirt.Find(part)->Get<MeshRenderer>()->materials.at(0);
        EXPECT_TRUE(material.texture) << part;
        // Both parts have the texture, but only Body uses a dyed colour, so the button's material
        // must not have the dye. The string_view makes this compare the letters, not the pointers.
        EXPECT_EQ(material.colors.contains("_ColorR"), part == std::string_view("Body"));
    }
}

TEST(ModelTest, SkinsAndBlendShapesBelongToTheirBones) {
    SceneObject& model = Build(R"({
        "rig": "Human", "colors": { "skin": "#FFC79E" }, "dyes": { "skin": "_ColorG" },
        "parts": { "Arms": { "shapes": [{
            "tube": [[0.16, 1.27, 0], [0.19, 1.04, 0], [0.2, 0.82, 0]], "thick": 0.08, "both": true, "bones": ["RightArm", "RightForearm"], "color": "skin",
            "when": { "Strong": { "thick": [0.08, 0.16, 0.08] } },
        }] } },
    })");
    const auto& arms = *model.Find("Arms")->Get<SkinnedRenderer>();
    const Mesh& mesh = *arms.mesh;
    // Two bones are named, and "both" adds their counterparts for the mirrored arm: 0 and 1 belong
    // to the right, 2 and 3 to the left. The assertion ends the test before a missing bone is
    // accessed.
    ASSERT_EQ(arms.bones.size(), 4u);
    EXPECT_EQ(arms.bones[2]->name, "JointLeftArm");
    EXPECT_EQ(mesh.bindPoses.size(), 4u);
    float widest = 0;
    for (std::size_t i = 0; i < mesh.vertices.size(); ++i) {
        float sum = 0;
        for (std::size_t part = 0; part < 4; ++part) {
            sum += mesh.skins[i].parts[part];
            // A slot without weight may name any bone. One with weight must name 2 or 3 exactly
            // where x is negative, or one arm would pull at the other.
            EXPECT_TRUE(mesh.skins[i].parts[part] == 0 || (mesh.skins[i].bones[part] >= 2) == (mesh.vertices[i].x < 0)) << "each side has its own";
        }
        EXPECT_NEAR(sum, 1, 0.001f);
        widest = std::max(widest, mesh.blendShapes[0].moves[i].length());
    }
    EXPECT_EQ(mesh.blendShapes[0].name, "Strong");
    // The middle grows from 0.08 to 0.16 in diameter, so its surface moves out by half the
    // difference, 0.04.
    EXPECT_NEAR(widest, 0.04f, 0.003f);
    EXPECT_EQ(mesh.colors[0].r, 0) << "the mesh says where the dye goes, the material which one it is";
    EXPECT_EQ(arms.materials[0]->GetColor("_ColorG"), Color::FromRGB(0xFFC79E));
}

TEST(ModelTest, InvalidFilesReportTheErrorsLocation) {
    // The place leads through the part to the index of the shape. The crossing outline is a square
    // whose corners are joined in the wrong order. "Fat" is refused because a blend shape stores
    // one move per vertex, and another fineness gives other vertices.
    const std::pair<const char*, const char*> cases[] = {
        {R"({ "shapes": [{}] })", "shapes/0: a shape is a box, ball, dome, capsule, cylinder, cone, ring, lathe, tube, slab, text, icon or model"},
        {R"({ "shapes": [{ "ball": 1, "color": "mauve" }] })", "shapes/0: \"mauve\" is none of"},
        {R"({ "rig": "Human", "parts": { "A": { "shapes": [{ "ball": 1, "bones": ["Tail"] }] } } })", "A/shapes/0: there is no bone Tail"},
        {R"({ "rig": "Human", "parts": { "A": { "shapes": [{ "ball": 1 }] } } })", "A/shapes/0: it hangs on no bone"},
        {R"({ "shapes": [{ "slab": [[0, 0], [1, 1], [1, 0], [0, 1]], "round": 0 }] })", "shapes/0: this outline crosses itself"},
        {R"({ "shapes": [{ "ball": 1, "when": { "Fat": { "fine": 3 } } }] })", "shapes/0: Fat makes another form of it"},
    };
    // The try block is the body of the loop, so each text is tried even after another has thrown.
    // A text that builds without an error is a failure, too.
    for (const auto& [text, expected] : cases) try {
            Build(text);
            ADD_FAILURE() << text;
        } catch (const DataError& error) {
            // Only the beginning is compared, so a message may go on, for example with the names
            // that are allowed.
            EXPECT_TRUE(Text(error.place, ": ", error.message).starts_with(expected)) << error.place << ": " << error.message;
        }
}

TEST(ModelTest, HousesKeepTheirSignsAcrossTheSquare) {
    constexpr float PIXEL = 0.06f;  // the size of a pixel in metres
    for (const char* name : {"Models/Town/Places/PetStore", "Models/Town/Stadiums/Robot"}) {
        const Mesh& house = *Templates::Find(name)->Instantiate().Get<MeshRenderer>()->mesh;
        // The result is dropped: the call matters because it may start a job. Waiting and then
        // updating gives that job the chance to deliver, so that the second call would return a
        // simpler mesh if there were one.
        house.Within(PIXEL);  // would begin to simplify it
        Background::WaitForJobs();
        Background::Update();
        EXPECT_EQ(&house.Within(PIXEL), &house) << name;
    }
}

TEST(ModelTest, AllModelsCanBeBuilt) {
    int count = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("assets/Models")) {
        if (!entry.is_regular_file()) continue;
        // Turns assets/Models/Town/X.json into Models/Town/X, the form in which templates are
        // looked up.
        const std::string path = std::filesystem::relative(entry.path(), "assets").replace_extension();
        EXPECT_NO_THROW(Templates::Find(path)) << path;
        ++count;
    }
    // Keeps the test from passing when the folder holds hardly any files and the loop has checked
    // next to nothing.
    EXPECT_GT(count, 5);
}

}  // namespace engine::model_test
