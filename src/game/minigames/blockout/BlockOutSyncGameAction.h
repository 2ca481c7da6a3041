#pragma once

#include <string>

#include "game/minigames/blockout/BlockOutTypes.h"
#include "game/minigames/framework/MinigameSyncAction.h"
#include "game/net/sync/BaseDAO.h"

namespace game::blockout {

// "go||1|12|3400": knocked out with 12 lines and 3400 points. The list of actions below explains the fields.
struct GameActionDAO : BaseDAO<GameActionDAO> {
    auto Fields() { return std::tie(action, target, forID1, forID2, forBool); }
    void Validate() const;

    std::string target;
    int forID1 = 0, forID2 = 0, forBool = 0;
};

// The action channel of a match: each step on the local player's board is sent to the copies of that board, and applied here at once.
class BlockOutSyncGameAction : public MinigameSyncAction<GameActionDAO> {
    EXPOSE(BlockOutSyncGameAction, MinigameSyncAction)
public:
    static constexpr const char* ACTION_SPAWN_BLOCK = "spblk";       // the numbers of its template and of the next one's
    static constexpr const char* ACTION_MOVE_BLOCK = "mvblk";        // Move_Direction, BlockMove_Config
    static constexpr const char* ACTION_BLOCK_ACTIONS = "blact";     // Block_Actions
    static constexpr const char* ACTION_SOFT_DROP = "sdrp";          // forBool: 1 while the key is held
    static constexpr const char* ACTION_SET_BLOCK = "stblk";         // column and row; target: the shape's rows, "010,111,000"
    static constexpr const char* ACTION_USE_POWERUP = "pwr";         // PowerUp_Name
    static constexpr const char* ACTION_SET_POWERUP_SLOTS = "slot";  // PowerUp_Name, twice
    static constexpr const char* ACTION_GAME_OVER = "go";            // Player_State, lines; forBool: the score

    void SendSpawnBlock(int p_block, int p_next) { Send({.action = ACTION_SPAWN_BLOCK, .first = p_block, .second = p_next}); }
    void SendMoveBlock(Move_Direction p_direction, BlockMove_Config p_config);
    void SendBlockActions(Block_Actions p_action) { Send({.action = ACTION_BLOCK_ACTIONS, .first = static_cast<int>(p_action)}); }
    void SendSoftDrop(bool p_isHeld) { Send({.action = ACTION_SOFT_DROP, .third = p_isHeld}); }
    void SendSetBlock(int p_x, int p_y, const std::string& p_shape) { Send({ACTION_SET_BLOCK, p_x, p_y, 0, p_shape}); }
    void SendUsePowerUp(PowerUp_Name p_name) { Send({.action = ACTION_USE_POWERUP, .first = static_cast<int>(p_name)}); }
    void SendSetPowerUpSlots(PowerUp_Name p_first, PowerUp_Name p_second);
    void SendPlayerEndStatus(Player_State p_state, int p_lines, int p_score);

private:
    struct Fields {
        const char* action;
        int first = 0, second = 0, third = 0;
        std::string target = {};
    };
    void Send(const Fields& p_fields);
};

}  // namespace game::blockout
