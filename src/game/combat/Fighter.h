#pragma once

#include <algorithm>

#include "game/character/PlayerDataController.h"

namespace game {

enum class TEAM_TYPE { NONE, TEAM_A, TEAM_B };

// What a battle keeps of each player, on foot or in a tank: health, team, score, and whether they are still in. It judges nothing: the owner of
// the battle does, and calls OnDeath.
class Fighter {
public:
    virtual ~Fighter() = default;

    float maxHealth = 100, currentHealth = 0;
    float criticalHealthRatio = 0.3f;
    bool isInvincible = false;
    bool isDead = false, isDisabled = false;
    bool isGameOver = false;  // `deathDelay` seconds after the death
    float deathDelay = 0.5f;
    float timeOfDeath = 0;  // in seconds of play; 0 for a survivor
    TEAM_TYPE playerTeam = TEAM_TYPE::NONE, opposingTeam = TEAM_TYPE::NONE;
    int currentScore = 0, currentDeathCount = 0, currentKillCount = 0;  // never below 0

    virtual PlayerDataController& player() = 0;
    const Shared<UserData>& user() { return player().userData; }

    float getRatio() const { return currentHealth / maxHealth; }
    bool isCritical() const { return getRatio() <= criticalHealthRatio; }

    virtual void Reset();  // back in play with full health, and nothing scored
    void EnableControl() { SetControl(true); }
    void DisableControl() { SetControl(false); }
    virtual void OnDeath() = 0;  // once

    virtual void SetTeam(TEAM_TYPE p_team);  // and shows its color on the ground
    void SetHealth(float p_amount, bool p_updateDisplay);
    void IncreaseHealth(float p_amount, bool p_updateDisplay);
    void DecreaseHealth(float p_amount, bool p_updateDisplay);

    void IncreaseScore(int p_amount) { ChangeScore(p_amount); }
    void DecreaseScore(int p_amount) { ChangeScore(-p_amount); }
    void IncreaseKill(int p_amount) { Change(currentKillCount, p_amount); }
    void DecreaseKill(int p_amount) { Change(currentKillCount, -p_amount); }
    void IncreaseDeath(int p_amount) { Change(currentDeathCount, p_amount); }
    void DecreaseDeath(int p_amount) { Change(currentDeathCount, -p_amount); }

    static void PlayHealthSound(bool p_isMe, bool p_isGain);

protected:
    virtual void SetControl(bool p_isAllowed) = 0;
    virtual void ChangeScore(int p_amount) { Change(currentScore, p_amount); }
    void SetHealthUI(bool p_isHit);  // over the heads of the others; after a hit it closes again by itself

private:
    static void Change(int& p_count, int p_amount) { p_count = std::max(0, p_count + p_amount); }
};

}  // namespace game
