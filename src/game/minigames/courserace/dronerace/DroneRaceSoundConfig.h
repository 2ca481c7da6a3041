/*
 * Gives the sounds of the race as compile-time strings, so that callers pass a constant instead of
 * repeating the text. Nothing is loaded or played here: DroneRaceDroneLocomotion, for one, hands
 * the ids to Audio to start a sound, to ask whether it is playing and to stop it. The ids are
 * plain pointers, so comparing two of them with == compares addresses and not the text. The order
 * of the sounds in motion matters, since the locomotion picks one by its index.
 */
#pragma once

namespace game::dronerace {

// The sounds of the drone race.
struct DroneRaceSoundConfig {
    using Id = const char*;

    static constexpr Id MUSIC_BACKGROUND = "dronerace_music", MUSIC_GAMEMODESELECT = "music_gamemodeselect";
    static constexpr Id MG_DRACE_ENTER_TRACK = "dronerace_enterracetrack_opt2", MG_DRACE_CROWD_AMBIENCE = "esports_crowdbackground_1",
                        MG_DRACE_CROWD_CHEER = "dronerace_crowdcheer", MOVING_OBSTACLE_AMBIENCE = "dronerace_movingobstaclesambience";
    static constexpr Id MG_DRACE_UI_SELECT = "dronerace_ui_select", MG_DRACE_UI_TOGGLE = "dronerace_ui_toggle",
                        MG_DRACE_LOBBY_ADD_PLAYER = "dari_soccer_playeradded", MG_DRACE_LOBBY_INVITE_PLAYER = "dronerace_inviteplayers_opt1",
                        MG_DRACE_LOBBY_COMPLETE_PLAYERS = "dronerace_playerscomplete_opt2", MG_DRACE_TELEPORT_PLAYER = "dronerace_playersteleport",
                        MG_DRACE_RACESTART_COUNTDOWN = "dari_games_startgame", MG_DRACE_SCORE_COUNTER = "dronerace_scorecounter",
                        MG_DRACE_ENDGAME_RANK_DISPLAY = "", MG_DRACE_ENDGAME_REWARDS = "dronerace_endgame_rewards";
    static constexpr Id MG_DRACE_LAP_COUNTDOWN_LAP2 = "dronerace_lapcountdown_lap2",
                        MG_DRACE_LAP_COUNTDOWN_LASTLAP = "dronerace_lapcountdown_lastlap",
                        MG_DRACE_ENDGAME_FINISHLINE = "dronerace_endgame_finishline_opt1", MG_DRACE_DIALOGUE_APPEAR = "dronerace_ui_dialogueappear";

    // The locomotion asks for these again and again while their cause lasts, and starts one only
    // if it is not playing yet. StopAllSFX names them one by one, except for the hit, which plays
    // to its end; a new lasting sound of the drone has to be added there too.
    static constexpr Id MG_DRACE_DRONE_IDLE = "dronerace_drone_idle", MG_DRACE_START_ACCEL = "dronerace_drone_accelerate",
                        MG_DRACE_TURN_LEFT = "dronerace_drone_turnleft", MG_DRACE_TURN_RIGHT = "dronerace_drone_turnright",
                        MG_DRACE_DRIFT = "dronerace_drone_drift", MG_DRACE_HIT_OBSTACLE = "dronerace_drone_hitobstacle";
    // The sounds of a flying drone, with ever more batteries on board.
    static constexpr Id MG_DRACE_IN_MOTION[] = {"dronerace_drone_inmotion_1", "dronerace_drone_inmotion_2", "dronerace_drone_inmotion_3",
                                                "dronerace_drone_inmotion_4", "dronerace_drone_inmotion_5"};

    static constexpr Id MG_DRACE_PICKUP_BATTERY = "dronerace_getbattery", MG_DRACE_PICKUP_POWERUP = "dronerace_drone_getpowerup";
    // The sound of the speed boost also serves the turbo pads, and StopAllSFX of the locomotion
    // ends it.
    static constexpr Id MG_DRACE_POWERUP_USE_SPEEDBOOST = "dronerace_powerup_speedbuff",
                        MG_DRACE_POWERUP_USE_ROCKET = "dronerace_powerup_rocketattack",
                        MG_DRACE_POWERUP_USE_ELECNET = "dronerace_powerup_electricnet", POWERUP_ROCKET_TRAIL = "dronerace_rockettrail",
                        POWERUP_ELECNET_AMBIENCE = "dronerace_electricnetambience", MG_DRACE_HIT_BY_ROCKET = "dronerace_hit_rocketattack",
                        MG_DRACE_HIT_BY_ELECNET = "dronerace_hit_electricnet";
};

}  // namespace game::dronerace
