#pragma once

#include "engine/object/SceneObject.h"
#include "game/core/EventManager.h"

namespace game {

class PlayerBaseController;
class WorldObject;

// Lets the player of a scene without a realm use what is beside him: sit or lie down and get up, or take a thing and throw it.
class ThingsAtHand : public Component {
    EXPOSE(ThingsAtHand, Component, reach)
public:
    float reach = 1.8f;

    void OnStart() override;
    void OnFrame() override;

private:
    void UseNearest();
    void GetUp();
    void Take(WorldObject& p_thing);
    Routine Throw();
    void FallAsleep();
    float DistanceTo(const SceneObject& p_object) const;

    Ref<PlayerBaseController> player;
    float lying = 0;  // for so many seconds
    EventListeners listeners;
};

}  // namespace game
