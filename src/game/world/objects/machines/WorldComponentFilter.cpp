/*
 * Sorts a machine's components into lists by kind, sums their power and directions while doing so,
 * and later switches, charges and pushes them through those lists. The control block has to be
 * known before the parts are added, because wheels, force parts and wings are judged against it at
 * that moment. Wing flags and power shares depend on the finished totals, so they are reloaded
 * after the last block. Demand is capped first by the engines and then by the sources, and what
 * remains reaches the consumers as powerRelease.
 */
#include "game/world/objects/machines/WorldComponentFilter.h"

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/world/objects/machines/MachinePowerParts.h"
#include "game/world/objects/machines/WorldComponentBooster.h"
#include "game/world/objects/machines/WorldComponentCockpit.h"
#include "game/world/objects/machines/WorldComponentPropeller.h"
#include "game/world/objects/machines/WorldComponentWheel.h"
#include "game/world/objects/machines/WorldComponentWing.h"

namespace game {

using enum WorldObjectForceDirection;

REGISTER(WorldComponentFilter)

void WorldComponentFilter::Filter(const Ref<WorldBlockGroup>& p_group, bool p_addMore) {
    if (p_group) Filter(p_group->objects, p_addMore);
}

// With p_addMore the old lists, totals and control block stay and the new parts are added on top.
// Nothing checks for duplicates, so a block passed twice counts twice.
void WorldComponentFilter::Filter(const Blocks& p_blocks, bool p_addMore) {
    if (!p_addMore) Clear();
    AddObjects(p_blocks);
}

// Unlike the overload for blocks, this neither picks a control block nor reloads wings and power
// shares. Directions are found only if a control block was set beforehand, and without p_addMore
// Clear() drops that one too.
void WorldComponentFilter::Filter(const Components& p_components, bool p_addMore) {
    if (!p_addMore) Clear();
    AddComponents(p_components);
}

// Lists and totals go together, since the totals are running sums over the lists. The parts
// themselves are not touched and keep their last powerRelease and forceMultiplier.
void WorldComponentFilter::Clear() {
    controlBlock = nullptr;
    listCockpits.clear();
    listCockpitGlass.clear();
    listControllers.clear();
    listEngines.clear();
    listMotorWheels.clear();
    listBoosters.clear();
    listPropellers.clear();
    listWings.clear();
    listConsumePowers.clear();
    listPowerSources.clear();
    listPowerCharges.clear();
    totals = {};
}

void WorldComponentFilter::CallDestroy() {
    Clear();
    WorldObjectMetaInfo::CallDestroy();
}

void WorldComponentFilter::AddObjects(const Blocks& p_blocks) {
    // A block chosen earlier, for example through SetControlBlock(), wins over the automatic
    // choice.
    if (!controlBlock) controlBlock = AutoFindControlBlock(p_blocks);
    for (const auto& block : p_blocks) AddObject(block);
    // Each wing needs the counts of both sides, which are complete only after the loop.
    ReloadWings();
    ReloadPowersApply();
}

void WorldComponentFilter::AddObject(const Ref<WorldBlockObject>& p_block) {
    if (p_block) AddComponents(p_block->components);
}

void WorldComponentFilter::AddComponents(const Components& p_components) {
    for (const auto& component : p_components) AddComponent(component);
}

// The first matching kind wins, so the order matters: wheels, boosters, propellers and wings are
// power consumers too and must be tested before the general consumer, or they would be counted for
// power and never driven.
void WorldComponentFilter::AddComponent(const Ref<WorldObjectComponent>& p_component) {
    if (!p_component) return;
    if (const auto cockpit = p_component.As<WorldComponentCockpit>()) {
        listCockpits.push_back(cockpit);
    } else if (const auto glass = p_component.As<WorldComponentCockpitGlass>()) {
        listCockpitGlass.push_back(glass);
    } else if (const auto controller = p_component.As<WorldComponentController>()) {
        listControllers.push_back(controller);
    } else if (const auto engine = p_component.As<WorldComponentEngine>()) {
        listEngines.push_back(engine);
        totals.totalEnginePowerInOut += engine->maxPowerInOut;
    } else if (const auto source = p_component.As<WorldComponentPowerSource>()) {
        totals.totalPowerNeedSupply += source->maxPowerInput;
        totals.totalSupplyPower += source->GetMaxPossibleOutput();
        // The source must be in its list before ReloadPowerCharge(), which gives 0 while either
        // sources or charges are absent.
        listPowerSources.push_back(source);
        ReloadPowerCharge();
    } else if (const auto charge = p_component.As<WorldComponentPowerCharge>()) {
        totals.totalPowerCharge += charge->maxPowerOutput;
        listPowerCharges.push_back(charge);
        ReloadPowerCharge();
    } else if (const auto wheel = p_component.As<WorldComponentWheel>()) {
        AddWheel(*wheel);
    } else if (const auto booster = p_component.As<WorldComponentBooster>()) {
        listBoosters.push_back(booster);
        AddForcePart(*booster);
    } else if (const auto propeller = p_component.As<WorldComponentPropeller>()) {
        listPropellers.push_back(propeller);
        AddForcePart(*propeller);
    } else if (const auto wing = p_component.As<WorldComponentWing>()) {
        AddWing(*wing);
    } else if (const auto consumer = p_component.As<WorldComponentPowerConsumer>()) {
        AddConsumer(*consumer);
    }
    // Either sum may have just grown, so the cap is taken again after each part. Consumers of 80
    // behind engines of 40 require 40.
    totals.totalRequirePower = std::min(totals.totalConsumePower, totals.totalEnginePowerInOut);
    // Comes last, so the part finds itself already listed and counted. Components of no known kind
    // get this call as well.
    p_component->AddedToFilter(*this);
}

void WorldComponentFilter::AddConsumer(WorldComponentPowerConsumer& p_consumer) {
    totals.totalConsumePower += p_consumer.maxPowerConsume;
    listConsumePowers.push_back(&p_consumer);
}

// Every wheel draws power, but only those with a motor enter the list that is later activated and
// driven. A motor turns both ways, so one such wheel provides forward and backward at once.
void WorldComponentFilter::AddWheel(WorldComponentWheel& p_wheel) {
    AddConsumer(p_wheel);
    if (controlBlock) p_wheel.SetRotationDirectionFromCenterObject(controlBlock->object());
    if (!p_wheel.isMotorWheel) return;
    listMotorWheels.push_back(&p_wheel);
    totals.isHasForwardForceComponent = totals.isHasBackwardForceComponent = true;
}

// The demand is counted even without a control block; only the direction needs its axes.
// UPWARD_FORWARD sets just the upward flag, and DOWNWARD and NONE set no flag.
void WorldComponentFilter::AddForcePart(WorldComponentPushForce& p_part) {
    AddConsumer(p_part);
    if (!controlBlock) return;
    switch (p_part.CalculateForceDirectionFromCenterObject(controlBlock->object())) {
        case FORWARD: totals.isHasForwardForceComponent = true; break;
        case BACKWARD: totals.isHasBackwardForceComponent = true; break;
        case UPWARD:
        case UPWARD_FORWARD: totals.isHasUpwardForceComponent = true; break;
        case LEFT: totals.isHasLeftForceComponent = true; break;
        case RIGHT: totals.isHasRightForceComponent = true; break;
        case DOWNWARD:
        case NONE: break;
    }
}

void WorldComponentFilter::AddWing(WorldComponentWing& p_wing) {
    AddForcePart(p_wing);
    listWings.push_back(&p_wing);
    if (!controlBlock) return;
    // The side has to be set before the two sums below read it.
    p_wing.SetWingSide(controlBlock->object());
    totals.leftWings += p_wing.isLeftWing;
    totals.rightWings += p_wing.isRightWing;
}

// Makes a full pass for each kind, so a cockpit in the last block still beats a controller in the
// first. With neither, the first block serves, and an empty list gives null.
Ref<WorldBlockObject> WorldComponentFilter::AutoFindControlBlock(const Blocks& p_blocks) {
    for (WorldBlockObject& block : LiveList(p_blocks))
        if (block.GetObjectComponent<WorldComponentCockpit>()) return &block;
    for (WorldBlockObject& block : LiveList(p_blocks))
        if (block.GetObjectComponent<WorldComponentController>()) return &block;
    return p_blocks.empty() ? nullptr : p_blocks[0];
}

Ref<WorldObjectComponent> WorldComponentFilter::GetBlockCockpitOrController() const {
    if (const auto cockpit = GetBlockCockpit()) return cockpit;
    return GetBlockController();
}

void WorldComponentFilter::ReloadWings() {
    for (WorldComponentWing& wing : LiveList(listWings)) {
        // Two left wings and one right are opposite but not equal; two on each side are both.
        wing.isHasOppositeWings = isHasOppositeWings();
        wing.isHasEqualOppositeWings = isHasEqualOppositeWings();
    }
}

void WorldComponentFilter::ReloadTotalPowerSupply() {
    // Starts from 0 because AddComponent() has already added these same sources.
    totals.totalSupplyPower = 0;
    for (const WorldComponentPowerSource& source : LiveList(listPowerSources)) totals.totalSupplyPower += source.GetMaxPossibleOutput();
}

// Shares the power evenly by ratio. With sources of 50, engines of 40 and consumers of 80, 40 is
// required and supplied, so each consumer gets a release of 0.5. It relies on totalRequirePower
// from AddComponent().
void WorldComponentFilter::ReloadPowersApply() {
    ReloadTotalPowerSupply();
    totals.realSupplyPower = std::min(totals.totalSupplyPower, totals.totalRequirePower);
    const float release = totals.totalConsumePower > 0 ? totals.realSupplyPower / totals.totalConsumePower : 1;  // 1 without any demand
    for (WorldComponentPowerConsumer& consumer : LiveList(listConsumePowers)) consumer.powerRelease = release;
}

// The share of the sources' input that the chargers can cover, at most 1: 30 of 40 gives 0.75, and
// 50 of 40 gives 1.
void WorldComponentFilter::ReloadPowerCharge() {
    if (!isHasPowerAndCharge()) totals.chargePowerPercent = 0;
    else if (totals.totalPowerCharge > totals.totalPowerNeedSupply) totals.chargePowerPercent = 1;
    else totals.chargePowerPercent = totals.totalPowerCharge / totals.totalPowerNeedSupply;
}

void WorldComponentFilter::ChargeBatteryByTime(float p_seconds) {
    // A weak charger shortens the time instead of the power: at 0.75, 2 seconds count as 1.5.
    for (WorldComponentPowerSource& source : LiveList(listPowerSources)) source.AddChargePowerByTime(totals.chargePowerPercent * p_seconds);
}

float WorldComponentFilter::GetRemainPower() const {
    // Needs a starting value, since the overload adds to it.
    float ignored = 0;
    return GetRemainPower(ignored);
}

float WorldComponentFilter::GetRemainPower(float& p_totalPower) const {
    float power = 0;
    for (const WorldComponentPowerSource& source : LiveList(listPowerSources)) {
        power += source.power;
        p_totalPower += source.maxPower;
    }
    return power;
}

// Reaches only the lists named below, so wheels without a motor, power sources and plain consumers
// get no call.
void WorldComponentFilter::ActivateVehicle(bool p_active) {
    const auto activate = [&](const auto& p_list) {
        for (auto& component : LiveList(p_list)) component.ActivateComponent(p_active);
    };
    activate(listCockpits);
    activate(listControllers);
    activate(listEngines);
    activate(listMotorWheels);
    activate(listBoosters);
    activate(listPropellers);
    activate(listWings);
}

// Wings facing UPWARD_FORWARD don't count here, although ActivateMovementComponents() does use
// them to go forward. The lists are walked directly, hence the null test for each part.
bool WorldComponentFilter::isPushedInAir() const {
    const auto isPushing = [](const auto& p_part) {
        return p_part && (p_part->forceDirectionFromCenter == FORWARD || p_part->forceDirectionFromCenter == BACKWARD);
    };
    return std::ranges::any_of(listBoosters, isPushing) || std::ranges::any_of(listPropellers, isPushing) ||
           std::ranges::any_of(listWings, isPushing);
}

bool WorldComponentFilter::isPushedBackInAir() const {  // propellers only push forward or upward
    return std::ranges::any_of(listBoosters, [](const auto& p_booster) { return p_booster && p_booster->forceDirectionFromCenter == BACKWARD; });
}

void WorldComponentFilter::ActivateMovementComponents(bool p_backward, bool p_isOnLand, float p_power, const Vector3& p_forcePosition,
                                                      bool p_playSound) {
    // Null without a control block, and the wheels are handed that null.
    const Ref<SceneObject> main = controlBlock ? &controlBlock->object() : nullptr;
    if (p_isOnLand)
        for (WorldComponentWheel& wheel : LiveList(listMotorWheels)) {
            wheel.forceMultiplier = p_power;
            if (p_backward) wheel.MotorBackward(main);
            else wheel.MotorForward(main);
        }

    const auto push = [&](const auto& p_list) {
        for (auto& part : LiveList(p_list)) {
            // Set before the direction test, so parts that face elsewhere take this power too. If
            // ActivateUpwardComponents() is used with another power in the same step, the later
            // call decides the multiplier of the lifting parts.
            part.forceMultiplier = p_power;
            if (part.forceDirectionFromCenter != (p_backward ? BACKWARD : FORWARD)) continue;
            part.isSoundActivated = p_playSound;
            part.SetForceActivated(true, true, p_forcePosition);
        }
    };
    push(listBoosters);
    push(listPropellers);

    // Wings help only forward; going backward is left to wheels, boosters and propellers.
    if (p_backward) return;
    for (WorldComponentWing& wing : LiveList(listWings)) {
        wing.forceMultiplier = p_power;
        if (wing.forceDirectionFromCenter == FORWARD || wing.forceDirectionFromCenter == UPWARD_FORWARD)
            wing.SetForceActivated(true, true, p_forcePosition);
    }
}

// A wing facing UPWARD_FORWARD serves both lift and forward movement, so both activations may
// reach it.
static bool IsLifting(const WorldComponentWing& p_wing) {
    return p_wing.forceDirectionFromCenter == UPWARD || p_wing.forceDirectionFromCenter == UPWARD_FORWARD;
}

// Picks the same parts as ActivateUpwardComponents(), so the sum fits what that call sets in
// motion. Keep the two choices alike.
float WorldComponentFilter::GetUpwardForce() const {
    float force = 0;
    for (const WorldComponentBooster& booster : LiveList(listBoosters))
        if (booster.forceDirectionFromCenter == UPWARD) force += booster.GetMaxForce();
    for (const WorldComponentPropeller& propeller : LiveList(listPropellers))
        if (propeller.forceDirectionFromCenter == UPWARD) force += propeller.GetMaxForce();
    for (const WorldComponentWing& wing : LiveList(listWings))
        if (IsLifting(wing)) force += wing.GetMaxForce();
    return force;
}

void WorldComponentFilter::ActivateUpwardComponents(float p_power, const Vector3& p_forcePosition, bool p_playSound) {
    const auto lift = [&](WorldComponentPushForce& p_part) {
        p_part.forceMultiplier = p_power;  // at 0, rotors turn without lifting
        p_part.SetForceActivated(true, true, p_forcePosition);
    };
    const auto liftAll = [&](const auto& p_list) {
        for (auto& part : LiveList(p_list)) {
            // Parts that don't face up are skipped before anything is written, so their multiplier
            // and sound flag stay as they were.
            if (part.forceDirectionFromCenter != UPWARD) continue;
            part.isSoundActivated = p_playSound;
            lift(part);
        }
    };
    liftAll(listBoosters);
    liftAll(listPropellers);
    for (WorldComponentWing& wing : LiveList(listWings))
        if (IsLifting(wing)) lift(wing);
}

}  // namespace game
