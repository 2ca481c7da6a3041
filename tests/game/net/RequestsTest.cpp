/*
 * Checks the requests that the handlers of SFSManager send, written as a command with JSON
 * parameters, and the order in which listeners hear of an answer. The first test calls handler
 * methods from a table and compares the text that Sent captures during the call; it needs no
 * login. The second logs in, provokes an error from the server and records who is told of it
 * first.
 */
#include <gtest/gtest.h>

#include "game/net/SFSCommand.h"
#include "game/net/handlers/SFSHandlerBuddy.h"
#include "game/net/handlers/SFSHandlerExtension.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "support/GameSession.h"

namespace game::requests_test {

class RequestsTest : public GameSession {};

TEST_F(RequestsTest, HaveTheCommandsAndParametersOfTheProtocol) {
    SFSHandlerExtension& extension = SFSManager::handlerExtension();
    SFSHandlerUser& user = SFSManager::handlerUser();
    SFSHandlerWorld& world = SFSManager::handlerWorld();
    SFSHandlerRoom& room = SFSManager::handlerRoom();
    SFSHandlerBuddy& buddy = SFSManager::handlerBuddy();
    // An empty text means that the call must send nothing, as with an empty item id. Locking a
    // position without naming an item is dropped too, yet releasing it goes out without one.
    const struct {
        std::function<void()> send;
        const char* sent;
    } cases[] = {
        {[&] { extension.SendPurchaseItem("r1", "Hat", 1); }, R"(player.purchaseItem {"ri":"r1","i":"Hat","a":1})"},
        {[&] { extension.SendUseCoin(5); }, R"(player.useCoin {"cn":5})"},
        {[&] { extension.SendUseItem(""); }, ""},
        {[&] { extension.SendAnalytics("jump"); }, R"(tk.an {"n":"jump"})"},
        {[&] { extension.SendRegister("ann", "secret", "a@b.c", "Ann", "", -1); },
         R"(user.register {"username":"ann","password":"secret","email":"a@b.c","name":"Ann","code":"","age":-1})"},
        {[&] { user.SendExtPlayerLockPosition(true); }, ""},
        {[&] { user.SendExtPlayerLockPosition(false); }, R"(wp.plLockpos {"trg":false})"},
        {[&] { user.SendExtPlayerLockPosition(true, "bench"); }, R"(wp.plLockpos {"trg":true,"lkdt":{"ii":"bench"}})"},
        {[&] { user.SendExtPlayerHoldItem(true); }, ""},
        {[&] { user.SendExtPlayerOutGame(); }, ""},
        {[&] {
             // The place 1, 2, 3 becomes x, y and z. The empty braces at the end give the default
             // rotation, sent as the identity quaternion 0, 0, 0, 1.
             user.SendExtUpdateAndSpawnMachine("m", "", {1}, {1, 2, 3}, {});
         },
         R"(wp.updateSpawnMachine {"id":"m","ac":1,"x":1,"y":2,"z":3,"rx":0,"ry":0,"rz":0,"rw":1})"},
        {[&] { user.SendExtTrackData("Game|Soccer", 1); }, R"(wp.trdt {"id":"Game|Soccer","a":1})"},
        {[&] {
             // Add sends nothing, while uData in the next row sends the same table.
             world.SendBuilderBlockData("Add", {{"id", "b"}});
         },
         ""},
        {[&] {
             world.SendBuilderBlockData("uData", {{"id", "b"}});
         },
         R"(world.bd {"id":"b"})"},
        {[&] { world.SendExtCreateWorld("Realm", {.name = "Home", .view = 3, .builder = 1}); },
         R"(world.createWorld {"id":"Realm","n":"Home","pm":3,"tp":0,"bp":1,"mp":1,"cp":0})"},
        {[&] { world.SendExtDoTerraform("", 1); }, ""},
        {[&] { room.JoinRoom("PW_ann_1", "", false, true); }, R"(player.joinPlayerWorld {"id":"PW_ann_1"})"},
        {[&] { room.UpdateRoomVariableServer("pot", 1.5f); }, R"(data.ur {"rm":0,"d":[{"n":"pot","ty":3,"d":1.5}]})"},
        {[&] { room.SendExtGameFindRoom({}, "Soccer", "games", "1.10", 10); }, R"(game.findRoom {"id":"Soccer","gr":"games","ve":"1.10"})"},
        {[&] { buddy.BlockUser("bob", false); }, R"(buddy.unblockBuddy {"ur":"bob"})"},
        {[&] { buddy.SummonModerator("bob"); }, R"(player.summonMod {"ur":"bob","rm":""})"},
    };
    for (const auto& [send, sent] : cases) EXPECT_EQ(Sent(send), sent);
    // Looked at after the table, because its JoinRoom row has by then sent player.joinPlayerWorld
    // for a PW_ room. No room name may be left waiting from that call.
    EXPECT_EQ(SFSManager::joinRoomName(), "") << "the server joins realms of players by itself";
}

TEST_F(RequestsTest, ResponsesReachTheirManagersBeforeOtherListeners) {
    Login();
    // The server refuses this with g003, so one answer sets off the three listeners below: the
    // general response, the room error and the answer to the command.
    SFSManager::handlerRoom().SendExtGameCreateRoom({.gameId = "Soccer", .groupId = "games", .version = "1.10"});
    std::vector<std::string> order;
    EventListeners events;
    events.Add(SFSEventId::EXTENSION_RESPONSE, [&](ServerEvent&, const std::string& p_command, const Table&) {
        if (p_command == SFSCommand::GAME_CREATE_ROOM) order.push_back("any");  // others still answer the login
    });
    // The room error has to be raised before those who wait for the command itself get their
    // answer, so "owner" stands before "g003" in the list.
    events.Add(SFSEventId::ROOM_CREATE_ERROR, [&](ServerEvent&) { order.push_back("owner"); });
    events.Add(AnswerTo(SFSCommand::GAME_CREATE_ROOM), [&](const Table&, const std::string& p_error) { order.push_back(p_error); });
    // Waits for at least three rather than exactly three: should one frame bring more, the wait
    // still ends and the comparison below shows them.
    EXPECT_TRUE(RunUntil([&] { return order.size() >= 3; }));
    EXPECT_EQ(Join(order, ", "), "any, owner, g003");
}

}  // namespace game::requests_test
