#pragma once

#include <string>
#include <vector>

#include "engine/data/Table.h"
#include "engine/object/Shared.h"
#include "game/Engine.h"

namespace engine {
class Texture;
}

namespace game {

enum class MachineInventoryStatus { NONE, WAITING, USED };

// A machine that the player has built and saved.
class MachineInventoryItem : public Record {
public:
    std::string id;
    std::string data;  // its blocks, in the format of the machine builder
    MachineInventoryStatus status = MachineInventoryStatus::NONE;

    void Load(const Table& p_table);
    Shared<Texture> texture();  // the icon, or null
    void SetTexture(const Shared<Texture>& p_texture) { picture = p_texture; }

private:
    Value::Bytes icon;  // the encoded icon, until the texture is requested
    Shared<Texture> picture;
};

// The local player's saved machines, in the order in which they were built.
class MachineInventory {
public:
    using Machines = std::vector<Shared<MachineInventoryItem>>;
    static MachineInventory& instance();

    Machines items;

    void Reset() { items.clear(); }
    void Load(const Value::List& p_machines);  // replaces all machines

    void AddMachine(const Shared<MachineInventoryItem>& p_item);  // replaces a machine with the same id
    void UpdateMachine(const Shared<MachineInventoryItem>& p_item) { AddMachine(p_item); }
    void RemoveMachine(const Shared<MachineInventoryItem>& p_item);

    const Machines& GetAllMachines() const { return items; }
    Shared<MachineInventoryItem> GetMachine(const std::string& p_id) const;
    bool HasMachine(const std::string& p_id) const { return GetMachine(p_id) != nullptr; }
};

}  // namespace game
