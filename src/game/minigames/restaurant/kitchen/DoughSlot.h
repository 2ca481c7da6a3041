#pragma once

#include "game/minigames/restaurant/kitchen/MixedItem.h"
#include "game/minigames/restaurant/kitchen/WorkSlot.h"

namespace game::restaurant {

class IngredientsVO;

// Where the mixer puts a dough, and where it is rolled out.
class DoughSlot : public WorkSlot {
    EXPOSE(DoughSlot, WorkSlot)
public:
    void LogState(const Table& p_variables) const override;
    void OnCreate() override;

protected:
    void SendWorking(bool p_isWorking) override;
    void SendProgress() override;
    void SendComplete() override;
    StateNames stateNames() const override { return {Text("doughSlotState", number), "doughObjectId"}; }
    void ShowProgress(float p_part) override;
    void StartGesture(const std::string& p_worker) override;
};

// A dough: a ball on its slot, then a flat base that goes into an oven. It takes toppings from the beginning.
class DoughItem : public MixedItem {
    EXPOSE(DoughItem, MixedItem, stages, ingredientsData)
public:
    static constexpr const char* TEMPLATE = "Games/Restaurant/Items/Dough";

    std::vector<Ref<SceneObject>> stages;   // the first one is the base, the last one the ball
    Shared<IngredientsVO> ingredientsData;  // its MaxTime is the time that rolling takes
    bool isReadyToCook = false;             // whether it has been rolled out

    void SetReadyToCook();

    void PlayAdded(const std::string& p_name) const override;
    void Take(KitchenItem& p_item) override;
    void OnRemove() override;
    std::string dishName() const override { return {}; }  // none before it is baked
    const char* listKey() const override { return Dough::LIST; }
    std::string ToRecord() const override;

protected:
    bool IsAllowed(const std::string& p_name) const override;
    void SaveAdded(const std::string& p_id) const override;

private:
    std::string toppingsVariable() const { return "foodPizzaState_" + id(); }
};

}  // namespace game::restaurant
