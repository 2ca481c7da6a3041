/*
 * Collects one change to a placed object through chained setters and turns it into a table for
 * sending or storing, and back. The action picks the fields that are written, so it has to be set
 * before ToSFSObject or ToString. Neither the action nor the user is written into the table.
 * Parsing fills the same fields whatever the action was.
 */
#include "game/data/BlockDAO.h"

#include "engine/data/Json.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSVariable.h"

namespace game {

BlockDAO& BlockDAO::Set(const std::string& p_user, const std::string& p_worldId, const std::string& p_action) {
    user = p_user;
    wId = p_worldId;
    action = p_action;
    return *this;
}
BlockDAO& BlockDAO::SetObject(const std::string& p_networkId, const std::string& p_data) {
    nId = p_networkId;
    data = p_data;
    return *this;
}
// The JSON text takes the place of the item id and is written under the same key.
BlockDAO& BlockDAO::SetObject(const std::string& p_networkId, const Table& p_data) { return SetObject(p_networkId, ToJson(p_data)); }
BlockDAO& BlockDAO::SetOldPosition(const Vector3& p_position) {
    oldPos = RoundToHundredths(p_position);
    return *this;
}
BlockDAO& BlockDAO::SetPosition(const Vector3& p_position) {
    pos = RoundToHundredths(p_position);
    return *this;
}
BlockDAO& BlockDAO::SetRotation(const Vector3& p_degrees) {
    rot = RoundToHundredths(p_degrees);
    return *this;
}
BlockDAO& BlockDAO::SetRotation(const Quaternion& p_rotation) { return SetRotation(p_rotation.euler()); }
BlockDAO& BlockDAO::SetScale(const Vector3& p_scale) {
    scale = RoundToHundredths(p_scale);
    return *this;
}
BlockDAO& BlockDAO::SetChunk(int p_x, int p_y, int p_z) {
    chunkPos[0] = p_x;
    chunkPos[1] = p_y;
    chunkPos[2] = p_z;
    return *this;
}
// The flag tells "remove the paint" from "leave it alone": a null material still marks a change
// and sends an empty id.
BlockDAO& BlockDAO::SetColor(const Shared<PaintMaterialVO>& p_material) {
    isChangeColor = true;
    color = p_material ? p_material->id : "";
    return *this;
}
BlockDAO& BlockDAO::SetMaterial(const Shared<PaintMaterialVO>& p_material) {
    isChangeMaterial = true;
    material = p_material ? p_material->id : "";
    return *this;
}

// An empty action counts as adding, which lets a block be stored without one. Moving sends the old
// and new transform but no paint; painting and removing send the chunk in place of a transform.
Table BlockDAO::ToSFSObject() const {
    const bool isAdded = action.empty() || action == ADD_BLOCK, isMoved = action == UPDATE_TRANSFORM, isPainted = action == UPDATE_BLOCK_DATA;
    Table table{{Key::WORLD_ID, wId}, {Key::ID, nId}};
    if (isAdded) table[Key::ITEM_ID] = data;
    if ((isAdded || isPainted) && isChangeColor) table[Key::COLOR] = color;
    if ((isAdded || isPainted) && isChangeMaterial) table[Key::TEXTURE] = material;
    if (isAdded || isMoved) {
        SFSExtensions::PutVector3(table, "", pos);
        SFSExtensions::PutVector3(table, Key::ROTATION, rot);
        SFSExtensions::PutVector3(table, Key::SCALE, scale);
    }
    if (isMoved) SFSExtensions::PutVector3(table, Key::OLD, oldPos);
    if (isPainted || action == REMOVE_BLOCK) {
        table[Key::CHUNK_X] = chunkPos[0];
        table[Key::CHUNK_Y] = chunkPos[1];
        table[Key::CHUNK_Z] = chunkPos[2];
    }
    return table;
}

std::string BlockDAO::ToString() { return ToJson(ToSFSObject()); }

// Realm and object id are read without a fallback. Item, owner, position and chunk keep their
// present values if the table lacks them, but a missing scale becomes 1 on each axis.
void BlockDAO::Parse(const Table& p_table) {
    wId = p_table.Get<std::string>(Key::WORLD_ID);
    nId = p_table.Get<std::string>(Key::ID);
    data = p_table.Get(Key::ITEM_ID, data);
    user = p_table.Get(Key::OWNER, user);
    // The presence of the key counts, not its value, so an empty id survives a round trip as a
    // change. A missing key does not clear a flag that was set earlier.
    if (p_table.Has(Key::COLOR)) {
        isChangeColor = true;
        color = p_table.Get<std::string>(Key::COLOR);
    }
    if (p_table.Has(Key::TEXTURE)) {
        isChangeMaterial = true;
        material = p_table.Get<std::string>(Key::TEXTURE);
    }
    pos = SFSExtensions::GetVector3(p_table, "", pos);
    rot = SFSExtensions::GetVector3(p_table, Key::ROTATION);
    scale = SFSExtensions::GetVector3(p_table, Key::SCALE, Vector3::ONE);
    oldPos = SFSExtensions::GetVector3(p_table, Key::OLD);
    // The first coordinate stands for all three, which ToSFSObject writes together.
    if (p_table.Has(Key::CHUNK_X)) SetChunk(p_table.Get<int>(Key::CHUNK_X), p_table.Get<int>(Key::CHUNK_Y), p_table.Get<int>(Key::CHUNK_Z));
}

void BlockDAO::Parse(std::string_view p_text) {
    // Empty text leaves all fields untouched.
    if (!p_text.empty()) Parse(ParseJson(std::string(p_text)).As<Table>());
}

Shared<BlockDAO> BlockDAO::Load(const Table& p_table) {
    if (!p_table.Has(Key::ID)) return nullptr;
    Shared<BlockDAO> block = GetNewDAO();
    block->Parse(p_table);
    return block;
}

}  // namespace game
