/*
 * Starts a dive when the local player touches the foot trigger, and gives the walking buttons back
 * in Finish. Lift works on an object that carries both a walking and a diving controller, and
 * hands the dive to the base class through Init.
 */
#include "game/sandbox/DiveTower.h"

#include "engine/object/Register.h"
#include "game/character/PlayerBaseController.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/character/dive/DiveCameraController.h"
#include "game/character/dive/WorldDivePlayerController.h"
#include "game/character/input/InputController.h"

namespace game {

REGISTER(DiveTower)

static constexpr float MIST_LIFTS = 0.04f;  // by this part in each physics step

void DiveTower::OnStart() { foot->OnColliderTrigger = Call<&DiveTower::Lift>(this); }

void DiveTower::Lift(SceneObject& p_player) {
    const Ref<PlayerBaseController> walker = p_player.Get<PlayerBaseController>();
    const Ref<WorldDivePlayerController> diver = p_player.Get<WorldDivePlayerController>();
    // While the diver is enabled, touching the foot again is ignored, so a dive is not started
    // twice.
    if (!diver || diver->enabled || !walker->isMe()) return;
    if (!diver->userData) diver->SetUserData(walker->userData);
    p_player.SetPlace(foot->object().position(), foot->object().rotation());
    Init(*walker, &SceneObject::FindFirst<FreeLookCam>()->object());
    diver->EventParachuteAlert = Call<&DiveTower::ShowAlert>(this);
    player_camera->StartAutoFadeFilter(MIST_LIFTS, FilterFadeType::FADE_OUT);
    // Hidden anew for each dive, as ShowAlert only switches it on.
    alert->SetActive(false);
    ShowWalkingControls(false);
}

void DiveTower::Finish() { ShowWalkingControls(true); }

void DiveTower::ShowWalkingControls(bool p_show) {
    for (const auto id : {InputComponentId::BUTTON_A, InputComponentId::BUTTON_B, InputComponentId::BUTTON_X})
        InputController::instance->ShowInputComponent(id, p_show);
}

}  // namespace game
