/*
 * Stores each player's machines as records named by owner and id, and books their blocks in and
 * out of the player's items. Beside the client's data, a record carries two fields of the server:
 * the creation order, by which the list is sorted, and the parts that were taken, which later tell
 * what to give back. SpawnedMachines touches no storage: it only sorts a player's room variables
 * by the machine to which they belong.
 */
#include "server/Machines.h"

#include <algorithm>

#include "engine/data/Json.h"
#include "server/Command.h"
#include "server/Keys.h"

namespace server {

static constexpr const char* MACHINE_KIND = "machine";

Value::List Machines::List(const StorageReader& p_storage, const std::string& p_owner) {
    std::vector<Storage::Record> records = p_storage.List(MACHINE_KIND, p_owner + "/");
    std::ranges::stable_sort(records, {}, [](const Storage::Record& p_record) { return p_record.second.Get<std::int64_t>("created"); });
    Value::List machines;
    for (auto& [name, machine] : records) {
        for (const char* ours : {"created", "parts"}) machine.Remove(ours);
        machines.push_back(std::move(machine));
    }
    return machines;
}

Table Machines::Get(const std::string& p_id) const {
    Table machine = storage.Read(MACHINE_KIND, prefix + p_id);
    // A missing record reads as an empty table, which Save and Remove treat as a machine without
    // parts.
    if (machine.size() == 0) throw Refusal(SFSErrorCode::MACHINE_INVALID);
    return machine;
}

// Returns the blocks of a machine, as amounts by item.
static Table CountParts(const std::string& p_blueprint) {
    constexpr std::size_t MAX_BLOCKS = 500;  // the limit of the game
    if (p_blueprint.size() > SpawnedMachines::MAX_BYTES) throw Refusal(SFSErrorCode::INVALID_DATA);
    const Value blueprint = ParseJson(p_blueprint);
    const Value& blocks = blueprint.As<Table>().Find(Key::OBJECTS);
    Table parts;
    if (blocks.isAbsent()) return parts;
    if (blocks.As<Value::List>().size() > MAX_BLOCKS) throw Refusal(SFSErrorCode::ITEM_LIMIT_REACHED);
    for (const Value& block : blocks.As<Value::List>()) {
        const std::string item = block.As<Table>().Get(Key::ITEM_ID, std::string());
        // Blocks of items a, a and b give 2 of a and 1 of b. A block without an item id costs
        // nothing, but counts towards MAX_BLOCKS.
        if (!item.empty()) parts[item] = parts.Get(item, 0) + 1;
    }
    return parts;
}

static void GiveBackParts(const Table& p_machine, Profile& p_owner) {
    for (const auto& [item, amount] : p_machine.Get("parts", Table())) p_owner.AddItem(item, amount.As<int>());
}

void Machines::Save(Table p_machine, Profile& p_owner) {
    constexpr std::size_t MAX_COUNT = 100, MAX_BYTES = 2 << 20;  // all machines are sent in one response
    const std::string name = prefix + p_machine.Get<std::string>(Key::MACHINE_ID);
    const Table before = storage.Read(MACHINE_KIND, name);
    const Table parts = CountParts(p_machine.Get<std::string>(Key::MACHINE_DATA));
    // The old parts return first, so that a changed machine can reuse them: going from 5 to 7
    // blocks of an item needs only 2 more.
    GiveBackParts(before, p_owner);
    for (const auto& [item, amount] : parts) p_owner.TakeItem(item, amount.As<int>());
    p_owner.Write();
    p_machine["created"] = before.Get("created", Now());
    p_machine["parts"] = parts;
    storage.Write(MACHINE_KIND, name, p_machine);
    // Measured after the write, so that the sum includes this machine. Without icons, 20
    // blueprints of 102,400 bytes stay below the 2,097,152 allowed, and 21 do not.
    const Storage::Usage usage = storage.Measure(MACHINE_KIND, prefix);
    if (usage.count > MAX_COUNT || usage.bytes > MAX_BYTES) throw Refusal(SFSErrorCode::ITEM_LIMIT_REACHED);
}

void Machines::Remove(const std::string& p_id, Profile& p_owner) {
    GiveBackParts(storage.Read(MACHINE_KIND, prefix + p_id), p_owner);
    p_owner.Write();
    storage.Remove(MACHINE_KIND, prefix + p_id);
}

Table SpawnedMachines::Blueprints(const Table& p_variables, bool p_isOthers) const {
    std::vector<Table::Entry> found;
    for (const auto& entry : p_variables)
        if (IsBlueprint(entry.first) != p_isOthers) found.push_back(entry);
    return Table(std::move(found));
}

Table SpawnedMachines::FindLeftovers(const Table& p_variables, const Table& p_changes) const {
    if (!p_changes.Has(Key::USER_MACHINES)) return {};
    const Value& list = p_changes.Find(Key::USER_MACHINES);
    // Anything but a list, such as null, counts as an empty one.
    const Value::List spawned = list.Is<Value::List>() ? list.As<Value::List>() : Value::List();
    const auto belongsTo = [&](const std::string& p_variable) {  // returns the id of a machine, or an empty text
        if (IsBlueprint(p_variable)) return p_variable;
        // For the owner ann, "mc_1_p" becomes "ann_mc_1".
        return p_variable.starts_with("mc_") ? owner + "_" + p_variable.substr(0, p_variable.rfind('_')) : "";
    };
    std::vector<Table::Entry> leftovers;
    for (const auto& [name, value] : p_variables) {
        const std::string machine = belongsTo(name);
        const bool isSpawned = std::ranges::any_of(spawned, [&](const Value& p_id) { return p_id.As<std::string>() == machine; });
        // A variable that the same changes set is no leftover, or its new value would be lost.
        if (!machine.empty() && !isSpawned && !p_changes.Has(name)) leftovers.emplace_back(name, nullptr);
    }
    return Table(std::move(leftovers));
}

void Machines::MigrateFrom(Profile& p_profile) {
    if (!p_profile.gameData.Has(Key::MACHINE_INVENTORY)) return;
    std::int64_t order = 0;
    for (Table& machine : p_profile.gameData.Get<std::vector<Table>>(Key::MACHINE_INVENTORY)) {
        // Counting from 1 keeps the order of the old inventory in List. No parts are recorded
        // here, so the first Save takes the full price.
        machine["created"] = ++order;
        storage.Write(MACHINE_KIND, prefix + machine.Get<std::string>(Key::MACHINE_ID), machine);
    }
    p_profile.gameData.Remove(Key::MACHINE_INVENTORY);
    p_profile.Write();
}

}  // namespace server
