/*
 * Gives the game's sound names as constants, which callers such as the power-up effects hand to
 * Audio in place of literal strings. The struct has only static members, so no object of it is
 * needed. A misspelt constant fails to compile, but a wrong string inside one does not.
 */
#pragma once

namespace game::blockout {

// The sounds of the falling-block game.
struct BlockOutSoundConfig {
    // The star belongs to each name, not to the type, and has to be repeated for every constant
    // added to a list. Without it, the name would be a single char and could not take a string.
    static constexpr const char *MUSIC_BACKGROUND = "stakka_music", *MUSIC_GAMEMODESELECT = "music_gamemodeselect";

    // ---- Screens
    static constexpr const char *UI_STARTGAME = "dari_games_startgame", *UI_SELECT = "stakka_ui_select", *UI_TOGGLE = "stakka_ui_toggle";
    static constexpr const char *DIALOGUE_APPEAR = "stakka_ui_dialogueappear", *DIALOGUE_SELECT_POS = "stakka_dialogue_selectpositive",
                                *DIALOGUE_SELECT_NEG = "stakka_dialogue_selectnegative";
    static constexpr const char *LOBBY_INVITE_PLAYERS = "stakka_inviteplayers", *LOBBY_PLAYER_ADDED = "stakka_playeradded",
                                *LOBBY_PLAYERS_COMPLETE = "stakka_playerscomplete";
    // The prefixes differ from the usual "stakka_", so a sound's name cannot be worked out from
    // its constant.
    static constexpr const char *UI_POWER_SELECT = "dari_soccer_skillselect", *UI_POWER_EQUIP = "laserui_weapons_equip";
    static constexpr const char *ENTER_ARENA = "stakka_enterarena", *ENDGAME_STING = "stakka_endgamesting",
                                *ENDGAME_REWARDS = "stakka_endgame_rewards";

    // ---- Pieces and rows
    static constexpr const char *PIECE_APPEAR = "stakka_pieceappear", *PIECE_STACK = "stakka_piecestack", *PIECE_SHIFT = "stakka_piecesshift",
                                *PIECE_MOVE = "stakka_piecemove", *PIECE_ROTATE = "stakka_piecerotate", *PIECE_HARD_DROP = "stakka_pieceharddrop",
                                *PIECE_SWAP = "stakka_pieceswap";
    // The combo sounds are separate constants, not an array, so code that has a count must choose
    // among them itself.
    static constexpr const char *LINE_CLEAR = "stakka_lineclear", *COMBO_SINGLE = "stakka_combo_single", *COMBO_DOUBLE = "stakka_combo_double",
                                *COMBO_TRIPLE = "stakka_combo_triple", *COMBO_QUAD = "stakka_combo_quad";
    static constexpr const char *LIMIT_REACHED = "stakka_limitreached", *SCORE_COUNTER = "stakka_scorecounter";

    // ---- Power-ups
    static constexpr const char *POWERMETER_GAIN = "stakka_powermeter_addpoints", *POWERMETER_FULL = "stakka_powermeter_meterfull",
                                *POWERMETER_SUPERMSG = "stakka_powermeter_supertext_opt1";
    // Fast-forward uses two of these on the local player's board: SPEED_INCREASE plays at each
    // hit, while the loop runs until TurnOffForward stops it. The suffix "_opt1" is part of the
    // sound's name and must stay.
    static constexpr const char *SPEED_INCREASE = "stakka_dropspeedincrease_opt1", *USE_ATTACK_FASTFORWARD = "stakka_useattack_fastforward",
                                *EFFECT_FASTFORWARD_LOOP = "stakka_useattack_fastforward_loop",
                                *USE_ATTACK_LIGHTNING = "stakka_useattack_lightningstrike";
    static constexpr const char *USE_BOOST_BOMB = "stakka_useboost_bombexplode", *USE_BOOST_SHIELD = "stakka_useboost_shield",
                                *SHIELD_LOOP = "stakka_useboost_shieldloop";
};

}  // namespace game::blockout
