/*
 * Puts ingredients together on plates, bowls and doughs, and decides which ones still fit.
 * Dropping an item on a plate or bowl only sends an action; SyncActionMixIngredients then tests
 * again and lets MixedIngredients change the contents. SetIngredients derives the dish, the icons
 * and the looks from ingredientsOn, both after an addition and when RestoreMixed rebuilds an item
 * from its record.
 */
#include "game/minigames/restaurant/kitchen/MixedItem.h"

#include <algorithm>

#include "engine/data/Contains.h"
#include "engine/object/Register.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/GrillSlot.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/orders/FoodMenuController.h"

namespace game::restaurant {

REGISTER(MixedItem)
REGISTER(SushiPlateItem)
REGISTER(RamenBowlItem)

static void ShowNamed(const std::vector<Ref<SceneObject>>& p_objects, const std::vector<std::string>& p_names) {
    // Objects that are not named are switched off, so one call replaces the whole earlier look.
    for (const Ref<SceneObject>& object : p_objects) object->SetActive(Contains(p_names, object->name));
}

bool MixedItem::CheckIsAvailable(const std::string& p_name) const { return Contains(ingredientsOn, p_name); }

bool MixedItem::HasAllFor(const MenuIngredientsVO& p_dish) const {
    return std::ranges::all_of(p_dish.IngredientsData,
                               [this](const Shared<IngredientsVO>& p_ingredient) { return CheckIsAvailable(p_ingredient->IngredientsName); });
}

bool MixedItem::CanTake(const KitchenItem& p_item) const {
    const std::string name = p_item.mixName();
    const auto hasIcon = [&name](const Ref<SceneObject>& p_icon) { return p_icon->name == name; };
    return !name.empty() && !CheckIsAvailable(name) && IsAllowed(name) && std::ranges::any_of(ingredientsImg, hasIcon);
}

bool MixedItem::IsHinted(const KitchenItem& p_item) const {
    // Asks the menu about a copy of the list as it would be afterwards. CanTake may be true while
    // this is false; the item is then accepted, but no arrow leads to it.
    Names names = ingredientsOn;
    names.push_back(p_item.mixName());
    return receipeController->foodMenuController().CanBecomeDish(names);
}

void MixedItem::SetIngredients(const Names& p_names) {
    ingredientsOn = p_names;
    // Needs the new list. If the combination is not on the menu, dish becomes null and dishName
    // empty.
    dish = receipeController->foodMenuController().GetMenuData(ingredientsOn);
    uiHandlerObj->SetActive(!ingredientsOn.empty());
    ShowNamed(ingredientsImg, ingredientsOn);
    SetFlavor();
}

void MixedItem::SetFlavor() {
    ShowNamed(flavorStages, ingredientsOn);
    bool isComplete = false;
    for (const Ref<SceneObject>& look : Completed) {
        // Each look must bear the name of a dish on the menu, since the result is dereferenced.
        // HasAllFor ignores extras, so the look for a and b stays on when c is added, and several
        // looks can be on at once.
        look->SetActive(HasAllFor(*receipeController->foodMenuController().GetMenuData(look->name)));
        isComplete = isComplete || look->isActiveSelf();
    }
    parts->SetActive(!isComplete);
}

void MixedItem::MixedIngredients(KitchenItem& p_item, const std::string& p_userName) {
    // The contents may have changed since the item was dropped: if two players bring the same
    // ingredient, the second action ends here and that item remains.
    if (!CanTake(p_item)) return;
    Names names = ingredientsOn;
    names.push_back(p_item.mixName());
    SetIngredients(names);
    // Comes after SetIngredients, because PlayAdded counts what is on the item by now.
    PlayAdded(names.back());
    const bool isMe = receipeController->IsMe(p_userName);
    receipeController->RemoveObject(p_item, isMe);
    // If two players add something at once, each has saved the item without the other one's ingredient, so both save it again.
    if (isMe || receipeController->IsMe(lastCook)) receipeController->SaveItem(*this);
    if (isMe) SaveAdded(p_item.id());
    // Set only after the saving, whose test needs the previous cook: if A adds something and then
    // B, the clients of both save.
    lastCook = p_userName;
    if (!receipeController->gameController->CheckIfHoldingItem(p_userName))
        receipeController->ShowGesture(p_userName, &RestaurantGameController::SetAnimDeco);
}

void MixedItem::PlayAdded(const std::string&) const {
    receipeController->Play("cooking_assembleingredients", &object());
    // Sounds again for each further ingredient: on a plate with the second and the third, on a
    // bowl from the fourth on.
    if (ingredientsOn.size() >= completeSize()) receipeController->Play("cooking_assemblecomplete");
}

std::string MixedItem::dishName() const { return dish ? dish->foodName : ""; }

void ReceipeController::SyncActionMixIngredients(GameActionDAO& p_action) {
    const auto mixed = GetTrackingObject<MixedItem>(p_action.name);
    const auto item = GetTrackingObject(p_action.otherTarget);
    // Either object may be gone by now. IsFreeFor gives the same answer on all clients, so they
    // agree on whether the item is used up.
    if (mixed && item && item->IsFreeFor(p_action.user)) mixed->MixedIngredients(*item, p_action.user);
}

void ReceipeController::RestoreMixed(const char* p_template, const ReceipeData& p_record, const std::vector<std::string>& p_ingredients) {
    auto& mixed = RestoreItem<MixedItem>(p_template, p_record);
    Play("cooking_grabplate", &mixed.object());
    // Bypasses CanTake and takes over the recorded list as a whole, in its order.
    mixed.SetIngredients(p_ingredients);
    mixed.PlayAdded("");
    mixed.Drop();
}

// ---- Plates

bool SushiPlateItem::IsAllowed(const std::string& p_name) const { return FoodMenuController::CheckSushiSpecialCondition(ingredientsOn, p_name); }

// Accepts beef and mushrooms only as skewers.
bool SushiPlateItem::CanTake(const KitchenItem& p_item) const {
    const bool isSkewer = dynamic_cast<const GrilledItem*>(&p_item) != nullptr;
    // The equality works both ways: loose beef gives false == true and is refused, as is a skewer
    // of something that is not grillable. Other loose ingredients give false == false and go on to
    // the common tests.
    return isSkewer == FoodMenuController::IsGrillable(p_item.mixName()) && MixedItem::CanTake(p_item);
}

// Changes nothing yet; the item remains until the action is handled, which happens on this client
// too.
void SushiPlateItem::Take(KitchenItem& p_item) { receipeController->syncGameAction->MakeSushi(id(), p_item.id()); }

std::string SushiPlateItem::ToRecord() const {
    // The empty kind leaves two commas side by side, as in id,,owner,x,y,z,a+b. Without
    // ingredients the text ends after z.
    auto record = NewRecord<FoodPlate>("");
    record.foodIngredients = ingredientsOn;
    return record.ToString();
}

void ReceipeController::Restore(const FoodPlate& p_record) { RestoreMixed(SushiPlateItem::TEMPLATE, p_record, p_record.foodIngredients); }

// ---- Bowls

bool RamenBowlItem::IsAllowed(const std::string& p_name) const { return FoodMenuController::CheckRamenSpecialCondition(ingredientsOn, p_name); }
void RamenBowlItem::Take(KitchenItem& p_item) { receipeController->syncGameAction->MakeRamen(id(), p_item.id()); }

std::string RamenBowlItem::ToRecord() const {
    // The text has the same layout as that of a plate; only listKey tells which of the two it is.
    auto record = NewRecord<FoodBowl>("");
    record.foodIngredients = ingredientsOn;
    return record.ToString();
}

void ReceipeController::Restore(const FoodBowl& p_record) { RestoreMixed(RamenBowlItem::TEMPLATE, p_record, p_record.foodIngredients); }

}  // namespace game::restaurant
