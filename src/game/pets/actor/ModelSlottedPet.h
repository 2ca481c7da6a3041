#pragma once

#include <vector>

#include "game/pets/actor/ModelPetController.h"

namespace game {

// A pet's model with slots for worn items. A new item replaces whatever is in its way.
class ModelSlottedPet : public ModelPetController {
    EXPOSE(ModelSlottedPet, ModelPetController)
public:
    using ModelPetController::RemovePart;
    bool IsAlreadySelected(const AccessoriesVO& p_item) const override;
    bool AddPart(const Shared<AccessoriesVO>& p_item, bool p_overwrite = true, bool p_addToRender = true) override;
    void RemovePart(const Shared<AccessoriesVO>& p_item, bool p_removeInRender = true) override;
    void ClearModel() override;

    Shared<AccessoriesVO> GetWorn(ModelPartType p_type) const;  // the item in the slot for that type

protected:
    struct Slot {
        std::vector<ModelPartType> types;        // items whose first partType is one of these belong in the slot
        std::vector<ModelPartType> pushedOffBy;  // items whose first partType is one of these empty the slot
        Shared<AccessoriesVO> worn = nullptr;
    };
    explicit ModelSlottedPet(std::vector<Slot> p_slots = {}) : slots(std::move(p_slots)) {}

    virtual bool IsPushedOff(const Slot& p_slot, ModelPartType p_by) const;
    virtual bool IsEmptied(const Slot& /*p_slot*/, const AccessoriesVO& /*p_removed*/) const { return true; }
    virtual Ref<SceneObject> HolderOf(ModelPartType /*p_type*/) const { return nullptr; }  // null for the model itself
    virtual void OnPartsChanged() {}

private:
    Slot* SlotOf(ModelPartType p_type);
    void PushOff(const Shared<AccessoriesVO>& p_new);

    std::vector<Slot> slots;  // in the order in which they are emptied
};

// The model of an animal, which wears either an outfit or separate items on its body and its head.
class ModelDragonController : public ModelSlottedPet {
    EXPOSE(ModelDragonController, ModelSlottedPet)
public:
    ModelDragonController();

    Shared<AccessoriesVO> currentOutfit() const { return GetWorn(ModelPartType::PET_DRAGON_OUTFIT); }
    Shared<AccessoriesVO> currentBodyGear() const { return GetWorn(ModelPartType::PET_DRAGON_BODY); }
    Shared<AccessoriesVO> currentAccessory() const { return GetWorn(ModelPartType::PET_DRAGON_HEAD); }
};

// The model of a drone, which is built of parts. The motion part decides how the drone is animated.
class ModelDroneController : public ModelSlottedPet {
    EXPOSE(ModelDroneController, ModelSlottedPet)
public:
    ModelDroneController();

    Shared<AccessoriesVO> currentBody() const { return GetWorn(ModelPartType::DRONE_BODY); }
    Shared<AccessoriesVO> currentMotionPart() const { return GetWorn(ModelPartType::DRONE_MOTION_HOVER); }
    Shared<AccessoriesVO> currentVentPart() const { return GetWorn(ModelPartType::DRONE_VENTS); }
    Shared<AccessoriesVO> currentTopPart() const { return GetWorn(ModelPartType::DRONE_TOP_ACCESSORIES); }
    Shared<AccessoriesVO> currentFrontPart() const { return GetWorn(ModelPartType::DRONE_FRONT_ACCESSORIES); }
    Shared<AccessoriesVO> currentBumperPart() const { return GetWorn(ModelPartType::DRONE_BUMPER); }
    Shared<AccessoriesVO> currentSpoilerPart() const { return GetWorn(ModelPartType::DRONE_SPOILER); }
    Shared<AccessoriesVO> currentWeapon1Part() const { return GetWorn(ModelPartType::DRONE_WEAPON_SLOT1); }
    Shared<AccessoriesVO> currentWeapon2Part() const { return GetWorn(ModelPartType::DRONE_WEAPON_SLOT2); }
    bool isOnWheels() const;

protected:
    bool IsPushedOff(const Slot& p_slot, ModelPartType p_by) const override;
    bool IsEmptied(const Slot& p_slot, const AccessoriesVO& p_removed) const override;
    Ref<SceneObject> HolderOf(ModelPartType p_type) const override;
    void OnPartsChanged() override;
};

}  // namespace game
