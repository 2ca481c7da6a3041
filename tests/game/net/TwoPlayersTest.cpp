/*
 * Runs the game as one user against plain clients on the same test server, and checks what passes
 * between them: room entries and exits, places held in user and room variables, squad messages,
 * invitations, actions and chat. Many tests begin with Meet, let one side act and call Receive,
 * and then read the scene, the list told or a value caught by a listener. The waiting matters,
 * since a check made too early would see the state from before the message.
 */
#include <gmock/gmock.h>

#include "game/data/BuddyManager.h"
#include "game/data/PlayerManager.h"
#include "game/net/handlers/SFSHandlerGame.h"
#include "game/net/handlers/SFSHandlerMessage.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/net/sync/GameActionDAO.h"
#include "game/net/sync/SFSSyncObjectRVTransform.h"
#include "game/net/sync/SFSSyncPlayerUVTransform.h"
#include "game/progression/chat/ChatManager.h"
#include "support/GameSession.h"

namespace game::two_players_test {

using testing::Contains;
using testing::ElementsAre;

// The game is logged in as "ann", and "bob" is a plain client who has opened the room.
class TwoPlayersTest : public GameSession {
protected:
    // Bob opens the room first, so ann enters one that exists and already has him in it. The list
    // told is cleared between the login and the joining, so afterwards it holds what the joining
    // caused and nothing older.
    void Meet(const Table& p_variables = {}) {
        bob.OpenMeadow(p_variables);
        Login();
        told.clear();
        SFSManager::JoinRoom(TestPlayer::MEADOW);
        EXPECT_TRUE(RunUntilTold("SFS.USER_ENTER_ROOM ann"));
    }
    // Waits until everything that bob has sent has arrived.
    void Receive() {
        // Bob goes first: his messages have to reach the server before settling the game can bring
        // them here.
        bob.Settle();
        Settle();
    }

    // Uses the server of the base class, which is built before this member.
    TestPlayer bob{server, "bob"};
    // A bare object for a synchroniser to move. NobodyMovesAnother relies on it starting at x 0.
    SceneObject& thing = SceneObject::Make("Thing");
};

TEST_F(TwoPlayersTest, UsersWhoAreThereAlreadyAreReportedAsEntering) {
    bob.client.SetUserVariables({{"n", "Bob"}});
    Meet({{"weather", "rain"}});
    // The order is part of the check: the variables of the room come before the users, and those
    // of bob right after his entry. Ann's own entry comes last, which is why Meet can wait for it.
    EXPECT_THAT(told, ElementsAre("SFS.ROOM_JOIN_OK", "SFS.ROOM_VARIABLES_UPDATE", "SFS.USER_ENTER_ROOM bob", "SFS.USER_VARIABLES_UPDATE bob",
                                  "SFS.USER_ENTER_ROOM ann"));
    told.clear();
    bob.client.LeaveRoom();
    EXPECT_TRUE(RunUntilTold("SFS.USER_EXIT_ROOM bob"));
}

TEST_F(TwoPlayersTest, LeavingARoomIsNotReportedAsAForcedExit) {
    Meet();
    SFSHandlerRoom& rooms = SFSManager::handlerRoom();
    // Joining the new game does not end the stay in the meadow, so ann is in two rooms and has to
    // leave twice.
    rooms.GameCreateRoom({.gameId = "Soccer", .groupId = "games", .version = "1.10", .isAutoJoin = true});
    ASSERT_TRUE(RunUntil([&] { return SFSManager::sfs().joinedRooms().size() == 2; }));
    EXPECT_TRUE(SFSManager::currentRoom()->name.starts_with("GA_games_ann_"));
    told.clear();
    int left = 0;
    // The second call is made inside the callback of the first, so the handler has to be ready to
    // leave again by then. The count goes to 1 with the first exit and to 2 with the second.
    rooms.LeaveRoom(nullptr, [&] {
        ++left;
        rooms.LeaveRoom(nullptr, [&] { ++left; });
    });
    EXPECT_TRUE(RunUntil([&] { return left == 2; }));
    EXPECT_THAT(told, ElementsAre("SFS.USER_EXIT_ROOM ann", "SFS.USER_EXIT_ROOM ann"));
    EXPECT_FALSE(rooms.isLeavingRoom);
    rooms.LeaveRoom(nullptr, [&] { ++left; });
    EXPECT_EQ(left, 3) << "at once, in no room";
}

TEST_F(TwoPlayersTest, KickByTheHostOfAGameIsReportedAsAForcedExit) {
    bob.client.CreateRoom({.name = "Match", .isGame = true}, true);
    // The room has to exist on the server before ann asks for it, as an unknown name is refused at
    // once.
    bob.Settle();
    Login();
    SFSManager::JoinRoom("Match");
    EXPECT_TRUE(RunUntilTold("SFS.USER_ENTER_ROOM ann"));
    // Ann has not asked to leave, so her exit must also be reported as forced. In the test above,
    // where she asked, plain exits are all that is told.
    bob.client.SendExtension("test.kickAsSilent", {{"ur", "ann"}});
    EXPECT_TRUE(RunUntilTold("SFS.USER_EXIT_ROOM ann"));
    EXPECT_THAT(told, Contains("SFS.RECEIVE_FORCE_EXIT_ROOM Match"));
}

TEST_F(TwoPlayersTest, UnknownRoomsAreRefusedAtOnce) {
    Login();
    SFSManager::JoinRoom("Nowhere");
    // No frame is run between the call and this check, so the refusal must be there when JoinRoom
    // returns.
    EXPECT_EQ(told.back(), "SFS.ROOM_JOIN_ERROR Room not found!");
}

TEST_F(TwoPlayersTest, PlacesOfPlayersOutlastTheMomentInTheirVariables) {
    // These are set before ann enters, so she gets them as stored state and not as a change. The
    // value i rises with the later updates, from 5 to 8.
    bob.client.SetUserVariables({{"i", 5.0}, {"p", "10,0,0"}, {"r", "0,0,0,1"}, {"t", ""}});
    Meet();
    // The variables have already arrived, and no further update is on its way. The object must
    // therefore be placed from the stored values as soon as it is attached.
    SFSSyncPlayerUVTransform::Sync(&thing, "bob", false, SFSSyncMode::INTERPOLATION);
    EXPECT_FLOAT_EQ(thing.position().x, 10) << "where he was before";
    bob.client.SetUserVariables({{"i", 6.0}, {"p", "20,0,0"}});
    Receive();
    EXPECT_FLOAT_EQ(thing.position().x, 20);
    // One place is absurdly far away, although 1e30 fits in a float, and the other is no place at
    // all. Both carry a newer i than the last good one, and still x has to stay at 20.
    bob.client.SetUserVariables({{"i", 7.0}, {"p", "1e30,0,0"}});
    bob.client.SetUserVariables({{"i", 8.0}, {"p", "here"}});
    Receive();
    EXPECT_FLOAT_EQ(thing.position().x, 20) << "no such places";

    SceneObject& own = SceneObject::Make("Own");
    // The other direction: with true, the object is the source, and its place, rotation and target
    // are written to the variables of ann.
    SFSSyncPlayerUVTransform& sync = *SFSSyncPlayerUVTransform::Sync(&own, "ann", true, SFSSyncMode::NONE);
    own.SetPosition({3, 0, 4});
    own.SetRotation({0, 1, 0, 0});
    sync.SetTarget({5, 0, 4});
    Receive();
    // Carl comes after the movement is over, so he can learn the place from nothing but the
    // variables that the server kept.
    TestPlayer late(server, "carl");
    late.client.JoinRoom(TestPlayer::MEADOW);
    late.Settle();
    const Shared<ServerUser> ann = late.client.FindUser("ann");
    ASSERT_TRUE(ann);
    const auto variable = [&](const char* p_name) { return ann->variables.Get<std::string>(p_name); };
    EXPECT_EQ(Text(variable("p"), " ", variable("r"), " ", variable("t")), "3,0,4 0,1,0,0 5,0,4");
}

TEST_F(TwoPlayersTest, SharedThingsAreWhereTheRoomSaysTheyAre) {
    Meet({{"pot", Table{{"i", 1.0f}, {"x", 2.0f}, {"y", 0.0f}, {"z", 0.0f}}}});
    // The two flags are the reverse of those for the pan below: the pot takes its place from the
    // room, and the pan gives its own to the room.
    SFSSyncObjectRVTransform::Sync(&thing, "pot", false, true, SFSSyncMode::INTERPOLATION);
    EXPECT_FLOAT_EQ(thing.position().x, 2);
    bob.client.SetRoomVariables({{"pot", Table{{"i", 2.0f}, {"x", 7.0f}, {"y", 0.0f}, {"z", 0.0f}}}});
    Receive();
    EXPECT_FLOAT_EQ(thing.position().x, 7);

    SceneObject& pan = SceneObject::Make("Pan");
    SFSSyncObjectRVTransform::Sync(&pan, "pan", true, false, SFSSyncMode::NONE);
    pan.SetPosition({1, 2, 3});
    Receive();
    // Receive settles bob before the game, so he has to settle once more to get what the game has
    // just sent.
    bob.Settle();
    EXPECT_FLOAT_EQ(bob.client.lastJoinedRoom()->variables.Get<Table>("pan").Get<float>("z"), 3);
}

TEST_F(TwoPlayersTest, NobodyMovesAnother) {
    Meet();
    TestPlayer carl(server, "carl");
    carl.client.JoinRoom(TestPlayer::MEADOW);
    SFSSyncTransform::Sync(&thing, "carl", false, SFSSyncMode::NONE);
    // The id names carl, whoever sends the record. From bob it must leave x at 0, and from carl
    // the very same record moves the thing to 5, so the sender decides.
    const Table record{{"id", "carl==tr"}, {"i", 1.0f}, {"x", 5.0f}, {"y", 0.0f}, {"z", 0.0f}};
    carl.Settle();
    bob.client.SendExtension("data.sd", record);
    Receive();
    EXPECT_FLOAT_EQ(thing.position().x, 0);
    carl.client.SendExtension("data.sd", record);
    // Receive waits for bob and the game, not for carl, so his message needs a wait of its own.
    carl.Settle();
    Receive();
    EXPECT_FLOAT_EQ(thing.position().x, 5);
}

TEST_F(TwoPlayersTest, OnlyTheLeaderOfASquadSaysWhereToGo) {
    Meet();
    SFSHandlerGame& games = SFSManager::handlerGame();
    std::string joined, asked;
    games.EventReceiveSquadRoom = [&](const std::string& p_room, const std::string& p_password) { joined = p_room + "/" + p_password; };
    games.EventReceiveRequestSquadRoom = [&](const Shared<ServerUser>& p_user) { asked = p_user->name; };
    const int ann = SFSManager::sfs().mySelf()->id;
    // Each round sends both kinds of message, an order to go to a room and a question for the
    // room, so one check shows which of them was heard.
    const auto send = [&] {
        bob.client.SendPrivateMessage("sqad::", ann, Table{{"ac", "gameRoom"}, {"rm", "Trap"}, {"pw", "x"}});
        bob.client.SendPrivateMessage("sqad::", ann, Table{{"ac", "requestGameRoom"}});
        Receive();
    };
    // Ann has no squad yet, so neither message may have an effect.
    send();
    EXPECT_EQ(joined + asked, "");
    const Shared<UserData> user = PlayerManager::AddUser(SFSManager::sfs().FindUser("bob")), self = PlayerManager::playerData();
    const Shared<UserSquad> squad = std::make_shared<UserSquad>();
    // The handler and the test work on the same squad, so the change of leader below takes effect
    // without setting it again.
    games.squad = squad;
    squad->leader = self;
    squad->members = {self, user};
    send();
    EXPECT_EQ(joined + asked, "bob") << "a member may ask, and not lead";
    // With bob as leader the same order counts, and joined becomes room, slash, password. The text
    // in asked is left over from the round before, so it is not compared again.
    squad->leader = user;
    send();
    EXPECT_EQ(joined, "Trap/x");
}

TEST_F(TwoPlayersTest, InvitationsAreAnswered) {
    Meet();
    SFSHandlerGame& games = SFSManager::handlerGame();
    std::string reply;
    games.EventReceiveInviteGameReply = [&](const GameInvitationReply& p_reply) {
        reply = Text(p_reply.invitee->name, " ", static_cast<int>(p_reply.answer));
    };
    // A name that nobody bears must not keep bob from his invitation. The id among the extra
    // parameters loses to the game that is named, so bob reads Soccer and not Other, while own
    // comes through as given.
    games.SendInviteGame(std::vector<std::string>{"bob", "nobody"}, "Soccer", {{"id", "Other"}, {"own", 1}});
    const auto invitation = Get<Shared<ServerInvitation>>(bob.Next(ServerEventType::INVITATION), "invitation");
    // No time was given in the call, so this is the default.
    EXPECT_EQ(invitation->secondsForAnswer, 20);
    EXPECT_EQ(Text(invitation->params.Get<std::string>("ac"), invitation->params.Get<std::string>("id"), invitation->params.Get<int>("own")),
              "g.invSoccer1");
    bob.client.ReplyToInvitation(*invitation, InvitationReply::REFUSE, {{"ac", "g.inv"}});
    EXPECT_TRUE(RunUntil([&] { return !reply.empty(); }));
    // The answer is compared as a number, and REFUSE arrives as 1.
    EXPECT_EQ(reply, "bob 1");
}

TEST_F(TwoPlayersTest, ActionsOfOthersAreTheirOwn) {
    Meet();
    constexpr EventId<Shared<GameActionDAO>> ACTION{"Test.Action"};
    std::string action;
    SFSManager::handlerMessage().MapAction(SFSHandlerMessage::PREFIX_CHARACTER_ACTION, ACTION);
    EventManager::AddListener(
        ACTION, [&](const Shared<GameActionDAO>& p_action) { action = Text(p_action->user, " ", p_action->action, " ", p_action->target); });
    // The text claims to come from carl, but the listener has to see bob, who sent it. The field
    // after the claimed name is the target, ann.
    bob.client.SendPublicMessage("cact::wave|carl|ann|0");
    Receive();
    EXPECT_EQ(action, "bob wave ann");
    // The action is back in the pool once it has been handled, so a listener should copy what it
    // needs, as the one above does, and not keep the object.
    EXPECT_EQ(GameActionDAO::poolSize(), 1u);
}

TEST_F(TwoPlayersTest, WhatBlockedPlayersOnlyShowIsLeftOut) {
    Meet();
    constexpr EventId<Shared<GameActionDAO>> ACTION{"Test.Action"};
    std::string actions;
    using Message = SFSHandlerMessage;
    // The three prefixes lead to one event, so a single listener hears the actions in the order in
    // which they were sent.
    for (const auto prefix : {Message::PREFIX_CHARACTER_ACTION, Message::PREFIX_SOCIAL_GAME_ACTION, Message::PREFIX_PET_ACTION})
        SFSManager::handlerMessage().MapAction(prefix, ACTION);
    EventManager::AddListener(ACTION, [&](const Shared<GameActionDAO>& p_action) { actions += p_action->action + " "; });
    const auto hear = [&] {
        actions.clear();
        for (const char* action : {"cact::doexpression", "cact::terraform", "sact::flashdance", "sact::snowangel", "sact::ridepirateship",
                                   "pact::doaction", "pact::cancelaction"})
            bob.client.SendPublicMessage(Text(action, "|carl|ann|0"));
        Receive();
        return actions;
    };
    EXPECT_EQ(hear(), "doexpression terraform flashdance snowangel ridepirateship doaction cancelaction ");
    BuddyManager::BlockUser("bob", true);
    // Three of the seven still come through from a blocked player. The choice is made by action
    // and not by prefix, since each of the three prefixes has actions on both sides.
    EXPECT_EQ(hear(), "terraform ridepirateship cancelaction ");
}

TEST_F(TwoPlayersTest, FaultyMessagesEndNothing) {
    Meet();
    std::string chat;
    EventManager::AddListener(ChatManager::NEW_MESSAGE, [&](const Shared<ChatVO>& p_chat) { chat = p_chat->senderId + ": " + p_chat->message; });
    // From an empty text and a prefix with a single colon to a prefix with nothing or just empty
    // fields behind it. None of them may stop the messages that follow.
    for (const char* message : {"", "chat:", "cact::", "cact::|||", "tefm::x", "sync::][", "????::x"}) bob.client.SendPublicMessage(message);
    // Here ac is a number, where the other squad messages hold a text.
    bob.client.SendPrivateMessage("sqad::", SFSManager::sfs().mySelf()->id, Table{{"ac", 5}});
    // Sent after the faulty ones, so it is heard only if they have left the handling of messages
    // intact.
    bob.client.SendPublicMessage("chat::Hello");
    Receive();
    EXPECT_EQ(chat, "bob: Hello");
    // A private message with the chat prefix reaches the same event as a public one.
    bob.client.SendPrivateMessage("chat::Only you", SFSManager::sfs().mySelf()->id);
    Receive();
    EXPECT_EQ(chat, "bob: Only you");
}

}  // namespace game::two_players_test
