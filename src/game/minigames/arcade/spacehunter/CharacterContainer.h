#pragma once

#include <vector>

#include "game/minigames/arcade/common/ScoreManager.h"
#include "game/minigames/arcade/spacehunter/SpaceHunterData.h"

namespace game::arcade::spacehunter {

// A ship that the player can choose. Its name also identifies its statistics, and the stored setting that is 1 once it has been bought.
class CharacterInforController : public Component {
    EXPOSE(CharacterInforController, Component, characterName)
public:
    std::string characterName;

    int CurrentLevel() const { return level().Get(); }
    bool IsUnlocked() const { return owned().Get() == 1; }
    const LevelData& GetCurrentData() const;
    const LevelData& GetMaxData() const;
    bool IsMaxLevel() const { return CurrentLevel() == GetMaxData().level; }
    int GetCostUpgrade() const;  // 0 at the highest level

    void FreeUnlock() const { owned().Set(1); }
    bool Unlock(CoinManager& p_coins) const;   // returns false, and takes nothing, if there are not enough coins
    bool Upgrade(CoinManager& p_coins) const;  // returns false likewise, and also at the highest level

private:
    StoredNumber owned() const { return {.key = characterName, .most = 1}; }
    StoredNumber level() const { return {.key = "VOSTRIK_CHARACTER_LEVEL_" + characterName, .byDefault = 1, .most = GetMaxData().level}; }
    const CharacterLevelData& table() const;
    bool Pay(CoinManager& p_coins, int p_price, const StoredNumber& p_setting, int p_value) const;

    mutable Shared<CharacterLevelData> characterLevelData;
};

// All ships, of which the first one is free, and the choice among them.
class CharacterContainer : public Component {
    EXPOSE(CharacterContainer, Component, characterControls)
public:
    std::vector<Ref<CharacterInforController>> characterControls;  // templates

    int SelectedCharacterIndex() const;
    void SetSelectedCharacterIndex(int p_index) const;
    CharacterInforController& Selected() const { return *characterControls.at(static_cast<std::size_t>(SelectedCharacterIndex())); }

    void OnCreate() override { characterControls.front()->FreeUnlock(); }
};

}  // namespace game::arcade::spacehunter
