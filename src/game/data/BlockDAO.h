#pragma once

#include <string>

#include "engine/data/Table.h"
#include "engine/maths/Quaternion.h"
#include "game/data/ItemKinds.h"
#include "game/net/sync/BaseDAO.h"

namespace game {

// An object that was placed in a realm, or a part of a ship. The builder sends it with each change, and the server returns it. The action determines
// which fields are written.
class BlockDAO : public BaseDAO<BlockDAO> {
public:
    static constexpr const char *ADD_BLOCK = "add", *REMOVE_BLOCK = "remove", *UPDATE_TRANSFORM = "transform", *UPDATE_BLOCK_DATA = "uData";

    std::string wId;   // the realm
    std::string nId;   // the object, unique in its realm
    std::string data;  // the id of its item
    int chunkPos[3] = {};
    Vector3 oldPos, pos, rot, scale = Vector3::ONE;  // the rotation in degrees
    std::string color, material;                     // paint materials; empty: not painted
    bool isChangeColor = false, isChangeMaterial = false;

    BlockDAO& Set(const std::string& p_user, const std::string& p_worldId, const std::string& p_action);
    BlockDAO& SetObject(const std::string& p_networkId, const std::string& p_data);
    BlockDAO& SetObject(const std::string& p_networkId, const Shared<ItemVO>& p_item) { return SetObject(p_networkId, p_item ? p_item->id : ""); }
    BlockDAO& SetObject(const std::string& p_networkId, const Table& p_data);  // as JSON
    BlockDAO& SetOldPosition(const Vector3& p_position);                       // this and the following setters round to hundredths
    BlockDAO& SetPosition(const Vector3& p_position);
    BlockDAO& SetRotation(const Vector3& p_degrees);
    BlockDAO& SetRotation(const Quaternion& p_rotation);
    BlockDAO& SetScale(const Vector3& p_scale);
    BlockDAO& SetChunk(int p_x, int p_y, int p_z);
    BlockDAO& SetColor(const Shared<PaintMaterialVO>& p_material);
    BlockDAO& SetMaterial(const Shared<PaintMaterialVO>& p_material);

    Table ToSFSObject() const;  // the format in which it is sent and stored
    std::string ToString() override;
    void Parse(const Table& p_table);
    void Parse(std::string_view p_text) override;
    static Shared<BlockDAO> Load(const Table& p_table);  // null without an id
};

}  // namespace game
