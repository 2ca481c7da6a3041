// The cost of animating a crowd.
#include <benchmark/benchmark.h>

#include "engine/Frame.h"
#include "engine/animation/Animator.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/object/Scheduler.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Renderer.h"
#include "engine/resources/Templates.h"

namespace engine {

namespace {

// The camera is set up once and the person is parsed once. The crowd is then copied from that
// template, so a run does not parse it 100 times.
void MakeCrowd() {
    SceneObject& eye = SceneObject::Make("Camera");
    eye.SetPosition({15, 12, -20});
    eye.SetRotation(Quaternion::FromEuler({25, 0, 0}));
    eye.Add<Camera>();
    const SceneObject& person = Templates::Parse("Person", R"({ "use": "Models/Characters/Explorer", "Animator": { "controller": "Human" } })");
    // Ten people stand in a row, three units apart. The divisions are done on integers before the
    // cast: number 47 stands at x = 21 and z = 12.
    for (int i = 0; i < 100; ++i) {
        auto& animator = *person.Instantiate({static_cast<float>(i % 10 * 3), 0, static_cast<float>(i / 10 * 3)}, {}).Get<Animator>();
        // The values 0, 0.4, 0.8 and 1.2 repeat after four people and the held item after five, so
        // the combinations repeat after 20.
        animator.SetFloat("inputPower", static_cast<float>(i % 4) * 0.4f);  // some stand, most walk and run
        animator.SetBool("isHoldItem", i % 5 == 0);
    }
}

// Animates 100 people.
void Animate(benchmark::State& p_state) {
    MakeCrowd();
    // These 0.9 seconds are not timed. They let the animators take up their new parameters before
    // the animation step is measured alone.
    for (int i = 0; i < 30; ++i) Frame::Run(0.03f);
    for (auto _ : p_state) Scheduler::RunSteps(Step::ANIMATION);
}
BENCHMARK(Animate)->Unit(benchmark::kMillisecond);

// Everything that a frame does for them, except for drawing.
void AnimateAndGather(benchmark::State& p_state) {
    MakeCrowd();
    const Camera& camera = *Camera::InOrder().front();
    // This buffer goes round: each draw list takes it over and hands its table back after Finish,
    // so that the next frame can reuse the allocation.
    std::vector<Texel> memory;
    for (auto _ : p_state) {
        Frame::Run(0.03f);
        DrawList scenery(camera, ShadowCascade::Fit(camera, {-0.5f, 0.6f, -0.6f}, ShadowCascade::MAX_COUNT, 1024), std::move(memory));
        for (const Renderer* renderer : Renderer::All()) scenery.Show(*renderer);
        scenery.Finish();
        memory = std::move(scenery.table);
    }
}
BENCHMARK(AnimateAndGather)->Unit(benchmark::kMillisecond);

// Reads and bakes all clips of people once.
void ReadClips(benchmark::State& p_state) {
    // Reading and parsing the file stay outside the loop. Each round fills a new ClipSet from the
    // same parsed table.
    const Value content = ParseJson(Files::Read("assets/Clips/Human.json"));
    for (auto _ : p_state) ClipSet().Read(content.As<Table>());
}
BENCHMARK(ReadClips)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace engine
