#pragma once

#include <vector>

#include "game/avatar/AvatarItems.h"
#include "game/minigames/framework/MinigameVO.h"
#include "game/minigames/rhythm/common/DJGameSoundConfig.h"
#include "game/minigames/rhythm/common/RhythmSongVO.h"

namespace game::rhythm {

// ---- Records

// A song with a track of notes for each instrument: "2_drums" of song 2. Its first four stems are those of the instruments, in their order.
class BandGameSongConfigurationVO : public RhythmSongVO {
    EXPOSE(BandGameSongConfigurationVO, RhythmSongVO, eventSet)
public:
    Shared<MusicEvents> eventSet;
};

enum class MODE { TWO_VS_TWO, TWO_PLAYERS, BAND_MODE };

// The instruments of one team, and with them how many members it has.
struct LobbyInstrumentSettings {
    EXPOSE(LobbyInstrumentSettings, void, instrument)
public:
    std::vector<INSTRUMENT_TYPE> instrument;
};

class BandGameMultiplayerGameModeVO : public MinigameModeVO {
    EXPOSE(BandGameMultiplayerGameModeVO, MinigameModeVO, gameMode, teams)
public:
    MODE gameMode = MODE::BAND_MODE;
    std::vector<LobbyInstrumentSettings> teams;

    int GetTeamMembersCount(int p_index) const { return static_cast<int>(teams[static_cast<std::size_t>(p_index)].instrument.size()); }
    int FindTeam(int p_playerId) const;  // from 1 on; ids are dealt out team by team, and those beyond the last one have none: 0
};

// ---- The names of instruments

struct InstrumentNames {
    const char* track;      // part of the names of tracks
    const char* sprite;     // its icon
    const char* animation;  // the flag with which an avatar plays it
    const char* sound;      // played when it is chosen
};
const InstrumentNames& NamesOf(INSTRUMENT_TYPE p_instrument);  // the instrument must not be NONE

struct SpriteConfig {
    static constexpr const char* bass_icon = "Icon_Base_Guitar_Small";
    static constexpr const char* guitar_icon = "Icon_Electric_Guitar_Small";
    static constexpr const char* drum_icon = "Icon_Drums_Small";
    static constexpr const char* synth_icon = "Icon_Keyboard_Small";
};

struct BandGameSoundConfig : DJGameSoundConfig {
    static constexpr const char* BAND_SEARCHPLAYERS_INVITE = "band_searchplayers_invite";
    static constexpr const char* BAND_SEARCHPLAYERS_PLAYERADDED = "band_searchplayers_playeradded";
    static constexpr const char* BAND_SEARCHPLAYERS_PLAYERCOMPLETE = "band_searchplayers_playerscomplete";
    static constexpr const char* BAND_SONGSELECTION_NEGATIVE = "band_songselection_togglenegative";
    static constexpr const char* BAND_SONGSELECTION_POSITIVE = "band_songselection_togglepositive";
    static constexpr const char* BAND_UI_DIALOGUEAPPEAR = "band_ui_dialogueappear";
    static constexpr const char* BAND_MUSIC_LOBBY = "music_gamemodeselect";
    static constexpr const char* BAND_SELECT_BASS = "band_select_bass";
    static constexpr const char* BAND_SELECT_DRUMS = "band_select_drums";
    static constexpr const char* BAND_SELECT_GUITAR = "band_select_guitar";
    static constexpr const char* BAND_SELECT_KEYS = "band_select_keys";
};

}  // namespace game::rhythm
