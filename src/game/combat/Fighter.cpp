#include "game/combat/Fighter.h"

#include "engine/audio/Audio.h"
#include "game/character/CharacterUIShooterHandler.h"

namespace game {

void Fighter::Reset() {
    currentScore = currentDeathCount = currentKillCount = 0;
    timeOfDeath = 0;
    isDead = isGameOver = false;
    currentHealth = maxHealth;
}

void Fighter::SetTeam(TEAM_TYPE p_team) {
    playerTeam = p_team;
    opposingTeam = p_team == TEAM_TYPE::TEAM_A ? TEAM_TYPE::TEAM_B : TEAM_TYPE::TEAM_A;
    const auto display = player().uiHandler.As<CharacterUIShooterHandler>();
    if (!display) return;
    display->SetShadow(p_team == TEAM_TYPE::TEAM_A);
    display->ShowShadow(true);
}

void Fighter::SetHealth(float p_amount, bool p_updateDisplay) {
    currentHealth = std::clamp(p_amount, 0.f, maxHealth);
    if (p_updateDisplay) SetHealthUI(false);
}

void Fighter::IncreaseHealth(float p_amount, bool p_updateDisplay) {
    PlayHealthSound(player().isMe(), true);
    SetHealth(currentHealth + p_amount, p_updateDisplay);
}

void Fighter::DecreaseHealth(float p_amount, bool p_updateDisplay) {
    if (isInvincible) return;
    PlayHealthSound(player().isMe(), false);
    SetHealth(currentHealth - p_amount, false);
    if (p_updateDisplay) SetHealthUI(true);
}

void Fighter::SetHealthUI(bool p_isHit) {
    const Ref<CharacterUIHandler> display = player().uiHandler;
    if (player().isMe() || !display) return;
    display->SetHealth(100 * currentHealth / maxHealth);
    if (const auto shooterDisplay = display.As<CharacterUIShooterHandler>(); shooterDisplay && p_isHit) shooterDisplay->SetHit(true);
}

void Fighter::PlayHealthSound(bool p_isMe, bool p_isGain) {
    if (!p_isGain) Audio::Play(p_isMe ? "laserui_playerhealthbar_losehealth" : "laserui_enemyhealthbar_losehealth");
    else if (!p_isMe) Audio::Play("laserui_enemyhealthbar_gainhealth");
}

}  // namespace game
