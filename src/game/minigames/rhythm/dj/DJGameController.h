#pragma once

#include "game/minigames/rhythm/common/RhythmGameController.h"
#include "game/minigames/rhythm/dj/DJGamePlayerController.h"

namespace game::rhythm {

// "finish|ann|8420|40|12|5|3|31"
struct DJGameActionDAO : BaseDAO<DJGameActionDAO>, RhythmAction {
    auto Fields() { return std::tie(action, playerUser, score, perfect, great, good, miss, maxCombo); }
};

class DJGameSyncGameAction : public RhythmSyncAction<DJGameActionDAO> {
    EXPOSE(DJGameSyncGameAction, RhythmSyncAction)
};

// A song whose first stem always plays; the others belong to the lanes. Its notes come with the first one.
class DJGameSongConfigurationVO : public RhythmSongVO {
    EXPOSE(DJGameSongConfigurationVO, RhythmSongVO)
};

// The DJ game: every player has the same notes, at a turntable of their own. A missed note silences its lane for a moment.
class DJGameController : public RhythmGameController {
    EXPOSE(DJGameController, RhythmGameController, records, booths)
public:
    DJGameController() {
        lobbyMusicDelay = 2;  // the fanfare is heard before the music of the menus
        clickDelay = 0;
    }

    std::vector<Ref<DJGameDiscControl>> records;  // the records on the turntable
    std::vector<Ref<SceneObject>> booths;         // for each slot of the room; shown below the player's name while the slot is taken
    Ref<DJGameSyncGameAction> syncGameAction;

    void SwitchStems(int p_layer, bool p_on) override;

protected:
    void OpenChannels() override;
    Player GeneratePlayer(const Shared<UserData>& p_user) override;
    std::string trackId() const override { return currentPlayingTrack->eventID; }
    void PrepareStems() override;
    void OnPlayerLeft(RhythmPlayer& p_player) override;
    void OnFinish() override;
    void ShowResults() override;

private:
    SceneObject& boothOf(RhythmPlayer& p_player) const { return *booths.at(static_cast<std::size_t>(p_player.user()->playId) - 1); }
};

}  // namespace game::rhythm
