#pragma once

#include <cstdint>
#include <set>
#include <unordered_map>

#include "game/core/EventManager.h"
#include "game/data/BlockBuilderConfig.h"
#include "game/data/BlockDAO.h"
#include "game/data/WorldRoomVO.h"

namespace game {

struct BlockBuilderChunkData;

// The records of all blocks that players have placed in a realm: from the server's answer and this device's cache, and then as they change. It makes
// no objects; the global builder does that when it hears of a change. Changes that come from the server before its answer are kept until then.
class BlockBuilderData : public Object {
public:
    // Receives the stored record of a block, and whether the change has come from the server.
    using Notification = Callback<void(const Shared<BlockDAO>&, bool)>;
    Notification EventAddBlock, EventRemoveBlock, EventUpdateBlockTransform, EventUpdateBlockData;
    Callback<void(const std::string& p_oldId, const std::string& p_newId)> EventUpdateBlockId;
    Callback<void(const std::string& p_error)> EventRefused;  // called with an error code when the server refuses a change of the player

    bool isLoadedData = false;  // the server's answer has arrived

    explicit BlockBuilderData(const Shared<WorldRoomVO>& p_world);

    void EventOnLoadServerWorld(const Table& p_reply);

    const std::unordered_map<std::string, Shared<BlockDAO>>& allBlocks() const { return blocks; }  // by id
    Shared<BlockDAO> FindBlock(const std::string& p_id) const;
    std::vector<std::string> FindUnconfirmedNew() const;  // ids of the player's new blocks that the server has not confirmed yet
    // How many of the player's items are in new blocks that the server has not answered for, less those in removed ones.
    int CountUnansweredUse(const std::string& p_item) const;
    // Keeps those blocks on this device, since the line is down. TakeUnsentBlocks returns them at the next visit, for the caller to build them again.
    void KeepUnsentBlocks();
    std::vector<Shared<BlockDAO>> TakeUnsentBlocks() const;
    BlockChunkPosition GetChunkPosition(const Vector3& p_position) const { return BlockChunkPosition::Of(p_position, world->chunkSize); }

    // Each block has one record, however often it is reported. Changes of unknown blocks do nothing.
    void AddBlock(const Shared<BlockDAO>& p_block, bool p_remoteAction);
    void RemoveBlock(const std::string& p_id, bool p_remoteAction);
    void UpdateBlockTransform(const BlockDAO& p_change, bool p_remoteAction);
    void UpdateBlockData(const BlockDAO& p_change, bool p_remoteAction);  // updates the paint
    void UpdateBlockId(const std::string& p_oldId, const std::string& p_newId);

private:
    void TakeChunk(const BlockBuilderChunkData& p_chunk);
    void LoadStoredChunkData(const std::set<BlockChunkPosition>& p_received);
    void StoreData(const std::set<BlockChunkPosition>& p_received) const;

    void EventBlock(EventObject& p_event);
    void ApplyChange(const EventObject& p_event);
    void OnBlockRefused(const std::string& p_command, const std::string& p_id, const std::string& p_error);
    void RememberBlock(const BlockDAO& p_block);
    void ForgetChange(std::string_view p_command, const std::string& p_id);
    void RepeatChanges(const std::string& p_id);
    void RestoreBlock(const Shared<BlockDAO>& p_before);
    void EventReset(const Table& p_reset, const std::string& p_error);
    void ProcessWaitingActions();

    const Shared<WorldRoomVO> world;
    std::int64_t assetIndex = 0;  // the edition of the realm on the server
    std::unordered_map<std::string, Shared<BlockDAO>> blocks;
    std::unordered_map<std::string, Shared<BlockDAO>> unconfirmed;  // the state before an unanswered change; nullptr for a new block
    struct Change {
        std::string_view command;
        BlockDAO block;
    };
    std::vector<Change> unanswered;  // the player's changes, oldest first
    std::string unsentFile;          // empty until there were new blocks while the line was down
    std::vector<Shared<EventObject>> listWaitingActions;
    EventListeners listeners;
};

}  // namespace game
