#pragma once

#include "engine/physics/Physics.h"
#include "game/Engine.h"

namespace game {

class WaterBody;

// Lets a body float: a few points in it are each pushed up as far as they are under water.
class Buoyancy : public Component {
    EXPOSE(Buoyancy, Component, isAutoInit, density, slicesPerAxis, voxelsLimit, waveVelocity, isConcave, waterDeep)
public:
    static constexpr float DAMPFER = 0.1f, WATER_DENSITY = 1000;

    bool isAutoInit = false;
    float density = 700;  // what is lighter than water floats
    int slicesPerAxis = 2;
    int voxelsLimit = 16;
    float waveVelocity = 0.05f;  // how much a tilted surface pushes aside
    bool isConcave = false;      // looks for points inside of the mesh

    bool isInWater = false;  // still for half a second after it has left
    float waterDeep = 0;     // how much higher it floats than the surface
    float localArchimedesForce = 0;
    std::vector<Vector3> voxels;  // the points, in its own frame
    Ref<RigidBody> rigid;
    Ref<WaterBody> waterBody;

    virtual void Init();
    virtual void UpdateMassUnit(float p_scale);
    virtual void UpdateDensity(float p_density);
    virtual void OnChangeWaterStatus() {}

    void OnStart() override;
    void OnEnable() override;
    void OnPhysicsStep() override;
    void OnTriggerBegin(Collider& p_other) override;
    void OnTriggerEnd(Collider& p_other) override;

protected:
    bool isInit = false;

private:
    void SliceIntoVoxels();
    void LeaveWater();
    Routine ChangeWaterInOutStatus(float p_wait);

    bool _isInWater = false;  // right now
    float voxelHalfHeight = 0;
};

}  // namespace game
