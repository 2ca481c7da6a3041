#pragma once

#include "game/world/objects/blocks/WorldBlockGroup.h"

namespace game {

class WorldComponentBooster;
class WorldComponentCockpit;
class WorldComponentCockpitGlass;
class WorldComponentController;
class WorldComponentEngine;
class WorldComponentPowerCharge;
class WorldComponentPowerConsumer;
class WorldComponentPowerSource;
class WorldComponentPropeller;
class WorldComponentPushForce;
class WorldComponentWheel;
class WorldComponentWing;

// Knows a machine's parts by kind, which way each pushes, and how much power there is for them; and drives them when the
// pilot asks for movement. Parts never look at each other, and a pilot never looks at single parts.
class WorldComponentFilter : public WorldObjectMetaInfo {
    EXPOSE(WorldComponentFilter, WorldObjectMetaInfo)
public:
    Ref<WorldBlockObject> controlBlock;  // the machine uses the axes of this block
    std::vector<Ref<WorldComponentCockpit>> listCockpits;
    std::vector<Ref<WorldComponentCockpitGlass>> listCockpitGlass;
    std::vector<Ref<WorldComponentController>> listControllers;
    std::vector<Ref<WorldComponentEngine>> listEngines;
    std::vector<Ref<WorldComponentWheel>> listMotorWheels;
    std::vector<Ref<WorldComponentBooster>> listBoosters;
    std::vector<Ref<WorldComponentPropeller>> listPropellers;
    std::vector<Ref<WorldComponentWing>> listWings;
    std::vector<Ref<WorldComponentPowerConsumer>> listConsumePowers;  // the parts above that use power, and other consumers
    std::vector<Ref<WorldComponentPowerSource>> listPowerSources;
    std::vector<Ref<WorldComponentPowerCharge>> listPowerCharges;

    // The totals of all parts.
    struct Totals {
        int leftWings = 0, rightWings = 0;
        bool isHasUpwardForceComponent = false, isHasForwardForceComponent = false, isHasBackwardForceComponent = false;
        bool isHasLeftForceComponent = false, isHasRightForceComponent = false;
        float totalPowerCharge = 0, totalPowerNeedSupply = 0, chargePowerPercent = 0;
        float totalSupplyPower = 0, totalConsumePower = 0, totalEnginePowerInOut = 0;
        float totalRequirePower = 0;  // limited by what the engines can pass on
        float realSupplyPower = 0;
    };
    Totals totals;

    bool isHasEngine() const { return !listEngines.empty(); }
    bool isHasCockpit() const { return !listCockpits.empty(); }
    bool isHasControllerBlock() const { return !listControllers.empty(); }
    bool isHasCockpitOrController() const { return isHasCockpit() || isHasControllerBlock(); }
    bool isHasPowerSource() const { return !listPowerSources.empty(); }
    bool isHasPowerCharge() const { return !listPowerCharges.empty(); }
    bool isHasPowerAndCharge() const { return isHasPowerSource() && isHasPowerCharge(); }
    bool isHasSupplyPower() const { return totals.totalSupplyPower > 0; }
    bool isHasMotorWheel() const { return !listMotorWheels.empty(); }
    bool isHasBooster() const { return !listBoosters.empty(); }
    bool isHasPropeller() const { return !listPropellers.empty(); }
    bool isHasOppositeWings() const { return totals.leftWings > 0 && totals.rightWings > 0; }
    bool isHasEqualOppositeWings() const { return totals.leftWings > 0 && totals.leftWings == totals.rightWings; }
    bool isHasMovementComponent() const { return isHasMotorWheel() || isHasBooster() || isHasPropeller() || isHasOppositeWings(); }
    bool isPushedInAir() const;  // whether anything but wheels pushes it forward or backward
    bool isPushedBackInAir() const;
    bool isHasEnoughComponentToMove() const { return isHasControllerBlock() && isHasEngine() && isHasPowerSource() && isHasMovementComponent(); }

    using Blocks = std::vector<Ref<WorldBlockObject>>;
    using Components = std::vector<Ref<WorldObjectComponent>>;

    // These add the parts of a machine. Without p_addMore, they replace the parts known so far.
    void Filter(const Ref<WorldBlockGroup>& p_group, bool p_addMore);
    void Filter(const Blocks& p_blocks, bool p_addMore);
    void Filter(const Components& p_components, bool p_addMore);
    void AddObjects(const Blocks& p_blocks);
    void AddObject(const Ref<WorldBlockObject>& p_block);
    void AddComponents(const Components& p_components);
    void AddComponent(const Ref<WorldObjectComponent>& p_component);
    void Clear();
    void RemoveAllComponents() { Clear(); }
    void CallDestroy() override;

    static Ref<WorldBlockObject> AutoFindControlBlock(const Blocks& p_blocks);
    void SetControlBlock(const Ref<WorldBlockObject>& p_block) { controlBlock = p_block; }
    Ref<WorldComponentCockpit> GetBlockCockpit() const { return isHasCockpit() ? listCockpits[0] : nullptr; }
    Ref<WorldComponentController> GetBlockController() const { return isHasControllerBlock() ? listControllers[0] : nullptr; }
    Ref<WorldComponentCockpitGlass> GetBlockCockpitGlass() const { return listCockpitGlass.empty() ? nullptr : listCockpitGlass[0]; }
    Ref<WorldObjectComponent> GetBlockCockpitOrController() const;

    void ReloadWings();
    void ReloadTotalPowerSupply();
    void ReloadPowersApply();
    void ReloadPowerCharge();
    void ChargeBatteryByTime(float p_seconds);
    float GetRemainPower() const;
    float GetRemainPower(float& p_totalPower) const;  // adds the capacity of the sources to p_totalPower

    void ActivateVehicle(bool p_active);
    float GetUpwardForce() const;  // the total of all lifting parts, in newtons
    // An activation lasts for one physics step, so a pilot calls these in every step in which it wants force.
    void ActivateMovementComponents(bool p_backward, bool p_isOnLand, float p_power, const Vector3& p_forcePosition, bool p_playSound);
    void ActivateUpwardComponents(float p_power, const Vector3& p_forcePosition, bool p_playSound);

private:
    void AddForcePart(WorldComponentPushForce& p_part);
    void AddWing(WorldComponentWing& p_wing);
    void AddWheel(WorldComponentWheel& p_wheel);
    void AddConsumer(WorldComponentPowerConsumer& p_consumer);
};

}  // namespace game
