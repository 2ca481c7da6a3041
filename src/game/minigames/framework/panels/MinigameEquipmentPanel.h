#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/avatar/AvatarItems.h"
#include "game/ui/BasePanel.h"
#include "game/ui/ItemPictures.h"

namespace game {

class MinigameMenus;

// The card of one item to choose.
class MinigameEquipmentItem : public Component {
    EXPOSE(MinigameEquipmentItem, Component, icon, picture, lblName, selectedLook, OnUIClickThis)
public:
    Callback<void(MinigameEquipmentItem&)> OnSelectThisItem;

    Ref<Sprite> icon;
    Ref<ItemPicture> picture;  // shows the item's model; an item without one shows its icon
    Ref<Label> lblName;
    Ref<SceneObject> selectedLook;
    Shared<AccessoriesVO> item;

    void Setup(const Shared<AccessoriesVO>& p_item);
    void Select(bool p_isSelected) { selectedLook->SetActive(p_isSelected); }
    void OnUIClickThis() { OnSelectThisItem(*this); }
};

// A page of the panel: what the player owns for one place of their avatar or machine.
struct MinigameEquipmentPage {
    EXPOSE(MinigameEquipmentPage, void, type, savedAs, tabLook)
public:
    ModelPartType type = ModelPartType::NONE;
    std::string savedAs;         // the setting that keeps the choice; if it is empty, only a match that is played again does
    Ref<SceneObject> tabLook;    // shown on the tab while the page is open
    Shared<AccessoriesVO> pick;  // null keeps what the avatar or machine has
    bool isPickMarked = false;   // only a choice of this visit is, and none that was saved
};

// Where players equip themselves before a match (template "UI/Minigame/EquipmentPanel"). The preview beside it shows each choice.
class MinigameEquipmentPanel : public BasePanel {
    EXPOSE(MinigameEquipmentPanel, BasePanel, pages, canTakeBack, isSilent, itemDisplayPrefab, itemContainer, emptyNote, OnUIClickPage,
           OnUIClickEquip)
public:
    static constexpr const char* NOTHING = "none";  // the saved form of no choice

    Callback<void(const Shared<AccessoriesVO>&)> OnEventSelectWeapon;
    Callback<void(const Shared<AccessoriesVO>&)> OnEventRemoveWeapon;
    Callback<void()> OnEventEquip;

    std::vector<MinigameEquipmentPage> pages;
    bool canTakeBack = true;  // by a second touch
    bool isSilent = false;    // whether its buttons play no sounds
    Ref<SceneObject> itemDisplayPrefab, itemContainer;
    Ref<SceneObject> emptyNote;

    void AddTo(MinigameMenus& p_menus);  // opens it from the choice of modes, and shows each choice in the preview beside it
    virtual void LoadPicks();
    Shared<AccessoriesVO> GetPick(std::size_t p_page) const { return p_page < pages.size() ? pages[p_page].pick : nullptr; }

    void Show() override;
    void OnUIClickPage(int p_page);
    void OnUIClickEquip();
    void OnUIClickClose() override { OnUIClickEquip(); }
    void RemoveEvents() override;

protected:
    virtual void SavePicks();
    virtual std::vector<Shared<AccessoriesVO>> ListItems() const;  // the items that the player owns

private:
    void PlaySound(const char* p_sound) const;
    void OpenPage(int p_page);
    void OnSelectWeapon(MinigameEquipmentItem& p_card);

    // What is chosen on the pages that save nothing, by their types. A match that is played again begins in the lobby, behind this panel.
    static inline std::map<ModelPartType, Shared<AccessoriesVO>> visitPicks;

    std::vector<Ref<MinigameEquipmentItem>> cards;
    int openPage = 0;
};

}  // namespace game
