/*
 * Feeds race state to the HUD and moves its parts each frame. The setters store a value or pass it
 * on, and the frame callbacks bring it to the screen: SetBattery gives the meter a new fill that
 * its bar eases towards in OnFrame, while SetUpProgressMeter ties racers to icons that OnLateFrame
 * then places along the bar. An icon takes part once it is active and has a racer, so the set-up
 * has to come before the first useful update.
 */
#include "game/minigames/courserace/dronerace/screens/DroneRacePlayPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/minigames/courserace/dronerace/DroneRaceSoundConfig.h"
#include "game/minigames/courserace/dronerace/drone/DroneRacePlayerController.h"
#include "game/minigames/framework/MinigameResult.h"
#include "game/ui/tweens/LTweens.h"

namespace game::dronerace {

REGISTER(DroneRaceBatteryMeter)
REGISTER(DroneRaceProgressMeterItem)
REGISTER(DroneRaceProgressMeter)
REGISTER(DroneRaceMobileControlsPanel)
REGISTER(DroneRacePlayPanel)

// ---- Batteries

void DroneRaceBatteryMeter::SetBatteryMeterBars(float p_count) {
    // The count that fills the bar: 4 batteries give a fill of 0.4.
    constexpr float FULL = 10;
    batteryBarFill = p_count / FULL;
}

void DroneRaceBatteryMeter::PlayBatteryGainVFX() {
    // Starts at 1.6 times the normal size and springs back to 1 within 0.4 seconds. A battery
    // gained during that time replaces the running tween.
    LTweenScale::Play(icon,
                      {.from = Vector3::ONE * 1.6f, .to = Vector3::ONE, .time = 0.4f, .ease = LTweenEase::ElasticOut, .replaceCurrentTween = true});
}

void DroneRaceBatteryMeter::OnFrame() {
    constexpr float SPEED = 4;  // damping rate, per second
    // Covers a part of the remaining gap, so the bar starts fast and settles slowly: a frame of
    // 0.05 seconds closes 4 * 0.05 = 0.2 of it.
    batteryBar->value = Lerp(batteryBar->value, batteryBarFill, SPEED * Clock::delta());
}

// ---- Progress

void DroneRaceProgressMeterItem::ShowLeadIcon(bool p_isLeading) {
    leadIcon->SetActive(p_isLeading);
    playerIcon->SetActive(!p_isLeading);
}

void DroneRaceProgressMeter::SetUpProgressMeter(const std::vector<Ref<DroneRacePlayerController>>& p_racers, float p_maxDistance) {
    computedMaxDistance = p_maxDistance;
    // Remote racers take the icons in list order. Icons left over keep their state, so a smaller
    // field needs DeactivateAllRemoteIcons first.
    auto free = remotePlayerIcons.begin();
    for (const Ref<DroneRacePlayerController>& racer : p_racers) {
        // Goes on instead of stopping when the remote icons run out, because the local player may
        // come later in the list and has an icon apart.
        if (!racer->isMe() && free == remotePlayerIcons.end()) continue;
        DroneRaceProgressMeterItem& item = racer->isMe() ? *mainPlayerIcon : **free++;
        item.racer = racer;
        item.object().SetActive(true);
    }
}

void DroneRaceProgressMeter::DeactivateAllRemoteIcons() {
    for (const Ref<DroneRaceProgressMeterItem>& item : remotePlayerIcons) item->object().SetActive(false);
}

void DroneRaceProgressMeter::HideAllRemoteLeadIcons() {
    for (const Ref<DroneRaceProgressMeterItem>& item : remotePlayerIcons) item->ShowLeadIcon(false);
}

void DroneRaceProgressMeter::OnLateFrame() {
    if (isUpdateRemoteMeters)
        for (const Ref<DroneRaceProgressMeterItem>& item : remotePlayerIcons) Update(*item);
    if (isUpdateMainPlayerMeter) Update(*mainPlayerIcon);
}

// Also hides the icon of a racer who has left.
void DroneRaceProgressMeter::Update(DroneRaceProgressMeterItem& p_item) const {
    // An icon that was hidden stays so until SetUpProgressMeter shows it again.
    if (!p_item.object().isActiveSelf()) return;
    if (!p_item.racer) return p_item.object().SetActive(false);
    const DroneRacePlayerController& racer = *p_item.racer;
    // A finished racer counts as 1 whatever distance was measured. Otherwise 300 of 1200 metres
    // give 0.25, and the clamp keeps the icon on the bar.
    const float part = racer.isFinished() ? 1 : std::clamp(racer.progressDistance / computedMaxDistance, 0.f, 1.f);
    // The bar is centred on x = 0, hence the 0.5: with a width of 800, a part of 0.25 lands at
    // -200, and the ends are at -400 and 400.
    p_item.object().SetLocalPosition({iconsMoveLength * (part - 0.5f), p_item.object().localPosition().y, 0});
    // Skipped once the first racer is home, so later changes of rank no longer move the lead mark.
    if (!isFirstRankFinished) p_item.ShowLeadIcon(racer.playerRank == 1);
}

// ---- Controls

void DroneRaceMobileControlsPanel::SetPowerUpIcon(const Shared<DroneRacePowerUpVO>& p_powerUp) {
    // Null means that there is no power-up: the button goes, and the sprite name stays as it was.
    btnPowerUp->SetActive(p_powerUp != nullptr);
    if (p_powerUp) iconPowerUp->spriteName = p_powerUp->iconName;
}

void DroneRaceMobileControlsPanel::HideAllButtons() {
    btnPowerUp->SetActive(false);
    btnDrift->SetActive(false);
}

void DroneRaceMobileControlsPanel::RemoveEvents() {
    BasePanel::RemoveEvents();
    OnUsePowerUp_UI = nullptr;
    OnUseDrift_UI = nullptr;
}

// ---- The whole panel

void DroneRacePlayPanel::SetStandingText(int p_rank) { standingText->text = RankText(p_rank); }
void DroneRacePlayPanel::SetLapText(int p_lap, int p_laps) { lapText->text = Text("[FEC600]", p_lap, "[-]/", p_laps); }

void DroneRacePlayPanel::SetBattery(float p_count, bool p_isGained) {
    batteryMeter->SetBatteryMeterBars(p_count);
    // The pop is for gains alone; a count that falls just moves the bar.
    if (p_isGained) batteryMeter->PlayBatteryGainVFX();
}

void DroneRacePlayPanel::ShowRaceFinishMessage() {
    raceFinishedMsg->SetActive(true);
    mobilePanel->Hide();
    Audio::Play(DroneRaceSoundConfig::MG_DRACE_DIALOGUE_APPEAR);
}

}  // namespace game::dronerace
