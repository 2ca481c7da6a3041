#pragma once

#include "engine/object/SceneObject.h"
#include "engine/physics/Collider.h"
#include "game/Engine.h"

namespace game::restaurant {

class OrderMenuUIHandler;

// Where waiters hand orders to the kitchen. Its object is called "Monitor".
class MonitorSlot : public Component {
    EXPOSE(MonitorSlot, Component, refPosObj, screensObj, posObj, monitorSlotNum)
public:
    Ref<SceneObject> refPosObj;   // where the order is shown
    Ref<SceneObject> screensObj;  // lit while one is
    Ref<SceneObject> posObj;      // where the waiter stands
    int monitorSlotNum = 1;       // from 1 to 3

    Ref<OrderMenuUIHandler> orderUIMenuHanlder;  // the order that is being shown

    void SendToKitchen(OrderMenuUIHandler& p_order);
    void OnDestroyOrderUIHandler();
};

}  // namespace game::restaurant
