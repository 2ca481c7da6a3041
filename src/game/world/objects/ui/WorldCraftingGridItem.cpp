/*
 * Swaps the model in a crafting cell for a copy of the given item's template, and passes a
 * selection of the cell on to its callback.
 */
#include "game/world/objects/ui/WorldCraftingGridItem.h"

#include "engine/object/Register.h"
#include "game/core/LayerHelper.h"

namespace game {

REGISTER(WorldCraftingGridItem)

void WorldCraftingGridItem::SetGridItem(const Shared<ItemVO>& p_item) {
    item = p_item;
    if (itemObject) itemObject->Destroy();
    // Cleared before the early return, so a cell without a model keeps no reference to the
    // destroyed one.
    itemObject = nullptr;
    const Ref<SceneObject> model = item ? item->modelTemplate() : nullptr;
    if (!model) return;
    itemObject = &model->Instantiate(object());
    const ItemLocalTransform& place = item->craftingTransform;
    itemObject->SetLocalPosition(place.positionOffset);
    itemObject->SetLocalRotation(Quaternion::FromEuler(place.rotationOffset));
    itemObject->SetLocalScale(place.scaleOffset);
    itemObject->SetLayer(LayerHelper::LAYER_UI, SceneObject::Below::ALL);
}

void WorldCraftingGridItem::OnUISelectThis() {
    Parent::OnUISelectThis();
    EventSelectGridItem(*this);
}

}  // namespace game
