#pragma once

#include <vector>

#include "game/minigames/rhythm/band/BandRecords.h"
#include "game/minigames/rhythm/common/RhythmLobbyPanel.h"

namespace game::rhythm {

class BandGameMultiplayerHandler : public RhythmGameHandler {
    EXPOSE(BandGameMultiplayerHandler, RhythmGameHandler)
public:
    // User variables
    static constexpr std::string_view PLAYER_INSTRUMENT = "playerInstrument";  // an INSTRUMENT_TYPE
    static constexpr std::string_view OWN_INSTRUMENT = "ownInstrument";        // the id of a bought one, which replaces the stage's
};

class BandGameSongAssigner : public SongAssigner {
    EXPOSE(BandGameSongAssigner, SongAssigner)
};
class BandGameMusicSelectPanel : public MusicSelectPanel {
    EXPOSE(BandGameMusicSelectPanel, MusicSelectPanel)
};

enum class INSTRUMENT_STATE { UNSELECTED, SELECTED, TAKEN };  // free, the local player's, somebody else's

// The button of an instrument.
class BandGameInstrumentSelect : public Component {
    EXPOSE(BandGameInstrumentSelect, Component, instrumentID, bgSprite, selectedColor, takenColor, OnSelect)
public:
    Callback<void(BandGameInstrumentSelect&)> OnSelectInstrument;

    INSTRUMENT_TYPE instrumentID = INSTRUMENT_TYPE::NONE;
    Ref<Sprite> bgSprite;
    Color selectedColor, takenColor;

    std::string PlayerUser;  // the login name of who holds it; empty while it is free
    INSTRUMENT_STATE current_state = INSTRUMENT_STATE::UNSELECTED;

    void SetState(INSTRUMENT_STATE p_state);
    void Claim(const UserData& p_user);
    void Reset();
    bool IsSelected() const;
    void OnSelect() { OnSelectInstrument(*this); }

    void OnCreate() override { freeColor = bgSprite->color; }

private:
    Color freeColor;
};

// A player of the lobby, with their instrument.
class BandGameLobbyPlayerSlotUI : public MinigameLobbyPlayerSlotUI {
    EXPOSE(BandGameLobbyPlayerSlotUI, MinigameLobbyPlayerSlotUI, instrumentSprite)
public:
    Ref<Sprite> instrumentSprite;

    INSTRUMENT_TYPE selected_Instrument = INSTRUMENT_TYPE::NONE;
    int teamNumber = 0;  // counted from 1

    void SetUser(const Shared<UserData>& p_user) override;
    void SetInstrument(INSTRUMENT_TYPE p_instrument);
    void Reset() { SetInstrument(INSTRUMENT_TYPE::NONE); }
};

class BandGameLobbyListPlayerUI : public MinigameLobbyListPlayerUI {
    EXPOSE(BandGameLobbyListPlayerUI, MinigameLobbyListPlayerUI, teamColors)
public:
    std::vector<Color> teamColors;  // of the discs with the players' levels, if there are as many teams

    Ref<BandGameLobbyPlayerSlotUI> GetSlot(const Shared<UserData>& p_user) const;  // null for a player without a slot
    bool CheckInstrumentReady() const;                                             // whether every player has an instrument
    void ShowTeams(const BandGameMultiplayerGameModeVO& p_mode);
};

// Marks an object of the lobby. It has neither settings nor a function of its own.
class BandGameLobbyVO : public Component {
    EXPOSE(BandGameLobbyVO, Component)
};

// The lobby of the band. Every player claims an instrument of their team, and the host can start once all have one. A claim is applied here at once,
// and elsewhere when the user variable arrives.
class BandGameLobbyPanel : public RhythmLobbyPanel {
    EXPOSE(BandGameLobbyPanel, RhythmLobbyPanel, InstrumentSelectionContainer, instrumentSelection, ChooseForPlayer)
public:
    Ref<SceneObject> InstrumentSelectionContainer;
    std::vector<Ref<BandGameInstrumentSelect>> instrumentSelection;

    INSTRUMENT_TYPE selectedInstrument = INSTRUMENT_TYPE::BASS;
    int teamNumber = 0;  // the local player's team

    INSTRUMENT_TYPE GetInstrumentType() const;
    INSTRUMENT_TYPE GetPlayerInstrumentID(const Shared<UserData>& p_user) const;  // the bass while they have none
    int GetTeamNumber(const Shared<UserData>& p_user) const;
    bool CheckIfSameTeam(const Shared<UserData>& p_user) const { return GetTeamNumber(p_user) == teamNumber; }

    void Init(MinigameController& p_controller, GameGatewayHandler& p_handler) override;
    void SetDetails(const Shared<MinigameModeVO>& p_mode) override;
    void CallDestroy() override;

protected:
    bool isReadyToStart() const override;  // whether the player has chosen an instrument
    void EventUserEnterRoom(const Shared<UserData>& p_user) override;
    void EventUserExitRoom(const Shared<UserData>& p_user) override;
    void EventUserIsReady(const Shared<UserData>& p_user) override;
    void EventRoomStateReady() override;
    void EventUserVariablesUpdate(const Shared<UserData>& p_user, const std::vector<std::string>& p_changed) override;
    std::string DescribeWait() const override;
    bool isAwaited() const override;
    void ChooseForPlayer() override;

private:
    BandGameLobbyListPlayerUI& list() const { return *listPlayers.As<BandGameLobbyListPlayerUI>(); }
    Shared<BandGameMultiplayerGameModeVO> bandMode() const { return std::dynamic_pointer_cast<BandGameMultiplayerGameModeVO>(currentModeVO); }
    void ForgetInstrument();
    void InitPlayersInstruments();
    void SetLobbySettings();
    void ChooseOnlyInstrument();
    bool isUndecided() const;
    void SetPlayerTeam(const Shared<UserData>& p_user);
    void TakeInstrumentOf(const Shared<UserData>& p_user);
    void SetInstrumentState(INSTRUMENT_TYPE p_instrument, const UserData& p_user);
    void Release(BandGameInstrumentSelect& p_button);
    void OnUIClickInstrument(BandGameInstrumentSelect& p_button);
};

}  // namespace game::rhythm
