/*
 * Builds the lists of items and face shapes from which the player dresses the avatar, marks what
 * the avatar wears and sets up the color picker. ReloadInventory comes first, since it stores the
 * avatar that the other methods read; it creates the entries if needed and ends with ShowChoice. A
 * touch goes through OnSelectInventory to the callbacks, whose receiver changes the shared avatar,
 * and ShowChoice then derives the marks from that avatar again. The headset and face panels keep
 * this course and replace single steps of it, such as GenerateInventory.
 */
#include "game/avatar/editor/AvatarCustomizationInventoryPanel.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/render/Renderer.h"
#include "game/avatar/CustomizationVO.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"

namespace game {

REGISTER(AvatarCustomizationInventoryPanel)
REGISTER(AvatarCustomizationHeadsetPanel)
REGISTER(AvatarCustomizationFacePanel)

void AvatarCustomizationInventoryPanel::ReloadInventory(const Shared<AvatarData>& p_avatar) {
    avatarData = p_avatar;
    if (colorPicker) colorPicker->EventOnChangeColor = Call<&AvatarCustomizationInventoryPanel::OnSelectColor>(this);
    const int count = static_cast<int>(FindItems().size());
    // The count starts at -1, so the first reload builds the list even when it finds 0 items,
    // which is what brings up the empty state. Later reloads with an equal count keep the entries.
    if (std::exchange(itemCount, count) != count) {
        for (auto& view : LiveList(inventoryItemList)) view.object().Destroy();
        inventoryItemList.clear();
        GenerateInventory();
    }
    for (auto& view : LiveList(inventoryItemList)) {
        // A skin or face paint is not an AccessoriesVO, so the cast gives null and the entry is
        // shown for both body types. This loop also brings back what ClearInventory has hidden.
        const Shared<AccessoriesVO> item = view.itemData.As<AccessoriesVO>();
        view.Show(!item || item->IsAvailableBody(avatarData->customization.bodyType));
    }
    // Has to come last, because it looks for the worn item among the entries that were just
    // created.
    ShowChoice();
}

// Leaves the entries and itemCount as they are, so the next reload can show them again without
// building them.
void AvatarCustomizationInventoryPanel::ClearInventory() {
    for (auto& view : LiveList(inventoryItemList)) view.Show(false);
}

void AvatarCustomizationInventoryPanel::GenerateInventory() {
    for (const Shared<ItemVO>& item : FindItems()) AddView(item, *inventoryContainer);
    // Turns the icons at 0, 2, 4 and so on upside down, so that neighboring skin tones alternate.
    if (type == AccessoriesType::HEAD_SKINTONE)
        for (std::size_t i = 0; i < inventoryItemList.size(); i += 2) inventoryItemList[i]->icon->isUpsideDown = true;
    // Looks at the whole list and not just at the items added here, so entries that a derived
    // class has added before count as well.
    if (emptyState) emptyState->SetActive(inventoryItemList.empty());
}

void AvatarCustomizationInventoryPanel::AddView(const Shared<ItemVO>& p_item, SceneObject& p_container) {
    auto& view = AddItem<AvatarCustomizationInventoryUI>(p_container);
    view.SetItemData(p_item);
    inventoryItemList.push_back(&view);
}

bool AvatarCustomizationInventoryPanel::IsListed(const ItemVO& p_item) const { return PlayerInventory::instance().HasItem(p_item.id, 1); }

std::vector<Shared<ItemVO>> AvatarCustomizationInventoryPanel::FindItems() const {
    std::vector<Shared<ItemVO>> items;
    // Both filters must agree. IsListed is virtual, so what a derived panel leaves out is also
    // missing from the count that ReloadInventory compares.
    const auto add = [&](const auto& p_items, const auto& p_isWanted) {
        for (const auto& item : p_items)
            if (p_isWanted(*item) && IsListed(*item)) items.push_back(item);
    };
    // Skin tones carry the part type BODY, although their list has the type HEAD_SKINTONE. Other
    // lists look for skins of their own type.
    const AccessoriesType skin = type == AccessoriesType::HEAD_SKINTONE ? AccessoriesType::BODY : type;
    add(ItemManager::GetItems<AvatarSkinVO>(), [skin](const AvatarSkinVO& p_item) { return p_item.partType == skin; });
    // Instruments are held like weapons, but players choose them on the stage.
    add(ItemManager::GetAccessories(type), [](const AccessoriesVO& p_item) { return !dynamic_cast<const InstrumentVO*>(&p_item); });
    return items;
}

// ---- Selection

void AvatarCustomizationInventoryPanel::ShowChoice() {
    // Takes the first entry that the avatar wears. If there is none, currentInventoryItem becomes
    // null and the loop below deselects all entries.
    const auto chosen = std::ranges::find_if(inventoryItemList, [&](const auto& p_view) { return IsChosen(p_view); });
    currentInventoryItem = chosen == inventoryItemList.end() ? nullptr : *chosen;
    for (auto& view : LiveList(inventoryItemList)) view.SetSelected(&view == currentInventoryItem.Get(), false);
    if (!colorPicker) return;
    // Follows the update of currentInventoryItem, on which MayColor and FindColor depend. The
    // color is looked up only if the picker is then visible.
    colorPicker->object().SetActive(MayColor());
    if (colorPicker->isShowing()) colorPicker->SetColor(FindColor(), false);
}

bool AvatarCustomizationInventoryPanel::IsChosen(const Ref<AvatarCustomizationInventoryUI>& p_item) const {
    const AvatarCustomData& look = avatarData->customization;
    const Shared<ItemVO>& item = p_item->itemData;
    const auto skin = item.As<AvatarSkinVO>();
    // What is not a skin counts as chosen while the avatar wears it. Skin tones and face paints
    // are compared with the one stored in the customization instead.
    if (!skin) return avatarData->HasItem(item.As<AccessoriesVO>());
    if (skin->partType != AccessoriesType::HEAD_WARPAINT) return skin == look.skin;
    // Without a stored face paint, the entry whose texture name is empty is marked, so this list
    // has a mark for the bare face too.
    return look.facePaint ? skin == look.facePaint : skin->texture.empty();  // the face without paint
}

// Passes the choice to the editor, and then reads it back from the avatar. It may differ from the touched item: without a hairstyle the first one
// comes back, and a skin cannot be deselected.
void AvatarCustomizationInventoryPanel::OnSelectInventory(AvatarCustomizationInventoryUI& p_item) {
    (currentInventoryItem == &p_item ? EventUnSelectInventory : EventSelectInventory)(p_item);
    // Also renews currentInventoryItem, which decides whether the next touch on the same entry
    // puts the item on or takes it off.
    ShowChoice();
}

// ---- Colors

// The item kinds in KEPT can be colored only while the avatar is new.
bool AvatarCustomizationInventoryPanel::MayColor() const {
    using enum AccessoriesType;
    constexpr AccessoriesType KEPT[] = {HEAD_HAIRSTYLE, TOP_TSHIRT,   TOP_LONGSLEEVES, TOP_HOODIE,
                                        BOTTOM_SHORTS,  BOTTOM_PANTS, BOTTOM_SKIRT,    BOTTOM_LEGGINGS};
    const ModelPartType part = FindPartToColor();
    if (part == ModelPartType::FACE_PAINT)
        return type == HEAD_WARPAINT && avatarData->customization.facePaint && avatarData->customization.facePaint->isChangeColor();
    // From here on the part is one that an item covers, so the answer depends on the item worn
    // there, which need not come from this list.
    const Shared<AccessoriesVO> worn = avatarData->GetAddedPart(part);
    if (!worn) return isInitialCustomization && part == ModelPartType::EYEBROW;  // every avatar has eyebrows
    // An item that covers several parts is colored through the first of them; for its other parts
    // the picker stays hidden.
    if (!worn->isUsingColors || worn->partTypes.front() != part) return false;
    // A worn T-shirt that uses colors gets the picker while the avatar is new, but not later, as
    // TOP_TSHIRT is in KEPT. An item of a type outside KEPT can still be colored later, as long as
    // an entry of this list is selected.
    return isInitialCustomization || (currentInventoryItem && !Contains(KEPT, type));
}

// Returns the color that the player has chosen, or else that of the item's own material.
Color AvatarCustomizationInventoryPanel::FindColor() const {
    const AvatarCustomData& look = avatarData->customization;
    const ModelPartType part = FindPartToColor();
    const Shared<AccessoriesVO> worn = avatarData->GetAddedPart(part);
    const Ref<SceneObject> model = worn ? worn->GetTemplate(look.bodyType) : nullptr;
    // The stored color wins if the player has set one. Hair and eyebrows take it in any case, and
    // so does a part without a model to read from.
    if (!model || look.GetPartColor(part) || part == ModelPartType::HAIR || part == ModelPartType::EYEBROW) return look.GetColor(part);
    // Stops at the first surface that has a material; the surfaces after it are not asked.
    for (const auto& surface : model->GetAllInChildren<SurfaceRenderer>())
        if (!surface->materials.empty() && surface->materials.front()) return surface->materials.front()->GetColor("_ColorR");
    return {};
}

// Returns the slot that the color picker changes: that of the selected item, or else that of the items in this list.
ModelPartType AvatarCustomizationInventoryPanel::FindPartToColor() const {
    // With nothing selected, the first entry stands for the whole list, so an empty list is the
    // case in which no part can be named.
    if (inventoryItemList.empty()) return ModelPartType::NONE;
    const Shared<ItemVO>& item = (currentInventoryItem ? currentInventoryItem : inventoryItemList.front())->itemData;
    // This holds for skin tones as well, but MayColor then demands the type HEAD_WARPAINT, so
    // their list shows no picker.
    if (item.As<AvatarSkinVO>()) return ModelPartType::FACE_PAINT;
    const auto worn = item.As<AccessoriesVO>();
    return worn && !worn->partTypes.empty() ? worn->partTypes.front() : ModelPartType::NONE;
}

// ---- AvatarCustomizationHeadsetPanel

void AvatarCustomizationHeadsetPanel::GenerateInventory() {
    // The ears skip the inventory check and are added before the base class runs, so its empty
    // state stays hidden if there are ears but no headsets.
    for (const Shared<AccessoriesVO>& item : earsVO) AddView(item, *ears);
    AvatarCustomizationInventoryPanel::GenerateInventory();
}

bool AvatarCustomizationHeadsetPanel::IsListed(const ItemVO& p_item) const {
    // Ears that the player also owns would otherwise appear twice, in the row and in the list
    // below it.
    const bool isInRow = std::ranges::any_of(earsVO, [&](const auto& p_ears) { return p_ears->id == p_item.id; });
    return !isInRow && AvatarCustomizationInventoryPanel::IsListed(p_item);
}

// ---- AvatarCustomizationFacePanel

void AvatarCustomizationFacePanel::GenerateInventory() {
    // Does not call the base class: this panel consists of shapes from the configuration, not of
    // items from the inventory.
    if (!blendshapeConfig) return;
    AddForms(eyes, blendshapeConfig->eyes, blendshapeConfig->eyesVO);
    AddForms(noses, blendshapeConfig->noses);
    AddForms(jaws, blendshapeConfig->jaw);
    AddForms(mouth, blendshapeConfig->mouth);
}

void AvatarCustomizationFacePanel::AddForms(const Ref<SceneObject>& p_container, const std::vector<BlendShapeGroupValue>& p_forms,
                                            const Shared<ItemVO>& p_item) {
    // A face panel may have containers for just some of the lists; the others are skipped.
    if (!p_container) return;
    for (const BlendShapeGroupValue& form : p_forms) {
        auto& view = AddItem<AvatarCustomizationBlendshapeUI>(*p_container);
        view.SetBlendShapeValue(form);
        if (p_item) view.SetItemData(p_item);
        inventoryItemList.push_back(&view);
    }
}

// A face need not store every weight. An index that is missing counts as 0.
static float WeightOf(const BlendShapeGroupValue& p_face, int p_index) {
    for (const auto& [index, value] : p_face.blendshapes)
        if (index == p_index) return value;
    return 0;
}

constexpr int CHEEK = 20, CHIN = 21;

// The inverse of FormAt. With limits of 20 and 80, a weight of 50 gives (50 - 20) / (80 - 20) =
// 0.5, and FormAt turns 0.5 back into 50. The two limits must differ, because their difference is
// the divisor.
static float SliderValue(const Vector2& p_limit, float p_weight) { return (p_weight - p_limit.x) / (p_limit.y - p_limit.x); }
static BlendShapeGroupValue FormAt(int p_index, const Vector2& p_limit, float p_sliderValue) {
    return {"", {{p_index, Lerp(p_limit.x, p_limit.y, p_sliderValue)}}};
}

void AvatarCustomizationFacePanel::ShowChoice() {
    const BlendShapeGroupValue& face = avatarData->customization.headBlendshape;
    for (auto& view : LiveList(inventoryItemList)) {
        // The cast relies on AddForms, which fills this list with AvatarCustomizationBlendshapeUI
        // entries alone.
        const auto& form = static_cast<AvatarCustomizationBlendshapeUI&>(view).blendShapeValue.blendshapes;
        // All weights of the shape must match exactly. A shape with 100 at index 3 and 0 at index
        // 4 is marked on a face that stores just the 100, since the missing weight reads as 0.
        const bool isWorn = std::ranges::all_of(form, [&](const auto& p_value) { return WeightOf(face, p_value.index) == p_value.value; });
        view.SetSelected(isWorn, false);
    }
    if (colorPicker) colorPicker->SetColor(avatarData->customization.GetColor(FindPartToColor()), false);
    if (chinLength) chinLength->Set(SliderValue(blendshapeConfig->chinLimit, WeightOf(face, CHIN)), false);
    if (cheekShape) cheekShape->Set(SliderValue(blendshapeConfig->cheekLimit, WeightOf(face, CHEEK)), false);
}

void AvatarCustomizationFacePanel::OnSelectInventory(AvatarCustomizationInventoryUI& p_item) {
    // Unlike in the base class, a second touch applies the shape again and does not take it off.
    // The change has to precede ShowChoice, which reads the weights from the avatar.
    SetCharacterBlendShape(static_cast<AvatarCustomizationBlendshapeUI&>(p_item).blendShapeValue);
    EventSelectInventory(p_item);
    ShowChoice();
}

// The form holds the single index CHIN, so the slider reports no other weight of the face.
void AvatarCustomizationFacePanel::OnChangeChin(float p_value) { SetCharacterBlendShape(FormAt(CHIN, blendshapeConfig->chinLimit, p_value)); }
void AvatarCustomizationFacePanel::OnChangeCheek(float p_value) { SetCharacterBlendShape(FormAt(CHEEK, blendshapeConfig->cheekLimit, p_value)); }
void AvatarCustomizationFacePanel::OnRelease() { Audio::Play("dari_avatarmanage_slider"); }

}  // namespace game
