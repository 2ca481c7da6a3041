/*
 * Gives the sounds names in code, so that callers pass a constant to Audio::Play and a misspelt
 * one fails to compile. As constexpr members they are implicitly inline, so the header can be
 * included in many places without a separate definition.
 */
#pragma once

namespace game::arcade::hoverrunner {

// The sounds of the hover runner.
struct RiderIvuduSoundConfig {
    // OBJECT_EXPLODE has the same text as GAME_OVER below, so a change to one leaves the other as
    // it was.
    static constexpr const char *UI_SELECT = "hover_ui_select", *UI_TOGGLE = "hover_ui_toggle", *UI_BUTTON = "button", *TICK = "tick",
                                *UNLOCK = "unlock", *ADD_SCORE = "score", *REWARDED = "rewarded", *FAILED = "failed", *WRONG = "wrong",
                                *JUMP = "jump", *OBJECT_EXPLODE = "hit_n_die";
    static constexpr const char *MUSIC_BACKGROUND = "Detour", *GAME_OVER = "hit_n_die", *COLLECT_COIN = "hover_collect_coins",
                                *COLLECT_MAGNET = "hover_collect_magnet", *COLLECT_LASER = "hover_collect_laser",
                                *LASER_DESTROY = "hover_laser_destroyblockers", *LASER_END = "hover_laser_powerupend";
    // The player controller plays BOMB_EXPLODE; the others belong to the movements of the
    // obstacles.
    static constexpr const char *BOMB_EXPLODE = "hover_blocker_bombexplode", *BARRIER_FALL = "hover_blocker_blockerfall",
                                *ROLLING_BOX = "hover_blocker_blockertumble", *ROLLING_BALL = "hover_blocker_blockerroll",
                                *BOX_SINK = "hover_blocker_blockerdisappear", *DOOR_APPEAR = "hover_blocker_doorappear",
                                *ROCKET_APPEAR = "hover_blocker_rocketappear", *SATELLITE_SPIN = "hover_blocker_satelliterotate";
};

}  // namespace game::arcade::hoverrunner
