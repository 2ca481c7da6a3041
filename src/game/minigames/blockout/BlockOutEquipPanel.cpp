/*
 * Lets the player choose a power-up for each of two slots. The state is powerUpIndex, which holds
 * power-up IDs rather than positions in a list, and slotIndex, the slot being edited. Choosing a
 * slot or an item leads through SelectSkill, which writes the ID, shows the texts and the matching
 * tab, and refreshes the items and slots. Choices stay in memory until OnUIClickEquip stores them
 * and reports both.
 */
#include "game/minigames/blockout/BlockOutEquipPanel.h"

#include "engine/audio/Audio.h"
#include "engine/data/Find.h"
#include "engine/data/StoredSettings.h"
#include "engine/object/Register.h"
#include "game/core/StorageManager.h"
#include "game/minigames/blockout/BlockOutSoundConfig.h"

namespace game::blockout {

REGISTER(BlockOutEquipItem)
REGISTER(BlockOutEquipSlotUI)
REGISTER(BlockOutEquipPanel)

static constexpr const char* SLOT_SETTINGS[] = {"slot1", "slot2"};

// ---- A power-up

void BlockOutEquipItem::OnCreate() {
    if (!powerUpVO) return;
    icon->spriteName = powerUpVO->iconName;
    lblName->text = powerUpVO->displayName;
}

void BlockOutEquipItem::Highlight(bool p_isSelected) {
    constexpr float SELECTED_SCALE = 1.5f;
    iconBG->SetActive(p_isSelected);
    icon->object().SetLocalScale(Vector3::ONE * (p_isSelected ? SELECTED_SCALE : 1));
}

// ---- The panel

void BlockOutEquipPanel::SetPresetPowerUpEquip() {
    for (std::size_t slot = 0; slot < powerUpIndex.size(); ++slot) {
        const int ofProfile = StorageManager::GetInt(SLOT_SETTINGS[slot], powerUpIndex[slot]);  // earlier versions stored a choice per profile
        const int stored = StoredSettings::GetInt(SLOT_SETTINGS[slot], ofProfile);
        // An ID that no item has is dropped and the slot keeps its earlier value, since SetSlot
        // and Refresh use the result of FindItem without testing it.
        if (FindItem(stored)) powerUpIndex[slot] = stored;
    }
    SetSlot(0);
}

void BlockOutEquipPanel::Show() {
    BasePanel::Show();
    ShowTab(PowerUp_Type::BOOST);
}

Ref<BlockOutEquipItem> BlockOutEquipPanel::FindItem(int p_powerUp) const {
    return FindWhere(powerUpUIItems, [&](const auto& p_item) { return p_item->GetPowerUpID() == p_powerUp; });
}

void BlockOutEquipPanel::SetSlot(int p_slot) {
    // Has to come before SelectSkill, which writes into the slot that slotIndex names. Selecting
    // the slot's own power-up again leaves the choice as it is, but updates the texts, tab and
    // highlights.
    slotIndex = p_slot;
    SelectSkill(*FindItem(powerUpIndex.at(static_cast<std::size_t>(p_slot))));
}

void BlockOutEquipPanel::SelectSkill(BlockOutEquipItem& p_item) {
    powerUpIndex[static_cast<std::size_t>(slotIndex)] = p_item.GetPowerUpID();
    powerUpName->text = p_item.powerUpVO->displayName;
    powerUpDescription->text = p_item.powerUpVO->description;
    ShowTab(p_item.powerUpVO->type);
    Refresh();
}

void BlockOutEquipPanel::Refresh() {
    // 1 - slotIndex turns 0 into 1 and 1 into 0, so this works for exactly two slots.
    const int own = powerUpIndex[static_cast<std::size_t>(slotIndex)], other = powerUpIndex[static_cast<std::size_t>(1 - slotIndex)];
    for (const auto& item : powerUpUIItems) {
        if (item->GetPowerUpID() == own) item->SetSelected();
        else item->SetToNormal();
        item->EnableSelection(item->GetPowerUpID() == other);
    }
    for (std::size_t slot = 0; slot < equipSlotUI.size(); ++slot) {
        equipSlotUI[slot]->IsSelected(static_cast<int>(slot) == slotIndex);
        equipSlotUI[slot]->SetPowerUp(FindItem(powerUpIndex[slot])->powerUpVO->iconName);
    }
}

void BlockOutEquipPanel::ShowTab(PowerUp_Type p_type) {
    // Any type other than ATTACK ends up on the boosts tab.
    const bool isAttack = p_type == PowerUp_Type::ATTACK;
    boostsPanel->SetActive(!isAttack);
    btnBoostsTab->SetActive(!isAttack);
    attacksPanel->SetActive(isAttack);
    btnAttacksTab->SetActive(isAttack);
}

// ---- Buttons

void BlockOutEquipPanel::OnUISetSlot(int p_slot) {
    // Compared before SetSlot overwrites slotIndex, so that a click on the current slot stays
    // silent.
    if (p_slot != slotIndex) Audio::Play(BlockOutSoundConfig::UI_SELECT);
    SetSlot(p_slot);
}

void BlockOutEquipPanel::OnUISelectSkill(Ref<SceneObject> p_item) {
    SelectSkill(*p_item->Get<BlockOutEquipItem>());
    Audio::Play(BlockOutSoundConfig::UI_POWER_SELECT);
}

void BlockOutEquipPanel::OnUIClickBoostsTab() {
    ShowTab(PowerUp_Type::BOOST);
    Audio::Play(BlockOutSoundConfig::UI_TOGGLE);
}

void BlockOutEquipPanel::OnUIClickAttacksTab() {
    ShowTab(PowerUp_Type::ATTACK);
    Audio::Play(BlockOutSoundConfig::UI_TOGGLE);
}

void BlockOutEquipPanel::OnUIClickEquip() {
    Audio::Play(BlockOutSoundConfig::UI_POWER_EQUIP);
    // SetPresetPowerUpEquip prefers these values to those of StorageManager, so they win the next
    // time it runs.
    for (std::size_t slot = 0; slot < powerUpIndex.size(); ++slot) StoredSettings::Set(SLOT_SETTINGS[slot], powerUpIndex[slot]);
    OnEventEquip(powerUpIndex[0], powerUpIndex[1]);
}

}  // namespace game::blockout
