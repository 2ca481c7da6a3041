#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/data/Table.h"
#include "game/avatar/AvatarItems.h"

namespace game {

struct AvatarCustomData {
    Shared<AvatarSkinVO> skin, facePaint;
    BodyType bodyType = BodyType::NONE;
    Color hairColor, eyebrowColor, eyesColor, lipColor;

    Table ToTable() const;
    void Load(const Table& p_table);  // a missing key leaves its field as it was
};

// How a player looks: the character, and what it wears. It travels as a table: "c" the character, "z" its customization, "i" the items.
class AvatarData : public Record {
public:
    Shared<CharacterVO> character;
    std::optional<std::vector<Shared<AccessoriesVO>>> items;  // in the order in which they were put on
    AvatarCustomData customization;

    Table ToSFSObject() const;
    std::string SaveString() const;  // the same as JSON
    void Load(const Table& p_table);
    void Load(const std::string& p_text);
};

}  // namespace game
