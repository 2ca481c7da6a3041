/*
 * Runs one match from the chosen song to its results. The song is loaded first, and its hit
 * windows and note speed are copied; StartGame then counts the notes, hands the events to the
 * local player and starts the lead-in. OnFrame counts the lead-in down and starts the stems, while
 * lanes and notes read their time from DelayedSampleTime. Finished players are gathered in
 * DoFinish, and EndMatch ranks them and shows the results after a pause. hasStarted marks a
 * running song: the clock, EndMatch and Restart do nothing without it.
 */
#include "game/minigames/rhythm/common/RhythmGameController.h"

#include <algorithm>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/core/LayerHelper.h"
#include "game/core/SoundConfig.h"
#include "game/core/StorageManager.h"
#include "game/minigames/rhythm/common/DJGameSoundConfig.h"
#include "game/minigames/rhythm/common/RhythmLobbyPanel.h"
#include "game/minigames/rhythm/common/RhythmPanels.h"

namespace game::rhythm {

REGISTER(RhythmGameController)

RhythmViewControl& RhythmGameController::viewControl() const { return *menus.As<RhythmViewControl>(); }
RhythmLobbyPanel& RhythmGameController::lobby() const { return *lobbyController.As<RhythmLobbyPanel>(); }

void RhythmGameController::Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) {
    Parent::Init(p_handler, p_game);
    quitGamePanel->EventOnQuit = Call<&RhythmGameController::Restart>(this);
    viewControl().completePanel->OnEventRestart = Call<&RhythmGameController::OnClickReplayButton>(this);
    viewControl().completePanel->OnEventComplete = Call<&RhythmGameController::OnClickQuitButton>(this);
}

// Restart comes first, so that the music is stopped and the listener on this object is gone before
// the parent tears down the rest.
void RhythmGameController::CallDestroy() {
    Restart();
    Parent::CallDestroy();
}

// ---- Setting up. The song begins when the players exist on all clients.

void RhythmGameController::GameReadyToInit() {
    gameArea->SetActive(true);
    InitializeValues();  // before the player gets ready, since loading a song may take a while
    Parent::GameReadyToInit();
    for (const Player& player : allPlayers()) {
        const bool isMe = player == mainPlayer;
        player->player().SetTag(isMe ? LayerHelper::TAG_MAIN_PLAYER : LayerHelper::TAG_OPPONENT_PLAYER);
        player->EnableVisual(isMe);
    }
    PrepareStems();
    viewControl().ShowPlayPanel();  // players wait on the stage until everybody has loaded the song
}

// ---- The song

void RhythmGameController::InitializeValues() {
    currentPlayingTrack = lobby().musicSelection->GetSelectedSong();
    const RhythmSongVO& chosen = *currentPlayingTrack;
    // Nobody can play along with a song that they do not hear. Without music, it counts as a sound effect.
    multiMusicPlayer->group = StorageManager::musicOn() ? SoundConfig::MUSIC : SoundConfig::SFX;
    multiMusicPlayer->Load(chosen.LoadLayers());
    // Lanes copy these windows in their own Initialize, so they must be set before any lane is set
    // up.
    hitWindows = {chosen.perfect, chosen.great};
    noteSpeed = chosen.noteSpeed;
    // Milliseconds to samples, cut to a whole number: at a rate of 48000, a range of 100 ms is
    // about 4800 samples.
    hitWindowRangeInSamples = static_cast<int>(chosen.hitWindowRangeInMS * 0.001f * static_cast<float>(SampleRate()));
}

void RhythmGameController::StartGame() {
    Audio::StopMusic();
    eventID = trackId();
    multiMusicPlayer->AddListener(eventID, Call<&RhythmGameController::onSongEnd>(this));
    // The search goes on after a match, so the last set with the track wins. If no set has it, the
    // list stays empty and the song has no notes.
    std::vector<MusicEvent> events;
    for (const Shared<MusicEvents>& set : multiMusicPlayer->events())
        if (const auto found = set->tracks.find(eventID); found != set->tracks.end()) events = found->second;
    // The end marker sits in the same track but can't be hit. Counted as a note, it would take a
    // share of the maximum score that nobody could earn.
    const auto notes = std::ranges::count_if(events, [](const MusicEvent& p_event) { return p_event.text != MusicEvents::SONG_END; });
    // Lanes read this once, in their Initialize, so it has to be known before they are set up.
    scorePerNote = GetScorePerNote(currentPlayingTrack->maxScore, static_cast<int>(notes));
    mainPlayer->InitializeEvents(events);
    mainPlayer->InitializeController(*this, &viewControl().play());
    viewControl().play().Reset();

    // Two countdowns: one to the clock's zero, one to the start of the sound, which comes
    // eventDelay earlier. With a lead-in of 3 s and a delay of 0.2 s, the stems start after 2.8 s
    // and the clock reaches 0 after 3 s.
    leadInTimeLeft = std::max(currentPlayingTrack->leadInTime, 0.f);
    timeLeftToPlay = currentPlayingTrack->leadInTime - multiMusicPlayer->eventDelay;
    isMusicWaiting = hasStarted = true;
    if (const auto crowd = Audio::Play(DJGameSoundConfig::DJ_AMBIENCE)) crowd->Stop(leadInTimeLeft);
    // A lead-in no longer than the delay leaves nothing to wait for. With 0 s and 0.2 s, the time
    // left is -0.2, and the stems start 0.2 s into the song.
    if (timeLeftToPlay <= 0) StartMusic();
}

void RhythmGameController::OnFrame() {
    Parent::OnFrame();
    if (!hasStarted) return;
    // Counted before the check for waiting music, since the lead-in still has eventDelay to run
    // once the stems are playing.
    leadInTimeLeft = std::max(leadInTimeLeft - Clock::awakeDelta(), 0.f);
    if (!isMusicWaiting) return;
    timeLeftToPlay -= Clock::awakeDelta();
    if (timeLeftToPlay <= 0) StartMusic();
}

// Starts all stems at the place where the song should be by now, so that a late frame does not delay it.
void RhythmGameController::StartMusic() {
    isMusicWaiting = false;
    for (int layer = 0; const auto source = multiMusicPlayer->source(layer); ++layer) {
        // The time left is zero or below here. A frame that comes 0.02 s late leaves -0.02, so
        // each stem starts at 0.02 s.
        source->SetTime(-timeLeftToPlay);
        source->Play();
    }
}

// Takes the rest of the lead-in off the position of the music, scaled by pitch, as the music
// covers more samples a second at a higher pitch. With the music at 0, a pitch of 1 and 2 s left,
// the result is minus two seconds' worth of samples. Needs a loaded song, since the pitch comes
// from the first stem.
int RhythmGameController::DelayedSampleTime() const {
    const float pitch = multiMusicPlayer->source(0)->pitch;
    return multiMusicPlayer->now() - static_cast<int>(pitch * leadInTimeLeft * static_cast<float>(SampleRate()));
}

// Samples divided by samples per metre. At 4 metres a second, a note due in half a second is at
// -2.
float RhythmGameController::GetVerticalUnitOffsetForSampleTime(int p_sampleTime) const {
    return static_cast<float>(DelayedSampleTime() - p_sampleTime) / (static_cast<float>(SampleRate()) / noteSpeed);
}

// Clearing hasStarted in the test makes a second call do nothing, so quitting, the end screen and
// destruction can each call this. eventID must still be the one from StartGame, or the listener
// would not be found.
void RhythmGameController::Restart() {
    if (!std::exchange(hasStarted, false)) return;
    multiMusicPlayer->Stop();
    multiMusicPlayer->RemoveListener(eventID, Call<&RhythmGameController::onSongEnd>(this));
    if (mainPlayer) mainPlayer->ClearNotes();
    noteContainer->SetActive(false);
}

// A new note is made only when the pool is empty, so the number of objects settles at the most
// that were in use at once. The caller gets the note active and still has to initialize it.
RhythmNoteObject& RhythmGameController::GetFreshNoteObject() {
    if (noteObjectPool.empty()) noteObjectPool.push_back(noteObjectArchetype->Instantiate(*noteContainer).Get<RhythmNoteObject>());
    RhythmNoteObject& note = *noteObjectPool.back();
    noteObjectPool.pop_back();
    note.object().SetActive(true);
    return note;
}

// A note goes back once for each time it was taken. A second return would put it in the pool
// twice, and two events would then share one object.
void RhythmGameController::ReturnNoteObjectToPool(RhythmNoteObject& p_note) {
    p_note.object().SetActive(false);
    noteObjectPool.push_back(&p_note);
}

// ---- Players

void RhythmGameController::OnPlayerLeft(RhythmPlayer&) { CheckPlayerFinished(); }

// ---- The end

void RhythmGameController::onSongEnd(const MusicEvent& p_event) {
    if (p_event.text != MusicEvents::SONG_END) return;
    Audio::Play(DJGameSoundConfig::DJ_CROWD_CHEER);
    mainPlayer->EnableTouchControl(false);
    viewControl().play().ShowWaiting(remotePlayers.size() > 0);
    OnFinish();
}

// The local player's stats are here already; those of the others arrive with the action. The local
// finish also sets a time limit, so that a player who never reports can't hold up the results.
// Actions of users who are not in the match are dropped.
void RhythmGameController::DoFinish(const RhythmAction& p_action) {
    const Player player = GetPlayer(p_action.playerUser);
    if (!player) return;
    player->hasFinished = true;
    if (player == mainPlayer) {
        constexpr float LONGEST_WAIT = 20;  // seconds to wait for the others
        gatewayHandler->SendGameComplete();
        CallLater(LONGEST_WAIT, Call<&RhythmGameController::EndMatch>(this));
    } else {
        p_action.CopyTo(player->playerStats);
    }
    // A result that comes in after the limit still changes the ranks, and shows if it arrives
    // during the applause.
    if (isGameOver) SetPlayerRanks();  // the results may not be shown yet
    else CheckPlayerFinished();
}

// Also runs when a player leaves, as the rest may have been waiting for that one alone.
void RhythmGameController::CheckPlayerFinished() {
    if (std::ranges::all_of(allPlayers(), [](const Player& p_player) { return p_player->hasFinished; })) EndMatch();
}

// Both the last finish and the time limit lead here, and only the first gets through. hasStarted
// is tested first, so a call without a song does not mark the game as over.
void RhythmGameController::EndMatch() {
    if (!hasStarted || std::exchange(isGameOver, true)) return;
    viewControl().play().ShowWaiting(false);
    SetPlayerRanks();
    StartRoutine(ShowEndScreen());
}

// Gathers all scores before the first rank is given, since each rank is counted against the whole
// list. It can run again when a score changes.
void RhythmGameController::SetPlayerRanks() {
    std::vector<int> scores;
    for (const Player& player : rankedPlayers()) scores.push_back(player->playerStats.score);
    for (const Player& player : rankedPlayers()) player->playerRanking = GetRanking(player->playerStats.score, scores);
}

// Restart comes last: until then hasStarted stays true, and the stats and notes of the song are
// left alone while the results are filled in.
Routine RhythmGameController::ShowEndScreen() {
    constexpr float APPLAUSE = 3;
    co_await Seconds(APPLAUSE);
    viewControl().ShowCompletePanel(lobbyMusicDelay);
    viewControl().results().SetTitle(currentPlayingTrack->songName);
    mainPlayer->EnableVisual(false);
    ShowResults();
    Restart();
}

void RhythmGameController::OnClickReplayButton() { CallLater(clickDelay, Call<&RhythmGameController::RequestReplayGame>(this)); }
void RhythmGameController::OnClickQuitButton() { CallLater(clickDelay, Call<&RhythmGameController::RequestQuitGame>(this)); }

}  // namespace game::rhythm
