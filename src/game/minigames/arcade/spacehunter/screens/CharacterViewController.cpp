/*
 * Runs the showroom: it shows one ship at a time with its prices and statistics, and passes
 * purchases on to the ship and the coin manager. A tap in the row changes only currentIndex, which
 * is a preview; the choice is stored when SelectBtn is called. After a change of ship, an unlock
 * or an upgrade, UpdateCharacterInfor refreshes the whole screen from the ship's data, so the
 * buttons keep no state of their own.
 */
#include "game/minigames/arcade/spacehunter/screens/CharacterViewController.h"

#include "engine/object/Register.h"
#include "game/minigames/arcade/spacehunter/Easing.h"
#include "game/minigames/arcade/spacehunter/ModelIcon.h"
#include "game/minigames/arcade/spacehunter/SoundManager.h"

namespace game::arcade::spacehunter {

REGISTER(StatisticItem)
REGISTER(CharacterItemController)
REGISTER(ScrollviewSnap)
REGISTER(CharacterViewController)

void StatisticItem::Show(int p_value, int p_most) {
    constexpr float SECONDS = 0.3f;
    // An animation that is still running must stop first, or two routines would write to the same
    // label and bar.
    running.Stop();
    // The start values are captured once, so a new animation goes on from what is visible now.
    // From 10 to 20 of 40, the bar moves from 0.25 to 0.5. The maximum must not be 0, as it is a
    // divisor.
    running = StartRoutine(Animate(SECONDS, LerpType::EaseOutQuart, [this, from = shown, fill = valueSlider->fill, p_value, p_most](float p_part) {
        shown = Lerp(from, static_cast<float>(p_value), p_part);
        valueTxt->text = Text(Truncate(shown), "/", p_most);
        valueSlider->fill = Lerp(fill, static_cast<float>(p_value) / static_cast<float>(p_most), p_part);
    }));
}

void CharacterItemController::OnSetup(const CharacterInforController& p_ship) const {
    constexpr float SIZE = 100;
    ShowModelIcon(*model, p_ship.object(), SIZE);
}

// Called again at each refresh, unlike OnSetup, which places the model once.
void CharacterItemController::ShowState(bool p_isSelected, bool p_isLocked) const {
    constexpr Color GREEN = Color{0.12f, 0.62f, 0.38f}, WHITE;
    borderImg->color = p_isSelected ? GREEN : WHITE;
    lock->SetActive(p_isLocked);
}

void ScrollviewSnap::OnCreate() {
    const auto view = object().Get<ScrollView>();
    // A new drag cancels the sound that is still waiting, so quick swipes in a row give one tick
    // at the end.
    view->EventDragStart.Add(Call<&ScrollviewSnap::CancelCalls>(this));
    view->EventDragEnd.Add({this, [this] { CallLater(snapTime, {this, [] { SoundManager::PlayOneSound("tick"); }}); }});
}

void CharacterViewController::OnStart() {
    // There must not be more items than ships, since item i shows ship i.
    for (std::size_t i = 0; i < characterItems.size(); ++i) characterItems[i]->OnSetup(*characterContainer->characterControls.at(i));
    // This skips OnSelectedCharacter, so that opening the screen makes no tick.
    SetCurrentSelectedCharacter(characterContainer->SelectedCharacterIndex());
    SoundManager::PlayMusic();
}

void CharacterViewController::OnSelectedCharacter(int p_index) {
    SoundManager::PlayOneSound("tick");
    SetCurrentSelectedCharacter(p_index);
}

void CharacterViewController::SetCurrentSelectedCharacter(int p_index) {
    // The index is set first, because currentCharacterControl reads it in the next lines.
    currentIndex = p_index;
    showcase->Show(currentCharacterControl().object());
    UpdateCharacterInfor();
}

void CharacterViewController::UpdateCharacterInfor() {
    const CharacterInforController& ship = currentCharacterControl();
    const LevelData &now = ship.GetCurrentData(), &top = ship.GetMaxData();
    const bool isUnlocked = ship.IsUnlocked(), isMaxLevel = ship.IsMaxLevel();
    // A locked ship offers unlocking; an unlocked one offers selection, and also an upgrade until
    // it has reached its highest level.
    selectBtn->object().SetActive(isUnlocked);
    unlockBtn->object().SetActive(!isUnlocked);
    upgradeBtn->object().SetActive(isUnlocked && !isMaxLevel);
    maxText->SetActive(isMaxLevel);
    // Having exactly the price is enough: 100 coins enable a button that costs 100.
    unlockBtn->enabled = coinManager->Coins() >= now.costUpgrade;
    upgradeBtn->enabled = coinManager->Coins() >= ship.GetCostUpgrade();
    unlockPriceTxt->text = ToText(now.costUpgrade);
    upgradePriceTxt->text = ToText(ship.GetCostUpgrade());
    totalCoinsTxt->text = ToText(coinManager->Coins());
    characterNameTxt->text = ship.characterName;
    characterLevelTxt->text = Text("LEVEL ", now.level);
    // The order must match that of the statistics in the scene, and there must be no more than
    // these six, since the index is not checked.
    constexpr int LevelData::*FIELDS[] = {&LevelData::damage,       &LevelData::health,        &LevelData::flyingSpeed,
                                          &LevelData::turningSpeed, &LevelData::shootingSpeed, &LevelData::bulletSpeed};
    for (std::size_t i = 0; i < statistics.size(); ++i) statistics[i]->Show(now.*FIELDS[i], top.*FIELDS[i]);
    for (std::size_t i = 0; i < characterItems.size(); ++i)
        characterItems[i]->ShowState(static_cast<int>(i) == currentIndex, !characterContainer->characterControls[i]->IsUnlocked());
}

void CharacterViewController::UnlockBtn() {
    SoundManager::PlayButtonSound();
    // The extra sound depends on the result, but the screen is refreshed either way.
    if (currentCharacterControl().Unlock(*coinManager)) SoundManager::PlayOneSound("unlock");
    UpdateCharacterInfor();
}

void CharacterViewController::UpgradeBtn() {
    SoundManager::PlayButtonSound();
    currentCharacterControl().Upgrade(*coinManager);
    UpdateCharacterInfor();
}

void CharacterViewController::SelectBtn() {
    // The choice is stored before BackBtn leaves for the home scene.
    characterContainer->SetSelectedCharacterIndex(currentIndex);
    BackBtn();
}

}  // namespace game::arcade::spacehunter
