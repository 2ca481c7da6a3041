/*
 * Gives compile-time names to the text ids of sounds, so that a misspelt name fails to compile,
 * while a wrong text does not. The struct holds no state and needs no object. Its constants point
 * to string literals, which last as long as the program and are never freed. Comparing two of them
 * with == compares addresses, not text.
 */
#pragma once

namespace game::skydive {

// The sounds of the race. Its menus have theirs in data, and those of the motor and the parachute belong to the dive into a realm.
struct SkyDiveSoundConfig {
    using Id = const char*;

    // Id already contains the pointer, so one declaration can list several names without a star
    // before each. Static constexpr members are implicitly inline, so several source files can
    // include them without a separate definition.
    static constexpr Id MUSIC_BACKGROUND = "sky_music", SKY_PLATFORM_AMBIENCE = "sky_ambience_platform", SKY_ENTER_ARENA = "sky_enterarena_sting",
                        ENDGAME_STING = "sky_endgame_sting";
    // The texts here carry several prefixes, and a name need not resemble its text:
    // ENDGAME_REMATCH is "dari_games_respawn". Search for both before changing either.
    static constexpr Id MUSIC_GAMEMODESELECT = "music_gamemodeselect", UI_STARTCOUNTDOWN = "dari_games_startgame", UI_SELECT = "laserui_mode_select",
                        UI_TOGGLE = "laserui_mode_toggle", UI_EQUIP_PREVIEW = "laserui_weapons_preview", UI_EQUIP = "laserui_weapons_equip",
                        DIALOGUE_APPEAR = "laserui_dialogueappear", DIALOGUE_SELECT_POS = "laserui_dialogue_selectpositive",
                        DIALOGUE_SELECT_NEG = "laserui_dialogue_selectnegative", LOBBY_INVITE_PLAYERS = "laserui_searchplayers_inviteplayers",
                        LOBBY_PLAYER_ADDED = "laserui_searchplayers_playeradded", LOBBY_PLAYERS_COMPLETE = "laserui_searchplayers_playerscomplete",
                        ENDGAME_REWARDS = "sky_endgame_rewards", ENDGAME_RESULTS = "laserui_resultscreen_resultsslidein",
                        ENDGAME_REMATCH = "dari_games_respawn";
    // The texts of the loops in this group do not contain the word "loop", so only the constant's
    // name marks them as such.
    static constexpr Id SKY_JUMP = "sky_player_jump", SKY_FREEFALL_LOOP = "sky_player_falling", SKY_FREEFALL_STEER = "sky_player_glide",
                        SKY_PARACHUTE_ALERT = "sky_parachute_alert", SKY_PARACHUTE_DEPLOY = "sky_parachute_deploy",
                        SKY_PARACHUTE_USE_LOOP = "sky_player_fallingwithparachute", SKY_JETPACK_START = "sky_jetpack_start",
                        SKY_JETPACK_USE_LOOP = "sky_jetpack_use", SKY_JETPACK_STOP = "sky_jetpack_stop";
    static constexpr Id SKY_SCORE_COUNTER = "sky_scorecounter", SKY_DOUBLE_SCORE = "sky_powerup_doublescore",
                        SKY_TEAM_TRICK_ALERT = "sky_teamtrick_alertmessages", SKY_TEAM_TRICK_TIMER = "sky_teamtrick_timer",
                        SKY_TEAM_TRICK_LINK = "sky_teamtrick_playerlink", SKY_TEAM_TRICK_SUCCESS = "sky_teamtrick_success",
                        SKY_TEAM_TRICK_FAIL = "sky_teamtrick_fail";
    static constexpr Id SKY_PASS_RING = "sky_player_passtarget", SKY_FREEFALL_PASSTUNNEL = "sky_passtunnel", SKY_GET_ITEM = "sky_getcollectible";
    // For magnet, glide-up and slowdown, the loop's text is the activation's text with "loop"
    // appended; the net has "ambience" there instead.
    static constexpr Id SKY_POWERUP_MAGNET_ACTIVATE = "sky_powerup_magnet", SKY_POWERUP_MAGNET_USE_LOOP = "sky_powerup_magnetloop",
                        SKY_POWERUP_GLIDEUP_ACTIVATE = "sky_player_speedincrease", SKY_POWERUP_GLIDEUP_USE_LOOP = "sky_player_speedincreaseloop",
                        SKY_POWERUP_SLOWDOWN_ACTIVATE = "sky_powerup_slowdown", SKY_POWERUP_SLOWDOWN_USE_LOOP = "sky_powerup_slowdownloop",
                        SKY_POWERUP_NET_ACTIVATE = "sky_powerup_net", SKY_POWERUP_NET_AMBIENCE = "sky_powerup_netambience",
                        SKY_POWERUP_NET_HIT = "sky_player_hitnet", SKY_HAZARD_LIGHTNING_HIT = "sky_obstacles_lightning",
                        SKY_HAZARD_LIGHTNING_AMBIENCE = "sky_obstacles_lightningambience";
    static constexpr Id SKY_LAND_ALERT = "sky_land_alert", SKY_LAND_IN_PAD = "sky_land_insidearea", SKY_LAND_OUT_PAD = "sky_land_outsidearea",
                        SKY_LAND_FAIL = "sky_land_bad";
};

}  // namespace game::skydive
