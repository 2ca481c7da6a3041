#pragma once

#include <string>
#include <vector>

#include "engine/audio/LayeredMusic.h"
#include "game/minigames/framework/match/MatchGameController.h"
#include "game/minigames/rhythm/common/RhythmPlayer.h"
#include "game/minigames/rhythm/common/RhythmSongVO.h"
#include "game/minigames/rhythm/common/RhythmSyncAction.h"

namespace game::rhythm {

class RhythmLobbyPanel;
class RhythmViewControl;

// The controller of a match of the band or the DJ game. It runs the song's clock for all lanes and notes, keeps the pool of notes, and shows the
// results once all remaining players have finished. The clock is the position of the sound, so that notes and music stay in step at any frame rate.
class RhythmGameController : public MatchGameController<RhythmPlayer> {
    EXPOSE(RhythmGameController, MatchGameController, multiMusicPlayer, noteObjectArchetype, gameArea, noteContainer)
public:
    using Player = Ref<RhythmPlayer>;

    Ref<LayeredMusic> multiMusicPlayer;
    Ref<SceneObject> noteObjectArchetype;      // copied for each note
    Ref<SceneObject> gameArea, noteContainer;  // the stage with the note board; the notes

    Shared<RhythmSongVO> currentPlayingTrack;
    std::string eventID;  // the track of the local player's notes
    HitWindows hitWindows;
    float noteSpeed = 1;  // metres a second
    bool hasStarted = false;

    void Init(GameGatewayHandler& p_handler, const Shared<MinigameVO>& p_game) override;
    void CallDestroy() override;

    // ---- The song's clock, in samples. It is negative before the music begins.
    static constexpr int SampleRate() { return Samples::RATE; }
    int DelayedSampleTime() const;
    int HitWindowSampleWidth() const { return hitWindowRangeInSamples; }
    float GetVerticalUnitOffsetForSampleTime(int p_sampleTime) const;  // from the target line, in metres; negative ahead of it
    int getScorePerNote() const { return scorePerNote; }

    virtual void SwitchStems(int p_layer, bool p_on) = 0;

    RhythmNoteObject& GetFreshNoteObject();
    void ReturnNoteObjectToPool(RhythmNoteObject& p_note);

    void Restart();  // ends the song at once, and removes all notes

    void OnFrame() override;

protected:
    void GameReadyToInit() override;
    void StartGame() override;
    bool KeepsPlace(const RhythmPlayer& p_player) const override { return isGameOver || p_player.hasFinished; }
    void OnPlayerLeft(RhythmPlayer& p_player) override;

    virtual std::string trackId() const = 0;  // the track of the local player's notes
    virtual void PrepareStems() = 0;          // called before the song begins
    virtual void OnFinish() = 0;
    virtual void ShowResults() = 0;

    RhythmViewControl& viewControl() const;
    RhythmLobbyPanel& lobby() const;
    void DoFinish(const RhythmAction& p_action);

    float lobbyMusicDelay = 0;  // seconds from the results to the music of the menus
    float clickDelay = 1;       // seconds from a click on the results to what it does

private:
    void InitializeValues();
    void StartMusic();
    void onSongEnd(const MusicEvent& p_event);
    void CheckPlayerFinished();
    void EndMatch();
    void SetPlayerRanks();
    Routine ShowEndScreen();

    void OnClickReplayButton();
    void OnClickQuitButton();

    std::vector<Ref<RhythmNoteObject>> noteObjectPool;
    int hitWindowRangeInSamples = 0, scorePerNote = 0;
    float leadInTimeLeft = 0;  // seconds until the song's clock is at 0
    float timeLeftToPlay = 0;  // until the music begins, which may be a little earlier
    bool isMusicWaiting = false;
};

}  // namespace game::rhythm
