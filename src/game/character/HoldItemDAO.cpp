/*
 * Fills, merges and serialises the record of a held item. A local pick-up enters through
 * SetCharacterHoldItem and leaves as a table, while received data enters through Load and can be
 * merged into an existing record by UpdateFrom. SetTimeOut sets the flag and the time together, so
 * that timeOut counts only where one was given.
 */
#include "game/character/HoldItemDAO.h"

#include "game/data/ItemManager.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/world/objects/WorldObject.h"

namespace game {

void HoldItemDAO::SetCharacterHoldItem(const Ref<SceneObject>& p_target, const Shared<ItemVO>& p_item) {
    itemVO = p_item;
    target = p_target;
    // A target without a WorldObject leaves uniqueId as it was.
    if (const Ref<WorldObject> placed = target ? target->Get<WorldObject>() : nullptr) uniqueId = placed->nId;
    characterHolder = HumanBone::RIGHT_HAND;
    // A null item falls back to the default pose and zero offsets.
    animHold = itemVO ? itemVO->animHold : AnimHoldId::DEFAULT;
    positionOffset = itemVO ? itemVO->holdTransform.positionOffset : Vector3();
    rotationOffset = itemVO ? itemVO->holdTransform.rotationOffset : Vector3();
}

void HoldItemDAO::SetTimeOut(double p_timeOut) {
    isHasTimeOut = true;
    timeOut = p_timeOut;
}

// Fields that are already filled win over the newer ones, and isDisabled can only be switched on
// here.
void HoldItemDAO::UpdateFrom(const HoldItemDAO& p_newer) {
    if (uniqueId.empty()) uniqueId = p_newer.uniqueId;
    if (!itemVO) itemVO = p_newer.itemVO;
    if (!target) target = p_newer.target;
    if (!isHasTimeOut && p_newer.isHasTimeOut) SetTimeOut(p_newer.timeOut);
    isDisabled |= p_newer.isDisabled;
}

void HoldItemDAO::DestroyTarget() {
    if (target) target->Destroy();
}

void HoldItemDAO::Load(const Table& p_data) {
    uniqueId = p_data.Get<std::string>(Key::UNIQUE_ID, "");
    itemVO = ItemManager::GetItem(p_data.Get<std::string>(Key::ITEM_ID, ""));
    action = p_data.Get<std::string>(Key::ACTION, "");
    if (p_data.Has(Key::END_TIMER)) SetTimeOut(SFSManager::ToLocalTime(p_data.Get<std::int64_t>(Key::END_TIMER)));
}

Table HoldItemDAO::ToRemoteSFSObject() const {
    Table data;
    // Empty fields are left out; Load reads a missing id as an empty string.
    if (!uniqueId.empty()) data[Key::UNIQUE_ID] = uniqueId;
    if (itemVO) data[Key::ITEM_ID] = itemVO->id;
    if (!action.empty()) data[Key::ACTION] = action;
    if (isHasTimeOut) data[Key::TIME] = static_cast<float>(timeOut);
    return data;
}

std::string HoldItemDAO::ToString() { return Text(uniqueId, "|", itemVO ? itemVO->id : ""); }

}  // namespace game
