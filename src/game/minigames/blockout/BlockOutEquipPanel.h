#pragma once

#include <array>
#include <vector>

#include "game/minigames/blockout/BlockOutPowerUps.h"
#include "game/ui/BasePanel.h"

namespace game::blockout {

// The button of one of the power-ups to choose from.
class BlockOutEquipItem : public Component {
    EXPOSE(BlockOutEquipItem, Component, powerUpVO, selectedPanel, icon, iconBG, lblName)
public:
    Shared<BlockOutPowerUpVO> powerUpVO;
    Ref<SceneObject> selectedPanel;  // shown when the other slot has the power-up
    Ref<Sprite> icon;
    Ref<SceneObject> iconBG;  // shown behind the chosen one
    Ref<Label> lblName;

    int GetPowerUpID() const { return powerUpVO ? static_cast<int>(powerUpVO->powerUpName) : 0; }
    void SetSelected() { Highlight(true); }
    void SetToNormal() { Highlight(false); }
    void EnableSelection(bool p_show) { selectedPanel->SetActive(p_show); }

    void OnCreate() override;

private:
    void Highlight(bool p_isSelected);
};

// The button of one of the two slots for power-ups.
class BlockOutEquipSlotUI : public Component {
    EXPOSE(BlockOutEquipSlotUI, Component, selectedPanel, selectedSkill)
public:
    Ref<SceneObject> selectedPanel;  // shown while a power-up is being chosen for this slot
    Ref<Sprite> selectedSkill;

    void IsSelected(bool p_isSelected) { selectedPanel->SetActive(p_isSelected); }
    void SetPowerUp(const std::string& p_icon) { selectedSkill->spriteName = p_icon; }
};

// Lets the player choose the two power-ups of the next matches. All players of the device share the choice.
class BlockOutEquipPanel : public BasePanel {
    EXPOSE(BlockOutEquipPanel, BasePanel, equipSlotUI, powerUpUIItems, powerUpName, powerUpDescription, btnBoostsTab, btnAttacksTab, boostsPanel,
           attacksPanel, OnUISetSlot, OnUISelectSkill, OnUIClickBoostsTab, OnUIClickAttacksTab, OnUIClickEquip)
public:
    Callback<void(int p_first, int p_second)> OnEventEquip;

    std::vector<Ref<BlockOutEquipSlotUI>> equipSlotUI;
    std::vector<Ref<BlockOutEquipItem>> powerUpUIItems;
    Ref<Label> powerUpName, powerUpDescription;
    Ref<SceneObject> btnBoostsTab, btnAttacksTab;  // the looks of the open tab
    Ref<SceneObject> boostsPanel, attacksPanel;

    std::array<int, 2> powerUpIndex{1, 4};  // PowerUp_Name, by slot
    int slotIndex = 0;                      // the slot for which a power-up is being chosen

    void SetPresetPowerUpEquip();
    void Show() override;
    void SetSlot(int p_slot);
    void SelectSkill(BlockOutEquipItem& p_item);

    void OnUISetSlot(int p_slot);
    void OnUISelectSkill(Ref<SceneObject> p_item);
    void OnUIClickBoostsTab();
    void OnUIClickAttacksTab();
    void OnUIClickEquip();
    void OnUIClickClose() override { OnUIClickEquip(); }

private:
    Ref<BlockOutEquipItem> FindItem(int p_powerUp) const;
    void ShowTab(PowerUp_Type p_type);
    void Refresh();
};

}  // namespace game::blockout
