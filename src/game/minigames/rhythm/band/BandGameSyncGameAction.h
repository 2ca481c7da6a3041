#pragma once

#include "game/avatar/AvatarItems.h"
#include "game/minigames/rhythm/common/RhythmSyncAction.h"

namespace game::rhythm {

// "finish|ann|0|8420|40|12|5|3|31": what a member of the band sends to the others.
struct GameActionDAO : BaseDAO<GameActionDAO>, RhythmAction {
    auto Fields() { return std::tie(action, playerUser, instrumentID, score, perfect, great, good, miss, maxCombo); }
    void Validate() const {
        RhythmAction::Validate();
        RequireValue<INSTRUMENT_TYPE>(instrumentID);
    }
    int instrumentID = 0;
};

// The actions of the band: the results, and when an instrument falls silent or is heard again.
class BandGameSyncGameAction : public RhythmSyncAction<GameActionDAO> {
    EXPOSE(BandGameSyncGameAction, RhythmSyncAction)
public:
    static constexpr const char *ACTION_NOTE_HIT = "hit", *ACTION_NOTE_MISS = "miss", *ACTION_SET_INSTRUMENT = "instru";

    void SendNoteHit(const std::string& p_playerUser, int p_instrument) { Send(ACTION_NOTE_HIT, p_playerUser, p_instrument); }
    void SendNoteMiss(const std::string& p_playerUser, int p_instrument) { Send(ACTION_NOTE_MISS, p_playerUser, p_instrument); }
    void SendInstrument(const std::string& p_playerUser, int p_instrument) { Send(ACTION_SET_INSTRUMENT, p_playerUser, p_instrument); }

private:
    void Send(std::string_view p_action, const std::string& p_playerUser, int p_instrument);
};

}  // namespace game::rhythm
