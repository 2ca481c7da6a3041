/*
 * Finds a player's team from their id, and holds the table of names that go with each instrument.
 */
#include "game/minigames/rhythm/band/BandRecords.h"

#include "engine/data/EnumTable.h"
#include "engine/object/Register.h"

namespace game::rhythm {

REGISTER(BandGameSongConfigurationVO)
REGISTER(LobbyInstrumentSettings)
REGISTER(BandGameMultiplayerGameModeVO)

int BandGameMultiplayerGameModeVO::FindTeam(int p_playerId) const {
    for (int team = 0, last = 0; team < std::ssize(teams); ++team) {
        // For two teams of two, last is 2 and then 4: ids 1 and 2 give team 1, 3 and 4 give team
        // 2, and 5 gives 0.
        last += GetTeamMembersCount(team);
        if (p_playerId >= 1 && p_playerId <= last) return team + 1;
    }
    return 0;
}

const InstrumentNames& NamesOf(INSTRUMENT_TYPE p_instrument) {
    using Sounds = BandGameSoundConfig;
    // The instrument picks its row, so the rows must follow the order of INSTRUMENT_TYPE.
    static constexpr EnumTable<INSTRUMENT_TYPE, InstrumentNames> NAMES({
        {"bass", SpriteConfig::bass_icon, "Bass", Sounds::BAND_SELECT_BASS},
        {"drums", SpriteConfig::drum_icon, "Drums", Sounds::BAND_SELECT_DRUMS},
        {"guitar", SpriteConfig::guitar_icon, "Guitar", Sounds::BAND_SELECT_GUITAR},
        {"synth", SpriteConfig::synth_icon, "Piano", Sounds::BAND_SELECT_KEYS},
        {},
    });
    return NAMES[p_instrument];
}

}  // namespace game::rhythm
