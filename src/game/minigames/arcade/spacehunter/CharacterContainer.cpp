/*
 * Sells ships and their levels for coins, and remembers the chosen ship. Ownership, level and
 * choice are read from stored settings each time, so the objects hold no copy that could become
 * outdated. Unlock and Upgrade both go through Pay, with prices from the table of the ship.
 */
#include "game/minigames/arcade/spacehunter/CharacterContainer.h"

#include <algorithm>

#include "engine/data/StoredSettings.h"
#include "engine/object/Register.h"
#include "engine/resources/Assets.h"

namespace game::arcade::spacehunter {

REGISTER(CharacterInforController)
REGISTER(CharacterContainer)

const CharacterLevelData& CharacterInforController::table() const {
    // Loaded on first use and then kept, since even reading the level needs the table for its
    // upper limit.
    if (!characterLevelData) characterLevelData = Assets::Find<CharacterLevelData>("Characters_Data/" + characterName);
    return *characterLevelData;
}

const LevelData& CharacterInforController::GetCurrentData() const {
    const LevelData* data = table().Find(CurrentLevel());
    // A level without a record falls back to the first record, so the table must not be empty.
    return data ? *data : table().listLevelData.front();
}

const LevelData& CharacterInforController::GetMaxData() const { return *std::ranges::max_element(table().listLevelData, {}, &LevelData::level); }

int CharacterInforController::GetCostUpgrade() const {
    // The price stands in the record of the level to be reached: going from 3 to 4 costs what
    // record 4 says.
    const LevelData* next = table().Find(CurrentLevel() + 1);
    return next ? next->costUpgrade : 0;
}

// Saves the coins together with the setting that they have paid for.
bool CharacterInforController::Pay(CoinManager& p_coins, int p_price, const StoredNumber& p_setting, int p_value) const {
    if (!p_coins.Spend(p_price)) return false;
    p_setting.Set(p_value);
    StoredSettings::SaveInBackground();
    return true;
}

bool CharacterInforController::Unlock(CoinManager& p_coins) const { return IsUnlocked() || Pay(p_coins, GetCurrentData().costUpgrade, owned(), 1); }

bool CharacterInforController::Upgrade(CoinManager& p_coins) const {
    // The conditions are checked before paying. At the highest level the cost is 0, so without the
    // check the payment would not stop it.
    return IsUnlocked() && !IsMaxLevel() && Pay(p_coins, GetCostUpgrade(), level(), CurrentLevel() + 1);
}

static StoredNumber choice() { return {.key = "VOSTRIK_CURRENT_CHARACTER"}; }

int CharacterContainer::SelectedCharacterIndex() const { return choice().GetIndex(characterControls.size()); }

void CharacterContainer::SetSelectedCharacterIndex(int p_index) const {
    choice().Set(p_index);
    StoredSettings::SaveInBackground();
}

}  // namespace game::arcade::spacehunter
