#pragma once

#include <string>
#include <vector>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game::arcade::spacehunter {

enum class EnvironmentType { FOREST, HILL, CITY };
enum class EnemyType { CRAPPY, TINEE, SHOTARA, CARGO, BLACK_WING, DOUBLE_DUO, BIG_RED, SPEEDY, TANKER, ORGE, POINTY, KARAS };

// ---- Ships

// The properties of a ship at one of its levels.
struct LevelData {
    EXPOSE(LevelData, void, level, health, damage, flyingSpeed, turningSpeed, shootingSpeed, bulletSpeed, costUpgrade)
public:
    int level = 1;
    int health = 10, damage = 1;
    int flyingSpeed = 100, turningSpeed = 30;  // tenths of a unit per second; tenths of the way to a new heading per second
    int shootingSpeed = 100;                   // see SecondsBetweenShots
    int bulletSpeed = 50;                      // units a second
    int costUpgrade = 100;                     // coins to reach this level; the cost of the first level is the price of the ship
};

// The levels of a ship, such as "Characters_Data/Robin": one row for each level, from 1 on.
class CharacterLevelData : public Asset {
    EXPOSE(CharacterLevelData, Asset, listLevelData)
public:
    std::vector<LevelData> listLevelData;

    const LevelData* Find(int p_level) const;
};

// ---- Enemies

struct EnemyLevelDataObject {
    EXPOSE(EnemyLevelDataObject, void, level, health, damage, flyingSpeed, turningSpeed, shootingSpeed, bulletSpeed, shootingPoint)
public:
    int level = 1;
    int health = 10, damage = 1;
    float flyingSpeed = 10, turningSpeed = 0.2f;  // units per second; the part of the way to a new heading that is covered in a second
    int shootingSpeed = 100;                      // see SecondsBetweenShots
    int bulletSpeed = 50;                         // units a second
    int shootingPoint = 1;                        // the number of guns
};

// The levels of an enemy type, such as "Enemies_Data/TINEE".
class EnemyLevelData : public Asset {
    EXPOSE(EnemyLevelData, Asset, listEnemyLevelData)
public:
    std::vector<EnemyLevelDataObject> listEnemyLevelData;

    const EnemyLevelDataObject& Find(int p_level) const;  // the last level if the given one does not exist
};

constexpr float SecondsBetweenShots(int p_shootingSpeed) { return 50.f / static_cast<float>(p_shootingSpeed > 0 ? p_shootingSpeed : 1); }

// ---- Waves

struct EnemyConfig {
    EXPOSE(EnemyConfig, void, enemyType, enemyLevel, number)
public:
    EnemyType enemyType = EnemyType::CRAPPY;
    int enemyLevel = 1;
    int number = 1;  // how many such enemies there are
};

struct LevelConfig {
    EXPOSE(LevelConfig, void, minLevel, maxLevel, minCoinNumber, maxCoinNumber, healingAmount, heartFrequency, magnetFrequency,
           multipleBulletsFrequency, maxActiveEnemy, listEnemyConfig)
public:
    int minLevel = 0, maxLevel = 10;            // the waves to which this applies; maxLevel is exclusive
    int minCoinNumber = 3, maxCoinNumber = 10;  // the coins that an enemy drops; maxCoinNumber is exclusive
    int healingAmount = 50;                     // the health that a heart restores
    float heartFrequency = 0.1f, magnetFrequency = 0.1f, multipleBulletsFrequency = 0.1f;  // the probability that an enemy drops one
    int maxActiveEnemy = 3;                                                                // how many enemies can be there at once
    std::vector<EnemyConfig> listEnemyConfig;
};

// An enemy that will be spawned.
struct EnemyParameterData {
    EnemyType enemyType = EnemyType::CRAPPY;
    int enemyLevel = 1;
    int coinNumber = 0;
    float magnetFrequency = 0, heartFrequency = 0, multipleBulletsFrequency = 0;
};

// The first entry that covers the wave. If there is none, the last one is used, so that a run never stops. The list must not be empty.
const LevelConfig& FindConfig(const std::vector<LevelConfig>& p_configs, int p_wave);
std::vector<EnemyParameterData> BuildWave(const LevelConfig& p_config);

}  // namespace game::arcade::spacehunter
