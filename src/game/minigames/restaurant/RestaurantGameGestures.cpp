// The gestures of players in a restaurant. The kitchen and the orders call them on every client, for any player.

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/LayerHelper.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/OvenSlot.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/orders/FoodMenuController.h"
#include "game/minigames/restaurant/orders/OrderSystemController.h"
#include "game/minigames/restaurant/staff/AwardController.h"

namespace game::restaurant {

// UseTool gives a new tool one of these names, and StopAnimation looks for the same two below the
// player, so a tool under another name would never be put away.
static constexpr const char *KNIFE = "MYKNIFE", *ROLLING_PIN = "MYPIN";

// Returns null for a missing player and for one whose model has not loaded. Callers then skip the
// animation but can still move the player or handle the tool.
static Ref<ModelCharacterController> ModelOf(const RestaurantGameController::Player& p_player) {
    return p_player && p_player->isModelLoaded() ? p_player->character->modelController : nullptr;
}

// ---- Services for the kitchen

bool RestaurantGameController::isRestrictDistanceAction(float p_distance, const SceneObject& p_object) const {
    // Without a local player everything counts as too far away. The limit itself is still within
    // reach: for 2 metres, a distance of 2 gives false and 2.1 gives true.
    return !mainPlayer() || mainPlayer()->GetUserDistance(p_object) > p_distance;
}

// Returns the point just before what the finger points at, since food would fall into a cupboard. Cooks are not in the way of the board behind them.
Vector3 RestaurantGameController::GetInputControlRayHitPos() const {
    constexpr float GAP = 0.03f;  // metres
    const InputController& input = *inputController;
    Hit hit = input.raycastHit;
    // The hit is tested first because its collider is read next. Only a player beyond the KITCHEN
    // line is looked through; one on the customers' side still stops the ray.
    if (hit && hit.collider->object().layer == LayerHelper::LAYER_PLAYER && hit.point.z > KITCHEN) {
        const LayerMask others = input.raycastLayerMask & ~LayerMask{LayerHelper::LAYER_PLAYER};
        // The same ray is cast again without the player layer. If it meets nothing else, the hit
        // on the player stands.
        if (const Hit behind = Physics::CastRay(input.currentRay, input.raycastDistance, others, Triggers::IGNORE)) hit = behind;
    }
    // The point moves along the surface normal, not back along the ray. On a level board at height
    // 0.9 the result is at 0.93.
    return hit.point + hit.normal * GAP;
}

// While something is held, the input controller's flag stays as it was, whatever p_active says.
void RestaurantGameController::activeDrag(bool p_active, bool p_holding) {
    if (!p_holding) inputController->SetHasActiveObject(p_active);
}
void RestaurantGameController::SetMonitorAnim(const std::string& p_userName, int p_monitor) {
    syncGameAction->SendMonitorPress(p_userName, p_monitor);
}

// ---- Gestures

void RestaurantGameController::AnimPosObj(const Player& p_player, const Ref<SceneObject>& p_station) {
    if (!p_station || p_player->locomotion()->isSit) return;  // a seated waiter reaches the monitor from the chair
    // This reads the player unchecked, so callers must rule out null before they pass a station.
    p_player->object().SetPlace(p_station->position(), p_station->rotation());
    p_player->locomotion()->StopMovement(true);
}

// The gesture needs a loaded model but the move does not, so a player whose model is still loading
// is placed at the station all the same.
void RestaurantGameController::PlayCookAction(const Player& p_player, AnimCookId p_gesture, const Ref<SceneObject>& p_station) {
    if (const Ref<ModelCharacterController> model = ModelOf(p_player)) model->CookAction(p_gesture);
    if (p_player) AnimPosObj(p_player, p_station);
}

void RestaurantGameController::SetAnimChop(const Player& p_player, const Ref<SceneObject>& p_station) {
    PlayCookAction(p_player, AnimCookId::CHOP, p_station);
    UseTool(p_player, KNIFE, receipeController->knifePrefab, {0.16f, -0.04f, -0.12f}, {90, 0, 0});
}
void RestaurantGameController::SetAnimRoll(const Player& p_player, const Ref<SceneObject>& p_station) {
    PlayCookAction(p_player, AnimCookId::ROLLING, p_station);
    UseTool(p_player, ROLLING_PIN, receipeController->rollingPinPrefab, {0.2371092f, -0.1548843f, -0.1044835f}, {28.44431f, 77.69837f, 83.31941f});
}
void RestaurantGameController::SetAnimMold(const Player& p_player, const Ref<SceneObject>& p_station) {
    PlayCookAction(p_player, AnimCookId::MOLD, p_station);
}
void RestaurantGameController::SetAnimPress(const Player& p_player, const Ref<SceneObject>& p_station) {
    PlayCookAction(p_player, AnimCookId::PRESS, p_station);
}
void RestaurantGameController::SetAnimDeco(const Player& p_player, const Ref<SceneObject>& p_station) {
    PlayCookAction(p_player, AnimCookId::DECO, p_station);
}

// Shows a tool in the player's hand. It is created once for each player, and hidden between two uses.
void RestaurantGameController::UseTool(const Player& p_player, const char* p_name, const TemplatePath& p_template, const Vector3& p_position,
                                       const Vector3& p_rotation) {
    if (!p_player) return;
    // The search must also find a hidden tool, as StopAnimation leaves it inactive below the
    // player.
    Ref<SceneObject> tool = p_player->object().FindBelow(p_name);
    if (!tool && !p_template.empty()) {
        tool = &Templates::Find(p_template)->Instantiate(p_player->object());
        // Without this name the next call would not find the tool and would create a second one.
        tool->name = p_name;
    }
    if (!tool) return;
    tool->SetActive(true);
    const Shared<HoldItemDAO> item = HoldItemDAO::GetNewDAO();
    item->target = tool;
    item->positionOffset = p_position;
    item->rotationOffset = p_rotation;
    p_player->SetHoldItem(item);
}

void RestaurantGameController::StopAnimation(const Player& p_player) {
    if (!p_player) return;
    if (const Ref<ModelCharacterController> model = ModelOf(p_player)) {
        model->StopCookAction();
        model->StopHandAction();
    }
    // Only an active tool is in use. Skipping hidden ones keeps UnHoldItem from being called for a
    // player who has neither tool out.
    for (const char* name : {KNIFE, ROLLING_PIN})
        if (const Ref<SceneObject> tool = p_player->object().FindBelow(name); tool && tool->isActive()) {
            p_player->UnHoldItem(false);
            // Back under the player's own object, the tool can be found by the next UseTool.
            tool->SetParent(&p_player->object());
            tool->SetActive(false);
        }
}

void RestaurantGameController::AnimRaiseHand(bool p_raise, const std::string& p_userName, const Ref<SceneObject>& p_station) {
    const Player player = GetPlayer(p_userName);
    if (!player) return;
    // Lowering the hand also ends any cooking gesture and puts the tools away. The station is not
    // used then.
    if (!p_raise) return StopAnimation(player);
    if (const Ref<ModelCharacterController> model = ModelOf(player)) model->HandAction(AnimHandActionId::RAISEHAND);
    AnimPosObj(player, p_station);
}

// ---- Eating

void RestaurantGameController::ReceivedOrder(KitchenItem& p_dish, const Player& p_player, const std::string& p_userName) {
    // The name is copied now because it is still needed after RemoveObject has taken the dish.
    const std::string food = p_dish.dishName();
    const bool isAwaited = p_player && p_player->locomotion()->isSit && orderSystemController->IsThisYourFood(food, p_userName);
    // If the dish was served just as the local guest got up, the others have seen them eat it. It is still owed.
    if (!isAwaited && IsMe(p_userName) && orderSystemController->IsOwed(food)) return receipeController->RemoveObject(p_dish, true);
    // A dish that this guest has not ordered, or that reaches them while they stand, is left alone
    // and counts for nobody.
    if (!isAwaited) return;
    if (dynamic_cast<const FoodItem*>(&p_dish)) Audio::Play("piz_pizzabox_success", &object());
    // The server and the cook may be different players, so each is credited by name. Both names
    // are read before the dish is removed.
    CountWork(p_dish.CurrentUsername, AwardController::SERVED);
    if (foodMenu->GetMenuData(food)) CountWork(p_dish.owner, AwardController::COOKED);  // a drink needs no cook
    receipeController->RemoveObject(p_dish, p_player->isMe());
    StartRoutine(Eat(p_player, foodMenu->Find(food)));
    orderSystemController->RemoveOrderFromList(food, p_userName);
}

// Shows how the guest eats or drinks. The kitchen has removed its own item; a drink is shown in the guest's hand, and a dish in front of them.
Routine RestaurantGameController::Eat(Player p_player, Shared<KitchenVO> p_food) {
    // The player and the food are taken by value because the routine outlives the call that
    // started it; references could dangle after the wait.
    constexpr float EATING_SECONDS = 1.5f, TABLE_HEIGHT = 0.82f;
    // Gelato is an IngredientsVO like the drinks, but it gets the eating gesture.
    const bool isDrink = p_food->name().find("Gelato") == std::string::npos && p_food.As<IngredientsVO>();
    SceneObject& served = Templates::Find(p_food->sprite)->Instantiate(object());
    if (const Ref<ModelCharacterController> model = ModelOf(p_player)) model->Eat(isDrink ? AnimEatId::DRINK : AnimEatId::FOOD);
    // The type decides here, not isDrink, so gelato is held in the hand too.
    if (p_food.As<IngredientsVO>()) {
        const Shared<HoldItemDAO> item = HoldItemDAO::GetNewDAO();
        item->target = &served;
        item->animHold = AnimHoldId::DRINK;
        p_player->SetHoldItem(item);
    } else {
        // A guest at (2, 0, 3) facing +z with a plate distance of 0.5 gets the dish at (2, 0.82,
        // 3.5). The guest's own height is ignored.
        const Vector3 place = p_player->object().position() + p_player->object().forward() * kind().plateDistance;
        served.SetPlace({place.x, TABLE_HEIGHT, place.z}, p_player->object().rotation());
    }
    // Player and item may both be gone when the wait ends, so each is tested through a Ref before
    // use.
    const Ref<SceneObject> eaten = &served;
    co_await Seconds(EATING_SECONDS);
    if (p_player && p_food.As<IngredientsVO>()) p_player->UnHoldItem(true);
    if (eaten) eaten->Destroy();
}

}  // namespace game::restaurant
