#pragma once

#include "game/net/sync/SFSSyncTransformProcess.h"

namespace game {

class CharacterLocomotion;

// Moves a remote player's character. The motor turns and animates it. Its velocity is set in each physics step, so that it neither jitters nor lags,
// and is extrapolated over lost packets.
class SFSSyncPlayerLocomotionProcess : public SFSSyncTransformProcess {
    EXPOSE(SFSSyncPlayerLocomotionProcess, SFSSyncTransformProcess)
public:
    void SetLocomotion(const Ref<CharacterLocomotion>& p_locomotion);
    void CallDestroy() override;

    void ReceivedSyncPosition(Vector3 p_position, double p_time) override;

    void OnFrame() override;
    void OnPhysicsStep() override;

protected:
    void ProcessTarget() override;

private:
    bool isMoving() const;
    bool isOnItsWay() const { return silence < travelTime; }
    bool isFollowing() const;
    void StayHere();

    Ref<CharacterLocomotion> locomotion;
    Vector3 pace;          // the player's velocity in metres per second, estimated from the records
    float step = 0;        // metres between the last two records
    float silence = 0;     // seconds since the last record
    float stoppedFor = 0;  // seconds since the player had a target
    float travelTime = 0;  // seconds from the last record to the arrival there
    float behindFor = 0;   // seconds for which the avatar has been away from a player who hardly moves
    bool hasTeleported = false;
    Vector3 velocity;  // the velocity of the local copy, which makes up for its distance to the extrapolated position
};

}  // namespace game
