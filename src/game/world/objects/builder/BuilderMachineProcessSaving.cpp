// The part of the machine builder that moves machines from the workshop into the realm, and back.
#include <algorithm>
#include <cmath>

#include "engine/data/FileWriter.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/object/LiveList.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/core/LayerHelper.h"
#include "game/core/LocalizationManager.h"
#include "game/core/StorageManager.h"
#include "game/data/MachineInventory.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/net/SFSErrorCode.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/net/sync/SFSSyncPlayerUVTransform.h"
#include "game/progression/notifications/NotificationDialogManager.h"
#include "game/ui/ItemPictures.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/WorldHandlerObject.h"
#include "game/world/objects/builder/BuilderMachineProcess.h"
#include "game/world/objects/builder/WorldHandlerBuilder.h"
#include "game/world/objects/machines/MachinePowerParts.h"
#include "game/world/objects/machines/WorldComponentCockpit.h"
#include "game/world/objects/machines/WorldComponentFilter.h"
#include "game/world/objects/machines/WorldHandlerMachine.h"
#include "game/world/objects/machines/WorldVehicleController.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"

namespace game {

// The file with the groups that wait on the platform. They may be too long for a setting.
static std::string PlatformFile() { return StorageManager::GetProfileFolder() + "/Platform.json"; }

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

// Returns the items that a saved machine consists of on the server, whatever has become of it on the platform.
std::vector<std::string> BuilderMachineProcess::SavedParts(const std::string& p_id) {
    const auto saved = PlayerManager::machineInventory().GetMachine(p_id);
    if (!saved) return {};
    std::vector<std::string> parts;
    const Value data = ParseJson(saved->data);
    for (const Table& part : data.As<Table>().Get(Key::OBJECTS, std::vector<Table>())) parts.push_back(part.Get<std::string>(Key::ITEM_ID));
    return parts;
}

std::string BuilderMachineProcess::FindFlaw(const WorldBlockGroup& p_group) {
    const auto isControl = [](const Ref<WorldBlockObject>& p_block) {
        return p_block->HasObjectComponent<WorldComponentCockpit>() || p_block->HasObjectComponent<WorldComponentController>();
    };
    if (p_group.objectCount() < LEAST_BLOCKS) return Text("A machine needs at least ", LEAST_BLOCKS, " parts that touch each other.");
    if (p_group.objects.size() > WorldBlockGroup::MAX_SAVED_OBJECTS)
        return Text("A machine can have up to ", WorldBlockGroup::MAX_SAVED_OBJECTS, " parts.");
    return std::ranges::any_of(p_group.objects, isControl) ? "" : "Your machine needs a seat and a control box.";
}

void BuilderMachineProcess::SaveMainBuilder() {
    std::erase_if(allGroups, [](const auto& p_group) { return !p_group; });
    if (allGroups.empty()) return;
    const Ref<WorldBlockGroup> main = GetMainGroup();
    std::vector<Ref<WorldBlockGroup>> others = allGroups;
    std::erase(others, main);
    const bool hasOtherMachine = std::ranges::any_of(others, [](const auto& p_group) { return FindFlaw(*p_group).empty(); });
    const std::size_t looseParts = GiveBack(others);
    const std::string flaw = FindFlaw(*main);
    if (flaw.empty()) SaveGroup(*main);
    else if (main->isGroupChanged) ForgetMachine(main->nId);  // the server would not let the player use what was taken off it
    ExplainUnsaved(flaw, others.empty() ? "What you have built" : "The rest", looseParts, hasOtherMachine);
}

// Puts groups back into the player's lists. A saved machine stays as it was saved, unless some of its parts are now in what remains on the platform.
std::size_t BuilderMachineProcess::GiveBack(const std::vector<Ref<WorldBlockGroup>>& p_groups) {
    PlayerInventory& inventory = PlayerInventory::instance();
    std::size_t looseParts = 0;
    for (const Ref<WorldBlockGroup>& group : p_groups) ReturnItems(group->objects);
    for (const Ref<WorldBlockGroup>& group : p_groups) {
        const std::vector<std::string> saved = SavedParts(group->nId);
        const auto isThere = [&](const std::string& p_item) {
            return inventory.HasItem(p_item, static_cast<int>(std::ranges::count(saved, p_item)));
        };
        const bool isKept = !saved.empty() && std::ranges::all_of(saved, isThere);
        if (isKept) inventory.RemoveItems(saved, false);
        else looseParts += group->objects.size();
        group->isGroupChanged = !isKept;
        DestroyGroup(group, true);
    }
    return looseParts;
}

// Tells the player why something was not saved: the flaw of what waits in the builder, if any, and what was given back.
void BuilderMachineProcess::ExplainUnsaved(const std::string& p_flaw, const char* p_waiting, std::size_t p_looseParts, bool p_hasOtherMachine) {
    std::string back;
    if (p_hasOtherMachine) back = "Only the largest machine leaves the builder. The others are back in your list. ";
    else if (p_looseParts == 1) back = "One part touched nothing else, and is back in your list. ";
    else if (p_looseParts > 1) back = Text(p_looseParts, " parts were loose, and are back in your list. ");
    if (!p_flaw.empty()) ShowMessage("NOT QUITE READY", Text(p_flaw, " ", back, p_waiting, " waits for you in the machine builder."));
    else if (p_hasOtherMachine) ShowMessage("ONE AT A TIME", back);
    else if (!back.empty()) ShowMessage("LOOSE PARTS", back + "Parts hold together where they touch.");
}

void BuilderMachineProcess::MoveGroupToWorld(WorldBlockGroup& p_group) {
    const Ref<WorldBlockObject> control = p_group.AddComponentFilter(true).controlBlock;
    if (p_group.isGroupChanged) {
        constexpr float SKEWED = 45;  // degrees
        p_group.ChangeGroupCenterPositionSnap(snapGrid, true);
        if (Angle(p_group.object().rotation(), control->object().rotation()) > SKEWED) p_group.ChangeGroupRotationFollow(*control);
        p_group.CalculateCenterOfMass();
    }
    announced.push_back({&p_group, p_group.object().localPosition(), PlayerManager::machineInventory().GetMachine(p_group.nId)});
    p_group.object().SetParent(handlerBuilder->container);
    std::erase(allGroups, Ref<WorldBlockGroup>(&p_group));
    for (const Ref<WorldBlockObject>& block : p_group.objects) RemoveBlock(block);
    SynchNewMachine(p_group);  // saves it, before the arms of its hinges take up what they carry
    p_group.AddPhysicsConnection();
    p_group.ReloadVehicleController().SetSync(p_group.object().Get<SFSSyncPlayerTransform>());
    p_group.EnablePhysics(true);
    worldController->handlerMachine->AddMainPlayerMachine(p_group);
    const Vector3 toMachine = p_group.object().position() - worldController->mainPlayer()->object().position();
    mainCam->SetLookAngle(std::atan2(toMachine.x, toMachine.z) * DEGREES);  // the player finds it at once
}

void BuilderMachineProcess::SynchNewMachine(WorldBlockGroup& p_machine) {
    const std::string me = PlayerManager::userName(), prefix = me + "_mc_";
    if (!p_machine.nId.starts_with(prefix)) {
        handlerObject->RemoveTrackObject(&p_machine);
        std::int64_t time = SFSManager::GetServerTime();
        do p_machine.nId = Text(prefix, PlayerManager::blockCounter() + 1, "_", time++);
        while (PlayerManager::machineInventory().HasMachine(p_machine.nId));  // two that are finished at once
    }
    p_machine.SetOwner(me);
    p_machine.object().name = "Machine_" + p_machine.nId.substr(prefix.size());
    const auto sync =
        SFSSyncSubPlayerUVTransform::Sync(&p_machine.object(), me, p_machine.nId.substr(me.size() + 1), true, SFSSyncMode::INTERPOLATION);
    sync->LoadCurrentData();
    sync->ForceSyncData();
    SynchBuilderDAO(p_machine);
}

void BuilderMachineProcess::SynchBuilderDAO(WorldBlockGroup& p_machine) {
    std::string data;
    Value::Bytes icon;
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

// The server answers in the order of the requests.
void BuilderMachineProcess::EventMachineAnswer(const Table&, const std::string& p_error) {
    if (announced.empty()) return;
    const Announcement answered = announced.front();
    announced.pop_front();
    if (!p_error.empty() && answered.machine) UndoAnnouncement(answered, p_error);
    StorePlatform();
}

// A new or changed machine that the server refuses goes back to the platform, and waits there.
void BuilderMachineProcess::UndoAnnouncement(const Announcement& p_refused, const std::string& p_error) {
    MachineInventory& machines = PlayerManager::machineInventory();
    const auto sent = machines.GetMachine(p_refused.machine->nId);
    std::string outcome;
    if (sent == p_refused.before) {
        worldController->handlerMachine->RemoveMachine(p_refused.machine, true);
    } else {
        WorldBlockGroup& machine = TakeBack(*p_refused.machine);
        machine.object().SetLocalPosition(p_refused.place);
        machines.RemoveMachine(sent);
        machines.AddMachine(p_refused.before);
        AddGroup(&machine);
        handlerObject->TrackObject(&machine);
        outcome = " What you have built waits for you in the machine builder.";
    }
    if (p_error == SFSErrorCode::ITEM_LIMIT_REACHED)
        ShowMessage("NO ROOM FOR THIS ONE", "You have too many machines, or very big ones. Take one apart to make room." + outcome);
    else ShowMessage("THAT DIDN'T WORK", LocalizationManager::GetError(p_error) + outcome);
}

Shared<Texture> BuilderMachineProcess::SnapShotMachineIcon(WorldBlockGroup& p_machine) {
    constexpr int SIZE = 128;  // pixels
    const Quaternion view = p_machine.object().rotation() * Quaternion::FromEuler({60, 120, 0});
    p_machine.SwitchLayer(LayerHelper::LAYER_MACHINE_ICON);
    ItemPictures::Aim(*machineIconCam, ItemPictures::OutlineOf(p_machine.object()), view * Vector3::FORWARD);
    machineIconCam->target = std::make_shared<Texture>(Image(SIZE, SIZE));
    machineIconCam->Draw();
    p_machine.SwitchLayer(LayerHelper::LAYER_DYNAMIC_BUILDING);
    return std::exchange(machineIconCam->target, nullptr);
}

// ---- From the realm into the workshop

void BuilderMachineProcess::EventUISelectBuildMachine(WorldBuilderEditMode p_mode, bool p_selected, const Shared<MachineInventoryItem>& p_machine) {
    const bool isChosen = p_mode != WorldBuilderEditMode::NONE && p_selected && p_machine;
    BeginEdit(isChosen ? WorldBuilderEditMode::BUILD : WorldBuilderEditMode::NONE);
    if (isChosen) {
        actionFrame = Clock::frame();
        GenerateNewActionMachine(*p_machine, true);
    }
    HoldPanelInput(isChosen);
}

// Picks up the machine from the platform, or makes it from its saved form. One that stands in the realm remains there until the new one is placed.
void BuilderMachineProcess::GenerateNewActionMachine(const MachineInventoryItem& p_item, bool p_startDrag) {
    Ref<WorldBlockGroup> machine = handlerObject->GetTrackObject(p_item.id).As<WorldBlockGroup>();
    if (machine && Contains(allGroups, machine)) {
        actionObject = machine;
        isNewObject = false;
    } else {
        machine = WorldBlockGroup::GenerateGroup(p_item.data, PlayerManager::userName(), container, false);
        if (!machine) return;
        machine->nId = p_item.id;
        machine->object().SetRotation({});
        HoldMachine(*machine);
    }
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
    RemoveFromRealm(p_machine);
    WorldBlockGroup& machine = *WorldBlockGroup::GenerateGroup(data, PlayerManager::userName(), container, false);
    machine.nId = id;
    machine.object().SetPlace(position, {});
    return machine;
}

Ref<WorldBlockGroup> BuilderMachineProcess::FindInRealm(const WorldBlockGroup& p_held) const {
    const Ref<WorldObject> known = handlerObject->GetTrackObject(p_held.nId);
    return known.Get() == &p_held ? nullptr : known.As<WorldBlockGroup>();
}

// The machine remains one of the player's saved machines.
void BuilderMachineProcess::RemoveFromRealm(WorldBlockGroup& p_machine) {
    worldController->handlerMachine->ResetMachineForBuilder(&p_machine);
    handlerBuilder->DestroyGroup(&p_machine);
}

// A machine that is dragged back into the panel is put away: it is still one of the player's saved machines, in the form in which it was saved.
void BuilderMachineProcess::PutAway() {
    const Ref<WorldBlockGroup> machine = actionObject.As<WorldBlockGroup>();
    if (!machine) return BuilderBaseProcess::PutAway();
    if (const Ref<WorldBlockGroup> standing = FindInRealm(*machine)) RemoveFromRealm(*standing);
    if (isNewObject) return;
    ClearCurrentActionObject();
    GiveBack({machine});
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
        ClearCurrentActionObject();
        NotificationDialogManager::Withdraw(question);  // an earlier one may still wait
        question = NotificationDialogMessageDAO::GetNewDAO();
        question->SetContent("MODIFY PROJECT", "Are you sure you want to modify this project?", "YES", "NO").SetLockScreen(true);
        question->SetDataObject(machine).SetYesCallBack(Call<&BuilderMachineProcess::OnMoveMachineToEditMode>(this));
        NotificationDialogManager::ShowMessage(question);
        return machine;
    }
    return nullptr;
}

bool BuilderMachineProcess::OnMoveMachineToEditMode(NotificationDialogMessageDAO& p_dialog) {
    const auto standing = p_dialog.dataObject.As<WorldBlockGroup>();
    if (!standing || !isInBuilderMode) return true;  // the question may have waited behind other news until the builder was closed
    WorldBlockGroup& machine = TakeBack(*standing);
    SnapObjectToGrid(machine, machine.object().position(), true);
    HoldMachine(machine);
    AddCurrentActionObject();
    return true;
}

// ---- The platform between two visits

int BuilderMachineProcess::CountInUse(const std::string& p_item) const {
    std::ptrdiff_t count = 0;
    for (const WorldBlockObject& block : LiveList(allObjects)) count += block.itemVO && block.itemVO->id == p_item;
    for (const WorldBlockGroup& group : LiveList(allGroups)) count -= std::ranges::count(SavedParts(group.nId), p_item);
    return static_cast<int>(count);
}

// Also stores the machines that the server has not confirmed yet, since the game or the connection may end before it does.
void BuilderMachineProcess::StorePlatform() const {
    Value::List groups;
    for (const WorldBlockGroup& group : LiveList(allGroups))
        if (!IsSaved(group)) groups.push_back(group.Save());
    for (const Announcement& announcement : announced) {
        const auto sent = announcement.machine ? PlayerManager::machineInventory().GetMachine(announcement.machine->nId) : nullptr;
        if (!sent || sent == announcement.before) continue;
        Table machine = ParseJson(sent->data).As<Table>();
        machine[Key::POSITION] = WorldHelper::RoundVector3(announcement.place);
        groups.push_back(machine);
    }
    FileWriter::Write(PlatformFile(), ToJson(groups));
}

// The parts come out of the inventory. Those that the player has used up meanwhile are missing from the groups.
void BuilderMachineProcess::RestorePlatform() {
    FileWriter::Finish();
    if (!Files::Exists(PlatformFile())) return;
    PlayerInventory& inventory = PlayerInventory::instance();
    const Value groups = ParseJson(Files::Read(PlatformFile()));
    for (const Value& data : groups.As<Value::List>()) {
        const Ref<WorldBlockGroup> group = WorldBlockGroup::GenerateGroup(data.As<Table>(), PlayerManager::userName(), container, false);
        if (!group) continue;
        AddGroup(group);
        if (PlayerManager::machineInventory().HasMachine(group->nId)) handlerObject->TrackObject(group);
        inventory.AddItems(SavedParts(group->nId));  // a part of one saved machine may be in another group
    }
    for (const Ref<WorldBlockObject>& block : WorldBlockObject::Blocks(allObjects))
        if (inventory.HasItem(block->itemVO, 1)) inventory.RemoveItem(block->itemVO, 1, false);
        else DestroyObject(block, false, false);
}

}  // namespace game
