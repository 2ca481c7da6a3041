// Whole scenes. Their pictures are saved in build/pictures.
#include <gtest/gtest.h>

#include "engine/Frame.h"
#include "engine/maths/Random.h"
#include "engine/object/Background.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shapes.h"
#include "support/Pictures.h"

namespace engine::draw_list_test {

// Sand, grass and rock.
int MaterialAt(float p_height) { return p_height < 0.9f ? 1 : p_height < 5.4f ? 2 : 5; }

// Creates a chunk of ground 32 metres wide, as the terrain does: heights on a grid, and a map of the materials.
Shared<Mesh> MakeGround(const Vector3& p_corner, Image& p_map) {
    // 16 cells of 2 metres are the 32 metres, with 17 vertices along each side.
    constexpr int CELLS = 16, STEP = 2;
    auto mesh = std::make_shared<Mesh>();
    for (int x = 0; x <= CELLS; ++x)
        for (int z = 0; z <= CELLS; ++z) {
            const Vector3 place{static_cast<float>(x * STEP), 0, static_cast<float>(z * STEP)};
            // Heights depend on the place in the world, not in the chunk. Neighbours compute the
            // same heights along their common border, so no gap opens between them.
            const Vector3 world = p_corner + place;
            const float height = Noise(world.x / 22, world.z / 22) * 11 + Noise(world.x / 7, world.z / 7) * 1.5f - 3.2f;
            mesh->vertices.push_back({place.x, height, place.z});
            mesh->uvs.push_back({place.x / 8, place.z / 8});
            // The map has one pixel for each metre but vertices are 2 metres apart, so each fills
            // a square of 2 by 2. The number of the material is stored as a fraction of 255.
            for (const int x1 : {0, 1})
                for (const int z1 : {0, 1}) p_map.Set(Truncate(world.x) + x1, Truncate(world.z) + z1, {static_cast<float>(MaterialAt(height)) / 255});
            // Vertices are added with z running fastest, so the next one in z is 1 further and the
            // next in x is 17 further. The cell at x = 1, z = 2 starts at vertex 19 and has its
            // far corner at 37. The last row and column only close the cells before them.
            const int vertex = x * (CELLS + 1) + z;
            if (x < CELLS && z < CELLS)
                for (const int corner : {vertex, vertex + 1, vertex + CELLS + 2, vertex, vertex + CELLS + 2, vertex + CELLS + 1})
                    mesh->triangles.push_back(corner);
        }
    // Needs the finished vertices and triangles, so it comes last.
    mesh->RecalculateNormals();
    return mesh;
}

// Returns the color at a point in the world, as the main camera sees it.
Color At(const Image& p_picture, const Vector3& p_point) {
    // The picture has to come from this camera at this size. If something nearer covers the point,
    // the result is the color of that.
    const Vector3 pixel = Camera::Main()->WorldToScreen(p_point);
    return p_picture.At(Truncate(pixel.x), Truncate(pixel.y));
}

float Brightness(const Color& p_color) { return (p_color.r + p_color.g + p_color.b) / 3; }

TEST(DrawListTest, ThingsCastSoftShadowsAndRoundOnesAreShaded) {
    RunScene("Tests/Materials");
    const Image picture = TakePicture("materials");
    // Both points have the same height, and the limits are fractions of the sunny one, so the test
    // does not depend on how bright the scene is as a whole.
    const float shadow = Brightness(At(picture, {1.1f, 0.27f, 1.2f})), sunny = Brightness(At(picture, {0, 0.27f, -2.5f}));
    EXPECT_LT(shadow, sunny * 0.8f) << "behind the ball";
    EXPECT_GT(shadow, sunny * 0.4f) << "the sky fills it";
    EXPECT_GT(Brightness(At(picture, {-0.2f, 1.5f, -0.4f})), Brightness(At(picture, {0.6f, 0.6f, -0.1f})) * 1.2f) << "on the ball";
}

TEST(DrawListTest, WaterIsDeeperFartherOut) {
    RunScene("Tests/Water");
    const Image picture = TakePicture("water");
    // Rows are counted from the bottom, so the sky has the highest y and the shallow water the
    // lowest. These pixels fit only the default size of the picture and the camera of the scene.
    const Color deep = picture.At(593, 228), shallow = picture.At(320, 96), sky = picture.At(400, 300);
    EXPECT_GT(deep.b, deep.r * 1.3f);
    EXPECT_GT(shallow.g + shallow.r, (deep.g + deep.r) * 1.02f);
    EXPECT_GT(sky.b, sky.r);
}

TEST(DrawListTest, FireGlowsInTheEvening) {
    RunScene("Tests/Particles", 2.9f);
    const Image picture = TakePicture("particles");
    // Compares two points of equal height and depth that differ only in x, so that the light of
    // the evening itself does not count.
    EXPECT_GT(Brightness(At(picture, {-3.6f, 0.75f, 0})), Brightness(At(picture, {-5.5f, 0.75f, 0})) * 1.2f);
}

TEST(DrawListTest, ModelsLieAmongTheWidgetsOfAPanel) {
    RunScene("Tests/Preview", 0.5f);  // until the window has popped in
    const Image picture = TakePicture("preview", 960, 540);
    // Together these pixels fix the order of drawing: the model has to cover the panel, and the
    // label has to cover the model in turn.
    const Color panel = picture.At(100, 250), face = picture.At(252, 359), name = picture.At(200, 160), leg = picture.At(220, 195);
    EXPECT_GT(Brightness(panel), 0.95f);
    EXPECT_LT(Brightness(face), 0.5f) << "before the head, and that before the panel";
    EXPECT_GT(Brightness(name), 0.95f) << "it hides the feet";
    EXPECT_LT(Brightness(leg), 0.8f);
}

TEST(DrawListTest, ATownOfAFewKindsIsDrawnInAFewCalls) {
    RunScene("Tests/Town");
    TakePicture("town");
    DrawList drawList(*Camera::Main());
    // As in the renderer's other tests here, everything is shown first, and the lists are read
    // only after Finish.
    for (const Renderer* renderer : Renderer::All()) drawList.Show(*renderer);
    drawList.Finish();
    int things = 0;
    for (const DrawList::Draw& draw : drawList.solids) things += draw.count;
    EXPECT_GT(things, 2000);
    // More than 2000 things in fewer than 40 draws means that a draw stands for over 50 things on
    // average.
    EXPECT_LT(drawList.solids.size(), 40) << "some of them in several degrees of detail";
    EXPECT_TRUE(drawList.covers.empty());
}

TEST(DrawListTest, OnlyWhatMovesIsDrawnOverKeptShadows) {
    auto& camera = MakeAt("Camera", {0, 2, -5}).Add<Camera>();
    // Both boxes share one mesh, so they can be drawn together and the first draw alone gives
    // their number.
    const auto box = std::make_shared<Mesh>(Shapes::Box(Vector3::ONE, 0));
    std::vector<SceneObject*> boxes;
    for (const float x : {-2.f, 2.f}) boxes.push_back(&MakeAt("Box", {x, 0, 0}));
    for (SceneObject* object : boxes) object->Add<MeshRenderer>().mesh = box;

    // Lives longer than the lists, which are made anew for each frame. What is known about earlier
    // frames has to be kept here.
    RestingCasters casters;
    std::vector<ShadowCascade> cascades = ShadowCascade::Fit(camera, {0, 1, 0.1f}, 1, 1024);
    // Runs a frame and returns the number of moving casters in the first draw, the number of draws
    // for the resting ones, and the checksum of the resting ones.
    const auto gather = [&] {
        Frame::Run(0.03f);
        DrawList list(camera, cascades, {}, 1080, &casters);
        for (const Renderer* renderer : Renderer::All()) list.Show(*renderer);
        list.Finish();
        // Without moving casters there is no first draw to read.
        return std::tuple(list.shadows[0].empty() ? 0 : list.shadows[0][0].count, list.resting[0].draws.size(), list.resting[0].checksum);
    };
    EXPECT_EQ(std::get<0>(gather()), 2) << "both have just come";
    // The first box moves in every frame while the second stands still for long enough to count as
    // resting.
    for (int i = 0; i < 30; ++i) {
        boxes[0]->SetPosition({-2, static_cast<float>(i) / 30, 0});
        gather();
    }
    boxes[0]->SetPosition({-2, 2, 0});
    const auto [moving, resting, checksum] = gather();
    EXPECT_EQ(moving, 1);
    EXPECT_EQ(resting, 1) << "it is not in the map yet";
    // Marks the shadow map as holding just these resting casters, so they need not be drawn into
    // it again.
    cascades[0].kept = checksum;
    EXPECT_EQ(std::get<1>(gather()), 0);
    boxes[1]->SetPosition({2, 1, 0});
    // The changed checksum no longer matches the kept one, which is how a map with an outdated
    // shadow is recognized.
    EXPECT_NE(std::get<2>(gather()), checksum) << "it has left its shadow behind";
}

// Shadows are coarser than what the camera sees. Whatever is drawn over a surface must have its shape, or it would have holes.
TEST(DrawListTest, MaterialsOverASurfaceHaveItsLevelOfDetail) {
    auto& camera = MakeAt("Camera", {0, 0, -5}).Add<Camera>();
    auto& ball = Make<MeshRenderer>(R"({ "MeshRenderer": { "mesh": { "form": "BALL", "steps": 12 } } })");
    // The second material is drawn over the first and so ends up in the covers.
    ball.materials = {std::make_shared<Material>(), std::make_shared<Material>()};
    const std::vector<ShadowCascade> cascades = ShadowCascade::Fit(camera, {0, 1, 0.1f}, 3, 64);
    for (int attempt = 0; attempt < 4; ++attempt) {  // the coarser meshes are made in the background
        DrawList list(camera, cascades);
        list.Show(ball);
        list.Finish();
        ASSERT_EQ(list.covers.size(), 1u);
        // Both have to use the very same mesh. A coarser one would lie partly behind the surface
        // it covers.
        EXPECT_EQ(list.covers[0].mesh, list.solids.at(0).mesh);
        // The jobs have to be done before Update can take over their results, so that the next
        // attempt may find coarser meshes.
        Background::WaitForJobs();
        Background::Update();
    }
}

TEST(DrawListTest, GroundIsPaintedByItsMaterials) {
    auto& camera = MakeAt("Camera", {40, 16, -14}).Add<Camera>();
    camera.object().SetRotation(Quaternion::FromEuler({24, 8, 0}));
    auto material = std::make_shared<Material>();
    material->shader = "Ground";
    // The numbers in these names are those that MaterialAt returns.
    material->SetColor("_Color1", Color::FromRGB(0xE8D5A0));
    material->SetColor("_Color2", Color::FromRGB(0x86B653));
    material->SetColor("_Color5", Color::FromRGB(0xA9A49B));
    // Four chunks of 32 metres end at 128, and the vertices there also fill pixel 129.
    Image map(130, 130);
    for (int x = 0; x < 4; ++x)
        for (int z = 0; z < 4; ++z) {
            const Vector3 corner{static_cast<float>(x * 32), 0, static_cast<float>(z * 32)};
            auto& chunk = MakeAt("Chunk", corner).Add<MeshRenderer>();
            chunk.mesh = MakeGround(corner, map);
            chunk.materials = {material};
        }
    // Made only after all chunks have written their materials into the map.
    material->SetTexture("_Materials", std::make_shared<Texture>(map));
    Make<MeshRenderer>(R"({ "MeshRenderer": { "mesh": { "form": "PLANE", "size": [800, 0, 800] }, "materials": [{ "shader": "Water" }] } })");
    // At looks through the main camera, so the tag has to be set before the colors are read.
    camera.object().tag = "MainCamera";
    const Image picture = TakePicture("ground", 1920, 1080);

    // Not all of the area is in view, and the borders between materials are irregular.
    int seen = 0, right = 0;
    for (const Renderer* renderer : Renderer::All()) {
        // Every renderer in this scene is a MeshRenderer. The water is among them, but its
        // vertices lie at height 0 and are skipped below.
        const auto* chunk = dynamic_cast<const MeshRenderer*>(renderer);
        for (const Vector3& vertex : chunk->mesh->vertices) {
            const Vector3 place = chunk->object().position() + vertex;
            const Vector3 pixel = camera.WorldToScreen(place);
            // Skips what is under or close to the water, too far away, behind the camera or
            // outside the picture.
            if (place.y < 0.5f || place.z > 60 || pixel.z < 0 || pixel.x < 0 || pixel.x > 1919 || pixel.y < 0) continue;
            const Color color = At(picture, place);
            // Tells the three colors apart by their ratios, which change less with the light.
            // Grass has a green of 182 against a red of 134. Rock has 169 red and 155 blue, below
            // the limit of 186. Sand has 232 red and 160 blue, above its limit of 192, so it is
            // neither.
            const bool isGrass = color.g > color.r * 1.1f, isRock = !isGrass && color.r < color.b * 1.2f;
            ++seen;
            // A vertex counts only if both answers fit, so sand is right when it looks like
            // neither grass nor rock.
            right += isGrass == (MaterialAt(place.y) == 2) && isRock == (MaterialAt(place.y) == 5);
        }
    }
    // A share of only a few vertices would prove little.
    EXPECT_GT(seen, 300);
    EXPECT_GT(right, seen * 0.75f);
}

}  // namespace engine::draw_list_test
