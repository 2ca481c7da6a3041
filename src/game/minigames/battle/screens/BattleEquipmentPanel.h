#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/avatar/AvatarItems.h"
#include "game/ui/BasePanel.h"

namespace game::battle {

class BattleViewControl;

// One thing to choose.
class BattleEquipmentItem : public Component {
    EXPOSE(BattleEquipmentItem, Component, icon, lblName, selectedLook, OnUIClickThis)
public:
    Callback<void(BattleEquipmentItem&)> OnSelectThisItem;

    Ref<Sprite> icon;
    Ref<Label> lblName;
    Ref<SceneObject> selectedLook;
    Shared<AccessoriesVO> item;

    void Setup(const Shared<AccessoriesVO>& p_item);
    void Select(bool p_isSelected) { selectedLook->SetActive(p_isSelected); }
    void OnUIClickThis() { OnSelectThisItem(*this); }
};

// A page of the panel: what the player owns for one place of their avatar or tank.
struct BattleEquipmentPage {
    EXPOSE(BattleEquipmentPage, void, type, savedAs, tabLook)
public:
    ModelPartType type = ModelPartType::NONE;
    std::string savedAs;         // the setting that keeps the choice; without, it lasts for one visit
    Ref<SceneObject> tabLook;    // shown on the tab while the page is open
    Shared<AccessoriesVO> pick;  // none leaves what there is
};

// Where players equip themselves before a battle. The preview beside it shows each choice.
class BattleEquipmentPanel : public BasePanel {
    EXPOSE(BattleEquipmentPanel, BasePanel, pages, itemTemplate, itemContainer, emptyNote, OnUIClickPage, OnUIClickEquip)
public:
    static constexpr const char* NOTHING = "none";  // the saved form of no choice

    Callback<void(const Shared<AccessoriesVO>&)> OnEventSelectWeapon;
    Callback<void()> OnEventEquip;

    std::vector<BattleEquipmentPage> pages;
    Ref<SceneObject> itemTemplate, itemContainer;
    Ref<SceneObject> emptyNote;

    void AddTo(BattleViewControl& p_menus);  // opened from the choice of modes, and showing each choice in the preview beside it
    void LoadPicks();
    Shared<AccessoriesVO> GetPick(std::size_t p_page) const { return p_page < pages.size() ? pages[p_page].pick : nullptr; }

    void Show() override;
    void OnUIClickPage(int p_page);
    void OnUIClickEquip();
    void RemoveEvents() override;

protected:
    virtual std::vector<Shared<AccessoriesVO>> ListItems() const;  // those owned

private:
    void OpenPage(int p_page);
    void OnSelectWeapon(BattleEquipmentItem& p_card);

    std::vector<Ref<BattleEquipmentItem>> cards;
    int openPage = 0;
};

class BattleArenaEquipmentPanel : public BattleEquipmentPanel {
    EXPOSE(BattleArenaEquipmentPanel, BattleEquipmentPanel)
};
class BattleTankEquipmentPanel : public BattleEquipmentPanel {
    EXPOSE(BattleTankEquipmentPanel, BattleEquipmentPanel)
};
class DesertBattleEquipmentPanel : public BattleEquipmentPanel {
    EXPOSE(DesertBattleEquipmentPanel, BattleEquipmentPanel)
};
class ArcticBattleEquipmentPanel : public BattleEquipmentPanel {
    EXPOSE(ArcticBattleEquipmentPanel, BattleEquipmentPanel)
};
class EggHuntEquipmentPanel : public BattleEquipmentPanel {
    EXPOSE(EggHuntEquipmentPanel, BattleEquipmentPanel)
};
class IntroBattleEquipmentPanel : public BattleEquipmentPanel {
    EXPOSE(IntroBattleEquipmentPanel, BattleEquipmentPanel)
};

}  // namespace game::battle
