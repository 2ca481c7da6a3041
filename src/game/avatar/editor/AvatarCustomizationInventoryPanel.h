#pragma once

#include <vector>

#include "game/avatar/AvatarData.h"
#include "game/avatar/editor/AvatarCustomizationInventoryUI.h"
#include "game/ui/BasePanel.h"
#include "game/ui/CustomColorPicker.h"

namespace game {

// What the player has of one kind, to choose from: hairstyles, skin tones, T-shirts. Touching the chosen thing again takes it off.
class AvatarCustomizationInventoryPanel : public BasePanel {
    EXPOSE(AvatarCustomizationInventoryPanel, BasePanel, type, inventoryItemTemplate, inventoryContainer, colorPicker, emptyState, avatarTurn)
public:
    Callback<void(AvatarCustomizationInventoryUI&)> EventSelectInventory, EventUnSelectInventory;
    Callback<void(ModelPartType, const Color&)> EventSelectColor;
    Callback<void(ModelPartType, const BlendShapeGroupValue&)> EventSelectBlendshape;

    static inline bool isInitialCustomization = false;  // of a new avatar, whose hair and clothes may have any color

    AccessoriesType type = AccessoriesType::NONE;
    Ref<AvatarCustomizationInventoryUI> inventoryItemTemplate;
    Ref<SceneObject> inventoryContainer;
    Ref<CustomColorPicker> colorPicker;
    Ref<SceneObject> emptyState;  // seen while there is nothing to choose
    float avatarTurn = 0;         // in degrees, for what is worn on the back

    std::vector<Ref<AvatarCustomizationInventoryUI>> inventoryItemList;
    Ref<AvatarCustomizationInventoryUI> currentInventoryItem;

    void ReloadInventory(const Shared<AvatarData>& p_avatar);  // shows what fits it, and what it has chosen
    void ClearInventory();                                     // hides all until then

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

    bool isGenerated = false;  // when it is first seen
};

template <class T> T& AvatarCustomizationInventoryPanel::AddItem(SceneObject& p_container) {
    T& item = *inventoryItemTemplate->object().Instantiate(p_container).template Get<T>();
    item.Show(true);
    item.EventSelectThis = Call<&AvatarCustomizationInventoryPanel::OnSelectInventory>(this);
    return item;
}

// Headsets, and above them a row of ears, which everybody may wear whether they own them or not.
class AvatarCustomizationHeadsetPanel : public AvatarCustomizationInventoryPanel {
    EXPOSE(AvatarCustomizationHeadsetPanel, AvatarCustomizationInventoryPanel, ears, earsVO)
public:
    Ref<SceneObject> ears;  // where that row goes
    std::vector<Shared<AccessoriesVO>> earsVO;

protected:
    void GenerateInventory() override;
    bool IsListed(const ItemVO& p_item) const override;
};

// The forms of a face, part by part. Each part has one, so that there is always one chosen.
class AvatarCustomizationFacePanel : public AvatarCustomizationInventoryPanel {
    EXPOSE(AvatarCustomizationFacePanel, AvatarCustomizationInventoryPanel, blendshapeConfig, eyes, noses, jaws, mouth, chinLength, cheekShape,
           OnChangeChin, OnChangeCheek, OnRelease)
public:
    Shared<class AvatarBlendShapeConfig> blendshapeConfig;
    Ref<SceneObject> eyes, noses, jaws, mouth;  // where those forms go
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
