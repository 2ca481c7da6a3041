/*
 * Adds the catalogue item to the saved state of a terrain object, as an id that is looked up again
 * on loading, next to the state that derived classes keep for inventories.
 */
#include "game/terrain/WorldObjectBase.h"

#include "engine/object/Register.h"
#include "game/data/ItemManager.h"
#include "game/net/SFSVariable.h"

namespace game {

REGISTER(WorldObjectBase)

void WorldObjectBase::CallDestroy() {
    itemVO = nullptr;
    WorldCoreObjectBase::CallDestroy();
}

Table WorldObjectBase::SaveHashtable() {
    Table state = SaveToInventory();
    if (itemVO) state[Key::ITEM_VO] = itemVO->id;
    return state;
}

void WorldObjectBase::Load(const Table& p_data) {
    // Without an id in the data, the present item stays.
    if (p_data.Has(Key::ITEM_VO)) itemVO = ItemManager::GetItem(p_data.Get<std::string>(Key::ITEM_VO));
    LoadFromInventory(p_data);
}

Table WorldObjectBase::SaveToInventory() { return {{"code", Table()}}; }

}  // namespace game
