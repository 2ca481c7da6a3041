#pragma once

#include "engine/object/Layers.h"
#include "engine/object/Payload.h"
#include "engine/physics/Collider.h"
#include "game/world/objects/WorldObjectMetaInfo.h"

namespace game {

// The events that a world object passes to its actions. Every reaction is optional.
class IWorldObjectAction {
public:
    virtual ~IWorldObjectAction() = default;

    virtual void TriggerAction() {}
    virtual void TriggerAction(const Payload& /*p_data*/) {}

    virtual void EventOnOver() {}
    virtual void EventOnOut() {}
    virtual void EventOnFocus() {}
    virtual void EventOnLostFocus() {}
    virtual void EventOnPress() {}
    virtual void EventOnRelease(bool /*p_isPressed*/, bool /*p_inside*/) {}  // whether the touch began on the object, and ended on it
    virtual void EventOnSelect(int /*p_selectAgain*/) {}                     // the number of quick repeats
    virtual void EventOnDeselect() {}
    virtual void EventOnStartDrag() {}
    virtual void EventOnUpdateDrag() {}
    virtual void EventOnEndDrag() {}
};

// A behaviour of a world object, such as a door or a seat. Input comes from its main object, trigger contacts from the colliders of its
// own scene object.
class WorldObjectAction : public WorldObjectMetaInfo, public IWorldObjectAction {
    EXPOSE(WorldObjectAction, WorldObjectMetaInfo, isAutoInit)
public:
    bool isAutoInit = false;  // the action initialises itself if no world object has done so

    virtual void EventOnTriggerEnter(Collider& /*p_other*/) {}
    virtual void EventOnTriggerExit(Collider& /*p_other*/) {}

    void OnStart() override;
    void OnTriggerBegin(Collider& p_other) override { EventOnTriggerEnter(p_other); }
    void OnTriggerEnd(Collider& p_other) override { EventOnTriggerExit(p_other); }
};

// An action whose trigger area reacts to the objects on certain layers.
class WorldActionLayerTrigger : public WorldObjectAction {
    EXPOSE(WorldActionLayerTrigger, WorldObjectAction, triggerCollider, initLayerMask)
public:
    Ref<Collider> triggerCollider;
    LayerMask initLayerMask;
    LayerMask layerMask;  // empty until Init

    void Init(Ref<WorldObject> p_mainObject) override;
    void SetLayerMask(LayerMask p_layers) { layerMask = p_layers; }

protected:
    bool Accepts(const Collider& p_other) const { return layerMask.Has(p_other.object().layer); }
};

// Debounces a trigger area, so that somebody who jitters on its edge enters once.
class EntryGuard {
public:
    bool Accept();

private:
    double lastChecker = 0;  // real time of the last accepted entry, in seconds
};

}  // namespace game
