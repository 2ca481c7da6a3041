#pragma once

#include <string>

#include "engine/physics/RigidBody.h"
#include "game/minigames/restaurant/kitchen/KitchenRecords.h"

namespace game::restaurant {

class KitchenItem;
class ReceipeController;

// Whatever a cook can use: food, and the places that give, hold or change it. It stands below the object of its ReceipeController.
//
// Food finds its place in one way everywhere. While the local player holds an item, an arrow points at each object whose CanTake says yes. Let go
// there, the item touches the object, whose Take then sends the action; this happens on one client only, that of the player who held the item last.
class KitchenObject : public Component {
    EXPOSE(KitchenObject, Component)
public:
    Ref<ReceipeController> receipeController;  // the kitchen that it is in

    virtual Ref<KitchenItem> itemToPickUp();      // the item that a touch picks up
    virtual void Tap(const Vector3& /*p_at*/) {}  // the local player has touched that point, and there is nothing to pick up
    virtual bool CanTake(const KitchenItem& /*p_item*/) const { return false; }
    virtual void Take(KitchenItem& /*p_item*/) {}
    virtual void Release(KitchenItem& /*p_item*/) {}                             // an item that was pinned to this object goes elsewhere
    virtual bool IsHinted(const KitchenItem& /*p_item*/) const { return true; }  // false: no arrow points here, although it can take the item
    virtual Vector3 hintPosition() const;                                        // the place that the arrow points at
    virtual bool hasSign() const { return false; }                               // it shows a display of its own, which an arrow would cover

    void OnCreate() override;  // overrides call it first
};

// Something to carry around. The id of the item is its object's name, the same for everybody.
class KitchenItem : public KitchenObject {
    EXPOSE(KitchenItem, KitchenObject)
public:
    Ref<RigidBody> rig;
    std::string owner;            // who made it
    std::string CurrentUsername;  // who held or worked it last: that client reports what happens to it
    std::string holder;           // who carries it now
    float holdTime = 0;           // when its holder took it up
    float dropTime = 0;           // when it was last let go
    Ref<KitchenObject> place;     // the station that it is fixed to

    const std::string& id() const;
    bool isHeld() const { return !holder.empty(); }
    bool isLoose() const;  // falls or lies freely here, at the client of who held it last; at the others it follows that one

    void SetHolder(const std::string& p_userName);
    void LeavePlace();                   // frees the station that it is fixed to
    void Float();                        // in somebody's hand
    void Drop();                         // falls
    void PinTo(KitchenObject& p_place);  // stays on top of it until Drop; whoever taps the item taps the station
    void Tap(const Vector3& p_at) override;

    virtual bool CanPickUp() const { return !isHeld() && !place; }
    Ref<KitchenItem> itemToPickUp() override { return CanPickUp() ? this : nullptr; }
    virtual void OnPickUp();                             // the local player takes it, and everybody is about to be told
    virtual std::string dishName() const { return {}; }  // what a guest gets with it, as the menu calls it; empty while it is no dish
    virtual std::string mixName() const { return {}; }   // the ingredient that a plate, bowl or dough gets with it; empty while it is none

    // What the room keeps of it for later arrivals: the list it belongs to, and its record as text.
    virtual const char* listKey() const = 0;
    virtual std::string ToRecord() const = 0;
    template <class T> T NewRecord(const std::string& p_what) const {  // filled with the fields that all items share
        const Vector3& place = object().position();
        T record;
        static_cast<ReceipeData&>(record) = {id(), p_what, owner, place.x, place.y, place.z};
        return record;
    }

    void OnCreate() override;
    void OnContactBegin(SceneObject& p_other) override;  // players are served by touching them
    void OnContactStay(SceneObject& p_other) override;
};

}  // namespace game::restaurant
