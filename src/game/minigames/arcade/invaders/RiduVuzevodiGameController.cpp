/*
 * Leads the invaders game from the title into a round, and on to its completion. Starting and
 * replaying both go through GameReadyToStart, which shows the play panel and so leads to ShowOnly,
 * where the play logic is switched on.
 */
#include "game/minigames/arcade/invaders/RiduVuzevodiGameController.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/character/input/InputController.h"

namespace game::arcade::invaders {

REGISTER(RiduVuzevodiGameHandler)
REGISTER(RiduVuzevodiGameViewControl)
REGISTER(RiduVuzevodiGameController)

void RiduVuzevodiGameSoundConfig::PlayOnce(const char* p_id) {
    if (!Audio::IsPlaying(p_id)) Audio::Play(p_id);
}

void RiduVuzevodiGameViewControl::ShowOnly(const Ref<SceneObject>& p_panel) {
    Parent::ShowOnly(p_panel);
    GameStartLogicObj->SetActive(p_panel == startPanel);
    GamePlayLogicObj->SetActive(p_panel == playPanel);
}

void RiduVuzevodiGameController::ScreenReady() {
    Parent::ScreenReady();
    InputController::instance->SetAllowInput(true);
    Audio::PlayMusic(RiduVuzevodiGameSoundConfig::MUSIC);
}

void RiduVuzevodiGameController::GameReadyToStart() {
    Parent::GameReadyToStart();
    viewControl->ShowPlayPanel();
    Audio::StopMusic();  // so that the beat of the march can be heard
}

void RiduVuzevodiGameController::KillEnemy() {
    constexpr int ALL = 10;
    // The comparison is exact, so kills after the tenth do not complete the game again.
    if (++enemyCounter == ALL) CompleteGame();
}

void RiduVuzevodiGameController::CompleteGame() {
    gatewayHandler->SendGameComplete();
    viewControl->ShowCompletePanel();
}

}  // namespace game::arcade::invaders
