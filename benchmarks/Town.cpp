// The cost of loading the town, and of drawing it from where players arrive.
#include <benchmark/benchmark.h>

#include "engine/Frame.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/resources/Scenes.h"
#include "game/data/ItemManager.h"

namespace engine {

namespace {

// The 60 frames make 1.8 seconds of game time, in which the scene can settle. LoadTown measures
// them together with the loading.
void OpenTown() {
    Scenes::Load("Tests/Community");
    for (int i = 0; i < 60; ++i) Frame::Run(0.03f);
}

// Runs only once, since templates are cached afterwards.
void LoadTown(benchmark::State& p_state) {
    game::ItemManager::Initialise();
    for (auto _ : p_state) OpenTown();
}
BENCHMARK(LoadTown)->Unit(benchmark::kMillisecond)->Iterations(1);

// Builds a draw list of its own after the timed loop, so the counting costs the result nothing. It
// needs at least one camera and takes the first in order.
void CountTownDraws(benchmark::State& p_state) {
    const Camera& camera = *Camera::InOrder().front();
    DrawList list(camera, ShadowCascade::Fit(camera, {-0.35f, 0.67f, -0.66f}, 2, 1024), {}, Screen::height());
    for (const Renderer* renderer : Renderer::All()) list.Show(*renderer);
    list.Finish();
    // Adds to the counters, so the draw calls are the sum of solids, covers and all shadow
    // cascades, while shadow triangles are kept apart.
    const auto count = [&p_state](const std::vector<DrawList::Draw>& p_draws, const char* p_triangles) {
        p_state.counters["draw calls"] += static_cast<double>(p_draws.size());
        // Three indices make a triangle, and count repeats the mesh: 300 indices drawn 4 times are
        // 400 triangles. A draw without a mesh still counts as a call.
        for (const DrawList::Draw& draw : p_draws)
            if (draw.mesh) p_state.counters[p_triangles] += static_cast<double>(draw.mesh->triangles.size() / 3) * draw.count;
    };
    count(list.solids, "triangles");
    count(list.covers, "triangles");
    for (const auto& cascade : list.shadows) count(cascade, "shadow triangles");
}

// Draws 1280 by 720 pixels, in the default quality for software rendering.
void DrawTown(benchmark::State& p_state) {
    game::ItemManager::Initialise();
    OpenTown();
    Screen::quality = 1;
    Screen::OpenHidden(1280, 720);
    // One picture before the timing, so that work done only for the first one stays out of the ten
    // measured.
    Screen::Draw();
    Screen::TakePicture();
    for (auto _ : p_state) {
        Screen::Draw();
        Screen::TakePicture();
    }
    CountTownDraws(p_state);
}
// Counts the processor time of all threads, not just of the one that runs the loop.
BENCHMARK(DrawTown)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(10);

}  // namespace

}  // namespace engine
