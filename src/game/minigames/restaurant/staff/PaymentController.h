#pragma once

#include <string>
#include <vector>

#include "game/core/EventManager.h"
#include "game/minigames/restaurant/RestaurantGameController.h"

namespace game::restaurant {

// How a shift could be rated.
class ShiftVO : public Asset {
    EXPOSE(ShiftVO, Asset, ShiftMaxTime, OrdersCompletedMultiplier, OrdersFailedMultiplier)
public:
    float ShiftMaxTime = 0;  // seconds
    int OrdersCompletedMultiplier = 0, OrdersFailedMultiplier = 0;
};

// Runs the pay clock of each player. At the end of a shift the host reports it to the server, which pays and says how much; the host then sends
// that player the cheque.
class PaymentController : public Component {
    EXPOSE(PaymentController, Component, viewControl, gameController, shiftVO)
public:
    Ref<RestaurantViewControl> viewControl;
    Ref<RestaurantGameController> gameController;
    Shared<ShiftVO> shiftVO;

    Ref<GameGatewayHandler> gatewayHandler;
    bool StartTimer = false;

    void SetGatewayHandler(const Ref<GameGatewayHandler>& p_handler) { gatewayHandler = p_handler; }
    void ReportShift(const std::string& p_userName, float p_seconds, bool p_withCheque);
    void ShowEarnedPanel(int p_payCheck);
    void ShowShiftComplete();
    void CallDestroy();

    void OnFrame() override;

private:
    void CheckPlayerEarning();
    void EventPaid(const EventObject& p_event);

    std::vector<std::string> awaitingCheque;  // login names
    EventListeners listeners;
};

}  // namespace game::restaurant
