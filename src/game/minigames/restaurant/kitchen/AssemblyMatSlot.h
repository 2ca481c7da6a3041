#pragma once

#include "game/minigames/restaurant/kitchen/HeatedItem.h"
#include "game/minigames/restaurant/kitchen/WorkSlot.h"

namespace game::restaurant {

class IngredientsVO;

// A mat, on which cooked rice is rolled. The finished rolls go to the tray.
class AssemblyMatSlot : public WorkSlot {
    EXPOSE(AssemblyMatSlot, WorkSlot)
public:
    void OnCreate() override;
    bool CanWork(const KitchenItem& p_item) const override;
    void Take(KitchenItem& p_item) override;

protected:
    void SendWorking(bool p_isWorking) override;
    void SendProgress() override;
    void SendComplete() override;
    StateNames stateNames() const override { return {Text("rollingMatState", number), "rollingMatObjectId"}; }
    void ShowProgress(float p_part) override;
    void StartGesture(const std::string& p_worker) override;
};

// A portion of rice: cooked in the pot, rolled on a mat, and then put on a plate.
class RiceItem : public HeatedItem {
    EXPOSE(RiceItem, HeatedItem, stages, ingredientsData)
public:
    static constexpr const char* TEMPLATE = "Games/Restaurant/Items/RiceCooked";

    std::vector<Ref<SceneObject>> stages;   // the first one is the finished roll, the last one loose rice
    Shared<IngredientsVO> ingredientsData;  // its MaxTime is the time that rolling takes
    bool isRolled = false;

    void SetFoodStatus() { ShowStage(stages, 1); }  // shows it as a finished roll

    std::string mixName() const override { return isRolled && !isBurned ? "RiceCooked" : ""; }
    std::string trayName() const override { return isCooked ? "RiceCooked" : ""; }
    const char* listKey() const override;
    std::string ToRecord() const override;
};

}  // namespace game::restaurant
