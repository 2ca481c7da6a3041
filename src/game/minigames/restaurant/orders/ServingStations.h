#pragma once

#include <vector>

#include "engine/audio/Audio.h"
#include "game/minigames/restaurant/kitchen/KitchenObject.h"

namespace game::restaurant {

class OrderMenuUIHandler;

// Where waiters hand orders to the kitchen. Its object is called "Monitor".
class MonitorSlot : public KitchenObject {
    EXPOSE(MonitorSlot, KitchenObject, refPosObj, screensObj, posObj, kitchenPosObj)
public:
    Ref<SceneObject> refPosObj;              // where the order is displayed
    Ref<SceneObject> screensObj;             // lit while an order is shown
    Ref<SceneObject> posObj, kitchenPosObj;  // where the waiter stands, in the hall or behind the pass

    int monitorSlotNum = 0;                      // from 1 on
    Ref<OrderMenuUIHandler> orderUIMenuHanlder;  // the order that is being shown

    void SendToKitchen(OrderMenuUIHandler& p_order);
    void OnDestroyOrderUIHandler();

    void OnCreate() override;
};

// Where food leaves the kitchen without having been served: the take-out counter, and the trash.
class TakeOutSlot : public KitchenObject {
    EXPOSE(TakeOutSlot, KitchenObject)
public:
    bool IsHinted(const KitchenItem& /*p_item*/) const override { return false; }
    bool CanTake(const KitchenItem& /*p_item*/) const override { return true; }
    void Take(KitchenItem& p_item) override;
};

class TrashItem : public TakeOutSlot {
    EXPOSE(TrashItem, TakeOutSlot)
public:
    bool IsHinted(const KitchenItem& p_item) const override;  // only for burnt food, which is good for nothing else
    void Take(KitchenItem& p_item) override;
    void PlaySound() const;
};

// Carries the items that lie on it towards its end.
class ConveyorBelt : public KitchenObject {
    EXPOSE(ConveyorBelt, KitchenObject, endpoint, speed, onRotation)
public:
    Ref<SceneObject> endpoint;
    float speed = 0.5f;       // metres per second
    bool onRotation = false;  // lets the items turn as long as they are on the belt

    std::vector<Ref<SceneObject>> objects;  // the items on the belt, whoever has put them there

    void OnContactStay(SceneObject& p_other) override;
    void OnContactEnd(SceneObject& p_other) override;
    void OnFrame() override;

private:
    bool IsOn(const KitchenItem& p_item) const;
    bool IsBlocked(const SceneObject& p_object) const;
    bool IsMoving(const SceneObject& p_object) const;
    void PutInTheMiddle(SceneObject& p_object) const;

    Ref<Sound> audio;
};

}  // namespace game::restaurant
