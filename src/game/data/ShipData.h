#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/data/BlockDAO.h"

namespace game {

// The ship that a player flies between the realms. Others see it in the variable "sh", without its blocks.
class ShipData : public Record {
public:
    Shared<ShipVO> ship;
    std::string data;                                    // travels with it
    std::optional<std::vector<Shared<BlockDAO>>> items;  // the blocks that it is built of

    Table ToSFSObject() const { return Write(false); }
    Table Save() const { return Write(true); }  // with the blocks
    std::string SaveString() const;
    void Load(const Table& p_table);
    void Load(const std::string& p_text);

private:
    Table Write(bool p_isWithBlocks) const;
};

}  // namespace game
