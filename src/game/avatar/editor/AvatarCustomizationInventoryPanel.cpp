#include "game/avatar/editor/AvatarCustomizationInventoryPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/Living.h"
#include "engine/object/Register.h"
#include "game/avatar/CustomizationVO.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"

namespace game {

REGISTER(AvatarCustomizationInventoryPanel)
REGISTER(AvatarCustomizationFacePanel)

void AvatarCustomizationInventoryPanel::ReloadInventory(const Shared<AvatarData>& p_avatar) {
    avatarData = p_avatar;
    if (!std::exchange(isGenerated, true)) {
        GenerateInventory();
        if (colorPicker) colorPicker->EventOnChangeColor = Call<&AvatarCustomizationInventoryPanel::OnSelectColor>(this);
    }
    for (auto& view : Living(inventoryItemList)) {
        const Shared<AccessoriesVO> item = view.itemData.As<AccessoriesVO>();
        view.Show(!item || item->IsAvailableBody(avatarData->customization.bodyType));
    }
    ShowChoice();
}

void AvatarCustomizationInventoryPanel::GenerateInventory() {
    for (const Shared<ItemVO>& item : FindItems()) {
        auto& view = AddItem<AvatarCustomizationInventoryUI>(*inventoryContainer);
        view.object().name = item->id;
        view.SetItemData(item);
        inventoryItemList.push_back(&view);
    }
    if (emptyState) emptyState->SetActive(inventoryItemList.empty());
}

std::vector<Shared<ItemVO>> AvatarCustomizationInventoryPanel::FindItems() const {
    std::vector<Shared<ItemVO>> items;
    const auto add = [&items](const auto& p_items, const auto& p_isWanted) {
        for (const auto& item : p_items)
            if (p_isWanted(*item) && PlayerInventory::instance().HasItem(item->id, 1)) items.push_back(item);
    };
    const AccessoriesType skin = type == AccessoriesType::HEAD_SKINTONE ? AccessoriesType::BODY : type;
    add(ItemManager::GetItems<AvatarSkinVO>(), [skin](const AvatarSkinVO& p_item) { return p_item.partType == skin; });
    // Instruments are held like weapons, but chosen on the stage.
    add(ItemManager::GetAccessories(type), [](const AccessoriesVO& p_item) { return !dynamic_cast<const InstrumentVO*>(&p_item); });
    return items;
}

// ---- Choosing

void AvatarCustomizationInventoryPanel::ShowChoice() {
    const auto chosen = std::find_if(inventoryItemList.begin(), inventoryItemList.end(), [&](const auto& p_view) { return IsChosen(p_view); });
    currentInventoryItem = chosen == inventoryItemList.end() ? nullptr : *chosen;
    for (auto& view : Living(inventoryItemList)) view.SetSelected(&view == currentInventoryItem.Get(), false);
    if (!colorPicker) return;
    const auto& first = inventoryItemList.empty() ? nullptr : inventoryItemList.front()->itemData;
    colorPicker->object().SetActive(MayColor(currentInventoryItem ? currentInventoryItem->itemData : first));
    colorPicker->SetColor(avatarData->customization.GetColor(FindPartToColor()), false);
}

bool AvatarCustomizationInventoryPanel::IsChosen(const Ref<AvatarCustomizationInventoryUI>& p_item) const {
    const AvatarCustomData& look = avatarData->customization;
    const Shared<ItemVO>& item = p_item->itemData;
    return item == look.skin || item == look.facePaint || avatarData->HasItem(item.As<AccessoriesVO>());
}

// What is worn then need not be what was touched: without a hairstyle the first one comes back, and a skin stays.
void AvatarCustomizationInventoryPanel::OnSelectInventory(AvatarCustomizationInventoryUI& p_item) {
    (currentInventoryItem == &p_item ? EventUnSelectInventory : EventSelectInventory)(p_item);
    ShowChoice();
}

// ---- Colors

// Hair and clothes keep the colors that they got with the avatar.
bool AvatarCustomizationInventoryPanel::MayColor(const Shared<ItemVO>& p_item) const {
    using enum AccessoriesType;
    constexpr AccessoriesType KEPT[] = {HEAD_HAIRSTYLE, TOP_TSHIRT,   TOP_LONGSLEEVES, TOP_HOODIE,
                                        BOTTOM_SHORTS,  BOTTOM_PANTS, BOTTOM_SKIRT,    BOTTOM_LEGGINGS};
    if (const auto skin = p_item.As<AvatarSkinVO>()) return skin->partType == HEAD_WARPAINT && skin->isChangeColor();
    const auto item = p_item.As<AccessoriesVO>();
    return item && item->isUsingColors &&
           (isInitialCustomization || std::find(std::begin(KEPT), std::end(KEPT), item->accessoriesType) == std::end(KEPT));
}

// Without a choice it colors what is worn there now.
ModelPartType AvatarCustomizationInventoryPanel::FindPartToColor() const {
    if (inventoryItemList.empty()) return ModelPartType::NONE;
    const Shared<ItemVO>& item = (currentInventoryItem ? currentInventoryItem : inventoryItemList.front())->itemData;
    if (item.As<AvatarSkinVO>()) return ModelPartType::FACE_PAINT;
    const auto worn = item.As<AccessoriesVO>();
    return worn && !worn->partTypes.empty() ? worn->partTypes.front() : ModelPartType::NONE;
}

// ---- Faces

void AvatarCustomizationFacePanel::GenerateInventory() {
    AddForms(eyes, blendshapeConfig->eyes, 1.53f, 0.14f);
    AddForms(noses, blendshapeConfig->noses, 1.49f, 0.1f);
    AddForms(jaws, blendshapeConfig->jaw, 1.48f, 0.18f);
    AddForms(mouth, blendshapeConfig->mouth, 1.45f, 0.1f);
}

void AvatarCustomizationFacePanel::AddForms(const Ref<SceneObject>& p_container, const std::vector<BlendShapeGroupValue>& p_forms, float p_height,
                                            float p_reach) {
    if (!p_container) return;
    for (const BlendShapeGroupValue& form : p_forms) {
        auto& view = AddItem<AvatarCustomizationBlendshapeUI>(*p_container);
        view.SetBlendShapeValue(form, Bounds::Around({0, p_height, 0}, Vector3::ONE * p_reach));
        inventoryItemList.push_back(&view);
    }
}

static float WeightOf(const BlendShapeGroupValue& p_face, int p_index) {
    for (const auto& [index, value] : p_face.blendshapes)
        if (index == p_index) return value;
    return 0;
}

constexpr int CHEEK = 20, CHIN = 21;

void AvatarCustomizationFacePanel::ShowChoice() {
    const BlendShapeGroupValue& face = avatarData->customization.headBlendshape;
    for (auto& view : Living(inventoryItemList)) {
        const auto& form = static_cast<AvatarCustomizationBlendshapeUI&>(view).blendShapeValue.blendshapes;
        const bool isWorn =
            std::all_of(form.begin(), form.end(), [&](const auto& p_value) { return WeightOf(face, p_value.index) == p_value.value; });
        view.SetSelected(isWorn, false);
    }
    if (colorPicker) colorPicker->SetColor(avatarData->customization.GetColor(FindPartToColor()), false);
    if (chinLength) chinLength->Set(WeightOf(face, CHIN) / 100, false);
    if (cheekShape) cheekShape->Set(WeightOf(face, CHEEK) / 100, false);
}

void AvatarCustomizationFacePanel::OnSelectInventory(AvatarCustomizationInventoryUI& p_item) {
    EventSelectBlendshape(ModelPartType::HEAD, static_cast<AvatarCustomizationBlendshapeUI&>(p_item).blendShapeValue);
    EventSelectInventory(p_item);
    ShowChoice();
}

void AvatarCustomizationFacePanel::OnChangeChin(float p_value) { EventSelectBlendshape(ModelPartType::HEAD, {"", {{CHIN, p_value * 100}}}); }
void AvatarCustomizationFacePanel::OnChangeCheek(float p_value) { EventSelectBlendshape(ModelPartType::HEAD, {"", {{CHEEK, p_value * 100}}}); }
void AvatarCustomizationFacePanel::OnRelease() { Audio::Play("dari_avatarmanage_slider"); }

}  // namespace game
