/*
 * Gives the sound names of the rhythm games as compile-time constants, so that code refers to a
 * sound by constant instead of repeating its string. The band's own sound struct derives from this
 * one and can reach these names too.
 */
#pragma once

namespace game::rhythm {

// The sounds that both rhythm games play.
struct DJGameSoundConfig {
    static constexpr const char* DJ_AMBIENCE = "dj_ambience";
    static constexpr const char* DJ_Combo = "dj_combo";
    // The constant's name can't be used to guess the string, which ends in "option" and not in a
    // number.
    static constexpr const char* DJ_Combo2 = "dj_combo_option";
    static constexpr const char* DJ_CROWD_BOOS = "dj_crowd_boos";
    static constexpr const char* DJ_CROWD_CHEER = "dj_crowd_cheer";
    static constexpr const char* DJ_LOSE = "dj_gameover_losesting";
    static constexpr const char* DJ_WIN = "dj_gameover_winsting";
    static constexpr const char* DJ_MULTIPLIER = "dj_multiplier";
    static constexpr const char* DJ_MISS = "dj_notes_missnote";
    static constexpr const char* DJ_NOTES_PRESS = "dj_notes_press";
    static constexpr const char* DJ_SCORE_COUNTER = "dj_scorecounter";
    static constexpr const char* DJ_SONG_SELECTION_SELECT = "dj_songselection_select";
    // These two are the toggles of the song selection; DJ_UI_TOGGLE below is a separate sound.
    static constexpr const char* DJ_TOGGLE_NEGATIVE = "dj_songselection_togglenegative";
    static constexpr const char* DJ_TOGGLE_POSITIVE = "dj_songselection_togglepositive";
    // Each rating has its own constant, so code that has a number must choose among the three
    // itself.
    static constexpr const char* DJ_STAR_RATING_1 = "dj_starrating_1";
    static constexpr const char* DJ_STAR_RATING_2 = "dj_starrating_2";
    static constexpr const char* DJ_STAR_RATING_3 = "dj_starrating_3";
    static constexpr const char* DJ_START_GAME = "dj_startgame";
    static constexpr const char* DJ_DIALOGUE_APPEAR = "dj_ui_dialogueappear";
    static constexpr const char* DJ_DIALOGUE_SELECT_NEGATIVE = "dj_ui_dialogueselectnegative";
    static constexpr const char* DJ_DIALOGUE_SELECT_POSITIVE = "dj_ui_dialogueselectpositive";
    static constexpr const char* DJ_UI_PLAYER_ADDED = "dj_ui_playeradded";
    static constexpr const char* DJ_UI_PLAYERS_COMPLETE = "dj_ui_playerscomplete";
    static constexpr const char* DJ_UI_SELECT = "dj_ui_select";
    static constexpr const char* DJ_UI_TOGGLE = "dj_ui_toggle";
    // The strings of this group start with "dari", so a search for the "dj" prefix misses them.
    static constexpr const char* DJ_AMBIENCE_LOUNGEBAR = "dari_ambience_loungebar";
    static constexpr const char* DJ_CROWD = "dari_crowd_1";
    static constexpr const char* DJ_MUSIC_LOUNGEBAR = "dari_music_loungebar";
    // The band repeats this string in BAND_MUSIC_LOBBY, so a change here doesn't reach that
    // constant.
    static constexpr const char* DJ_MUSIC_LOBBY = "music_gamemodeselect";
};

}  // namespace game::rhythm
