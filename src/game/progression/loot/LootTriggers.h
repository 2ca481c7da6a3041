#pragma once

#include <string>

#include "game/core/ColliderTriggers.h"
#include "game/data/ItemVO.h"

namespace game {

// An area of a realm with loot of its own. While the main player is inside, loot requests contain its name in addition to that of the realm.
class LootTriggers : public ColliderTriggers {
    EXPOSE(LootTriggers, ColliderTriggers, location)
public:
    enum class LOCATION_TRIGGERS { NONE, WILDLIFE, UNDERWATER, TEMPLE, FOREST };
    LOCATION_TRIGGERS location = LOCATION_TRIGGERS::NONE;

    void OnTrigger(SceneObject& p_entered) override;
    void OnTriggerEnd(Collider& p_other) override;
};

// The loot of a defeated enemy. The local player claims it by walking over it.
class LootWorldTrigger : public Component {
    EXPOSE(LootWorldTrigger, Component, uniqueId)
public:
    std::string uniqueId;  // empty: contacts are ignored

    void OnTriggerBegin(Collider& p_other) override;
};

// An item that lies in a realm, and logs contacts with the local player.
class LootWorldItem : public Component {
    EXPOSE(LootWorldItem, Component, item)
public:
    Shared<ItemVO> item;

    void OnCollisionBegin(const Collision& p_collision) override;
};

}  // namespace game
