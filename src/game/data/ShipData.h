#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/data/BlockDAO.h"

namespace game {

// The ship that a player flies between the realms. Other players receive it in the user variable "sh", without its blocks.
class ShipData : public Record {
public:
    Shared<ShipVO> ship;
    std::string data;                                    // additional data, sent with the ship
    std::optional<std::vector<Shared<BlockDAO>>> items;  // the blocks of the ship

    Table ToSFSObject() const { return Write(false); }
    Table Save() const { return Write(true); }  // includes the blocks
    std::string SaveString() const;
    void Load(const Table& p_table);
    void Load(const std::string& p_text);

private:
    Table Write(bool p_isWithBlocks) const;
};

}  // namespace game
