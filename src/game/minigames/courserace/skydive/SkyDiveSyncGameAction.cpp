/*
 * Bounds the first number of a message by what its action means, and fills and sends the outgoing
 * messages. The typed senders in the header all pass through Send, which leaves unused fields
 * empty or 0.
 */
#include "game/minigames/courserace/skydive/SkyDiveSyncGameAction.h"

#include "engine/object/Register.h"

namespace game::skydive {

REGISTER(SkyDiveSyncGameAction)

void GameActionDAO::Validate() const {
    constexpr int HIGHEST_SCORE = 10'000;  // far more than any course has
    const auto highest = [this] {
        using Channel = SkyDiveSyncGameAction;
        if (action == Channel::ACTION_PLAYER_MOVE) return HIGHEST<Player_MoveAction>;
        if (action == Channel::ACTION_ACTIVATE_POWER_UP) return HIGHEST<PowerUp_Name>;
        if (action == Channel::ACTION_HAZARD_EFFECT) return HIGHEST<Hazard_ID>;
        // Scores and course part numbers share this bound; actions without a number carry 0, the
        // lower limit.
        return HIGHEST_SCORE;
    };
    RequireInRange(int1, 0, highest());
}

void SkyDiveSyncGameAction::Send(std::string_view p_action, const std::string& p_target, int p_int1, int p_int2, int p_int3) {
    const Shared<GameActionDAO> record = NewAction(p_action);
    record->target = p_target;
    record->int1 = p_int1;
    record->int2 = p_int2;
    record->int3 = p_int3;
    SendAction(*record);
}

}  // namespace game::skydive
