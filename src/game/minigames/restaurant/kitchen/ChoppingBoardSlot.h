#pragma once

#include "engine/animation/ClipPlayer.h"
#include "game/minigames/restaurant/kitchen/WorkSlot.h"

namespace game::restaurant {

// Chops raw ingredients, which then go to their trays.
class ChoppingBoardSlot : public WorkSlot {
    EXPOSE(ChoppingBoardSlot, WorkSlot, knifeObj, anim)
public:
    Ref<SceneObject> knifeObj;  // lies on the board while that is empty
    Ref<ClipPlayer> anim;       // moves that knife by itself; without a clip in the pizza kitchen

    void PlayChopAnim();
    void StopChopAnim();

    void OnCreate() override;
    void OnFrame() override;
    bool CanWork(const KitchenItem& p_item) const override;
    void Take(KitchenItem& p_item) override;

protected:
    void SendWorking(bool p_isWorking) override;
    void SendProgress() override;
    void SendComplete() override;
    StateNames stateNames() const override { return {Text("choppingBoardState", number), "choppingBoardObjectId"}; }
    bool isEndForAll() const override { return false; }
    void ShowProgress(float p_part) override;
    void StartGesture(const std::string& p_worker) override;
};

}  // namespace game::restaurant
