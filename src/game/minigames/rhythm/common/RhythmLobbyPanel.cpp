/*
 * Keeps the choice of song the same in the list, the lobby's label and the room. Whoever may
 * choose browses with frontSong and confirms it as selectedSong, whose ID then goes into a room
 * variable. TakeSongOf reads that variable when the room changes or a player gets ready, updates
 * the list and the label, and prepares the song's music ahead of the match. The right to choose is
 * tested anew each frame, as it can be lost while the list is open.
 */
#include "game/minigames/rhythm/common/RhythmLobbyPanel.h"

#include <algorithm>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/ServerConfig.h"
#include "game/minigames/rhythm/common/DJGameSoundConfig.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerRoom.h"

namespace game::rhythm {

REGISTER(RhythmGameHandler)
REGISTER(SongAssigner)
REGISTER(MusicSelectPanel)
REGISTER(RhythmLobbyPanel)

RhythmGameHandler::Names RhythmGameHandler::GetTestHostArguments(const Names&) {
    return {"-n", "_host_test", "-p", ServerConfig::TEST_HOST_PASSWORD, "-rn", "TestMultiplayerRoom", "-rp", "", "-dt", "3v3"};
}

Table& RhythmGameHandler::InitCreateRoomVariables() {
    Table& variables = GameGatewayHandler::InitCreateRoomVariables();
    // A new room has a song from the start, so TakeSongOf finds a number there before anybody has
    // chosen.
    variables[SONG_ID] = 0;
    return variables;
}

// ---- The list of songs

void SongAssigner::SetSong(const Shared<RhythmSongVO>& p_song) {
    songData = p_song;
    songName->text = p_song->songName;
    difficulty->text = p_song->difficulty;
}

void MusicSelectPanel::SetSong(int p_id) {
    // An ID that is not in the list changes nothing, and the song before stays selected.
    const auto song = std::ranges::find(tracks, p_id, &RhythmSongVO::songID);
    if (song != tracks.end()) selectedSong = frontSong = *song;
}

void MusicSelectPanel::Show() {
    BasePanel::Show();
    // The rows are made when the list first opens, and are used again after that.
    if (trackList.empty())
        for (const Shared<RhythmSongVO>& song : tracks) {
            SceneObject& row = trackPrefab->Instantiate(*trackContainer);
            row.SetActive(true);
            SongAssigner& entry = *trackList.emplace_back(row.Get<SongAssigner>());
            entry.SetSong(song);
            entry.OnSelectSong = Call<&MusicSelectPanel::SelectSong>(this);
        }
    // Opens at the confirmed song, so that browsing without a choice leaves no trace.
    frontSong = GetSelectedSong();
    ShowSelected();
}

void MusicSelectPanel::Hide() {
    // Asked before the base class hides the panel. Hiding a list that is not open, as Init may do,
    // thus leaves the music alone.
    if (isShow()) Audio::PlayMusic(DJGameSoundConfig::DJ_MUSIC_LOBBY);
    BasePanel::Hide();
}

void MusicSelectPanel::SelectSong(const Shared<RhythmSongVO>& p_song) {
    frontSong = p_song;
    Audio::Play(upSound);
    ShowSelected();
}

void MusicSelectPanel::Step(int p_by, const std::string& p_sound) {
    // The list does not wrap around. With three songs, a step down from index 2 gives 3 and a step
    // up from index 0 gives -1, and both are ignored without a sound.
    const auto place = std::ranges::find(tracks, frontSong) - tracks.begin() + p_by;
    if (place < 0 || place >= std::ssize(tracks)) return;
    frontSong = tracks[static_cast<std::size_t>(place)];
    Audio::Play(p_sound);
    ShowSelected();
}

void MusicSelectPanel::PlayUpSFX() { Step(-1, upSound); }
void MusicSelectPanel::PlayDownSFX() { Step(1, downSound); }

// Needs at least one track and a song in front. The arrows are off at the ends, where Step would
// do nothing.
void MusicSelectPanel::ShowSelected() {
    for (const Ref<SongAssigner>& row : trackList) row->selectedLook->SetActive(row->songData == frontSong);
    upArrow->Get<Button>()->enabled = frontSong != tracks.front();
    downArrow->Get<Button>()->enabled = frontSong != tracks.back();
    // The song in front plays as a preview, under its name. The test keeps a song that is already
    // playing from starting over.
    if (Audio::currentMusic() != frontSong->songName) Audio::PlayMusic(frontSong->songName);
}

void MusicSelectPanel::OnUIClickSelect() {
    selectedSong = frontSong;
    OnSelectMusic(selectedSong);
    // The other players learn of the choice through this variable. The list closes last, which
    // brings back the music of the lobby.
    SFSManager::handlerRoom().UpdateRoomVariable(std::string(RhythmGameHandler::SONG_ID), selectedSong->songID);
    Audio::Play(DJGameSoundConfig::DJ_SONG_SELECTION_SELECT);
    Hide();
}

// ---- The lobby

void RhythmLobbyPanel::Init(MinigameController& p_controller, GameGatewayHandler& p_handler) {
    MinigameLobbyPanel::Init(p_controller, p_handler);
    musicSelection->OnSelectMusic = Call<&RhythmLobbyPanel::OnSelectSong>(this);
    musicSelection->Hide();
    // Fills the label with the list's own selection until the room names a song.
    OnSelectSong(musicSelection->GetSelectedSong());
}

bool RhythmLobbyPanel::maySelectSong() const {
    // The handler is tested first, as this runs each frame and there may be none yet.
    return gatewayHandler && gatewayHandler->isJoinedRoom && gatewayHandler->isHostOrFirstPlayer() && gatewayHandler->isGathering();
}

void RhythmLobbyPanel::OnFrame() {
    MinigameLobbyPanel::OnFrame();
    btnSelectSong->Get<Button>()->enabled = maySelectSong();
    // Closes the list under a player who loses the right to choose, for example when the room
    // stops gathering.
    if (!maySelectSong() && musicSelection->isShow()) musicSelection->Hide();
}

void RhythmLobbyPanel::OnUIClickMusicSelect() {
    // Tested again, since the button's state is only as fresh as the last frame.
    if (!maySelectSong()) return;
    Audio::Play(sounds.select);
    musicSelection->Show();
}

void RhythmLobbyPanel::OnUIClickStartGame() {
    MinigameLobbyController::OnUIClickStartGame();
    Audio::Play(DJGameSoundConfig::DJ_START_GAME);
}

// A player who joins late learns of the song when they get ready.
void RhythmLobbyPanel::EventUserIsReady(const Shared<UserData>& p_user) {
    MinigameLobbyPanel::EventUserIsReady(p_user);
    lblSong->object().SetActive(true);
    if (gatewayHandler && gatewayHandler->currentRoom) TakeSongOf(*gatewayHandler->currentRoom);
}

void RhythmLobbyPanel::EventRoomVariablesUpdate(const Shared<ServerRoom>& p_room, const std::vector<std::string>& p_changed) {
    MinigameLobbyPanel::EventRoomVariablesUpdate(p_room, p_changed);
    TakeSongOf(*p_room);
}

void RhythmLobbyPanel::TakeSongOf(const ServerRoom& p_room) {
    const Value& song = p_room.variables.Find(RhythmGameHandler::SONG_ID);
    const bool isChoosing = musicSelection->isShow() && maySelectSong();  // who comes into another host's lobby chooses no more
    // The variable may be missing or of another type. While the player browses, an update must not
    // go through either, since SetSong would move the list back to the room's song.
    if (!song.Is<int>() || isChoosing) return;
    musicSelection->SetSong(song.As<int>());
    const Shared<RhythmSongVO> selected = musicSelection->GetSelectedSong();
    OnSelectSong(selected);
    // Stores the new song and compares it with the one before. Room updates that have nothing to
    // do with the song end here and do not load the stems again.
    if (std::exchange(preparedSong, selected) == selected) return;
    preparedStems = selected->LoadLayers();
    // Getting the clips ready in the lobby leaves less to wait for when the match begins. A stem
    // may have no clip, and is then skipped.
    for (const MusicLayer& stem : preparedStems)
        if (stem.clip) stem.clip->Prepare();
}

void RhythmLobbyPanel::OnSelectSong(const Shared<RhythmSongVO>& p_song) { lblSong->text = p_song->songName; }

}  // namespace game::rhythm
