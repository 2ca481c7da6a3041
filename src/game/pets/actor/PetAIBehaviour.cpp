#include "game/pets/actor/PetAIBehaviour.h"

#include "engine/maths/Random.h"
#include "engine/navigation/NavigationMesh.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/CharacterLocomotion.h"
#include "game/combat/agents/AIManager.h"
#include "game/combat/agents/AIPathfindingGridMover.h"
#include "game/core/LayerHelper.h"
#include "game/core/WorldEventId.h"
#include "game/data/PlayerManager.h"
#include "game/net/sync/SFSSyncPlayerUVTransform.h"
#include "game/pets/PetManager.h"
#include "game/pets/actor/PetController.h"
#include "game/pets/actor/PetLocomotion.h"
#include "game/world/player/WorldPlayerController.h"

namespace game {

REGISTER(PetAIBehaviour)

static constexpr float IDLE_TIME = 7, WANDER_TIME = 4;
static constexpr float HUNGRY = 30;                 // satisfaction
static constexpr float KNEE = 0.5f, ABOUT = 0.25f;  // metres: above the owner's feet, and from a place beside them

PetLocomotion& PetAIBehaviour::locomotion() const { return *petController->locomotion; }

void PetAIBehaviour::OnCreate() {
    petController = object().Get<PetController>();
    AI = object().GetInChildren<AIManager>();
    m_RandomPerlin = Random::Part() * 100;
    expressionRate = Clock::timeIn(10);
    checkStatRate = Clock::timeIn(5);
    listeners.Add(WorldEventId::MAP_TELEPORT_PLAYER, Call<&PetAIBehaviour::ComeAlong>(this));
}

// The navigation agent is a separate object beside the pet. Its navigation mesh follows the local player, and is created here unless the scene has
// one for its enemies.
void PetAIBehaviour::OnStart() {
    constexpr float ON_STAIRS = 0.6f;  // metres; the mesh is made of cells, and looks at the floors on both sides of each
    if (!AI) return;
    AI->object().SetParent(nullptr);
    AI->OnActionTargetReached = Call<&PetAIBehaviour::OnTargetReached>(this);
    if (SceneObject::FindFirst<NavigationMesh>()) return;
    SceneObject& ground = SceneObject::Make("PetNavigation", AI->object());
    ground.SetActive(false);
    NavigationMesh& mesh = ground.Add<NavigationMesh>();
    mesh.layers = locomotion().groundLayer;
    mesh.size = {48, 60, 48};
    mesh.radius = locomotion().collider->radius;
    mesh.height = locomotion().collider->height;
    mesh.stepHeight = ON_STAIRS;
    ground.Add<AIPathfindingGridMover>();
    ground.SetActive(true);
}

// The mesh is a child of the agent and is switched off with it, so that the next pet makes its own.
void PetAIBehaviour::OnEnable() {
    if (AI) AI->object().SetActive(true);
}
void PetAIBehaviour::OnDisable() {
    if (AI) AI->object().SetActive(false);
}

void PetAIBehaviour::OnDestroy() {
    if (AI) AI->object().Destroy();
}

void PetAIBehaviour::SetTarget(const Ref<SceneObject>& p_target, float p_stopDistance, bool) {
    target = p_target;
    destination.reset();
    stopDistance = p_stopDistance;
}

void PetAIBehaviour::SetDestination(const Vector3& p_point, float p_stopDistance) {
    target = nullptr;
    destination = p_point;
    stopDistance = p_stopDistance;
}

std::optional<Vector3> PetAIBehaviour::goal() const { return target ? target->position() : destination; }

float PetAIBehaviour::GetRemainingDistance() const {
    const auto end = goal();
    return end ? std::max(Distance(end->flat(), object().position().flat()) - stopDistance, 0.f) : 0;
}

// ---- Each physics step

void PetAIBehaviour::OnPhysicsStep() {
    if (!petController || !petController->petData || !petController->locomotion) return;
    if (petController->petData->isMe) UpdateFace();
    RiseWithGround();
    UpdateState();
    const auto end = StayBesideOwner() ? locomotion().target : goal();
    if (end) {
        locomotion().MoveDirection(DirectionTo(*end), true, true);
        KeepUp();
    } else if (petController->isCarryingOut(PetController::SLEEP)) {
        petController->CancelCommand();  // its bed has been removed
    }
    SendGoal(end);
}

// Lifts the pet onto ground that was heaped up over it, and out of the water onto the deck of a boat, which passes through pets while it is driven.
// Beside a swimmer, it stays in the water.
void PetAIBehaviour::RiseWithGround() {
    constexpr float HIGHEST_HEAP = 20, HIGHEST_DECK = 1.5f, TOLERANCE = 0.2f;  // metres
    const Vector3 place = object().position();
    const auto findAbove = [&](float p_height, int p_layer) {
        return Physics::CastRay({place + Vector3::UP * p_height, -Vector3::UP}, p_height - TOLERANCE, {p_layer}, Triggers::IGNORE);
    };
    const Ref<WorldPlayerController> owner = petController->ownerPlayer;
    const bool isBesideSwimmer = owner && owner->locomotion()->isInWater;
    Hit ground = findAbove(HIGHEST_HEAP, LayerHelper::LAYER_TERRAIN);
    if (!ground && locomotion().isInWater && !isBesideSwimmer) ground = findAbove(HIGHEST_DECK, LayerHelper::LAYER_DYNAMIC_BUILDING);
    if (ground) object().SetPosition(ground.point);
}

void PetAIBehaviour::UpdateFace() {
    PetData& pet = *petController->petData;
    const Shared<PetEmoteListVO> faces = pet.Pet ? pet.Pet->petEmoteVO : nullptr;
    const auto show = [&](const Shared<PetEmoteVO>& p_face) {
        if (p_face) pet.petEmote = p_face->type;
    };
    const bool isAsleep = pet.petEmote == PetEmote::Asleep;  // in a bed, where the command is over
    if (faces && !pet.isIncubating && !petController->isDoingAction && !isAsleep) {
        if (pet.Satisfaction <= HUNGRY) {
            show(faces->GetEmoteBasedOnSatisfaction(pet.Satisfaction));
        } else if (std::exchange(previousAP, pet.Affection) != pet.Affection && Clock::isPast(checkStatRate)) {
            checkStatRate = Clock::timeIn(2);
            show(faces->GetEmoteBasedOnAffection(pet.Affection));
            onChangeAP();
        }
    }
    if (!Clock::isPast(expressionRate)) return;
    expressionRate = Clock::timeIn(10);
    petController->OnChangeExpression(PlayerManager::playerData(), pet.petEmote);
}

void PetAIBehaviour::UpdateState() {
    const bool isFree = actionState == PetAIActionState::NotDoingAction;
    if (state == PetAIState::idle) {
        petController->FollowOwner(1);
        if (!isFree || (idleTimeToWander -= Clock::delta()) > 0) return;
        idleTimeToWander = IDLE_TIME;
        state = PetAIState::following;
    } else if (state == PetAIState::wandering) {
        FollowTargetWithWander();
        if (!isFree || (wanderTime -= Clock::delta()) > 0) return;
        wanderTime = WANDER_TIME;
        state = PetAIState::idle;
    }
}

void PetAIBehaviour::FollowTargetWithWander() {
    const Ref<SceneObject> owner = petController->ownerTransform;
    if (!locomotion().followTarget || !owner) return;
    if (Distance(owner->position(), targetPos) > targetChangeTolerance) targetPos = owner->position();
    const float aside = 2 * Noise(Clock::time() * m_LateralWanderSpeed, m_RandomPerlin) - 1;
    targetPos += owner->right() * (aside * m_LateralWanderDistance);
    petController->SetDestination(targetPos, 1);
}

void PetAIBehaviour::OnTargetReached(AIManager&) { locomotion().StopFollowTarget(); }

// ---- Pathfinding

static Hit FindWater(const Vector3& p_from, const Vector3& p_to) {
    return Physics::CastLine(p_from, p_to, {LayerHelper::LAYER_WATER}, Triggers::HIT);
}

// The water's surface, or the ground.
static Hit FindFloor(const Vector3& p_above, float p_deepest, LayerMask p_ground) {
    const Hit surface = FindWater(p_above + Vector3::UP, p_above - Vector3::UP);
    return surface ? surface : Physics::CastRay({p_above, -Vector3::UP}, p_deepest, p_ground, Triggers::IGNORE);
}

// Whether the pet fits through between two points.
bool PetAIBehaviour::IsFree(const Vector3& p_from, const Vector3& p_to, LayerMask p_obstacles) const {
    return !Physics::CastSphere({p_from, p_to - p_from}, locomotion().collider->radius, Distance(p_from, p_to), p_obstacles, Triggers::IGNORE);
}

// Whether the pet has room beside its owner: no obstacle is in between, at that height, and no edge.
bool PetAIBehaviour::HasRoomBeside(const Vector3& p_way, float p_height, LayerMask p_obstacles) const {
    constexpr float DEEPEST = 1.5f;  // metres
    const Vector3 feet = petController->ownerTransform->position(), from = feet + Vector3::UP * p_height;
    return IsFree(from, from + p_way, p_obstacles) && FindFloor(feet + p_way + Vector3::UP * KNEE, DEEPEST, locomotion().groundLayer);
}

// Behind its owner, a flying pet would hide them from the camera, and so would any pet behind a swimmer. A driver's pet would be inside the machine.
// Such a pet keeps to the side where it is, or else to the other one. Returns false if it follows behind, as flying pets do on stairs.
bool PetAIBehaviour::StayBesideOwner() {
    constexpr float AWAY = 1.2f, AWAY_FROM_DRIVER = 2.4f, CHEST = 1, LEVEL = 1;  // metres
    const Ref<WorldPlayerController> owner = petController->ownerPlayer;
    if (!owner || target != petController->ownerTransform || petController->isDoingAction) return false;
    petController->FollowOwner(stopDistance);
    const bool isDriving = owner->isInsideCockpit();
    const bool isLevel = std::abs(object().position().y - target->position().y - CHEST) < LEVEL;  // or it would end up on another floor
    if (!(isDriving || owner->locomotion()->isInWater || (locomotion().isAerial() && isLevel)) || !owner->input() || !owner->input()->camera)
        return false;

    Vector3 way = owner->input()->camera->object().right().flat().normalized() * (isDriving ? AWAY_FROM_DRIVER : AWAY);
    if (Dot(object().position() - target->position(), way) < 0) way = -way;
    const LayerMask obstacles = locomotion().groundLayer | LayerMask{LayerHelper::LAYER_PLAYER};
    for (const Vector3& side : {way, -way}) {
        if (!HasRoomBeside(side, CHEST, obstacles)) continue;
        locomotion().SetTarget(target->position() + side, ABOUT);
        return true;
    }
    return false;
}

// The direction of the path, or straight to the goal where there is no path: in deep water and outside the mesh. A flying pet takes a path only where
// something is in its way.
Vector3 PetAIBehaviour::DirectionTo(const Vector3& p_goal) {
    constexpr float DEEP = 0.5f, ABOVE = 2;
    const Vector3 here = object().position(), straight = p_goal - here;
    const bool isFlyingFreely = locomotion().isAerial() && IsFree(here, p_goal + Vector3::UP * locomotion().flightHeight, locomotion().groundLayer);
    if (!AI || isFlyingFreely || locomotion().isInWater) return straight;
    const Hit water = FindWater(p_goal + Vector3::UP * ABOVE, p_goal);  // a toy floats just below its surface
    if (water && !Physics::CastRay({water.point, -Vector3::UP}, DEEP, locomotion().groundLayer, Triggers::IGNORE)) return straight;
    AI->object().SetPosition(locomotion().isAerial() ? locomotion().lastGroundPostion : here);
    AI->SetDestination(p_goal, 0);
    const Vector3 offset = AI->GetVelocity();
    return offset.squaredLength() > 0.01f ? offset : straight;
}

// The owner is on another floor, to which walking straight on does not lead: upstairs, or on a deck from which the pet has fallen. Whoever is on a
// ride comes back.
bool PetAIBehaviour::isOwnerOnOtherFloor() const {
    constexpr float STOREY = 2;  // metres
    const Ref<WorldPlayerController> owner = petController->ownerPlayer;
    const bool isOnRide = owner && owner->isInLockPosition() && owner->locomotion()->isSit;
    const Ref<CharacterLocomotion> walk = owner && !isOnRide ? owner->locomotion() : nullptr;
    const float floor = locomotion().isAerial() ? locomotion().lastGroundPostion.y : object().position().y;
    return walk && walk->isGrounded && !walk->isInWater && std::abs(owner->object().position().y - floor) > STOREY;
}

// A pet that follows its owner takes the same lift or ladder. Other players' pets, which are not steered here, stay with them.
void PetAIBehaviour::ComeAlong() {
    const Ref<SceneObject> owner = petController->ownerTransform;
    if (enabled && owner && target == owner && !petController->isDoingAction) Rejoin(*owner);
}

// A pet that makes no progress hops. If that does not help either, or if the owner is far away, it joins its owner. It also does so when the owner
// stays on another floor, however busily it runs to and fro below them.
void PetAIBehaviour::KeepUp() {
    constexpr float PROGRESS = 0.5f, TIME_TO_HOP = 0.8f, TIME_BETWEEN_HOPS = 0.9f, PATIENCE = 4, FAR_AWAY = 25;
    const Vector3 place = object().position();
    const Ref<SceneObject> owner = petController->ownerTransform;
    const bool isNearby = destination && !petController->isDoingAction;  // it wanders about its owner, or waits beside them
    const bool isFollowing = owner && (target == owner || isNearby);
    const bool isStaying = petController->isDoingAction || petController->isCarryingOut(PetController::SLEEP);  // a pet in its bed sleeps on
    if (owner && !isStaying && Distance(place.flat(), owner->position().flat()) > FAR_AWAY) return Rejoin(*owner);
    const bool isBelowOrAbove = isFollowing && !petController->isDoingAction && isOwnerOnOtherFloor();
    const bool isTrying = locomotion().isMoving && !locomotion().isLockMovement && Distance(place.flat(), lastPlace.flat()) <= PROGRESS;
    if (!isTrying) lastPlace = place;
    if (!isTrying && !isBelowOrAbove) {
        triedFor = 0;
        return;
    }
    const auto hops = [](float p_time) { return std::floor((p_time - TIME_TO_HOP) / TIME_BETWEEN_HOPS); };
    const float before = std::exchange(triedFor, triedFor + Clock::delta());
    if (isTrying && hops(triedFor) > hops(before)) locomotion().Hop();
    if (isFollowing && triedFor > PATIENCE) GiveUp(*owner);
}

// Moves the pet next to its owner. If only a flowerpot or the like is between them, it stays where it is.
void PetAIBehaviour::GiveUp(const SceneObject& p_owner) {
    constexpr float CLOSE = 2;
    if (Distance(object().position(), p_owner.position()) > CLOSE) return Rejoin(p_owner);
    ChangeAIState(PetAIState::following);
    petController->FollowOwner(CLOSE);
}

// Returns the ground or the water at a place beside somebody's chest; none if there is a wall or an edge in between.
static Hit FindFloorBeside(const Vector3& p_chest, const Vector3& p_way, LayerMask p_ground) {
    constexpr float DEEPEST = 3;  // metres
    const Vector3 place = p_chest + p_way;
    return Physics::CastLine(p_chest, place, p_ground, Triggers::IGNORE) ? Hit() : FindFloor(place, DEEPEST, p_ground);
}

// Places the pet behind its owner, or on another side if there is no floor, or a wall, as behind most beds. On top of a ladder there is no room for
// it, so it waits below.
void PetAIBehaviour::Rejoin(const SceneObject& p_owner) {
    constexpr float AWAY = 1.2f;  // metres
    const Vector3 chest = p_owner.position() + Vector3::UP, behind = -p_owner.forward().flat().normalized() * AWAY, aside{behind.z, 0, -behind.x};
    const LayerMask ground = locomotion().groundLayer;
    Hit floor;
    for (const Vector3& way : {behind, aside, -aside, -behind})
        if (!floor) floor = FindFloorBeside(chest, way, ground);
    const bool isInCorner = !floor && Physics::CastLine(chest, chest + behind, ground, Triggers::IGNORE);
    if (isInCorner) floor = FindFloorBeside(chest, {}, ground);
    triedFor = 0;
    if (!floor) return;                                                 // the owner is flying or diving
    if (!petController->isDoingAction) petController->CancelCommand();  // the pet may be eating
    petController->FollowOwner(1);
    locomotion().StopMovement(false);
    object().SetPosition(floor.point + Vector3::UP * 0.05f);
    lastPlace = object().position();
    petController->ShowArrival();
}

bool PetAIBehaviour::WaitBeside(const Vector3& p_way) {
    const Ref<SceneObject> owner = petController->ownerTransform;
    if (!owner || petController->isDoingAction || (target && target != owner)) return false;
    if (!HasRoomBeside(p_way, KNEE, locomotion().groundLayer)) return false;
    ChangeAIState(PetAIState::following);
    petController->SetDestination(owner->position() + p_way, ABOUT);
    return true;
}

void PetAIBehaviour::ReturnToOwner() {
    if (destination && !petController->isDoingAction) petController->FollowOwner(2);
}

// Sends where the pet is going, so that others see it walk.
void PetAIBehaviour::SendGoal(const std::optional<Vector3>& p_goal) const {
    if (!petController->syncTransform) return;
    if (p_goal && locomotion().isMoving) petController->syncTransform->SetTarget(*p_goal);
    else petController->syncTransform->SetNoTarget();
}

}  // namespace game
