/*
 * Creates a realm for the logged-in player on the server and prepares its room, which Open or
 * Enter then loads as a scene. Other players come in through Visit and change through Set, while
 * AnnsVariable shows what such a player has received about ann. These helpers wait for both sides
 * to catch up, so a test can check the outcome at once. The accessors world, players and ann need
 * a realm that has been entered.
 */
#pragma once

#include "engine/resources/Scenes.h"
#include "game/core/GameConfig.h"
#include "game/data/PlayerManager.h"
#include "game/data/WorldRoomManager.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "game/progression/guide/NarrativeManager.h"
#include "game/world/player/WorldHandlerPlayer.h"
#include "game/world/player/WorldPlayerController.h"
#include "game/world/realm/WorldController.h"
#include "game/world/realm/WorldHandlerRoom.h"
#include "support/GameSession.h"
#include "support/Make.h"

namespace game {

// Ann is in the real realm scene, in a public realm of her own. Its content is the template Tests/Realm.
class RealmSession : public GameSession {
protected:
    RealmSession() {
        GameConfig::Initialise();
        Login();
        NarrativeManager::MarkAllSeen();
        PlayerManager::playerData()->SetAvatarData(PlayerManager::GenerateRandomAvatarData());
        SFSManager::handlerWorld().SendExtCreateWorld("ItemCreateWorld", {.name = "Home", .view = 3});
        // The answer has to be in before the lines below take the player's first world.
        RunUntilAnswered(SFSCommand::WORLD_CREATE_WORLD);
        room = WorldRoomManager::GetPlayerRealmRoom();
        room->SetWorldDAO(PlayerManager::playerData()->GetFirstWorld());
        room->worldPath = "Tests/Realm";
    }
    ~RealmSession() override { SceneObject::Scene().DestroyChildren(); }

    void Open() {
        // The room is chosen before the scene that shows it is loaded.
        WorldRoomManager::SetNextRoom(room);
        Scenes::Load("ScreenWorld");
        Frame::Run(0.02f);
    }
    void Enter() {
        Open();
        // The instance is tested first because world() dereferences it, and it can still be null
        // while the scene starts.
        ASSERT_TRUE(RunUntil([] { return WorldController::instance && world().isReady; }));
    }

    // Lets another player enter as a real client would, with additional variables.
    void Visit(TestPlayer& p_visitor, const Vector3& p_position, const Table& p_variables = {}) {
        Table variables{{"a", PlayerManager::GenerateRandomAvatarData()->ToSFSObject()}, {"i", 1.0}, {"p", p_position}, {"sr", "main"}, {"rd", true}};
        // Given variables replace the defaults of the same name, so {"sr", "x"} takes the place of
        // "main".
        for (const auto& [name, value] : p_variables) variables[name] = value;
        // Ask returns once the server has answered, so the visitor's variables are sent after the
        // request to join.
        p_visitor.Ask("player.joinPlayerWorld", {{"id", room->worldId()}});
        Set(p_visitor, variables);
    }
    void Set(TestPlayer& p_player, const Table& p_variables) {
        p_player.client.SetUserVariables(p_variables);
        // The sender settles first, so that the server has handled the variables before the local
        // game catches up with it.
        p_player.Settle();
        Settle();
    }
    const Value& AnnsVariable(TestPlayer& p_seenBy, std::string_view p_name) {
        // The reverse of the order in Set: here ann's game is the sender, and p_seenBy receives.
        // That client has to know ann already, for example by sharing her room.
        Settle();
        p_seenBy.Settle();
        return p_seenBy.client.FindUser("ann")->variables.Find(p_name);
    }

    static WorldController& world() { return *WorldController::instance; }
    static WorldHandlerPlayer& players() { return *world().handlerPlayer; }
    static WorldPlayerController& ann() { return *world().mainPlayer(); }
    static WorldPlayerController& Remote(const std::string& p_name) { return *players().GetRemotePlayer(p_name); }
    static float Away(const Component& p_player, const Vector3& p_point) { return (p_player.object().position() - p_point).flat().length(); }

    Shared<WorldRoomVO> room;
};

}  // namespace game
