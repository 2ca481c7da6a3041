/*
 * Turns each event of a restaurant round into one flat record and sends it over the sync channel.
 * The records share a single layout, so the meaning of a field such as name or type depends on the
 * action, and a sender and the handler of its action must change together. A sender fills only the
 * fields it needs and leaves the others at their defaults. It asks for a change rather than making
 * it: the state moves on when the handler for that action runs, which for boards and mats is in
 * the ReceipeController.
 */
#pragma once

#include <cstdint>
#include <string>

#include "game/minigames/framework/MinigameSyncAction.h"
#include "game/net/sync/BaseDAO.h"

namespace game::restaurant {

// The fields that an action may carry. Each action uses a few of them, as its sender below shows; kitchen stations are counted from 1.
struct GameActionData {
    // Not each action keeps to this: ChopComplete puts the ingredient here, while
    // SendRemovedPlayerOrderOnExit leaves it empty and puts the user in name.
    std::string target;  // as a rule, the login name of the player it is about
    std::string name;
    // Holds a station number, a count, coins, a queue number or a flag, depending on the action. A
    // bool arrives as 0 or 1, so a handler can't tell a flag from station 1 without looking at the
    // action.
    int type = 0;
    std::string otherTarget;
    float progress = 0;  // seconds
    // Takes a value for which the other fields are already in use: the list count in
    // SendListToStaff, the previous holder in HoldFireExtinguisher.
    std::string foodData;
    std::int64_t serverTime = 0;  // in milliseconds
};

// An action in a restaurant: "monitorPress|user1||2||0||0".
struct GameActionDAO : BaseDAO<GameActionDAO>, GameActionData {
    // The order here is the order in the text. In the example above, "user1" is the target, name
    // is empty, type is 2, otherTarget is empty, progress is 0, foodData is empty and serverTime
    // is 0. Moving or adding a field changes the format for every action, so all clients need the
    // same order.
    auto Fields() { return std::tie(action, target, name, type, otherTarget, progress, foodData, serverTime); }
    void Validate() const;
    void SetTarget(const std::string& p_target) { target = p_target; }
};

// The action channel for roles, seats, orders and cooking. The class that owns an action maps a handler for it, which runs on every client.
class RestaurantSyncGameAction : public MinigameSyncAction<GameActionDAO> {
    EXPOSE(RestaurantSyncGameAction, MinigameSyncAction)
public:
    using Name = const std::string&;

    // ---- Roles, seats, extinguishers and pay
    static constexpr const char *ACTION_CHANGEROLE = "rolePosition", *ACTION_SETCUSTOMER = "setCustomer", *ACTION_REMOVEDONEXIT = "removedOnExit",
                                *ACTION_LEAVESTAFF = "leaveStaff", *ACTION_SIT = "sitCustomer", *ACTION_HOLDFIREEXTINGUISHER = "holdFireExtinguisher",
                                *ACTION_AIMFIREEXTINGUISHER = "aimFireExtinguisher", *ACTION_COINREWARD = "shiftEnd";

    void SendChangeRolePosition(Name p_target, Name p_role, Name p_position);  // the role "Staff" takes the position, any other makes a customer
    // The role is the first argument but travels in name, and the player travels in target. Both
    // are strings, so swapped arguments would still compile.
    void SendRemovedOnExit(Name p_role, Name p_target) { Send(ACTION_REMOVEDONEXIT, {.target = p_target, .name = p_role}); }
    void SendLeaveStaff(Name p_customer) { Send(ACTION_LEAVESTAFF, {.target = p_customer}); }
    void SendSitAction(Name p_user, Name p_status) { Send(ACTION_SIT, {.target = p_user, .name = p_status}); }
    // The target is the player who takes it, so the extinguisher itself goes into otherTarget and
    // not into name, which holds the status.
    void HoldFireExtinguisher(Name p_user, Name p_extinguisher, Name p_status, Name p_holder) {  // the holder it is taken from; empty on its stand
        Send(ACTION_HOLDFIREEXTINGUISHER, {.target = p_user, .name = p_status, .otherTarget = p_extinguisher, .foodData = p_holder});
    }
    void AimFireExtinguisher(Name p_user, Name p_status) { Send(ACTION_AIMFIREEXTINGUISHER, {.target = p_user, .name = p_status}); }
    // The amount travels in type as a whole number of coins.
    void SendReward(Name p_user, int p_coins) { Send(ACTION_COINREWARD, {.target = p_user, .type = p_coins}); }

    // ---- Orders
    static constexpr const char *ACTION_STARTORDER = "startOrdering", *ACTION_OPENDIALOGUE = "openDialogue", *ACTION_OPENMENU = "openMenu",
                                *ACTION_CHOOSING = "choosing", *ACTION_SENDLISTTOSTAFF = "sendListToStaff",
                                *ACTION_SENDORDERSTAFF = "sendOrderToStaff", *ACTION_ORDERMENU = "orderMenu",
                                *ACTION_DESTROYLISTONHEAD = "destroyListOhHead", *ACTION_SHOWWAITINGORDER = "showWaitingOrder",
                                *ACTION_REMOVEDPLAYERORDER = "removedPlayerOrderOnExit";

    void StartOrdering(Name p_customer) { Send(ACTION_STARTORDER, {.target = p_customer}); }
    void OpenDialogue(Name p_staff, Name p_customer) { Send(ACTION_OPENDIALOGUE, {.target = p_staff, .name = p_customer}); }
    void OpenMenu(Name p_staff, Name p_customer);                                    // without a name the local player is the staff member
    void Choose(Name p_customer) { Send(ACTION_CHOOSING, {.target = p_customer}); }  // a guest has ticked a dish
    // The target is the customer, although the list is meant for the staff member in otherTarget.
    // Since type is taken by p_type, the count goes as text: a list of 3 dishes sends "3" in
    // foodData, and the handler has to parse it.
    void SendListToStaff(Name p_staff, Name p_dish, Name p_customer, int p_type, int p_listCount) {
        Send(ACTION_SENDLISTTOSTAFF, {.target = p_customer, .name = p_dish, .type = p_type, .otherTarget = p_staff, .foodData = ToText(p_listCount)});
    }
    void SendOrderToStaff(Name p_customer, Name p_staff) { Send(ACTION_SENDORDERSTAFF, {.target = p_customer, .name = p_staff}); }
    void OrderMenu(Name p_dish, Name p_customer, int p_type, std::int64_t p_endTime, int p_queueNumber, int p_totalCount);
    void DestroyListOnHead(Name p_staff) { Send(ACTION_DESTROYLISTONHEAD, {.target = p_staff}); }
    // The end is a point in server time, not a duration, so a client that handles the action late
    // can still work out the time that is left.
    void ShowWaitingOrder(Name p_customer, int p_queueNumber, std::int64_t p_endTime) {
        Send(ACTION_SHOWWAITINGORDER, {.target = p_customer, .type = p_queueNumber, .serverTime = p_endTime});
    }
    // The player is in name here, and the target stays empty.
    void SendRemovedPlayerOrderOnExit(Name p_user) { Send(ACTION_REMOVEDPLAYERORDER, {.name = p_user}); }

    // ---- Both kitchens
    static constexpr const char *ACTION_DRAG = "drag", *ACTION_CHOP = "chop", *ACTION_ADDWATER = "addWater", *ACTION_ADDFLOUR = "addFlour",
                                *ACTION_ADDSALT = "addSalt", *ACTION_ADDRICE = "addRice", *ACTION_FOODONCHOPPINGBOARD = "foodOnChoppingBoard",
                                *ACTION_CHOPPROGRESS = "chopProgress", *ACTION_CHOPCOMPLETE = "chopComplete", *ACTION_MIXER = "mixer",
                                *ACTION_MIXERREADY = "mixerReady", *ACTION_DOUGHPROGRESS = "doughProgress", *ACTION_DOUGHROLLING = "doughRolling",
                                *ACTION_DOUGHCOMPLETE = "doughComplete", *ACTION_PIZZAFOOD = "pizzaMaking", *ACTION_PLAYERHOLDPIZZA = "holdpizza",
                                *ACTION_GETFROMOVEN = "getFromOven", *ACTION_OVENBURNING = "ovenBurning", *ACTION_OVENBURNINGOFF = "ovenBurningOff",
                                *ACTION_EATORDER = "eatOrder", *ACTION_MONITORPRESS = "monitorPress";

    void DragObject(Name p_object, bool p_drag) { Send(ACTION_DRAG, {.name = p_object, .type = p_drag}); }
    void SendAddIngredients(Name p_user, Name p_ingredient);  // "Flour", "Water", "Salt" or "Rice"
    void ChopObject(Name p_user, Name p_object, bool p_chop) { Send(ACTION_CHOP, {.target = p_user, .name = p_object, .type = p_chop}); }
    // Carries no player field. The handler takes the player from the action's own user, checks
    // with it that the piece is on offer, and lets only that player's client save the piece.
    void FoodOnChoppingBoard(Name p_object, int p_board) { Send(ACTION_FOODONCHOPPINGBOARD, {.name = p_object, .type = p_board}); }
    // The progress is the board's ActiveTime, the seconds worked so far, and not a fraction of the
    // whole.
    void ChoppingProgress(Name p_object, float p_progress, int p_board) {
        Send(ACTION_CHOPPROGRESS, {.name = p_object, .type = p_board, .progress = p_progress});
    }
    // The count is that of the tray before this piece is stored. SyncActionChopComplete uses
    // neither it nor the ingredient, but looks at the piece and the tray of its own client.
    void ChopComplete(Name p_object, Name p_ingredient, int p_trayCount) {
        Send(ACTION_CHOPCOMPLETE, {.target = p_ingredient, .name = p_object, .type = p_trayCount});
    }
    void Mixer(bool p_hasWater, bool p_hasFlour, bool p_hasSalt);
    // The end time travels as text in name, whereas CookNoodles uses serverTime for its own. A
    // handler that reads serverTime here would find 0.
    void MixerReady(std::int64_t p_endTime) { Send(ACTION_MIXERREADY, {.name = ToText(p_endTime)}); }
    void DoughProgress(Name p_object, float p_progress) { Send(ACTION_DOUGHPROGRESS, {.name = p_object, .progress = p_progress}); }
    void DoughRolling(Name p_user, Name p_object, bool p_roll) { Send(ACTION_DOUGHROLLING, {.target = p_user, .name = p_object, .type = p_roll}); }
    // Takes the object before the user, the reverse of DoughRolling, so check the order at each
    // call.
    void DoughComplete(Name p_object, Name p_user) { Send(ACTION_DOUGHCOMPLETE, {.target = p_user, .name = p_object}); }
    // The dough is the object that changes, so it is in name, and what is put on it is in
    // otherTarget. MakeRamen and MakeSushi split bowl or plate and ingredient in the same way.
    void PizzaFood(Name p_dough, Name p_ingredient, bool p_isReady) {
        Send(ACTION_PIZZAFOOD, {.name = p_dough, .type = p_isReady, .otherTarget = p_ingredient});
    }
    void HoldPizza(Name p_object, Name p_user) { Send(ACTION_PLAYERHOLDPIZZA, {.target = p_user, .name = p_object}); }
    void GetFromOven(Name p_object, Name p_user, bool p_isBurned) {
        Send(ACTION_GETFROMOVEN, {.target = p_user, .name = p_object, .type = p_isBurned});
    }
    void OvenBurning(int p_oven) { Send(ACTION_OVENBURNING, {.type = p_oven}); }
    void OvenBurningOff(int p_oven) { Send(ACTION_OVENBURNINGOFF, {.type = p_oven}); }
    void EatOrder(Name p_customer, Name p_object) { Send(ACTION_EATORDER, {.target = p_customer, .name = p_object}); }
    void SendMonitorPress(Name p_user, int p_monitor) { Send(ACTION_MONITORPRESS, {.target = p_user, .type = p_monitor}); }

    // ---- The sushi kitchen
    static constexpr const char *ACTION_COOKNOODLES = "cooknoodles", *ACTION_MAKERAMEN = "makeRamen", *ACTION_MAKESUSHI = "makeSushi",
                                *ACTION_RICEONROLLINGMATT = "riceOnRollingMatt", *ACTION_RICEROLLPROGRESS = "riceRollProgress",
                                *ACTION_RICEROLLING = "riceRolling", *ACTION_RICEROLLINGCOMPLETE = "riceRollingComplete",
                                *ACTION_GETFROMGRILL = "getFromGrill", *ACTION_POTBURNINGOFF = "potBurningOff";

    void CookNoodles(Name p_user, Name p_object, std::int64_t p_endTime) {
        Send(ACTION_COOKNOODLES, {.target = p_user, .name = p_object, .serverTime = p_endTime});
    }
    void MakeRamen(Name p_bowl, Name p_ingredient) { Send(ACTION_MAKERAMEN, {.name = p_bowl, .otherTarget = p_ingredient}); }
    void MakeSushi(Name p_plate, Name p_ingredient) { Send(ACTION_MAKESUSHI, {.name = p_plate, .otherTarget = p_ingredient}); }
    // Only announces the wish to put the rice there. SyncActionRiceOnMat checks the mat and the
    // rice again before it places anything.
    void RiceOnRollingMatt(Name p_object, int p_mat) { Send(ACTION_RICEONROLLINGMATT, {.name = p_object, .type = p_mat}); }
    void RiceRollProgress(Name p_object, float p_progress, int p_mat) {
        Send(ACTION_RICEROLLPROGRESS, {.name = p_object, .type = p_mat, .progress = p_progress});
    }
    void RiceRollingObject(Name p_user, Name p_object, bool p_roll) {
        Send(ACTION_RICEROLLING, {.target = p_user, .name = p_object, .type = p_roll});
    }
    void RiceRollingComplete(Name p_user, Name p_object, int p_trayCount) {
        Send(ACTION_RICEROLLINGCOMPLETE, {.target = p_user, .name = p_object, .type = p_trayCount});
    }
    void GetFromGrill(Name p_object, Name p_user, bool p_isBurned) {
        Send(ACTION_GETFROMGRILL, {.target = p_user, .name = p_object, .type = p_isBurned});
    }
    // Pots are told apart by name, while OvenBurningOff sends a number.
    void PotBurningOff(Name p_pot) { Send(ACTION_POTBURNINGOFF, {.name = p_pot}); }  // "PotRice" or "PotNoodles"

private:
    // The senders build p_data with designated initializers, which C++ accepts only in the order
    // of declaration. Reordering the members of GameActionData therefore stops them from
    // compiling.
    void Send(const char* p_action, GameActionData p_data);
};

}  // namespace game::restaurant
