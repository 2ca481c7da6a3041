#pragma once

#include <string>

#include "engine/data/Table.h"
#include "engine/maths/Quaternion.h"
#include "game/data/ItemKinds.h"
#include "game/net/sync/BaseDAO.h"

namespace game {

// One object that stands in a realm, as the builder sends each change of it and as it comes back; also a part of a ship. What is written
// depends on the action.
class BlockDAO : public BaseDAO<BlockDAO> {
public:
    static constexpr const char *ADD_BLOCK = "add", *REMOVE_BLOCK = "remove", *UPDATE_TRANSFORM = "transform", *UPDATE_BLOCK_DATA = "uData";

    std::string wId;   // the realm
    std::string nId;   // the object, unique in its realm
    std::string data;  // the item that it is
    int chunkPos[3] = {};
    Vector3 oldPos, pos, rot, scale = Vector3::ONE;  // the rotation in degrees
    std::string color, material;                     // paint materials; empty ones clear what there was
    bool isChangeColor = false, isChangeMaterial = false;

    BlockDAO& Set(const std::string& p_user, const std::string& p_worldId, const std::string& p_action);
    BlockDAO& SetObject(const std::string& p_networkId, const std::string& p_data);
    BlockDAO& SetObject(const std::string& p_networkId, const Shared<ItemVO>& p_item) { return SetObject(p_networkId, p_item ? p_item->id : ""); }
    BlockDAO& SetObject(const std::string& p_networkId, const Table& p_data);  // as JSON
    BlockDAO& SetOldPosition(const Vector3& p_position);                       // this and the next ones round to hundredths
    BlockDAO& SetPosition(const Vector3& p_position);
    BlockDAO& SetRotation(const Vector3& p_degrees);
    BlockDAO& SetRotation(const Quaternion& p_rotation);
    BlockDAO& SetScale(const Vector3& p_scale);
    BlockDAO& SetChunk(int p_x, int p_y, int p_z);
    BlockDAO& SetColor(const Shared<PaintMaterialVO>& p_material);
    BlockDAO& SetMaterial(const Shared<PaintMaterialVO>& p_material);

    Table ToSFSObject() const;  // as it is sent, and as it is stored
    std::string ToString() override;
    void Parse(const Table& p_table);
    void Parse(std::string_view p_text) override;
    static Shared<BlockDAO> Load(const Table& p_table);  // none without an id
};

}  // namespace game
