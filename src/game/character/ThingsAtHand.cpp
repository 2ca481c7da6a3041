/*
 * Turns presses of one button into an action that depends on the player's state. OnStart finds the
 * player, whom OnFrame and the actions then use without a check.
 */
#include "game/character/ThingsAtHand.h"

#include "engine/object/Register.h"
#include "game/character/PlayerBaseController.h"
#include "game/character/input/InputController.h"
#include "game/world/WorldActionLockPosition.h"

namespace game {

REGISTER(ThingsAtHand)

void ThingsAtHand::OnStart() {
    player = object().Get<PlayerBaseController>();
    listeners.Add("WORLD.TRIGGER_UNLOCK_POSITION", Call<&ThingsAtHand::GetUp>(this));
}

void ThingsAtHand::OnFrame() {
    if (!IsInputJustPressed(InputController::instance->GetInputButtonX())) return;
    // The seat is asked about first, so whoever sits with food in hand gets up instead of eating.
    if (player->character->isLockPosition()) GetUp();
    else if (player->character->isHoldItem()) player->EatHoldItem({}, 4);
    else UseNearest();
}

void ThingsAtHand::UseNearest() {
    // Carried over from the first loop to the second, so things and seats compete: with a thing at
    // 1.0 metres and a free seat at 1.2, the thing is taken. At equal distance the thing wins,
    // too.
    float nearest = reach;
    Ref<WorldObject> thing;
    for (const Ref<WorldObject>& found : SceneObject::FindAll<WorldObject>())
        if (found->itemVO && DistanceTo(found->object()) < nearest) {
            nearest = DistanceTo(found->object());
            thing = found;
        }
    Shared<LockPositionData> seat;
    for (const Ref<WorldActionLockPosition>& furniture : SceneObject::FindAll<WorldActionLockPosition>())
        for (const Shared<LockPositionData>& found : furniture->positions)
            if (!found->isOccupied && DistanceTo(*found->lockContainer) < nearest) {
                nearest = DistanceTo(*found->lockContainer);
                seat = found;
            }
    if (seat) player->SetLockPosition(seat, true);
    else if (thing) player->SetHoldItem(&thing->object(), thing->itemVO);
}

float ThingsAtHand::DistanceTo(const SceneObject& p_object) const { return Distance(p_object.position(), object().position()); }

void ThingsAtHand::GetUp() {
    player->UnLockPosition(true);
    // Done after the unlock, so that the step starts from where the player is once released.
    object().SetPosition(object().position() + object().forward() * 0.6f);
}

}  // namespace game
