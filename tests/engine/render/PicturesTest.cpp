// Whole scenes. Look at their pictures in build/pictures.
#include <gtest/gtest.h>

#include "engine/maths/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "support/Pictures.h"

namespace engine {

namespace {

// A chunk of ground 32 metres wide, as the terrain builds them: heights on a grid, and materials in the vertex colors.
Shared<Mesh> MakeGround(const Vector3& p_corner) {
    // A chunk has 17 by 17 vertices for its 16 by 16 cells. Noise is taken at places in the world,
    // so neighbours agree where they meet: x = 16 in one chunk and x = 0 in the next one both lie
    // at 32 metres and get the same height.
    constexpr int CELLS = 16, STEP = 2;
    auto mesh = std::make_shared<Mesh>();
    for (int x = 0; x <= CELLS; ++x)
        for (int z = 0; z <= CELLS; ++z) {
            const Vector3 place{static_cast<float>(x * STEP), 0, static_cast<float>(z * STEP)};
            const Vector3 world = p_corner + place;
            const float height = Noise(world.x / 22, world.z / 22) * 11 + Noise(world.x / 7, world.z / 7) * 1.5f - 3.2f;
            mesh->vertices.push_back({place.x, height, place.z});
            mesh->uvs.push_back({place.x / 8, place.z / 8});
            // Sand, grass, and rock, which is the fifth material.
            mesh->colors.push_back(height < 0.9f ? Color{1, 0, 0, 0} : height < 5.4f ? Color{0, 1, 0, 0} : Color{0.1f, 0, 0, 0});
            // This matches the order in which the loops add vertices, 17 for each x, so x = 1, z =
            // 2 is vertex 19. Cells start at each vertex but those of the last row and column, and
            // may name vertices that are yet to be added.
            const int vertex = x * (CELLS + 1) + z;
            if (x < CELLS && z < CELLS)
                for (const int corner : {vertex, vertex + 1, vertex + CELLS + 2, vertex, vertex + CELLS + 2, vertex + CELLS + 1})
                    mesh->triangles.push_back(corner);
        }
    // Normals come from the triangles, so all of these must be there first.
    mesh->RecalculateNormals();
    return mesh;
}

// Nothing is compared here. The picture is there to be looked at, with sand, grass and rock in
// three different colors.
TEST(PicturesTest, GroundTellsItsMaterialsApart) {
    auto& camera = MakeAt("Camera", {40, 16, -14}).Add<Camera>();
    camera.object().SetRotation(Quaternion::FromEuler({24, 8, 0}));
    auto material = std::make_shared<Material>();
    material->shader = "Ground";
    material->SetColor("_Color1", Color::FromRGB(0xE8D5A0));
    material->SetColor("_Color2", Color::FromRGB(0x86B653));
    material->SetColor("_Color5", Color::FromRGB(0xA9A49B));
    // Sixteen chunks make a square of 128 metres, and share one material.
    for (int x = 0; x < 4; ++x)
        for (int z = 0; z < 4; ++z) {
            const Vector3 corner{static_cast<float>(x * 32), 0, static_cast<float>(z * 32)};
            auto& chunk = MakeAt("Chunk", corner).Add<MeshRenderer>();
            chunk.mesh = MakeGround(corner);
            chunk.materials = {material};
        }
    auto water = std::make_shared<Material>();
    water->shader = "Water";
    Make<MeshRenderer>(R"({ "MeshRenderer": { "mesh": { "form": "PLANE", "size": [800, 0, 800] }, "materials": [{ "shader": "Water" }] } })");
    TakePicture("ground", 1920, 1080);
}

}  // namespace

}  // namespace engine
