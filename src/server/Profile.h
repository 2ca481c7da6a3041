#pragma once

#include <string>
#include <vector>

#include "engine/data/Table.h"
#include "server/Player.h"
#include "server/Storage.h"

namespace server {

// What a player has: his display name "name", and what he owns and has reached, "gameData", as the game reads it.
class Profile {
public:
    Profile(Storage& p_storage, const std::string& p_player);
    void Write();
    void Equip();  // with what everybody begins; only the first time

    int coins() const { return gameData.Get<int>("cn"); }
    void AddCoins(int p_coins);  // refuses to spend more than there is

    // ---- Items. Changes return how many he has then; what is unlimited never gets more, nor less by using it.
    int CountItem(const std::string& p_item) const;
    int AddItem(const std::string& p_item, int p_amount);
    int TakeItem(const std::string& p_item);  // one of them; refuses when there is none

    // ---- Experience, and the level that comes of it. Both return what the player is told: his level only when it has changed.
    static const std::vector<double>& LevelEnds();  // the experience at which each level ends, from level 0 on
    Table AddExp(double p_exp);
    Table SetLevel(int p_level);

    std::string displayName;
    Table gameData;

private:
    Storage& storage;
    const std::string player;
};

}  // namespace server
