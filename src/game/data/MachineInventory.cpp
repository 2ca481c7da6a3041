/*
 * Keeps the saved machines in a list with one entry per id, and decodes their icons on demand.
 * Load empties the list and passes each record through AddMachine, which later updates use as
 * well.
 */
#include "game/data/MachineInventory.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "engine/data/Find.h"
#include "engine/object/Guard.h"
#include "engine/render/Texture.h"
#include "game/core/DbLog.h"
#include "game/net/SFSVariable.h"

namespace game {

void MachineInventoryItem::Load(const Table& p_table) {
    id = p_table.Get<std::string>(Key::MACHINE_ID);
    data = p_table.Get<std::string>(Key::MACHINE_DATA);
    status = MachineInventoryStatus::NONE;
    if (p_table.Has(Key::ICON)) icon = p_table.Get<Value::Bytes>(Key::ICON);
}

Shared<Texture> MachineInventoryItem::texture() {
    if (picture || icon.empty()) return picture;
    // Taking the bytes out first means that a failed decode is not repeated: later calls return
    // null.
    const Value::Bytes bytes = std::exchange(icon, {});
    Guard("MachineInventory", [&] {
        picture = std::make_shared<Texture>(Image::Decode({reinterpret_cast<const char*>(bytes.data()), bytes.size()}));
    });
    return picture;
}

MachineInventory& MachineInventory::instance() {
    static MachineInventory& inventory = *[] {
        DbLog::Log("===== INITIALISE MachineInventory =====");
        // Never deleted, so it stays valid while other static objects are destroyed at exit.
        return new MachineInventory;
    }();
    return inventory;
}

void MachineInventory::Load(const Value::List& p_machines) {
    Reset();
    for (const Value& loaded : p_machines) {
        const auto machine = std::make_shared<MachineInventoryItem>();
        machine->Load(loaded.As<Table>());
        AddMachine(machine);
    }
}

void MachineInventory::AddMachine(const Shared<MachineInventoryItem>& p_item) {
    if (!p_item) return;
    // A replacement keeps the position of the old machine.
    const auto held = std::ranges::find_if(items, [&](const auto& p_held) { return p_held->id == p_item->id; });
    if (held == items.end()) items.push_back(p_item);
    else *held = p_item;
}

void MachineInventory::RemoveMachine(const Shared<MachineInventoryItem>& p_item) {
    // Goes by id, so another object with the same id removes the held one. An unknown id removes
    // nothing.
    if (p_item) std::erase(items, GetMachine(p_item->id));
}

Shared<MachineInventoryItem> MachineInventory::GetMachine(const std::string& p_id) const {
    return FindWhere(items, [&](const auto& p_held) { return p_held->id == p_id; });
}

}  // namespace game
