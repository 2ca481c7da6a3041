// The part of the machine builder that moves machines from the workshop into the realm, and back.
#include <algorithm>
#include <cmath>

#include "engine/data/Json.h"
#include "engine/object/LiveList.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/LayerHelper.h"
#include "game/data/MachineInventory.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/net/sync/SFSSyncPlayerUVTransform.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/builder/BuilderMachineProcess.h"
#include "game/world/objects/builder/WorldHandlerBuilder.h"
#include "game/world/objects/machines/WorldComponentCockpit.h"
#include "game/world/objects/machines/WorldComponentFilter.h"
#include "game/world/objects/machines/WorldHandlerMachine.h"
#include "game/world/objects/machines/WorldVehicleController.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

// ---- From the workshop into the realm

void BuilderMachineProcess::ReturnItems(const WorldBlockObject::Blocks& p_blocks) {
    for (const WorldBlockObject& block : LiveList(p_blocks))
        if (block.itemVO) PlayerInventory::instance().AddItem(block.itemVO, 1);
}

// The server returns the machine's parts to the inventory, as the builder does here.
void BuilderMachineProcess::ForgetMachine(const std::string& p_id) {
    const auto saved = PlayerManager::machineInventory().GetMachine(p_id);
    if (!saved) return;
    PlayerManager::machineInventory().RemoveMachine(saved);
    SFSManager::handlerUser().SendExtRemoveMachine(p_id);
}

// The blocks on the platform have gone back into the inventory, but those of the saved machine still belong to it on the server.
void BuilderMachineProcess::KeepMachine(const std::string& p_id) {
    const auto saved = PlayerManager::machineInventory().GetMachine(p_id);
    if (!saved) return;
    const Value data = ParseJson(saved->data);
    for (const Table& part : data.As<Table>().Get("os", std::vector<Table>()))
        PlayerInventory::instance().RemoveItem(part.Get<std::string>("i"), 1, false);
}

// The reason why a group cannot become a machine; empty when it can.
static std::string FindFlaw(WorldBlockGroup& p_group) {
    if (p_group.objectCount() < BuilderMachineProcess::LEAST_BLOCKS)
        return Text("A machine needs at least ", BuilderMachineProcess::LEAST_BLOCKS, " parts that touch each other.");
    if (p_group.objects.size() > WorldBlockGroup::MAX_SAVED_OBJECTS)
        return Text("A machine can have up to ", WorldBlockGroup::MAX_SAVED_OBJECTS, " parts.");
    if (!p_group.AddComponentFilter(true).isHasCockpitOrController()) return "Your machine needs a seat or a control box.";
    return "";
}

static std::string DescribeLooseParts(std::size_t p_count) {
    return p_count == 1 ? "One part touched nothing else, and is back in your list." : Text(p_count, " parts were loose, and are back in your list.");
}

void BuilderMachineProcess::SaveMainBuilder() {
    std::erase_if(allGroups, [](const auto& p_group) { return !p_group; });
    if (allGroups.empty()) return;
    const Ref<WorldBlockGroup> main = GetMainGroup();
    std::size_t looseParts = 0;
    for (const Ref<WorldBlockGroup>& group : std::vector(allGroups)) {
        if (group == main) continue;
        if (!IsSaved(*group)) {
            ReturnItems(group->objects);
            looseParts += group->objects.size();
        }
        DestroyGroup(group, true);
    }
    const std::string loose = looseParts > 0 ? DescribeLooseParts(looseParts) : "";
    if (const std::string flaw = FindFlaw(*main); !flaw.empty()) {
        const std::string kept = loose.empty() ? "What you have built" : loose + " The rest";
        return ShowMessage("NOT QUITE READY", Text(flaw, " ", kept, " waits for you in the machine builder."));
    }
    SaveGroup(*main);
    if (!loose.empty()) ShowMessage("LOOSE PARTS", loose + " Parts hold together where they touch.");
}

void BuilderMachineProcess::MoveGroupToWorld(WorldBlockGroup& p_group) {
    const Ref<WorldBlockObject> control = p_group.AddComponentFilter(true).controlBlock;
    if (p_group.isGroupChanged) {
        constexpr float SKEWED = 45;  // degrees
        p_group.ChangeGroupCenterPositionSnap(snapGrid, true);
        if (Angle(p_group.object().rotation(), control->object().rotation()) > SKEWED) p_group.ChangeGroupRotationFollow(*control);
        p_group.CalculateCenterOfMass();
    }
    p_group.AddPhysicsConnection();
    p_group.ReloadVehicleController();
    p_group.object().SetParent(handlerBuilder->container);
    p_group.EnablePhysics(true);
    std::erase(allGroups, Ref<WorldBlockGroup>(&p_group));
    for (const Ref<WorldBlockObject>& block : p_group.objects) RemoveBlock(block);
    SynchNewMachine(p_group);
    worldController->handlerMachine->AddMainPlayerMachine(p_group);
    const Vector3 toMachine = p_group.object().position() - worldController->mainPlayer()->object().position();
    mainCam->SetLookAngle(std::atan2(toMachine.x, toMachine.z) * DEGREES);  // the player finds it at once
}

void BuilderMachineProcess::SynchNewMachine(WorldBlockGroup& p_machine) {
    const std::string me = PlayerManager::userName(), prefix = me + "_mc_";
    if (!p_machine.nId.starts_with(prefix)) {
        handlerObject->RemoveTrackObject(&p_machine);
        p_machine.nId = Text(prefix, PlayerManager::blockCounter() + 1, "_", SFSManager::GetServerTime());
    }
    p_machine.SetOwner(me);
    p_machine.object().name = "Machine_" + p_machine.nId.substr(prefix.size());
    const auto sync =
        SFSSyncSubPlayerUVTransform::Sync(&p_machine.object(), me, p_machine.nId.substr(me.size() + 1), true, SFSSyncMode::INTERPOLATION);
    sync->LoadCurrentData();
    sync->ForceSyncData();
    if (p_machine.vehicleController) p_machine.vehicleController->SetSync(sync);
    SynchBuilderDAO(p_machine);
}

void BuilderMachineProcess::SynchBuilderDAO(WorldBlockGroup& p_machine) {
    std::string data;
    Value::Bytes icon;
    announced = &p_machine;
    beforeAnnounced = PlayerManager::machineInventory().GetMachine(p_machine.nId);
    if (std::exchange(p_machine.isGroupChanged, false)) {
        data = p_machine.SaveToString();
        const Shared<Texture> picture = SnapShotMachineIcon(p_machine);
        const std::string png = picture->Read().EncodePng();
        icon.assign(png.begin(), png.end());
        const auto entry = std::make_shared<MachineInventoryItem>();
        entry->id = p_machine.nId;
        entry->data = data;
        entry->SetTexture(picture);
        PlayerManager::machineInventory().UpdateMachine(entry);
    }
    SFSManager::handlerUser().SendExtUpdateAndSpawnMachine(p_machine.nId, data, icon, p_machine.object().position(), p_machine.object().rotation());
}

// When the server refuses a new machine, the player gets its parts back. A changed machine gets its previous form back.
void BuilderMachineProcess::EventMachineAnswer(const EventObject& p_event) {
    const Ref<WorldBlockGroup> refused = std::exchange(announced, nullptr);
    if (!p_event.data2 || !refused) return;
    MachineInventory& machines = PlayerManager::machineInventory();
    if (machines.GetMachine(refused->nId) != beforeAnnounced) {
        ReturnItems(refused->objects);
        machines.RemoveMachine(machines.GetMachine(refused->nId));
        machines.AddMachine(beforeAnnounced);
        KeepMachine(refused->nId);
    }
    worldController->handlerMachine->RemoveMachine(refused, true);
    const auto& error = p_event.data2.As<std::string>();
    if (error != SFSErrorCode::ITEM_LIMIT_REACHED) return ShowRefusal(error);
    ShowMessage("NO ROOM FOR THIS ONE", "You have too many machines, or very big ones. Take one apart to make room.");
}

Shared<Texture> BuilderMachineProcess::SnapShotMachineIcon(WorldBlockGroup& p_machine) {
    constexpr int SIZE = 128;  // pixels
    constexpr float LEAST_RADIUS = 3, DISTANCE = 2.3f;
    const float radius = std::max(p_machine.boundInfo->radius(), LEAST_RADIUS);
    const float reach = std::max(p_machine.boundInfo->halfBoundScaledSize.x, p_machine.boundInfo->halfBoundScaledSize.z) * 1.2f;
    machineIconCam->fieldOfView = 2 * std::atan(reach / (DISTANCE * radius)) * DEGREES;
    p_machine.SwitchLayer(LayerHelper::LAYER_MACHINE_ICON);
    SceneObject& eye = machineIconCam->object();
    eye.SetParent(&p_machine.object());
    eye.SetLocalPosition({-radius, 2 * radius, radius / 2});
    eye.SetLocalRotation(Quaternion::FromEuler({60, 120, 0}));
    machineIconCam->target = std::make_shared<Texture>(Image(SIZE, SIZE));
    machineIconCam->Draw();
    eye.SetParent(&object());
    p_machine.SwitchLayer(LayerHelper::LAYER_DYNAMIC_BUILDING);
    return std::exchange(machineIconCam->target, nullptr);
}

// ---- From the realm into the workshop

void BuilderMachineProcess::EventUISelectBuildMachine(const EventObject& p_event) {
    const auto machine = p_event.data3.As<Shared<MachineInventoryItem>>();
    const bool isChosen = machine && p_event.data.As<WorldBuilderEditMode>() != WorldBuilderEditMode::NONE && p_event.data2.As<bool>();
    ClearIndicators();
    ClearCurrentActionObject();
    currentItemVO = nullptr;
    editMode = isChosen ? WorldBuilderEditMode::BUILD : WorldBuilderEditMode::NONE;
    if (isChosen) {
        actionFrame = Clock::frame();
        GenerateNewActionMachine(*machine, true);
    }
    HoldPanelInput(isChosen);
}

// Makes the machine from its saved form, and removes it from the realm or the platform if it stands there.
void BuilderMachineProcess::GenerateNewActionMachine(const MachineInventoryItem& p_item, bool p_startDrag) {
    const Ref<WorldBlockGroup> standing = handlerObject->GetTrackObject(p_item.id).As<WorldBlockGroup>();
    const Ref<WorldBlockGroup> machine =
        standing ? &TakeBack(*standing) : WorldBlockGroup::GenerateGroup(p_item.data, PlayerManager::userName(), container, false);
    if (!machine) return;
    machine->nId = p_item.id;
    machine->object().SetRotation({});
    HoldMachine(*machine);
    machine->SetActive(false);
    if (p_startDrag) StartDragObject(machine, false);
}

void BuilderMachineProcess::HoldMachine(WorldBlockGroup& p_machine) {
    p_machine.isGroupChanged = false;
    p_machine.SetOwner(PlayerManager::userName());
    actionObject = &p_machine;
    isNewObject = true;
}

// The machine is built anew from its saved form, since driving has moved its blocks on their joints.
WorldBlockGroup& BuilderMachineProcess::TakeBack(WorldBlockGroup& p_machine) {
    const Vector3 position = p_machine.object().position();
    const std::string id = p_machine.nId;
    const auto saved = PlayerManager::machineInventory().GetMachine(id);
    const std::string data = saved ? saved->data : p_machine.SaveToString();
    if (std::erase(allGroups, Ref<WorldBlockGroup>(&p_machine)) > 0) {
        ReturnItems(p_machine.objects);
        KeepMachine(id);
    }
    for (const Ref<WorldBlockObject>& block : p_machine.objects) RemoveBlock(block);
    worldController->handlerMachine->ResetMachineForBuilder(&p_machine);
    handlerBuilder->DestroyGroup(&p_machine);
    WorldBlockGroup& machine = *WorldBlockGroup::GenerateGroup(data, PlayerManager::userName(), container, false);
    machine.nId = id;
    machine.object().SetPlace(position, {});
    return machine;
}

// A player who puts a block beside one of their machines in the realm may want to change that machine, so they are asked.
Ref<WorldBlockGroup> BuilderMachineProcess::CheckCurrentBlockNearWorldMachine() {
    constexpr float REACH = 3;  // metres
    const Vector3 halfSize = (actionObject->boundInfo ? actionObject->boundInfo->halfBoundScaledSize : Vector3()) + Vector3::ONE * REACH;
    const auto near = Physics::FindInBox(actionObject->object().position(), halfSize, actionObject->object().rotation(),
                                         LayerMask{LayerHelper::LAYER_MAIN_PLAYER, LayerHelper::LAYER_DYNAMIC_BUILDING}, Triggers::IGNORE);
    for (const Ref<Collider>& collider : near) {
        const auto block = WorldHelper::GetWorldObject(collider, true).As<WorldBlockObject>();
        const Ref<WorldBlockGroup> machine = block ? block->groupParent : nullptr;
        if (!machine || !machine->vehicleController || machine->owner != PlayerManager::userName()) continue;
        currentItemVO = nullptr;
        editMode = WorldBuilderEditMode::NONE;
        ClearCurrentActionObject();
        const auto question = NotificationDialogMessageDAO::GetNewDAO();
        question->SetContent("MODIFY PROJECT", "Are you sure you want to modify this project?", "YES", "NO").SetLockScreen(true);
        question->SetDataObject(machine).SetYesCallBack(Call<&BuilderMachineProcess::OnMoveMachineToEditMode>(this));
        NotificationDialogManager::ShowMessage(question);
        return machine;
    }
    return nullptr;
}

bool BuilderMachineProcess::OnMoveMachineToEditMode(NotificationDialogMessageDAO& p_dialog) {
    const auto standing = p_dialog.dataObject.As<WorldBlockGroup>();
    if (!standing) return true;
    WorldBlockGroup& machine = TakeBack(*standing);
    SnapObjectToGrid(machine, machine.object().position(), true);
    HoldMachine(machine);
    AddCurrentActionObject();
    return true;
}

}  // namespace game
