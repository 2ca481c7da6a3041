/*
 * Shows the state of a match: the displays beside the other players' boards, the local player's
 * texts and meter, the touch controls and the result list. The view controller switches between
 * the panels and passes on the values it gets, sending the power-up icons either to the touch
 * controls or to the play panel, depending on isMobile. A remote display has to be assigned to a
 * player first; after that it is found by user name, and it stays hidden until it is placed at its
 * board.
 */
#include "game/minigames/blockout/BlockOutPanels.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/data/Find.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/ui/Layout.h"
#include "game/character/input/InputComponentVirtualDPad.h"
#include "game/character/input/InputController.h"
#include "game/minigames/blockout/BlockOutEquipPanel.h"
#include "game/minigames/blockout/BlockOutPlayerController.h"
#include "game/minigames/blockout/BlockOutSoundConfig.h"
#include "game/ui/TimeLeft.h"
#include "game/ui/tweens/LTweens.h"

namespace game::blockout {

REGISTER(BlockOutRoomPanel)
REGISTER(BlockOutRulesPanel)
REGISTER(BlockOutStartGamePanel)
REGISTER(BlockOutLobbyPlayerSlotUI)
REGISTER(BlockOutLobbyPanel)
REGISTER(BlockOutPlayerPreviewPanel)
REGISTER(BlockOutBoardUI)
REGISTER(BlockOutPlayPanel)
REGISTER(BlockOutMobileControlsPanel)
REGISTER(BlockOutDebugPanel)
REGISTER(BlockOutPlayerResultItem)
REGISTER(BlockOutCompletePanel)
REGISTER(BlockOutViewController)

// ---- Displays of the other players

void BlockOutBoardUI::AssignPlayer(const BlockOutPlayerController& p_player) {
    // The first player keeps the display; further calls change nothing.
    if (std::exchange(isAssigned, true)) return;
    playerUsername = p_player.userData->username;
}

void BlockOutBoardUI::SetPowerMeter(float p_value, float p_max) {
    powerMeter->SetPowerMeterValue(p_value, p_max);
    // The icons of both slots change together, since one full meter serves either power-up.
    for (const auto& slot : {slot1, slot2}) slot->UpdateIconState(p_value >= p_max);
}

void BlockOutBoardUI::SetPowerUpIcons(const Shared<BlockOutPowerUpVO>& p_first, const Shared<BlockOutPowerUpVO>& p_second) {
    HideAllPowerUpIcons();
    slot1->SetPowerUpIcon(p_first);
    slot2->SetPowerUpIcon(p_second);
    ShowPowerUpHolder();
}

void BlockOutBoardUI::HideAllPowerUpIcons() {
    for (const auto& slot : {slot1, slot2}) slot->HideAllIcons();
}

// ---- Displays of the local player

void BlockOutPlayPanel::OnCreate() {
    // The effects and texts appear with their first event, and the remote displays when
    // PlaceRemoteBoardUI is called for their player.
    for (const Ref<SceneObject>& hidden : {powerMeterFullVFX, fillVFX}) hidden->SetActive(false);
    for (const Ref<Label>& hidden : {comboText, attackText}) hidden->object().SetActive(false);
    for (const Ref<BlockOutBoardUI>& label : remoteBoardUI) label->object().SetActive(false);
}

// Fractions are cut off and not rounded: 75.9 seconds are shown as 01:15.
void BlockOutPlayPanel::SetTimerText(float p_seconds) { timerText->text = FormatDuration(Truncate(p_seconds), "mm:ss"); }

void BlockOutPlayPanel::SetPowerMeter(float p_value, float p_max) {
    powerMeter->SetPowerMeterValue(p_value, p_max);
    // An emptied meter updates the bar without the effect and sound of a gain.
    if (p_value > 0) {
        PlayFillVFX();
        Audio::Play(BlockOutSoundConfig::POWERMETER_GAIN);
    }
    // Set on each call, so that the effect also goes away when the meter is used up. A call with a
    // full meter plays the gain and then the sounds and effect of the full meter as well.
    powerMeterFullVFX->SetActive(p_value >= p_max);
    if (p_value < p_max) return;
    Audio::Play(BlockOutSoundConfig::POWERMETER_FULL);
    PlayPowerGainVFX();
    Audio::Play(BlockOutSoundConfig::POWERMETER_SUPERMSG);
}

// Separate from SetPowerMeter because the view controller skips it on mobile, where the touch
// buttons show this state.
void BlockOutPlayPanel::UpdatePowerUpIconsState(float p_value, float p_max) {
    for (const auto& slot : {slot1, slot2}) {
        slot->UpdateIconState(p_value >= p_max);
        slot->UpdateIconLabelState(p_value >= p_max);
    }
}

void BlockOutPlayPanel::SetPowerUpIcons(const Shared<BlockOutPowerUpVO>& p_first, const Shared<BlockOutPowerUpVO>& p_second) {
    slot1->SetPowerUpIcon(p_first);
    slot2->SetPowerUpIcon(p_second);
    ShowPowerUpHolder();
}

static void Pop(Label& p_label, const std::string& p_text) {
    p_label.text = p_text;
    p_label.object().SetActive(true);
    // Replacing the running tween lets a text that changes within the half second grow again from
    // 0.4 instead of being scaled by two tweens at once.
    LTweenScale::Play(&p_label.object(),
                      {.from = Vector3::ONE * 0.4f, .to = Vector3::ONE, .time = 0.5f, .ease = LTweenEase::ElasticOut, .replaceCurrentTween = true});
}

void BlockOutPlayPanel::SetComboText(float p_combo) {
    // A combo of zero or less means that the series has ended.
    if (p_combo <= 0) return HideComboText();
    Pop(*comboText, Text(p_combo, "x COMBO!"));
    if (comboVFX) comboVFX->Play();
}

void BlockOutPlayPanel::ShowAttack(const std::string& p_attacker, const std::string& p_powerUp) {
    constexpr float SECONDS = 2.5f;
    Pop(*attackText, Text(WithoutMarks(p_attacker), ": ", p_powerUp, "!"));
    // Without this, the hiding planned for an earlier attack would cut the new text short: an
    // attack shown 2 seconds after another would vanish after half a second.
    CancelCall(Call<&BlockOutPlayPanel::HideAttack>(this));
    CallLater(SECONDS, Call<&BlockOutPlayPanel::HideAttack>(this));
}

// A gain during a running flight sends the effect back to the start, as there is one effect object
// for all gains.
void BlockOutPlayPanel::PlayFillVFX() {
    fillVFX->SetLocalPosition(fillStartPos->localPosition());
    fillVFX->SetActive(true);
    isPlayFill = true;
}

void BlockOutPlayPanel::OnFrame() {
    if (!isPlayFill) return;
    constexpr float SPEED = 1250;
    const Vector3 offset = fillEndPos->localPosition() - fillVFX->localPosition();
    const float step = SPEED * Clock::delta();
    // The flight ends when the rest of the way is no longer than one step. At 0.016 seconds per
    // frame a step is 20 units, so with 15 left the effect is put exactly on the end point and
    // hidden. This prevents overshooting, and a zero offset is never normalized.
    isPlayFill = offset.length() > step;
    fillVFX->SetLocalPosition(isPlayFill ? fillVFX->localPosition() + offset.normalized() * step : fillEndPos->localPosition());
    if (!isPlayFill) fillVFX->SetActive(false);
}

// Takes the first free display. There have to be as many as there are other players: one without a
// display is skipped here, and the game controller takes a player without a display for the local
// one.
void BlockOutPlayPanel::AssignRemotePlayerToBoardUI(const BlockOutPlayerController& p_player) {
    const auto isFree = [](const auto& p_label) { return p_label && !p_label->isAssigned; };
    if (const auto label = std::ranges::find_if(remoteBoardUI, isFree); label != remoteBoardUI.end()) (*label)->AssignPlayer(p_player);
}

// Returns null for the local player, which callers use to tell that player from the others.
// Displays without a player are left out whatever their name field holds.
Ref<BlockOutBoardUI> BlockOutPlayPanel::FindRemotePlayerBoardUI(const std::string& p_userName) const {
    const auto isTheirs = [&](const auto& p_label) { return p_label->isAssigned && p_label->playerUsername == p_userName; };
    return FindWhere(remoteBoardUI, isTheirs);
}

void BlockOutPlayPanel::PlaceRemoteBoardUI(const std::string& p_userName, const Vector3& p_point) {
    const Ref<BlockOutBoardUI> label = FindRemotePlayerBoardUI(p_userName);
    if (!label) return;
    label->object().SetActive(true);
    PlaceOver(label->object(), p_point);
}

// ---- Touch controls

void BlockOutMobileControlsPanel::Init() {
    BasePanel::Init();
    // The on-screen pad feeds the shared input controller, which has to exist by now.
    InputController::instance->AddInputComponent(*virtual_dPad);
}

// Drops the callbacks, so that the buttons don't call a receiver from an earlier match.
void BlockOutMobileControlsPanel::RemoveEvents() {
    BasePanel::RemoveEvents();
    OnUsePowerUp_UI = nullptr;
    OnHardDropBlock_UI = OnSwapBlock_UI = nullptr;
}

void BlockOutMobileControlsPanel::SetPowerUpIcons(const Shared<BlockOutPowerUpVO>& p_first, const Shared<BlockOutPowerUpVO>& p_second) {
    slot1->SetPowerUpIcon(p_first);
    slot2->SetPowerUpIcon(p_second);
    powerUpContainer->SetActive(true);
}

void BlockOutMobileControlsPanel::UpdatePowerUpIconsState(float p_value, float p_max) {
    for (const auto& slot : {slot1, slot2}) slot->UpdateIconState(p_value >= p_max);
}

// ---- Debug values

void BlockOutDebugPanel::ShowAll(const BlockOutPlayerController& p_player) {
    SetScore(p_player.score);
    SetMeterVal(p_player.powerMeter, p_player.meterLimit);
    // Lines and bonus are shown as 0 and not read from the player, unlike the other values.
    SetLinesCleared(0);
    SetComboCount(p_player.currentCombo);
    SetScoreWithBonus(0);
}

void BlockOutPlayerResultItem::SetPlayerInfo(const MinigameResult& p_result) {
    MinigamePlayerResultItem::SetPlayerInfo(p_result);
    lbllevel->text = ToText(p_result.user->level);
}

// Builds a result per player, ranks them, sets the headline and then fills the slots. The first
// message stays if nobody has won, and a win by default keeps its own message whoever won.
void BlockOutCompletePanel::SetResults(const Players& p_players, bool p_isDefaultWin) {
    std::vector<MinigameResult> results;
    std::string message = p_isDefaultWin ? "Everybody else has left." : "The blocks have reached the top.";
    std::size_t winners = 0;
    bool hasWon = false;
    for (const auto& player : p_players) {
        constexpr double WINNER_BONUS = 1e12;  // more than any score
        const bool isWinner = player->playerState == Player_State::WINNER;
        // The bonus affects the ranking alone, as the displayed text is made from the plain score.
        // A winner with 300 points thus ranks above a loser with 5000.
        results.push_back({player->userData, player->score + (isWinner ? WINNER_BONUS : 0), FormatNumber(player->score, "000000")});
        if (!isWinner) continue;
        ++winners;
        hasWon |= player->isMe();
        if (!p_isDefaultWin) message = player->isMe() ? "Nobody stacks like you!" : WithoutMarks(player->userData->name) + " has won this round.";
    }
    RankByScore(results);
    // The outcome is determined before the loop below clears the ranks.
    SetOutcome(hasWon ? OutcomeOf(results) : MatchOutcome::LOSS, message);
    for (MinigameResult& result : results) result.rank = 0;  // no places are shown, since the banners tell who has won
    MinigameCompletePanel::SetResults(results, false, winners);
    for (std::size_t i = 0; i < results.size(); ++i) {
        // Ranking may have changed the order, so index i no longer fits p_players and the player
        // is looked up by user. The lookup succeeds because the results were made from these
        // players.
        const auto player = std::ranges::find(p_players, results[i].user, [](const auto& p_player) { return p_player->userData; });
        rankingSlots[i].As<BlockOutPlayerResultItem>()->SetLines((*player)->linesCleared);
    }
}

// ---- Switching the panels

void BlockOutViewController::Init(MinigameController& p_controller) {
    MatchViewControl::Init(p_controller);
    // The room panel opens the equipment panel, and closing that one leads back through
    // OnEventEquip.
    roomPanel->OnEventEquip = Call<&BlockOutViewController::ShowEquipmentPanel>(this);
    equipPanel->OnEventEquip = Call<&BlockOutViewController::OnEventEquip>(this);
    mobileControlsPanel->Init();
}

// The base class doesn't know these two panels, so they are hidden here.
void BlockOutViewController::HideAllPanels() {
    MatchViewControl::HideAllPanels();
    equipPanel->Hide();
    mobileControlsPanel->Hide();
}

void BlockOutViewController::ShowEquipmentPanel() {
    HideAllPanels();
    playerPreviewPanel->Show();
    equipPanel->Show();
}

void BlockOutViewController::OnEventEquip(int p_first, int p_second) {
    // Returns to the room first and then reports the choice to the game controller, which has set
    // OnEventSetEquip in its Init.
    ShowRoomPanel();
    OnEventSetEquip(p_first, p_second);
}

void BlockOutViewController::ShowPlayPanel() {
    MatchViewControl::ShowPlayPanel();
    if (!isMobile) return;
    mobileControlsPanel->Show();
    // The touch buttons already show the power-ups, so the play panel's own icons are hidden.
    hud().HidePowerUpHolder();
}

void BlockOutViewController::ShowCompletePanel(const BlockOutCompletePanel::Players& p_players, bool p_isDefaultWin) {
    MatchViewControl::ShowCompletePanel();
    completePanel.As<BlockOutCompletePanel>()->SetResults(p_players, p_isDefaultWin);
}

void BlockOutViewController::SetPowerUpIcons(const Shared<BlockOutPowerUpVO>& p_first, const Shared<BlockOutPowerUpVO>& p_second) {
    if (isMobile) mobileControlsPanel->SetPowerUpIcons(p_first, p_second);
    else hud().SetPowerUpIcons(p_first, p_second);
}

// The meter itself is on the play panel in both cases; only the state of the icons goes to
// different panels.
void BlockOutViewController::SetPowerMeter(float p_value, float p_max) {
    hud().SetPowerMeter(p_value, p_max);
    if (isMobile) mobileControlsPanel->UpdatePowerUpIconsState(p_value, p_max);
    else hud().UpdatePowerUpIconsState(p_value, p_max);
}

}  // namespace game::blockout
