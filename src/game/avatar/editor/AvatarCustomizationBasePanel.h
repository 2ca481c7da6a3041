#pragma once

#include <string>
#include <vector>

#include "engine/camera/VirtualCamera.h"
#include "game/avatar/CustomizationVO.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/avatar/editor/AvatarCustomizationInventoryPanel.h"
#include "game/ui/BaseListTabButtonsUI.h"

namespace game {

class WeaponVO;

// A tab of the avatar editor: one kind of item for an area of the body.
class AvatarCustomizationCategoryUI : public BaseButtonUI {
    EXPOSE(AvatarCustomizationCategoryUI, BaseButtonUI)
public:
    CustomizationType customizationType;
    void Setup(const CustomizationType& p_type);
};

// All items that the avatar editor offers for one area of the body, with a tab for each kind. It reports choices to the editor.
class AvatarCustomizationBasePanel : public BasePanel {
    EXPOSE(AvatarCustomizationBasePanel, BasePanel, type, view, customizationVO, categoryName, categoryTabButtonUI, categoryTemplate, categoryPanels,
           lblDone, expression, OnUIClickDone)
public:
    Callback<void(AvatarCustomizationInventoryUI&, bool)> EventSelectInventory;  // true: chosen, false: taken off
    Callback<void(ModelPartType, const Color&)> EventSelectColor;
    Callback<void(ModelPartType, const Color&, const Color&, const Color&)> EventSelectRGBColor;  // the colors of the red, green and blue channels
    Callback<void(ModelPartType, const BlendShapeGroupValue&)> EventSelectBlendshape;
    Callback<void(float)> EventTurnAvatar;  // in degrees; turns the avatar to show what a tab changes
    Callback<void()> EventClose;

    AccessoriesType type = AccessoriesType::NONE;  // the area of the body
    Ref<VirtualCamera> view;                       // the camera for that area

    Shared<AvatarData> avatarData;  // shared with the editor
    Ref<ModelCharacterController> characterModel;

    Shared<CustomizationVO> customizationVO;  // describes the tabs
    Ref<Label> categoryName;
    Ref<BaseListTabButtonsUI> categoryTabButtonUI;
    Ref<AvatarCustomizationCategoryUI> categoryTemplate;
    std::vector<Ref<AvatarCustomizationInventoryPanel>> categoryPanels;  // one for each tab
    Ref<Label> lblDone;
    CustomizationExpression expression = CustomizationExpression::CHECK_CLOTHES;  // what the avatar does after the panel closes

    void Show() override;
    void SetCharacterData(const Shared<AvatarData>& p_avatar, const Ref<ModelCharacterController>& p_model);

    void OnUIClickDone();  // goes on to the next tab, and back to the menu after the last one
    void OnUIClickClose() override;

protected:
    virtual void OnSelectCategory(const Ref<BaseButtonUI>& p_category);
    virtual void OnSelectInventory(AvatarCustomizationInventoryUI& p_item);
    virtual void OnUnSelectInventory(AvatarCustomizationInventoryUI& p_item) { EventSelectInventory(p_item, false); }
    void OnSelectRGBColor(ModelPartType p_part, const Color& p_red, const Color& p_green, const Color& p_blue) {
        EventSelectRGBColor(p_part, p_red, p_green, p_blue);
    }
    virtual bool IsLastCategory() const { return FindCategory(categoryIndex + 1) < 0; }

    Ref<AvatarCustomizationInventoryPanel> currentCategory;  // the list that is shown

private:
    void GeneratePanels();
    void GenerateCategories();
    int FindCategory(int p_from) const;  // the next one that is not disabled; -1 after the last one
    int FindNextCategory() const;        // the one to which the tour leads, which begins anew after the last one
    std::string DescribeNext() const;
    void SelectCategory(int p_index);
    void OnSelectColor(ModelPartType p_part, const Color& p_color) { EventSelectColor(p_part, p_color); }
    void OnSelectBlendshape(ModelPartType p_part, const BlendShapeGroupValue& p_form) { EventSelectBlendshape(p_part, p_form); }

    int categoryIndex = 0;  // where the tour through the tabs has come; a tab that is touched does not change it
    bool isGenerated = false;
};

// Chooses the body type.
class AvatarCustomizationBodyPanel : public AvatarCustomizationBasePanel {
    EXPOSE(AvatarCustomizationBodyPanel, AvatarCustomizationBasePanel, buttons)
public:
    Callback<void(BodyType)> EventSelectBodyType;
    std::vector<Ref<AvatarCustomizationBodyUI>> buttons;

    void Show() override;

protected:
    void OnSelectInventory(AvatarCustomizationInventoryUI& p_item) override;

private:
    void ShowChoice();
};

// Chooses the player's weapon for each slot. The avatar holds the one that was chosen last.
class AvatarCustomizationWeaponPanel : public AvatarCustomizationBasePanel {
    EXPOSE(AvatarCustomizationWeaponPanel, AvatarCustomizationBasePanel)
public:
    Callback<void()> EventSelectBack;
    Shared<WeaponVO> primaryWeaponVO, secondaryWeaponVO, projectileWeaponVO;

    void Show() override;  // takes over the weapons of the current realm
    void Hide() override;
    void OnUIClickClose() override;
    void SaveLoadout() const;  // hands the weapons to the current realm, if it allows fights

protected:
    void OnSelectCategory(const Ref<BaseButtonUI>& p_category) override;
    void OnSelectInventory(AvatarCustomizationInventoryUI& p_item) override;
    void OnUnSelectInventory(AvatarCustomizationInventoryUI&) override {}  // a slot always has a weapon
    bool IsLastCategory() const override { return false; }                 // the first tab follows the last one

private:
    void EquipWeapon();
    Shared<WeaponVO>& ChoiceOf(AccessoriesType p_type);

    Ref<AvatarCustomizationInventoryUI> currentEquippedWeapon;
};

}  // namespace game
