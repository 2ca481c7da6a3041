/*
 * Opens the shop at a tapped item, and shows that item with its price on a stand. Both classes sit
 * on one scene object: the display takes itemVO from the action but looks up the shop data itself.
 * Its copy of the model is scaled and centred by what is drawn.
 */
#include "game/world/objects/actions/WorldActionShopItem.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "engine/render/Renderer.h"
#include "game/world/realm/WorldController.h"

namespace game {

REGISTER(WorldActionShopItem)
REGISTER(ShopItemDisplay)

void WorldActionShopItem::EventOnSelect(int) {
    if (WorldController::instance && WorldController::instance->isBuilding()) return;  // the shop would take the builder's place
    // A lookup that finds nothing is tried again at the next tap.
    if (!itemShopData && itemVO) itemShopData = ShopManager::GetItemShop(itemVO->id);
    if (itemShopData && !itemShopData->isCommingSoon) ShopManager::SelectItem(itemShopData, true, "");
}

// Returns the bounds of all renderers of a model, in world space.
static Bounds DrawnBounds(const SceneObject& p_model) {
    const auto renderers = p_model.GetAllInChildren<SurfaceRenderer>();
    // A model that draws nothing gets a box of nonzero size, since the scale is divided by its
    // longest side.
    Bounds box = renderers.empty() ? Bounds::Around(p_model.position(), Vector3::ONE) : renderers.front()->bounds();
    for (const Ref<SurfaceRenderer>& renderer : renderers) box.Include(renderer->bounds());
    return box;
}

void ShopItemDisplay::OnStart() {
    const Ref<WorldActionShopItem> offer = object().Get<WorldActionShopItem>();
    const Shared<ItemShopData> shopData = offer->itemVO ? ShopManager::GetItemShop(offer->itemVO->id) : nullptr;
    lblPrice->text = shopData ? FormatNumber(shopData->GetDiscountedPrice(), "#,##0.##") : "-";
    const Ref<SceneObject> original = offer->itemVO ? offer->itemVO->modelTemplate() : nullptr;
    if (!original) return;
    SceneObject& model = original->Instantiate(*holder);
    for (const Ref<Collider>& collider : model.GetAllInChildren<Collider>()) collider->enabled = false;
    const Vector3 size = DrawnBounds(model).size();
    // With a modelSize of 0.7, a model of 2 x 1 x 0.5 is scaled by 0.35.
    model.SetLocalScale(model.localScale() * (modelSize / std::max({size.x, size.y, size.z})));
    // Measured again, because scaling moves the middle of a model that lies off its pivot.
    model.SetPosition(model.position() + holder->position() - DrawnBounds(model).center());
}

}  // namespace game
