#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/data/Table.h"

namespace engine {
class Loop;
}

namespace server {

using namespace engine;

class Database;

// Read access to the database. Each thread needs a reader of its own.
class StorageReader {
public:
    using Record = std::pair<std::string, Table>;
    struct Usage {
        std::size_t count = 0, bytes = 0;
    };

    explicit StorageReader(const std::string& p_file);
    ~StorageReader();

    bool Has(std::string_view p_kind, std::string_view p_name) const;
    Table Read(std::string_view p_kind, std::string_view p_name) const;                       // an empty table if there is no such record
    std::vector<Record> List(std::string_view p_kind, std::string_view p_prefix = "") const;  // sorted by name
    Usage Measure(std::string_view p_kind, std::string_view p_prefix) const;                  // does not read the records
    std::vector<std::string> ListKinds() const;

protected:
    const std::unique_ptr<Database> database;
};

// The server's database, a key-value store on SQLite. Each record is a table that is identified by a kind and a name.
//     Table player = storage.Read("player", name);
//     player["cn"] = player.Get<int>("cn") + 10;
//     storage.Write("player", name, player);
// Each command is one transaction. A background thread syncs it to the disk; only the command's own response waits for that.
class Storage : public StorageReader {
public:
    // The callback runs on the loop after each sync, including failed ones.
    Storage(const std::string& p_file, Loop& p_loop, std::function<void()> p_onSynced);
    ~Storage();

    void Write(std::string_view p_kind, std::string_view p_name, const Table& p_record);
    void Remove(std::string_view p_kind, std::string_view p_name);
    void RemoveAll(std::string_view p_kind, std::string_view p_prefix);

    // Removes records in small steps, since there may be too many to remove at once. This continues after a restart. The prefix must never be used
    // again.
    void Discard(std::string_view p_kind, std::string_view p_prefix);
    bool CollectGarbage();  // runs one such step; returns false if nothing is left to remove

    // ---- Transactions, which the server ends after each command
    void Commit();                   // throws an error if the disk is full; then call Rollback
    bool Rollback();                 // returns false if nothing had been written
    std::int64_t committed() const;  // the number of commits so far
    std::int64_t durable() const;    // how many of them have been synced
    bool hasFailed() const;          // a sync has failed; nothing is stored until Reopen

    // Continues with the data that have reached the disk, once the disk works again. No other reader may be open.
    void Reopen();

private:
    struct State;
    std::unique_ptr<State> state;
};

}  // namespace server
