/*
 * Leads a run from its start through pauses and a possible revival to the result and the payment
 * of its coins. One routine, countDown, serves both the wait after a pause and the revival offer,
 * so each change of view stops it first. A lost run shows the explosion for a moment, then offers
 * a revival, or goes straight to the result if one was already used. The coin amounts change at
 * once, while their labels count towards the new values afterwards.
 */
#include "game/minigames/arcade/spacehunter/screens/IngameViewController.h"

#include <cmath>

#include "engine/data/StoredSettings.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"
#include "game/minigames/arcade/spacehunter/Easing.h"
#include "game/minigames/arcade/spacehunter/SoundManager.h"
#include "game/ui/BackKey.h"

namespace game::arcade::spacehunter {

REGISTER(RewardCoinManager)
REGISTER(IngameViewController)

void IngameViewController::OnStart() {
    // The listeners are connected before PlayGame, so that a change of state it causes is not
    // missed.
    gameController->GameStateChanged.Add(Call<&IngameViewController::GameStateChanged>(this));
    pausePanel->EventPause = Call<&IngameViewController::OnPause>(this);
    InputController::instance->SetAllowInput(true);
    ShowOnly(playingView);
    gameController->PlayGame();
}

void IngameViewController::OnFrame() {
    if (BackKey::isUnused() && playingView->isActive()) pausePanel->OnPauseButton();
}

void IngameViewController::ShowOnly(const Ref<SceneObject>& p_view) {
    // Without this, a revival countdown would go on after ReviveBtn and end the continued run with
    // the result view. This is also reached from inside that countdown, when its time runs out.
    countDown.Stop();
    for (const Ref<SceneObject>& view : {playingView, reviveView, endGameView}) view->SetActive(view == p_view);
}

// ---- Pauses

// Continues the game only after a countdown, so that the player is prepared.
void IngameViewController::OnPause(bool p_isPaused) {
    constexpr float SECONDS = 3;
    if (!isOn() || gameController->state() == IngameState::Ingame_GameOver) return;  // the run has ended or been left during the pause
    // A second pause during the countdown drops it, so the game does not continue behind the pause
    // panel.
    countDown.Stop();
    unPauseCountDownTxt->object().SetActive(!p_isPaused);
    if (p_isPaused) return gameController->PauseGame();
    countDown = StartRoutine(Animate(SECONDS, LerpType::Liner, [this](float p_part) {
        // Rounds up, so the label starts at 3 and shows 2 at a part of 0.4, where 1.8 seconds are
        // left. The 0 at the end is hidden within the same call.
        unPauseCountDownTxt->text = ToText(std::ceil(SECONDS * (1 - p_part)));
        if (p_part < 1) return;
        unPauseCountDownTxt->object().SetActive(false);
        gameController->UnPauseGame();
    }));
}

// ---- The end

void IngameViewController::GameStateChanged(IngameState p_state) {
    constexpr float EXPLOSION_SECONDS = 1;
    if (p_state == IngameState::Ingame_GameOver) CallLater(EXPLOSION_SECONDS, Call<&IngameViewController::AfterLoss>(this));
}

void IngameViewController::AfterLoss() {
    // A run can be revived once; after that, a loss skips the offer.
    if (gameController->IsRevived()) return ShowEndGame();
    constexpr float DELAY = 0.6f;
    ShowOnly(reviveView);
    const auto show = [this](float p_part) {
        filterImg->fill = 1 - p_part;
        reviveCountDownTxt->text = ToText(Truncate(reviveWaitTime * (1 - p_part)));
        // The offer expires only when Animate passes a part of exactly 1. By then the fill has
        // fallen from 1 to 0.
        if (p_part == 1) ShowEndGame();
    };
    countDown = StartRoutine(Animate(reviveWaitTime, LerpType::Liner, show, DELAY));
}

void IngameViewController::ReviveBtn() {
    SoundManager::PlayButtonSound();
    // Stops the offer's countdown before the game continues.
    ShowOnly(playingView);
    gameController->SetContinueGame();
}

void IngameViewController::CloseReviveViewBtn() {
    SoundManager::PlayButtonSound();
    ShowEndGame();
}

void IngameViewController::ShowEndGame() {
    ShowOnly(endGameView);
    levelResultTxt->text = Text("You reached wave ", IngameManager::savedLevel().Get());
    rewardCoinManager->collectedCoinsTxt->text = ToText(gameController->CollectedCoins());
    rewardCoinManager->totalCoinsTxt->text = ToText(gameController->coinManager->Coins());
    claimCoinsBtn->SetActive(gameController->CollectedCoins() > 0);
}

void IngameViewController::ClaimCoinsBtn() {
    SoundManager::PlayButtonSound();
    ClaimCoins();
}

void IngameViewController::ClaimCoins() {
    constexpr float DELAY = 0.3f;
    // RemoveCollectedCoins leaves 0 behind, so a claim by button followed by Leave pays only once.
    if (gameController->CollectedCoins() == 0) return;
    claimCoinsBtn->SetActive(false);
    // Must come before RemoveCollectedCoins, which sets to 0 the amount that is read here.
    rewardCoinManager->RewardTotalCoins(gameController->CollectedCoins(), DELAY);
    rewardCoinManager->RemoveCollectedCoins(DELAY);
}

// Claims the coins before the player leaves, in case they forget to.
void IngameViewController::Leave(const std::string& p_scene) {
    ClaimCoins();
    LoadSceneAfterClick(p_scene);
}

// ---- Coins

void RewardCoinManager::RewardTotalCoins(int p_amount, float p_delay) {
    CoinManager& coins = *IngameManager::instance->coinManager;
    SoundManager::PlayOneSound("rewarded");
    // Reads the purse before the coins are added: with 100 coins and a reward of 20 the label runs
    // from 100 to 120. After AddCoins it would run from 120 to 140.
    Count(totalCoinsTxt, coins.Coins(), coins.Coins() + p_amount, p_delay);
    coins.AddCoins(p_amount);
    // Comes after AddCoins, so that the new sum is what gets saved.
    StoredSettings::SaveInBackground();
}

void RewardCoinManager::RewardCollectedCoins(int p_amount, float p_delay) {
    IngameManager& game = *IngameManager::instance;
    SoundManager::PlayOneSound("rewarded");
    Count(collectedCoinsTxt, game.CollectedCoins(), game.CollectedCoins() + p_amount, p_delay);
    game.AddCollectedCoins(p_amount);
}

void RewardCoinManager::RemoveCollectedCoins(float p_delay) {
    IngameManager& game = *IngameManager::instance;
    Count(collectedCoinsTxt, game.CollectedCoins(), 0, p_delay);
    game.SetCollectedCoins(0);
}

// Works in both directions, since the difference may be negative. The label is captured by value,
// because the routine outlives this call and the reference passed to it.
void RewardCoinManager::Count(const Ref<Label>& p_label, int p_from, int p_to, float p_delay) {
    constexpr float SECONDS = 0.5f;
    const auto show = [p_label, p_from, p_to](float p_part) {
        // From 100 to 120, a part of 0.33 gives 6.6, rounded to 7, and so shows 107. From 20 to 0,
        // a part of 0.5 shows 10.
        p_label->text = ToText(p_from + static_cast<int>(std::lround(static_cast<float>(p_to - p_from) * p_part)));
    };
    StartRoutine(Animate(SECONDS, LerpType::EaseOutQuad, show, p_delay));
}

}  // namespace game::arcade::spacehunter
