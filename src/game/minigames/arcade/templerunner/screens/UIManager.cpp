/*
 * Leads the player through the screens around a run. The game manager's state changes drive the
 * switch from the title to the play screen and, after a delay, to the game over screen, while the
 * buttons only ask for such changes. Coins and the reward countdown are read afresh in each frame.
 * The character screen is a separate scene that loads the main one when it is left.
 */
#include "game/minigames/arcade/templerunner/screens/UIManager.h"

#include "engine/audio/Audio.h"
#include "engine/data/Contains.h"
#include "engine/data/StoredSettings.h"
#include "engine/object/Register.h"
#include "engine/resources/Scenes.h"
#include "game/character/input/InputController.h"
#include "game/ui/TimeLeft.h"

namespace game::arcade::templerunner {

REGISTER(UIManager)
REGISTER(CharacterScroller)

static constexpr const char* CLICK = "button";

// ---- From the title to the end of a run

void UIManager::OnStart() {
    constexpr const char* INSTRUCTIONS_SHOWN = "KOVRA_INSTRUCTIONS_SHOWN";
    constexpr int SHOWN = 999;
    InputController::instance->SetAllowInput(true);
    gameManager->GameStateChanged.Add(Call<&UIManager::OnGameStateChanged>(this));
    ShowOnly({title, tapToStart});
    // The title offers the reward only before the first game; after a run, ShowGameOverUI offers
    // it.
    dailyRewardBtn->SetActive(GameManager::GameCount == 0 && !dailyReward->disable);
    // Any value other than 0 means that the instructions were shown before.
    if (StoredSettings::GetInt(INSTRUCTIONS_SHOWN) != 0) return;
    StoredSettings::Set(INSTRUCTIONS_SHOWN, SHOWN);
    CallLater(0.5f, Call<&UIManager::ShowInstructions>(this));
}

void UIManager::ShowOnly(const std::vector<Ref<SceneObject>>& p_parts) {
    // Parts that are not in the list are hidden, so a caller names everything that should stay.
    // The reward button is not among them and is set separately.
    for (const Ref<SceneObject>& part : {title, tapToStart, header, controls, menuButtons}) part->SetActive(Contains(p_parts, part));
}

void UIManager::StartGame() {
    Audio::Play(CLICK);
    gameManager->StartGame();
}

void UIManager::OnGameStateChanged(GameState p_state, GameState /*p_old*/) {
    constexpr float FALL_SECONDS = 1.5f;
    if (p_state == GameState::GameOver) return CallLater(FALL_SECONDS, Call<&UIManager::ShowGameOverUI>(this));
    if (p_state != GameState::Playing) return;
    // A run can start within the half second before the instructions open, and they would then
    // cover it.
    CancelCall(Call<&UIManager::ShowInstructions>(this));
    CloseInstructions();
    ShowOnly({header, controls});
    dailyRewardBtn->SetActive(false);
}

void UIManager::ShowGameOverUI() {
    HideSettingsUI();
    ShowOnly({header, title, menuButtons});
    dailyRewardBtn->SetActive(!dailyReward->disable);
    if (!screenshotSharer->disableSharing) ShowShareUI();
}

void UIManager::ShowShareUI() {
    // The image must be in place before the screen is activated, because its OnEnable decides at
    // once what to show.
    shareUI->ImgTex = screenshotSharer->CapturedScreenshot;
    shareUI->object().SetActive(true);
}

void UIManager::EndGame() {
    Audio::Play(CLICK);
    gameManager->GameOver();
}

void UIManager::RestartGame() {
    Audio::Play(CLICK);
    CallLater(0.2f, Call<&GameManager::RestartGame>(&*gameManager));
}

void UIManager::ShowCharacterSelectionScene() {
    Audio::Play(CLICK);
    Scenes::Load("CharacterSelection");
}

void UIManager::Open(SceneObject& p_panel) {
    Audio::Play(CLICK);
    p_panel.SetActive(true);
}

// ---- Coins and the daily reward

void UIManager::OnFrame() {
    constexpr int SECOND = 1000;
    coinText->text = ToText(coinManager->Coins());
    // Rounds up, so that the text offers the reward only when it is really due: 1 millisecond left
    // still counts as 1 second.
    const int seconds = static_cast<int>((dailyReward->TimeUntilReward() + SECOND - 1) / SECOND);
    dailyRewardBtnText->text = seconds == 0 ? "GRAB YOUR REWARD!" : FormatDuration(seconds, "hh:mm:ss");
}

// Adds the coins before the reward is shown, so that a player who leaves does not lose them.
void UIManager::GrabDailyReward() {
    if (!dailyReward->CanRewardNow()) return;
    const int value = dailyReward->GetRandomReward();
    coinManager->AddCoins(value);
    dailyReward->ResetNextRewardTime();
    Open(rewardUI->object());
    rewardUI->Reward(value);
}

void UIManager::HideRewardUI() {
    if (!rewardUI->isRewarding()) rewardUI->object().SetActive(false);
}

// ---- The characters

void CharacterScroller::OnCreate() {
    Parent::OnCreate();
    // Choosing a character also leaves the scene, by the same way as the exit button.
    EventSelect.Add(Call<&CharacterScroller::Exit>(this));
}

void CharacterScroller::Exit() {
    Audio::Play(CLICK);
    Scenes::Load("Main");
}

}  // namespace game::arcade::templerunner
