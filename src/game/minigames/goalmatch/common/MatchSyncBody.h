#pragma once

#include "engine/object/Layers.h"
#include "game/combat/agents/AISyncChannels.h"
#include "game/net/sync/SFSSyncTransform.h"

namespace game::goalmatch {

// Keeps a ball or a puck the same for everybody. Each client simulates it, so that it answers the local player at once; the host sends its place
// and velocity, and the others steer theirs to where the host's will be by the time it hears of what they do now. So whoever hits what they see
// hits it on the host, too, whatever the latency.
class MatchSyncBody : public HostOnly<SFSSyncTransform> {
    EXPOSE(MatchSyncBody, HostOnly, radius, obstacles, snapDistance)
public:
    MatchSyncBody();

    float radius = 0.25f;                // of the body
    LayerMask obstacles{LAYER_DEFAULT};  // off which it bounces
    float snapDistance = 2;              // beyond this it is put into its place at once

    void SetUp(std::string_view p_id);
    void BecomeHost();  // the time of the records starts anew

    // The local player has just hit it, of which the host does not know yet: records that are older than its answer do not count.
    void TrustOwn();

    void ReceivedSyncTable(const Shared<ServerUser>& p_sender, const Table& p_table) override;
    void OnFrame() override {}
    void OnLateFrame() override;
    void OnPhysicsStep() override;

protected:
    void UpdateExtDataToSync() override;
    void ReceivedSyncParts(const Table& p_table) override;
    void ReceivedSyncPosition(Vector3 p_position) override;

private:
    struct Motion {
        Vector3 position, velocity;
    };
    Motion Foresee(Motion p_motion, float p_seconds) const;
    float roundTrip() const;  // seconds, to the host

    Ref<RigidBody> rigid;
    Vector3 lastVelocity;
    int hostPing = 0;        // milliseconds between the host and the server
    Vector3 correction;      // by which the body has yet to move
    float trustedUntil = 0;  // in game time
};

}  // namespace game::goalmatch
