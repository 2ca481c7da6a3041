/*
 * Turns sitting in the first seat into driving: OnStart hooks GetIn and GetOut to that seat's lock
 * and unlock events, and both ignore anyone but the local player. GetIn gives the buggy the
 * driver's user data, allows control and starts the engine sound. GetOut stops control and sound
 * before it puts the driver back on his feet.
 */
#include "game/sandbox/BuggySeat.h"

#include "engine/object/Register.h"
#include "game/character/PlayerBaseController.h"
#include "game/character/machine/MachineBaseInput.h"
#include "game/character/machine/MachinePlayerBaseController.h"
#include "game/sandbox/BuggyLocomotion.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"

namespace game {

REGISTER(BuggySeat)

void BuggySeat::OnStart() {
    LockPositionData& seat = *seats->positions.at(0);
    seat.EventLockTarget = Call<&BuggySeat::GetIn>(this);
    seat.EventUnLockTarget = Call<&BuggySeat::GetOut>(this);
}

// He becomes a part of the buggy, and his own body rests meanwhile.
void BuggySeat::GetIn(LockPositionData&, SceneObject& p_driver) {
    const Ref<PlayerBaseController> player = p_driver.Get<PlayerBaseController>();
    if (!player || !player->isMe()) return;
    player->EnablePhysics(false);
    object().Get<MachinePlayerBaseController>()->SetUserData(player->userData);
    object().Get<MachineBaseInput>()->isAllowControl = true;
    object().Get<BuggyLocomotion>()->StartEngine();
}

void BuggySeat::GetOut(LockPositionData&, SceneObject& p_driver) {
    const Ref<PlayerBaseController> player = p_driver.Get<PlayerBaseController>();
    if (!player || !player->isMe()) return;
    object().Get<MachineBaseInput>()->isAllowControl = false;
    object().Get<BuggyLocomotion>()->StopEngine();
    // He is moved while his physics are still off, so his body does not begin to collide from
    // within the seat.
    p_driver.SetPlace(exit->position(), object().rotation());
    player->EnablePhysics(true);
}

}  // namespace game
