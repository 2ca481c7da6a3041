/*
 * Keeps each racer's progress as a fraction of the track and ranks racers by comparing these
 * fractions. MoveTo corrects a stored fraction by how far the racer is from the spot it stands
 * for, and SetProgress then also updates the display, if there is one. Leader and rank look at the
 * first maxPlayers followers, so SetPlayers has to run before them.
 */
#include "game/minigames/goalmatch/waterslide/WaterParkPlayerProgress.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/minigames/goalmatch/waterslide/WaterParkPlayPanel.h"

namespace game::waterslide {

REGISTER(WaterParkSplineFollower)
REGISTER(WaterParkPlayerProgress)

void WaterParkSplineFollower::SetProgress(float p_progress) {
    progress = p_progress;
    if (progressUI) progressUI->SetProgressValue(progress);
}

void WaterParkSplineFollower::MoveTo(const SceneObject& p_racer) {
    constexpr float NEAR = 20;  // metres
    const Spline& spline = *follower->spline;
    const Spline::Place place = spline.At(progress);
    const Vector3 way = p_racer.position() - place.position;
    // Only the part of the way that points along the track counts: on a spline of 200 m, 10 m
    // ahead adds 0.05. Racers at NEAR or farther leave the progress as it is.
    if (way.length() < NEAR) SetProgress(std::clamp(progress + Dot(way, place.rotation * Vector3::FORWARD) / spline.length(), 0.f, 1.f));
}

void WaterParkPlayerProgress::SetPlayers(int p_count, int p_mainPlayerID) {
    maxPlayers = p_count;
    mainPlayerID = p_mainPlayerID;
}

int WaterParkPlayerProgress::GetLeadingPlayer() {
    for (int i = 0; i < maxPlayers; ++i)
        if (ProgressOf(i) > ProgressOf(playerInLead)) playerInLead = i;
    return playerInLead;
}

int WaterParkPlayerProgress::GetPlayerRank(int p_index) const {
    int rank = maxPlayers;
    // With 0.5, 0.5 and 0.3, the first two are each ahead of one racer, so both get 3 - 1 = 2.
    for (int i = 0; i < maxPlayers; ++i)
        if (ProgressOf(i) < ProgressOf(p_index)) --rank;
    return rank;
}

}  // namespace game::waterslide
