#pragma once

#include "engine/ui/Controls.h"
#include "engine/ui/Scrolling.h"
#include "game/minigames/arcade/spacehunter/CharacterContainer.h"
#include "game/minigames/arcade/spacehunter/screens/ViewManager.h"

namespace game::arcade::spacehunter {

// One of a ship's statistics: a bar and a number, which move to their values.
class StatisticItem : public Component {
    EXPOSE(StatisticItem, Component, valueTxt, valueSlider)
public:
    Ref<Label> valueTxt;
    Ref<Sprite> valueSlider;

    void Show(int p_value, int p_most);

private:
    float shown = 0;
    Routine running;
};

// A ship in the row of the showroom.
class CharacterItemController : public Component {
    EXPOSE(CharacterItemController, Component, borderImg, lock, model)
public:
    Ref<Sprite> borderImg;
    Ref<SceneObject> lock, model;  // "model" is the parent of the ship's model

    void OnSetup(const CharacterInforController& p_ship) const;
    void ShowState(bool p_isSelected, bool p_isLocked) const;
};

// On the scroll view of the ships, which snaps to the nearest one: plays the sound when it has arrived.
class ScrollviewSnap : public Component {
    EXPOSE(ScrollviewSnap, Component, snapTime)
public:
    float snapTime = 0.3f;  // seconds

    void OnCreate() override;
};

// The showroom, in which the player looks at ships, buys, upgrades and chooses them.
class CharacterViewController : public ViewManager {
    EXPOSE(CharacterViewController, ViewManager, showcase, characterContainer, coinManager, characterItems, statistics, characterNameTxt,
           characterLevelTxt, totalCoinsTxt, unlockPriceTxt, upgradePriceTxt, maxText, unlockBtn, selectBtn, upgradeBtn, OnSelectedCharacter,
           UnlockBtn, UpgradeBtn, SelectBtn, BackBtn)
public:
    Ref<Showcase> showcase;
    Ref<CharacterContainer> characterContainer;
    Ref<CoinManager> coinManager;
    std::vector<Ref<CharacterItemController>> characterItems;  // in the order of the ships
    std::vector<Ref<StatisticItem>> statistics;                // damage, health, flying, turning, shooting and bullet speed
    Ref<Label> characterNameTxt, characterLevelTxt, totalCoinsTxt, unlockPriceTxt, upgradePriceTxt;
    Ref<SceneObject> maxText;  // shown at the highest level
    Ref<Button> unlockBtn, selectBtn, upgradeBtn;

    void OnSelectedCharacter(int p_index);
    void UnlockBtn();
    void UpgradeBtn();
    void SelectBtn();
    void BackBtn() { LoadSceneAfterClick("Home"); }

    void OnStart() override;

private:
    CharacterInforController& currentCharacterControl() const {
        return *characterContainer->characterControls.at(static_cast<std::size_t>(currentIndex));
    }
    void SetCurrentSelectedCharacter(int p_index);
    void UpdateCharacterInfor();

    int currentIndex = 0;
};

}  // namespace game::arcade::spacehunter
