/*
 * Keeps the round's score in memory, and the best score and the coins in stored numbers. Changes
 * go out as signals.
 */
#include "game/minigames/arcade/common/ScoreManager.h"

#include "engine/object/Register.h"

namespace game::arcade {

REGISTER(ScoreManager)
REGISTER(CoinManager)

void ScoreManager::Reset() {
    score = 0;
    isBest = false;
    ScoreUpdated(score);
}

void ScoreManager::AddPoints(int p_points) {
    score += p_points;
    ScoreUpdated(score);
}

void ScoreManager::AddScore(int p_points) {
    // The coming total is compared first, so HighscoreUpdated goes out while Score() still returns
    // the old one. With score 90, best 95 and 10 points, 100 is stored.
    isBest = UpdateHighScore(score + p_points);
    AddPoints(p_points);
}

bool ScoreManager::UpdateHighScore(int p_score) {
    if (!best().Raise(p_score)) return false;
    HighscoreUpdated(p_score);
    return true;
}

void CoinManager::AddCoins(int p_coins) {
    purse().Set(Coins() + p_coins);
    CoinsUpdated(Coins());
}

bool CoinManager::Spend(int p_price) {
    if (p_price > Coins()) return false;
    AddCoins(-p_price);
    return true;
}

}  // namespace game::arcade
