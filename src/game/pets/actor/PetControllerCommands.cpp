// How a PetController carries out commands.
#include <algorithm>
#include <map>
#include <ranges>

#include "engine/data/Find.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterBaseInput.h"
#include "game/data/PlayerManager.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/ModelPetController.h"
#include "game/pets/actor/PetAIBehaviour.h"
#include "game/pets/actor/PetAnimatorController.h"
#include "game/pets/actor/PetController.h"
#include "game/pets/actor/PetProps.h"
#include "game/pets/actor/ThrownObject.h"
#include "game/world/player/WorldHandlerPet.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

// Where the pet stops after a fetch or a come, and the follow distance that EndAction restores.
static constexpr float BESIDE_OWNER = 2;  // metres

Ref<WorldHandlerPet> PetController::handler() { return PetManager::worldHandlerPet(); }

Shared<PetActionData> PetController::GetAction(const std::string& p_name) const {
    // Entries without an actionVO are skipped, so the name can be read from the others.
    const auto isNamed = [&](const auto& p_action) { return p_action->actionVO && p_action->actionVO->actionName == p_name; };
    return petData ? FindWhere(std::views::reverse(petData->petActions), isNamed) : nullptr;
}

// Arrival callbacks ask this before they finish a command. RemoteEndCommand clears
// selectedActionData, so a callback that comes after the end finds false and does nothing.
bool PetController::isCarryingOut(std::string_view p_action) const {
    return isMe() && selectedActionData && selectedActionData->actionVO->actionName == p_action;
}

// ---- Starting a command

static Ref<WorldPlayerController> FindPlayer(const UserData& p_user) {
    // Outside a realm there is nobody to find; OnCommand then leaves out the gesture and the wait.
    const Ref<WorldController> realm = WorldController::instance;
    return realm && realm->handlerPlayer ? realm->handlerPlayer->GetPlayer(p_user.username) : nullptr;
}

// Plays the owner's gesture for a command. Returns the seconds until the pet reacts.
static float MakeGesture(const WorldPlayerController& p_owner, const std::string& p_action) {
    struct Gesture {
        void (ModelCharacterController::*make)();
        float seconds;
    };
    // A command that is not listed has no gesture, and the pet reacts without a wait. Come has a
    // gesture but a wait of 0, so the pet sets off while the owner is still clapping.
    static const std::map<std::string, Gesture, std::less<>> GESTURES{
        {PetController::FETCH, {&ModelCharacterController::BallThrow, 1}},
        {"RollOver", {&ModelCharacterController::Clapping, 0.75f}},
        {PetController::COME, {&ModelCharacterController::Clapping, 0}},
        {"Guard", {&ModelCharacterController::Point, 1}},
        {"MakeNoise", {&ModelCharacterController::Point, 1}},
    };
    const auto gesture = GESTURES.find(p_action);
    if (gesture == GESTURES.end()) return 0;
    // An owner without a model makes no gesture, but the wait stays the same.
    if (const auto model = p_owner.character ? p_owner.character->modelController : nullptr) ((*model).*gesture->second.make)();
    return gesture->second.seconds;
}

// First half of a command: it decides whether to announce it now, plays the owner's gesture, and
// passes the command to the other overload after the wait.
void PetController::OnCommand(const Shared<UserData>& p_user, const Shared<PetActionData>& p_action, const Callback<void()>& p_onDone) {
    if (!p_action || !p_action->actionVO || (isBusy() && isMe())) return;  // only the owner's client decides whether a pet is busy
    // The search runs only for the local player's Sleep, as the tests before it stop the
    // expression early. A pet class that does not override CheckForPropItem finds no bed, and its
    // sleep is announced at once.
    const bool isOwn = p_user && p_user->isMe, usesBed = isOwn && p_action->actionVO->actionName == SLEEP && FindBed();
    if (usesBed && IsDoingIdleAction()) CancelCommand();  // it sleeps on the ground, and gets up first
    if (isOwn && !usesBed) {
        selectedActionData = p_action;  // already during the owner's gesture, so that calling the pet back cancels the command for the others, too
        Announce(*p_action);
    }
    ownerPlayer = p_user ? FindPlayer(*p_user) : nullptr;
    // Drops a command still waiting for its gesture. The pet is not busy during that wait, so a
    // second command can arrive, and only the later one should reach it.
    StopRoutines();
    // Lets the command pass the isBusy() test in the other overload, whatever this client believes
    // the pet is doing.
    if (!isMe()) isDoingAction = false;
    if (!ownerPlayer) return OnCommand(p_action, p_onDone);
    // Comes before the gesture, because ThrowToy later takes its direction from the way the owner
    // faces.
    if (isOwn && p_action->actionVO->actionName == FETCH) TurnOwnerAside();
    StartRoutine(DelayedOnCommand(p_action, p_onDone, MakeGesture(*ownerPlayer, p_action->actionVO->actionName)));
}

// Tells the others. They see a pet that has a bed fall asleep only once it lies there.
void PetController::Announce(const PetActionData& p_action) const {
    if (const Ref<WorldHandlerPet> realm = handler()) realm->SendPetAction(*petData, p_action.action_id);
}

bool PetController::FindBed() {
    constexpr float RANGE = 10;
    return CheckForPropItem(PetItemType::Furniture, Pet_PropItemType::PET_BED, &object(), RANGE);
}

// Takes the action and the callback by value, since the routine outlives the call that started it
// and references could dangle during the wait.
Routine PetController::DelayedOnCommand(Shared<PetActionData> p_action, Callback<void()> p_onDone, float p_seconds) {
    co_await Seconds(p_seconds);
    OnCommand(p_action, p_onDone);
}

void PetController::OnCommand(const Shared<PetActionData>& p_action, const Callback<void()>& p_onDone) {
    // Tested again because the pet's state can change during the gesture. A command that is
    // dropped here does not call p_onDone.
    if (isBusy() || !modelController || !modelController->animator) return;
    OnDoneAction = p_onDone;
    selectedActionData = p_action;
    const Shared<PetActionVO> action = p_action->actionVO;
    petData->petEmote = action->petEmote;
    ChangeAIState(action->aiState);
    // This type only sets the emote in the record and the AI state; it plays nothing here and does
    // not make the pet busy.
    if (action->triggerType == AnimationTriggerType::playAnimation) return;

    // A single clip leaves the pet free at once, so the next command is accepted while it still
    // plays.
    if (action->triggerType == AnimationTriggerType::trigger) {
        modelController->animator->Command(action);
        isDoingAction = false;
        ChangeActionAIState(PetAIActionState::NotDoingAction);
        return NotifyEmote();
    }
    const bool isLooping = action->triggerType == AnimationTriggerType::boolean;
    // Searches again, as the first search lies a gesture back or was never made when this overload
    // is called directly. The clip is not played yet: EventReachProp does that at the bed. Another
    // player's pet skips this and falls asleep where it is.
    if (isLooping && action->actionName == SLEEP && isMe() && FindBed()) {
        StartAction();
        return MoveToPropItem(&currentPropItem->object(), currentPropItem->targetPetPos, true);
    }
    modelController->animator->Command(action);
    // Other actions do not set isDoingAction, so nothing has to end them.
    if (isLooping || action->actionName == FETCH || action->actionName == COME) StartAction();
    if (action->actionName == FETCH) OnFetch(*action);
    if (action->actionName == COME) OnCome(*action);
    NotifyEmote();
}

void PetController::StartAction() {
    constexpr float PATIENCE = 40;  // seconds, for toys and beds that cannot be reached
    isDoingAction = true;
    ChangeActionAIState(PetAIActionState::DoingAction);
    // Another player's pet gets no time limit here; its command ends when its owner's client says
    // so.
    if (!isMe()) return;
    OnDisableMovements();
    // A sleep broken off by the owner walking away leaves its call pending. If that sleep began 35
    // seconds before this command, the old call would give this one up after 5 seconds.
    CancelCall(Call<&PetController::GiveUp>(this));
    CallLater(PATIENCE, Call<&PetController::GiveUp>(this));
}

// ---- Ending a command

void PetController::EndAction() {
    // Common end of a command. It neither takes back the toy nor tells the other players nor
    // changes the target; the callers add what they need.
    CancelCall(Call<&PetController::GiveUp>(this));
    isDoingAction = false;
    ChangeActionAIState(PetAIActionState::NotDoingAction);
    if (modelController && modelController->animator) modelController->animator->EndBehaviour();
    if (locomotion) locomotion->followStopDistance = BESIDE_OWNER;
    if (isMe()) PetManager::EndPetAction();
    // Cleared before it is called, so a callback that starts the next command can set a new
    // OnDoneAction without losing it.
    std::exchange(OnDoneAction, nullptr)();
}

void PetController::RemoteEndCommand() {
    // Clearing the action below makes a second call send nothing, so several ways of ending a
    // command may each call this.
    if (!selectedActionData) return;
    if (const Ref<WorldHandlerPet> realm = handler()) realm->SendCancelPetAction(*petData, selectedActionData->action_id);
    selectedActionData = nullptr;
}

void PetController::CancelCommand(const Shared<UserData>& p_user, const Shared<PetActionData>&, const Callback<void()>&) {
    if (!p_user || p_user->isMe || !petData || !modelController || !modelController->animator) return;
    // The cancellation can arrive during the owner's gesture; without this the command would still
    // start afterwards.
    StopRoutines();
    PetAnimatorController& animator = *modelController->animator;
    animator.ChangeExpression(PetEmote::Neutral);
    petData->petEmote = PetEmote::Neutral;
    const Shared<PetActionVO> action = animator.CurrentAction;
    if (!action) {
        ResetFetchObject();  // a pet that was dressed during a fetch has a new model, which knows nothing of the toy
        return ChangeAIState(PetAIState::following);
    }
    if (action->triggerType == AnimationTriggerType::boolean) {
        isDoingAction = false;
        animator.CancelLoopCommand();
        EnableleMovements();  // a drone takes off again
        ChangeActionAIState(PetAIActionState::NotDoingAction);
    } else if (action->triggerType == AnimationTriggerType::behaviour) {
        // Uses the regular ends, which also run EndAction. The toy is tossed from wherever the pet
        // happens to be.
        if (action->actionName == FETCH) OnReturnFetch();
        if (action->actionName == COME) OnEndCome();
    }
}

void PetController::CancelCommand() {
    // Drops the pending Come, GiveUp and toy calls, so that none of them acts on the pet after the
    // end. Abandon puts the toy away at once instead.
    CancelCalls();
    EnableleMovements();  // CancelCalls has also cancelled the delayed call of this
    if (modelController && modelController->animator) modelController->animator->CancelLoopCommand();
    Abandon();
}

// Ends the command for everybody, however far it has got, and returns to the owner.
void PetController::Abandon() {
    StopRoutines();
    // Otherwise the callback set for a bed or for handing over the toy would still be there when
    // the pet reaches its owner.
    if (locomotion) locomotion->OnReachTarget = nullptr;
    EndAction();
    ResetFetchObject();
    RemoteEndCommand();
    SetLocomotionTarget(ownerTransform, BESIDE_OWNER, false, StopTrigger::OWNER);
    // Goes through the overload with a user, so that the other players see the pet wake up, too.
    if (petData && petData->petEmote == PetEmote::Asleep) OnChangeExpression(PlayerManager::playerData(), PetEmote::Neutral);
}

// ---- Fetch

void PetController::OnFetch(const PetActionVO&) {
    // Has to come first, because it sets the fetchTargetTransform that the next line chases.
    ThrowToy();
    SetLocomotionTarget(fetchTargetTransform, 0, false, StopTrigger::OTHER);
    ChangeAIState(PetAIState::following);
}

// Turns the owner to the side before a throw, or away from a wall. A toy thrown straight ahead would be hidden from the camera behind the owner, and
// the pet with it.
void PetController::TurnOwnerAside() const {
    constexpr float ASIDE = 40, FAR_ASIDE = 110, BACK = 180;  // degrees
    constexpr float ROOM = 2;                                 // metres
    const Ref<CharacterBaseInput> input = ownerPlayer ? ownerPlayer->input() : nullptr;
    if (!input || !input->camera) return;
    const Vector3 place = ownerPlayer->object().position();
    const auto heading = [](const SceneObject& p_object) { return p_object.rotation().euler().y; };
    const auto directionOf = [](float p_heading) { return Quaternion::About(Vector3::UP, p_heading) * Vector3::FORWARD; };
    // Measures the free distance in a direction, one metre above the owner's position, and returns
    // at most ROOM: 1.2 for a wall 1.2 metres away, 2 if nothing is hit.
    const auto findRoom = [&](float p_heading) {
        const Hit wall = Physics::CastRay({place + Vector3::UP, directionOf(p_heading)}, ROOM, locomotion->groundLayer, Triggers::IGNORE);
        return wall ? wall.distance : ROOM;
    };
    const float ahead = heading(input->camera->object()), current = heading(ownerPlayer->object());
    // Keeps the heading if it is at least 40 degrees off the camera's view with 2 metres free.
    // With the view at 90 degrees, an owner at 140 stays, while one at 100 turns. The comparison
    // with ROOM is exact, since findRoom returns that very value when nothing is hit.
    if (std::abs(AngleBetween(ahead, current)) >= ASIDE && findRoom(current) == ROOM) return;
    const auto roomAt = [&](float p_side) { return findRoom(ahead + p_side); };
    // In the open all five sides tie at 2, and 40 wins. With a wall 1.2 metres away at 40 degrees
    // and free space at -40, -40 wins. Walled in all round, the owner still turns to the side with
    // the greatest distance.
    const float side = std::ranges::max({ASIDE, -ASIDE, FAR_ASIDE, -FAR_ASIDE, BACK}, {}, roomAt);  // the first with most room
    ownerPlayer->TurnTowards(place + directionOf(ahead + side));
}

// Returns the point at p_offset from the owner, or one on the owner's side of a wall or a roof that is in between.
Vector3 PetController::FindThrowingPoint(const Vector3& p_offset) const {
    constexpr float RADIUS = 0.15f;  // of what is thrown
    // Needs ownerTransform, which ThrowToy tests first. For the offset {0, 3, 1} and an unscaled
    // owner, the way leads 1.5 up and 1 forward, about 1.8 metres.
    const Vector3 head = ownerTransform->ToWorld({0, 1.5f, 0}), point = ownerTransform->ToWorld(p_offset);
    const Ray way{head, point - head};
    // Casts a sphere and not a thin ray, so that the toy does not start with its edge inside a
    // wall.
    const Hit wall = Physics::CastSphere(way, RADIUS, Distance(head, point), locomotion->groundLayer, Triggers::IGNORE);
    return wall ? way.At(wall.distance) : point;
}

void PetController::ThrowToy() {
    constexpr float POWER = 3;
    // Calls left over from the last fetch would disturb the new flight: after a drop at 0 seconds
    // and a throw at 2, ResetFetchObject would hide the toy at 3.
    CancelCall(Call<&PetController::DisableBallPhysics>(this));
    CancelCall(Call<&PetController::ResetFetchObject>(this));
    if (!fetchObject || !ownerTransform) return;
    fetchTargetTransform = &fetchObject->object();
    // The toy may still hang at the snout, where it would be carried along with the pet.
    fetchTargetTransform->SetParent(nullptr);
    fetchTargetTransform->SetPlace(FindThrowingPoint({0, 3, 1}), {});
    fetchObject->SetOwner(&object());
    fetchObject->Throw(ownerTransform->forward().normalized() + Vector3{0, 2, 0}, POWER, Call<&PetController::OnToyPickedUp>(this));
}

// Virtual, so that a derived pet can bring the toy another way, such as dropping it with
// BringToy(true).
void PetController::OnToyPickedUp() { BringToy(false); }

// Does only the picking up, without the new target and the message that BringToy adds.
void PetController::TakeToy() {
    if (!fetchObject || !fetchTargetTransform) return;
    fetchObject->PickUp();
    HoldToy();
}

void PetController::HoldToy() {
    const Ref<SceneObject> mouth = modelController && modelController->animator ? modelController->animator->fetchObjectHolder : nullptr;
    // Without a holder the toy stays where it is, but BringToy still sends the pet back.
    if (!mouth) return;
    fetchTargetTransform->SetParent(mouth);
    fetchTargetTransform->SetLocalPosition({});
}

// Carries the toy to the owner, and hands it over or drops it in front of them.
void PetController::BringToy(bool p_drops) {
    constexpr float FROM_AFAR = 4;
    HoldToy();
    if (const Ref<WorldHandlerPet> realm = handler(); realm && isMe()) realm->SendPetCommand(*petData, PetActionDAO::TAKE_TOY, "");
    // The pet stops 4 metres away to drop the toy, and comes within 2 to hand it over.
    SetLocomotionTarget(ownerTransform, p_drops ? FROM_AFAR : BESIDE_OWNER, false, StopTrigger::OWNER);
    ChangeAIState(PetAIState::following);
    if (!locomotion) return;
    locomotion->OnReachTarget = {this, [this, p_drops] {
                                     // False for another player's pet, so on this client its fetch
                                     // is not finished by arriving; that is left to CancelCommand.
                                     if (!isCarryingOut(FETCH)) return;
                                     if (p_drops) DropBall();
                                     else OnReturnFetch();
                                     RemoteEndCommand();
                                 }};
}

void PetController::OnReturnFetch() {
    // The command ends and the toy leaves the mouth only when ThrowObject calls back, so the pet
    // stays busy until then. Two seconds later the toy is put away.
    modelController->animator->ThrowObject({this, [this] {
                                                EndAction();
                                                ReleaseToy();
                                                CallLater(2, Call<&PetController::ResetFetchObject>(this));
                                            }});
}

// Needs no clip, unlike OnReturnFetch: the command ends at once, and the pet walks on from 4
// metres to 2.
void PetController::DropBall() {
    EndAction();
    ReleaseToy();
    SetLocomotionTarget(ownerTransform, BESIDE_OWNER, false, StopTrigger::OWNER);
    // The toy may roll for a second, then stays put for two more until it is put away.
    CallLater(1, Call<&PetController::DisableBallPhysics>(this));
    CallLater(3, Call<&PetController::ResetFetchObject>(this));
}

void PetController::ReleaseToy() {
    if (!fetchObject) return;
    fetchObject->object().SetParent(nullptr);
    fetchObject->Throw(object().forward() + Vector3::UP, 1);
}

void PetController::DisableBallPhysics() {
    if (fetchObject) fetchObject->DisablePhysics();
}

void PetController::ResetFetchObject() {
    if (!fetchObject) return;
    fetchObject->DisablePhysics();
    const Ref<PetAnimatorController> animator = modelController ? modelController->animator : nullptr;
    // Without a holder the toy hangs on the pet itself. Either way it is hidden, and stays with
    // the pet until the next throw detaches it.
    fetchObject->object().SetParent(animator && animator->fetchObjectHolder ? animator->fetchObjectHolder : &object());
    fetchObject->object().SetActive(false);
}

void PetController::GiveUp() {
    // isBusy() leaves out looping actions, so a pet asleep on the ground is not woken after 40
    // seconds. A fetch, a come or a walk to a bed is ended.
    if (isBusy()) Abandon();
}

// ---- Come: it runs a little way off first

void PetController::OnCome(const PetActionVO&) {
    // Five metres along the world's x axis, whichever way the pet or its owner faces.
    SetDestination(object().position() + Vector3{5, 0, 0}, 1);
    ChangeAIState(PetAIState::following);
    // The pet turns back after two seconds, whether or not it has reached that point.
    CallLater(2, Call<&PetController::Come>(this));
}

void PetController::Come() {
    SetLocomotionTarget(ownerTransform, BESIDE_OWNER, false, StopTrigger::OWNER);
    if (!locomotion) return;
    locomotion->OnReachTarget = {this, [this] {
                                     if (!isCarryingOut(COME)) return;
                                     OnEndCome();
                                     RemoteEndCommand();
                                 }};
}

void PetController::OnEndCome() {
    // A cancellation can arrive while the pet is still running off, before Come has made the owner
    // its target.
    SetLocomotionTarget(ownerTransform, BESIDE_OWNER, true, StopTrigger::OWNER);
    EndAction();
}

// ---- Furniture and food

void PetController::MoveToPropItem(const Ref<SceneObject>& p_prop, const Ref<SceneObject>& p_snapTo, bool p_snap) {
    SetLocomotionTarget(p_prop, 1, false, StopTrigger::OWNER);
    ChangeAIState(PetAIState::following);
    // Without p_snap the pet carries out the action where it stopped, about a metre from the prop.
    const Ref<SceneObject> place = p_snap ? p_snapTo : nullptr;
    if (locomotion) locomotion->OnReachTarget = {this, [this, place] { EventReachProp(place); }};
}

void PetController::EventReachProp(const Ref<SceneObject>& p_snapTo) {
    // If the command has been ended on the way, there is nothing left to carry out, and the pet is
    // not moved onto the bed.
    if (!selectedActionData) return;
    if (p_snapTo) object().SetPlace(p_snapTo->position(), p_snapTo->rotation());
    const Shared<PetActionVO> action = selectedActionData->actionVO;
    modelController->animator->Command(action);
    // Written again, because the owner setting off during the walk resets the emote to Neutral.
    petData->petEmote = action->petEmote;
    NotifyEmote();
    if (isMe()) Announce(*selectedActionData);
    currentPropItem = nullptr;
    EndAction();  // only the command is over; the pet stays there, and sleeps on
}

// These three act on the animator alone and need a model that has one. They change neither the
// record nor isDoingAction, and send nothing.
void PetController::OnSleep() { modelController->animator->Sleep(); }
void PetController::OnWakeUp() { modelController->animator->WakeUp(); }
void PetController::OnEat() { modelController->animator->Eat(); }

void PetController::OnEat(const Shared<PetFoodData>& p_food) {
    isEating = true;
    OnEat();
    // Needs a food whose petFoodVO is set, as the effect is chosen from that record.
    modelController->animator->EatVfx(*p_food->petFoodVO);
}

}  // namespace game
