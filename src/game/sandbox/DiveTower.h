#pragma once

#include "game/character/dive/WorldDiveController.h"
#include "game/core/ColliderTriggers.h"

namespace game {

// Lifts the local player to a platform when he comes to its foot, and lets him dive from there, as often as he likes.
class DiveTower : public WorldDiveController {
    EXPOSE(DiveTower, WorldDiveController, foot, alert)
public:
    Ref<ColliderTriggers> foot;  // where he steps on, and looks from
    Ref<SceneObject> alert;      // what he sees from when he may open the parachute

    void OnStart() override;

protected:
    void Finish() override;

private:
    void Lift(SceneObject& p_player);
    void ShowAlert() { alert->SetActive(true); }
    static void ShowWalkingControls(bool p_show);
};

}  // namespace game
