#pragma once

#include "game/minigames/restaurant/kitchen/MixedItem.h"
#include "game/minigames/restaurant/kitchen/WorkSlot.h"

namespace game::restaurant {

// Where the mixer puts a dough, and where it is rolled out.
class DoughSlot : public WorkSlot {
    EXPOSE(DoughSlot, WorkSlot)
public:
    void OnCreate() override;

protected:
    void SendWorking(bool p_isWorking) override;
    void SendProgress() override;
    void SendComplete() override;
    void ShowProgress(float p_part) override;
    void ShowWorker(const std::string& p_worker, bool p_isWorking) override;
};

// A dough: a ball on its slot, then a flat base that takes toppings and goes into an oven.
class DoughItem : public MixedItem {
    EXPOSE(DoughItem, MixedItem, stages)
public:
    std::vector<Ref<SceneObject>> stages;  // the first one is the base, the last one the ball
    bool isReadyToCook = false;            // rolled out
    Ref<DoughSlot> doughSlot;              // on which it lies
    float doughProgress = 0;               // seconds of rolling

    void SetReadyToCook();

    void Tap(const Vector3& p_at) override;
    bool CanTake(const KitchenItem& p_item) const override { return isReadyToCook && MixedItem::CanTake(p_item); }
    void Take(KitchenItem& p_item) override;
    const char* listKey() const override;
    std::string ToRecord() const override;

protected:
    bool IsAllowed(const std::string& p_name) const override;
};

}  // namespace game::restaurant
