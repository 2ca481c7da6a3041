#pragma once

// The enums that the records of the falling-block game contain as numbers.

namespace game::blockout {

enum class Block_Type { NONE, IBlock, JBlock, LBlock, OBlock, SBlock, TBlock, ZBlock };
enum class Move_Direction { NONE, LEFT, RIGHT };
enum class BlockMove_Config { NONE, MANUAL_MOVE, APPLY_AUTO, REMOVE_AUTO };  // a single step; repeated steps while a key is held; the end of these
enum class Block_Actions { NONE, ROTATE_CLOCKWISE, HARD_DROP, SWAP };
enum class Player_State { NONE, KNOCKOUT, WINNER };
enum class PowerUp_Type { NONE, BOOST, ATTACK };  // for the player's own board; against those of the others
enum class PowerUp_Name { NONE, BOMB, SHIELD, LIGHTNING, FAST_FORWARD };

// The directions of the pad on the screen. No record contains them.
enum class BO_DPad_PressDirection { NONE, LEFT, RIGHT, UP, DOWN };

}  // namespace game::blockout
