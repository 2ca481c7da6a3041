// Matchmaking, slots, the host role, the start protocol and squads, with the real server.
#include <gmock/gmock.h>

#include "engine/object/Register.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/character/CharacterUIHandler.h"
#include "game/core/SceneLoader.h"
#include "game/data/BuddyManager.h"
#include "game/minigames/framework/MinigamePlayerHandler.h"
#include "game/minigames/framework/MinigameSyncAction.h"
#include "game/minigames/framework/ScreenGame.h"
#include "game/minigames/framework/invite/Invitations.h"
#include "game/minigames/framework/invite/InviteFriendPanel.h"
#include "game/minigames/framework/lobby/MinigameLobbyController.h"
#include "game/minigames/framework/panels/MinigameStartGamePanel.h"
#include "game/net/handlers/SFSHandlerGame.h"
#include "game/net/handlers/SFSHandlerRoom.h"
#include "game/net/sync/BaseDAO.h"
#include "support/MinigameSession.h"

namespace game {

using testing::ElementsAre;
using testing::HasSubstr;

// Records the calls that it gets.
class RecordingGame : public MinigameController {
    EXPOSE(RecordingGame, MinigameController)
public:
    // Tests compare the whole list with ElementsAre, so a repeated, missing or swapped step makes
    // them fail.
    std::vector<std::string> steps;

    void GameReadyToInit() override {
        Parent::GameReadyToInit();
        steps.push_back("set up");
        // The set-up is noted before the request goes out, so the order "set up", "start" holds
        // even where the start follows from within this call. The request is made at once because
        // this game has nothing to load.
        gatewayHandler->RequestStartGame();
    }
    void GameReadyToStart() override {
        Parent::GameReadyToStart();
        steps.push_back("start");
    }
};
REGISTER(RecordingGame)

struct MoveDAO : BaseDAO<MoveDAO> {
    // The order of the tie is the order of the text on the wire: action "any", player "bob" and
    // lane 3 travel as any|bob|3. Reordering it changes the messages that the channel tests write
    // by hand.
    auto Fields() { return std::tie(action, player, lane); }
    // Both ends count as valid: the channel test has lane 0 and lane 3 accepted and lane 4
    // dropped.
    void Validate() const { RequireInRange(lane, 0, 3); }

    std::string player;
    int lane = 0;
};

class MoveChannel : public MinigameSyncAction<MoveDAO> {
    EXPOSE(MoveChannel, MinigameSyncAction)
};
REGISTER(MoveChannel)

class GatewayTest : public MinigameSession {
protected:
    // Describes a game for two or three players whose first slot is the host. Tests that need
    // other values change record or mode, which are shared pointers, before they launch or start
    // the lobby.
    GatewayTest() {
        record->id = "SampleSquadGame";  // the server knows this id
        record->gameCode = "test";
        record->version = "1";
        record->hostMode = HostMode::FIRST_PLAYER;
        mode->id = "Race";
        mode->minPlayers = 2;
        mode->maxPlayers = 3;
        // The two listeners write into one list, so a test can check the order of host changes and
        // exits among each other, as in "host False", "exit bob", "host True".
        listeners.Add(GatewayEventId::USER_IS_HOST, [this](bool p_isHost) { reported.push_back(Text("host ", p_isHost)); });
        listeners.Add(GatewayEventId::USER_EXIT_ROOM, [this](const Shared<UserData>& p_user) { reported.push_back("exit " + p_user->username); });
    }

    // Builds the game and launches it without entering the lobby, which leaves a test room to set
    // a target room, invite friends or change lobby settings before StartLobby.
    void Open() {
        // Automatic start is switched off so that tests decide when to press the start button. The
        // names "Lobby" and "Start" in the controller's fields have to match the child objects
        // that are declared next to it.
        SceneObject& game = Templates::Parse("Game", R"({
            "GameGatewayHandler": {}, "RecordingGame": { "lobbyController": "Lobby", "startGamePanel": "Start" },
            "/Lobby": { "MinigameLobbyController": { "isAutoRoomStart": false } }, "/Start": { "use": "UI/Minigame/StartPanel" } })");
        game.Get<RecordingGame>()->gameModeList = {mode};
        Launch(game, record);
        // This comes after Launch because controller() is evaluated right here and reaches the
        // game through gateway(). The listener also stays registered after the game has quit,
        // which the test that counts listeners takes into account.
        listeners.Add(GatewayEventId::ROOM_STATE_PLAYED, Call<&MinigameController::StartMatch>(&controller()));
    }
    void OpenLobby() {
        Open();
        controller().StartLobby(mode);
    }
    static RecordingGame& controller() { return *gateway().gameController.As<RecordingGame>(); }
    static MinigameLobbyController& lobby() { return *controller().lobbyController; }

    // Creates a room that the local player's search would accept: same mode and version, not
    // started, not playing, not closed. A test passes just the variables that should differ, for
    // example rr as true for a match that has begun. The creator takes a slot in it, so a test
    // that joins such a room waits for two players.
    static void CreateRoom(TestPlayer& p_player, const std::string& p_name, const Table& p_changes = {}, const std::string& p_password = "") {
        RoomSettings room{
            .name = p_name, .groupId = "test", .password = p_password, .isGame = true, .maxUsers = 3, .maxSpectators = 1, .maxVariables = 9};
        room.variables = {{"gm", "Race"}, {"ve", "1"}, {"rr", false}, {"rp", false}, {"rc", false}};
        // Applied after the defaults, so the values of the test win.
        ChangeVariables(room.variables, p_changes);
        p_player.client.CreateRoom(room, true);
        p_player.Settle();
    }

    // Plays both sides of an invitation: the local player sends it, then the other client answers
    // the very invitation object that it received. Deliver at the end brings the answer back to
    // the game. It uses GameGateway::gameVO, so the game has to be launched first.
    static void Invite(TestPlayer& p_player, InvitationReply p_reply) {
        GameGateway::SendInviteGame({PlayerManager::AddUser(Stranger(*p_player.client.mySelf()))}, GameGateway::gameVO);
        p_player.client.ReplyToInvitation(*Get<Shared<ServerInvitation>>(p_player.Next(ServerEventType::INVITATION), "invitation"), p_reply,
                                          {{"ac", "g.inv"}});
        Deliver(p_player);
    }
    // A client's own user is marked as being itself. Handing that object to the local player's
    // code would make the other player look like the local one, and clearing the mark on the
    // original would confuse the client that owns it, hence the copy.
    static Shared<ServerUser> Stranger(const ServerUser& p_user) {
        const auto copy = std::make_shared<ServerUser>(p_user);
        copy->isItMe = false;
        return copy;
    }
    static void SendSquadMessage(TestPlayer& p_player, const Table& p_message) {
        p_player.client.SendPrivateMessage("sqad::", PlayerManager::userId(), p_message);
        Deliver(p_player);
    }
    static Table NextSquadMessage(TestPlayer& p_player) { return Get<Table>(p_player.Next(ServerEventType::PRIVATE_MESSAGE), "data"); }

    // Lets the local player follow an invitation by bob up to the point where the start panel
    // shows. The seed 77 reappears in the name of bob's squad room, GA_test_S_bob_77. The function
    // returns void because ASSERT_TRUE needs that.
    void AcceptInvitationOfBob() {
        bob.client.InviteUsers({Stranger(*SFSManager::sfs().mySelf())}, 20, {{"ac", "g.inv"}, {"id", record->id}, {"sed", 77}, {"gameMode", "Race"}});
        ASSERT_TRUE(RunUntil(NotificationMessageManager::hasNotification));
        // Fetched once and kept, since the same notification is first accepted and then completed.
        const auto question = NotificationMessageManager::GetFirstNotification();
        GameGateway::AcceptInviteGame(question);
        NotificationMessageManager::CompleteNotification(question);
        SceneObject::FindFirst<SceneLoader>()->object().Destroy();  // the test starts the game itself
        Open();
        ASSERT_TRUE(RunUntil([] { return controller().startGamePanel->isShow(); }));
    }

    const Shared<MinigameVO> record = std::make_shared<MinigameVO>();
    const Shared<MinigameModeVO> mode = std::make_shared<MinigameModeVO>();
    // The other players, each with a client of their own on the same server. The local player,
    // whose game is under test, is ann.
    TestPlayer bob{server, "bob"}, carl{server, "carl"};
    std::vector<std::string> reported;
    // Declared last and so destroyed first, while the list that its callbacks write to still
    // exists.
    EventListeners listeners;
};

// ---- Matchmaking

TEST_F(GatewayTest, JoinsOnlyAnOpenRoomOfTheSameModeAndVersion) {
    // Each of bob's rooms differs from the wanted one in a single point, so a search that ignores
    // one of the conditions has a wrong room to fall into. They are also created before the right
    // one.
    CreateRoom(bob, "other mode", {{"gm", "Tag"}});
    CreateRoom(bob, "other version", {{"ve", "2"}});
    CreateRoom(bob, "started", {{"rr", true}});
    CreateRoom(bob, "closed", {{"rc", true}});
    CreateRoom(bob, "squad", {}, "secret");
    CreateRoom(carl, "open");
    OpenLobby();
    ASSERT_TRUE(RunUntilPlayers(2));
    EXPECT_EQ(gateway().currentRoom->name, "open");
    // Carl created the room and holds its first slot, so whoever joins later is not the host.
    EXPECT_FALSE(gateway().isHost());
}

TEST_F(GatewayTest, PlayersWhoSearchAtTheSameMomentMeet) {
    OpenLobby();
    // Bob's room appears after the search has returned its result without it. Both players would
    // now sit alone in rooms of their own unless the game looks again, which is what waiting for
    // two players proves.
    SFSManager::sfs().AddEventListener(ServerEventType::ROOM_FIND_RESULT, [this](ServerEvent&) { CreateRoom(bob, "GA_test_bob"); });
    ASSERT_TRUE(RunUntilPlayers(2));
}

TEST_F(GatewayTest, RetriesATargetRoomAndThenSearches) {
    CreateRoom(bob, "open");
    CreateRoom(carl, "started", {{"rr", true}});
    Open();
    gateway().SetTargetRoom("started", "");
    controller().StartLobby(mode);
    // The count of refusals has to reach exactly the number of the attempt. After each of the
    // first five, time moves on so that the next try comes due. After the sixth it does not,
    // because the ordinary search should follow, and it finds "open".
    for (int attempt = 1; attempt <= 6; ++attempt) {
        ASSERT_TRUE(
            RunUntil([&] { return std::ranges::count_if(told, [](auto& p_line) { return p_line.starts_with("SFS.ROOM_JOIN_ERROR"); }) == attempt; }));
        if (attempt < 6) Frame::Run(3);
    }
    ASSERT_TRUE(RunUntilPlayers(2));
    EXPECT_EQ(gateway().currentRoom->name, "open");
}

// ---- Ready and start

TEST_F(GatewayTest, HostStartsOnceEnoughPlayersAreReady) {
    OpenLobby();
    ASSERT_TRUE(RunUntilPlayers(1));
    EXPECT_TRUE(gateway().currentRoom->name.starts_with("GA_test_ann_"));
    // The first of three presses. One player is below minPlayers, which is 2. The second press has
    // two players but bob is not ready, and the third succeeds.
    lobby().OnUIClickStartGame();
    EXPECT_FALSE(gateway().isRoomStateReady) << "too few";

    bob.client.JoinRoom(gateway().currentRoom->name);
    ASSERT_TRUE(RunUntilPlayers(2));
    lobby().OnUIClickStartGame();
    EXPECT_FALSE(gateway().isRoomStateReady) << "bob is not ready";

    SetReady(bob, 1);
    SetReady(bob, 0);  // a player cannot take back that they are ready
    lobby().OnUIClickStartGame();
    Deliver(bob);
    EXPECT_THAT(controller().steps, ElementsAre("set up", "start"));
    // Read from bob's copy of the room, which shows that both flags went through the server and
    // were not just set locally.
    EXPECT_TRUE(bob.client.lastJoinedRoom()->variables.Get<bool>("rr") && bob.client.lastJoinedRoom()->variables.Get<bool>("rp"));
}

TEST_F(GatewayTest, RoomForOneStartsOnceAndAfterItsSetUp) {
    // The mode object is shared with the game, so this must happen before the lobby starts. With
    // both limits at 1 the room is full and ready as soon as the player is in, and the start could
    // overtake the set-up or come twice.
    mode->minPlayers = mode->maxPlayers = 1;
    Open();
    lobby().isAutoRoomStart = true;
    controller().StartLobby(mode);
    ASSERT_TRUE(RunUntil([] { return gateway().isRoomStatePlaying; }));
    EXPECT_THAT(controller().steps, ElementsAre("set up", "start"));
}

TEST_F(GatewayTest, ReportsCompletionOnceAndLeavesNothingBehind) {
    // Taken before the game exists, but after the constructor has added its two listeners, so
    // these are part of the count.
    const int listenersBefore = EventManager::count();
    OpenLobby();
    Join(bob);
    EXPECT_THAT(Sent([] { gateway().SendGameComplete(); }), HasSubstr("game.completeGame"));
    // Completion has been reported already, so quitting must not send it a second time.
    EXPECT_EQ(Sent([] { gateway().QuitGame(); }), "");
    bob.Next(ServerEventType::USER_EXIT_ROOM);
    // The one extra listener is the ROOM_STATE_PLAYED one that Open adds. Any further one would
    // have been left behind by the game.
    EXPECT_EQ(EventManager::count(), listenersBefore + 1) << "the test's own";
}

// ---- Slots and the host

TEST_F(GatewayTest, NextSlotBecomesHost) {
    CreateRoom(bob, "open");
    OpenLobby();
    Join(carl);
    bob.client.LeaveRoom();
    ASSERT_TRUE(RunUntilPlayers(2));
    // Bob has slot 1, the local player 2 and carl 3. Once bob has left, the lowest taken slot is
    // 2, so the role passes to the local player and not to carl.
    EXPECT_THAT(reported, ElementsAre("host False", "exit bob", "host True"));
}

TEST_F(GatewayTest, IgnoresImpossibleSlotsAndCountsAReplacedPlayerOnce) {
    OpenLobby();
    Join(bob);
    // Users are made by hand and their events dispatched directly, because the server would not
    // hand out such slot numbers.
    const auto user = [](const char* p_name, int p_playerId) {
        const auto made = std::make_shared<ServerUser>();
        made->name = p_name;
        made->playerId = p_playerId;
        return made;
    };
    // With three places, 4 and -99999 are no slots and 0 marks a spectator, so none of them may
    // count. Dora takes slot 2 from bob, which leaves the total at 2. The map sorts its keys by
    // address, so the order of the events is not fixed and the result must not depend on it.
    for (const auto& [name, playerId] : std::map<const char*, int>{{"beyond", 4}, {"below", -99999}, {"spectator", 0}, {"dora", 2}})
        EventManager::DispatchEvent(SFSEventId::USER_ENTER_ROOM, user(name, playerId), gateway().currentRoom, false);
    EventManager::DispatchEvent(SFSEventId::USER_EXIT_ROOM, user("bob", 2), gateway().currentRoom);  // late: bob has left the slot
    EXPECT_EQ(gateway().totalPlayers, 2);
    EXPECT_TRUE(gateway().FindPlayer("dora"));
    // Neither the replacement nor bob's late exit may be reported, and the host has not changed.
    EXPECT_THAT(reported, ElementsAre());
}

TEST_F(GatewayTest, HostKicksAPlayerWhoHasTimedOut) {
    OpenLobby();
    Join(bob);
    Join(carl);
    // Ten seconds pass, then carl gives a sign of life and bob does not. After eight more seconds
    // bob has been silent for 18 and carl for 8, so just bob is over the limit.
    RunFrames(10, 1);
    carl.client.SetUserVariables({{"pg", 1}});
    // Makes the server regard bob as silent too. Without this it would not remove him, as the next
    // test shows.
    carl.client.SendExtension("test.fallSilent", {{"ur", "bob"}});
    Deliver(carl);
    RunFrames(8, 1);
    Deliver(bob);
    EXPECT_THAT(reported, ElementsAre("exit bob"));
    EXPECT_FALSE(bob.client.lastJoinedRoom());
    EXPECT_EQ(gateway().totalPlayers, 2);
}

// Bob comes back in the moment in which the host has him removed.
TEST_F(GatewayTest, WhomTheServerStillHearsKeepsTheirPlace) {
    OpenLobby();
    Join(bob);
    // Longer than the 18 seconds that cost bob his place in the test before. This time the server
    // still hears him, so the host's wish alone must not remove him.
    RunFrames(20, 1);
    Deliver(bob);
    EXPECT_THAT(reported, ElementsAre());
    EXPECT_TRUE(gateway().FindPlayer("bob"));
    EXPECT_TRUE(bob.client.lastJoinedRoom());
}

TEST_F(GatewayTest, AHostWhoseDeviceHasSleptKicksNobody) {
    OpenLobby();
    Join(bob);
    // A single frame of 900 seconds makes everybody look silent at once, although it was the host
    // that heard nothing. The three short frames after it give a mistaken kick time to happen.
    RunFrames(1, 900);
    RunFrames(3, 1);
    Deliver(bob);
    EXPECT_EQ(gateway().totalPlayers, 2);
}

TEST_F(GatewayTest, KickedPlayerLoadsTheGameAgain) {
    CreateRoom(bob, "open");
    OpenLobby();
    ASSERT_TRUE(RunUntilPlayers(2));
    bob.client.SendExtension("test.kickAsSilent", {{"ur", "ann"}});
    // The handler disappears when the game is torn down, which marks the moment from which the
    // next scene can be checked.
    ASSERT_TRUE(RunUntil([] { return !GameGateway::gameHandler; }));
    EXPECT_EQ(SceneLoader::nextLoadingScene(), "ScreenGame");
    EXPECT_FALSE(SFSManager::handlerRoom().isLeavingRoom) << "the next game would wait for that for ever";
}

TEST_F(GatewayTest, WhoIsKickedAfterTheMatchKeepsItsResults) {
    CreateRoom(bob, "open");
    OpenLobby();
    ASSERT_TRUE(RunUntilPlayers(2));
    // Has to be set before the kick arrives, as it decides between loading the game again and
    // staying on the results.
    gateway().gameController->isGameOver = true;
    bob.client.SendExtension("test.kickAsSilent", {{"ur", "ann"}});
    ASSERT_TRUE(RunUntilPlayers(1));
    EXPECT_TRUE(GameGateway::gameHandler);
}

TEST_F(GatewayTest, QuittingWhilePausedAndWhileJoiningLeavesNoGhost) {
    CreateRoom(bob, "open");
    OpenLobby();
    // Quits at the worst moment: a room has been found and the join is about to be under way. With
    // the time scale at 0, anything that waits for game time would stand still, so leaving must
    // not depend on it.
    SFSManager::sfs().AddEventListener(ServerEventType::ROOM_FIND_RESULT, [](ServerEvent&) {
        Clock::scale = 0;
        GameGateway::QuitGame();
        SceneObject::FindFirst<SceneLoader>()->object().Destroy();
    });
    // The join still succeeds on the server although the game is gone. Bob must then see exactly
    // one exit, or the player would remain in his room as a ghost.
    ASSERT_TRUE(RunUntilTold("SFS.ROOM_JOIN_OK"));
    Deliver(bob);
    EXPECT_EQ(bob.Count(ServerEventType::USER_EXIT_ROOM), 1);
    EXPECT_EQ(Clock::scale, 1);
}

TEST_F(GatewayTest, ContinuousGameGivesAvatarsToPlayersWhoComeAndGo) {
    CreateRoom(bob, "running");
    SetReady(bob, 2);
    // This game has no lobby or start panel. The spelling "isContinousGame" is the field's name
    // and has to stay as it is.
    Launch(Templates::Parse("Game", R"({
        "GameGatewayHandler": { "isContinousGame": true }, "RecordingGame": { "playerHandler": "." },
        "MinigamePlayerHandler": { "isAutoPlayerReady": true, "mainPlayerTemplate": "Player/Player", "remotePlayerTemplate": "Player/Player" } })"),
           record);
    controller().StartLobby(mode);
    gateway().ConnectServer();
    Join(carl);
    const MinigamePlayerHandler& avatars = *controller().playerHandler;
    for (const char* name : {"ann", "bob", "carl"}) EXPECT_TRUE(avatars.GetPlayer(name) && avatars.GetPlayer(name)->isShowing()) << name;
    EXPECT_EQ(avatars.remotePlayers.size(), 2u);
    // The room is not marked as started, so the search of later players, which skips rooms with rr
    // set, can still find it.
    EXPECT_FALSE(gateway().currentRoom->variables.Get<bool>("rr"));

    const auto says = [&](const char* p_name) {
        return std::ranges::any_of(avatars.GetPlayer(p_name)->uiHandler->object().GetAllInChildren<Label>(),
                                   [](const auto& p_label) { return p_label->text == "Hello"; });
    };
    const auto gesture = [&](const char* p_name) { return avatars.GetPlayer(p_name)->character->modelController->animator->GetInt("expressionId"); };
    // The valid gesture 2 comes before the two faulty ones. If 99 or x were applied, the value 2
    // checked below would be overwritten.
    for (const char* message : {"chat::Hello", "cact::doexpression|2", "cact::doexpression|99", "cact::doexpression|x"})
        bob.client.SendPublicMessage(message);
    Deliver(bob);
    EXPECT_TRUE(says("bob") && !says("carl"));
    EXPECT_EQ(gesture("bob"), 2);
    EXPECT_EQ(gesture("carl"), 0);

    bob.client.LeaveRoom();
    Deliver(bob);
    EXPECT_FALSE(avatars.GetPlayer("bob"));
}

// ---- Games that are hosted by a server

TEST_F(GatewayTest, ServerHostedGameAsksTheServerForARoom) {
    // The record is changed before Open because the host mode belongs to the game that is about to
    // be launched.
    record->hostMode = HostMode::SERVER_HOST;
    mode->minPlayers = 1;
    Open();
    const std::string search = Sent([&] { controller().StartLobby(mode); });
    EXPECT_THAT(search, testing::AllOf(HasSubstr("game.findRoom"), HasSubstr("Race"), testing::Not(HasSubstr("rr"))));

    // Our server runs no games itself: it finds no room and refuses to create one, and the player is sent back.
    const std::string request = Sent([&] { EXPECT_TRUE(RunUntil([] { return GameGateway::isJustQuitGame; })); });
    // After the fruitless search the game asks for a room of its own, and the mode travels in that
    // request as well.
    EXPECT_THAT(request, HasSubstr(R"("hd":"Race")"));
}

TEST_F(GatewayTest, ServerHostedGameWaitsForItsHostApplication) {
    record->hostMode = HostMode::SERVER_HOST;
    mode->minPlayers = 1;
    TestPlayer host(server, "_host");
    host.client.CreateRoom({.name = "hosted", .isGame = true, .maxUsers = 3, .maxSpectators = 1}, false);
    host.Settle();
    Open();
    gateway().SetTargetRoom("hosted", "");
    controller().StartLobby(mode);
    ASSERT_TRUE(RunUntilPlayers(1));
    // The local player is alone and enough for minPlayers, yet the press has no effect, because
    // the host application is absent and a player does not take over its role.
    lobby().OnUIClickStartGame();
    EXPECT_FALSE(gateway().isRoomStateReady || gateway().isHost());

    // Joins as a spectator, so it takes none of the player slots.
    host.client.JoinRoom("hosted", "", true);
    Deliver(host);
    lobby().OnUIClickStartGame();
    Deliver(host);
    EXPECT_TRUE(host.client.lastJoinedRoom()->variables.Get<bool>("rr"));
    EXPECT_THAT(controller().steps, ElementsAre("set up")) << "only the host application starts the match";

    // Pressing start got the room no further than ready. This variable, set by the host
    // application, is what adds "start" to the steps.
    host.client.SetRoomVariables({{"rp", true}});
    Deliver(host);
    EXPECT_THAT(controller().steps, ElementsAre("set up", "start"));
}

TEST_F(GatewayTest, TestHostPasswordComesFromTheConfiguration) {
    Open();
    EXPECT_EQ(gateway().GetTestHostArguments({}).at(3), "");
    GameConfig::LoadConfigData(R"({ "test_host_password": "sesame" })");
    EXPECT_EQ(gateway().GetTestHostArguments({}).at(3), "sesame");
    // Goes through the whole log, as the arguments of the test host include the password and must
    // not be written there.
    EXPECT_THAT(GameLog::Lines(), testing::Each(testing::Not(HasSubstr("sesame"))));
}

// ---- The action channel

TEST_F(GatewayTest, ChannelChecksSenderAndRange) {
    CreateRoom(bob, "open");
    OpenLobby();
    Join(carl);
    TestPlayer spectator(server, "chief");
    spectator.client.JoinRoom("open", "", true);

    std::string received;
    const auto channel = MoveChannel::Sync<MoveChannel>(controller());
    // Puts the sender in front of the text. The sender is a field apart from the message's own
    // player, so a difference between the two becomes visible.
    const auto note = [&](MoveDAO& p_move) { received += Text(p_move.user, ":", p_move.ToString()); };
    channel->MapActionProcess("any", note);
    channel->MapActionProcess("host", note, ActionSender::HOST);
    channel->MapActionProcess("own", note, ActionSender::NAMED_PLAYER);

    // Bob is the host, carl a plain player and chief a spectator. The refused cases cover a lane
    // out of range, a lane that is no number, a missing field, a sender without the host role, a
    // spectator, a player acting in another's name and an unknown action.
    const struct {
        TestPlayer& sender;
        std::string text;
        bool isAccepted;
    } cases[] = {{carl, "any|bob|3", true},  {carl, "any|bob|4", false},    {carl, "any|bob|x", false},      {carl, "any|bob", false},
                 {bob, "host|ann|0", true},  {carl, "host|ann|0", false},   {spectator, "any|ann|0", false}, {carl, "own|carl|0", true},
                 {bob, "own|carl|0", false}, {carl, "unknown|ann|0", false}};
    for (const auto& sent : cases) {
        received.clear();
        sent.sender.client.SendPublicMessage("sync::~~==act][" + sent.text);
        Deliver(sent.sender);
        EXPECT_EQ(received, sent.isAccepted ? Text(sent.sender.client.mySelf()->name, ":", sent.text) : "") << sent.text;
    }

    received.clear();
    const auto move = channel->NewAction("any");
    // The separator inside a value would split it into two fields and shift the lane. It is
    // dropped on sending, so "b|ob" arrives as "bob".
    move->player = "b|ob";
    channel->SendAction(*move);
    Deliver(bob);
    EXPECT_EQ(received, "ann:any|bob|0") << "once, and without the separator";
}

TEST_F(GatewayTest, OfTwoClaimsEverybodyHearsTheSameOneFirst) {
    CreateRoom(bob, "open");
    OpenLobby();
    ASSERT_TRUE(RunUntilPlayers(2));
    std::string received;
    const auto channel = MoveChannel::Sync<MoveChannel>(controller());
    // With server order, a player's own action is not processed when it is sent but when it comes
    // back. Otherwise each client would see its own claim first, and two players could both
    // believe they had won.
    channel->MapActionProcess(
        "claim", [&](MoveDAO& p_move) { received += p_move.user + " "; }, ActionSender::PLAYER, ActionOrder::SERVER);
    bob.client.SendPublicMessage("sync::~~==act][claim|bob|0");
    // Makes sure that bob's claim has reached the server before the other one is sent.
    bob.Settle();
    channel->SendAction(*channel->NewAction("claim"));
    EXPECT_EQ(received, "") << "bob's is on its way";
    Deliver(bob);
    EXPECT_EQ(received, "bob ann ");
}

// ---- Squads

TEST_F(GatewayTest, OnlyTheSquadLearnsThePasswordAndTheRoomOpensOnceItIsIn) {
    Open();
    gateway().InitInviteFriend();
    Invite(bob, InvitationReply::ACCEPT);
    Invite(carl, InvitationReply::REFUSE);
    controller().StartLobby(mode);
    ASSERT_TRUE(RunUntilPlayers(1));
    // The order to join names the room and its password, and goes to bob because he accepted.
    const Table order = NextSquadMessage(bob);
    const std::string password = order.Get<std::string>("pw");
    EXPECT_EQ(order.Get<std::string>("rm"), Text("GA_test_S_ann_", GameGateway::randomSeed));

    // Carl refused the invitation, so his request stays unanswered, and joining without the
    // password fails.
    SendSquadMessage(carl, {{"ac", "requestGameRoom"}});
    EXPECT_EQ(carl.Count(ServerEventType::PRIVATE_MESSAGE), 0);
    carl.client.JoinRoom(order.Get<std::string>("rm"));
    carl.Next(ServerEventType::ROOM_JOIN_ERROR);

    bob.client.JoinRoom(order.Get<std::string>("rm"), password);
    Deliver(bob);
    // Carl can now join without a password, because bob, the one member expected, is in and the
    // room has opened.
    Join(carl);
    EXPECT_EQ(gateway().totalPlayers, 3);
    EXPECT_THAT(GameLog::Lines(), testing::Each(testing::Not(HasSubstr(password))));
}

TEST_F(GatewayTest, WhoIsTakenToAnotherSceneLeavesTheSquad) {
    Open();
    gateway().InitInviteFriend();
    Invite(bob, InvitationReply::ACCEPT);
    ASSERT_TRUE(GameGateway::invitedData);
    SceneObject& place = SceneObject::Make("Screen");
    place.SetActive(false);
    auto& screen = place.Add<ScreenGame>();
    screen.gameHandler = &gateway();
    // Destroys the screen directly, without QuitGame being called, as happens when something else
    // changes the scene.
    screen.CallDestroy();
    EXPECT_FALSE(GameGateway::invitedData);
}

TEST_F(GatewayTest, SquadRoomOpensAfterTenSecondsAndTurnsLateMembersAwayOnceReady) {
    Open();
    gateway().InitInviteFriend();
    Invite(bob, InvitationReply::ACCEPT);
    controller().StartLobby(mode);
    ASSERT_TRUE(RunUntilPlayers(1));
    // Takes the first message off the queue, so that the last check reads the answer to the later
    // request and not this one.
    NextSquadMessage(bob);
    // Eleven seconds pass the limit of ten. Bob has not joined, so the room can have opened
    // through time alone.
    RunFrames(11, 1);
    Deliver(carl);
    Join(carl);
    lobby().OnUIClickStartGame();
    SendSquadMessage(bob, {{"ac", "requestGameRoom"}});
    EXPECT_EQ(NextSquadMessage(bob).Get<std::string>("rm"), "_notavailable_");
}

TEST_F(GatewayTest, FriendsAreAskedOnlyWhileThereIsAPlaceForThem) {
    TestPlayer chief(server, "chief");
    bob.Ask("buddy.addBuddy", {{"ur", "ann"}});
    Deliver(bob);
    BuddyManager::AcceptBuddyRequest("bob");
    Open();
    gateway().InitInviteFriend();
    controller().StartLobby(mode);
    Join(carl);
    Invite(bob, InvitationReply::ACCEPT);
    EXPECT_TRUE(RunUntil([] { return gateway().awaited().Has("bob"); })) << "he has the last place";
    const auto invitee = PlayerManager::AddUser(Stranger(*chief.client.mySelf()));
    // The local player, carl and the awaited bob add up to the maximum of three. No invitation
    // goes out, and the status tells the panels why.
    GameGateway::SendInviteGame({invitee}, record);
    Deliver(chief);
    EXPECT_EQ(chief.Count(ServerEventType::INVITATION), 0);
    EXPECT_EQ(Invitations::StatusOf(invitee), InvitationStatus::NO_PLACE);
}

TEST_F(GatewayTest, PanelsHearWhenABusyFriendMayBeFreeAgain) {
    const auto invitee = PlayerManager::AddUser(Stranger(*bob.client.mySelf()));
    std::vector<InvitationStatus> heard;
    listeners.Add(Invitations::EVENT_STATUS, [&](const Shared<UserData>&) { heard.push_back(Invitations::StatusOf(invitee)); });
    Invitations::Add(invitee);
    Invitations::SetStatus(invitee, InvitationStatus::BUSY);
    RunFrames(21, 1);
    // Adding gives WAITING and the call above gives BUSY. The last event comes by itself once
    // enough of the 21 seconds have passed, without any panel asking.
    EXPECT_THAT(heard, ElementsAre(InvitationStatus::WAITING, InvitationStatus::BUSY, InvitationStatus::NONE));
}

TEST_F(GatewayTest, MemberWhoIsRefusedAsksTheLeaderAgainAndThenSearches) {
    CreateRoom(carl, "open");
    AcceptInvitationOfBob();
    NextSquadMessage(bob);
    // The room carries the name the member expects but has started, so the join that follows is
    // refused.
    CreateRoom(bob, "GA_test_S_bob_77", {{"rr", true}});
    SendSquadMessage(bob, {{"ac", "gameRoom"}, {"rm", "GA_test_S_bob_77"}});
    ASSERT_TRUE(RunUntil([this] { return std::ranges::any_of(told, [](auto& p_line) { return p_line.starts_with("SFS.ROOM_JOIN_ERROR"); }); }));
    EXPECT_EQ(NextSquadMessage(bob).Get<std::string>("ac"), "requestGameRoom");
    // The leader's answer that there is no room ends the squad's path, and the member falls back
    // to the search, which finds carl's room.
    SendSquadMessage(bob, {{"ac", "gameRoom"}, {"rm", "_notavailable_"}});
    Frame::Run(3);
    ASSERT_TRUE(RunUntilPlayers(2));
    EXPECT_EQ(gateway().currentRoom->name, "open");
}

TEST_F(GatewayTest, InviteeFollowsTheInviterAndNobodyElse) {
    AcceptInvitationOfBob();
    EXPECT_EQ(GameGateway::randomSeed, 77);
    EXPECT_EQ(NextSquadMessage(bob).Get<std::string>("ac"), "requestGameRoom");
    EXPECT_FALSE(controller().startGamePanel->btnYes->isActive());

    CreateRoom(carl, "GA_test_carl", {{"gm", "Tag"}});
    // Carl is not the inviter, so his order is ignored and no connection to a room begins.
    SendSquadMessage(carl, {{"ac", "gameRoom"}, {"rm", "GA_test_carl"}});
    EXPECT_FALSE(gateway().isMultiplayer);

    // The order below still names a password. The room may have opened in the meantime, so a
    // superfluous password must not stop the member.
    CreateRoom(bob, "GA_test_S_bob_77");  // without a password
    SendSquadMessage(bob, {{"ac", "gameRoom"}, {"rm", "GA_test_S_bob_77"}, {"pw", "secret"}});
    ASSERT_TRUE(RunUntilPlayers(2));
    EXPECT_EQ(gateway().currentRoom->name, "GA_test_S_bob_77");
}

TEST_F(GatewayTest, WhoAcceptsAnInvitationIsNoLongerExpectedByThoseOfTheLastMatch) {
    const auto isExpected = [this] {
        // Carl's client must catch up first, since the check reads his copy of the room variables.
        carl.Settle();
        return carl.client.lastJoinedRoom()->variables.Has("awt");
    };
    CreateRoom(carl, "match");
    // Joins directly, without a game, to set up the earlier match that the local player shares
    // with carl.
    SFSManager::handlerRoom().JoinRoom("match", "", false, false);
    ASSERT_TRUE(RunUntil([] { return SFSManager::sfs().lastJoinedRoom() != nullptr; }));
    carl.client.SetRoomVariables({{"rr", true}});
    carl.client.FindRooms(MatchExpression("rr", "!=", true), "test", 10);
    CreateRoom(carl, "next match");
    EXPECT_TRUE(isExpected());
    AcceptInvitationOfBob();
    NextSquadMessage(bob);
    bob.client.JoinRoom("next match");  // which updates the variable
    bob.Settle();
    EXPECT_FALSE(isExpected());
}

TEST_F(GatewayTest, InviteeIsNotSentIntoARealm) {
    AcceptInvitationOfBob();
    SendSquadMessage(bob, {{"ac", "gameRoom"}, {"rm", "PW_bob"}});
    // The order is refused because of the room's name, and everything tied to the invitation has
    // to go: the connection, the invitation data and both panels.
    EXPECT_FALSE(gateway().isMultiplayer || gateway().invitedData || controller().startGamePanel->isShow() || controller().inviteFriendPanel);
}

TEST_F(GatewayTest, MemberWhoAcceptsWhileTheLeaderIsSearchingIsToldTheRoom) {
    CreateRoom(carl, "GA_test_carl");
    Open();
    gateway().InitInviteFriend();
    controller().StartLobby(mode);
    SFSManager::sfs().AddEventListener(ServerEventType::ROOM_FIND_RESULT, [this](ServerEvent&) {
        // The acceptance is fed in by hand between the search result and the join, a gap that a
        // real reply would hit by chance.
        GameGateway::ReceiveInviteGameReply({Stranger(*bob.client.mySelf()), InvitationReply::ACCEPT, {}});
    });
    ASSERT_TRUE(RunUntilPlayers(2));
    EXPECT_EQ(NextSquadMessage(bob).Get<std::string>("rm"), "GA_test_carl");
}

TEST_F(GatewayTest, FloodOfFaultyInvitationsLeavesOneNotificationAndNoError) {
    // Covers wrong types, a mode far beyond any integer, a missing id, an action that is no text,
    // an empty table and an id shaped like a path.
    const Table hostile[] = {{{"ac", "g.inv"}, {"id", 5}, {"sed", "x"}, {"gameMode", 1e300}},
                             {{"ac", "g.inv"}, {"n", 7}},
                             {{"ac", 1}},
                             {},
                             {{"ac", "g.inv"}, {"id", "../Nothing"}}};
    for (const Table& params : hostile) bob.client.InviteUsers({Stranger(*SFSManager::sfs().mySelf())}, 20, params);
    Deliver(bob);
    ASSERT_EQ(NotificationMessageManager::counter(), 1);
    GameGateway::AcceptInviteGame(NotificationMessageManager::GetFirstNotification());
    EXPECT_FALSE(SceneLoader::isLoadingScene());
}

TEST_F(GatewayTest, AcceptedSocialInvitationJoinsTheInviterAndLoadsNoGame) {
    bob.OpenMeadow();
    // The message that joins the inviter is public, so both players need to be in the same room
    // before the invitation is accepted.
    SFSManager::handlerRoom().JoinRoom(TestPlayer::MEADOW, "", false, false);
    bob.client.InviteUsers({Stranger(*SFSManager::sfs().mySelf())}, 20, {{"ac", "sg.inv"}, {"id", "Catch"}, {"sed", 5}});
    Deliver(bob);
    GameGateway::AcceptSocialGameInvite(NotificationMessageManager::GetFirstNotification());
    EXPECT_EQ(Get<InvitationReply>(bob.Next(ServerEventType::INVITATION_REPLY), "reply"), InvitationReply::ACCEPT);
    EXPECT_EQ(Get<std::string>(bob.Next(ServerEventType::PUBLIC_MESSAGE), "message"), "sact::joinbs|bob");
    EXPECT_EQ(GameGateway::randomSeed, 5);
    EXPECT_FALSE(SceneLoader::isLoadingScene());
}

TEST_F(GatewayTest, InvitationsDuringAGameAreRefused) {
    Open();
    for (const char* kind : {"g.inv", "sg.inv"}) {
        bob.client.InviteUsers({Stranger(*SFSManager::sfs().mySelf())}, 20, {{"ac", kind}, {"id", record->id}});
        Deliver(bob);
        const ServerEvent reply = bob.Next(ServerEventType::INVITATION_REPLY);
        EXPECT_EQ(Get<InvitationReply>(reply, "reply"), InvitationReply::REFUSE);
        // The mark tells the inviter that the player is occupied, as opposed to having said no.
        EXPECT_TRUE(Get<Table>(reply, "data").Has("busy"));
    }
    EXPECT_FALSE(NotificationMessageManager::hasNotification());
}

}  // namespace game
