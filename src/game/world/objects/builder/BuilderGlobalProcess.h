#pragma once

#include <memory>

#include "game/world/objects/builder/BlockBuilderData.h"
#include "game/world/objects/builder/BuilderBaseProcess.h"

namespace game {

// Builds in the realm itself, together with everybody who is there. Finished changes of the player are sent to the server, and those of other players
// are applied to the objects here.
class BuilderGlobalProcess : public BuilderBaseProcess {
    EXPOSE(BuilderGlobalProcess, BuilderBaseProcess)
public:
    std::unique_ptr<BlockBuilderData> blockBuilderData;
    BlockChunkPosition lastViewPosition;

    void Init(WorldInputControl& p_input, WorldHandlerBuilder& p_handler) override;
    void CallDestroy() override;
    void SetFollowTarget(SceneObject& p_target);
    int CountInUse(const std::string& p_item) const override { return blockBuilderData ? blockBuilderData->CountUnansweredUse(p_item) : 0; }
    void RepeatUnsentBlocks();  // builds what did not reach the server on the last visit, since the line was down

    // The Update functions create the missing objects of stored blocks when the view has entered another chunk, or when forced, and return whether
    // they did.
    void SetInitViewWorldPosition(const Vector3& p_position) { lastViewPosition = blockBuilderData->GetChunkPosition(p_position); }
    bool UpdateViewWorldPosition(const Vector3& p_position, bool p_force);
    bool UpdateViewPosition(const BlockChunkPosition& p_chunk, bool p_force);

protected:
    void PutBack(WorldObject& p_object) override;
    void SynchNewObject(WorldObject& p_object) override;
    void SynchMoveObject(WorldObject& p_object) override;
    void SynchRemoveObject(WorldObject& p_object) override;
    void SynchEditObjectTransform(WorldObject& p_object, WorldObjectEditTransformLink& p_link) override;
    void SynchPaintObject(WorldObject& p_object, WorldBuilderEditMode p_mode, const Shared<PaintMaterialVO>& p_paint) override;

private:
    void RenderChunks();
    Ref<WorldObject> GenerateBlock(const BlockDAO& p_block);
    void EventAddBlock(const Shared<BlockDAO>& p_block, bool p_remoteAction);
    void EventRemoveBlock(const Shared<BlockDAO>& p_block, bool p_remoteAction);
    void EventUpdateBlockTransform(const Shared<BlockDAO>& p_block, bool p_remoteAction);
    void EventUpdateBlockData(const Shared<BlockDAO>& p_block, bool p_remoteAction);
    void EventUpdateBlockId(const std::string& p_oldId, const std::string& p_newId);

    void MakeRoomFor(const WorldObject& p_object);
    Shared<BlockDAO> DescribeChange(const WorldObject& p_object, const char* p_action) const;
    void SynchBlockDAO(const BlockDAO& p_change);

    Ref<SceneObject> followTarget;  // null until the objects of the stored blocks have been created
};

}  // namespace game
