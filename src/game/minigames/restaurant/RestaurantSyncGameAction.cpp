/*
 * Packs what happens in the restaurant into action records and sends them. Each method picks an
 * action and fills only the fields it needs, so the meaning of a field depends on the action: name
 * can be a position, a customer, a dish or a set of flags.
 */
#include "game/minigames/restaurant/RestaurantSyncGameAction.h"

#include "engine/object/Register.h"

namespace game::restaurant {

REGISTER(RestaurantSyncGameAction)

void GameActionDAO::Validate() const { RequireInRange(progress, 0.f, 1000.f); }

void RestaurantSyncGameAction::Send(const char* p_action, GameActionData p_data) {
    const Shared<GameActionDAO> record = NewAction(p_action);
    // Assigns only the data part of the record, so what NewAction has filled in outside it is
    // kept.
    static_cast<GameActionData&>(*record) = std::move(p_data);
    SendAction(*record);
}

void RestaurantSyncGameAction::SendChangeRolePosition(Name p_target, Name p_role, Name p_position) {
    // Any role but exactly "Staff" makes the player a customer, and the position is then ignored.
    if (p_role == "Staff") Send(ACTION_CHANGEROLE, {.target = p_target, .name = p_position});
    else Send(ACTION_SETCUSTOMER, {.target = p_target, .name = "none"});
}

void RestaurantSyncGameAction::OpenMenu(Name p_staff, Name p_customer) {
    Send(ACTION_OPENMENU, {.target = p_staff.empty() ? controller->gatewayHandler->mainPlayer->username : p_staff, .name = p_customer});
}

void RestaurantSyncGameAction::OrderMenu(Name p_dish, Name p_customer, int p_type, std::int64_t p_endTime, int p_queueNumber, int p_totalCount) {
    // The two numbers travel as text: queue number 2 with a total of 5 gives otherTarget "2" and
    // foodData "5".
    Send(ACTION_ORDERMENU, {.target = p_customer,
                            .name = p_dish,
                            .type = p_type,
                            .otherTarget = ToText(p_queueNumber),
                            .foodData = ToText(p_totalCount),
                            .serverTime = p_endTime});
}

void RestaurantSyncGameAction::SendAddIngredients(Name p_user, Name p_ingredient) {
    // An ingredient that matches none of the four actions sends nothing.
    for (const char* action : {ACTION_ADDFLOUR, ACTION_ADDWATER, ACTION_ADDSALT, ACTION_ADDRICE})
        if (action == "add" + p_ingredient) Send(action, {.target = p_user});
}

void RestaurantSyncGameAction::Mixer(bool p_hasWater, bool p_hasFlour, bool p_hasSalt) {
    // The order is water, flour, salt: water and salt without flour give "1_0_1".
    Send(ACTION_MIXER, {.name = Text(int(p_hasWater), "_", int(p_hasFlour), "_", int(p_hasSalt))});
}

}  // namespace game::restaurant
