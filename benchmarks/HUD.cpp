// What the HUD of a realm costs at rest, and what it costs to open the buddy list. The screen is tiny, so that painting does not count.
#include <benchmark/benchmark.h>

#include "engine/Frame.h"
#include "engine/render/Screen.h"
#include "engine/resources/Templates.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/BuddyManager.h"
#include "game/data/ItemManager.h"
#include "game/world/ui/buddies/WorldBuddyPanel.h"

namespace game::hud_benchmark {

void MakeHUD() {
    Screen::OpenHidden(16, 9);
    ItemManager::Initialise();
    Templates::Parse("Screen", R"({
        "layer": "UI", "InputController": {},
        "/Eye": { "Camera": { "layers": ["UI"], "isInterface": true, "isOrthographic": true, "halfHeight": 540, "nearest": -5000, "farthest": 5000 } },
        "/HUD": { "use": "UI/HUD/WorldMainHUD" },
    })")
        .Instantiate();
    Frame::Run(0.02f);
}

void DestroyHUD() {
    SceneObject::Scene().DestroyChildren();
    Frame::Run(0);
    BuddyManager::Clear();
}

void RestingHUD(benchmark::State& p_state) {
    MakeHUD();
    for (auto _ : p_state) Frame::Run(0.02f);
    DestroyHUD();
}
BENCHMARK(RestingHUD)->Unit(benchmark::kMicrosecond);

// From the event to the first picture, with a new panel each time.
void OpenBuddyList(benchmark::State& p_state) {
    MakeHUD();
    for (int i = 0; i < p_state.range(); ++i) {
        const auto buddy = std::make_shared<UserData>();
        buddy->username = Text("buddy", i);
        buddy->buddyStatus = UserBuddyStatus::ONLINE;
        BuddyManager::listBuddies.push_back(buddy);
    }
    for (auto _ : p_state) {
        EventManager::DispatchEvent(WorldUIEventId::SHOW_BUDDY_PANEL, PanelState::SHOW);
        Frame::Run(0.02f);
        SceneObject::FindFirst<WorldBuddyPanel>()->object().DestroyNow();
    }
    DestroyHUD();
}
BENCHMARK(OpenBuddyList)->Arg(20)->Arg(500)->Unit(benchmark::kMicrosecond);

}  // namespace game::hud_benchmark
