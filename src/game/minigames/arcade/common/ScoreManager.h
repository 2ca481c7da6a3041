#pragma once

#include "engine/object/Component.h"
#include "game/minigames/arcade/common/StoredNumber.h"

namespace game::arcade {

// The score of a round, and the best one so far.
class ScoreManager : public Component {
    EXPOSE(ScoreManager, Component, key)
public:
    Signal<int> ScoreUpdated, HighscoreUpdated;

    std::string key;  // of the stored best score

    int Score() const { return score; }
    int HighScore() const { return best().Get(); }
    bool HasNewHighScore() const { return isBest; }

    void Reset();  // for a new round
    void AddScore(int p_points);
    bool UpdateHighScore(int p_score);  // whether it is a new best one

private:
    StoredNumber best() const { return {.key = key}; }

    int score = 0;
    bool isBest = false;
};

// A purse of the game's own coins, which have nothing to do with the player's.
class CoinManager : public Component {
    EXPOSE(CoinManager, Component, key, initialCoins)
public:
    Signal<int> CoinsUpdated;

    std::string key;
    int initialCoins = 0;  // as long as nothing is stored

    int Coins() const { return purse().Get(); }
    void AddCoins(int p_coins);
    bool Spend(int p_price);  // false, and nothing is taken, when there are not enough

private:
    StoredNumber purse() const { return {.key = key, .byDefault = initialCoins}; }
};

}  // namespace game::arcade
