#pragma once

#include <vector>

#include "engine/spline/SplineFollower.h"
#include "game/Engine.h"

namespace game::waterslide {

class WaterParkPlayerProgressUI;

// How far one player has come along the track. The local racer rides the follower of their own marker.
class WaterParkSplineFollower : public Component {
    EXPOSE(WaterParkSplineFollower, Component, progress, follower)
public:
    float progress = 0;  // from 0 to 1
    Ref<SplineFollower> follower;
    Ref<WaterParkPlayerProgressUI> progressUI;

    float GetProgress() const { return progress; }
    void SetProgress(float p_progress);
    void MoveTo(const SceneObject& p_racer);  // who may be up to 20 m from the progress so far
    Ref<SplineFollower> GetSplineFollower() const { return follower; }
};

// The order of the racers. Players are identified by the index of their marker.
class WaterParkPlayerProgress : public Component {
    EXPOSE(WaterParkPlayerProgress, Component, followers)
public:
    std::vector<Ref<WaterParkSplineFollower>> followers;  // one for each player that a race can have
    int maxPlayers = 0;                                   // of this race, with those who have left: their progress still counts
    int playerInLead = 0;
    int mainPlayerID = 0;

    void SetPlayers(int p_count, int p_mainPlayerID);
    int GetLeadingPlayer();                // the leader changes only when somebody is strictly ahead
    int GetPlayerRank(int p_index) const;  // players side by side share the lower place
    int GetMainPlayerRank() const { return GetPlayerRank(mainPlayerID); }

private:
    float ProgressOf(int p_index) const { return followers.at(static_cast<std::size_t>(p_index))->progress; }
};

}  // namespace game::waterslide
