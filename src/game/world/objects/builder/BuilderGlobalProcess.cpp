/*
 * Keeps the objects of a shared world's blocks in step with their records in blockBuilderData and
 * with the server. Remote changes arrive through the callbacks set in Init and are applied to the
 * object tracked under the record's id; local ones are ignored there, as the object shows them
 * already. Local changes go the other way: the Synch methods describe the object in a BlockDAO,
 * update the data and then send it. Remote additions get no object at once until SetFollowTarget
 * has given a target.
 */
#include "game/world/objects/builder/BuilderGlobalProcess.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerConnection.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/WorldObjectPlayer.h"
#include "game/world/objects/blocks/WorldBlockObject.h"
#include "game/world/objects/builder/WorldHandlerBuilder.h"
#include "game/world/objects/indicators/WorldObjectEditTransformLink.h"

namespace game {

REGISTER(BuilderGlobalProcess)

void BuilderGlobalProcess::Init(WorldInputControl& p_input, WorldHandlerBuilder& p_handler) {
    BuilderBaseProcess::Init(p_input, p_handler);
    blockBuilderData = std::make_unique<BlockBuilderData>(WorldRoomManager::currentRoom);
    blockBuilderData->EventAddBlock = Call<&BuilderGlobalProcess::EventAddBlock>(this);
    blockBuilderData->EventRemoveBlock = Call<&BuilderGlobalProcess::EventRemoveBlock>(this);
    blockBuilderData->EventUpdateBlockTransform = Call<&BuilderGlobalProcess::EventUpdateBlockTransform>(this);
    blockBuilderData->EventUpdateBlockData = Call<&BuilderGlobalProcess::EventUpdateBlockData>(this);
    blockBuilderData->EventUpdateBlockId = Call<&BuilderGlobalProcess::EventUpdateBlockId>(this);
    blockBuilderData->EventRefused = Call<&BuilderGlobalProcess::ShowRefusal>(this);
}

void BuilderGlobalProcess::CallDestroy() {
    // Has to come before the data is released, as the data holds the unsent blocks.
    if (blockBuilderData && SFSManager::handlerConnection().isLineDown()) blockBuilderData->KeepUnsentBlocks();
    blockBuilderData = nullptr;
    BuilderBaseProcess::CallDestroy();
}

// The first call creates the objects of all stored blocks. Changes that arrived earlier are contained in their records already.
void BuilderGlobalProcess::SetFollowTarget(SceneObject& p_target) {
    const bool isFirst = !followTarget;
    followTarget = &p_target;
    if (isFirst) UpdateViewWorldPosition(p_target.position(), true);
}

bool BuilderGlobalProcess::UpdateViewWorldPosition(const Vector3& p_position, bool p_force) {
    return UpdateViewPosition(blockBuilderData->GetChunkPosition(p_position), p_force);
}

bool BuilderGlobalProcess::UpdateViewPosition(const BlockChunkPosition& p_chunk, bool p_force) {
    // The chunk is stored even while the data is still loading. If the view is in the same chunk
    // after that, isNew is false, and only a forced call builds the blocks.
    const bool isNew = std::exchange(lastViewPosition, p_chunk) != p_chunk;
    if (!blockBuilderData->isLoadedData || !(isNew || p_force)) return false;
    RenderChunks();
    return true;
}

void BuilderGlobalProcess::RenderChunks() {
    // Goes through all blocks, whatever their chunk. Tracked ones are skipped, so repeating it
    // makes no doubles. A block that GenerateBlock refuses isn't tracked there, and is tried again
    // the next time.
    for (const auto& [id, block] : blockBuilderData->allBlocks())
        if (!handlerObject->GetTrackObject(id)) GenerateBlock(*block);
}

// ---- Remote changes

static void ApplyPaint(WorldObject& p_object, const BlockDAO& p_block) {
    // Each flag stands for one part: a record that only changes the colour leaves the object's
    // material as it is.
    if (p_block.isChangeColor) p_object.SetColorVO(ItemManager::GetItem<PaintMaterialVO>(p_block.color));
    if (p_block.isChangeMaterial) p_object.SetMaterialVO(ItemManager::GetItem<PaintMaterialVO>(p_block.material));
}

// The scale comes from another client, and is kept within the object's limits.
static void ApplyTransform(WorldObject& p_object, const BlockDAO& p_block) {
    // With limits from 0.5 to 4, a scale of 10 becomes 4 and one of 0.1 becomes 0.5. Objects that
    // may only be moved and turned get their default scale, and those without bounds take the
    // scale as it comes.
    Vector3 scale = p_block.scale;
    if (const Ref<WorldObjectBoundInfo> bounds = p_object.boundInfo)
        scale = bounds->isOnlyAllowMoveRotate ? bounds->defaultScale : Min(Max(scale, bounds->minScale), bounds->maxScale);
    p_object.object().SetLocalPlace(p_block.pos, Quaternion::FromEuler(p_block.rot), scale);
    if (p_object.boundInfo) p_object.boundInfo->ReloadBound();
}

void BuilderGlobalProcess::EventAddBlock(const Shared<BlockDAO>& p_block, bool p_remoteAction) {
    // A local block has its object already. Without a target the block just stays in the data, and
    // RenderChunks makes its object later.
    if (!p_remoteAction || !followTarget) return;
    if (const Ref<WorldObject> made = GenerateBlock(*p_block)) MakeRoomFor(*made);
}

Ref<WorldObject> BuilderGlobalProcess::GenerateBlock(const BlockDAO& p_block) {
    const Shared<ItemVO> item = ItemManager::GetItem(p_block.data);
    const Ref<SceneObject> model = item ? item->modelTemplate() : nullptr;
    // An unknown item, or a model that isn't a block, gives null, so callers have to check the
    // result.
    if (!model || !model->Get<WorldBlockObject>()) {
        DbLog::LogWarning(Text("Add block but null itemVO: ", p_block.nId, " / ", p_block.data));
        return nullptr;
    }
    WorldObject& made = *WorldObject::GenerateObject(item, p_block.user);
    made.nId = made.object().name = p_block.nId;
    made.object().SetParent(container);
    made.SwitchLayer(LayerHelper::LAYER_DYNAMIC_BUILDING);
    ScaleToGrid(made);
    // Comes after ScaleToGrid, so that the scale of the record has the last word.
    ApplyTransform(made, p_block);
    ApplyPaint(made, p_block);
    handlerObject->TrackObject(&made);
    return &made;
}

// When two players build on one spot at once, the server accepts the first block. The other player receives it before the answer to their own, and
// takes their own back.
void BuilderGlobalProcess::MakeRoomFor(const WorldObject& p_object) {
    for (const std::string& id : blockBuilderData->FindUnconfirmedNew()) {
        const Ref<WorldObject> late = handlerObject->GetTrackObject(id);
        if (!late || !Contains(FindOverlapping(late, late->object().position()), &p_object, &Ref<WorldObject>::Get)) continue;
        DestroyObject(late, true, true);
        ShowRefusal(std::string(SFSErrorCode::BUILD_INVALID));
    }
}

void BuilderGlobalProcess::EventRemoveBlock(const Shared<BlockDAO>& p_block, bool p_remoteAction) {
    if (!p_remoteAction) return;
    const Ref<WorldObject> object = handlerObject->GetTrackObject(p_block->nId);
    // A block without an object has nothing to destroy, but its item still has to go back if it
    // was this player's. Blocks of others need nothing.
    if (object) DestroyObject(object, true, false);
    else if (p_block->user == PlayerManager::userName()) PlayerInventory::instance().AddItem(p_block->data, 1, true);  // the realm is still loading
}

void BuilderGlobalProcess::EventUpdateBlockTransform(const Shared<BlockDAO>& p_block, bool p_remoteAction) {
    const Ref<WorldObject> object = handlerObject->GetTrackObject(p_block->nId);
    if (p_remoteAction && object) ApplyTransform(*object, *p_block);
}

// Somebody else may have moved it while it was in the player's hand.
void BuilderGlobalProcess::PutBack(WorldObject& p_object) {
    // The record holds the latest transform, whoever made it. An object without a record goes the
    // base's way.
    if (const Shared<BlockDAO> block = blockBuilderData->FindBlock(p_object.nId)) ApplyTransform(p_object, *block);
    else BuilderBaseProcess::PutBack(p_object);
}

void BuilderGlobalProcess::EventUpdateBlockData(const Shared<BlockDAO>& p_block, bool p_remoteAction) {
    const Ref<WorldObject> object = handlerObject->GetTrackObject(p_block->nId);
    if (p_remoteAction && object) ApplyPaint(*object, *p_block);
}

void BuilderGlobalProcess::EventUpdateBlockId(const std::string& p_oldId, const std::string& p_newId) {
    // The events find their object by the record's id, so after a renaming the new id has to lead
    // to the same object.
    handlerObject->UpdateTrackObjectId(p_oldId, p_newId);
}

// ---- Local changes

Shared<BlockDAO> BuilderGlobalProcess::DescribeChange(const WorldObject& p_object, const char* p_action) const {
    // Each change carries the full place of the object, whatever the action. The id is read from
    // the object and has to be set before.
    const Shared<BlockDAO> block = BlockDAO::GetNewDAO();
    const SceneObject& place = p_object.object();
    const BlockChunkPosition chunk = blockBuilderData->GetChunkPosition(place.position());
    block->Set(PlayerManager::userName(), WorldRoomManager::currentRoom->worldId(), p_action).SetObject(p_object.nId, p_object.itemVO);
    block->SetPosition(place.position()).SetRotation(place.rotation()).SetScale(place.localScale()).SetChunk(chunk.x, chunk.y, chunk.z);
    return block;
}

// While the line is down, new blocks are kept at once, since the game may be closed before it is back.
void BuilderGlobalProcess::SynchBlockDAO(const BlockDAO& p_change) {
    // Callers change blockBuilderData first, so that a new block is already in it when
    // KeepUnsentBlocks runs below.
    SFSManager::handlerWorld().SendBuilderBlockData(p_change.action, p_change.ToSFSObject());
    if (SFSManager::handlerConnection().isLineDown()) blockBuilderData->KeepUnsentBlocks();
}

// A counter value of 42 for player1 gives player1_42. The name keeps the ids of different players
// apart.
static std::string MakeBlockId() { return Text(PlayerManager::userName(), "_", PlayerManager::IncreaseBlockCounter()); }

void BuilderGlobalProcess::SynchNewObject(WorldObject& p_object) {
    p_object.nId = MakeBlockId();
    p_object.object().name = "my_" + p_object.nId;
    handlerObject->TrackObject(&p_object);
    const Shared<BlockDAO> block = DescribeChange(p_object, BlockDAO::ADD_BLOCK);
    // A copy of a painted block can have its paint on the object already, so the paint goes out
    // with the new block.
    const Ref<WorldBlockObject> painted = Ref<WorldObject>(&p_object).As<WorldBlockObject>();
    block->SetColor(painted ? painted->colorVO : nullptr).SetMaterial(painted ? painted->materialVO : nullptr);
    blockBuilderData->AddBlock(block, false);
    SynchBlockDAO(*block);
}

void BuilderGlobalProcess::SynchMoveObject(WorldObject& p_object) {
    const Shared<BlockDAO> change = DescribeChange(p_object, BlockDAO::UPDATE_TRANSFORM);
    change->SetOldPosition(moveObjectOriginalPosition);
    blockBuilderData->UpdateBlockTransform(*change, false);
    SynchBlockDAO(*change);
}

void BuilderGlobalProcess::SynchRemoveObject(WorldObject& p_object) {
    blockBuilderData->RemoveBlock(p_object.nId, false);
    // Described from the object and not from the record, which has been removed by now. The object
    // itself still has to exist.
    SynchBlockDAO(*DescribeChange(p_object, BlockDAO::REMOVE_BLOCK));
}

void BuilderGlobalProcess::SynchEditObjectTransform(WorldObject& p_object, WorldObjectEditTransformLink&) { SynchMoveObject(p_object); }

void BuilderGlobalProcess::SynchPaintObject(WorldObject& p_object, WorldBuilderEditMode p_mode, const Shared<PaintMaterialVO>& p_paint) {
    const Shared<BlockDAO> change = DescribeChange(p_object, BlockDAO::UPDATE_BLOCK_DATA);
    // PAINT_TEXTURE sets just the material, PAINT_COLOR just the colour, and PAINT_CLEAR passes
    // both tests and sets the two.
    if (p_mode != WorldBuilderEditMode::PAINT_TEXTURE) change->SetColor(p_paint);
    if (p_mode != WorldBuilderEditMode::PAINT_COLOR) change->SetMaterial(p_paint);
    blockBuilderData->UpdateBlockData(*change, false);
    SynchBlockDAO(*change);
}

// ---- Blocks that the server has not heard of

// Where others have built meanwhile, the block stays in the player's list. The blocks come in any order, and so are not in each other's way: a deck
// can be built over a chair that could not be put through the deck.
void BuilderGlobalProcess::RepeatUnsentBlocks() {
    PlayerInventory& inventory = PlayerInventory::instance();
    std::vector<Ref<WorldObject>> rebuilt;
    for (const Shared<BlockDAO>& block : blockBuilderData->TakeUnsentBlocks()) {
        // Asked anew for each block: with two chairs stored and one left in the inventory, the
        // first is built and takes it, and the second is skipped.
        if (!WorldRoomManager::currentRoom->isAllowGlobalBuilder || !inventory.HasItem(block->data, 1)) continue;
        block->Set(PlayerManager::userName(), WorldRoomManager::currentRoom->worldId(), BlockDAO::ADD_BLOCK).nId = MakeBlockId();
        // The overlap test needs a real object with its bounds, so the block is made first and
        // taken away again if it doesn't fit.
        const Ref<WorldObject> made = GenerateBlock(*block);
        if (!made) continue;
        const auto isInTheWay = [&](const Ref<WorldObject>& p_other) { return !p_other.As<WorldObjectPlayer>() && !Contains(rebuilt, p_other); };
        if (std::ranges::any_of(FindOverlapping(made, made->object().position()), isInTheWay)) {
            handlerBuilder->DestroyObject(made);
            continue;
        }
        rebuilt.push_back(made);
        inventory.RemoveItem(block->data, 1, false);
        // False marks the block as local, so EventAddBlock makes no second object.
        blockBuilderData->AddBlock(block, false);
        SynchBlockDAO(*block);
    }
}

}  // namespace game
