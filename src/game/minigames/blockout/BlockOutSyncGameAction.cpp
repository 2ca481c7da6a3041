/*
 * Builds the records of a match and checks the numbers in them. The typed Send methods turn enums
 * into integers and pass them to the private Send, which fills one record and hands it on;
 * Validate limits the same numbers by action. What a number means depends on the action, so a
 * change to a sender's fields also needs a change in the table of limits.
 */
#include "game/minigames/blockout/BlockOutSyncGameAction.h"

#include <limits>
#include <map>
#include <utility>

#include "engine/object/Register.h"

namespace game::blockout {

REGISTER(BlockOutSyncGameAction)

void GameActionDAO::Validate() const {
    struct Highest {
        int first = 0, second = 0, third = 0;
    };
    constexpr int MAX_LINES = 100'000, MAX_POINTS = 1'000'000'000;
    constexpr int ANY = std::numeric_limits<int>::max();  // the value is not checked, as in fields that the action does not use
    // Places count from 0: with ZBlock as 7, the last one is 6.
    constexpr int LAST_BLOCK = HIGHEST<Block_Type> - 1;   // its place in a list that has no NONE
    // Built once, at the first call. The keys only point at the action strings, which is fine for
    // constants that live as long as the program.
    static const std::map<std::string_view, Highest> LIMITS{
        {BlockOutSyncGameAction::ACTION_SPAWN_BLOCK, {LAST_BLOCK, LAST_BLOCK, ANY}},
        {BlockOutSyncGameAction::ACTION_MOVE_BLOCK, {HIGHEST<Move_Direction>, HIGHEST<BlockMove_Config>, ANY}},
        {BlockOutSyncGameAction::ACTION_BLOCK_ACTIONS, {HIGHEST<Block_Actions>, ANY, ANY}},
        {BlockOutSyncGameAction::ACTION_SOFT_DROP, {ANY, ANY, ANY}},
        {BlockOutSyncGameAction::ACTION_SET_BLOCK, {20, 20, ANY}},
        {BlockOutSyncGameAction::ACTION_USE_POWERUP, {HIGHEST<PowerUp_Name>, ANY, ANY}},
        {BlockOutSyncGameAction::ACTION_SET_POWERUP_SLOTS, {HIGHEST<PowerUp_Name>, HIGHEST<PowerUp_Name>, ANY}},
        {BlockOutSyncGameAction::ACTION_GAME_OVER, {HIGHEST<Player_State>, MAX_LINES, MAX_POINTS}},
    };
    // An action that is not in the table makes at() throw, so a new action needs a row here.
    const Highest& highest = LIMITS.at(action);
    // In "mvblk", for example, a first number of 3 is out of range, because RIGHT is 2.
    for (const auto& [value, limit] : {std::pair{forID1, highest.first}, {forID2, highest.second}, {forBool, highest.third}})
        if (limit != ANY) RequireInRange(value, 0, limit);
}

void BlockOutSyncGameAction::Send(const Fields& p_fields) {
    const Shared<GameActionDAO> record = NewAction(p_fields.action);
    record->target = p_fields.target;
    record->forID1 = p_fields.first;
    record->forID2 = p_fields.second;
    record->forBool = p_fields.third;
    SendAction(*record);
}

void BlockOutSyncGameAction::SendMoveBlock(Move_Direction p_direction, BlockMove_Config p_config) {
    Send({.action = ACTION_MOVE_BLOCK, .first = static_cast<int>(p_direction), .second = static_cast<int>(p_config)});
}

void BlockOutSyncGameAction::SendSetPowerUpSlots(PowerUp_Name p_first, PowerUp_Name p_second) {
    Send({.action = ACTION_SET_POWERUP_SLOTS, .first = static_cast<int>(p_first), .second = static_cast<int>(p_second)});
}

// The totals must stay within 100,000 lines and 1,000,000,000 points to pass Validate.
void BlockOutSyncGameAction::SendPlayerEndStatus(Player_State p_state, int p_lines, int p_score) {
    Send({.action = ACTION_GAME_OVER, .first = static_cast<int>(p_state), .second = p_lines, .third = p_score});
}

}  // namespace game::blockout
