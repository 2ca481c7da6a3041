#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/avatar/AvatarCustomData.h"

namespace game {

// The look of a player: character and worn items. It travels as a table: "c" the character, "z" its customization, "i" the items, and with them what
// the player gets back with clothes that they put on again: "d" the dyes, "o" what a costume has displaced.
class AvatarData : public Record {
public:
    using Items = std::vector<Shared<AccessoriesVO>>;

    Shared<CharacterVO> character;
    std::optional<Items> items;  // in the order in which they were put on
    AvatarCustomData customization;
    // Colors that the player has chosen for what the avatar does not wear now, by item.
    std::map<std::string, std::vector<AvatarCustomPartColor>> dyes;
    Items displaced;  // what the costume has taken the place of

    Shared<AvatarData> Clone() const { return std::make_shared<AvatarData>(*this); }
    void Reset();

    // ---- Worn items. An item takes its colors along when it is removed, and brings them back. What a costume has displaced returns when
    // nothing covers it any more.
    bool AddItem(const Shared<AccessoriesVO>& p_item, Items& p_removed);  // p_removed gets the items that occupied the same slots
    bool RemoveItem(const Shared<AccessoriesVO>& p_item);
    Shared<AccessoriesVO> RemovePart(ModelPartType p_part);  // takes off the item in that slot; its colors stay
    Shared<AccessoriesVO> GetAddedPart(ModelPartType p_part) const;
    bool HasItem(const Shared<AccessoriesVO>& p_item) const;
    void SetFacePaint(const Shared<AvatarSkinVO>& p_facePaint);

    // ---- Serialisation. Reading never fails: invalid values are ignored, and text that is no avatar results in an empty one.
    Table ToSFSObject() const;
    Table Save() const;  // the same for JSON, where missing values are null
    std::string SaveString() const;
    void Load(const Table& p_table);
    void Load(const std::string& p_text);

private:
    void PutOn(const Shared<AccessoriesVO>& p_item);
    bool TakeOff(const AccessoriesVO& p_item);
    void RestoreDisplaced();
    void KeepColors(const std::string& p_itemId, const std::vector<AvatarCustomPartColor>& p_colors);
    std::vector<AvatarCustomPartColor> TakeColors(const std::string& p_itemId);
};

}  // namespace game
