/*
 * Keeps a pay clock for each player, reports play time to the server and shows the result of a
 * shift. OnFrame advances the clocks while StartTimer is set and passes full ones to
 * gameController. ReportShift sends the time and, if a cheque is wanted, notes the name in
 * awaitingCheque, where EventPaid looks it up when the answer comes. CountOrder and CountFailure
 * gather the counts that ShowShiftComplete displays and then resets.
 */
#include "game/minigames/restaurant/staff/PaymentController.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/object/Register.h"
#include "engine/text/Markup.h"
#include "game/core/StorageManager.h"
#include "game/minigames/restaurant/RestaurantViewControl.h"
#include "game/minigames/restaurant/staff/AwardController.h"
#include "game/minigames/restaurant/staff/ShiftCompletePanel.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerExtension.h"

namespace game::restaurant {

REGISTER(ShiftVO)
REGISTER(PaymentController)

void PaymentController::OnFrame() {
    if (StartTimer) CheckPlayerEarning();
}

void PaymentController::CheckPlayerEarning() {
    for (const RestaurantGameController::Player& player : gameController->allPlayers()) {
        player->playTime += Clock::delta();
        // The loop does not lower playTime itself, so this call repeats on each frame while the
        // clock stands at PAY_CHECK_TIME or above.
        if (player->playTime >= RestaurantGameController::PAY_CHECK_TIME) gameController->RewardPlayerCoin(player->userName(), player, true);
    }
}

void PaymentController::ReportShift(const std::string& p_userName, float p_seconds, bool p_withCheque) {
    constexpr double SKILL = 1;
    if (p_withCheque) {
        awaitingCheque.push_back(p_userName);
        // One listener serves all waiting names. Without the Clear, a second report would make
        // each answer reach EventPaid twice.
        listeners.Clear();
        listeners.Add(AnswerTo(SFSCommand::GAME_REWARD_PLAY_TIME), Call<&PaymentController::EventPaid>(this));
    }
    SFSManager::handlerExtension().SendPlayGameTime(gameController->gameVO->id, p_userName, p_seconds, SKILL);
}

void PaymentController::EventPaid(const Table& p_reply, const std::string& p_error) {
    if (!p_error.empty()) return;
    const auto& user = p_reply.Get<std::string>(Key::UPDATE_USER);
    const int coins = p_reply.Get<int>(Key::PAY);
    // The erase stands first so that the name is struck off even when the pay is 0. A user who is
    // not on the list gets no cheque.
    if (std::erase(awaitingCheque, user) > 0 && coins > 0) gameController->SendActionSendReward(user, coins);
}

void PaymentController::ShowEarnedPanel(int p_payCheck) { viewControl->ShowEarnedPanel(p_payCheck); }

// ---- The result of the shift

void PaymentController::CountOrder(bool p_isQuick) {
    constexpr int TIP = 5;
    ++ordersMade;
    if (p_isQuick) tipsMade += TIP;
}
void PaymentController::CountFailure() { ++ordersFailed; }

void PaymentController::ShowShiftComplete() {
    ShiftCompletePanel& panel = *viewControl->shiftCompletePanel;
    // Both calls read the counts that are reset below, and starsEarned must be set before the
    // panel's star routine reads it.
    ShowTotals(panel);
    ShowAwards(panel);
    viewControl->ShowShiftCompletedPanel();
    panel.ShowShiftComplete({});

    ordersMade = ordersFailed = tipsMade = 0;
    gameController->awardController->StaffStatus.clear();
}

void PaymentController::ShowTotals(ShiftCompletePanel& p_panel) {
    // With multipliers of 10 and -5, three orders served, two failed and one tip of 5 give 30 - 10
    // + 5 = 25. A negative sum becomes 0.
    shiftRevenue = std::max(0, ordersMade * shiftVO->OrdersCompletedMultiplier + ordersFailed * shiftVO->OrdersFailedMultiplier + tipsMade);
    const std::string recordKey = gameController->gameVO->id + ".bestShift";
    const int record = std::max(shiftRevenue, StorageManager::GetInt(recordKey));
    StorageManager::SetInt(recordKey, record);

    p_panel.ordersCompleted->text = ToText(ordersMade);
    p_panel.ordersFailed->text = ToText(ordersFailed);
    p_panel.tips->text = ToText(tipsMade);
    p_panel.total->text = ToText(shiftRevenue);
    p_panel.record->text = ToText(record);
    // No order served gives 1 star, three served with one failed give 2, and three served with
    // none failed give 3.
    p_panel.starsEarned = 1 + (ordersMade > 0) + (ordersMade > 0 && ordersFailed == 0);
}

void PaymentController::ShowAwards(ShiftCompletePanel& p_panel) const {
    const AwardController& awards = *gameController->awardController;
    // The order must match the panel's award labels, which are filled by index.
    const std::array<std::pair<const char*, std::string>, 4> winners{{
        {AwardController::SERVED, awards.GetMostPizzaServed()},
        {AwardController::COOKED, awards.GetMostPizzaCooked()},
        {AwardController::DELIVERED, awards.GetMostPizzaDelivered()},
        {AwardController::CHOPPED, awards.GetMostIngredientsChopped()},
    }};
    for (std::size_t i = 0; i < winners.size(); ++i) {
        const auto& [counter, userName] = winners[i];
        const RestaurantGameController::Player winner = gameController->GetPlayer(userName);
        // A winner who cannot be found, or whose count is 0, is shown as "-".
        const bool isWon = winner && awards.GetStaffStatus(userName, counter) > 0;
        p_panel.awards.at(i)->text = isWon ? WithoutMarks(winner->userData->name) : "-";
    }
}

void PaymentController::CallDestroy() {
    listeners.Clear();
    object().Destroy();
}

}  // namespace game::restaurant
