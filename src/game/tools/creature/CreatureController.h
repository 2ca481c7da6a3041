#pragma once

#include <vector>

#include "game/tools/creature/ProceduralLegPlacement.h"

namespace game {

// The body of a many-legged creature. It makes its legs step in turn, aligns itself with their footholds and keeps its height above them. Code that
// moves the body has to set worldVelocity and rSpeed.
class CreatureController : public Component {
    EXPOSE(CreatureController, Component, worldVelocity, rSpeed, legs, dynamicGait, timeBetweenSteps, stepDurationRatio, maxTargetDistance,
           useAlignment, nextLegTri, sensitivityCurve, desiredSufaceDist, grounded)
public:
    Vector3 worldVelocity;
    float rSpeed = 0;                               // degrees per second about its up axis
    std::vector<Ref<ProceduralLegPlacement>> legs;  // in stepping order
    bool dynamicGait = false;                       // the speed determines the time between steps
    float timeBetweenSteps = 0.25f;                 // seconds for a cycle over all legs
    float stepDurationRatio = 2;                    // the duration of a step, relative to one leg's share of the cycle
    float maxTargetDistance = 1;                    // metres per cycle, for the dynamic gait

    bool useAlignment = true;
    std::vector<int> nextLegTri;   // for each leg, the neighbour that forms a triangle with it
    Curve sensitivityCurve;        // the weight of a triangle's normal, by its size
    float desiredSufaceDist = -1;  // the feet's mean height in the body's frame
    float dist = 0;                // the last measured height
    bool grounded = false;

    void OnStart() override;
    void OnFrame() override;

private:
    void AlignToFeet();
    void StepNextLeg();
    Vector3 CalculateLegVelocity(const ProceduralLegPlacement& p_leg) const;

    float averageRotationRadius = 0;
    std::size_t index = 0;  // the latest leg that stepped
    double lastStep = 0;
};

}  // namespace game
