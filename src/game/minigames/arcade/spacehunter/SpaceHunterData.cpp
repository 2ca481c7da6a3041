/*
 * Looks up rows in the tables of ships, enemies and waves, and turns the configuration of a wave
 * into the list of enemies to spawn. The lookups return pointers or references into the lists, so
 * a list must outlive the result and stay unchanged while it is in use.
 */
#include "game/minigames/arcade/spacehunter/SpaceHunterData.h"

#include <algorithm>

#include "engine/maths/Random.h"
#include "engine/object/Register.h"

namespace game::arcade::spacehunter {

REGISTER(LevelData)
REGISTER(CharacterLevelData)
REGISTER(EnemyLevelDataObject)
REGISTER(EnemyLevelData)
REGISTER(EnemyConfig)
REGISTER(LevelConfig)

const LevelData* CharacterLevelData::Find(int p_level) const {
    const auto found = std::ranges::find(listLevelData, p_level, &LevelData::level);
    // Null means that the ship has no such level, so callers have to check the result.
    return found == listLevelData.end() ? nullptr : &*found;
}

const EnemyLevelDataObject& EnemyLevelData::Find(int p_level) const {
    const auto found = std::ranges::find(listEnemyLevelData, p_level, &EnemyLevelDataObject::level);
    // The list must not be empty, since back() needs an element. With rows for levels 1 to 3,
    // level 7 gets the row of level 3.
    return found == listEnemyLevelData.end() ? listEnemyLevelData.back() : *found;
}

// With minLevel 0 and maxLevel 10, wave 9 matches, but wave 10 goes on to the next entry.
const LevelConfig& FindConfig(const std::vector<LevelConfig>& p_configs, int p_wave) {
    const auto found =
        std::ranges::find_if(p_configs, [=](const LevelConfig& p_each) { return p_each.minLevel <= p_wave && p_wave < p_each.maxLevel; });
    return found == p_configs.end() ? p_configs.back() : *found;
}

// Adds one entry per enemy in the order of the configuration; a number of 0 or less adds none. The
// coins are drawn separately for each enemy: limits of 3 and 10 give 3 to 9. The upper limit is
// raised to at least one above the lower, so that 5 and 5 give 5 and not an empty range.
std::vector<EnemyParameterData> BuildWave(const LevelConfig& p_config) {
    std::vector<EnemyParameterData> wave;
    for (const EnemyConfig& enemy : p_config.listEnemyConfig)
        for (int i = 0; i < enemy.number; ++i)
            wave.push_back({
                .enemyType = enemy.enemyType,
                .enemyLevel = enemy.enemyLevel,
                .coinNumber = Random::Int(p_config.minCoinNumber, std::max(p_config.minCoinNumber + 1, p_config.maxCoinNumber)),
                .magnetFrequency = p_config.magnetFrequency,
                .heartFrequency = p_config.heartFrequency,
                .multipleBulletsFrequency = p_config.multipleBulletsFrequency,
            });
    return wave;
}

}  // namespace game::arcade::spacehunter
