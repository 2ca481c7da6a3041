// The cost of a frame in the renderer, without drawing.
#include <benchmark/benchmark.h>

#include "engine/Frame.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/Shapes.h"
#include "engine/resources/Scenes.h"

namespace engine {

namespace {

constexpr int KINDS = 20, BLOCKS = 5000, CHUNKS = 150, CHARACTERS = 100, BONES = 40;

MeshRenderer& MakeThing(const Shared<Mesh>& p_mesh, const Shared<Material>& p_material, const Vector3& p_position) {
    SceneObject& object = SceneObject::Make("Thing");
    object.SetPosition(p_position);
    auto& renderer = object.Add<MeshRenderer>();
    renderer.mesh = p_mesh;
    renderer.materials = {p_material};
    return renderer;
}

void MakeRealm() {
    SceneObject& eye = SceneObject::Make("Camera");
    eye.SetPosition({0, 40, -120});
    eye.SetRotation(Quaternion::FromEuler({20, 0, 0}));
    eye.Add<Camera>();

    for (int i = 0; i < BLOCKS; ++i) {
        static std::vector<Shared<Mesh>> meshes(KINDS);
        static std::vector<Shared<Material>> materials(KINDS);
        const auto kind = static_cast<std::size_t>(i % KINDS);
        if (!meshes[kind]) meshes[kind] = std::make_shared<Mesh>(Shapes::Box(Vector3::ONE, 0.1f));
        if (!materials[kind]) materials[kind] = std::make_shared<Material>();
        MeshRenderer& block = MakeThing(meshes[kind], materials[kind], {static_cast<float>(i % 100 - 50), 0, static_cast<float>(i / 100)});
        if (i % 2) block.OwnMaterial().color = Color::FromRGB(i * 997);  // colored individually, as players do
    }
    const auto ground = std::make_shared<Material>();
    ground->shader = "Ground";
    for (int i = 0; i < CHUNKS; ++i)
        MakeThing(std::make_shared<Mesh>(Shapes::Plane({32, 32}, 16)), ground,
                  {static_cast<float>(i % 12 * 32 - 200), 0, static_cast<float>(i / 12 * 32)});

    const auto body = std::make_shared<Mesh>(Shapes::Plane({1, 1}, 45));  // 4,050 triangles
    body->skins.resize(body->vertices.size());
    body->bindPoses.resize(BONES);
    for (int i = 0; i < CHARACTERS; ++i) {
        SceneObject& object = SceneObject::Make("Character");
        object.SetPosition({static_cast<float>(i % 10 * 3), 0, static_cast<float>(i / 10 * 3)});
        auto& character = object.Add<SkinnedRenderer>();
        character.mesh = body;
        for (int bone = 0; bone < BONES; ++bone) character.bones.push_back(&SceneObject::Make("Bone", object));
    }
}

// 5,000 blocks of 20 kinds, 150 chunks of ground and 100 skinned characters, of which all but the chunks move.
void GatherRealm(benchmark::State& p_state) {
    MakeRealm();
    const Camera& camera = *Camera::InOrder().front();
    std::vector<Texel> memory;
    std::size_t draws = 0;
    for (auto _ : p_state) {
        p_state.PauseTiming();
        for (const Renderer* renderer : Renderer::All()) renderer->object().SetPosition(renderer->object().position());
        p_state.ResumeTiming();
        DrawList drawList(camera, ShadowCascade::Fit(camera, {-0.5f, 0.6f, -0.6f}, ShadowCascade::MAX_COUNT, 1024), std::move(memory));
        for (const Renderer* renderer : Renderer::All()) drawList.Show(*renderer);
        drawList.Finish();
        draws = drawList.solids.size() + drawList.covers.size();
        for (const auto& map : drawList.shadows) draws += map.size();
        memory = std::move(drawList.table);
    }
    p_state.counters["draw calls"] = static_cast<double>(draws);
}
BENCHMARK(GatherRealm)->Unit(benchmark::kMillisecond);

// A whole frame of 1920 by 1080 pixels, including drawing, which may use software rendering.
void DrawScene(benchmark::State& p_state, const std::string& p_scene, int p_quality) {
    Screen::quality = p_quality;
    Screen::OpenHidden(1920, 1080);
    Scenes::Load(p_scene);
    for (int i = 0; i < 3; ++i) Frame::Run(0.03f);
    for (auto _ : p_state) {
        Screen::Draw();
        Screen::TakePicture();
    }
}
BENCHMARK_CAPTURE(DrawScene, town, "Tests/Town", 2)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(DrawScene, town_simple, "Tests/Town", 0)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(DrawScene, water, "Tests/Water", 2)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace

}  // namespace engine
