#pragma once

#include <map>
#include <vector>

#include "engine/physics/RigidBody.h"
#include "game/character/StagePlayers.h"
#include "game/minigames/rhythm/common/RhythmPlayer.h"

namespace game::rhythm {

// A lane of the DJ's note board. Its stem plays by default, and falls silent for a moment after a miss; that of the scratch lane is heard from a hit
// on.
class DJGameLaneController : public RhythmLaneController {
    EXPOSE(DJGameLaneController, RhythmLaneController)
public:
    void DisableTrack() override;

protected:
    void SwitchStems(bool p_on) override;
    void UpdateStem() override;
    bool ScratchSwipe() override;        // a finger that moves to and fro keeps a scratch alive
    void Swipe(KeyCode p_key) override;  // on the scratch lane, a swipe also pushes the records

private:
    float disableDuration = 0.5f;               // seconds of silence that are left
    std::map<int, Vector2> lastTouchPositions;  // by finger
};

class DJGameNoteObject : public RhythmNoteObject {
    EXPOSE(DJGameNoteObject, RhythmNoteObject)
};

// A player of the DJ game. All players have the same notes.
class DJGamePlayerController : public DJGamePlayerBaseController, public RhythmPlayer {
    EXPOSE(DJGamePlayerController, DJGamePlayerBaseController, laneContainer, boardContainer, touchControls, noteLanes, playerRanking, hasFinished)
public:
    PlayerDataController& player() override { return *this; }
};

// The record on the turntable. It keeps turning, and swipes push it.
class DJGameDiscControl : public Component {
    EXPOSE(DJGameDiscControl, Component, rb, spinSpeed, SwipeLeft, SwipeRight, SwipeUp)
public:
    Ref<RigidBody> rb;
    float spinSpeed = 1.5f;

    void SwipeLeft() { Push(-5); }
    void SwipeRight() { Push(5); }
    void SwipeUp();
    void Swipe(KeyCode p_key);
    void ResetVelocity() { rb->angularVelocity = {}; }

    void OnPhysicsStep() override;
    void OnFrame() override;

private:
    void Push(float p_speed);  // about its axis
};

}  // namespace game::rhythm
