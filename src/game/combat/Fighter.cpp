/*
 * Keeps the health, team and counters of a fighter and passes changes on to the display above the
 * player. Health changes go through SetHealth, which limits them. Reaching zero does not call
 * OnDeath here.
 */
#include "game/combat/Fighter.h"

#include "engine/audio/Audio.h"
#include "game/character/CharacterUIShooterHandler.h"

namespace game {

// Team, invincibility and isDisabled survive a reset, and the health bar is not refreshed.
void Fighter::Reset() {
    currentScore = currentDeathCount = currentKillCount = 0;
    timeOfDeath = 0;
    finalPlace = 0;
    isDead = isGameOver = false;
    currentHealth = maxHealth;
}

void Fighter::SetTeam(TEAM_TYPE p_team) {
    playerTeam = p_team;
    // Any team other than TEAM_A, even NONE, gets TEAM_A as its opponent.
    opposingTeam = p_team == TEAM_TYPE::TEAM_A ? TEAM_TYPE::TEAM_B : TEAM_TYPE::TEAM_A;
    const auto display = player().uiHandler.As<CharacterUIShooterHandler>();
    if (!display) return;
    display->SetShadow(p_team == TEAM_TYPE::TEAM_A);
    display->ShowShadow(true);
}

void Fighter::SetHealth(float p_amount, bool p_updateDisplay) {
    currentHealth = std::clamp(p_amount, 0.f, maxHealth);
    if (p_updateDisplay) SetHealthUI();
}

// The sound plays even if health is already full.
void Fighter::IncreaseHealth(float p_amount, bool p_updateDisplay) {
    PlayHealthSound(player(), true);
    SetHealth(currentHealth + p_amount, p_updateDisplay);
}

// Only this path respects invincibility; SetHealth can still lower the value.
void Fighter::DecreaseHealth(float p_amount, bool p_updateDisplay) {
    if (!isInvincible) SetHealth(currentHealth - p_amount, p_updateDisplay);
}

void Fighter::SetHealthUI() {
    const Ref<CharacterUIHandler> display = player().uiHandler;
    if (player().isMe() || !display) return;
    // The bar takes a percentage: 45 of 150 shows as 30.
    display->SetHealth(100 * currentHealth / maxHealth);
    if (const auto shooterDisplay = display.As<CharacterUIShooterHandler>(); shooterDisplay) shooterDisplay->SetHit(true);
}

void Fighter::PlayHealthSound(const PlayerDataController& p_player, bool p_isGain) {
    if (!p_player.isMe())
        Audio::Play(p_isGain ? "laserui_enemyhealthbar_gainhealth" : "laserui_enemyhealthbar_losehealth", {.position = p_player.object().position()});
    else if (!p_isGain) Audio::Play("laserui_playerhealthbar_losehealth");
}

}  // namespace game
