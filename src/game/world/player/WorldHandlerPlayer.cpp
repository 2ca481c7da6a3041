/*
 * Builds and runs the avatars of a realm, from creation to removal. GeneratePlayer makes an avatar
 * hidden and without physics; InitMainPlayerReady then reveals the local player, and
 * UpdatePlayerReady a remote one. For remote users, UpdatePlayer turns changed server variables
 * into calls on the avatar and the pet and machine handlers. An avatar whose user leaves moves
 * from remotePlayers to npcPlayers, where UpdateNPCPlayers disposes of it frame by frame. The main
 * player has to exist before OnWorldReady, which uses it without a check and gives back the
 * control that GenerateMainPlayer locked.
 */
#include "game/world/player/WorldHandlerPlayer.h"

#include <algorithm>
#include <limits>

#include "engine/data/EnumTable.h"
#include "engine/data/StoredSettings.h"
#include "engine/input/Input.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/avatar/Expression.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterBaseInput.h"
#include "game/character/CharacterLocomotion.h"
#include "game/character/camera/FreeLookCam.h"
#include "game/character/dive/WorldDiveController.h"
#include "game/character/dive/WorldDivePlayerController.h"
#include "game/core/DbLog.h"
#include "game/core/GameConfig.h"
#include "game/core/WorldEventId.h"
#include "game/core/WorldUIEventId.h"
#include "game/data/ActionRecords.h"
#include "game/data/PlayerLookup.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/SFSCommand.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/SFSVariable.h"
#include "game/net/handlers/SFSHandlerMessage.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/net/sync/SFSSyncPlayerUVTransform.h"
#include "game/progression/loot/LootManager.h"
#include "game/world/objects/machines/WorldHandlerMachine.h"
#include "game/world/player/AvatarShadow.h"
#include "game/world/player/TerraformGlove.h"
#include "game/world/player/WorldCharacterBotInput.h"
#include "game/world/player/WorldHandlerPet.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerRoom.h"
#include "game/world/realm/WorldHandlerTerrain.h"
#include "game/world/social/WorldRoomProcess.h"

namespace game {

REGISTER(WorldHandlerPlayer)

void WorldHandlerPlayer::AddEvents() {
    RealmPlayers::AddEvents();
    // SendCharacterAction dispatches this event itself when it processes locally, so the main
    // player's own gesture runs through the handler that looks players up by name.
    Listen(WorldEventId::COMMAND_CHARACTER_ACTION, Call<&WorldHandlerPlayer::EventCommandCharacterAction>(this));
    Listen(PlayerManager::EVENT_UPDATE_AVATAR, Call<&WorldHandlerPlayer::EventUpdatePlayerAvatar>(this));
    Listen(PlayerManager::EVENT_CHANGE_AVATAR_NAME, Call<&WorldHandlerPlayer::EventUpdatePlayerAvatarName>(this));
    Listen(WorldEventId::TRIGGER_LOCK_POSITION, Call<&WorldHandlerPlayer::EventPlayerLockPosition>(this));
    Listen(WorldEventId::TRIGGER_UNLOCK_POSITION, Call<&WorldHandlerPlayer::EventPlayerUnlockPosition>(this));
    Listen(AnswerTo(SFSCommand::PROCESS_PLAYER_LOCK_POSITION), Call<&WorldHandlerPlayer::EventExtensionPlayerLockPosition>(this));
    Listen(WorldEventId::TRIGGER_HOLD_ITEM, Call<&WorldHandlerPlayer::EventPlayerHoldItem>(this));
    Listen(WorldEventId::TRIGGER_UNHOLD_ITEM, Call<&WorldHandlerPlayer::EventPlayerUnholdItem>(this));
    Listen(AnswerTo(SFSCommand::PROCESS_PLAYER_HOLD_ITEM), Call<&WorldHandlerPlayer::EventExtensionPlayerHoldItem>(this));
    Listen(WorldEventId::TRIGGER_ACTION_ON_HOLD_ITEM, Call<&WorldHandlerPlayer::EventPlayerActionOnHoldItem>(this));
    Listen(LootManager::EVENT_GET_LOOTING_REWARD, Call<&WorldHandlerPlayer::EventGetLootingReward>(this));
    Listen(WorldEventId::TEST_SPAWN_PLAYER, Call<&WorldHandlerPlayer::EventTestSpawnPlayer>(this));
}

void WorldHandlerPlayer::OnWorldReady() {
    RealmPlayers::OnWorldReady();
    // Ranking the shadows twice a second is enough for walking players, and saves sorting them in
    // each frame.
    CallRepeatedly(0.5f, 0.5f, Call<&WorldHandlerPlayer::ChooseShadows>(this));
    // Releases the lock that GenerateMainPlayer took. The same object has to be passed both times,
    // since it identifies who holds the lock.
    mainPlayer->input()->LockControl(*this, false);
    mainPlayer->SetTerrain(worldController->handlerTerrain->voxelTerrain);
    AddPresentUsers();
    worldController->handlerRoom->CheckInitIdleUsers();
    UnpackFood();
}

void WorldHandlerPlayer::OnFrame() {
    // Until the handler is ready, avatars of users who have left stay in npcPlayers even when
    // their time is up; the first frame after that catches up.
    if (!isReady()) return;
    UpdateNPCPlayers();
    LootManager::CheckDailyReward();
    UpdateLoot();
}

void WorldHandlerPlayer::CallDestroy() {
    // Routines are stopped first, so that none goes on handing out loot while the loop below
    // credits it. The loop asks for the front entry again and again, so it ends only because
    // CollectLoot takes its reward out of the list. CollectLoot receives the reward by value,
    // which keeps it alive after that removal.
    StopRoutines();
    while (!uncollectedLoot.empty()) CollectLoot(uncollectedLoot.front());
    RealmPlayers::CallDestroy();
}

// Yields null at whichever step fails: no world controller, no room handler, or a room info of
// another type than WorldRoomProcess. Callers have to test the result.
Ref<WorldRoomProcess> WorldHandlerPlayer::roomProcess() const {
    const Ref<WorldHandlerRoom> rooms = worldController ? worldController->handlerRoom : nullptr;
    return rooms ? rooms->roomInfo.As<WorldRoomProcess>() : nullptr;
}

// ---- The main player

WorldPlayerController& WorldHandlerPlayer::GeneratePlayer(const Ref<SceneObject>& p_template, const std::string& p_prefix,
                                                          const Shared<UserData>& p_user) {
    // The template must carry a WorldPlayerController, as the result is dereferenced unchecked.
    WorldPlayerController& player = *p_template->Instantiate().Get<WorldPlayerController>();
    player.object().name = p_prefix + p_user->username;
    player.SetUserData(p_user);
    player.SetWorldController(*worldController);
    // Physics stays off while the avatar is hidden, so that it neither falls nor pushes anybody
    // before it has its place. Whoever reveals the avatar has to switch both back on.
    player.EnablePhysics(false);
    player.HideCharacter();
    player.GenerateObjectPlayer();
    return player;
}

// Every realm resets the flag. It would otherwise turn some later walk through a door into a dive.
static bool TakeIsFromAtlas() {
    // The flag is consumed by reading it: a 1 is answered with true and stored as 0, so a second
    // call gives false. Nothing is written or saved when it was not set.
    if (StoredSettings::GetInt(WorldDiveController::FROM_ATLAS_SETTING) != 1) return false;
    StoredSettings::Set(WorldDiveController::FROM_ATLAS_SETTING, 0);
    StoredSettings::SaveInBackground();
    return true;
}

WorldPlayerController& WorldHandlerPlayer::GenerateMainPlayer(bool p_withDiveControl) {
    const Shared<PlayerData>& me = PlayerManager::playerData();
    const WorldRoomVO& room = *WorldRoomManager::currentRoom;
    // TakeIsFromAtlas has to stand first. With p_withDiveControl in front, a false there would
    // skip the call and leave the flag at 1 for a later realm. As it is, a flag of 1 without dive
    // control gives the normal prefab and a flag of 0. A room without a diver prefab also falls
    // back to the normal one.
    const bool isDiving = TakeIsFromAtlas() && p_withDiveControl && room.playerDiverPrefab;
    mainPlayer = &GeneratePlayer(isDiving ? room.playerDiverPrefab : room.mainPlayerPrefab, "MainPlayer_", me);
    mainPlayer->LoadCharacter(me->avatarData);
    mainPlayer->AddUIHandler();
    // Control stays locked until OnWorldReady, so that the player cannot walk about in a realm
    // that is still being built.
    mainPlayer->input()->LockControl(*this);
    if (isDiving) {
        // Needs a WorldDivePlayerController on the diver prefab; the next line uses it unchecked.
        mainPlayerDiver = mainPlayer->object().Get<WorldDivePlayerController>();
        mainPlayerDiver->SetUserData(me);
    }
    return *mainPlayer;
}

void WorldHandlerPlayer::InitMainPlayerReady() {
    const Shared<PlayerData>& me = PlayerManager::playerData();
    // The transform is synced before the ready flag goes out, because other clients react to the
    // flag by snapping the avatar to its user and showing it.
    mainPlayer->AddSyncTransform<SFSSyncPlayerUVTransform>(me->username, true)->ForceSyncData();
    const Shared<WorldSubRoomInfo> subRoom = worldController->currentSubRoom();
    Table variables = me->DefaultInfoToUserVariables();
    // Sub room and ready flag travel in one update. UpdatePlayerReady on the other clients reads
    // the sub room first, so a flag sent ahead of it could show the avatar in the wrong one.
    // Without a current sub room, the id "main" is sent.
    variables[SFSVariable::SUB_ROOM] = subRoom ? subRoom->id : "main";
    variables[SFSVariable::IS_READY] = true;
    SFSManager::handlerUser().UpdateUserVariables(variables);
    mainPlayer->currentSubRoom = subRoom;
    mainPlayer->EnablePhysics(true);
    mainPlayer->ShowCharacter();
}

void WorldHandlerPlayer::TeleportMainPlayer(const SpawnPoint& p_point) {
    // Moving comes first, since it also takes the player out of a seat or machine, and the camera
    // is placed last, from the final position and rotation.
    SetPlayerPosition(FindFreePosition(p_point.position, GetOtherPositions()));
    SetPlayerRotation(p_point.rotation);
    mainPlayer->locomotion()->StopMovement(true);
    Input::SettleAxes();  // the smoothed axes would let the player run on for a moment, into whoever stands there
    worldController->mainCam->JumpBehind(mainPlayer->object());
    StepAsideLater();
}

// Two players who arrive at the same moment do not know each other's place yet, and may stand in each other. A second later the one who logged in
// last steps aside.
void WorldHandlerPlayer::StepAsideLater() {
    constexpr float SECONDS = 1;
    // The arrival point is captured by value now, because StepAside compares it with where the
    // player stands a second later.
    CallLater(SECONDS, {this, [this, arrival = mainPlayer->object().position()] { StepAside(arrival); }});
}

void WorldHandlerPlayer::StepAside(const Vector3& p_arrival) {
    // A player who has sat down or boarded a machine meanwhile is left alone: SetPlayerPosition
    // would pull them out again.
    if (!mainPlayer || mainPlayer->isInLockPosition() || mainPlayer->isInsideCockpit()) return;
    const Vector3 place = mainPlayer->object().position();
    // Height is ignored. Someone who slid 4 metres down and 1 metre across has a flat distance of
    // 1 and still counts as standing at the arrival point; 2 metres across counts as having walked
    // on.
    const bool hasGoneOn = (place - p_arrival).flat().length() > 1.5f;  // rather than slid down a slope
    // Only players with a lower id can make this one move, which keeps both from jumping at once.
    // If ids 12 and 30 share a spot, the client of 30 finds 12 in its list and moves, while the
    // client of 12 does not see 30 there and stays. An unchanged position means that the place is
    // free.
    if (hasGoneOn || FindFreePosition(place, GetOtherPositions(true)) == place) return;
    // The new place is chosen with everybody in mind, later arrivals included. The check then
    // repeats after another second, as others may have moved at the same time, and ends once the
    // place is free or the player walks away.
    SetPlayerPosition(FindFreePosition(place, GetOtherPositions()));
    StepAsideLater();
}

void WorldHandlerPlayer::SetPlayerPosition(const Vector3& p_position) const {
    // A null target stands for the main player, see GetTarget. The position is set after leaving
    // the seat and the machine, so that it overrides wherever those put the player.
    if (mainPlayer->isInLockPosition()) EventManager::DispatchEvent(WorldEventId::TRIGGER_UNLOCK_POSITION, nullptr, nullptr, true);
    if (mainPlayer->isInsideCockpit()) worldController->handlerMachine->MoveMainPlayerOutVehicle();
    mainPlayer->object().SetPosition(p_position);
}

void WorldHandlerPlayer::SetPlayerRotation(const Quaternion& p_rotation) const {
    mainPlayer->object().SetRotation(p_rotation);
    if (const Ref<RigidBody> body = mainPlayer->locomotion()->rigid) body->TurnTo(p_rotation);  // replaces a turn that is still to come
}

// The positions of the other players in the current sub room. They are read from the variables, since the avatars may be hidden or not exist yet.
std::vector<Vector3> WorldHandlerPlayer::GetOtherPositions(bool p_onlyEarlier) const {
    const Shared<ServerRoom> room = SFSManager::currentRoom();
    if (!room) return {};
    // The bound is exclusive: with an own id of 30, ids up to 29 are taken. Otherwise the largest
    // int lets practically everybody through.
    const int end = p_onlyEarlier ? PlayerManager::playerData()->id : std::numeric_limits<int>::max();
    std::vector<Vector3> positions;
    for (const Shared<ServerUser>& user : room->users) {
        // Compares with the sub room of the world controller, not the one stored in the main
        // player's avatar. In SwitchSubRoom the avatar is switched only after the teleport, so the
        // controller's must be up to date by then.
        const bool isHere = worldController->handlerRoom->GetSubRoom(SFSExtensions::GetSubRoom(*user)) == worldController->currentSubRoom();
        const std::optional<Vector3> position = SFSExtensions::GetPosition(*user);
        // A user who has not sent a position yet is left out, which is why StepAside looks again
        // later.
        if (isHere && position && !user->isItMe && user->id < end) positions.push_back(*position);
    }
    return positions;
}

void WorldHandlerPlayer::SwitchSubRoom(const Shared<WorldSubRoomInfo>& p_room) {
    DbLog::Log(Text("Main player changed subroom: ", p_room->id, " / temp: ", p_room->isTempRoom ? "True" : "False"));
    // A temporary sub room has no arrival point here: the player stays where they are.
    if (!p_room->isTempRoom) TeleportMainPlayer(worldController->handlerRoom->roomInfo->GetSpawnPositionFromPreviousSubRoom());
    mainPlayer->SwitchSubRoom(p_room);
    // The remote avatars follow after the main player has switched, so that they are judged
    // against the new sub room.
    for (WorldPlayerController& player : LiveList(remotePlayers)) player.ReloadSubRoom();
}

void WorldHandlerPlayer::SendPlayerInGame(const std::string& p_gameId) const {
    SFSManager::handlerUser().SendExtPlayerInGame(p_gameId, mainPlayer->object().position(), mainPlayer->object().rotation());
}

// ---- Finding players

Ref<WorldPlayerController> WorldHandlerPlayer::GetNPCPlayer(const std::string& p_userName) const { return FindPlayerOf(npcPlayers, p_userName); }

Ref<WorldPlayerController> WorldHandlerPlayer::GetPlayer(const std::string& p_userName, bool p_includeLeaving) const {
    // Somebody who leaves and returns within two seconds has two avatars for a moment. The present
    // one wins over the leaving one.
    const Player present = GetPlayer(p_userName);
    return present || !p_includeLeaving ? present : GetNPCPlayer(p_userName);
}

// Names are compared byte by byte, whatever the locale, and bots do not count: no other client knows them.
bool WorldHandlerPlayer::GetIsFirstPlayer() const {
    // By bytes, capitals precede small letters: "Zoe" (Z is 90) comes before "adam" (a is 97).
    // Clients must agree on this order, or two of them could both take themselves for the first.
    for (const WorldPlayerController& player : LiveList(remotePlayers))
        if (!player.userData->isBot && player.userData->username < PlayerManager::userName()) return false;
    return true;
}

// ---- Users entering and leaving

WorldPlayerController& WorldHandlerPlayer::GenerateRemotePlayer(const Shared<UserData>& p_user, bool p_addToList) {
    constexpr float MASS = 0.1f;  // kilograms; a heavier one would press a machine that is parked on them into the ground
    WorldPlayerController& player = GeneratePlayer(WorldRoomManager::currentRoom->remotePlayerPrefab, "RemotePlayer_", p_user);
    player.locomotion()->SetRemoteCharacter(true);
    player.locomotion()->rigid->mass = MASS;
    // A bot has no user on the server whose transform could be followed.
    if (!p_user->isBot) player.AddSyncTransform<SFSSyncPlayerUVTransform>(p_user->username, false);
    // An avatar kept off the list is skipped by the loops over remotePlayers, such as those for
    // range and shadows, so the caller has to look after it.
    if (!p_addToList) return player;
    remotePlayers.push_back(&player);
    EventManager::DispatchEvent(WorldEventId::UPDATE_REMOTE_PLAYER_LIST, remotePlayers);
    return player;
}

void WorldHandlerPlayer::EventTestSpawnPlayer(int p_count, bool p_near) {
    constexpr int ROUNDS = 15;
    const float spread = p_near ? 100 : 1000;
    for (int i = 0; i < p_count; ++i) {
        // No variables arrive for a bot, so the steps that UpdatePlayer would trigger are called
        // directly, in the same order: avatar first, then ready.
        WorldPlayerController& bot = GenerateRemotePlayer(PlayerManager::AddUser(PlayerManager::GenerateRandomBotUser()));
        bot.object().SetPosition(GetRandomValidPosition(ROUNDS, mainPlayer->object().position(), spread));
        UpdatePlayerAvatar(bot);
        UpdatePlayerReady(bot);
        bot.AddCharacterInput<WorldCharacterBotInput>();
    }
}

void WorldHandlerPlayer::RemoveRemotePlayer(const Ref<WorldPlayerController>& p_player) {
    constexpr float SECONDS_STILL_SEEN = 2;
    if (!p_player) return;
    if (const auto process = roomProcess()) process->RemovePlayer(p_player);
    // Someone who leaves at second 100 is kept until second 102; the first frame from then on
    // removes the avatar, unless the user is idle.
    p_player->timerCheckRemove = Clock::realTime() + SECONDS_STILL_SEEN;
    p_player->StopFollowingUser();
    // The avatar leaves its machine before its own machines are removed, so that it is not sitting
    // in one that vanishes.
    worldController->handlerMachine->MovePlayerOutVehicle(p_player);
    worldController->handlerMachine->RemoveAllMachines(*p_player);
    npcPlayers.push_back(p_player);
    std::erase(remotePlayers, p_player);
    EventManager::DispatchEvent(WorldEventId::UPDATE_REMOTE_PLAYER_LIST, remotePlayers);
}

void WorldHandlerPlayer::UpdateNPCPlayers() {
    std::erase_if(npcPlayers, [this](const Ref<WorldPlayerController>& p_player) {
        // The reference turns null when the avatar was destroyed elsewhere; then just the entry
        // goes.
        if (!p_player) return true;
        const Shared<UserData> user = p_player->userData;
        // An idle user's avatar stays however long ago its time ran out. One without user data is
        // removed at once.
        if (user && (user->isIdlePlayer || Clock::realTime() < p_player->timerCheckRemove)) return false;
        RemoveNPCPlayer(*p_player);
        return true;
    });
}

// A user who has come back meanwhile shares the record with the new avatar, so it stays.
void WorldHandlerPlayer::RemoveNPCPlayer(WorldPlayerController& p_player) const {
    const Shared<UserData> user = p_player.userData;
    if (user && !GetRemotePlayer(user->username)) PlayerManager::RemoveUser(user);
    // The item is let go while the avatar still exists to be asked for it.
    DropHoldItem(p_player);
    p_player.CallDestroy();
}

void WorldHandlerPlayer::CheckPlayersOutOfRange() {
    constexpr float INTERVAL = 2, RANGE = 150;  // seconds, metres
    if (!mainPlayer || Clock::realTime() - lastCheckPlayers < INTERVAL) return;
    lastCheckPlayers = Clock::realTime();
    for (WorldPlayerController& player : LiveList(remotePlayers)) {
        const Vector3 position = player.syncTransform ? player.syncTransform->lastPos : player.object().position();  // a hidden one stands still
        // Height does not count, so a player flying 200 metres straight above is in range, while
        // one at exactly 150 metres along the ground is hidden. ReloadSubRoom is used rather than
        // simply showing the avatar, because a near player may still be in another sub room.
        if ((position - mainPlayer->object().position()).flat().length() < RANGE) player.ReloadSubRoom();
        else player.Hide();
    }
}

void WorldHandlerPlayer::ChooseShadows() const {
    constexpr std::size_t DETAILED_SHADOWS = 3;  // number of remote players, the nearest ones
    if (!mainPlayer) return;
    // A multimap sorts by distance and keeps equal ones. A plain map would drop the second of two
    // avatars at the same distance, and its shadow would keep an outdated setting.
    std::multimap<float, AvatarShadow*> byDistance;
    for (const WorldPlayerController& player : LiveList(remotePlayers))
        if (const Ref<AvatarShadow> shadow = player.object().Get<AvatarShadow>(); shadow && shadow->isOn())
            byDistance.emplace(Distance(player.object().position(), mainPlayer->object().position()), shadow.Get());
    // With distances of 4, 9, 9 and 20 the ranks are 0 to 3, so the first three shadows become
    // detailed and the one at 20 is set to plain. Shadows that are off were left out above and
    // take up no rank.
    std::size_t rank = 0;
    for (const auto& [distance, shadow] : byDistance) shadow->SetDetailed(rank++ < DETAILED_SHADOWS);
}

// ---- User variables

// Seats and held items need the model, so they come last. Most updates only carry movement, which the transform sync reads.
void WorldHandlerPlayer::UpdatePlayer(WorldPlayerController& p_player, const ServerUser& p_user, const Names& p_changed) {
    // Each variable tested below has to be listed here too. Otherwise a change that arrives alone
    // would be dropped by the early return.
    static constexpr std::string_view HANDLED[] = {SFSVariable::SUB_ROOM,      SFSVariable::AVATAR,    SFSVariable::NAME,
                                                   SFSVariable::LEVEL,         SFSVariable::IS_READY,  SFSVariable::USERS,
                                                   SFSVariable::LOCK_DATA,     SFSVariable::HOLD_DATA, SFSVariable::USER_MACHINES,
                                                   SFSVariable::USING_MACHINE, SFSVariable::PET};
    if (std::ranges::find_first_of(p_changed, HANDLED) == p_changed.end()) return;
    const auto hasChanged = [&](std::string_view p_name) { return Contains(p_changed, p_name); };
    // Sub room, looks and name precede the ready step, so that the avatar is already right when it
    // is shown.
    if (hasChanged(SFSVariable::SUB_ROOM)) UpdatePlayerSubRoom(p_player);
    if (hasChanged(SFSVariable::AVATAR)) UpdatePlayerAvatar(p_player);
    if (hasChanged(SFSVariable::NAME)) UpdatePlayerName(p_player);
    if (hasChanged(SFSVariable::LEVEL)) p_player.userData->LoadLevelFromSFS();
    // The changed name alone is not enough: the flag may have changed to false, so its present
    // value is read as well.
    if ((hasChanged(SFSVariable::IS_READY) || hasChanged(SFSVariable::USERS)) && SFSExtensions::GetIsReady(p_user)) UpdatePlayerReady(p_player);
    if (hasChanged(SFSVariable::LOCK_DATA)) ReloadPlayerLockPosition(p_player.object(), SFSExtensions::GetLockPosition(p_user));
    if (hasChanged(SFSVariable::HOLD_DATA)) ReloadPlayerHoldItem(p_player.object(), SFSExtensions::GetHoldItem(p_user));
    if (hasChanged(SFSVariable::PET)) worldController->handlerPet->EventPetVariableUpdate(p_player.userData, p_user);
    WorldHandlerMachine& machines = *worldController->handlerMachine;
    // A missing list counts as an empty one, so the player then has no machines.
    if (hasChanged(SFSVariable::USER_MACHINES)) machines.ReloadPlayerMachines(p_player, SFSExtensions::GetMachineList(p_user).value_or(Names()));
    if (hasChanged(SFSVariable::USING_MACHINE)) machines.ReloadUsingMachine(&p_player, SFSExtensions::GetUsingMachine(p_user));
}

void WorldHandlerPlayer::UpdatePlayerSubRoom(WorldPlayerController& p_player) const {
    WorldRoomInfo& content = *worldController->handlerRoom->roomInfo;
    const Shared<ServerUser> user = p_player.userData->sfsUser;
    // Without a server user, there is no variable to read, and the avatar goes to the main room.
    if (!user) return p_player.SwitchSubRoom(content.GetMainRoom());
    const std::string id = SFSExtensions::GetSubRoom(*user);
    DbLog::Log(Text("Player ", p_player.object().name, " change sub room: ", id));
    p_player.SwitchSubRoom(content.GetSubRoom(id));
}

void WorldHandlerPlayer::UpdatePlayerAvatar(WorldPlayerController& p_player) {
    // The record is refreshed first, because both branches below take the looks from it. A model
    // that exists is altered in place; otherwise this starts the first load.
    p_player.userData->LoadAvatarFromSFS();
    if (p_player.isModelLoaded()) p_player.UpdateCharacter(p_player.userData->avatarData);
    else p_player.LoadCharacter(p_player.userData->avatarData);
}

void WorldHandlerPlayer::ShowLoginNames(bool p_areShown) {
    GameConfig::SHOW_USERNAME = p_areShown;
    // Searches the scene instead of the lists, so that the main player and those who are leaving
    // change too.
    for (const Ref<WorldPlayerController>& player : SceneObject::FindAll<WorldPlayerController>()) player->ReloadName();
}

void WorldHandlerPlayer::UpdatePlayerReady(WorldPlayerController& p_player) const {
    // May run more than once for the same avatar, since a change of the users variable triggers it
    // again while the user is ready. What is added here must bear repetition.
    UpdatePlayerSubRoom(p_player);
    p_player.SnapToUser();
    p_player.userData->LoadNameFromSFS();
    p_player.userData->LoadIsReadyFromSFS();
    p_player.ShowCharacter();
    // Physics would work against a seat or cockpit that holds the avatar in place, so it stays off
    // there.
    if (!p_player.isInLockPosition() && !p_player.isInsideCockpit()) p_player.EnablePhysics(true);
    p_player.AddUIHandler();
    if (const auto process = roomProcess()) process->AddPlayer(&p_player);
    if (!p_player.userData->isBot) EventManager::DispatchEvent(WorldEventId::REMOTE_PLAYER_READY);
}

void WorldHandlerPlayer::EventUpdatePlayerAvatar(const UserData& p_user) const {
    // Uses the looks already in the record, whereas UpdatePlayerAvatar first loads them from the
    // server variables. A user without an avatar here is ignored.
    if (const Ref<WorldPlayerController> player = GetPlayer(p_user.username)) player->UpdateCharacter(p_user.avatarData);
}

void WorldHandlerPlayer::EventUpdatePlayerAvatarName() const { mainPlayer->ReloadName(); }

// ---- Gestures

void WorldHandlerPlayer::SendCharacterAction(const Shared<CharacterActionDAO>& p_action, bool p_processLocal) {
    // The own avatar reacts at once, without waiting for the server. Pass false if it already
    // shows the gesture.
    if (p_processLocal) EventManager::DispatchEvent(WorldEventId::COMMAND_CHARACTER_ACTION, p_action);
    SFSManager::handlerMessage().SendCharacterAction(*p_action);
}

void WorldHandlerPlayer::SendCharacterAction(const std::string& p_action, const std::string& p_data, bool p_processLocal) {
    const auto action = CharacterActionDAO::GetNewDAO();
    action->Set(PlayerManager::userName(), p_action);
    action->SetData(p_data);
    SendCharacterAction(action, p_processLocal);
}

void WorldHandlerPlayer::EventCommandCharacterAction(const Shared<CharacterActionDAO>& p_action) const {
    const Ref<WorldPlayerController> player = GetPlayer(p_action->user);
    // A gesture for an avatar whose model is still loading is dropped, not kept for later.
    if (!player || !player->isModelLoaded()) return;
    // The text "1" means on, and anything else, even an empty text, means off. The glove component
    // is added at first use.
    if (p_action->action == CharacterActionDAO::TERRAFORM) player->object().GetOrAdd<TerraformGlove>().EquipGauntlet(p_action->data == "1");
    if (p_action->action == CharacterActionDAO::PARACHUTE) player->ShowParachute(p_action->data == "1");
    if (p_action->action != CharacterActionDAO::DO_EXPRESSION) return;
    // The data is the number of the expression as text. It is compared as text rather than
    // converted, so "07" or a word matches nothing and leaves the face as it is.
    for (int number = 0; number < VALUE_COUNT<Expression>; ++number)
        if (p_action->data == ToText(number)) player->character->modelController->SetExpression(static_cast<Expression>(number));
}

SceneObject& WorldHandlerPlayer::GetTarget(const Ref<SceneObject>& p_target) const { return p_target ? *p_target : mainPlayer->object(); }

}  // namespace game
