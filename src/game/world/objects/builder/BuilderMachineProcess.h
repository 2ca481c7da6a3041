#pragma once

#include <deque>

#include "game/world/objects/blocks/WorldBlockGroup.h"
#include "game/world/objects/builder/BuilderBaseProcess.h"
#include "game/world/realm/WorldRoomInfo.h"

namespace engine {
class Camera;
class Texture;
}  // namespace engine

namespace game {

class FreeLookCam;
class MachineInventoryItem;
class NotificationDialogMessageDAO;

// The builder of machines. Blocks that touch each other become one group, on a platform in front of the player. When the player leaves it, the
// largest group becomes a machine of the realm, and all others are given back; the server learns of nothing before that. If the largest group is
// unfinished, it waits on the platform, and is stored on this device.
class BuilderMachineProcess : public BuilderBaseProcess {
    EXPOSE(BuilderMachineProcess, BuilderBaseProcess, workshop, objectPlane, looseSign, subRoomInfo, machineIconCam)
public:
    static constexpr const char* ROOM = "UI/MachineBuilder/MachineBuilderRoom";
    static constexpr int LEAST_BLOCKS = 5;  // minimum for a machine

    Ref<SceneObject> workshop;     // the platform with all that stands on it
    Ref<SceneObject> objectPlane;  // the surface of the platform, which touches hit only during a drag
    Ref<SceneObject> looseSign;    // copied over each group that would not become part of the machine
    Shared<WorldSubRoomInfo> subRoomInfo;
    Ref<FreeLookCam> mainCam;
    Ref<Camera> machineIconCam;
    std::vector<Ref<WorldBlockGroup>> allGroups;
    WorldBlockObject::Blocks allObjects, standaloneBlocks;

    static Ref<BuilderMachineProcess> GenerateBuilder(const std::string& p_path = ROOM);

    void Init(WorldInputControl& p_input, WorldHandlerBuilder& p_handler) override;
    virtual void SetCamera(const Ref<FreeLookCam>& p_camera) { mainCam = p_camera; }
    void CallDestroy() override;
    void ActiveBuilderMode(bool p_active) override;
    void UpdateProcess() override;
    int CountInUse(const std::string& p_item) const override;

    void StartDragObject(Ref<WorldObject> p_object, bool p_changeMoveMode) override;
    void StopDragObject(Ref<WorldObject> p_object) override;
    void AddCurrentActionObject() override;
    void DestroyObject(Ref<WorldObject> p_object, bool p_checkInventory, bool p_syncRemove) override;
    void DestroyGroup(Ref<WorldBlockGroup> p_group, bool p_destroyChildren) override;

    // ---- Groups
    virtual Ref<WorldBlockGroup> AutoLinkObjectToGroup(const Ref<WorldBlockObject>& p_block);  // returns the group that the block has joined
    virtual void RemoveLinkObject(const Ref<WorldBlockObject>& p_block);
    virtual WorldBlockGroup& GenerateNewGroup(const Ref<WorldBlockObject>& p_block, bool p_addToList);
    virtual Ref<WorldBlockGroup> MergeGroup(const Ref<WorldBlockGroup>& p_main, const Ref<WorldBlockGroup>& p_target, bool p_destroyTarget);
    int CheckAndSeperateSubGroup(const Ref<WorldBlockGroup>& p_group);  // returns the number of parts

    // ---- From the workshop into the realm, and back
    virtual void SaveMainBuilder();
    virtual void SaveGroup(WorldBlockGroup& p_group) { MoveGroupToWorld(p_group); }
    virtual void MoveGroupToWorld(WorldBlockGroup& p_group);
    virtual void SynchNewMachine(WorldBlockGroup& p_machine);
    virtual void GenerateNewActionMachine(const MachineInventoryItem& p_item, bool p_startDrag);
    // Returns the player's machine beside the block in hand. The block is put away, and the player is asked whether to change that machine.
    virtual Ref<WorldBlockGroup> CheckCurrentBlockNearWorldMachine();
    virtual bool OnMoveMachineToEditMode(NotificationDialogMessageDAO& p_dialog);
    Shared<Texture> SnapShotMachineIcon(WorldBlockGroup& p_machine);

protected:
    void AddEvents() override;
    void DetachObject(Ref<WorldObject> p_object) override;
    void PutBack(WorldObject& p_object) override;
    void PutAway() override;
    BuilderPlacement GetPlacement() const override;
    void EditTransformComplete(WorldObjectEditTransformLink& p_link, Ref<WorldObject> p_object, bool p_success) override;
    void SynchPaintObject(WorldObject& p_object, WorldBuilderEditMode p_mode, const Shared<PaintMaterialVO>& p_paint) override;

private:
    // A machine that was sent to the server, which has not answered yet.
    struct Announcement {
        Ref<WorldBlockGroup> machine;
        Vector3 place;                        // on the platform
        Shared<MachineInventoryItem> before;  // its previous entry among the player's machines
    };

    void EventUISelectBuildMachine(WorldBuilderEditMode p_mode, bool p_selected, const Shared<MachineInventoryItem>& p_machine);
    void PlaceWorkshop();
    void HidePropsBelow();
    Ref<WorldBlockGroup> GetMainGroup() const;  // the largest one
    static bool IsSaved(const WorldBlockGroup& p_group);
    static std::string FindFlaw(const WorldBlockGroup& p_group);  // why the group cannot become a machine; empty when it can
    void MarkLooseGroups();
    std::size_t GiveBack(const std::vector<Ref<WorldBlockGroup>>& p_groups);  // returns the number of parts that belong to no saved machine
    void ExplainUnsaved(const std::string& p_flaw, const char* p_waiting, std::size_t p_looseParts, bool p_hasOtherMachine);
    void AddGroup(const Ref<WorldBlockGroup>& p_group);
    void AddBlock(const Ref<WorldBlockObject>& p_block);
    void RemoveBlock(const Ref<WorldBlockObject>& p_block);
    void HoldMachine(WorldBlockGroup& p_machine);
    WorldBlockGroup& TakeBack(WorldBlockGroup& p_machine);
    void RemoveFromRealm(WorldBlockGroup& p_machine);
    Ref<WorldBlockGroup> FindInRealm(const WorldBlockGroup& p_held) const;  // the same machine, of which the player holds a copy
    void SynchBuilderDAO(WorldBlockGroup& p_machine);
    void EventMachineAnswer(const Table& p_reply, const std::string& p_error);
    void UndoAnnouncement(const Announcement& p_refused, const std::string& p_error);
    static void ReturnItems(const WorldBlockObject::Blocks& p_blocks);
    static void ForgetMachine(const std::string& p_id);
    static std::vector<std::string> SavedParts(const std::string& p_id);
    void StorePlatform() const;
    void RestorePlatform();

    std::vector<Ref<SceneObject>> looseSigns;   // the signs in use come first
    std::vector<Ref<SceneObject>> hiddenProps;  // props that would stick out of the platform
    EventListeners answerListeners;
    bool isPlatformRestored = false, isPlatformChanged = false;
    std::deque<Announcement> announced;             // oldest first
    Shared<NotificationDialogMessageDAO> question;  // the last one about changing a machine of the realm
};

}  // namespace game
