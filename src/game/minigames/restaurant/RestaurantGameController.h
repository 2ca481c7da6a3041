#pragma once

#include <string>
#include <vector>

#include "engine/render/Camera.h"
#include "game/character/input/InputController.h"
#include "game/minigames/framework/MinigameController.h"
#include "game/minigames/restaurant/RestaurantKind.h"
#include "game/minigames/restaurant/RestaurantPlayerController.h"
#include "game/minigames/restaurant/RestaurantSyncGameAction.h"
#include "game/minigames/restaurant/RestaurantSyncGameItem.h"

namespace game {
enum class AnimCookId;
}

namespace game::restaurant {

class AwardController;
class ChairManager;
class FireExtinguisher;
class FoodMenuController;
class GameChair;
class KitchenItem;
class KitchenVO;
class OrderHand;
class OrderSystemController;
class PaymentController;
class ProfessionController;
class ReceipeController;
class RestaurantCameraControl;
class RestaurantItemsHandler;
class RestaurantViewControl;

// The controller of a restaurant. Players come and go at any time, begin as customers and may join the staff. The state of each player that later
// arrivals need is in that player's user variables; the kitchen and the orders are in room variables.
class RestaurantGameController : public MinigameController {
    EXPOSE(RestaurantGameController, MinigameController, itemsHandler, viewControl, inputController, receipeController, professionController,
           orderSystemController, paymentController, awardController, chairManager, foodMenu, audioController, cameraController, mainCam,
           restrictionObj, fireExtinguishers, FireExtTemplate)
public:
    using Player = Ref<RestaurantPlayerController>;

    // ---- User variables of a player
    static constexpr const char *IS_SIT = "isSit", *IS_HOLD = "isHold", *IS_AIM = "isAim", *IS_ORDER_HAND = "isOrderHand", *IS_STAFF = "IsStaff",
                                *UNPAID_SINCE = "UnpaidSince";  // server time, in milliseconds

    // ---- The names of the actions of seats and extinguishers
    static constexpr const char *SIT_DOWN = "SitOnChair", *STAND_UP = "LeaveChair";
    static constexpr const char *HOLD = "hold", *DROP = "drop", *TURN_ON = "turnOn", *TURN_OFF = "turnOff";

    static constexpr float KITCHEN = 0.7f;  // metres: it begins at this z, behind the pass

    // ---- Pay, in seconds
    static constexpr float PAY_CHECK_TIME = 900, PAY_MIN_TIME = 300, COINS_PER_SECONDS = 1 / 36.f;

    Ref<RestaurantItemsHandler> itemsHandler;
    Ref<RestaurantViewControl> viewControl;
    Ref<InputController> inputController;
    Ref<ReceipeController> receipeController;
    Ref<ProfessionController> professionController;
    Ref<OrderSystemController> orderSystemController;
    Ref<PaymentController> paymentController;
    Ref<AwardController> awardController;
    Ref<ChairManager> chairManager;
    Ref<FoodMenuController> foodMenu;
    Ref<SceneObject> audioController;  // moves with the player
    Ref<RestaurantCameraControl> cameraController;
    Ref<Camera> mainCam;
    Ref<SceneObject> restrictionObj;  // keeps customers out of the kitchen
    std::vector<Ref<FireExtinguisher>> fireExtinguishers;
    TemplatePath FireExtTemplate;

    Ref<RestaurantSyncGameAction> syncGameAction;
    Ref<RestaurantSyncGameItem> syncGameItem;
    bool isOnFireExtinguisher = false;  // whether the local player sprays with an extinguisher

    virtual const RestaurantKind& kind() const { return RestaurantKind::SUSHI; }
    std::string Sound(std::string_view p_name) const { return kind().Sound(p_name); }  // "ui_select" is "sus_ui_select" or "piz_ui_select"

    Player mainPlayer() const;
    Player GetPlayer(const std::string& p_userName) const;  // the local one, too
    std::vector<Player> allPlayers() const;
    std::string GetDisplayName(const std::string& p_userName) const;  // for a label
    const std::string& userName() const;                              // of the local player
    bool IsMe(const std::string& p_userName) const { return p_userName == userName(); }

    // ---- The course of a visit
    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void ScreenReady() override;
    void RequestQuitGame() override;
    void CallDestroy() override;
    void CompleteGame();
    void ServerCloseGame();  // ends the room for everybody

    // ---- Roles and input
    void ChooseRoleCustomer() { SetAllowInput(true); }
    void PlaceMainPlayer(const std::string& p_area);  // at a random place in the area, facing as the area does
    void ChooseRoleStaff(const std::string& /*p_staffId*/) { SetAllowInput(true); }
    void SetAllowInput(bool p_allow);
    void OnPlayerSetRole(const std::string& p_userName, const std::string& p_role);  // dresses the player for the role

    // ---- The user variables of the local player, and those of players who were there before
    void PlayerUpdateUserVariable(const std::string& p_name, const Value& p_value);
    void LoadPlayerSit(const std::string& p_userName);
    void LoadPlayerHoldFireExt(const std::string& p_userName, const std::string& p_extinguisher);
    void LoadPlayerAimFireExt(const std::string& p_userName);
    void LoadPlayerOrderHand(const std::string& p_userName);

    // ---- Coins and the order menu
    int HowMuchOrder() const;  // the price of what the player is choosing
    bool CheckCoins(int p_totalCost) const;
    void SendUseCoin(int p_coins);
    bool CheckIfSitting() const;
    void OnOrderHand();
    void ShowGreetingDialogue(const std::string& p_customer);
    void ShowMenu(const std::string& p_staff, const std::string& p_customer);  // on the customer's client
    std::string HideMenu(const std::string& p_customer);                       // returns the staff member it was open for
    std::string GetStaffName() const;

    // ---- Shift pay, and the work that counts for it
    void CountWork(const std::string& p_userName, const char* p_counter);  // the counter is one of the AwardController's
    void StartPayClock();                                                  // of the local player
    void RewardPlayerCoin(const std::string& p_userName, const Player& p_player, bool p_withPanel);
    void SendActionSendReward(const std::string& p_userName, int p_coins) { syncGameAction->SendReward(p_userName, p_coins); }

    // ---- Seats, extinguishers and the way out
    void SelectSeat(GameChair& p_chair);
    void LeaveSeat();
    void SendOrderToKitchen(SceneObject& p_monitor);
    bool MayGreet(const std::string& p_guest) const;  // whether the local player is a waiter who is free for that guest
    void SetGreetingDialogueAction(OrderHand& p_hand);
    void PlayerExitGame(SceneObject& p_exit);
    void SendActionFireExtinguisher(const std::string& p_userName, const std::string& p_extinguisher, const char* p_status);
    void SendActionAimFireExtinguisher(const std::string& p_userName, const char* p_status);
    void DropFireExtinguisher();
    Ref<FireExtinguisher> FindFireExtinguishers(const std::string& p_name) const;
    bool CheckIfHoldingItem(const std::string& p_userName) const;  // whether the player holds an extinguisher
    void SetHoldFireExtinugisher(SceneObject& p_extinguisher, const std::string& p_userName);

    // ---- Input for the kitchen: the distance of the local player, and what the finger does
    bool isRestrictDistanceAction(float p_distance, const SceneObject& p_object) const;  // whether the player is farther away than that
    Vector3 GetInputControlRayHitPos() const;
    void activeDrag(bool p_active, bool p_holding);
    void SetMonitorAnim(const std::string& p_userName, int p_monitor);

    // ---- Gestures of any player, at a station if one is given
    void SetAnimChop(const Player& p_player, const Ref<SceneObject>& p_station);
    void SetAnimRoll(const Player& p_player, const Ref<SceneObject>& p_station);
    void SetAnimMold(const Player& p_player, const Ref<SceneObject>& p_station);
    void SetAnimPress(const Player& p_player, const Ref<SceneObject>& p_station);
    void SetAnimDeco(const Player& p_player, const Ref<SceneObject>& p_station);
    void AnimRaiseHand(bool p_raise, const std::string& p_userName, const Ref<SceneObject>& p_station);
    void StopAnimation(const Player& p_player);

    // Called when an item has been served to a guest, who eats or drinks it if they have ordered it.
    void ReceivedOrder(KitchenItem& p_dish, const Player& p_player, const std::string& p_userName);

    void OnFrame() override;

protected:
    void GameReadyToInit() override;
    void GameReadyToStart() override;
    virtual void SetSyncs() { OpenChannels<RestaurantSyncGameAction, RestaurantSyncGameItem>(); }
    template <class Action, class Item> void OpenChannels() {
        syncGameAction = Action::template Sync<Action>(*this);
        syncGameItem = Item::template Sync<Item>(*this);
    }

private:
    void SetMainPlayer();
    void SetPosPlayer();
    void SetActionSync();

    void HandleTap(SceneObject& p_tapped);
    void ShowCard(const RestaurantPlayerController& p_player) const;
    void HandleSpray();
    static void SitDown(RestaurantPlayerController& p_player);
    void StandUp(RestaurantPlayerController& p_player);
    void SyncActionSit(GameActionDAO& p_action);
    void SyncActionFireExtinguisherAction(GameActionDAO& p_action);
    void PutBackExtinguisher(const Player& p_player);
    void SyncActionAimFireExtinguisherAction(GameActionDAO& p_action);
    void SyncActionSendReward(GameActionDAO& p_action);
    void SyncActionLeaveStaff(GameActionDAO& p_action);

    Ref<FireExtinguisher> FindHeldExtinguisher(const SceneObject& p_player) const;

    void PlayCookAction(const Player& p_player, AnimCookId p_gesture, const Ref<SceneObject>& p_station);
    void AnimPosObj(const Player& p_player, const Ref<SceneObject>& p_station);
    void UseTool(const Player& p_player, const char* p_name, const TemplatePath& p_template, const Vector3& p_position, const Vector3& p_rotation);
    Routine Eat(Player p_player, Shared<KitchenVO> p_food);

    Ref<SceneObject> pressed;  // the object on which the finger went down
    double chequeTime = 0;     // when the last pay cheque came
};

}  // namespace game::restaurant
