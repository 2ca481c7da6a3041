// The cost of a frame with 300 widgets: a third of them texts, in buttons on panels.
#include <benchmark/benchmark.h>

#include "engine/Frame.h"
#include "engine/render/Screen.h"
#include "engine/resources/Templates.h"
#include "engine/ui/Label.h"

namespace engine {

namespace {

std::vector<Ref<Label>> MakeWidgets() {
    Screen::OpenHidden(16, 9);  // so small that drawing does not count
    Templates::Parse("Eye", R"({ "layer": "UI", "Camera": { "layers": ["UI"], "isInterface": true, "isOrthographic": true, "halfHeight": 540 } })")
        .Instantiate();
    std::vector<Ref<Label>> labels;
    for (int i = 0; i < 100; ++i) {
        SceneObject& row = Templates::Find("UI/Common/Row")->Instantiate();  // contains a shape, an icon and a text
        row.Find("Value")->Destroy();
        labels.push_back(row.Find("Text")->Get<Label>());
        labels.back()->text = Text("Player number ", i);
    }
    Frame::Run(0.02f);
    return labels;
}

void RestingInterface(benchmark::State& p_state) {
    const auto labels = MakeWidgets();
    for (auto _ : p_state) Frame::Run(0.02f);
    SceneObject::Scene().DestroyChildren();
    Frame::Run(0);
}
BENCHMARK(RestingInterface)->Unit(benchmark::kMicrosecond);

void EveryTextChanges(benchmark::State& p_state) {
    const auto labels = MakeWidgets();
    int count = 0;
    for (auto _ : p_state) {
        for (const Ref<Label>& label : labels) label->text = Text("Player number ", ++count);
        Frame::Run(0.02f);
    }
    SceneObject::Scene().DestroyChildren();
    Frame::Run(0);
}
BENCHMARK(EveryTextChanges)->Unit(benchmark::kMicrosecond);

}  // namespace

}  // namespace engine
