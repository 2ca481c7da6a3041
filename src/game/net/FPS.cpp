/*
 * Keeps at most one overlay object, reached through the static reference, and draws frame rate,
 * ping and memory on it. OnFrame counts frames and rewrites the text about once a second;
 * OnOverlay draws the stored text in between. Hiding keeps the object and its average, while
 * removing it discards both.
 */
#include "game/net/FPS.h"

#include "engine/device/Device.h"
#include "engine/object/Register.h"
#include "engine/ui/Overlay.h"
#include "game/net/SFSManager.h"

namespace game {

REGISTER(FPS)

static Ref<FPS> overlay;

Ref<FPS> FPS::instance() { return overlay; }

void FPS::AddFPSView() {
    if (overlay) return;
    SceneObject& object = SceneObject::Make("FPS");
    object.isKept = true;
    overlay = &object.Add<FPS>();
    Device::KeepAwake(true);
}

void FPS::RemoveFPSView() {
    if (overlay) overlay->object().Destroy();
    overlay = nullptr;
}

void FPS::ToogleFPSView() {
    // The first call creates the overlay, which is then visible; later calls switch it off and on.
    if (overlay) overlay->object().SetActive(!overlay->object().isActiveSelf());
    else AddFPSView();
}

void FPS::ShowOverlay() {
    AddFPSView();
    // Needed for an overlay that exists but is hidden, since AddFPSView leaves that one alone.
    overlay->object().SetActive(true);
}

void FPS::HideOverlay() {
    if (overlay) overlay->object().SetActive(false);
}

void FPS::OnFrame() {
    ++frames;
    const float passed = Clock::realTime() - lastInterval;
    if (passed <= 1) return;
    // For example, 63 frames in 1.05 seconds make 60 per second.
    const float current = static_cast<float>(frames) / passed;
    framesav += current;
    // Must be raised before Describe, which divides by it.
    ++framesavtick;
    tx = Describe(current);
    lastInterval = Clock::realTime();
    frames = 0;
}

void FPS::OnOverlay() {
    Overlay::color = {1, 0, 0};
    Overlay::Text({10, 15}, Text("Ping: ", SFSManager::sfserver ? SFSManager::pingTime() : 0, " ms"));
    Overlay::Text({10, 40}, tx);
}

std::string FPS::Describe(float p_current) const {
    constexpr std::size_t MEGABYTE = 1 << 20;
    const auto [used, reserved] = Device::ownMemory();
    // The lower bound keeps the division finite; 50 frames per second give 20 ms.
    return Text("Time : ", 1000 / std::max(p_current, 1e-5f), " ms     Current FPS: ", p_current,
                "     AvgFPS: ", framesav / static_cast<float>(framesavtick), "\nGPU memory : ", Device::graphicsMemory(),
                "    Sys Memory : ", Device::memory(), "\nTotalAllocatedMemory : ", used / MEGABYTE,
                "mb\nTotalReservedMemory : ", reserved / MEGABYTE, "mb\nTotalUnusedReservedMemory : ", (reserved - used) / MEGABYTE, "mb");
}

}  // namespace game
