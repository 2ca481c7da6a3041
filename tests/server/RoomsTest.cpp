/*
 * Lets several clients play against one test server to pin down how rooms behave: who may open,
 * find, join and change them, which lobby the server leads a player to, and which messages and
 * invitations reach others. The tests take their settings from one common game room, change what
 * matters and act through small helpers for entering, leaving, inviting and searching. Results are
 * read from the events each client receives and from its own copy of rooms and users. What one
 * player does has to be settled before another relies on it, because the requests travel over
 * separate connections. In the tests about lobbies, the order of opening, leaving and befriending
 * is itself what decides the result.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <set>

#include "engine/data/Json.h"
#include "server/Command.h"
#include "support/Errors.h"
#include "support/Server.h"

namespace server {

// Changes the settings of the caller's room directly, past the checks that a client's request
// would meet. The null variable takes up the single place that is left.
static void SetTrap(Call& p_call) {
    Room& room = p_call.InRoom();
    room.settings.variables["idus|" + p_call.params.Get<std::string>("ur")] = nullptr;
    room.settings.maxVariables = 1;
}
COMMAND("test.setTrap", SetTrap)

}  // namespace server

namespace engine::rooms_test {

using Type = ServerEventType;
using Users = std::vector<Shared<ServerUser>>;
using Rooms = std::vector<Shared<ServerRoom>>;

std::string ErrorOf(const ServerEvent& p_event) { return Get<std::string>(p_event, "errorMessage"); }

// A game for two players and one spectator that has not begun, as "rr" is false. Tests that search
// or join rely on this value, and those that need more places raise maxUsers.
RoomSettings GameRoom(const std::string& p_name) {
    RoomSettings settings;
    settings.name = p_name;
    settings.groupId = "goals";
    settings.isGame = true;
    settings.maxUsers = 2;
    settings.maxSpectators = 1;
    settings.variables = {{"ve", "1"}, {"rr", false}};
    return settings;
}

class RoomsTest : public testing::Test {
protected:
    // Creates just the accounts. Each test logs its players in itself and so decides who is online
    // and in which order they came.
    RoomsTest() { server.AddAccounts({"ann", "bob", "carl"}); }
    TestServer server;
};

// Follows two players through joining, changing variables, leaving and coming back, and compares
// what each client knows of the other.
TEST_F(RoomsTest, JoiningReplicatesUsersAndVariables) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.client.SetUserVariables({{"points", 3}, {"n", "Ann"}});
    RoomSettings settings = GameRoom("Goals");
    settings.maxUsers = 3;
    ann.client.CreateRoom(settings, true);
    const auto room = Get<Shared<ServerRoom>>(ann.Next(Type::ROOM_JOIN), "room");
    EXPECT_EQ(room, ann.client.lastJoinedRoom());
    EXPECT_EQ(room->users, Users{ann.client.mySelf()});
    EXPECT_EQ(ann.client.mySelf()->playerId, 1);

    EXPECT_FALSE(bob.client.FindRoom("Goals")) << "rooms of games are listed only for those who ask";
    bob.client.JoinRoom("Goals");
    const auto seen = Get<Shared<ServerRoom>>(bob.Next(Type::ROOM_JOIN), "room");
    EXPECT_EQ(seen->variables.Get<std::string>("ve"), "1");
    const auto annSeen = seen->FindUser("ann");
    EXPECT_EQ(annSeen->variables.Get<int>("points"), 3);
    EXPECT_EQ(bob.client.mySelf()->playerId, 2);
    const auto bobSeen = Get<Shared<ServerUser>>(ann.Next(Type::USER_ENTER_ROOM), "user");
    EXPECT_EQ(bobSeen->name, "bob");
    EXPECT_EQ(bobSeen->playerId, 2);
    EXPECT_FALSE(bobSeen->isItMe);

    // A null value removes a variable, yet the event still lists its name among the changed ones.
    ann.client.SetUserVariables({{"points", 4}, {"n", nullptr}});
    const ServerEvent changed = bob.Next(Type::USER_VARIABLES_UPDATE);
    EXPECT_EQ(Get<std::vector<std::string>>(changed, "changedVars"), (std::vector<std::string>{"points", "n"}));
    // Compares pointers, not contents: the client keeps one object for a user, so what was looked
    // up earlier shows later changes and is the one named on exit.
    EXPECT_EQ(Get<Shared<ServerUser>>(changed, "user"), annSeen);
    EXPECT_EQ(annSeen->variables.Get<int>("points"), 4);
    EXPECT_FALSE(annSeen->variables.Has("n"));

    ann.client.LeaveRoom();
    EXPECT_EQ(Get<Shared<ServerUser>>(bob.Next(Type::USER_EXIT_ROOM), "user"), annSeen);
    EXPECT_EQ(seen->users, Users{bob.client.mySelf()});
    ann.Next(Type::USER_EXIT_ROOM);
    EXPECT_FALSE(ann.client.lastJoinedRoom());
    // Number 1 is free again but is not given to her. The lowest number makes the host, so reusing
    // it would take the role from bob.
    ann.client.JoinRoom("Goals");
    EXPECT_EQ(Get<Shared<ServerUser>>(bob.Next(Type::USER_ENTER_ROOM), "user")->playerId, 3) << "bob remains the host";
}

// Ann stands at the origin among 30 guests in a row. The nearest must see each step at once, while
// the farthest may hear of it later, but never after a change that could depend on it.
TEST_F(RoomsTest, DistantPlayersInACrowdAreToldOfMovementLater) {
    std::vector<std::string> names;
    for (int i = 0; i < 30; ++i) names.push_back(Text("guest", i));
    server.AddAccounts(names);
    TestPlayer ann(server, "ann");
    RoomSettings settings = GameRoom("Plaza");
    settings.maxUsers = 40;
    ann.client.CreateRoom(settings, true);
    ann.Next(Type::ROOM_JOIN);
    // Held by pointer, so that the players stay where they are in memory while the vector grows.
    std::vector<std::unique_ptr<TestPlayer>> guests;
    for (const std::string& name : names) {
        TestPlayer& guest = *guests.emplace_back(std::make_unique<TestPlayer>(server, name));
        // The vector already contains the guest at this point, so the first stands at 1 and the
        // last at 30. The position is sent before joining, so the server knows it on arrival.
        guest.client.SetUserVariables({{"p", Vector3(static_cast<float>(guests.size()), 0, 0)}});
        guest.client.JoinRoom("Plaza");
        guest.Next(Type::ROOM_JOIN);
    }
    TestPlayer &nearest = *guests.front(), &farthest = *guests.back();
    const auto whereAnnIs = [](TestPlayer& p_player) {
        p_player.Settle();
        // Falls back to the origin when no position is known, so a result of zero means that this
        // client has been told of none of the steps.
        return p_player.client.FindUser("ann")->variables.Get("p", Vector3());
    };

    for (int step = 1; step <= 5; ++step) {
        ann.client.SetUserVariables({{"i", step}, {"p", Vector3(0, 0, static_cast<float>(step))}});
        ann.Settle();
        EXPECT_EQ(whereAnnIs(nearest), Vector3(0, 0, static_cast<float>(step)));
    }
    EXPECT_EQ(whereAnnIs(farthest), Vector3());
    // Any held-back position has to go out together with this change, so the farthest guest jumps
    // from the origin straight to step 5.
    ann.client.SetUserVariables({{"mood", "merry"}});
    ann.Settle();
    EXPECT_EQ(whereAnnIs(farthest), Vector3(0, 0, 5)) << "other changes may refer to her position";

    ann.client.SetUserVariables({{"i", 6}, {"p", Vector3(0, 0, 6)}});
    ann.client.SetUserVariables({{"pg", 3}, {"pt", 20}});
    ann.Settle();
    EXPECT_EQ(whereAnnIs(farthest), Vector3(0, 0, 5)) << "regular pings do not make her movement uneven";
    // Nothing further is sent here, so the last step must be delivered by the passing of time
    // alone. Otherwise a player who stops would be seen in the wrong place.
    LetTimePass(std::chrono::milliseconds(500));
    EXPECT_EQ(whereAnnIs(farthest), Vector3(0, 0, 6));
}

// Walks one room through a wrong password, a removed password and a full house. A full room and a
// wrong password both give "g004", while a missing room gives "g006".
TEST_F(RoomsTest, EnforcesCapacityAndPassword) {
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl");
    RoomSettings settings = GameRoom("Goals");
    settings.password = "sesame";
    ann.client.CreateRoom(settings, true);
    ann.Settle();

    bob.client.JoinRoom("Goals", "wrong");
    EXPECT_EQ(ErrorOf(bob.Next(Type::ROOM_JOIN_ERROR)), "g004");
    bob.client.JoinRoom("Nowhere");
    EXPECT_EQ(ErrorOf(bob.Next(Type::ROOM_JOIN_ERROR)), "g006");
    // Bob passes the room as ann's client knows it, since he is not in it himself. The server has
    // to ignore the request, as the next join shows.
    bob.client.ChangeRoomPassword("", ann.client.lastJoinedRoom());
    bob.Settle();
    bob.client.JoinRoom("Goals");
    EXPECT_EQ(ErrorOf(bob.Next(Type::ROOM_JOIN_ERROR)), "g004") << "who is not in it changes nothing";
    ann.client.ChangeRoomPassword("");
    ann.Settle();
    bob.client.JoinRoom("Goals");
    bob.Next(Type::ROOM_JOIN);
    // He is a member now but did not create the room. Carl's later join with an empty password
    // proves that this had no effect.
    bob.client.ChangeRoomPassword("mine");
    bob.Settle();

    carl.client.JoinRoom("Goals");
    EXPECT_EQ(ErrorOf(carl.Next(Type::ROOM_JOIN_ERROR)), "g004") << "both places are taken";
    // Spectators have places of their own, so carl can still watch when both players' places are
    // taken.
    carl.client.JoinRoom("Goals", "", true);
    EXPECT_EQ(Get<Shared<ServerRoom>>(carl.Next(Type::ROOM_JOIN), "room")->spectatorCount, 1) << "who has not opened the room sets no password";
    EXPECT_LT(carl.client.mySelf()->playerId, 1);

    bob.client.CreateRoom(GameRoom("Goals"), true);
    EXPECT_EQ(ErrorOf(bob.Next(Type::ROOM_CREATION_ERROR)), "g002");
}

// A subscriber hears of a new room of the group without joining it, and a search applies its
// filter to the settings and variables of the rooms.
TEST_F(RoomsTest, AreListedForSubscribersAndFoundByFilter) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    bob.client.SubscribeRoomGroup("goals");
    EXPECT_TRUE(Get<Rooms>(bob.Next(Type::ROOM_GROUP_SUBSCRIBE), "newRooms").empty());
    ann.client.CreateRoom(GameRoom("Goals"), true);
    const auto added = Get<Shared<ServerRoom>>(bob.Next(Type::ROOM_ADD), "room");
    EXPECT_EQ(added, bob.client.FindRoom("Goals"));

    // Builds the common part of the filter anew for each case, so that no case can add to the
    // expression of another.
    const auto open = [] {
        return MatchExpression(MatchExpression::HAS_FREE_PLACES, "=", true)
            .And(MatchExpression::IS_GAME, "=", true)
            .And(MatchExpression::IS_PRIVATE, "=", false)
            .And("rr", "!=", true);
    };
    // The chain is read from left to right: in the third case the part before Or fails because
    // "ve" is "1", and startsWith alone makes it match. Compared with the number 2, the text "1"
    // does not match at all. The variable "rc" is not set and still counts as different from true.
    const struct {
        MatchExpression expression;
        const char* group;
        std::size_t count;
    } cases[] = {{open().And("rc", "!=", true).And("ve", "=", "1"), "goals", 1},
                 {open().And("ve", "=", "2"), "goals", 0},
                 {open().And("ve", "=", "2").Or("ve", "startsWith", "1"), "goals", 1},
                 {open().And("ve", "<", 2), "goals", 0},
                 {open(), "default", 0}};
    for (const auto& [expression, group, count] : cases) {
        bob.client.FindRooms(expression, group, 10);
        EXPECT_EQ(Get<Rooms>(bob.Next(Type::ROOM_FIND_RESULT), "rooms").size(), count) << ToJson(expression.ToList());
    }
}

// Returns the name of the room in which the player ends up.
std::string Enter(TestPlayer& p_player, const char* p_name, int p_places) {
    RoomSettings settings = GameRoom(p_name);
    settings.maxUsers = p_places;
    // Asks for a new room, but the server may lead the player to a lobby that already exists. The
    // name therefore comes from the join event and can differ from the requested one.
    p_player.client.CreateRoom(settings, true);
    return Get<Shared<ServerRoom>>(p_player.Next(Type::ROOM_JOIN), "room")->name;
}

// Publishes the names a player has invited in the user variable "inv", from which the server
// learns whom to expect. An empty list takes the invitations back.
void Await(TestPlayer& p_player, const Value::List& p_names) {
    p_player.client.SetUserVariables({{"inv", p_names}});
    p_player.Settle();
}

// The request has to reach the server before it can be accepted, so the order matters. Both
// players must be logged in, as their names come from their clients.
void Befriend(TestPlayer& p_player, TestPlayer& p_other) {
    p_player.Ask("buddy.addBuddy", {{"ur", p_other.client.mySelf()->name}});
    p_other.Ask("buddy.acceptBuddy", {{"ur", p_player.client.mySelf()->name}});
}

// Carl might start without Bob if Ann went back into his lobby.
TEST_F(RoomsTest, FriendsMeetInALobbyOfTheirOwn) {
    // Carl's lobby is older and has places, and ann has even been there. Since she expects bob,
    // she still gets a lobby of her own, and bob is led to her and not to carl.
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl");
    Befriend(ann, bob);
    Enter(carl, "Carl", 3);
    ann.client.JoinRoom("Carl");
    ann.Next(Type::ROOM_JOIN);
    ann.client.LeaveRoom();
    Await(ann, {"bob"});
    EXPECT_EQ(Enter(ann, "Ann", 3), "Ann");
    EXPECT_EQ(Enter(bob, "Bob", 3), "Ann");
}

// She has asked more buddies than there are places.
TEST_F(RoomsTest, AnInviterJoinsABuddyWhoIsWaiting) {
    server.AddAccounts({"dora"});
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl"), dora(server, "dora");
    for (TestPlayer* player : {&bob, &carl, &dora}) Befriend(ann, *player);
    Enter(bob, "Bob", 3);
    Await(ann, {"bob", "carl", "dora"});
    // She asks for a lobby of her own but is led to bob, whom she has invited. The other two are
    // then noted as awaited in his room, although it has just one place left for them.
    EXPECT_EQ(Enter(ann, "Ann", 3), "Bob");
    ann.Settle();
    EXPECT_EQ(ToJson(ann.client.lastJoinedRoom()->variables.Find("awt")), R"({"carl":"carl","dora":"dora"})");
}

TEST_F(RoomsTest, KeepPlacesOnlyForWhoCanCome) {
    TestPlayer ann(server, "ann"), carl(server, "carl");
    // Tries the door of ann's room and reports whether carl was turned away. It leaves again and
    // clears the events, so that the next try starts from the same state and the count of 1 stays
    // valid.
    const auto isRefused = [&carl] {
        carl.client.JoinRoom("Ann");
        carl.Settle();
        const bool isOut = carl.Count(Type::ROOM_JOIN_ERROR) == 1;
        carl.events.clear();
        carl.client.LeaveRoom();
        carl.Settle();
        return isOut;
    };
    // With two places and ann in one of them, a place kept for somebody else means that carl is
    // refused.
    Enter(ann, "Ann", 2);
    {
        TestPlayer bob(server, "bob");
        Befriend(ann, bob);
        Await(ann, {"bob"});
        EXPECT_TRUE(isRefused());
        // Asking for a new room must not lead him to the kept place either, while bob can take it
        // in the next step.
        EXPECT_EQ(Enter(carl, "Carl", 2), "Carl");
        bob.client.JoinRoom("Ann");
        bob.Next(Type::ROOM_JOIN);
        bob.client.LeaveRoom();
        bob.client.Disconnect();
        ann.Next(Type::USER_EXIT_ROOM);
    }
    EXPECT_FALSE(isRefused()) << "bob has gone";
    // One name belongs to no player and the other value is no text at all. Neither may hold a
    // place or upset the server.
    Await(ann, {"nobody", 5});
    EXPECT_FALSE(isRefused());
    // The invitation now names somebody who is online again, so the place is kept once more until
    // he blocks her.
    TestPlayer bob(server, "bob");
    Await(ann, {"bob"});
    EXPECT_TRUE(isRefused());
    bob.Ask("buddy.blockBuddy", {{"ur", "ann"}});
    EXPECT_FALSE(isRefused()) << "she would learn that bob is online";
}

void Leave(TestPlayer& p_player) {
    p_player.client.LeaveRoom();
    p_player.Settle();
}

// Opens a lobby of a mode that nobody else plays.
void OpenAlone(TestPlayer& p_player, const std::string& p_name) {
    RoomSettings settings = GameRoom(p_name);
    // The mode is named after the room, so two lobbies opened in this way do not match each other.
    settings.variables["gm"] = p_name;
    p_player.client.CreateRoom(settings, true);
    p_player.Settle();
}

// Begins a match in a room with three places.
void BeginMatch(const std::vector<TestPlayer*>& p_players) {
    // Opens the room without joining it, and then lets the players in one by one in the given
    // order. The first gets the lowest number and so is the host who sets "rr", which starts the
    // match.
    RoomSettings settings = GameRoom("Match");
    settings.maxUsers = 3;
    p_players.front()->client.CreateRoom(settings, false);
    for (TestPlayer* player : p_players) {
        player->client.JoinRoom("Match");
        player->Settle();
    }
    p_players.front()->client.SetRoomVariables({{"rr", true}});
    p_players.front()->Settle();
    // Makes sure that nobody was turned away, for example by a block, as the tests would otherwise
    // go on with an incomplete match.
    EXPECT_EQ(p_players.front()->client.lastJoinedRoom()->users.size(), p_players.size());
}

// Returns the lobbies that the server offers to a player, the best one first.
std::string Search(TestPlayer& p_player, const char* p_group = "goals") {
    // Leaves out matches that have begun. The names are joined with a space after each, so "Ann
    // Carl " puts Ann first, and an empty text means that nothing is offered.
    p_player.client.FindRooms(MatchExpression("rr", "!=", true), p_group, 10);
    std::string names;
    for (const Shared<ServerRoom>& room : Get<Rooms>(p_player.Next(Type::ROOM_FIND_RESULT), "rooms")) names += room->name + " ";
    return names;
}

// Each round plays a match of ann and bob, lets her wait for him in a lobby of two, and then parts
// them in another way. The place kept for bob must become free for carl every time.
TEST_F(RoomsTest, ThoseOfAMatchMeetAgainUntilOneOfThemWantsNoMore) {
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl");
    const struct {
        std::function<void()> part;
        // The order tells whether bob is still drawn to ann. "Ann Carl " prefers her newer lobby,
        // "Carl Ann " goes by age, and "Carl " leaves her out.
        const char* found;  // by bob afterwards
    } partings[] = {
        {[&] { bob.client.SendExtension("game.leaveCompanions", {}); }, "Carl Ann "},
        {[&] {
             // Playing another match without ann ends the tie to her for both.
             BeginMatch({&bob});
             Leave(bob);
         },
         "Carl Ann "},
        {[&] {
             // Opening a lobby of his own and leaving it frees the place, but he is still led to
             // her first.
             Enter(bob, "Bob", 2);
             Leave(bob);  // by BACK; a buddy would still be awaited
         },
         "Ann Carl "},
        {[&] {
             // Here ann moves to a lobby that bob's last match does not lead to. He would still
             // find her first, but she no longer keeps a place.
             Leave(ann);
             OpenAlone(ann, "Ann");
         },
         "Ann Carl "},
        {[&] {
             bob.Ask("buddy.blockBuddy", {{"ur", "ann"}});
         },
         "Carl "},
    };
    // This lobby stays open through all rounds, so it is older than the ones ann opens and would
    // come first if nothing else counted.
    Enter(carl, "Carl", 2);
    for (const auto& [part, found] : partings) {
        BeginMatch({&ann, &bob});
        Leave(ann);  // bob is still playing
        // Carl's lobby has one free place, and she expects bob to come along.
        EXPECT_EQ(Search(ann), "") << "she would take a place beside carl";
        Enter(ann, "Ann", 2);
        ann.Settle();
        EXPECT_EQ(ToJson(ann.client.lastJoinedRoom()->variables.Find("awt")), R"({"bob":"bob"})");
        // He is shown his own lobby alone, because the other place in ann's is kept.
        EXPECT_EQ(Search(carl), "Carl ");
        EXPECT_EQ(Search(bob), "Ann Carl ");
        Leave(bob);
        part();
        bob.Settle();
        EXPECT_EQ(Search(carl), "Carl Ann ");
        EXPECT_EQ(Search(ann), "Ann Carl ") << "she need not wait for bob";
        EXPECT_EQ(Search(bob), found);
        Leave(ann);
    }
}

// Carl's lobby is the older one, so it comes first among equal buddies. Bob's invitation puts his
// in front, and taking it back restores the order by age.
TEST_F(RoomsTest, ABuddyWhoHasInvitedThePlayerComesBeforeOtherBuddies) {
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl");
    for (TestPlayer* buddy : {&bob, &carl}) Befriend(ann, *buddy);
    Enter(carl, "Carl", 3);
    Await(bob, {"ann"});
    EXPECT_EQ(Enter(bob, "Bob", 3), "Bob");
    EXPECT_EQ(Search(ann), "Bob Carl ");
    Await(bob, {});
    EXPECT_EQ(Search(ann), "Carl Bob ");
    RoomSettings squad = GameRoom("Squad");
    // A room with a password is meant for certain players, so asking for one must create it and
    // not lead her to a waiting buddy.
    squad.password = "secret";
    ann.client.CreateRoom(squad, true);
    EXPECT_EQ(Get<Shared<ServerRoom>>(ann.Next(Type::ROOM_JOIN), "room")->name, "Squad") << "its members are on their way";
}

// The next game has fewer places.
TEST_F(RoomsTest, BuddiesStayTogetherAmongThoseWhoPlayAgain) {
    // All three come out of one match, but the next lobby holds two. Bob may take the last place
    // while carl means nothing to him; once they are friends he is led away from it, so that they
    // can play together.
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl");
    BeginMatch({&ann, &bob, &carl});
    for (TestPlayer* player : {&ann, &bob, &carl}) Leave(*player);
    Search(ann);
    Enter(ann, "Ann", 2);
    EXPECT_EQ(Search(bob), "Ann ");
    Befriend(bob, carl);
    EXPECT_EQ(Search(bob), "") << "carl would find no place";
    Enter(bob, "Bob", 2);
    // Both lobbies have a free place. His friend's comes before the older one.
    EXPECT_EQ(Search(carl), "Bob Ann ");
}

TEST_F(RoomsTest, ABuddyWhoGoesBackKeepsTheirPlaceForAWhile) {
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl");
    Befriend(ann, bob);
    BeginMatch({&ann, &bob});
    Leave(ann);
    Enter(ann, "Ann", 2);
    Leave(bob);
    bob.client.JoinRoom("Ann");
    // He spends a minute in her lobby before he leaves. If the time were counted from the end of
    // the match, his place would be gone at once.
    Time::Advance(std::chrono::minutes(1));
    Leave(bob);
    EXPECT_EQ(Search(carl), "");
    // The place was still kept right after he left, and 31 seconds later it is open to carl.
    Time::Advance(std::chrono::seconds(31));
    EXPECT_EQ(Search(carl), "Ann ");
}

// From the match, PLAY AGAIN leads into the mode of that match. Hunters are asked in their realm.
TEST_F(RoomsTest, NobodyWaitsInAnotherModeForWhoIsStillInTheMatch) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    Befriend(ann, bob);
    BeginMatch({&ann, &bob});
    // In the first pass bob is still playing, and ann's lobby has another mode than the match, so
    // he is not awaited. In the second pass he has left the match and can be asked to come.
    for (const bool isBobInMatch : {true, false}) {
        Leave(ann);
        Search(ann);
        OpenAlone(ann, "Race");
        EXPECT_EQ(ann.client.lastJoinedRoom()->variables.Has("awt"), !isBobInMatch);
        Leave(bob);
    }
    // Being in a realm does not count as being away: the lobby must still expect him two seconds
    // later.
    bob.OpenMeadow();
    LetTimePass(std::chrono::seconds(2));
    ann.Settle();
    EXPECT_TRUE(ann.client.lastJoinedRoom()->variables.Has("awt"));
}

// Refuses with "busy" set, as a player does who is in the middle of something. Such an invitation
// still counts afterwards, so a friend's lobby can be offered to the invitee later on.
void InviteFromOtherGame(TestPlayer& p_player, TestPlayer& p_invitee) {
    p_player.client.InviteUsers({p_invitee.client.mySelf()}, 20, {});
    const auto invitation = Get<Shared<ServerInvitation>>(p_invitee.Next(Type::INVITATION), "invitation");
    p_invitee.client.ReplyToInvitation(*invitation, InvitationReply::REFUSE, {{"busy", true}});
    p_invitee.Settle();
}

// The game lets players invite only buddies, but a modified client can name anybody, even somebody whose friend request it has not answered.
TEST_F(RoomsTest, NobodyIsLedToAStrangerWhoInvitesThem) {
    // Bob's request stays unanswered, so the two are no buddies. Carl's lobby is older and must
    // stay first for ann even though she names bob in her invitations.
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl");
    bob.Ask("buddy.addBuddy", {{"ur", "ann"}});
    ann.client.InitBuddyList();
    OpenAlone(carl, "Carl");
    OpenAlone(bob, "Bob");
    Await(ann, {"bob"});
    EXPECT_EQ(Search(ann), "Carl Bob ") << "she would follow him";
    ann.client.JoinRoom("Bob");
    Leave(ann);
    EXPECT_EQ(Search(ann), "Bob Carl ") << "she has only looked at another mode";
    Leave(bob);
    OpenAlone(ann, "Ann");
    // The same the other way round: her invitation reaches bob, but it must not put her lobby
    // before the older one.
    InviteFromOtherGame(ann, bob);
    EXPECT_EQ(Search(bob), "Carl Ann ");
}

// Bob changes the mode in the variables of his room and then asks to join others. Being host, he
// may ask, but the server must not move him by a mode that was changed afterwards.
TEST_F(RoomsTest, NobodyIsMovedIntoAnotherMode) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    OpenAlone(ann, "Race");
    OpenAlone(bob, "Tag");
    bob.client.SetRoomVariables({{"gm", "Race"}});
    bob.client.SendExtension("game.joinOthers", {});
    bob.Settle();
    EXPECT_EQ(bob.client.lastJoinedRoom()->name, "Tag");
}

// Bob has blocked ann, so neither search, creation nor moving may bring them together in a lobby.
// The exceptions are a friend who is already there, and places that are open to everybody.
TEST_F(RoomsTest, ABlockKeepsPlayersOutOfEachOthersLobbies) {
    server.AddAccounts({"dora"});
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl"), dora(server, "dora");
    bob.Ask("buddy.blockBuddy", {{"ur", "ann"}});
    BeginMatch({&ann, &carl});
    Leave(carl);
    Search(carl);
    Enter(carl, "Carl", 3);
    EXPECT_EQ(Search(bob), "Carl ") << "a stranger who may come back there keeps nobody out";
    Befriend(ann, carl);
    // Friendship makes the difference: carl's lobby is expected to hold ann soon, so it is no
    // longer offered to bob, although she is still in the match.
    EXPECT_EQ(Search(bob), "") << "ann may come back there";
    Leave(ann);
    Enter(ann, "Ann", 3);
    ann.Settle();
    EXPECT_EQ(Enter(bob, "Bob", 3), "Bob");
    // For a stranger, bob's newer lobby comes first because he has no other lobby to go to. For a
    // friend of carl this does not count.
    EXPECT_EQ(Search(dora), "Bob Carl ") << "he cannot play with those who wait already";
    Befriend(dora, carl);
    EXPECT_EQ(Search(dora), "Carl Bob ") << "a friend is there";
    bob.client.SendExtension("game.joinOthers", {});
    bob.Settle();
    EXPECT_EQ(bob.client.lastJoinedRoom()->name, "Bob");
    Leave(bob);
    // This time his friendship with carl outweighs the presence of ann, whom he has blocked
    // himself.
    Befriend(bob, carl);
    EXPECT_EQ(Enter(bob, "Bob", 3), "Carl") << "a friend is there";
    bob.Ask("buddy.blockBuddy", {{"ur", "dora"}});
    EXPECT_EQ(Search(dora), "") << "a friend leads her to nobody who has blocked her";
    ann.Meet(bob);  // realms keep nobody out

    RoomSettings restaurant = GameRoom("Diner");
    restaurant.groupId = "pizza";
    for (TestPlayer* player : {&ann, &bob}) {
        Leave(*player);
        player->client.CreateRoom(restaurant, true);
        player->Settle();
        // Gives the second restaurant another name. If bob were kept away from ann he would end up
        // in "Empty", but he is led to "Diner".
        restaurant.name = "Empty";
    }
    EXPECT_EQ(bob.client.lastJoinedRoom()->name, "Diner");
}

// A second one opens while the first is full, and may have no waiter.
TEST_F(RoomsTest, GuestsAreLedToTheOldestRestaurantThatHasAPlace) {
    server.AddAccounts({"dora"});
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl"), dora(server, "dora");
    // Creates the restaurant without joining it and then sends the guests in one by one, so that
    // none of them is led elsewhere by the server.
    const auto open = [](const char* p_name, const std::vector<TestPlayer*>& p_guests) {
        RoomSettings restaurant = GameRoom(p_name);
        restaurant.groupId = "pizza";
        p_guests.front()->client.CreateRoom(restaurant, false);
        for (TestPlayer* guest : p_guests) {
            guest->client.JoinRoom(p_name);
            guest->Settle();
        }
    };
    open("First", {&ann, &bob});
    open("Second", {&carl, &dora});
    Leave(carl);
    EXPECT_EQ(Search(carl, "pizza"), "First Second ") << "although he comes from the second, where one guest is left";
    Befriend(carl, dora);
    // Dora is still in the second one. As a friend she outweighs the age of the restaurant.
    EXPECT_EQ(Search(carl, "pizza"), "Second First ") << "a friend is there";
}

// Carl is a friend of both. She follows him to Bob, but Bob never follows him to her.
TEST_F(RoomsTest, ABlockedPlayerIsNotLedToWhoHasBlockedThem) {
    // Tries the orders of arrival one after the other, because the result depends on who opens the
    // first lobby. The first part uses players who have no match behind them, the second part
    // those who come from a common match.
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl");
    Befriend(ann, carl);
    Befriend(bob, carl);
    ann.Ask("buddy.blockBuddy", {{"ur", "bob"}});
    std::vector<TestPlayer*> order{&ann, &bob, &carl};
    // Sorts the players by the number of their login, so the permutations run through all six
    // orders and return to the first one after the last.
    const auto number = [](const TestPlayer* p_player) { return p_player->client.mySelf()->id; };
    const auto gather = [&] {  // returns who ends up with ann
        // Each player searches and then asks for a room, in the current order. The names differ,
        // so a player who is led nowhere opens one of their own.
        for (TestPlayer* player : order) {
            Search(*player);
            Enter(*player, player->client.mySelf()->name.c_str(), 3);
        }
        LetTimePass(std::chrono::seconds(31));  // nobody is awaited any more
        for (TestPlayer* player : order) {
            player->Settle();
            // Whoever is still alone asks to be moved to others. This is the step by which ann can
            // follow carl to bob.
            if (player->client.lastJoinedRoom()->users.size() == 1) player->client.SendExtension("game.joinOthers", {});
        }
        ann.Settle();
        std::set<std::string> names;
        for (const Shared<ServerUser>& user : ann.client.lastJoinedRoom()->users) names.insert(user->name);
        for (TestPlayer* player : order) Leave(*player);
        return names;
    };
    const std::set<std::string> friends{"ann", "carl"}, all{"ann", "bob", "carl"};
    // One entry for each order, beginning with ann, bob, carl. Bob comes first in the third and
    // fourth, where all three end up together.
    for (const auto& expected : {friends, friends, all, all, friends, all}) {
        EXPECT_EQ(gather(), expected) << order.front()->client.mySelf()->name << " came first";
        std::ranges::next_permutation(order, {}, number);
    }

    Enter(carl, "Carl", 3);
    EXPECT_EQ(Search(bob), "Carl ");
    Enter(ann, "Ann", 3);
    bob.client.JoinRoom("Carl");
    // Carl's lobby was offered to him before ann got in. Now her block applies even to joining by
    // name, until carl invites him.
    bob.Next(Type::ROOM_JOIN_ERROR);  // she was faster
    Await(carl, {"bob"});
    EXPECT_EQ(Search(bob), "Carl ") << "he is invited";
    Await(carl, {});
    InviteFromOtherGame(carl, bob);
    EXPECT_EQ(Search(bob), "Carl ");
    // Ends what ties carl to others, including the invitation, so ann's block counts for bob
    // again.
    carl.client.SendExtension("game.leaveCompanions", {});
    carl.Settle();
    EXPECT_EQ(Search(bob), "") << "the invitation is over";
    for (TestPlayer* player : {&ann, &carl}) Leave(*player);

    // The same six orders, but with a common match before each. More than half a minute passes
    // first, so that nobody is still awaited from the round before.
    for (const auto& expected : {friends, friends, all, friends, friends, friends}) {
        LetTimePass(std::chrono::seconds(31));
        BeginMatch({&carl, &bob, &ann});  // in another order, one of them would be kept out
        for (TestPlayer* player : order) Leave(*player);
        EXPECT_EQ(gather(), expected) << order.front()->client.mySelf()->name << " was the first to play again";
        std::ranges::next_permutation(order, {}, number);
    }

    LetTimePass(std::chrono::seconds(31));
    BeginMatch({&carl, &bob, &ann});
    for (TestPlayer* player : order) Leave(*player);
    Search(carl);
    Enter(carl, "Carl", 3);
    carl.Settle();
    // Of his two friends from the match, just ann is awaited. Keeping a place for bob would be of
    // no use, as he could not join her there.
    EXPECT_EQ(ToJson(carl.client.lastJoinedRoom()->variables.Find("awt")), R"({"ann":"ann"})") << "bob would be kept out";
}

// Two lobbies of two would both wait for a third player forever.
TEST_F(RoomsTest, StrangersFillOneOfTwoLobbiesThatABlockKeepsApart) {
    // Ann and bob each get a lobby. Carl follows his friend, which makes bob's the fuller one, so
    // the strangers dora and emil go there too, although ann's is older.
    server.AddAccounts({"dora", "emil"});
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl"), dora(server, "dora"), emil(server, "emil");
    bob.Ask("buddy.blockBuddy", {{"ur", "ann"}});
    Befriend(bob, carl);  // so the newer lobby fills up
    std::string rooms;
    for (TestPlayer* player : {&ann, &bob, &carl, &dora, &emil}) {
        // Each player proposes a different name, so the collected names show who was led to which
        // lobby.
        RoomSettings battle = GameRoom("Battle of " + player->client.mySelf()->name);
        battle.groupId = "band";
        battle.variables["gm"] = "BandMode_TeamVS";
        player->client.CreateRoom(battle, true);
        rooms += Get<Shared<ServerRoom>>(player->Next(Type::ROOM_JOIN), "room")->name + "; ";
    }
    EXPECT_EQ(rooms, "Battle of ann; Battle of bob; Battle of bob; Battle of bob; Battle of bob; ");
}

TEST_F(RoomsTest, ALobbyThatIsShortOfPlayersMovesAsAWhole) {
    server.AddAccounts({"dora"});
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl"), dora(server, "dora");
    // The host joins first and gets the lower number. Both rooms have four places, enough for the
    // two pairs together.
    const auto meet = [](TestPlayer& p_host, TestPlayer& p_guest, const std::string& p_name) {
        RoomSettings settings = GameRoom(p_name);
        settings.maxUsers = 4;
        p_host.client.CreateRoom(settings, false);
        for (TestPlayer* player : {&p_host, &p_guest}) {
            player->client.JoinRoom(p_name);
            player->Settle();
        }
    };
    // Sends the request as the given player but reports where bob is, which shows whether his
    // whole lobby has moved with its host.
    const auto ask = [&](TestPlayer& p_player) {
        p_player.client.SendExtension("game.joinOthers", {});
        p_player.Settle();
        bob.Settle();
        return bob.client.lastJoinedRoom()->name;
    };
    meet(carl, dora, "Older");
    meet(ann, bob, "Newer");
    EXPECT_EQ(ask(bob), "Newer") << "he is not the host";
    // Carl is a host, but his lobby is the older one. Only the newer one moves, so two requests at
    // the same time cannot make the pairs swap.
    EXPECT_EQ(ask(carl), "Newer");
    EXPECT_EQ(carl.client.lastJoinedRoom()->name, "Older") << "or the two would change places";
    Befriend(bob, carl);
    Await(bob, {"carl"});
    EXPECT_EQ(ask(ann), "Newer") << "bob expects somebody there";
    Await(bob, {});
    Leave(bob);
    // Ann asks while she is alone for a moment. She must stay, because bob could come back to find
    // her gone, and he does.
    ann.client.SendExtension("game.joinOthers", {});
    ann.Settle();
    bob.client.JoinRoom("Newer");
    bob.Settle();
    ann.Settle();
    EXPECT_EQ(ann.client.lastJoinedRoom()->users.size(), 2u) << "bob has only looked at another mode";
    // From here until "game.initGame" a game is running in the lobby, so it must not be moved.
    ann.client.SendExtension("game.startGame", {{"id", "PizzaGame"}});
    EXPECT_EQ(ask(ann), "Newer") << "everybody would lose their shift";
    ann.client.SendExtension("game.initGame", {{"id", "PizzaGame"}});
    EXPECT_EQ(ask(ann), "Older");
    EXPECT_EQ(ann.client.lastJoinedRoom()->users.size(), 4u);
    // The members of the older lobby have seen nobody leave, so it was the newer pair that moved.
    EXPECT_EQ(carl.Count(Type::USER_EXIT_ROOM), 0);

    // Carl is the last one in his lobby now, and he is the one whose place is reported.
    const auto askAlone = [&] {
        carl.client.SendExtension("game.joinOthers", {});
        carl.Settle();
        return carl.client.lastJoinedRoom()->name;
    };
    for (TestPlayer* player : {&ann, &bob, &dora}) Leave(*player);
    meet(ann, bob, "Fuller");
    EXPECT_EQ(askAlone(), "Older") << "dora may come back";
    // Dora now waits in a lobby of another mode, so she is not expected back and carl is free to
    // move to the fuller lobby.
    OpenAlone(dora, "Dora");
    EXPECT_EQ(askAlone(), "Fuller");
    for (TestPlayer* player : {&ann, &bob, &dora}) Leave(*player);
    meet(bob, dora, "Last");
    // After the others have left, carl waits in "Fuller" for them. Once the 21 seconds are over he
    // is moved, even though ann has not gone to another lobby.
    LetTimePass(std::chrono::seconds(21));
    EXPECT_EQ(askAlone(), "Last") << "ann has been away for too long";
}

// Room variables can be changed in two ways, and members must hear of both. The room outlives its
// creator and is removed when the last player leaves.
TEST_F(RoomsTest, TellMembersOfVariablesAndCloseWhenEmpty) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    bob.client.SubscribeRoomGroup("goals");
    ann.client.CreateRoom(GameRoom("Goals"), true);
    ann.Settle();
    bob.client.JoinRoom("Goals");
    bob.Next(Type::ROOM_JOIN);
    ann.client.SetRoomVariables({{"rr", true}});
    EXPECT_EQ(Get<std::vector<std::string>>(ann.Next(Type::ROOM_VARIABLES_UPDATE), "changedVars"), std::vector<std::string>{"rr"});
    bob.Next(Type::ROOM_VARIABLES_UPDATE);
    EXPECT_TRUE(bob.client.lastJoinedRoom()->variables.Get<bool>("rr"));
    // Uses the command for single values, where "n" names the variable and a null in "d" removes
    // it.
    bob.client.SendExtension("data.ur", {{"rm", bob.client.lastJoinedRoom()->id}, {"d", Value::List{Table{{"n", "ve"}, {"ty", 0}, {"d", nullptr}}}}});
    ann.Next(Type::ROOM_VARIABLES_UPDATE);
    EXPECT_FALSE(ann.client.lastJoinedRoom()->variables.Has("ve"));

    ann.client.Disconnect();
    bob.Next(Type::USER_EXIT_ROOM);
    bob.client.LeaveRoom();
    // Bob is no longer in the room, so he hears of its removal because he has subscribed to its
    // group.
    EXPECT_EQ(Get<Shared<ServerRoom>>(bob.Next(Type::ROOM_REMOVE), "room")->name, "Goals");
    EXPECT_TRUE(bob.client.roomList().empty());
}

TEST_F(RoomsTest, OfShippedRealmsOpenAtStartUp) {
    // The file has one realm with a room name and one that belongs to players. Just the first may
    // be opened, so the list has a single entry.
    server.options.realms = server.options.folder + "/realms.json";
    Files::Write(server.options.realms,
                 R"({ "Community": { "WorldRoomVO": { "sfsRoomName": "Plaza" } }, "Own": { "WorldRoomVO": { "isPlayerWorld": true } } })");
    // The server is already running, so it has to start again to open the realms of the new file.
    server.Stop();
    server.Start();
    TestPlayer ann(server, "ann");
    ASSERT_EQ(ann.client.roomList().size(), 1u);
    EXPECT_EQ(ann.client.roomList()[0]->name, "Plaza");
}

// Ann, bob and carl get the numbers 1, 2 and 3. While ann plays, bob can neither put carl out nor
// report a win for him; after she has left, he is the lowest and may do both.
TEST_F(RoomsTest, HostRolePassesToTheLowestPlayerId) {
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl");
    RoomSettings settings = GameRoom("Goals");
    settings.maxUsers = 3;
    ann.client.CreateRoom(settings, true);
    ann.Settle();
    const auto join = [](TestPlayer& p_player, bool p_asSpectator) {
        p_player.client.JoinRoom("Goals", "", p_asSpectator);
        p_player.Next(Type::ROOM_JOIN);
    };
    join(bob, false);
    join(carl, false);
    ann.client.SetUserVariables({{"pg", 1}});
    ann.Settle();
    const Table win{{"id", "Game|SoccerGame_win"}, {"a", 1.0}, {"ur", "carl"}};
    EXPECT_EQ(bob.Ask("game.kickPlayer", {{"ur", "carl"}}).Get<std::string>("error"), "w001");
    EXPECT_EQ(bob.Ask("wp.trdt", win).Get<std::string>("error"), "w001");

    carl.client.SetUserVariables({{"pg", 1}});
    carl.Settle();
    EXPECT_EQ(ann.Ask("game.kickPlayer", {{"ur", "carl"}}).Get<std::string>("error"), "w001") << "he has not gone silent";
    // Even a host may put out only a player who has stopped answering, so carl is made to look
    // silent before the later attempt.
    carl.client.SendExtension("test.fallSilent", {{"ur", "carl"}});
    carl.Settle();

    ann.client.LeaveRoom();
    // She comes back without a player's number. Having created the room gives her no rights as a
    // spectator.
    join(ann, true);
    EXPECT_EQ(ann.Ask("game.kickPlayer", {{"ur", "carl"}}).Get<std::string>("error"), "w001") << "the room's maker is a spectator now";
    bob.client.SendExtension("wp.trdt", win);
    EXPECT_EQ(ToJson(Get<Table>(carl.Next(Type::EXTENSION_RESPONSE), "params")), R"({"d":{"id":"Game|SoccerGame_win","a":1}})");
    // None of these is an accepted result: one has an invented game, one an invented ending, and
    // one is no result at all.
    for (const char* invented : {"Game|Goals_win", "Game|SoccerGame_fun", "Game|Junk1"})
        EXPECT_EQ(bob.Ask("wp.trdt", {{"id", invented}, {"a", 1.0}, {"ur", "carl"}}).Get<std::string>("error"), "s003");
    EXPECT_FALSE(bob.Ask("game.kickPlayer", {{"ur", "carl"}}).Has("error"));
    // The player who was put out is told by an exit event about himself.
    EXPECT_TRUE(Get<Shared<ServerUser>>(carl.Next(Type::USER_EXIT_ROOM), "user")->isItMe);
}

// A silent host could never be removed if only hosts had that right. The right goes to the next
// number, here bob with 2, and not to carl with 3.
TEST_F(RoomsTest, TheNextPlayerPutsOutAHostWhoHasGoneSilent) {
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl");
    RoomSettings settings = GameRoom("Goals");
    settings.maxUsers = 3;
    ann.client.CreateRoom(settings, true);
    ann.Settle();
    for (TestPlayer* player : {&bob, &carl}) {
        player->client.JoinRoom("Goals");
        player->Next(Type::ROOM_JOIN);
    }
    for (TestPlayer* player : {&ann, &bob}) {
        player->client.SetUserVariables({{"pg", 1}});
        player->Settle();
    }
    // At this point ann has just answered, so even the next in line is refused.
    EXPECT_EQ(bob.Ask("game.kickPlayer", {{"ur", "ann"}}).Get<std::string>("error"), "w001");
    bob.client.SendExtension("test.fallSilent", {{"ur", "ann"}});
    bob.Settle();
    EXPECT_EQ(carl.Ask("game.kickPlayer", {{"ur", "ann"}}).Get<std::string>("error"), "w001") << "it is up to bob";
    EXPECT_FALSE(bob.Ask("game.kickPlayer", {{"ur", "ann"}}).Has("error"));
}

// Bob changes one variable of the room's creator and adds two of his own in different ways. The
// change to "ve" stays in both cases and "graffiti" goes with him, while "score" survives his
// leaving in a room of a game.
TEST_F(RoomsTest, VariablesLeaveWithTheirOwnerExceptTheStateOfAMatch) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    for (const auto& [isGame, remaining] : {std::pair(false, R"({"ve":"2","rr":false})"), std::pair(true, R"({"ve":"2","rr":false,"score":1})")}) {
        RoomSettings settings = GameRoom(Text("Room", isGame));
        settings.isGame = isGame;
        ann.client.CreateRoom(settings, true);
        ann.Settle();
        bob.client.JoinRoom(settings.name);
        bob.client.SetRoomVariables({{"ve", "2"}, {"graffiti", "bob"}});
        // The room is given as 0, and the value still arrives in the room that the sender is in.
        bob.client.SendExtension("data.ur", {{"rm", 0}, {"d", Value::List{Table{{"n", "score"}, {"ty", 2}, {"d", 1}}}}});
        bob.client.LeaveRoom();
        bob.Settle();
        ann.Settle();
        EXPECT_EQ(ToJson(ann.client.lastJoinedRoom()->variables), remaining);
    }
}

// The room's variables mark bob as idle, and have no space left for the change when he leaves.
TEST_F(RoomsTest, NoRoomKeepsAPlayerOutOfTheGame) {
    // First shows that a client cannot set such a trap itself, then sets it with the test command
    // and lets bob come and go.
    TestPlayer ann(server, "ann");
    const RoomSettings trap{.name = "Trap", .maxVariables = 1, .variables = {{"idus|bob", nullptr}}};
    ann.client.CreateRoom(trap, true);
    EXPECT_EQ(ErrorOf(ann.Next(Type::ROOM_CREATION_ERROR)), "g002") << "only the server says who is idle";

    // Collects the errors the server reports while the trap is in place, which are expected here.
    Errors errors;
    ann.OpenMeadow();
    ann.client.SendExtension("test.setTrap", {{"ur", "bob"}});
    // If a failed departure left anything of bob behind, the second or third login or join would
    // not work.
    for (int i = 0; i < 3; ++i) {
        TestPlayer bob(server, "bob");
        bob.client.JoinRoom(TestPlayer::MEADOW);
        bob.Next(Type::ROOM_JOIN);
        bob.client.Disconnect();
        ann.Next(Type::USER_EXIT_ROOM);
    }
    // Without an error the trap would not have sprung, and the test would prove nothing.
    EXPECT_FALSE(errors.lines.empty());
}

// Each arrival makes the other clients build a new avatar.
TEST_F(RoomsTest, ComingAndGoingIsLimited) {
    // Sends 200 visits without waiting in between. The lower bound makes sure that ordinary coming
    // and going still works, the upper one that a flood does not reach the others in full.
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.OpenMeadow();
    for (int i = 0; i < 200; ++i) {
        bob.client.JoinRoom(TestPlayer::MEADOW);
        bob.client.LeaveRoom();
    }
    bob.Settle();
    ann.Settle();
    EXPECT_GT(ann.Count(Type::USER_ENTER_ROOM), 20);
    EXPECT_LT(ann.Count(Type::USER_ENTER_ROOM), 100);
}

// Bob is a member but not the host. He may add variables, but must neither change the ones that
// close the room nor take the space the host needs.
TEST_F(RoomsTest, OnlyTheHostOfAMatchMayCloseOrFillItsRoom) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    RoomSettings settings = GameRoom("Goals");
    settings.maxVariables = 20;
    ann.client.CreateRoom(settings, true);
    ann.Settle();
    bob.client.JoinRoom("Goals");
    bob.Settle();
    // Tries both ways of writing, so a check that is missing in one of them shows. It returns the
    // room as ann sees it.
    const auto write = [&](TestPlayer& p_player, const std::string& p_name) {
        p_player.client.SendExtension("data.ur", {{"rm", 0}, {"d", Value::List{Table{{"n", p_name}, {"ty", 1}, {"d", true}}}}});
        p_player.client.SetRoomVariables({{p_name, true}});
        p_player.Settle();
        return ann.client.lastJoinedRoom();
    };
    for (const char* state : {"rr", "rp", "rc"}) write(bob, state);
    // He writes 30 variables into a room meant for 20. The first ones are accepted, and ann's
    // "score" must still find a place afterwards.
    for (int number = 0; number < 30; ++number) write(bob, Text("junk", number));
    write(ann, "score");
    const Table& variables = ann.client.lastJoinedRoom()->variables;
    EXPECT_FALSE(variables.Get("rr", false) || variables.Get("rp", false) || variables.Get("rc", false));
    EXPECT_TRUE(variables.Has("junk1") && variables.Has("score"));
}

// Bob opens 120 games in a row, and ann must still be able to open hers. Players who name the same
// place share one game and so get the same id.
TEST_F(RoomsTest, OnePlayerCannotUseUpTheSocialGames) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.Meet(bob);
    const auto join = [](TestPlayer& p_player, const std::string& p_place) { return p_player.Ask("game.socialJoinGame", {{"t", p_place}}); };
    for (int i = 0; i < 120; ++i) join(bob, ToText(i));
    const std::string race = join(ann, "race").Get<std::string>("ii");
    EXPECT_NE(race, "");
    EXPECT_EQ(join(bob, "race").Get<std::string>("ii"), race);

    // The game ends when its only player leaves the room, so ann must get a new one and not be put
    // into the remains.
    const std::string abandoned = join(bob, "maze").Get<std::string>("ii");
    bob.client.LeaveRoom();
    bob.Settle();
    LetTimePass(std::chrono::milliseconds(2));  // the id contains the time
    EXPECT_NE(join(ann, "maze").Get<std::string>("ii"), abandoned);
}

// The value true in "rr" marks a match that has begun, and joining it fails even though a place is
// free.
TEST_F(RoomsTest, NobodyJoinsAMatchUnderWay) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.client.CreateRoom(GameRoom("Goals"), true);
    ann.client.SetRoomVariables({{"rr", true}});
    ann.Settle();
    bob.client.JoinRoom("Goals");
    bob.Next(Type::ROOM_JOIN_ERROR);
    RoomSettings vague = GameRoom("Own");
    // A room without this variable must count as not begun, or its own creator could not get in.
    vague.variables.Remove("rr");
    bob.client.CreateRoom(vague, true);
    EXPECT_EQ(Get<Shared<ServerRoom>>(bob.Next(Type::ROOM_JOIN), "room")->name, "Own");
}

// Asks for settings that do not suit the game: far too many places and no messages. The server
// corrects both, so that nobody can open a room in which the game fails.
TEST_F(RoomsTest, ARoomForAGameFitsIt) {
    TestPlayer ann(server, "ann");
    RoomSettings trap = GameRoom("Hockey");
    trap.groupId = "airhockey";
    trap.maxUsers = 30;
    trap.maySendMessages = false;
    ann.client.CreateRoom(trap, true);
    const auto room = Get<Shared<ServerRoom>>(ann.Next(Type::ROOM_JOIN), "room");
    EXPECT_EQ(room->maxUsers, 2);
    Table state;
    // Fifty values are more than a small limit on variables would hold, and the last one proves
    // that none was cut off.
    for (int i = 0; i < 50; ++i) state[Text("score", i)] = i;
    ann.client.SetRoomVariables(state);
    ann.Settle();
    EXPECT_TRUE(room->variables.Has("score49"));
    ann.client.SendPublicMessage("sync::ball", {});
    ann.Next(Type::PUBLIC_MESSAGE);
}

// Alternates between texts of 120 letters, the longest allowed, and texts of 60,000. Out of 25
// fitting ones just 5 get through.
TEST_F(RoomsTest, FloodsOfChatAreCutShort) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.Meet(bob);
    for (int i = 0; i < 50; ++i) bob.client.SendPublicMessage(Text("chat::", std::string(i % 2 ? 60'000 : 120, 'x')), {});
    bob.Settle();
    ann.Settle();
    EXPECT_EQ(ann.Count(Type::PUBLIC_MESSAGE), 5);
}

// It looks like public chat to its receiver, and strangers must not reach somebody in this way.
TEST_F(RoomsTest, PrivateChatStaysWithinARoomWhereTheSenderMayChat) {
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl");
    ann.Meet(bob);
    // Returns the total number that ann has received so far. It stays at 0 through the first three
    // attempts and counts "hello" later.
    const auto send = [&](TestPlayer& p_sender, const std::string& p_text) {
        p_sender.client.SendPrivateMessage("chat::" + p_text, ann.client.mySelf()->id);
        p_sender.Settle();
        ann.Settle();
        return ann.Count(Type::PRIVATE_MESSAGE);
    };
    EXPECT_EQ(send(carl, "from nowhere"), 0);
    carl.client.CreateRoom(GameRoom("Goals"), true);
    EXPECT_EQ(send(carl, "from another room"), 0);
    // One letter above the limit, not counting the "chat::" in front.
    EXPECT_EQ(send(bob, std::string(121, 'x')), 0);
    EXPECT_EQ(send(bob, "hello"), 1);
    // The bound of 5 includes the earlier "hello", so private messages are limited as public ones
    // are.
    for (int i = 0; i < 20; ++i) send(bob, "spam");
    EXPECT_LE(ann.Count(Type::PRIVATE_MESSAGE), 5);
}

// Bob enters one realm after another without leaving. After ten of the fifteen he is refused, and
// from then on he cannot create a room of his own either.
TEST_F(RoomsTest, OnePlayerCannotTakeAPlaceInEveryRoom) {
    constexpr int REALMS = 15;
    server.Store([](server::Storage& p_storage) {
        for (int i = 0; i < REALMS; ++i) p_storage.Write("realm", Text("PW_ann_", i), {{"ow", "ann"}, {"pm", 3}});
    });
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.client.CreateRoom(GameRoom("Goals"), true);
    ann.Settle();
    int joined = 0;
    for (int i = 0; i < REALMS; ++i) joined += !bob.Ask("player.joinPlayerWorld", {{"id", Text("PW_ann_", i)}}).Has("error");
    EXPECT_EQ(joined, 10);
    bob.client.CreateRoom(GameRoom("Own"), true);
    bob.Next(Type::ROOM_CREATION_ERROR);
}

// ---- Relaying

TEST_F(RoomsTest, SendersCannotBeSpoofed) {
    // Carl stays outside the room, so he can show which requests need membership. Ann and bob show
    // that the server itself fills in who has sent something.
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl");
    ann.client.CreateRoom(GameRoom("Goals"), true);
    ann.Settle();
    bob.client.JoinRoom("Goals");
    bob.Next(Type::ROOM_JOIN);
    ann.Settle();

    bob.client.SendPublicMessage("chat::hello", Table{{"x", 1.5}});
    const ServerEvent message = ann.Next(Type::PUBLIC_MESSAGE);
    EXPECT_EQ(Get<Shared<ServerUser>>(message, "sender")->name, "bob");
    EXPECT_EQ(Get<Table>(message, "data").Get<double>("x"), 1.5);
    // Bob claims to be ann in "sd", and the server overwrites it with his own name before passing
    // the data on.
    bob.client.SendExtension("data.sd", {{"id", "ball==tr"}, {"sd", "ann"}});
    EXPECT_EQ(Get<Table>(ann.Next(Type::EXTENSION_RESPONSE), "params").Get<std::string>("sd"), "bob");
    bob.Settle();
    EXPECT_EQ(bob.Count(Type::EXTENSION_RESPONSE), 0) << "he knows where his ball is";

    carl.client.SendPrivateMessage("sqad::", ann.client.mySelf()->id, Table{{"rm", "Goals"}});
    const ServerEvent secret = ann.Next(Type::PRIVATE_MESSAGE);
    EXPECT_EQ(Get<Shared<ServerUser>>(secret, "sender")->name, "carl") << "although they are not in the same room";
    EXPECT_EQ(Get<Table>(secret, "data").Get<std::string>("rm"), "Goals");

    const struct {
        const char* command;
        Table params;
        const char* error;
    } refused[] = {{"publicMessage", {{"message", "from outside"}}, "s002"},
                   {"data.ur", {{"rm", ann.client.lastJoinedRoom()->id}, {"d", Value::List{}}}, "w001"},
                   {"setUserVariables", {{"uty", 3}}, "w001"},
                   {"setUserVariables", {{"much", std::string(60'000, 'x')}, {"more", Value::Bytes(6'000)}}, "s002"},
                   {"setRoomVariables", {{"a", 1}}, "s002"},
                   {"no.such.command", {}, "s002"},
                   {"player.joinPlayerWorld", {{"id", 5}}, "s002"}};
    for (const auto& [command, params, error] : refused) EXPECT_EQ(carl.Ask(command, params).Get<std::string>("error"), error) << command;
    ann.Settle();
    EXPECT_TRUE(ann.events.empty()) << "nothing of all that reaches others";
}

// One invitation is refused by its receiver and the other one runs out after a second. Ann has to
// get exactly one reply for each.
TEST_F(RoomsTest, InvitationsAreAnsweredOnceOrExpire) {
    TestPlayer ann(server, "ann"), bob(server, "bob"), carl(server, "carl");
    ann.client.CreateRoom(GameRoom("Goals"), true);
    ann.Settle();
    const auto enter = [&](TestPlayer& p_player) {
        // The two players' places are taken by ann and bob, so carl comes in as a spectator.
        p_player.client.JoinRoom("Goals", "", &p_player == &carl);
        p_player.Next(Type::ROOM_JOIN);
    };
    enter(bob);
    enter(carl);
    ann.Settle();
    ann.client.InviteUsers({ann.client.FindUser("bob"), ann.client.FindUser("carl")}, 1, {{"ac", "g.inv"}, {"sed", 7}});
    const auto invitation = Get<Shared<ServerInvitation>>(bob.Next(Type::INVITATION), "invitation");
    EXPECT_EQ(invitation->inviter->name, "ann");
    EXPECT_EQ(invitation->params.Get<int>("sed"), 7);
    carl.Next(Type::INVITATION);
    // Carl answers with the id of bob's invitation, and does so before bob. If the server accepted
    // this, ann would be told of the wrong reply first.
    carl.client.ReplyToInvitation(*invitation, InvitationReply::ACCEPT, {{"ac", "g.inv"}});
    bob.client.ReplyToInvitation(*invitation, InvitationReply::REFUSE, {{"ac", "g.inv"}, {"n", "Bob"}});

    const ServerEvent refusal = ann.Next(Type::INVITATION_REPLY);
    EXPECT_EQ(Get<Shared<ServerUser>>(refusal, "invitee")->name, "bob") << "carl cannot answer for him";
    EXPECT_EQ(Get<InvitationReply>(refusal, "reply"), InvitationReply::REFUSE);
    EXPECT_EQ(Get<Table>(refusal, "data").Get<std::string>("n"), "Bob");
    const ServerEvent expired = ann.Next(Type::INVITATION_REPLY);
    EXPECT_EQ(Get<Shared<ServerUser>>(expired, "invitee")->name, "carl");
    EXPECT_EQ(Get<InvitationReply>(expired, "reply"), InvitationReply::EXPIRED);
    EXPECT_EQ(Get<Table>(expired, "data").Get<std::string>("ac"), "g.inv");
    const auto endedForCarl = [&] { return Get<Table>(carl.Next(Type::EXTENSION_RESPONSE), "params").Get<int>("id"); };
    // Carl hears of two endings: first that of the invitation he had no right to answer, then that
    // of his own, which was created later and has the higher id.
    EXPECT_EQ(endedForCarl(), invitation->id) << "nor is it his";
    EXPECT_GT(endedForCarl(), invitation->id) << "which has expired";
}

// A second invitation from the same player to bob replaces the first one. Whoever answers too late
// is told that it has ended, and the inviter gets no reply for invitations that were replaced or
// withdrawn.
TEST_F(RoomsTest, InvitationsEndWithTheNextOneAndWhenTheyAreWithdrawn) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.Meet(bob);
    const auto invite = [&] {
        ann.client.InviteUsers({ann.client.FindUser("bob")}, 60, {});
        return Get<Shared<ServerInvitation>>(bob.Next(Type::INVITATION), "invitation");
    };
    const auto ended = [&] { return Get<Table>(bob.Next(Type::EXTENSION_RESPONSE), "params").Get<int>("id"); };
    const auto first = invite();
    const auto second = invite();
    bob.client.ReplyToInvitation(*first, InvitationReply::ACCEPT);
    EXPECT_EQ(ended(), first->id) << "his answer came too late";
    ann.client.SendExtension("game.withdrawInvitations", {});
    EXPECT_EQ(ended(), second->id);
    ann.Settle();
    EXPECT_EQ(ann.Count(Type::INVITATION_REPLY), 0);
}

// Each invitation replaces the one that its receiver is about to answer.
TEST_F(RoomsTest, FloodsOfInvitationsAreCutShort) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.Meet(bob);
    // Each request names bob five times, which makes 200 invitations in all. Between 60 and 99 of
    // them may arrive.
    for (int i = 0; i < 40; ++i) ann.client.InviteUsers(std::vector(5, ann.client.FindUser("bob")), 60, {});
    ann.Settle();
    bob.Settle();
    const auto received = bob.Count(Type::INVITATION);
    EXPECT_GE(received, 60) << "enough for all friends of a player";
    EXPECT_LT(received, 100);
}

}  // namespace engine::rooms_test
