#pragma once

#include "engine/object/Layers.h"
#include "game/combat/agents/AISyncChannels.h"
#include "game/net/sync/SFSSyncTransform.h"

namespace game::goalmatch {

// Synchronizes a ball or a puck. Each client simulates it, so that it answers the local player at once. The host sends its place and velocity, and
// the other clients steer theirs to where the host's will be when the host hears of their next action. So a player who hits the ball that they see
// also hits it on the host, whatever the latency.
class MatchSyncBody : public HostOnly<SFSSyncTransform> {
    EXPOSE(MatchSyncBody, HostOnly, radius, obstacles, snapDistance)
public:
    MatchSyncBody();

    float radius = 0.25f;                // of the body
    LayerMask obstacles{LAYER_DEFAULT};  // the layers off which it bounces
    float snapDistance = 2;              // a body farther off is put into its place at once

    void SetUp(std::string_view p_id);
    void BecomeHost();  // restarts the time of the records

    // Called when this client has just hit or moved the body. The host's records that are under way know nothing of that, and are ignored.
    void TrustOwn();

    void ReceivedSyncTable(const Shared<ServerUser>& p_sender, const Table& p_table) override;
    void OnFrame() override {}
    void OnLateFrame() override;
    void OnPhysicsStep() override;

protected:
    void UpdateExtDataToSync() override;
    void ReceivedSyncDataItem(const Table& p_table) override;
    void ReceivedSyncPosition(Vector3 p_position) override;

private:
    struct Motion {
        Vector3 position, velocity;
    };
    Motion Foresee(Motion p_motion, float p_seconds) const;
    float roundTrip() const;  // seconds, to the host

    Ref<RigidBody> rigid;
    bool isSimulated = false;  // in the last physics step
    Vector3 lastVelocity;
    int hostPing = 0;         // milliseconds between the host and the server
    Vector3 correction;       // the distance by which the body has yet to move
    Vector3 predicted;        // the place that followed from the last record
    double trustedUntil = 0;  // in game time
};

}  // namespace game::goalmatch
