#pragma once

#include <string>

#include "engine/physics/RigidBody.h"
#include "game/minigames/restaurant/kitchen/KitchenRecords.h"

namespace game::restaurant {

class KitchenItem;
class ReceipeController;

// Where a station stores its state for later arrivals: the name of the room variable, and the key of the item's id in it.
struct StateNames {
    std::string variable;
    const char* itemId;
};

// Anything that a cook can use: food, and the places that give, hold or change food. It stands below the object of its ReceipeController.
//
// All food is put down in the same way. While the local player holds an item, an arrow points at each object whose CanTake returns true. When the
// player drops the item there, it touches the object, whose Take sends the action. This happens on one client only, that of the player who held the
// item last.
class KitchenObject : public Component {
    EXPOSE(KitchenObject, Component)
public:
    Ref<ReceipeController> receipeController;  // the kitchen to which it belongs

    virtual Ref<KitchenItem> itemToPickUp();      // the item that a touch picks up
    virtual void Tap(const Vector3& /*p_at*/) {}  // the local player has touched that point, and there is nothing to pick up
    virtual bool CanTake(const KitchenItem& /*p_item*/) const { return false; }
    virtual void Take(KitchenItem& /*p_item*/) {}
    virtual void Release(KitchenItem& /*p_item*/) {}                             // called when an item that was pinned to this object leaves it
    virtual bool IsHinted(const KitchenItem& /*p_item*/) const { return true; }  // false: no arrow points here, although it can take the item
    virtual Vector3 hintPosition() const;                                        // the place that the arrow points at
    virtual bool hasSign() const { return false; }  // true while it shows a display of its own, which an arrow would cover
    bool IsBelow(const KitchenItem& p_item) const;  // whether the item is over its collider, at any height

    void OnCreate() override;  // overrides call it first
};

// An item that players can carry. Its id is the name of its object, and the same on every client.
class KitchenItem : public KitchenObject {
    EXPOSE(KitchenItem, KitchenObject)
public:
    Ref<RigidBody> rig;
    std::string owner;            // who made it
    std::string CurrentUsername;  // who last held it or worked on it; that player's client reports what happens to it
    std::string holder;           // who carries it now
    std::string confirmedHolder;  // who carries it by the order of the server, which may not have answered the local player yet
    double dropTime = 0;          // when it was last let go
    double offerTime = -1;        // when it last fell on something that can take it
    int unconfirmedDrags = 0;     // how often the local player has taken it or let it go without an answer of the server yet
    Ref<KitchenObject> place;     // the station that it is fixed to
    int stationNumber = 0;        // the number of the board, mat, oven or grill that it was put on last; 0 for none

    const std::string& id() const;
    bool isHeld() const { return !holder.empty(); }
    bool isLoose() const;  // whether it falls or lies freely here, on the client of its last holder; on the others it follows that client
    // Whether that player may take it or use it up, since nobody else carries it by the order of the server. All clients give the same answer.
    bool IsFreeFor(const std::string& p_userName) const;
    // Whether a station may take it now that the server has relayed that this player has put it there. With much latency the player reports that
    // twice. Somebody may have taken it up again meanwhile; the other clients take it off the station next.
    bool IsOfferedBy(const std::string& p_userName) const;

    void SetHolder(const std::string& p_userName);
    void LeavePlace();                   // frees the station that it is fixed to
    void Float();                        // for an item in somebody's hand
    void Drop();                         // lets it fall
    void PinTo(KitchenObject& p_place);  // keeps it on top of the place until Drop; a tap on the item goes to the place
    void Tap(const Vector3& p_at) override;

    virtual bool CanPickUp() const { return !isHeld() && !place; }
    Ref<KitchenItem> itemToPickUp() override { return CanPickUp() ? this : nullptr; }
    virtual void OnPickUp();                             // called when the local player takes it, before the others are told
    virtual std::string dishName() const { return {}; }  // its name in the menu if it can be served; otherwise empty
    virtual std::string mixName() const { return {}; }   // the ingredient that it adds to a plate, bowl or dough; empty if it is none
    virtual std::string trayName() const { return {}; }  // the ingredient whose tray keeps it; empty if there is no such tray

    // The room variable for later arrivals: the list to which the item belongs, and its record as text.
    virtual const char* listKey() const = 0;
    virtual std::string ToRecord() const = 0;
    template <class T> T NewRecord(const std::string& p_what) const {  // fills in the fields that all items share
        const Vector3& place = object().position();
        T record;
        static_cast<ReceipeData&>(record) = {id(), p_what, owner, place.x, place.y, place.z};
        return record;
    }

    virtual void OnRemove() {}  // called on the client that removes it from the room, to remove what else the room keeps of it

    void OnCreate() override;
    void OnContactBegin(SceneObject& p_other) override;  // serves a player whom the item touches
    void OnContactStay(SceneObject& p_other) override;
};

}  // namespace game::restaurant
