#pragma once

#include <string>
#include <vector>

#include "engine/ui/Controls.h"
#include "game/minigames/framework/gateway/GameGatewayHandler.h"
#include "game/minigames/framework/lobby/MinigameLobbyPanel.h"
#include "game/minigames/rhythm/common/RhythmSongVO.h"
#include "game/ui/BasePanel.h"

namespace game::rhythm {

// The link of a rhythm game to the server. Its rooms carry the chosen song.
class RhythmGameHandler : public GameGatewayHandler {
    EXPOSE(RhythmGameHandler, GameGatewayHandler)
public:
    static constexpr std::string_view SONG_ID = "songID";  // room variable

    Names GetTestHostArguments(const Names& p_arguments) override;

protected:
    Table& InitCreateRoomVariables() override;
};

// One row of the list of songs.
class SongAssigner : public Component {
    EXPOSE(SongAssigner, Component, songName, difficulty, selectedLook, OnSelect)
public:
    Callback<void(const Shared<RhythmSongVO>&)> OnSelectSong;

    Ref<Label> songName, difficulty;
    Ref<SceneObject> selectedLook;
    Shared<RhythmSongVO> songData;

    void SetSong(const Shared<RhythmSongVO>& p_song);
    void OnSelect() { OnSelectSong(songData); }
};

// The songs that the host can choose from. The one in front is heard.
class MusicSelectPanel : public BasePanel {
    EXPOSE(MusicSelectPanel, BasePanel, trackPrefab, trackContainer, tracks, upArrow, downArrow, upSound, downSound, PlayUpSFX, PlayDownSFX,
           OnUIClickSelect)
public:
    Callback<void(const Shared<RhythmSongVO>&)> OnSelectMusic;

    Ref<SceneObject> trackPrefab, trackContainer;
    std::vector<Shared<RhythmSongVO>> tracks;
    Ref<SceneObject> upArrow, downArrow;
    std::string upSound = "dj_songselection_togglepositive", downSound = "dj_songselection_togglenegative";

    Shared<RhythmSongVO> selectedSong;  // the song of the match; null until one is chosen
    std::vector<Ref<SongAssigner>> trackList;

    Shared<RhythmSongVO> GetSelectedSong() const { return selectedSong ? selectedSong : tracks.front(); }
    void SetSong(int p_id);  // an unknown number changes nothing

    void Show() override;
    void Hide() override;
    void PlayUpSFX();
    void PlayDownSFX();
    void OnUIClickSelect();

private:
    void SelectSong(const Shared<RhythmSongVO>& p_song);
    void Step(int p_by, const std::string& p_sound);
    void ShowSelected();

    Shared<RhythmSongVO> frontSong;  // the marked one, which the button selects
};

// The lobby of both rhythm games, where the host also chooses the song.
class RhythmLobbyPanel : public MinigameLobbyPanel {
    EXPOSE(RhythmLobbyPanel, MinigameLobbyPanel, btnSelectSong, lblSong, musicSelection, OnUIClickMusicSelect)
public:
    Ref<SceneObject> btnSelectSong;  // shows the song to everybody; only the host can press it
    Ref<Label> lblSong;
    Ref<MusicSelectPanel> musicSelection;

    void Init(MinigameController& p_controller, GameGatewayHandler& p_handler) override;
    void OnSelectSong(const Shared<RhythmSongVO>& p_song);
    void OnUIClickMusicSelect();
    void OnUIClickStartGame() override;

    void OnFrame() override;

protected:
    void EventUserIsReady(const Shared<UserData>& p_user) override;
    void EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>& p_changed) override;

private:
    bool maySelectSong() const;
    void TakeSongOf(const ServerRoom& p_room);

    Shared<RhythmSongVO> preparedSong;
    std::vector<MusicLayer> preparedStems;  // the stems take some seconds to render, so that begins in the lobby
};

}  // namespace game::rhythm
