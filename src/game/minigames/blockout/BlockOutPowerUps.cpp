/*
 * Fills and shows the power meter, and carries out the power-ups on a board. Cleared lines raise
 * the meter; using a power-up empties it and announces the name through OnEventUsePowerUp, while
 * ApplyPowerUpEffect is the separate entry that makes a named effect happen on this board. Shield,
 * shock and fast-forward are timed states, each ended by a delayed call to its own TurnOff method.
 * The shield ends the other two and keeps them away while it lasts.
 */
#include "game/minigames/blockout/BlockOutPowerUps.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/minigames/blockout/BlockOutBoard.h"
#include "game/minigames/blockout/BlockOutPanels.h"
#include "game/minigames/blockout/BlockOutPlayerController.h"
#include "game/minigames/blockout/BlockOutSoundConfig.h"

namespace game::blockout {

REGISTER(BlockOutPowerUpVO)
REGISTER(BlockOutPowerMeter)
REGISTER(BlockOutPowerUpHUDSlot)

// ---- The visual effects of power-ups

void BlockOutPowerMeter::SetPowerMeterValue(float p_value, float p_max) {
    // Sets only the target, as a share of the maximum: 3 of 12 gives 0.25. OnFrame then moves the
    // visible bar towards it. The maximum must not be 0.
    powerMeterFill = p_value / p_max;
    isUpdateMeter = true;
}

void BlockOutPowerMeter::PlayPowerGainVFX() {
    if (!powerMeterGainVFX) return;
    powerMeterGainVFX->object().SetActive(true);
    powerMeterGainVFX->Play();
}

void BlockOutPowerMeter::OnFrame() {
    if (!isUpdateMeter) return;
    constexpr float NEARLY = 0.02f;
    // Covers a tenth of the remaining distance in each frame: on the way from 0 to 0.5 the bar
    // shows 0.05, then 0.095. The speed therefore depends on the frame rate.
    float fill = std::lerp(powerMeter->fill, powerMeterFill, 0.1f);
    if (fill >= 1 - NEARLY) fill = 1;
    // The steps keep shrinking, so within 0.002 of the target the bar jumps onto it. The exact
    // comparison below relies on this to end the updates.
    if (std::abs(fill - powerMeterFill) < NEARLY / 10) fill = powerMeterFill;
    powerMeter->fill = fill;
    isUpdateMeter = fill != powerMeterFill;
}

void BlockOutPowerUpHUDSlot::SetPowerUpIcon(const Shared<BlockOutPowerUpVO>& p_powerUp) {
    if (!p_powerUp) return;
    setIcon->spriteName = p_powerUp->iconName;
    setIcon->object().SetActive(true);
}

void BlockOutPowerUpHUDSlot::UpdateIconLabelState(bool p_isReady) {
    if (keyLbl_slot) keyLbl_slot->color = p_isReady ? readyColor : unreadyColor;
}

void BlockOutPowerUpHUDSlot::HideIconLabel() {
    if (keyLbl_slot) keyLbl_slot->object().SetActive(false);
}

// ---- The meter of a board. When it is full, either power-up can be used once.

void BlockOutPlayerController::EquipPowerUps(const Shared<BlockOutPowerUpVO>& p_first, const Shared<BlockOutPowerUpVO>& p_second) {
    powerUpSlot1 = p_first;
    powerUpSlot2 = p_second;
}

void BlockOutPlayerController::ShowPowerMeter() {
    OnEventUpdatePowerMeter(*this, powerMeter, meterLimit);
    if (const auto panel = debugPanel()) panel->SetMeterVal(powerMeter, meterLimit);
}

// The copy of a board may fill more slowly, by up to a third, while only its player knows that they are behind.
bool BlockOutPlayerController::CanHaveFullMeter() const { return powerMeter >= meterLimit / 2; }

void BlockOutPlayerController::ManualEmptyPowerMeter() {
    ResetPowerMeter();
    ShowPowerMeter();
}

void BlockOutPlayerController::AddToPowerMeter(int p_lines) {
    // A full meter gains nothing and sends no further update.
    if (powerMeter >= meterLimit) return;
    // Two lines during a combo, for a player who is losing, give 2 + 1 + 0.5 = 3.5. The sum is
    // then capped at the limit, so the excess is lost.
    const float gain = static_cast<float>(p_lines) + (currentCombo > 0 ? 1 : 0) + (isLosing ? 0.5f : 0);
    powerMeter = std::min(powerMeter + gain, meterLimit);
    ShowPowerMeter();
}

void BlockOutPlayerController::UsePowerUp(const Shared<BlockOutPowerUpVO>& p_powerUp) {
    // With isRemovePowerLimit set, a power-up can be used at any meter value.
    if (isGameOver || !p_powerUp || (powerMeter < meterLimit && !isRemovePowerLimit)) return;
    // The meter is reset before the event is sent, so its handlers already find it that way.
    ManualEmptyPowerMeter();
    OnEventUsePowerUp(p_powerUp->powerUpName);
}

// ---- The effects of power-ups on a board

void BlockOutPlayerController::ApplyPowerUpEffect(PowerUp_Name p_name) {
    // The list supplies the duration, so a power-up that is missing from it has no effect, even if
    // the switch below knows its name.
    const auto found = std::ranges::find(allPowerUps, p_name, &BlockOutPowerUpVO::powerUpName);
    if (found == allPowerUps.end() || isGameOver) return;
    const float duration = (*found)->effectDuration;
    switch (p_name) {
        case PowerUp_Name::BOMB: return Effect_Bomb();
        case PowerUp_Name::SHIELD: return Effect_Shield(duration);
        case PowerUp_Name::LIGHTNING: return Effect_Lightning(duration);
        case PowerUp_Name::FAST_FORWARD: return Effect_FForward(duration);
        case PowerUp_Name::NONE: break;
    }
}

// Removes the two lowest rows, whatever they contain.
void BlockOutPlayerController::Effect_Bomb() {
    // An empty board has no rows to clear and only shakes the camera. The rows count from 1 and
    // are passed with the higher one first.
    if (spawnedCubes.empty()) ShakeCamera(1);
    else ClearLines({2, 1});
    ShowDanger();
    board->PlayVFX_Bomb();
    // Emptied here as well as in UsePowerUp, so it also happens when the effect arrives without
    // that call.
    ManualEmptyPowerMeter();
}

void BlockOutPlayerController::Effect_Shield(float p_duration) {
    isShielded = true;
    // The pending calls are cancelled first, since both effects are ended by hand right below and
    // nothing should remain scheduled for them.
    CancelCall(Call<&BlockOutPlayerController::TurnOffShock>(this));
    CancelCall(Call<&BlockOutPlayerController::TurnOffForward>(this));
    TurnOffShock();
    TurnOffForward();
    // TurnOffForward leaves the current piece fast, so the shield has to slow it down itself.
    if (currentBlock) currentBlock->SetFast(false);
    board->PlayVFX_Shield();
    Restart<&BlockOutPlayerController::TurnOffShield>(p_duration);
}

// Effects that the shield ended or kept away do not come back when it runs out.
void BlockOutPlayerController::TurnOffShield() {
    isShielded = false;
    board->StopVFX_Shield();
}

void BlockOutPlayerController::Effect_Lightning(float p_duration) {
    if (isShielded) return;
    isShocked = true;
    board->PlayVFX_Lightning();
    Restart<&BlockOutPlayerController::TurnOffShock>(p_duration);
    // The sound is for the player who is hit; on the other boards the lightning is only seen.
    if (isMe()) Audio::Play(BlockOutSoundConfig::USE_ATTACK_LIGHTNING);
}

void BlockOutPlayerController::TurnOffShock() {
    isShocked = false;
    board->StopVFX_Lightning();
}

void BlockOutPlayerController::Effect_FForward(float p_duration) {
    if (isShielded) return;
    isFForwarded = true;
    if (currentBlock) currentBlock->SetFast(true);
    Restart<&BlockOutPlayerController::TurnOffForward>(p_duration);
    if (!isMe()) return;
    Audio::Play(BlockOutSoundConfig::SPEED_INCREASE);
    // A second hit during the effect must not lay another loop over the one that is still playing.
    if (!Audio::IsPlaying(BlockOutSoundConfig::EFFECT_FASTFORWARD_LOOP)) Audio::Play(BlockOutSoundConfig::EFFECT_FASTFORWARD_LOOP);
}

// The piece that is already falling stays fast.
void BlockOutPlayerController::TurnOffForward() {
    isFForwarded = false;
    if (isMe()) Audio::StopAll(BlockOutSoundConfig::EFFECT_FASTFORWARD_LOOP, 0.1f);
}

}  // namespace game::blockout
