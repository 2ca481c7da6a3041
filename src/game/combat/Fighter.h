#pragma once

#include <algorithm>

#include "game/character/PlayerDataController.h"

namespace game {

enum class TEAM_TYPE { NONE, TEAM_A, TEAM_B };

// The state of a player in a battle, on foot or in a tank: health, team, score, and whether they are still in play. The owner of the battle judges
// hits, and calls OnDeath.
class Fighter {
public:
    virtual ~Fighter() = default;

    float maxHealth = 100, currentHealth = 0;
    float criticalHealthRatio = 0.3f;
    bool isInvincible = false;
    bool isDead = false, isDisabled = false;
    bool isGameOver = false;  // set `deathDelay` seconds after the death
    float deathDelay = 0.5f;
    float timeOfDeath = 0;  // in seconds of play; 0 while alive
    int finalPlace = 0;     // in a free for all; 0 until they are out, and for the winner
    TEAM_TYPE playerTeam = TEAM_TYPE::NONE, opposingTeam = TEAM_TYPE::NONE;
    int currentScore = 0, currentDeathCount = 0, currentKillCount = 0;  // never below 0

    virtual PlayerDataController& player() = 0;
    const Shared<UserData>& user() { return player().userData; }

    float getRatio() const { return currentHealth / maxHealth; }
    bool isCritical() const { return getRatio() <= criticalHealthRatio; }

    virtual void Reset();  // back in play with full health and a score of 0
    void EnableControl() { SetControl(true); }
    void DisableControl() { SetControl(false); }
    virtual void OnDeath() = 0;  // called once for each death

    virtual void SetTeam(TEAM_TYPE p_team);  // also shows the team's color on the ground
    void SetHealth(float p_amount, bool p_updateDisplay);
    void IncreaseHealth(float p_amount, bool p_updateDisplay);
    void DecreaseHealth(float p_amount, bool p_updateDisplay);

    void IncreaseScore(int p_amount) { ChangeScore(p_amount); }
    void DecreaseScore(int p_amount) { ChangeScore(-p_amount); }
    void IncreaseKill(int p_amount) { Change(currentKillCount, p_amount); }
    void DecreaseKill(int p_amount) { Change(currentKillCount, -p_amount); }
    void IncreaseDeath(int p_amount) { Change(currentDeathCount, p_amount); }
    void DecreaseDeath(int p_amount) { Change(currentDeathCount, -p_amount); }

    static void PlayHealthSound(const PlayerDataController& p_player, bool p_isGain);

protected:
    virtual void SetControl(bool p_isAllowed) = 0;
    virtual void ChangeScore(int p_amount) { Change(currentScore, p_amount); }
    void SetHealthUI();  // shows the health bar above a remote player's head for a moment

private:
    static void Change(int& p_count, int p_amount) { p_count = std::max(0, p_count + p_amount); }
};

}  // namespace game
