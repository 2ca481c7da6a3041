/*
 * Keeps track of what a pet wears, with one item in each slot, and takes off whatever conflicts
 * with a new item. A slot lists the part types it holds, followed by the types that push its item
 * off. AddPart clears the conflicting slots through PushOff, adds the model and then fills the
 * slot; RemovePart empties it again. Items pushed off by a different item are collected in
 * toBeRemovedParts for the caller. The drone adds its own rules for motion parts and tells its
 * animator about wheels after each change.
 */
#include "game/pets/actor/ModelSlottedPet.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/pets/PetItems.h"
#include "game/pets/actor/PetAnimatorController.h"

namespace game {

REGISTER(ModelSlottedPet)
REGISTER(ModelDragonController)
REGISTER(ModelDroneController)

using enum ModelPartType;

namespace {

// The first part type alone decides the slot; further types of the item are not looked at here.
ModelPartType SlotTypeOf(const AccessoriesVO& p_item) { return p_item.partTypes.empty() ? NONE : p_item.partTypes[0]; }
// Relies on the motion types standing next to each other in the enum, from hover to wheels.
bool IsMotion(ModelPartType p_type) { return p_type >= DRONE_MOTION_HOVER && p_type <= DRONE_MOTION_WHEELS; }

}  // namespace

// ---- Slots

ModelSlottedPet::Slot* ModelSlottedPet::SlotOf(ModelPartType p_type) {
    const auto found = std::ranges::find_if(slots, [&](const Slot& p_slot) { return Contains(p_slot.types, p_type); });
    return found == slots.end() ? nullptr : &*found;
}

Shared<AccessoriesVO> ModelSlottedPet::GetWorn(ModelPartType p_type) const {
    const auto found = std::ranges::find_if(slots, [&](const Slot& p_slot) { return Contains(p_slot.types, p_type); });
    return found == slots.end() ? nullptr : found->worn;
}

void ModelSlottedPet::ClearModel() {
    ModelPetController::ClearModel();
    for (Slot& slot : slots) slot.worn = nullptr;
}

bool ModelSlottedPet::IsAlreadySelected(const AccessoriesVO& p_item) const {
    const Shared<AccessoriesVO> worn = GetWorn(SlotTypeOf(p_item));
    return worn && worn->id == p_item.id;
}

bool ModelSlottedPet::AddPart(const Shared<AccessoriesVO>& p_item, bool p_overwrite, bool p_addToRender) {
    const Ref<SceneObject> model = p_item ? p_item->modelTemplate() : nullptr;
    // Checked before PushOff, so an item that cannot be shown does not cost the pet anything it
    // wears.
    if (!model || !model->Get<ModelPartInfo>()) return false;
    // Has to run before the slot is filled. Most slots are pushed off by their own type, so the
    // new item would otherwise take itself off.
    PushOff(p_item);
    const ModelPartType type = SlotTypeOf(*p_item);
    const bool isAdded = ModelPetController::AddPart(model, HolderOf(type), p_overwrite, p_addToRender);
    if (isAdded) {
        if (Slot* slot = SlotOf(type)) slot->worn = p_item;
        for (const auto& component : p_item->componentParts)
            if (component) ModelPetController::AddPart(component->modelTemplate(), nullptr, p_overwrite, p_addToRender);
    }
    OnPartsChanged();
    return isAdded;
}

// Takes off the items that are in the way of the new one. An item that is put on once more replaces itself, and stays on the pet's record.
void ModelSlottedPet::PushOff(const Shared<AccessoriesVO>& p_new) {
    for (Slot& slot : slots) {
        if (slot.worn && Contains(slot.types, PET_DRAGON_BODY)) DbLog::Log("has bodyGear:" + slot.worn->id);
        if (!slot.worn || !IsPushedOff(slot, SlotTypeOf(*p_new))) continue;
        // Holds on to the item, because RemovePart may empty the slot while the item is still in
        // use. When a dragon with a body and a head item puts on an outfit, both pass through here
        // and both end up in toBeRemovedParts.
        const Shared<AccessoriesVO> old = slot.worn;
        if (old->id != p_new->id) toBeRemovedParts.push_back(old);
        RemovePart(old, true);
        slot.worn = nullptr;
    }
}

bool ModelSlottedPet::IsPushedOff(const Slot& p_slot, ModelPartType p_by) const { return Contains(p_slot.pushedOffBy, p_by); }

void ModelSlottedPet::RemovePart(const Shared<AccessoriesVO>& p_item, bool p_removeInRender) {
    if (!p_item || p_item->partTypes.empty()) return;
    // IsEmptied is asked only about a filled slot, and the drone's version relies on that.
    if (Slot* slot = SlotOf(SlotTypeOf(*p_item)); slot && slot->worn && IsEmptied(*slot, *p_item)) slot->worn = nullptr;
    ModelPetController::RemovePart(p_item, p_removeInRender);
    OnPartsChanged();
}

// ---- Animals

ModelDragonController::ModelDragonController()
    : ModelSlottedPet({
          {{PET_DRAGON_BODY}, {PET_DRAGON_BODY, PET_DRAGON_OUTFIT}},
          {{PET_DRAGON_HEAD}, {PET_DRAGON_HEAD, PET_DRAGON_OUTFIT}},
          {{PET_DRAGON_OUTFIT}, {PET_DRAGON_OUTFIT, PET_DRAGON_HEAD, PET_DRAGON_BODY}},
      }) {}

// ---- Drones

ModelDroneController::ModelDroneController()
    : ModelSlottedPet({
          {{DRONE_MOTION_HOVER, DRONE_MOTION_BOOSTER, DRONE_MOTION_WHEELS}, {DRONE_MOTION_HOVER, DRONE_MOTION_BOOSTER, DRONE_MOTION_WHEELS}},
          {{DRONE_TOP_ACCESSORIES}, {DRONE_TOP_ACCESSORIES, DRONE_WEAPON_SLOT1, DRONE_WEAPON_SLOT2}},
          {{DRONE_WEAPON_SLOT1}, {DRONE_VENTS, DRONE_MOTION_BOOSTER, DRONE_SPOILER, DRONE_TOP_ACCESSORIES}},
          {{DRONE_WEAPON_SLOT2}, {DRONE_SPOILER, DRONE_TOP_ACCESSORIES}},
          {{DRONE_VENTS}, {DRONE_MOTION_BOOSTER, DRONE_VENTS}},
          {{DRONE_BUMPER}, {DRONE_BUMPER}},
          {{DRONE_FRONT_ACCESSORIES}, {DRONE_FRONT_ACCESSORIES}},
          {{DRONE_SPOILER}, {DRONE_SPOILER}},
          {{DRONE_BODY}, {}},
      }) {}

bool ModelDroneController::IsPushedOff(const Slot& p_slot, ModelPartType p_by) const {
    // The three motion types share a slot, so its list cannot single out the booster. A weapon in
    // slot 1 therefore takes off a booster here, but leaves hover parts and wheels on.
    const bool isBoosterUnderWeapon = p_by == DRONE_WEAPON_SLOT1 && SlotTypeOf(*p_slot.worn) == DRONE_MOTION_BOOSTER;
    return isBoosterUnderWeapon || ModelSlottedPet::IsPushedOff(p_slot, p_by);
}

bool ModelDroneController::IsEmptied(const Slot& p_slot, const AccessoriesVO& p_removed) const {
    // Removing a motion part empties the slot only if that very item is worn, so taking off a
    // hover part while wheels are on keeps the wheels. For other types, any removal empties the
    // slot.
    return !IsMotion(SlotTypeOf(p_removed)) || p_slot.worn->id == p_removed.id;
}

Ref<SceneObject> ModelDroneController::HolderOf(ModelPartType p_type) const {
    // Motion parts hang below the root of the animator and all others below its body.
    return !animator ? nullptr : IsMotion(p_type) ? animator->root : animator->body;
}

bool ModelDroneController::isOnWheels() const {
    const Shared<AccessoriesVO> motion = currentMotionPart();
    return motion && SlotTypeOf(*motion) == DRONE_MOTION_WHEELS;
}

void ModelDroneController::OnPartsChanged() {
    if (!animator) return;
    // Layer 0 is used without wheels, and also when the worn wheels are not a PetItemVO. The slots
    // must be up to date by now, since the worn motion part is read from them.
    const Shared<PetItemVO> wheels = isOnWheels() ? currentMotionPart().As<PetItemVO>() : nullptr;
    animator->ChangeAnimator(wheels ? wheels->layer : 0);
}

}  // namespace game
