// The cost of a realm's idle HUD, and of opening the buddy list and the photo gallery.
#include "HUD.h"

#include <benchmark/benchmark.h>

#include "engine/data/Files.h"
#include "engine/object/Background.h"
#include "game/core/StorageManager.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/BuddyManager.h"
#include "game/world/ui/buddies/WorldBuddyPanel.h"
#include "game/world/ui/photo/PolaroidPanel.h"

namespace game::hud_benchmark {

void RestingHUD(benchmark::State& p_state) {
    MakeHUD();
    for (auto _ : p_state) Frame::Run(0.02f);
    DestroyHUD();
}
BENCHMARK(RestingHUD)->Unit(benchmark::kMicrosecond);

// From the event to the first frame, with a new panel each time.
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
    BuddyManager::Clear();
    DestroyHUD();
}
BENCHMARK(OpenBuddyList)->Arg(20)->Arg(500)->Unit(benchmark::kMicrosecond);

// From the button to the first frame. Decoding the visible photos is not counted, since worker threads do that.
void OpenGallery(benchmark::State& p_state) {
    Files::MakeFolder(StorageManager::GetPhotoFolderPath());
    const std::string jpeg = Image(512, 512).EncodeJpeg();
    for (int i = 0; i < p_state.range(); ++i)
        Files::Append(Text(StorageManager::GetPhotoFolderPath(), "/_01-01-", 2000 + i, "-12-00-00-0.jpg"), jpeg);
    MakeHUD();
    EventManager::DispatchEvent(WorldUIEventId::SHOW_POLAROID_PANEL, PanelState::SHOW);
    PolaroidPanel& panel = *SceneObject::FindFirst<PolaroidPanel>();
    for (auto _ : p_state) {
        panel.OnClickBtnGallery();
        Frame::Run(0.02f);
        p_state.PauseTiming();
        panel.OnClickGalleryBtnExit();
        Background::WaitForJobs();
        Frame::Run(0.02f);
        p_state.ResumeTiming();
    }
    DestroyHUD();
    Files::Delete(StorageManager::GetPhotoFolderPath());
}
BENCHMARK(OpenGallery)->Arg(20)->Arg(500)->Unit(benchmark::kMicrosecond);

}  // namespace game::hud_benchmark
