#pragma once

#include "engine/object/Component.h"
#include "game/minigames/arcade/common/StoredNumber.h"

namespace game::arcade {

// The score of a round, and the best one so far.
class ScoreManager : public Component {
    EXPOSE(ScoreManager, Component, key)
public:
    Signal<int> ScoreUpdated, HighscoreUpdated;

    std::string key;  // the setting that stores the best score

    int Score() const { return score; }
    int HighScore() const { return best().Get(); }
    bool HasNewHighScore() const { return isBest; }

    void Reset();                       // called for a new round
    void AddPoints(int p_points);       // leaves the best score to a later UpdateHighScore
    void AddScore(int p_points);        // also stores a new best score
    bool UpdateHighScore(int p_score);  // returns whether this is a new best score

private:
    StoredNumber best() const { return {.key = key}; }

    int score = 0;
    bool isBest = false;
};

// A purse for the game's own coins, which are not those of the player's account.
class CoinManager : public Component {
    EXPOSE(CoinManager, Component, key, initialCoins)
public:
    Signal<int> CoinsUpdated;

    std::string key;
    int initialCoins = 0;  // the coins of a new player

    int Coins() const { return purse().Get(); }
    void AddCoins(int p_coins);
    bool Spend(int p_price);  // returns false, and takes nothing, if there are not enough coins

private:
    StoredNumber purse() const { return {.key = key, .byDefault = initialCoins}; }
};

}  // namespace game::arcade
