#pragma once

// What the falling-block game's records say by number.

namespace game::blockout {

enum class Block_Type { NONE, IBlock, JBlock, LBlock, OBlock, SBlock, TBlock, ZBlock };
enum class Move_Direction { NONE, LEFT, RIGHT };
enum class BlockMove_Config { NONE, MANUAL_MOVE, APPLY_AUTO, REMOVE_AUTO };  // one step; steps as long as a key is held; no longer
enum class Block_Actions { NONE, ROTATE_CLOCKWISE, HARD_DROP, SWAP };
enum class Player_State { NONE, KNOCKOUT, WINNER };
enum class PowerUp_Type { NONE, BOOST, ATTACK };  // for the own board; against those of the others
enum class PowerUp_Name { NONE, BOMB, SHIELD, LIGHTNING, FAST_FORWARD };

}  // namespace game::blockout
