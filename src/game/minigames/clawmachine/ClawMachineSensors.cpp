/*
 * Turns trigger contacts at the chute into two flags: whether the claw is above it, and whether a
 * prize has dropped in.
 */
#include "game/minigames/clawmachine/ClawMachineSensors.h"

#include <utility>

#include "engine/audio/Audio.h"
#include "engine/data/Log.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"

namespace game::claw_machine {

REGISTER(Item_ClawMachine)
REGISTER(ClawMachineWallSensor)
REGISTER(ClawMachinePrizeCatcher)

void ClawMachineWallSensor::Notice(const Collider& p_other, bool p_isInside) {
    if (p_other.object().tag == "BLOCK") isClawAbovePrizeCatcher = p_isInside;
}

void ClawMachinePrizeCatcher::OnTriggerBegin(Collider& p_other) {
    if (!p_other.object().Get<Item_ClawMachine>()) return;
    coinExplosion->Play();
    p_other.object().Destroy();
    hasPrize = true;
    Audio::Play("claw_prizefall");
}

Routine ClawMachinePrizeCatcher::Check() {
    co_await Seconds(2);
    WriteLog(LogLevel::INFO, Text("HAS PRIZE:  ", hasPrize ? "True" : "False"));
    // The flag is read after the wait, so a prize that lands meanwhile still counts, and it is
    // cleared in the same step, so it counts for one check.
    if (std::exchange(hasPrize, false)) OnSuccess();
    else OnFail();
}

}  // namespace game::claw_machine
