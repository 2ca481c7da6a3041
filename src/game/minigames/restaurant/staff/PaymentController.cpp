#include "game/minigames/restaurant/staff/PaymentController.h"

#include "engine/object/Register.h"
#include "game/minigames/restaurant/RestaurantViewControl.h"
#include "game/minigames/restaurant/staff/ShiftCompletePanel.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSManager.h"

namespace game::restaurant {

REGISTER(ShiftVO)
REGISTER(PaymentController)

void PaymentController::OnFrame() {
    if (StartTimer) CheckPlayerEarning();
}

void PaymentController::CheckPlayerEarning() {
    for (const RestaurantGameController::Player& player : gameController->allPlayers()) {
        player->playTime += Clock::delta();
        if (player->playTime >= RestaurantGameController::PAY_CHECK_TIME) gameController->RewardPlayerCoin(player->userName(), player, true);
    }
}

void PaymentController::ReportShift(const std::string& p_userName, float p_seconds, bool p_withCheque) {
    constexpr double SKILL = 1;
    if (p_withCheque) {
        awaitingCheque.push_back(p_userName);
        listeners.Clear();
        listeners.Add(SFSCommand::GAME_REWARD_PLAY_TIME, Call<&PaymentController::EventPaid>(this));
    }
    SFSManager::handlerExtension().SendPlayGameTime(gameController->gameVO->id, p_userName, p_seconds, SKILL);
}

void PaymentController::EventPaid(const EventObject& p_event) {
    if (p_event.data2) return;  // an error
    const Table& paid = p_event.data.As<Table>();
    const auto& user = paid.Get<std::string>("uu");
    const int coins = paid.Get<int>("c");
    if (std::erase(awaitingCheque, user) > 0 && coins > 0) gameController->SendActionSendReward(user, coins);
}

void PaymentController::ShowEarnedPanel(int p_payCheck) { viewControl->ShowEarnedPanel(p_payCheck); }

void PaymentController::ShowShiftComplete() {
    viewControl->ShowShiftCompletedPanel();
    viewControl->shiftCompletePanel->ShowShiftComplete({});
}

void PaymentController::CallDestroy() {
    listeners.Clear();
    object().Destroy();
}

}  // namespace game::restaurant
