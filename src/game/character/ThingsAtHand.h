#pragma once

#include "engine/object/SceneObject.h"
#include "game/core/EventManager.h"

namespace game {

class PlayerBaseController;

// Lets the player of a scene without a realm use what is beside him: sit down and get up, take a thing, eat it.
class ThingsAtHand : public Component {
    EXPOSE(ThingsAtHand, Component, reach)
public:
    float reach = 1.8f;

    void OnStart() override;
    void OnFrame() override;

private:
    void UseNearest();
    void GetUp();
    float DistanceTo(const SceneObject& p_object) const;

    Ref<PlayerBaseController> player;
    EventListeners listeners;
};

}  // namespace game
