#pragma once

#include <vector>

#include "game/avatar/AvatarData.h"
#include "game/avatar/editor/AvatarCustomizationInventoryUI.h"
#include "game/ui/BasePanel.h"
#include "game/ui/CustomColorPicker.h"

namespace game {

// A list of the player's items of one kind, such as hairstyles or T-shirts. Touching the chosen item again takes it off.
class AvatarCustomizationInventoryPanel : public BasePanel {
    EXPOSE(AvatarCustomizationInventoryPanel, BasePanel, type, inventoryItemTemplate, inventoryContainer, colorPicker, emptyState, avatarTurn)
public:
    Callback<void(AvatarCustomizationInventoryUI&)> EventSelectInventory, EventUnSelectInventory;
    Callback<void(ModelPartType, const Color&)> EventSelectColor;
    Callback<void(ModelPartType, const BlendShapeGroupValue&)> EventSelectBlendshape;

    static inline bool isInitialCustomization = false;  // while a new avatar is designed, whose hair and clothes may have any color

    AccessoriesType type = AccessoriesType::NONE;
    Ref<AvatarCustomizationInventoryUI> inventoryItemTemplate;
    Ref<SceneObject> inventoryContainer;
    Ref<CustomColorPicker> colorPicker;
    Ref<SceneObject> emptyState;  // shown while there are no items
    float avatarTurn = 0;         // in degrees, for items worn on the back

    std::vector<Ref<AvatarCustomizationInventoryUI>> inventoryItemList;
    Ref<AvatarCustomizationInventoryUI> currentInventoryItem;

    void ReloadInventory(const Shared<AvatarData>& p_avatar);  // shows the items that fit the avatar, and marks those that it wears
    void ClearInventory();                                     // hides all items until the next reload

    virtual void OnSelectInventory(AvatarCustomizationInventoryUI& p_item);
    void OnSelectColor(const Color& p_color) { EventSelectColor(FindPartToColor(), p_color); }

protected:
    virtual void GenerateInventory();
    virtual void ShowChoice();
    template <class T> T& AddItem(SceneObject& p_container);
    void AddView(const Shared<ItemVO>& p_item, SceneObject& p_container);
    virtual bool IsListed(const ItemVO& p_item) const;
    virtual ModelPartType FindPartToColor() const;

    Shared<AvatarData> avatarData;

private:
    std::vector<Shared<ItemVO>> FindItems() const;
    bool IsChosen(const Ref<AvatarCustomizationInventoryUI>& p_item) const;
    bool MayColor() const;
    Color FindColor() const;

    int itemCount = -1;  // the views are created when the panel is first shown, and anew when a gift has arrived meanwhile
};

template <class T> T& AvatarCustomizationInventoryPanel::AddItem(SceneObject& p_container) {
    T& item = *inventoryItemTemplate->object().Instantiate(p_container).template Get<T>();
    item.Show(true);
    item.EventSelectThis = Call<&AvatarCustomizationInventoryPanel::OnSelectInventory>(this);
    return item;
}

// The list of headsets, and above it a row of ears, which every player may wear.
class AvatarCustomizationHeadsetPanel : public AvatarCustomizationInventoryPanel {
    EXPOSE(AvatarCustomizationHeadsetPanel, AvatarCustomizationInventoryPanel, ears, earsVO)
public:
    Ref<SceneObject> ears;  // the container of that row
    std::vector<Shared<AccessoriesVO>> earsVO;

protected:
    void GenerateInventory() override;
    bool IsListed(const ItemVO& p_item) const override;
};

// The lists of face shapes, one for each part of the face. One shape is always chosen in each list.
class AvatarCustomizationFacePanel : public AvatarCustomizationInventoryPanel {
    EXPOSE(AvatarCustomizationFacePanel, AvatarCustomizationInventoryPanel, blendshapeConfig, eyes, noses, jaws, mouth, chinLength, cheekShape,
           OnChangeChin, OnChangeCheek, OnRelease)
public:
    Shared<class AvatarBlendShapeConfig> blendshapeConfig;
    Ref<SceneObject> eyes, noses, jaws, mouth;  // the containers of the lists
    Ref<Slider> chinLength, cheekShape;

    void OnSelectInventory(AvatarCustomizationInventoryUI& p_item) override;

    void OnChangeChin(float p_value);
    void OnChangeCheek(float p_value);
    void OnRelease();

protected:
    void GenerateInventory() override;
    void ShowChoice() override;
    ModelPartType FindPartToColor() const override { return eyes ? ModelPartType::EYES : ModelPartType::LIP; }

private:
    void AddForms(const Ref<SceneObject>& p_container, const std::vector<BlendShapeGroupValue>& p_forms, const Shared<ItemVO>& p_item = nullptr);
    void SetCharacterBlendShape(const BlendShapeGroupValue& p_form) { EventSelectBlendshape(ModelPartType::HEAD, p_form); }
};

}  // namespace game
