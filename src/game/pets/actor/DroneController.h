#pragma once

#include <optional>

#include "game/pets/actor/TrainedPetController.h"

namespace game {

// The locomotion of a drone, which flies above the ground or drives, depending on its motion part.
class DroneLocomotion : public KindLocomotion {
    EXPOSE(DroneLocomotion, KindLocomotion)
public:
    void SetLocomotionType(LocomotionType p_type) override;

protected:
    void CheckGround() override;
    void UpdateAnimatorParameters() override;
};

// A drone. It lands to pick up a toy and to sleep, and needs neither food nor furniture.
class DroneController : public TrainedPetController {
    EXPOSE(DroneController, TrainedPetController)
public:
    void EquipItems() override;
    bool AddPart(const Shared<AccessoriesVO>& p_item, bool p_overwrite = true, bool p_addToRender = true) override;
    void RemovePart(const Shared<AccessoriesVO>& p_item, bool p_removeInRender = true) override;
    void EnableleMovements() override;
    using PetController::OnCommand;
    void OnCommand(const Shared<PetActionData>& p_action, const Callback<void()>& p_onDone) override;
    void EndAction() override;
    using PetController::OnEat;
    void OnEat(const Shared<PetFoodData>& p_food, const Callback<void()>& p_onDone) override;

protected:
    void OnToyPickedUp() override;
    void OnToyReached() override { GoDown(); }

private:
    void GoDown();
    void GoUp();
    void SettleLocomotion();

    std::optional<float> extraGravity;  // that of the locomotion, which has none while the drone sinks onto a toy
};

}  // namespace game
