/*
 * Runs a home screen on which the main buttons and the panels take turns: opening a panel slides
 * the title and buttons out and waits, and closing the panels brings them back. Both directions go
 * through ShowHome, which also folds the settings away if they are out. The environment rows keep
 * no view state of their own: they are filled again from the current coins whenever a panel opens
 * and after each attempt to unlock one. Choosing an environment stores its type in a static field
 * before the scene changes, so the choice outlives this screen.
 */
#include "game/minigames/arcade/spacehunter/screens/HomeViewController.h"

#include "engine/object/Register.h"
#include "game/minigames/arcade/spacehunter/IngameManager.h"
#include "game/minigames/arcade/spacehunter/SoundManager.h"

namespace game::arcade::spacehunter {

REGISTER(EnvironmentItemController)
REGISTER(HomeViewController)

void EnvironmentItemController::OnSetup(int p_coins) const {
    owned().Set(IsUnlocked());  // a free environment stays unlocked if it gets a price later
    environmentNameTxt->text = itemName;
    environmentNameTxt->object().SetActive(IsUnlocked());
    // The price appears only when the player can pay it: at a price of 100, 99 coins give just the
    // lock, and 100 coins give the lock and the number.
    unlockPriceTxt->text = p_coins >= price ? Text("<sprite=lock> ", price) : "<sprite=lock>";
    selectBtn->SetActive(IsUnlocked());
    unlockBtn->object().SetActive(!IsUnlocked());
    unlockBtn->enabled = p_coins >= price;
}

void HomeViewController::OnStart() {
    showcase->Show(characterContainer->Selected().object());
    currentLevelTxt->text = Text("LEVEL ", IngameManager::savedLevel().Get());
    ShowSwitches();
    ShowHome(true);
    SoundManager::PlayMusic();
}

void HomeViewController::OnFrame() {
    totalCoinsTxt->text = ToText(coinManager->Coins());
    warning->SetActive(dailyRewardView->IsRewardDue());
}

void HomeViewController::ShowHome(bool p_isShown) {
    constexpr float COMING_INTERVAL = 0.15f, LEAVING_INTERVAL = 0.12f;  // seconds from one button to the next
    title->Show(p_isShown);
    Show(bottomBar, p_isShown, p_isShown ? COMING_INTERVAL : LEAVING_INTERVAL);
    // FoldSettings is a toggle, so without this check a folded column would come out each time the
    // home screen is shown or left.
    if (isSettingOut) FoldSettings();
}

// The panel comes when the title and the buttons have left.
void HomeViewController::OpenView(SceneObject& p_view) {
    constexpr float LEAVING_SECONDS = 0.75f;
    SoundManager::PlayButtonSound();
    ShowHome(false);
    CancelCalls();  // another panel may be about to open
    CallLater(LEAVING_SECONDS, {this, [this, view = Ref<SceneObject>(&p_view)] {
                                    // Runs for the reward panel too. Filling the rows at this late
                                    // moment lets them use the coins the player has when the panel
                                    // appears, not at the click.
                                    ShowEnvironments();
                                    view->SetActive(true);
                                }});
}

void HomeViewController::CloseViews() {
    SoundManager::PlayButtonSound();
    environmentView->SetActive(false);
    dailyRewardView->object().SetActive(false);
    ShowHome(true);
}

// ---- Settings

void HomeViewController::SettingBtn() {
    // Ignores clicks while the column is still moving. ShowHome calls FoldSettings directly and so
    // is not held back by this.
    if (!Clock::isPast(foldedAt)) return;
    SoundManager::PlayButtonSound();
    FoldSettings();
}

void HomeViewController::FoldSettings() {
    constexpr float INTERVAL = 0.15f;
    isSettingOut = !isSettingOut;
    // The last part starts after all the intervals and then needs its own time: three parts of 0.5
    // seconds give 0.15 * 2 + 0.5 = 0.8 seconds. The column must not be empty, since back() needs
    // an element.
    foldedAt = Clock::timeIn(INTERVAL * static_cast<float>(settingColumn.size() - 1) + settingColumn.back()->seconds);
    Show(settingColumn, isSettingOut, INTERVAL);
}

void HomeViewController::ToggleSound() {
    SoundManager::PlayButtonSound();
    SoundManager::ToggleSound();
    ShowSwitches();
}

void HomeViewController::ToggleMusic() {
    SoundManager::PlayButtonSound();
    SoundManager::ToggleMusic();
    ShowSwitches();
}

void HomeViewController::ShowSwitches() const {
    soundIcon->spriteName = SoundManager::IsSoundOff() ? "volume-off" : "volume-high";
    musicIcon->spriteName = SoundManager::IsMusicOff() ? "music-note-off" : "music-note";
}

// ---- Environments

void HomeViewController::ShowEnvironments() const {
    for (const Ref<EnvironmentItemController>& item : environmentItemControls) item->OnSetup(coinManager->Coins());
}

void HomeViewController::SelectEnvironment(int p_index) {
    // A negative index becomes a huge number in the cast, so at() throws for it as it does for one
    // past the end.
    GroundController::environmentType = environmentItemControls.at(static_cast<std::size_t>(p_index))->environmentType;
    LoadSceneAfterClick("Ingame");
}

void HomeViewController::UnlockEnvironment(int p_index) {
    if (environmentItemControls.at(static_cast<std::size_t>(p_index))->Unlock(*coinManager)) SoundManager::PlayOneSound("unlock");
    // Refreshes every row, because coins spent on one environment can put the price of another out
    // of reach.
    ShowEnvironments();
}

}  // namespace game::arcade::spacehunter
