// What the local player can touch in a restaurant besides the kitchen: chairs, order monitors, raised hands, extinguishers, fires, the exit and other
// players.

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/physics/RigidBody.h"
#include "game/character/CharacterLocomotion.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldUIEventId.h"
#include "game/minigames/restaurant/RestaurantCamera.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/RestaurantViewControl.h"
#include "game/minigames/restaurant/kitchen/FireExtinguisher.h"
#include "game/minigames/restaurant/kitchen/HeatingSlot.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/orders/OrderDisplays.h"
#include "game/minigames/restaurant/orders/OrderSystemController.h"
#include "game/minigames/restaurant/orders/ServingStations.h"
#include "game/minigames/restaurant/screens/LocalMainbHUD.h"
#include "game/minigames/restaurant/staff/ChairManager.h"
#include "game/minigames/restaurant/staff/ExitDoor.h"
#include "game/minigames/restaurant/staff/ProfessionController.h"

namespace game::restaurant {

void RestaurantGameController::OnFrame() {
    Parent::OnFrame();
    if (isGameOver || !gatewayHandler || !gatewayHandler->isRoomStatePlaying || !inputController->isAllowInput) return;
    if (inputController->isMainTouchBegin) {
        const bool isOnWorld = !inputController->isOverUI && !inputController->isDoubleTap && inputController->raycastHitCollider;
        pressed = isOnWorld ? &inputController->raycastHitCollider->object() : nullptr;
        if (!inputController->isOverUI && CheckIfHoldingItem(userName())) HandleSpray();
    }
    if (inputController->isMainTouchRelease && !inputController->isBigMovement())
        if (const Ref<SceneObject> tapped = std::exchange(pressed, nullptr)) HandleTap(*tapped);
}

// Handles a tap, and no drag: a drag that begins on one of these objects only turns the camera.
void RestaurantGameController::HandleTap(SceneObject& p_tapped) {
    if (const Ref<GameChair> chair = p_tapped.Get<GameChair>()) SelectSeat(*chair);
    if (p_tapped.Get<MonitorSlot>()) SendOrderToKitchen(p_tapped);
    if (const Ref<OrderHand> hand = p_tapped.Get<OrderHand>()) SetGreetingDialogueAction(*hand);
    const Ref<FireExtinguisher> wanted = p_tapped.GetInChildren<FireExtinguisher>();  // on its stand, or in the hand of a player
    if (wanted && wanted->isFree()) {
        SendActionFireExtinguisher(userName(), wanted->object().name, HOLD);
        Audio::Play(kind().clickSound);
    }
    if (p_tapped.Get<ExitDoor>()) PlayerExitGame(p_tapped);
    if (const Player player = p_tapped.Get<RestaurantPlayerController>()) ShowCard(*player);
}

// Nobody's work is interrupted. Cooks reach past each other to food, stations and flames, a waiter taps the hand over a guest, and a finger may rest
// on a player while another one walks.
void RestaurantGameController::ShowCard(const RestaurantPlayerController& p_player) const {
    const bool isCalled = orderSystemController->CheckIfAlreadyOrdering(p_player.userName()) && MayGreet(p_player.userName());
    if (isCalled || receipeController->isTouched() || CheckIfHoldingItem(userName()) || inputController->isLongPress()) return;
    EventManager::DispatchEvent(WorldUIEventId::SHOW_PLAYER_PREVIEW, PanelState::SHOW, p_player.userData);
}

// A touch on a station, or on the flames over it, turns the player to it and sprays. A touch on anything else but the ground stops that.
void RestaurantGameController::HandleSpray() {
    const LayerMask flames{LayerHelper::LAYER_IGNORE_RAYCAST};
    const Hit hit = Physics::CastRay(inputController->currentRay, inputController->raycastDistance, flames, Triggers::HIT);
    const Ref<SceneObject> touched = hit ? &hit.collider->object() : pressed;
    if (!touched || touched->name == "Terrain") return;
    if (const Ref<HeatingSlot> station = touched->GetInParents<HeatingSlot>()) {
        SceneObject& player = mainPlayer()->object();
        player.SetForward((station->hintPosition() - player.position()).flat());
        SendActionAimFireExtinguisher(userName(), TURN_ON);
    } else if (isOnFireExtinguisher) {
        SendActionAimFireExtinguisher(userName(), TURN_OFF);
    }
}

// ---- Seats

void RestaurantGameController::SelectSeat(GameChair& p_chair) {
    constexpr float REACH = 4;
    if (p_chair.isTaken() || CheckIfSitting() || receipeController->IsTooFar(REACH, p_chair.object())) return;
    viewControl->mainHUD->ShowLeaveBtn(true);
    mainPlayer()->object().SetPlace(p_chair.object().position(), p_chair.object().rotation());
    cameraController->LookAtMeal(p_chair.object());
    mainPlayer()->syncTransform->ForceSyncData();  // so that the others know where before they know that the player sits
    syncGameAction->SendSitAction(userName(), SIT_DOWN);
    SitDown(*mainPlayer());
    PlayerUpdateUserVariable(IS_SIT, true);
}

void RestaurantGameController::LeaveSeat() {
    viewControl->mainHUD->ShowLeaveBtn(false);
    syncGameAction->SendSitAction(userName(), STAND_UP);
    StandUp(*mainPlayer());
    cameraController->LookIntoCorner(mainPlayer()->object());
    PlayerUpdateUserVariable(IS_SIT, false);
}

// The local player has sat down or got up already. If the server has relayed somebody else on the same chair first, they get up again.
void RestaurantGameController::SyncActionSit(GameActionDAO& p_action) {
    const Player player = GetPlayer(p_action.target);
    if (!player) return;
    if (player->isMe()) {
        constexpr float WIDTH = 0.3f;
        const auto isHere = [&player](const Player& p_other) {
            const bool isSeated = !p_other->isMe() && p_other->locomotion()->isSit;
            return isSeated && Distance(p_other->syncTransform->lastPos, player->object().position()) < WIDTH;
        };
        if (CheckIfSitting() && std::ranges::any_of(allPlayers(), isHere)) LeaveSeat();
    } else if (p_action.name == SIT_DOWN) {
        SitDown(*player);
    } else if (p_action.name == STAND_UP) {
        StandUp(*player);
    }
}

void RestaurantGameController::SitDown(RestaurantPlayerController& p_player) {
    constexpr float SEATED_MASS = 10000;
    RigidBody& body = *p_player.object().Get<RigidBody>();
    if (!p_player.locomotion()->isSit) p_player.locomotion()->SetSitAction(true, true);
    body.mass = SEATED_MASS;
    body.velocity = body.angularVelocity = {};
    body.Sleep();
}

void RestaurantGameController::StandUp(RestaurantPlayerController& p_player) {
    constexpr float STANDING_MASS = 10;
    RigidBody& body = *p_player.object().Get<RigidBody>();
    if (p_player.locomotion()->isSit) p_player.locomotion()->SetSitAction(false, true);
    body.mass = STANDING_MASS;
    body.isKinematic = false;
    chairManager->LeaveChair(p_player.userName());
    orderSystemController->RemovedOrderFromList(p_player.userName());
}

// ---- Orders, and the way out

void RestaurantGameController::SendOrderToKitchen(SceneObject& p_monitor) {
    const bool hasOrder = !orderSystemController->carriedList.empty();
    if (hasOrder && !receipeController->IsTooFar(kind().monitorRange, p_monitor)) orderSystemController->OnSelectOrder(p_monitor);
}

bool RestaurantGameController::MayGreet(const std::string& p_guest) const {
    return !IsMe(p_guest) && professionController->isPlayerStaff(userName()) && !orderSystemController->isBusy();
}

void RestaurantGameController::SetGreetingDialogueAction(OrderHand& p_hand) {
    if (MayGreet(p_hand.userName) && !receipeController->IsTooFar(kind().handRange, p_hand.object()))
        orderSystemController->SendActionOrderingDialogue(userName(), p_hand.userName);
}

void RestaurantGameController::PlayerExitGame(SceneObject& p_exit) {
    constexpr float REACH = 2;
    if (!receipeController->IsTooFar(REACH, p_exit)) RequestQuitGame();
}

// ---- Fire extinguishers

void RestaurantGameController::SendActionFireExtinguisher(const std::string& p_userName, const std::string& p_extinguisher, const char* p_status) {
    constexpr float REACH = 4;
    std::string holder;
    if (p_status == std::string_view(HOLD)) {
        const Ref<FireExtinguisher> wanted = FindFireExtinguishers(p_extinguisher);
        if (!wanted || CheckIfHoldingItem(p_userName) || receipeController->IsTooFar(REACH, wanted->object())) return;
        holder = wanted->carrier();
    }
    syncGameAction->HoldFireExtinguisher(p_userName, p_extinguisher, p_status, holder);
}

void RestaurantGameController::DropFireExtinguisher() { SendActionFireExtinguisher(userName(), "", DROP); }

void RestaurantGameController::SendActionAimFireExtinguisher(const std::string& p_userName, const char* p_status) {
    syncGameAction->AimFireExtinguisher(p_userName, p_status);
    PlayerUpdateUserVariable(IS_AIM, p_status == std::string_view(TURN_ON));
}

// An extinguisher is taken out of a hand only by a player who has seen it there. Of two who tap it on its stand at once, the second gets nothing.
void RestaurantGameController::SyncActionFireExtinguisherAction(GameActionDAO& p_action) {
    const Player player = GetPlayer(p_action.target);
    if (!player) return;
    if (p_action.name == DROP) return PutBackExtinguisher(player);
    const Ref<FireExtinguisher> taken = FindFireExtinguishers(p_action.otherTarget);
    if (p_action.name != HOLD || !taken || FindHeldExtinguisher(player->object())) return;
    const Player holder = GetPlayer(taken->carrier());  // none if it is on its stand, or they have just left
    if (holder && holder->userName() != p_action.foodData) return;
    if (holder) PutBackExtinguisher(holder);
    taken->GetFireExtinguisher(p_action.target, *this);
    if (!player->isMe()) return;
    viewControl->mainHUD->ShowDropFireExtinguisher(true);
    PlayerUpdateUserVariable(IS_HOLD, p_action.otherTarget);
}

void RestaurantGameController::PutBackExtinguisher(const Player& p_player) {
    const Ref<FireExtinguisher> held = FindHeldExtinguisher(p_player->object());
    if (!held) return;
    if (p_player->isMe() && isOnFireExtinguisher) SendActionAimFireExtinguisher(userName(), TURN_OFF);
    p_player->UnHoldItem(false);
    held->ReturntoOrigPos();
    if (!p_player->isMe()) return;
    viewControl->mainHUD->ShowDropFireExtinguisher(false);
    PlayerUpdateUserVariable(IS_HOLD, "");
}

void RestaurantGameController::SetHoldFireExtinugisher(SceneObject& p_extinguisher, const std::string& p_userName) {
    const Player player = GetPlayer(p_userName);
    if (!player) return;
    StopAnimation(player);  // they may have begun to chop since they tapped it, and would drop it with the knife
    const Shared<HoldItemDAO> item = HoldItemDAO::GetNewDAO();
    item->target = &p_extinguisher;
    item->animHold = AnimHoldId::FIREEXTINGUISHER;
    player->SetHoldItem(item);
}

void RestaurantGameController::SyncActionAimFireExtinguisherAction(GameActionDAO& p_action) {
    const Player player = GetPlayer(p_action.target);
    const Ref<FireExtinguisher> held = player ? FindHeldExtinguisher(player->object()) : nullptr;
    if (!held) return;
    const bool isOn = p_action.name == TURN_ON;
    if (isOn) held->FireFighter();
    else held->StopFireExt();
    if (player->isMe()) isOnFireExtinguisher = isOn;
}

Ref<FireExtinguisher> RestaurantGameController::FindFireExtinguishers(const std::string& p_name) const {
    for (const Ref<FireExtinguisher>& extinguisher : fireExtinguishers)
        if (extinguisher && extinguisher->object().name == p_name) return extinguisher;
    return nullptr;
}

Ref<FireExtinguisher> RestaurantGameController::FindHeldExtinguisher(const SceneObject& p_player) const {
    return p_player.GetInChildren<FireExtinguisher>();
}

bool RestaurantGameController::CheckIfHoldingItem(const std::string& p_userName) const {
    const Player player = GetPlayer(p_userName);
    return player && FindHeldExtinguisher(player->object());
}

}  // namespace game::restaurant
