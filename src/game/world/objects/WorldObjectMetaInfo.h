#pragma once

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace game {

class WorldComponentFilter;
class WorldObject;

// The base of the components that belong to a world object and know it: its actions, bounds, connections and machine parts.
class WorldObjectMetaInfo : public Component {
    EXPOSE(WorldObjectMetaInfo, Component)
public:
    Ref<WorldObject> mainObject;  // null before Init, and for an action without a world object

    bool isEnable() const { return enabled; }
    void SetEnable(bool p_enable) { enabled = p_enable; }

    virtual void Init(Ref<WorldObject> p_mainObject) { mainObject = p_mainObject; }
    virtual void CallDestroy() { Destroy(); }  // destroys this component, but not the main object
};

// A machine part on a block: an engine, a wing, a wheel.
class WorldObjectComponent : public WorldObjectMetaInfo {
    EXPOSE(WorldObjectComponent, WorldObjectMetaInfo)
public:
    virtual void EnablePhysics(bool) {}
    virtual void AddedToFilter(WorldComponentFilter&) {}
    virtual void ActivateComponent(bool) {}
    virtual void EventOnSelect(int /*p_selectAgain*/) {}
};

}  // namespace game
