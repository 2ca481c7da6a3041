// Steps that set up the beginning of a script, by calling functions of the game instead of playing it.

#include "engine/data/StoredSettings.h"
#include "engine/gameserver/ClientLink.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Described.h"
#include "engine/resources/Scenes.h"
#include "game/character/PlayerDataController.h"
#include "game/character/dive/WorldDiveController.h"
#include "game/core/EventManager.h"
#include "game/core/LayerHelper.h"
#include "game/core/SceneLoader.h"
#include "game/core/ServerConfig.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/net/SFSEventId.h"
#include "game/net/SFSExtensions.h"
#include "game/net/SFSManager.h"
#include "game/net/handlers/SFSHandlerBuddy.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/terrain/VoxelTerrainControl.h"
#include "playthrough/client/Vocabulary.h"
#include "playthrough/steps/Hands.h"

namespace playthrough {

using namespace game;

// Calls the game's managers directly, and where the effect takes time, waits until it can be
// observed. Travelling and launching a minigame pass through WaitForClouds before and after the
// load, so that two loads do not overlap. TravelTo may need the player's data, which Connect waits
// for, and DiveInto only stores a setting before it hands over to TravelTo. Teleporting stays
// within the loaded place and uses FindRoomAt to choose where the player lands.
static Task LoadScene(std::string p_scene) {
    Scenes::Load(p_scene);
    return WaitTicks(TICKS_TO_REACT);
}
STEP("load scene $scene", LoadScene)

// Logs a player in. A player without an avatar gets a random one.
static Task Connect(std::string p_userName, std::string p_password) {
    // The listener writes to this by reference, so it is declared before the listeners and
    // outlives them.
    bool isComplete = false;
    EventListeners listeners;
    // Registered before Login is called, so the answer cannot come before anyone listens.
    listeners.Add(SFSEventId::LOGIN, [&](ServerEvent& p_event) { isComplete = SFSExtensions::GetLoginStepComplete(p_event); });
    SFSManager::Login(p_userName, p_password, ServerConfig::ZONE, true);
    co_await Retry([&] { Require(isComplete, "the login is not complete"); });
    if (!PlayerManager::playerData()->hasAvatar()) {
        // The sending call takes no avatar, so the new one has to be set first.
        PlayerManager::SetAvatarData(PlayerManager::GenerateRandomAvatarData());
        SFSManager::handlerUser().SendExtPlayerUpdateAvatar();
    }
    SFSManager::handlerUser().SendDefaultUserInfo();
    SFSManager::handlerBuddy().SendMyBuddyInfo();
}
STEP("connect as $user $password", Connect)

STEP("dismiss the guide", NarrativeManager::MarkAllSeen)

// Waits until the loading screen has disappeared. The step's time limit does not apply, since the loading time is not part of the game.
static Task WaitForClouds() {
    // The loader must be absent for 5 ticks in a row. A single clear tick is not enough, as the
    // loader may appear only a moment after a load was requested.
    constexpr int MAX_TICKS = 60 * TICKS_PER_SECOND, CLEAR_TICKS = 5;
    for (int tick = 0, clear = 0; clear < CLEAR_TICKS; ++tick) {
        if (tick == MAX_TICKS) throw std::runtime_error("The clouds do not open.");
        // Any sight of the loader starts the count again: after 3 clear ticks and one with the
        // loader, 5 more are needed.
        clear = SceneObject::FindFirst<SceneLoader>() ? 0 : clear + 1;
        co_await NextTick();
    }
}

static Task TravelTo(std::string p_realm) {
    if (!WorldRoomManager::HasRoom(p_realm)) throw std::invalid_argument(Text("There is no realm ", p_realm, "."));
    const Shared<WorldRoomVO> room = WorldRoomManager::GetRoom(p_realm);
    if (room->isPlayerWorld) {
        const PlayerData& me = *PlayerManager::playerData();
        // Used only if the player has no world yet: the new one is then created with its view open
        // to friends.
        const int friends = static_cast<int>(WorldPermission::FRIENDS);
        if (!me.GetFirstWorld()) SFSManager::handlerWorld().SendExtCreateWorld("ItemCreateWorld", {.name = "Home", .view = friends});
        // The server creates the world later, so this waits until it shows up in the player's
        // data. Only then can the room be given its world, which must happen before the room is
        // loaded.
        co_await Retry([&] { Require(bool(me.GetFirstWorld()), "the player's realm has not been created"); });
        room->SetWorldDAO(me.GetFirstWorld());
    }
    co_await WaitForClouds();  // a random touch may have opened a door to another realm
    WorldRoomManager::SetNextRoom(room);
    WorldRoomManager::LoadNextRoom();
    co_await WaitForClouds();
    // Target::Me fails as long as there is no player, so the step ends only when the next one can
    // use the player.
    co_await Retry(Target::Me);
}
STEP("travel to $realm", TravelTo)

static Task LaunchGame(std::string p_game) {
    co_await WaitForClouds();
    // Selects the game and also tells whether it exists. LoadGame takes no name, so it depends on
    // this call.
    if (!GameGateway::SetPlayGame(p_game)) throw std::invalid_argument(Text("There is no minigame ", p_game, "."));
    GameGateway::LoadGame();
    co_await WaitForClouds();
}
STEP("launch $game", LaunchGame)

static Task DiveInto(std::string p_realm) {
    // Stored before the travel starts, so that it is already set while the realm loads.
    StoredSettings::Set(WorldDiveController::FROM_ATLAS_SETTING, 1);
    return TravelTo(std::move(p_realm));
}
STEP("dive into $realm", DiveInto)

// Returns the position of the target if there is room for the player, or else the nearest free one, first in front of it.
static Vector3 FindRoomAt(const Target& p_target) {
    // A bare point has no object and so no front; the world's forward direction stands in for it.
    const Vector3 middle = p_target.position(), front = p_target.isPoint() ? Vector3::FORWARD : p_target.object().forward();
    // The player's own layer is left out, or the player's body could block the spot where it
    // stands.
    const LayerMask layers = ~LayerMask{LayerHelper::LAYER_MAIN_PLAYER};
    // Searches in growing rings, from 0 to 29 m in steps of 1 m, with four spots on each: in
    // front, at both sides and behind. The first free spot is therefore on the nearest ring that
    // has one.
    for (float distance = 0; distance < 30; ++distance)
        for (const float turn : {0.f, 90.f, -90.f, 180.f}) {
            Vector3 spot = middle + Quaternion::FromEuler({0, turn, 0}) * front.flat().normalized() * distance;
            spot.y = Target::GroundHeightAt(spot);
            // Rejects ground that is much higher than the target, such as its own roof. The
            // allowance grows with the distance, to permit slopes: 0.4 m at the target, 2.4 m at a
            // distance of 4 m.
            const bool isOnTop = !p_target.isPoint() && spot.y > middle.y + 0.4f + distance / 2;
            // The sphere reaches from 0.4 to 1.6 m above the ground, so level ground does not
            // count as an obstacle. Triggers are ignored because they do not stop a body.
            if (!isOnTop && Physics::FindInSphere(spot + Vector3::UP, 0.6f, layers, Triggers::IGNORE).empty()) return spot;
        }
    throw std::runtime_error("There is no room for the player.");
}

// Teleports the player, who floats until the terrain has been built.
static Task TeleportTo(Target p_target) {
    // Both calls are made for their failure: the step goes on when the player and the target
    // exist.
    co_await Retry([&] { Target::Me(), p_target.position(); });
    const Ref<PlayerDataController> me = Target::Me().Get<PlayerDataController>();
    me->EnablePhysics(false);
    me->object().SetPosition(p_target.position());
    // Gives the terrain time to notice the new position; otherwise a finished progress from before
    // the move could end the wait below at once.
    co_await WaitTicks(TICKS_PER_SECOND / 2);
    const auto terrain = SceneObject::FindFirst<VoxelTerrainControl>();
    // A scene without such terrain has nothing to wait for.
    co_await Retry([&] { Require(!terrain || terrain->buildProgress() >= 1, "the ground is still being built"); });
    // The free spot is searched only now, because ground heights and obstacles are not reliable
    // before the terrain is complete. Physics follows last, when there is ground to stand on.
    me->object().SetPosition(FindRoomAt(p_target));
    me->EnablePhysics(true);
    co_await WaitTicks(TICKS_PER_SECOND / 2);
}
STEP("teleport to $target", TeleportTo)

static void SetLatency(int p_milliseconds) { ClientLink::addedLatency = std::chrono::milliseconds(p_milliseconds); }
STEP("latency $milliseconds ms", SetLatency)

static void GoOffline(int p_seconds) { ClientLink::offlineUntil = Time::now() + std::chrono::seconds(p_seconds); }
// Only sets the end of the offline time and returns at once, so the next steps run while the
// connection is down.
STEP("go offline for $seconds seconds", GoOffline)

// Sets a field of a component, for values that are otherwise random.
static void SetField(std::string p_name, Target p_target, int p_value) {
    // The first component that has the field gets the value, and the return ends the search there.
    // Later components with a field of the same name keep theirs.
    for (const auto& component : p_target.object().components())
        if (component->classInfo().FindField(p_name)) return component->classInfo().Read({{p_name, p_value}}, OwnFileScope(), component.get());
    throw std::invalid_argument(Text(p_target.word, " exposes no field called ", p_name, "."));
}
STEP("set field $name of $target to $value", SetField)

}  // namespace playthrough
