#pragma once

#include <string>

#include "game/core/ColliderTriggers.h"
#include "game/data/ItemVO.h"

namespace game {

// A part of a realm with loot of its own. While the main player is inside, its name is added to the realm's in loot requests.
class LootTriggers : public ColliderTriggers {
    EXPOSE(LootTriggers, ColliderTriggers, location)
public:
    enum class LOCATION_TRIGGERS { NONE, WILDLIFE, UNDERWATER, TEMPLE, FOREST };
    LOCATION_TRIGGERS location = LOCATION_TRIGGERS::NONE;

    void OnTrigger(SceneObject& p_entered) override;
    void OnTriggerEnd(Collider& p_other) override;
};

// The drop of a defeated enemy. The local player claims it by walking over it.
class LootWorldTrigger : public Component {
    EXPOSE(LootWorldTrigger, Component, uniqueId)
public:
    std::string uniqueId;  // without one it ignores contacts

    void OnTriggerBegin(Collider& p_other) override;
};

// An item that lies in a realm, and logs when the local player bumps into it.
class LootWorldItem : public Component {
    EXPOSE(LootWorldItem, Component, item)
public:
    Shared<ItemVO> item;

    void OnCollisionBegin(const Collision& p_collision) override;
};

}  // namespace game
