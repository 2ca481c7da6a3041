#pragma once

#include "engine/physics/Physics.h"
#include "game/Engine.h"

namespace game {

class WaterBody;

// Makes a body float. A few points inside it are pushed up in proportion to their depth under water.
class Buoyancy : public Component {
    EXPOSE(Buoyancy, Component, isAutoInit, density, slicesPerAxis, voxelsLimit, waveVelocity, isConcave, waterDeep)
public:
    static constexpr float DAMPFER = 0.1f, WATER_DENSITY = 1000;

    bool isAutoInit = false;
    float density = 700;  // of the body; it floats if it is lighter than water
    int slicesPerAxis = 2;
    int voxelsLimit = 16;
    float waveVelocity = 0.05f;  // the sideways force of a tilted surface
    bool isConcave = false;      // only uses points inside the mesh

    bool isInWater = false;  // still true for half a second after the body has left the water
    float waterDeep = 0;     // the height above the surface at which the body floats
    float localArchimedesForce = 0;
    std::vector<Vector3> voxels;  // the points in local space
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

    bool _isInWater = false;  // without the delay of isInWater
    float voxelHalfHeight = 0;
};

}  // namespace game
