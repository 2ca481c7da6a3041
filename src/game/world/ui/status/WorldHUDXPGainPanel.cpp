/*
 * Shows the current boost and replaces it when its time is up. SetBoostExp is the single entry,
 * used by Init, by the manager's event and at expiry; ReloadProgress then moves the bar every
 * frame and detects the end.
 */
#include "game/world/ui/status/WorldHUDXPGainPanel.h"

#include "engine/object/Register.h"
#include "game/core/LocalizationManager.h"
#include "game/ui/tweens/LTweenBase.h"

namespace game {

REGISTER(WorldHUDXPGainPanel)

void WorldHUDXPGainPanel::Init() {
    Parent::Init();
    Hide();
    ProgressionManager::ReloadBoostExp(true);
    // Applies the boost directly, so the banner is right even if the event is not being listened
    // to yet.
    SetBoostExp(ProgressionManager::boostExpData());
}

void WorldHUDXPGainPanel::AddEvents() { Listen(ProgressionManager::EVENT_UPDATE_BOOST_EXP, Call<&WorldHUDXPGainPanel::SetBoostExp>(this)); }

void WorldHUDXPGainPanel::Show() {
    Parent::Show();
    if (const auto tween = container ? container->Get<LTweenBase>() : nullptr) tween->Play();
    if (vfx) vfx->SetActive(true);
}

void WorldHUDXPGainPanel::Hide() {
    Parent::Hide();
    if (vfx) vfx->SetActive(false);
}

void WorldHUDXPGainPanel::SetBoostExp(const Shared<BoostExpData>& p_boost) {
    // Set before SetTimer, whose ReloadProgress does nothing while this is false.
    hasXPGain = p_boost != nullptr;
    if (!hasXPGain) return Hide();
    Show();
    SetHeader(p_boost->header);
    SetMultiplier(p_boost->expMultiplier);
    SetTimer(p_boost->timeStart, p_boost->timeEnd);
}

void WorldHUDXPGainPanel::SetHeader(const std::string& p_key) {
    if (lblHeader) LocalizationManager::SetText(*lblHeader, p_key);
}

void WorldHUDXPGainPanel::SetContent(const std::string& p_key) {
    if (lblContent) LocalizationManager::SetText(*lblContent, p_key);
}

void WorldHUDXPGainPanel::SetTimer(double p_start, double p_end) {
    startTime = p_start;
    endTime = p_end;
    ReloadProgress();
}

void WorldHUDXPGainPanel::SetProgress(float p_value) {
    if (progress) progress->value = p_value;
}

// At the end the manager announces the next boost, which comes back here through SetBoostExp before this returns.
void WorldHUDXPGainPanel::ReloadProgress() {
    if (!hasXPGain) return;
    const double now = Clock::realTime();
    // With a start of 100 and an end of 400, a time of 250 gives 0.5. Before the start the
    // quotient is negative, and the bar stays at 0.
    if (now < endTime) return SetProgress(std::max(0.0, (now - startTime) / (endTime - startTime)));
    SetProgress(1);
    startTime = endTime = 0;
    // Must come before the reload: the other way round, it would hide the boost that was just
    // announced.
    SetBoostExp(nullptr);
    ProgressionManager::ReloadBoostExp(true);
}

}  // namespace game
