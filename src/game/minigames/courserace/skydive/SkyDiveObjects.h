#pragma once

#include <string>

#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"
#include "engine/resources/Templates.h"
#include "game/Engine.h"

// The objects that divers meet on the way down. Hazards and power-ups are sent to other clients as numbers.

namespace game::skydive {

enum class Object_Type { NONE, SCORE_RING, PICKUP, OBSTACLE, HAZARD, LAND_PAD };
enum class Hazard_ID { NONE, NET, LIGHTNING_CLOUD };
enum class PickUp_ID { NONE, GEM, POWER_UP };
enum class LandingPad_ID { NONE, PINK, BLUE, GREEN, YELLOW };
enum class PowerUp_Name { NONE, MAGNETIZE, GLIDE_UP, SLOWDOWN, NET };

class SkyDivePowerUpVO : public Asset {
    EXPOSE(SkyDivePowerUpVO, Asset, powerUpName, displayName, description, effectDuration, modValue, prefab)
public:
    PowerUp_Name powerUpName = PowerUp_Name::NONE;
    std::string displayName, description;
    float effectDuration = 3;  // seconds
    float modValue = 1;        // the factor for steering, and with SLOWDOWN also for the fall
    TemplatePath prefab;       // the object that it leaves in the air, such as the net
};

// Any object of the course that divers touch. It is on the layer "Bullet".
class SkyDiveInteractiveObjectBase : public Component {
    EXPOSE(SkyDiveInteractiveObjectBase, Component, objectName, objectType, objectVFX, isRandomRotation, rotRangeMin, rotRangeMax)
public:
    std::string objectName;  // the name in the host's course records; unique within a part
    Object_Type objectType = Object_Type::NONE;
    Ref<ParticleSystem> objectVFX;
    bool isRandomRotation = false;  // about the vertical axis, and different on each client
    float rotRangeMin = -90, rotRangeMax = 91;

    virtual void PlayObjectVFX();
    virtual void HideObject() { object().SetActive(false); }
    void RotateRandom(float p_angle);

    void OnCreate() override;
};

class SkyDiveObject_Hazard : public SkyDiveInteractiveObjectBase {
    EXPOSE(SkyDiveObject_Hazard, SkyDiveInteractiveObjectBase, hazard_ID)
public:
    Hazard_ID hazard_ID = Hazard_ID::NONE;
};

class SkyDiveObject_LandPad : public SkyDiveInteractiveObjectBase {
    EXPOSE(SkyDiveObject_LandPad, SkyDiveInteractiveObjectBase, landingPad_ID, points)
public:
    LandingPad_ID landingPad_ID = LandingPad_ID::NONE;
    float points = 0;
};

class SkyDiveObject_Pickup : public SkyDiveInteractiveObjectBase {
    EXPOSE(SkyDiveObject_Pickup, SkyDiveInteractiveObjectBase, pickUp_ID, powerUpVO)
public:
    PickUp_ID pickUp_ID = PickUp_ID::NONE;
    Shared<SkyDivePowerUpVO> powerUpVO;
};

}  // namespace game::skydive
