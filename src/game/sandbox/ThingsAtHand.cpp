/*
 * Polls two buttons each frame: X goes to UseNearest while the hands are empty, and Y to Throw
 * while they are full. SetLoose switches a thing between the two states that Take and Throw need,
 * a kinematic trigger in the hand and a solid moving body in flight. FallAsleep measures how long
 * the player has been lying.
 */
#include "game/sandbox/ThingsAtHand.h"

#include "engine/object/Register.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/PlayerBaseController.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/world/objects/actions/WorldActionLockPosition.h"

namespace game {

REGISTER(ThingsAtHand)

namespace {

constexpr float LEAVES_HAND = 0.3f;  // seconds after the throw has begun
constexpr Vector3 THROW{0, 3.5f, 8};
constexpr float SIZE = 0.09f;  // of what is thrown, from its middle
constexpr float TILL_ASLEEP = 5;

}  // namespace

void ThingsAtHand::OnStart() {
    player = object().Get<PlayerBaseController>();
    listeners.Add(WorldEventId::TRIGGER_UNLOCK_POSITION, Call<&ThingsAtHand::GetUp>(this));
}

void ThingsAtHand::OnFrame() {
    InputController& input = *InputController::instance;
    if (IsInputJustPressed(input.GetInputButtonX()) && !player->character->isHoldItem()) UseNearest();

    // Asked again, because UseNearest may just have filled the hand.
    const bool isHolding = player->character->isHoldItem();
    input.ShowInputComponent(InputComponentId::BUTTON_Y, isHolding);
    if (isHolding && IsInputJustPressed(input.GetInputButtonY())) StartRoutine(Throw());
    FallAsleep();
}

// From a seat he takes what he can reach, and gets up when there is nothing.
void ThingsAtHand::UseNearest() {
    // Both the limit and the best distance so far. The search for seats goes on with what the
    // things have left of it: with a thing at 1.2 metres, a free seat at 1.5 is passed over, and
    // one at 0.9 wins.
    float nearest = reach;
    Ref<WorldObject> thing;
    for (const Ref<WorldObject>& found : SceneObject::FindAll<WorldObject>())
        if (found->itemVO && DistanceTo(found->object()) < nearest) {
            nearest = DistanceTo(found->object());
            thing = found;
        }
    if (player->character->isLockPosition()) return thing ? Take(*thing) : GetUp();
    Shared<LockPositionData> seat;
    for (const Ref<WorldActionLockPosition>& furniture : SceneObject::FindAll<WorldActionLockPosition>())
        for (const Shared<LockPositionData>& found : furniture->positions)
            if (!found->isOccupied && DistanceTo(*found->lockContainer) < nearest) {
                nearest = DistanceTo(*found->lockContainer);
                seat = found;
            }
    if (seat) player->SetLockPosition(seat, true);
    else if (thing) Take(*thing);
}

float ThingsAtHand::DistanceTo(const SceneObject& p_object) const { return (p_object.position() - object().position()).flat().length(); }

void ThingsAtHand::GetUp() {
    player->UnLockPosition(true);
    object().SetPosition(object().position() + object().forward() * 0.6f);
}

void ThingsAtHand::FallAsleep() {
    const Shared<LockPositionData> place = player->character->lockPosition;
    // Comparing before and after the step calls Sleep once, in the frame in which the time passes
    // 5 seconds. Getting up sets it back to 0.
    const bool wasAwake = lying < TILL_ASLEEP;
    lying = place && place->animType == LockPositionAnimType::LIE_DOWN ? lying + Clock::delta() : 0;
    if (wasAwake && lying >= TILL_ASLEEP) player->character->modelController->Sleep();
}

// ---- Things

static void SetLoose(SceneObject& p_thing, bool p_isLoose) {
    p_thing.layer = LayerHelper::LAYER_PLAYER;  // the camera does not dodge it, and nobody takes it for a step
    p_thing.GetOrAdd<SphereCollider>().isTrigger = !p_isLoose;
    p_thing.GetOrAdd<RigidBody>().isKinematic = !p_isLoose;
}

void ThingsAtHand::Take(WorldObject& p_thing) {
    if (p_thing.object().Get<RigidBody>()) SetLoose(p_thing.object(), false);
    player->SetHoldItem(&p_thing.object(), p_thing.itemVO);
}

Routine ThingsAtHand::Throw() {
    // Kept across the wait, to notice below whether he has dropped or changed the thing meanwhile;
    // then the throw ends without effect.
    const Shared<HoldItemDAO> held = player->character->holdItem;
    player->character->modelController->Throw();
    co_await Seconds(LEAVES_HAND);
    if (player->character->holdItem != held || !held->target) co_return;
    SceneObject& thing = *held->target;
    player->UnHoldItem(false);
    SetLoose(thing, true);
    // The collider grows with its object, so the division keeps its size in the world: at a scale
    // of 0.5 the radius is 0.18, which again covers 0.09.
    thing.Get<SphereCollider>()->radius = SIZE / thing.localScale().x;
    // The thing starts beside his body and could otherwise bounce off it at once.
    Physics::IgnoreCollision(*player->locomotion()->collider, *thing.Get<SphereCollider>());
    thing.Get<RigidBody>()->velocity = object().rotation() * THROW;
}

}  // namespace game
