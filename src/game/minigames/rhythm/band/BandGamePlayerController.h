#pragma once

#include <vector>

#include "game/character/StagePlayers.h"
#include "game/minigames/MinigameItems.h"
#include "game/minigames/rhythm/common/RhythmPlayer.h"

namespace game::rhythm {

// An avatar that plays an instrument.
class BandGameCharacterController : public CharacterBaseController {
    EXPOSE(BandGameCharacterController, CharacterBaseController, instrumentVO)
public:
    std::vector<Shared<BandGameInstrumentVO>> instrumentVO;

    void PlayInstrumentAnim(INSTRUMENT_TYPE p_instrument);
};

// A lane of the band's note board. The player's instrument is heard from a hit to the next miss.
class BandGameLaneController : public RhythmLaneController {
    EXPOSE(BandGameLaneController, RhythmLaneController)
protected:
    void SwitchStems(bool p_on) override;
};

class BandGameNoteObject : public RhythmNoteObject {
    EXPOSE(BandGameNoteObject, RhythmNoteObject)
};

// A member of the band, on the stage.
class BandGamePlayerController : public BandGamePlayerBaseController, public RhythmPlayer {
    EXPOSE(BandGamePlayerController, BandGamePlayerBaseController, laneContainer, boardContainer, touchControls, noteLanes, playerRanking,
           hasFinished)
public:
    Callback<void(BandGamePlayerController&, INSTRUMENT_TYPE)> OnNoteHit, OnNoteMiss;

    INSTRUMENT_TYPE instrumentType = INSTRUMENT_TYPE::BASS;
    int teamNumber = 0;  // counted from 1

    PlayerDataController& player() override { return *this; }
    void InitializeController(RhythmGameController& p_game, const Ref<RhythmPlayPanel>& p_playPanel) override;

    static Shared<InstrumentVO> FindBoughtInstrument(INSTRUMENT_TYPE p_type);  // the local player's

    void SetCharacterPosition(const SceneObject& p_place);
    void SetInstrument(INSTRUMENT_TYPE p_instrument);
    void CheckNoteStatus(INSTRUMENT_TYPE p_instrument, bool p_on);  // sends an action only if this is a change

private:
    Shared<InstrumentVO> FindOwnInstrument() const;

    bool isHeard = true;  // the state that was last sent to the others
};

// The place of one instrument on the stage.
struct InstrumentPosition {
    EXPOSE(InstrumentPosition, void, instrumentType, position)
public:
    INSTRUMENT_TYPE instrumentType = INSTRUMENT_TYPE::NONE;
    Ref<SceneObject> position;
    bool isTaken = false;
};

// The instrument places of one stage.
class BandGameLevelController : public Component {
    EXPOSE(BandGameLevelController, Component, instrumentPositions, guitarPos, bassPos, drumPos, synthPos)
public:
    std::vector<InstrumentPosition> instrumentPositions;
    Ref<SceneObject> guitarPos, bassPos, drumPos, synthPos;

    Ref<SceneObject> GetInstrumentPosition(int p_slot) const;              // for the player with that id; null beyond the fourth
    Ref<SceneObject> GetInstrumentPosition(INSTRUMENT_TYPE p_instrument);  // the instrument's own place, or else the first free one
};

}  // namespace game::rhythm
