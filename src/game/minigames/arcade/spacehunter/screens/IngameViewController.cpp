#include "game/minigames/arcade/spacehunter/screens/IngameViewController.h"

#include <cmath>

#include "engine/data/StoredSettings.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"
#include "game/minigames/arcade/spacehunter/Easing.h"
#include "game/minigames/arcade/spacehunter/SoundManager.h"
#include "game/ui/BackKey.h"

namespace game::arcade::spacehunter {

REGISTER(IngameViewController)

void IngameViewController::OnStart() {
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
    countDown.Stop();
    for (const Ref<SceneObject>& view : {playingView, reviveView, endGameView}) view->SetActive(view == p_view);
}

// ---- Pauses

// It goes on only after a countdown, so that nobody is taken by surprise.
void IngameViewController::OnPause(bool p_isPaused) {
    constexpr float SECONDS = 3;
    if (!isOn() || gameController->state() == IngameState::Ingame_GameOver) return;  // the pause has been cut short
    countDown.Stop();
    unPauseCountDownTxt->object().SetActive(!p_isPaused);
    if (p_isPaused) return gameController->PauseGame();
    countDown = StartRoutine(Animate(SECONDS, LerpType::Liner, [this](float p_part) {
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
    if (gameController->IsRevived()) return ShowEndGame();
    ShowOnly(reviveView);
    countDown = StartRoutine(Animate(reviveWaitTime, LerpType::Liner, [this](float p_part) {
        filterImg->fill = 1 - p_part;
        reviveCountDownTxt->text = ToText(Truncate(reviveWaitTime * (1 - p_part)));
        if (p_part == 1) ShowEndGame();
    }));
}

void IngameViewController::ReviveBtn() {
    SoundManager::PlayButtonSound();
    ShowOnly(playingView);
    gameController->SetContinueGame();
}

void IngameViewController::ShowEndGame() {
    ShowOnly(endGameView);
    levelResultTxt->text = Text("You reached wave ", IngameManager::savedLevel().Get());
    collectedCoinsTxt->text = ToText(gameController->CollectedCoins());
    totalCoinsTxt->text = ToText(gameController->coinManager->Coins());
    claimCoinsBtn->SetActive(gameController->CollectedCoins() > 0);
}

// The purse has them at once; only the numbers take their time.
void IngameViewController::ClaimCoinsBtn() {
    constexpr float SECONDS = 0.5f, DELAY = 0.3f;
    const int before = gameController->coinManager->Coins(), collected = gameController->TakeCollectedCoins();
    if (collected == 0) return;
    gameController->coinManager->AddCoins(collected);
    StoredSettings::Save();
    SoundManager::PlayOneSound("rewarded");
    claimCoinsBtn->SetActive(false);
    countDown = StartRoutine(Animate(
        SECONDS, LerpType::EaseOutQuad,
        [this, before, collected](float p_part) {
            const int moved = static_cast<int>(std::lround(static_cast<float>(collected) * p_part));
            collectedCoinsTxt->text = ToText(collected - moved);
            totalCoinsTxt->text = ToText(before + moved);
        },
        DELAY));
}

// Nobody forgets their coins.
void IngameViewController::Leave(const std::string& p_scene) {
    ClaimCoinsBtn();
    LoadScene(p_scene);
}

}  // namespace game::arcade::spacehunter
