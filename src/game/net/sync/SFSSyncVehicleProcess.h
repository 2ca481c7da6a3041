#pragma once

#include <algorithm>

#include "game/net/sync/SFSSyncTransformProcess.h"

namespace game {

// Moves what is fast, such as other players' cars, ships and racers. They go on at their velocity between two records, and are drawn ahead of the
// latest one to make up for the latency.
class SFSSyncVehicleProcess : public SFSSyncTransformProcess {
    EXPOSE(SFSSyncVehicleProcess, SFSSyncTransformProcess, maxPrediction)
public:
    float maxPrediction = 0.3f;  // seconds

    void ReceivedSyncPosition(Vector3 p_position, double p_time) override;

    void OnFrame() override;
    void OnPhysicsStep() override;

protected:
    virtual float FindPrediction() const { return std::min(latency, maxPrediction); }  // seconds

private:
    void Move();

    Vector3 receivedVelocity;    // between the last two records
    Vector3 velocity;            // the same, until the object brakes since no more records come
    bool hasCrashed = false;     // it has stopped at once, and so is far from the predicted position
    float latency = 0;           // seconds
    float age = 0;               // seconds since the latest record, without most of the jitter
    float maxExtrapolation = 0;  // seconds without a record after which the object brakes
};

}  // namespace game
