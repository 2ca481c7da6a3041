#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/avatar/AvatarCustomData.h"

namespace game {

// The look of a player: character and worn items. It travels as a table: "c" the character, "z" its customization, "i" the items.
class AvatarData : public Record {
public:
    using Items = std::vector<Shared<AccessoriesVO>>;

    Shared<CharacterVO> character;
    std::optional<Items> items;  // in the order in which they were put on
    AvatarCustomData customization;

    Shared<AvatarData> Clone() const { return std::make_shared<AvatarData>(*this); }
    void Reset();

    // ---- Worn items. Removing an item also removes the colors of its parts.
    bool AddItem(const Shared<AccessoriesVO>& p_item, Items& p_removed);  // p_removed gets the items that occupied the same slots
    bool RemoveItem(const Shared<AccessoriesVO>& p_item);
    Shared<AccessoriesVO> RemovePart(ModelPartType p_part);  // takes off the item in that slot; its colors stay
    Shared<AccessoriesVO> GetAddedPart(ModelPartType p_part) const;
    bool HasItem(const Shared<AccessoriesVO>& p_item) const;

    // ---- Serialisation. Reading never fails: invalid values are ignored, and text that is no avatar results in an empty one.
    Table ToSFSObject() const;
    Table Save() const;  // the same for JSON, where missing values are null
    std::string SaveString() const;
    void Load(const Table& p_table);
    void Load(const std::string& p_text);
};

}  // namespace game
