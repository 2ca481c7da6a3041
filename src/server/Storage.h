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

// What outlasts the server: records of many kinds, each a table under a name of its own.
//     Table player = storage.Read("player", name);
//     player["cn"] = player.Get<int>("cn") + 10;
//     storage.Write("player", name, player);
// What a command writes is kept as a whole, or not at all when the command fails. It is on the disk a moment later, without anybody
// having waited for it; the answer to the command is held back until then.
class Storage {
public:
    using Record = std::pair<std::string, Table>;

    // Lies in one file. The callback comes on the loop, each time that more has reached the disk.
    Storage(const std::string& p_file, Loop& p_loop, std::function<void()> p_onSafe);
    ~Storage();

    bool Has(std::string_view p_kind, std::string_view p_name) const;
    Table Read(std::string_view p_kind, std::string_view p_name) const;                          // an empty table when there is none
    std::vector<Record> List(std::string_view p_kind, std::string_view p_beginning = "") const;  // by their names, from a to z
    void Write(std::string_view p_kind, std::string_view p_name, const Table& p_record);
    void Remove(std::string_view p_kind, std::string_view p_name);

    // ---- For the server, after each command. Changes are counted.
    void Keep();
    void Forget();
    std::int64_t kept() const;
    std::int64_t safe() const;  // those that have reached the disk

private:
    struct State;
    std::unique_ptr<State> state;
};

}  // namespace server
