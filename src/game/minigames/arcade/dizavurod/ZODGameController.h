#pragma once

#include <string>
#include <vector>

#include "engine/ui/Controls.h"
#include "game/minigames/arcade/dizavurod/GameViewControl.h"
#include "game/minigames/arcade/dizavurod/ZODEnemy.h"
#include "game/minigames/arcade/dizavurod/ZODSceneScripts.h"
#include "game/minigames/arcade/dizavurod/ZODShop.h"

namespace game::arcade::dizavurod {

struct Round {
    EXPOSE(Round, void, roundName, enemyCount, enemySpeed, spawnDelay, enemyBoss, bossDelay)
public:
    std::string roundName = "ROUND 1";
    int enemyCount = 10;      // how many enemies come; all must be destroyed before the next round
    float enemySpeed = 1;     // units per second
    float spawnDelay = 1;     // seconds between two enemies
    Ref<ZODEnemy> enemyBoss;  // optional: comes after the enemies, and must also be destroyed
    float bossDelay = 2;      // seconds until the boss appears

    int killsToClear() const { return enemyCount + (enemyBoss ? 1 : 0); }
};

// An effect that lasts for a while. It begins and ends with a call to a function of the game controller.
struct Powerup {
    EXPOSE(Powerup, void, startFunction, startParamater, duration, endFunction, endParamater, icon)
public:
    std::string startFunction = "SetScoreMultiplier";
    Value startParamater = 2;
    float duration = 10;  // seconds
    std::string endFunction = "SetScoreMultiplier";
    Value endParamater = 1;
    Ref<ProgressBar> icon;  // optional: shown while it lasts

    float left = 0;  // seconds; 0 while it is off
};

// The rules of robot rush: enemies and items appear around the robot, round after round, until the robot is destroyed or the last round is won. The
// game begins as soon as this is active. Items and power-ups call its functions by name.
class ZODGameController : public Component {
    EXPOSE(ZODGameController, Component, viewControl, scores, shop, enemies, spawnDistance, items, itemDelay, powerups, rounds, bonusEffect,
           scoreText, readyGoEffect, startDelay, shootButton, rotateBeforeShooting, autoShoot, confirmButton, pauseButton, levelUpCanvas,
           healthCanvas, labelWave, sliderProgress, FireDelay, ChangeScore, ChangeKillCount, SetScoreMultiplier, SetSpeedMultiplier, ActivatePowerup,
           KillAll, LevelUp, GameOver, Victory, Pause, Unpause, Restart, MainMenu)
public:
    Signal<bool, int> EventGameOver;  // carries whether the game is won, and the score

    Ref<GameViewControl> viewControl;
    Ref<ScoreManager> scores;
    Ref<ZODShop> shop;  // the shop in which the robot has been chosen
    std::vector<Ref<ZODEnemy>> enemies;
    std::vector<Ref<ZODItem>> items;
    Vector2 spawnDistance{5, 10};  // the smallest and the largest distance from the robot
    float itemDelay = 1;           // seconds between two items
    std::vector<Powerup> powerups;
    std::vector<Round> rounds;
    Ref<SceneObject> bonusEffect;  // shows the points for a kill in its label "Text"
    float startDelay = 1;          // seconds until the first enemy
    float FireDelay = 0.25f;       // seconds between two shots while the button is held

    std::string shootButton = "Fire1", confirmButton = "Submit", pauseButton = "Cancel";
    bool rotateBeforeShooting = false;  // a shot waits until the robot has turned to its target
    bool autoShoot = false;             // fires while a finger or the button is held, and not once for each press

    Ref<Label> scoreText;  // its initial text is the pattern of the number
    Ref<Label> labelWave;
    Ref<ProgressBar> sliderProgress;  // the progress of the round
    Ref<IconRow> healthCanvas;
    Ref<SceneObject> levelUpCanvas;  // the banner for a new round, with a label "Label" and a clip "Show"
    Ref<SceneObject> readyGoEffect;

    int currentLevel = 0;  // the index of the round
    int enemyCount = 0;    // the enemies that are still to come in this round
    int killCount = 0;
    float scoreMultiplier = 1;  // the factor for points
    float speedMultiplier = 1;  // the factor for the speed of all enemies
    bool isGameOver = false;    // true as soon as the game is decided
    Ref<ZODPlayer> playerObject;
    Ref<ZODEnemy> currentBoss;

    void ChangeScore(int p_points);
    void ChangeKillCount(int p_kills);
    void SetScoreMultiplier(float p_factor) { scoreMultiplier = p_factor; }
    void SetSpeedMultiplier(float p_factor);
    void ActivatePowerup(int p_index);  // if it is already on, its time starts again
    void KillAll();
    void LevelUp();  // starts the next round, if there is one
    void HitBonus(const ZODEnemy& p_enemy);
    void GameOver(float p_delay) { Finish(false, p_delay); }
    void Victory(float p_delay) { Finish(true, p_delay); }
    void Pause(bool p_showMenu);
    void Unpause() { viewControl->pausePanel->HidePausePanel(); }
    void Restart() { viewControl->OnUIClickReplayGame(); }
    void MainMenu() { viewControl->OnUIClickCompleteGame(); }

    void OnStart() override;
    void OnFrame() override;

private:
    const Round& round() const { return rounds.at(static_cast<std::size_t>(currentLevel)); }
    bool isLastRound() const { return currentLevel + 1 >= std::ssize(rounds); }

    void UpdateLevel();
    void UpdateKillCount();
    bool isCleared() const;

    void ReadKeys();
    void Aim();
    Vector3 FindTarget(const Vector3& p_direction) const;
    void Fire();
    bool IsPointerFiring() const;

    void SpawnItems();
    void SpawnEnemies();
    Routine SpawnBoss();
    SceneObject& Spawn(const SceneObject& p_template);

    void CountPowerups();
    void EndPowerup(Powerup& p_powerup);
    void CountScoreUp();
    void Finish(bool p_isVictory, float p_delay);
    void End(bool p_isVictory);

    std::string scoreTextPadding;
    float score = 0;  // the displayed score, which runs towards the earned one, and counts at the end
    float spawnDelayCount = 0, itemDelayCount = 0, currFireTime = 0;
    bool isBossComing = false, bossSpawned = false;
    double restartTime = 0;  // the game time from which on a key starts the next round
};

}  // namespace game::arcade::dizavurod
