/*
 * Shows the stored sound, music and quality settings and changes them. Each change is stored first
 * and then goes through OnSettingChanged, which applies the audio settings and redraws the
 * controls from the stored values, so the controls keep no state of their own that could differ.
 */
#include "game/world/ui/help/WorldSettingsPanel.h"

#include "engine/audio/Audio.h"
#include "engine/data/Style.h"
#include "engine/object/Register.h"
#include "engine/render/Screen.h"
#include "game/app/ScreenHome.h"
#include "game/core/GameConfig.h"
#include "game/core/SoundConfig.h"
#include "game/core/StorageManager.h"
#include "game/ui/InstantiatePanel.h"
#include "game/world/realm/WorldController.h"
#include "game/world/ui/dialogs/ConfirmationPanel.h"

namespace game {

REGISTER(WorldSettingsPanel)

WorldSettingsPanel& WorldSettingsPanel::GeneratePanel(const std::string& p_path) { return InstantiatePanel<WorldSettingsPanel>(p_path); }

void WorldSettingsPanel::Init() {
    Parent::Init();
    qualityTabs->Init();
}

void WorldSettingsPanel::Show() {
    Parent::Show();
    ShowMenu(false);
    ShowSettings();
}

static void ShowSwitch(Sprite& p_switch, bool p_isOn) {
    p_switch.spriteName = p_isOn ? WorldSettingsPanel::TOGGLE_ON : WorldSettingsPanel::TOGGLE_OFF;
    p_switch.object().Get<Toggle>()->Set(p_isOn, false);
}

void WorldSettingsPanel::ShowSettings() {
    ShowSwitch(*btnSFX, StorageManager::soundOn());
    ShowSwitch(*btnMusic, StorageManager::musicOn());
    qualityTabs->SelectTab(Screen::quality, false);
    // The counter goes through the labels in the order of the quality levels. With quality 1,
    // lblLow is compared as 0, lblMed as 1 and lblBest as 2, so only lblMed gets the "good"
    // colour.
    int quality = 0;
    for (const Ref<Label>& label : {lblLow, lblMed, lblBest}) label->color = FindColor(quality++ == Screen::quality ? "good" : "text");
}

void WorldSettingsPanel::EnableSFX(bool p_enable) {
    StorageManager::SetSoundOn(p_enable);
    OnSettingChanged();
}

void WorldSettingsPanel::EnableMusic(bool p_enable) {
    StorageManager::SetMusicOn(p_enable);
    OnSettingChanged();
}

void WorldSettingsPanel::SetQuality(int p_quality) {
    GameConfig::SetQuality(p_quality);
    OnSettingChanged();
}

void WorldSettingsPanel::OnSettingChanged() {
    // This comes before the sound below, so that the click already follows the new setting.
    SoundConfig::CheckAudioSettings();
    ShowSettings();
    Audio::Play("ui_toggle");
}

void WorldSettingsPanel::EnableParentsAccountBtn(bool p_enable) {
    // OnEnable passes false, so the button is disabled again whenever the panel is enabled, until
    // a caller allows it.
    if (btnCreateAccount) btnCreateAccount->enabled = p_enable;
}

// The realm is left first, so that nothing in it talks to a server that no longer knows the player.
static void LeaveAndLogOut() {
    ScreenHome::isLogoutWanted = true;
    WorldController::LeaveWorld();
}

void WorldSettingsPanel::OnUIClickLogout() {
    Audio::Play("ui_exit");
    // The settings close before the question appears, and nothing is left or logged out until the
    // player confirms.
    Hide();
    ConfirmationPanel::ShowConfirmation(Call<&LeaveAndLogOut>(), {}, "Do you want to log out?");
}

}  // namespace game
