/*
 * Lets one object stand in for another: the events overridden here go through Forward to
 * mainObject and do not touch the linker's own actions or flags. EventOnPress and EventOnRelease
 * have no override, so they run on the linker itself.
 */
#pragma once

#include "game/world/objects/WorldObject.h"

namespace game {

// Forwards the events of a collider below a world object to that object.
class WorldObjectLinker : public WorldObject {
    EXPOSE(WorldObjectLinker, WorldObject, mainObject)
public:
    Ref<WorldObject> mainObject;

    void EventOnOver() override { Forward(&WorldObject::EventOnOver); }
    void EventOnOut() override { Forward(&WorldObject::EventOnOut); }
    void EventOnFocus() override { Forward(&WorldObject::EventOnFocus); }
    void EventOnLostFocus() override { Forward(&WorldObject::EventOnLostFocus); }
    void EventOnSelect(int p_selectAgain) override { Forward(&WorldObject::EventOnSelect, p_selectAgain); }
    void EventOnDeselect() override { Forward(&WorldObject::EventOnDeselect); }
    void EventOnStartDrag() override { Forward(&WorldObject::EventOnStartDrag); }
    void EventOnUpdateDrag() override { Forward(&WorldObject::EventOnUpdateDrag); }
    void EventOnEndDrag() override { Forward(&WorldObject::EventOnEndDrag); }
    void EventOnTriggerEnter(WorldObject& p_part, Collider& p_other) override { Forward(&WorldObject::EventOnTriggerEnter, p_part, p_other); }
    void EventOnTriggerExit(WorldObject& p_part, Collider& p_other) override { Forward(&WorldObject::EventOnTriggerExit, p_part, p_other); }

private:
    // Calls through the member pointer, so an override in the main object's class is the one that
    // runs. Arguments are taken by reference, which keeps the part and the collider the originals.
    // Without a main object the event is dropped.
    void Forward(auto p_reaction, auto&... p_arguments) {
        if (mainObject) (*mainObject.*p_reaction)(p_arguments...);
    }
};

}  // namespace game
