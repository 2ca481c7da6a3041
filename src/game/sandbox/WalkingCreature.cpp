// Components of the scene Tests/Creature, which move the body of the creature and bend the knees of its procedural legs.
#include <cmath>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/tools/creature/CreatureController.h"

namespace game {

// Walks the creature on its object in a circle.
class CreatureStroll : public Component {
    EXPOSE(CreatureStroll, Component, speed)
public:
    float speed = 1;  // metres per second

    void OnFrame() override {
        CreatureController& creature = *object().Get<CreatureController>();
        creature.worldVelocity = object().forward() * speed;
        object().SetPlace(object().position() + creature.worldVelocity * Clock::delta(),
                          object().rotation() * Quaternion::About(Vector3::UP, creature.rSpeed * Clock::delta()));
    }
};
REGISTER(CreatureStroll)

// Two-bone IK from its object to the foot of the leg on it. Both bones are equally long, and point along their z axes.
class TwoBoneLeg : public Component {
    EXPOSE(TwoBoneLeg, Component, thigh, shin, boneLength)
public:
    Ref<SceneObject> thigh, shin;
    float boneLength = 1;

    void OnLateFrame() override {
        const ProceduralLegPlacement& leg = *object().Get<ProceduralLegPlacement>();
        const Vector3 hip = object().position(), reach = ClampLength(leg.ikTarget->position() - hip, 2 * boneLength);
        const Vector3 bend = ProjectOnPlane(leg.ikPoleTarget->position() - hip, reach).normalized();
        const Vector3 knee = hip + reach / 2 + bend * std::sqrt(std::max(boneLength * boneLength - reach.squaredLength() / 4, 0.f));
        thigh->LookAt(knee);
        shin->SetPlace(knee, Quaternion::Looking(hip + reach - knee));
    }
};
REGISTER(TwoBoneLeg)

}  // namespace game
