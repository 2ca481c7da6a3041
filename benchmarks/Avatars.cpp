// The cost of dressing players, compared with copying a dressed model.
#include <benchmark/benchmark.h>

#include "engine/Frame.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/resources/Templates.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"

namespace game {

namespace {

constexpr int PEOPLE = 50;
constexpr const char* READY = R"({ "use": "Models/Characters/Explorer", "Animator": { "controller": "Human" } })";

// Another benchmark in the same process may have loaded the catalogue already, so one known item
// is looked up first. The random avatars are made after that, since they are put together from
// items.
std::vector<Shared<AvatarData>> MakeAvatars() {
    if (!ItemManager::HasItem("CharacterHuman")) ItemManager::Initialise();
    std::vector<Shared<AvatarData>> avatars;
    for (int i = 0; i < PEOPLE; ++i) avatars.push_back(PlayerManager::GenerateRandomAvatarData());
    return avatars;
}

Ref<ModelCharacterController> Dress(const Shared<AvatarData>& p_avatar) {
    return ModelBaseController::LoadAvatar<ModelCharacterController>(p_avatar);
}

// Creates 50 people and destroys them again.
void DressPeople(benchmark::State& p_state) {
    // The avatars are made once, outside the timed loop, so each round dresses the same 50 people
    // and the random choice costs nothing here.
    const auto avatars = MakeAvatars();
    for (auto _ : p_state) {
        for (const auto& avatar : avatars) Dress(avatar);
        SceneObject::Scene().DestroyChildren();
        // A frame of zero length follows the destruction within the timed loop, so clean-up that
        // is left to the frame counts as well.
        Frame::Run(0);
    }
}
BENCHMARK(DressPeople)->Unit(benchmark::kMillisecond);

// The baseline for DressPeople: as many people, destroyed in the same way, but copied from a
// template that is parsed once before the loop.
void CopyDressedPerson(benchmark::State& p_state) {
    const SceneObject& ready = Templates::Parse("Person", READY);
    for (auto _ : p_state) {
        for (int i = 0; i < PEOPLE; ++i) ready.Instantiate();
        SceneObject::Scene().DestroyChildren();
        Frame::Run(0);
    }
}
BENCHMARK(CopyDressedPerson)->Unit(benchmark::kMillisecond);

// Everything that a frame does for 50 people in view, except for drawing.
void ShowPeople(benchmark::State& p_state, bool p_areDressed) {
    SceneObject& eye = SceneObject::Make("Camera");
    eye.SetPlace({5, 6, -12}, Quaternion::FromEuler({20, 0, 0}));
    eye.Add<Camera>();
    const SceneObject& ready = Templates::Parse("Person", READY);
    // Avatars are made even if the people are copied, so both variants have the same preparation
    // and differ only in how each person comes about.
    const auto avatars = MakeAvatars();
    for (std::size_t i = 0; i < avatars.size(); ++i) {
        SceneObject& person = p_areDressed ? Dress(avatars[i])->object() : ready.Instantiate();
        // Rows of ten, one unit apart: person 37 stands at x = 7 and z = 3.
        person.SetPosition({static_cast<float>(i % 10), 0, static_cast<float>(i / 10)});
    }
    const Camera& camera = *Camera::InOrder().front();
    std::vector<Texel> memory;
    // Overwritten in each round, so the counter shows the draw calls of the last frame and not a
    // sum or an average.
    std::size_t draws = 0;
    for (auto _ : p_state) {
        Frame::Run(0.03f);
        DrawList scenery(camera, ShadowCascade::Fit(camera, {-0.5f, 0.6f, -0.6f}, ShadowCascade::MAX_COUNT, 1024), std::move(memory));
        for (const Renderer* renderer : Renderer::All()) scenery.Show(*renderer);
        scenery.Finish();
        draws = scenery.solids.size();
        // The table may be moved away only after Finish, when the list is complete. The next list
        // then builds on the same memory.
        memory = std::move(scenery.table);
    }
    p_state.counters["draw calls"] = static_cast<double>(draws);
    // The library can call this function several times, and both variants share one scene. People
    // or a camera left behind would add to the next measurement, and InOrder().front() could
    // return the old camera.
    SceneObject::Scene().DestroyChildren();
    Frame::Run(0);
}
BENCHMARK_CAPTURE(ShowPeople, dressed, true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ShowPeople, copied, false)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace game
