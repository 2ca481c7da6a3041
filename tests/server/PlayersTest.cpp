/*
 * Runs a real server with simulated players and checks accounts, names, friends, realms and promo
 * codes through the messages that clients send and receive. The fixture gives each test its own
 * server. A test adds accounts or writes records into the storage, logs players in, asks for
 * commands, and waits for the events that reach the others. Changes to the server's options are
 * followed by a restart, and a player whose scope ends goes offline, so blocks and temporary
 * players are part of what is tested. Two small commands are added here to try out rollback and
 * the rights of moderators.
 */
#include <gtest/gtest.h>

#include "engine/data/Json.h"
#include "server/Buddies.h"
#include "server/Command.h"
#include "support/Server.h"

namespace server {

// Sample commands, added as by any other source file.
static Table CountUp(Call& p_call) {
    // Keeps a number for each player in the storage. A player without a record starts at 0, so the
    // first call returns 1.
    Table record = p_call.storage.Read("counter", p_call.player.name);
    record["count"] = record.Get<int>("count", 0) + 1;
    p_call.storage.Write("counter", p_call.player.name, record);
    // The refusal comes after the write on purpose. A rollback can be seen only if there is
    // something to undo.
    if (p_call.params.Has("fail")) throw Refusal(SFSErrorCode::INVALID_DATA);
    return record;
}
COMMAND("test.countUp", CountUp)

static Table Kick(Call& p_call) {
    // Finds a player who is online by name. An account that is offline is refused like one that
    // does not exist.
    Player* player = p_call.zone.FindPlayer(p_call.params.Get<std::string>("ur"));
    if (!player) throw Refusal(SFSErrorCode::BUDDY_NOT_ONLINE);
    player->Disconnect(DisconnectReason::KICK);
    return {};
}
// The right belongs to the registration, so the command itself has no check for it.
COMMAND("test.kick", Kick, .right = Right::MODERATOR)

}  // namespace server

namespace engine::players_test {

using Type = ServerEventType;

class PlayersTest : public testing::Test {
protected:
    TestServer server;
};

// ---- Accounts

TEST_F(PlayersTest, RegistrationValidatesFieldsAndAllowsLogin) {
    // A guest enters through the zone "Register" without a password and may register there, but
    // other commands are refused.
    TestPlayer guest;
    server.Connect(guest.client);
    guest.client.Login("caroline_77", "", "Register");
    guest.Next(Type::LOGIN);
    EXPECT_EQ(guest.Ask("player.getData").Get<std::string>("error"), "w001") << "a guest can only register";

    // Valid in all its fields. Each case below spoils exactly one of them, so the error can only
    // come from that field.
    const Table good{{"username", "caroline"}, {"password", "abcd-1234"}, {"email", "c@example.org"}, {"name", "Carö"}, {"code", ""}, {"age", -1}};
    const struct {
        const char* field;
        const char* value;
        const char* error;
    } cases[] = {
        {"username", "carl", "r003"}, {"username", "carolinecarolines", "r004"}, {"username", "caro|line", "r005"}, {"password", "abcd12345", "r012"},
        {"password", "a-1", "r010"},  {"password", "abcd-123456789012", "r013"}, {"email", "example.org", "r023"},  {"email", "c@example", "r023"},
        {"name", "C", "r031"},        {"name", "Caroline the Great", "r032"},    {"name", "\u3164\u2800", "r031"},  {"name", "Ca\nro", "r030"},
        {"name", "b4stard", "r030"},  {"username", "bastard.1", "r002"},         {"name", "Mod Tom", "r030"}};
    for (const auto& [field, value, error] : cases) {
        // A fresh copy, so the faulty value of one case does not carry over to the next.
        Table params = good;
        params[field] = value;
        EXPECT_EQ(guest.Ask("user.register", params).Get<std::string>("error"), error) << value;
    }
    // Comes after all the refusals, and so also shows that none of them has taken the username.
    EXPECT_FALSE(guest.Ask("user.register", good).Has("error"));
    Table again = good;
    again["username"] = "CAROLINE";
    EXPECT_EQ(guest.Ask("user.register", again).Get<std::string>("error"), "r001") << "whatever the case of its letters";
    guest.client.Logout();
    guest.Next(Type::LOGOUT);
    EXPECT_FALSE(guest.client.mySelf());

    // The same connection is used again after the logout, now for the real zone. Version and
    // password travel as parameters, and the password field of the login stays empty.
    guest.client.Login("caroline", "", "Default", {{"version", "1.10"}, {"password", "abcd-1234"}});
    const Table data = Get<Table>(guest.Next(Type::LOGIN), "data");
    // The time is in milliseconds. A clock in seconds would give a number a thousand times smaller
    // and fail here.
    EXPECT_GT(data.Get<std::int64_t>("time"), 1'700'000'000'000);
    EXPECT_FALSE(data.Get<std::string>("token").empty());
    const Table player = guest.Ask("player.getData");
    EXPECT_EQ(player.Get<std::string>("name"), "Carö");
    const Table& gameData = player.Get<Table>("gameData");
    EXPECT_EQ(gameData.Get<int>("lv"), 1);
    // The types are checked and not just the values: one number has to arrive as a floating point
    // number, the other as a 64-bit integer.
    EXPECT_TRUE(gameData.Find("e").Is<double>() && gameData.Find("bl").Is<std::int64_t>());
    EXPECT_EQ(gameData.Get<std::int64_t>("lgn"), 1);
    // Without shop data or events the answer holds an empty list and no error.
    for (const char* command : {"player.getShopData", "event.getEvents"}) EXPECT_TRUE(guest.Ask(command).Get<Value::List>("d").empty());
}

TEST_F(PlayersTest, FiveFailedLoginsCloseTheConnection) {
    server.AddAccounts({"ann"});
    TestPlayer stranger;
    server.Connect(stranger.client);
    const auto login = [&](const char* p_name, const char* p_password, const char* p_version) {
        stranger.client.Login(p_name, "", "Default", {{"version", p_version}, {"password", p_password}});
    };
    // The password is right but the version is refused. This does not count as a failed login, as
    // four wrong passwords after it still get an ordinary answer.
    login("ann", TestServer::PASSWORD, "1.9");
    EXPECT_EQ(Get<std::string>(stranger.Next(Type::LOGIN_ERROR), "errorMessage"), "s001");
    // An unknown name gets the same error as a wrong password, and it counts towards the five as
    // well.
    for (const char* name : {"ann", "nobody", "ann", "ann"}) {
        login(name, "wrong", "1.10");
        EXPECT_EQ(Get<std::string>(stranger.Next(Type::LOGIN_ERROR), "errorMessage"), "l001");
    }
    // The fifth wrong login on this connection, after which the server closes it.
    login("ann", "wrong", "1.10");
    EXPECT_EQ(Get<std::string>(stranger.Next(Type::CONNECTION_LOST), "reason"), DisconnectReason::UNKNOWN);
    EXPECT_FALSE(stranger.client.isConnected());
}

TEST_F(PlayersTest, ARefusedFriendRequestSaysWhoseListIsFull) {
    server.AddAccounts({"ann", "bob"});
    server.Store([](server::Storage& p_storage) {
        Table relations;
        // The 200 friends are mere numbers without accounts. A list is full by its entries,
        // whoever they are.
        for (int i = 0; i < 200; ++i) relations[ToText(i)] = server::Relation{.isAccepted = true}.ToTable();
        server::WriteRelations(p_storage, "ann", relations);
    });
    TestPlayer ann(server, "ann"), bob(server, "bob");
    // The same full list is met from both sides: f002 tells ann that her own is full, f006 tells
    // bob that it is the other's.
    EXPECT_EQ(ann.Ask("buddy.addBuddy", {{"ur", "bob"}}).Get<std::string>("error"), "f002");
    EXPECT_EQ(bob.Ask("buddy.addBuddy", {{"ur", "ann"}}).Get<std::string>("error"), "f006");
}

TEST_F(PlayersTest, RequestsOfStrangersKeepNobodyElseFromAsking) {
    server.AddAccounts({"ann", "bob"});
    server.Store([](server::Storage& p_storage) {
        Table requests;
        // Relations that are not accepted are open requests. A hundred of them fill the space for
        // requests, unlike the accepted friends in the test before.
        for (int i = 0; i < 100; ++i) requests[ToText(i)] = server::Relation{}.ToTable();
        server::WriteRelations(p_storage, "ann", requests);
    });
    TestPlayer ann(server, "ann"), bob(server, "bob");
    // Bob's is the 101st request. It is taken, and one of the old ones goes, which keeps the list
    // at 100.
    EXPECT_EQ(bob.Ask("buddy.addBuddy", {{"ur", "ann"}}).Get<int>("status"), 1);
    EXPECT_EQ(ann.Ask("buddy.getBuddy").Get<Value::List>("bds").size(), 100u) << "the oldest has gone";
    ann.Ask("buddy.acceptBuddy", {{"ur", "bob"}});
    EXPECT_EQ(bob.Ask("buddy.getBuddy").Get<std::vector<Table>>("bds").at(0).Get<bool>("acp"), true);
}

TEST_F(PlayersTest, ADeletedAccountLeavesNothingBehind) {
    server.AddAccounts({"ann", "bob"});
    {
        TestPlayer ann(server, "ann"), bob(server, "bob");
        // From here on bob leaves traces in as many kinds of records as possible: a friend
        // request, a report, telemetry, a linked account and a realm that ann visits. Some of them
        // lie in ann's records and not in his own.
        for (TestPlayer* player : {&ann, &bob}) player->Ask("player.getData");
        bob.Ask("buddy.addBuddy", {{"ur", "ann"}});
        bob.Ask("player.reportUser", {{"ur", "ann"}, {"rs", 0}});
        for (const char* telemetry : {"tk.ts", "tk.an", "tk.cr"}) bob.client.SendExtension(telemetry, {});
        ann.Ask("player.linkAccount", {{"d", "bob@example.org"}});
        const Table realm{{"id", "ItemCreateWorld"}, {"n", "Home"}, {"pm", 3}, {"tp", 0}, {"bp", 3}, {"mp", 0}, {"cp", 0}};
        ann.Ask("player.joinPlayerWorld", {{"id", bob.Ask("world.createWorld", realm).Get<std::string>("i")}});
    }
    server.Stop();
    // Written in capitals, since the name has to be found whatever its case. The option is set
    // while the server is stopped, so the next start finds it.
    server.options.deleted = {"BOB"};
    server.Start();
    TestPlayer ann(server, "ann");
    EXPECT_TRUE(ann.Ask("buddy.getBuddy").Get<Value::List>("bds").empty());
    // Reads the database directly, next to the running server, because no command would show all
    // kinds of records.
    const server::StorageReader storage(server.options.folder + "/storage.db");
    // Part of the deletion goes on after the start. Looking before the garbage is empty would find
    // remains that are about to go.
    WaitUntil(ann.client, [&] { return storage.List("garbage").empty(); });
    for (const std::string& kind : storage.ListKinds()) {
        if (kind == "server" || kind == "edition") continue;  // remember who was deleted, and how often a realm was begun anew
        // Searches the key as well as the contents, so a mention of bob in someone else's record
        // is found too.
        for (const auto& [name, record] : storage.List(kind)) EXPECT_EQ(Text(name, ToJson(record)).find("bob"), std::string::npos) << kind;
    }
    // The deletion applies to the old account once. If it were repeated, the new bob could not log
    // in below.
    server.AddAccounts({"bob"});  // registers again, while the option is still there
    const TestPlayer again(server, "bob");
}

TEST_F(PlayersTest, TheHostGivesANewPassword) {
    server.AddAccounts({"ann"});
    server.Stop();
    // The account is called "ann", so this also checks that the case of the name does not matter.
    server.options.passwords = {{"Ann", "Flower12!"}};
    server.Start();
    TestPlayer ann;
    server.Connect(ann.client);
    // The old password must fail and the new one work, in this order on one connection. One failed
    // login does not close it.
    for (const auto& [password, answer] : {std::pair(TestServer::PASSWORD, Type::LOGIN_ERROR), {"Flower12!", Type::LOGIN}}) {
        ann.client.Login("ann", "", "Default", {{"version", "1.10"}, {"password", password}});
        ann.Next(answer);
    }
}

TEST_F(PlayersTest, AClientWithoutParametersOfItsOwnLogsInToAZoneForThat) {
    server.AddAccounts({"ann"});
    TestPlayer plain;
    server.Connect(plain.client);
    // This zone takes the password from the login's own field, and the parameters stay empty. In
    // the other zone it is the reverse.
    for (const auto& [password, answer] : {std::pair("wrong", Type::LOGIN_ERROR), {TestServer::PASSWORD, Type::LOGIN}}) {
        plain.client.Login("ann", password, "DefaultNoCustomLogin", {});
        plain.Next(answer);
    }
    EXPECT_EQ(plain.client.mySelf()->name, "ann");
}

TEST_F(PlayersTest, ASecondLoginEndsTheFirst) {
    server.AddAccounts({"ann", "bob"});
    TestPlayer ann(server, "ann"), bob(server, "bob");
    // Brings both into one room, so that bob can see ann leave when her first login ends.
    bob.Meet(ann);
    TestPlayer elsewhere(server, "ann");
    EXPECT_EQ(Get<std::string>(ann.Next(Type::EXTENSION_RESPONSE), "cmd"), "account.notifyMultipleLogin");
    // The first client is told and logged out, but its connection stays open. That is why it can
    // still ask, and gets the same w001 as a guest.
    EXPECT_TRUE(ann.client.isConnected());
    bob.Next(Type::USER_EXIT_ROOM);
    EXPECT_EQ(ann.Ask("event.getEvents").Get<std::string>("error"), "w001");
}

TEST_F(PlayersTest, ModeratorCommandsNeedTheRight) {
    server.AddAccounts({"ann", "bob"});
    // The account is created without the right. It comes from this option alone, which takes
    // effect with the restart.
    server.options.moderators = {"ann"};
    server.Stop();
    server.Start();
    TestPlayer ann(server, "ann"), bob(server, "bob");
    EXPECT_TRUE(ann.client.mySelf()->isModerator);
    // Other clients learn of the right through this variable, besides the flag of the user.
    EXPECT_EQ(ann.client.mySelf()->variables.Get<int>("uty"), 3);
    // Bob tries it on ann while both are online, so the refusal is about his right and not about a
    // missing player.
    EXPECT_EQ(bob.Ask("test.kick", {{"ur", "ann"}}).Get<std::string>("error"), "w001");
    ann.client.SendExtension("test.kick", {{"ur", "bob"}});
    EXPECT_EQ(Get<std::string>(bob.Next(Type::CONNECTION_LOST), "reason"), DisconnectReason::KICK);
}

TEST_F(PlayersTest, OnlyModeratorsMayCallThemselvesSo) {
    server.AddAccounts({"ann"}, server::Right::MODERATOR);
    server.AddAccounts({"bob"});
    TestPlayer ann(server, "ann"), bob(server, "bob");
    // Returns an empty text if the name was accepted.
    const auto errorFor = [](TestPlayer& p_player, const char* p_name) {
        return p_player.Ask("player.updateAvatarChangeName", {{"n", p_name}}).Get("error", std::string());
    };
    // The titles are recognised behind digits for letters, a small l for an I, spaces, dots,
    // brackets and attached words. A moderator may use the same names.
    for (const char* name : {"Moderator", "TheM0derator", "[Mod] Tom", "Mod1", "M.O.D.", "TomMod", "MODTom", "Admin_Tom", "ADMlN", "A d m i n",
                             "xXAdm1nXx", "superadmin99"}) {
        EXPECT_EQ(errorFor(bob, name), "r030") << name;
        EXPECT_EQ(errorFor(ann, name), "") << name;
    }
    // These contain the same letters but are ordinary names and words. "Badminton" and "Padmini"
    // have "admin" inside, and in "Mad Minion" it even runs across the space, so a plain search
    // for the title would refuse them.
    for (const char* name : {"Modern Tom", "MODESTY", "Pramod", "Badminton", "Admiral", "Mad Minion", "MadMiner99", "Ahmad Mina", "Ad Milne",
                             "AddMinnie", "Padmini", "Modric"})
        EXPECT_EQ(errorFor(bob, name), "") << name;
}

// ---- The storage

TEST_F(PlayersTest, RefusedCommandIsRolledBack) {
    server.AddAccounts({"ann"});
    {
        TestPlayer ann(server, "ann");
        EXPECT_EQ(ann.Ask("test.countUp").Get<int>("count"), 1);
        // The command had already written 2 when it was refused. The next call returns 2 and not
        // 3, so that write was undone.
        EXPECT_EQ(ann.Ask("test.countUp", {{"fail", true}}).Get<std::string>("error"), "s003");
        EXPECT_EQ(ann.Ask("test.countUp").Get<int>("count"), 2);
    }
    // After the restart the count goes on at 3, which shows that the accepted calls were saved and
    // not just kept in memory.
    server.Stop();
    server.Start();
    TestPlayer ann(server, "ann");
    EXPECT_EQ(ann.Ask("test.countUp").Get<int>("count"), 3);
}

// ---- Buddies

TEST_F(PlayersTest, BuddiesSeePresenceAndVariables) {
    server.AddAccounts({"ann", "bob"});
    TestPlayer ann(server, "ann");
    ann.client.InitBuddyList();
    ann.Next(Type::BUDDY_LIST_INIT);
    // An account that does not exist and one that has not agreed give the same error.
    for (const char* name : {"nobody", "bob"}) {
        ann.client.AddBuddy(name);
        EXPECT_EQ(Get<std::string>(ann.Next(Type::BUDDY_ERROR), "errorMessage"), "f003") << "he knows nothing of it";
    }
    ann.Ask("buddy.addBuddy", {{"ur", "bob"}});
    // The temporary player lives until the end of this statement. Bob accepts and is offline again
    // before ann adds him, so he first appears as offline.
    TestPlayer(server, "bob").Ask("buddy.acceptBuddy", {{"ur", "ann"}});
    ann.client.AddBuddy("bob");
    // The client updates this object in place, so the checks below see each change without
    // fetching it again.
    const auto buddy = Get<Shared<ServerBuddy>>(ann.Next(Type::BUDDY_ADD), "buddy");
    EXPECT_FALSE(buddy->isOnline);
    {
        // Bob is online as long as this block lasts. Its end disconnects him and causes the next
        // update.
        TestPlayer bob(server, "bob");
        ann.Next(Type::BUDDY_ONLINE_STATE_UPDATE);
        EXPECT_TRUE(buddy->isOnline);
        bob.client.SetBuddyVariables({{std::string(ServerBuddy::NICKNAME), "Bobby"}, {"mood", "fine"}});
        EXPECT_TRUE(Get<bool>(bob.Next(Type::BUDDY_VARIABLES_UPDATE), "isItMe"));
        ann.Next(Type::BUDDY_VARIABLES_UPDATE);
        EXPECT_EQ(buddy->nickname, "Bobby");
        EXPECT_EQ(buddy->variables.Get<std::string>("mood"), "fine");
    }
    ann.Next(Type::BUDDY_ONLINE_STATE_UPDATE);
    EXPECT_FALSE(buddy->isOnline);
    EXPECT_EQ(buddy->nickname, "Bobby") << "this stays while he is away";
    // Ordinary variables belong to the session and vanish with it, while the nickname is kept.
    EXPECT_FALSE(buddy->variables.Has("mood"));

    const Table stored = ann.Ask("buddy.getBuddy").Get<Value::List>("bds").at(0).As<Table>();
    EXPECT_EQ(stored.Get<std::string>("ur"), "bob");
    EXPECT_TRUE(stored.Get<bool>("acp"));
}

TEST_F(PlayersTest, NewsOfAFriendNamesThemAsTheyAreCalledNow) {
    server.AddAccounts({"ann", "bob"});
    // Ann is offline from here until bob has sent his gift and changed his name, so the news has
    // to wait for her.
    TestPlayer(server, "ann").Ask("buddy.addBuddy", {{"ur", "bob"}});
    TestPlayer bob(server, "bob");
    bob.Ask("buddy.acceptBuddy", {{"ur", "ann"}});
    bob.Ask("player.getData");
    bob.Ask("player.giftPurchaseItem", {{"ri", "1"}, {"i", "Food_Cake"}, {"a", 1}, {"fe", "ann"}});
    // Comes after the gift. A name that had been saved with it would now be out of date.
    bob.Ask("player.updateAvatarChangeName", {{"n", "Juniper"}});
    TestPlayer ann(server, "ann");
    EXPECT_EQ(ann.Ask("buddy.getBuddy").Get<std::vector<Table>>("bds").at(0).Get<std::string>("n"), "Juniper");
    // The news of the gift arrives ahead of the answer to this command. It is sent without Ask so
    // that the test can look at whichever response comes first.
    ann.client.SendExtension("player.getShopData", {});
    EXPECT_EQ(Get<Table>(ann.Next(Type::EXTENSION_RESPONSE), "params").Get<std::string>("n"), "Juniper") << "of the gift";
    // With bob blocked, the first response is the answer itself.
    ann.Ask("buddy.blockBuddy", {{"ur", "bob"}});
    ann.client.SendExtension("player.getShopData", {});
    EXPECT_EQ(Get<std::string>(ann.Next(Type::EXTENSION_RESPONSE), "cmd"), "player.getShopData") << "no more news of the gift";
}

TEST_F(PlayersTest, BlockedBuddiesAreNotHeardAndSeeNobodyOnline) {
    server.AddAccounts({"ann", "bob"});
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.client.InitBuddyList();
    ann.Ask("buddy.addBuddy", {{"ur", "bob"}});
    bob.Ask("buddy.acceptBuddy", {{"ur", "ann"}});
    ann.client.AddBuddy("bob");
    const auto buddy = Get<Shared<ServerBuddy>>(ann.Next(Type::BUDDY_ADD), "buddy");
    ann.client.BlockBuddy("bob", true);
    // Blocking is confirmed by this event, so the flag can be checked once it is here.
    ann.Next(Type::BUDDY_ONLINE_STATE_UPDATE);
    EXPECT_TRUE(buddy->isBlocked);
    bob.client.SendPrivateMessage("hello", ann.client.mySelf()->id);
    // First the server has to have handled bob's message, then ann has to receive whatever it
    // passed on. Without both steps a count of 0 would prove nothing.
    bob.Settle();
    ann.Settle();
    EXPECT_EQ(ann.Count(Type::PRIVATE_MESSAGE), 0);
    bob.client.InitBuddyList();
    bob.client.AddBuddy("ann");
    // Ann is online, but since she has blocked bob she looks offline to him.
    EXPECT_FALSE(Get<Shared<ServerBuddy>>(bob.Next(Type::BUDDY_ADD), "buddy")->isOnline);
    ann.client.RemoveBuddy("bob");
    ann.Next(Type::BUDDY_REMOVE);
    EXPECT_TRUE(ann.client.buddyList().empty());
}

TEST_F(PlayersTest, AvatarAndShipAreBroadcastAndSaved) {
    server.AddAccounts({"ann", "bob"});
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.Meet(bob);
    const Table avatar{{"c", "CharacterAlien"}}, ship{{"id", "Ship_1"}};
    ann.Ask("player.updateAvatar", avatar);
    ann.Ask("player.updateShip", ship);
    // Lets the changes arrive that the server sends to bob without being asked.
    bob.Settle();
    const Table& seen = bob.client.FindUser("ann")->variables;
    // Compared as JSON text, which covers the whole table with its nested values.
    EXPECT_EQ(ToJson(seen.Find("a")), ToJson(avatar));
    EXPECT_EQ(ToJson(seen.Find("sh")), ToJson(ship));
    ann.Ask("player.updateAvatarChangeName", {{"n", "Annabel"}});
    // Asks for the saved data, to show that the changes were not just passed on to the room.
    const Table saved = ann.Ask("player.getData");
    EXPECT_EQ(ToJson(saved.Get<Table>("gameData").Find("avatar")), ToJson(avatar));
    EXPECT_EQ(saved.Get<std::string>("name"), "Annabel");
}

// Other players see the saved name, whatever name the player's client sends.
TEST_F(PlayersTest, OthersSeeTheSavedNameAndLevel) {
    server.AddAccounts({"ann", "bob"});
    server.Store([](server::Storage& p_storage) {
        p_storage.Write("player", "bob", {{"name", "Bob"}});
        server::WriteRelations(p_storage, "ann", {{"bob", server::Relation{.isAccepted = true}.ToTable()}});
    });
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.Meet(bob);
    ann.client.InitBuddyList();
    // Gives bob an invitation, so that he can send his false name in the reply to it as well.
    ann.client.InviteUsers({ann.client.FindUser("bob")}, 60, {});
    const auto invitation = Get<Shared<ServerInvitation>>(bob.Next(Type::INVITATION), "invitation");

    // The same false name and level go out in five ways: as user variables, buddy variables, game
    // data, a reply and an invitation. The server has to put the saved values in place of each.
    const Table claim{{"n", "Mira"}, {"lv", 99}};
    bob.client.SetUserVariables(claim);
    bob.client.SetBuddyVariables({{std::string(ServerBuddy::NICKNAME), "Mira"}});
    bob.client.SendExtension("game.playerInGame", {{"ur", claim}});
    bob.client.ReplyToInvitation(*invitation, InvitationReply::REFUSE, claim);
    bob.client.InviteUsers({bob.client.FindUser("ann")}, 60, claim);

    EXPECT_EQ(Get<Table>(ann.Next(Type::INVITATION_REPLY), "data").Get<std::string>("n"), "Bob");
    // The invitation is the last thing bob sends. Once it is here, the earlier changes have
    // arrived too, and the lines below can look at them without waiting.
    EXPECT_EQ(Get<Shared<ServerInvitation>>(ann.Next(Type::INVITATION), "invitation")->params.Get<std::string>("n"), "Bob");
    EXPECT_EQ(ann.client.FindUser("bob")->variables.Get<std::string>("n"), "Bob");
    EXPECT_EQ(ann.client.FindUser("bob")->variables.Get<int>("lv"), 1);
    EXPECT_EQ(ann.client.buddyList().at(0)->nickname, "Bob");
    EXPECT_EQ(ann.client.lastJoinedRoom()->variables.Get<Table>("idus|bob").Get<std::string>("n"), "Bob");
}

TEST_F(PlayersTest, RealmPermissionsDecideWhoJoins) {
    server.AddAccounts({"ann", "bob", "carl"});
    server.Store([](server::Storage& p_storage) {
        // Permission 0 admits the owner alone, 1 also friends, and 3 everybody. Ann owns all three
        // realms, and bob is her friend while carl is not.
        for (const auto& [id, permission] : {std::pair("PW_private", 0), std::pair("PW_friends", 1), std::pair("PW_public", 3)})
            p_storage.Write("realm", id, {{"i", id}, {"ow", "ann"}, {"pm", permission}});
        server::WriteRelations(p_storage, "ann", {{"bob", server::Relation{.isAccepted = true}.ToTable()}});
    });
    const struct {
        const char* player;
        const char* realm;
        const char* error;
    } cases[] = {{"ann", "PW_private", ""},      {"bob", "PW_private", "w001"}, {"bob", "PW_friends", ""},
                 {"carl", "PW_friends", "w001"}, {"carl", "PW_public", ""},     {"carl", "PW_none", "b005"}};
    for (const auto& [name, realm, error] : cases) {
        // A new login for each case, so no room is left over from the case before.
        TestPlayer player(server, name);
        EXPECT_EQ(player.Ask("player.joinPlayerWorld", {{"id", realm}}).Get<std::string>("error"), error) << name << " in " << realm;
        // The text is empty if its first character is 0. Whoever gets no error must be in a room,
        // and whoever is refused must not.
        EXPECT_EQ(player.client.lastJoinedRoom() != nullptr, *error == 0);
    }
    TestPlayer ann(server, "ann"), carl(server, "carl");
    // The owner goes in first, so the room exists and carl is refused for lack of permission.
    ann.Ask("player.joinPlayerWorld", {{"id", "PW_private"}});
    carl.client.JoinRoom("PW_private");
    EXPECT_EQ(Get<std::string>(carl.Next(Type::ROOM_JOIN_ERROR), "errorMessage"), "w001") << "there is no way around the command";
}

TEST_F(PlayersTest, AccountIsLinkedOnceAndOnlyToAnotherAccount) {
    server.AddAccounts({"ann", "bob"});
    server.Store([](server::Storage& p_storage) { p_storage.RemoveAll("accountByEmail", "bob"); });  // older databases lack this entry
    TestPlayer ann(server, "ann");
    // The order matters, as each line builds on the state before it. The first has no valid
    // address, the second is unknown, and the third is ann's own. The fourth differs from bob's
    // only in case and is linked, so the fifth is refused because a link exists already.
    const std::pair<const char*, const char*> TRIES[]{
        {"bob", "r023"}, {"bob@example.or", "c005"}, {"ann@example.org", "c005"}, {"BOB@example.org", ""}, {"bob@example.org", "c004"}};
    for (const auto& [email, error] : TRIES) {
        const Table answer = ann.Ask("player.linkAccount", {{"d", email}});
        EXPECT_EQ(answer.Get<std::string>("error"), error) << email;
        // "co" is present just when the account has been linked.
        EXPECT_EQ(answer.Has("co"), *error == 0) << email;
    }
}

TEST_F(PlayersTest, PromoCodeWorksOncePerPlayer) {
    // The code grants two rewards, 20 coins and two cakes.
    Files::Write(server.options.folder + "/Codes.json", R"({ "CAKE": [{ "ty": 1, "a": 20 }, { "ty": 0, "i": "Food_Cake", "a": 2 }] })");
    server.AddAccounts({"ann", "bob"});
    TestPlayer ann(server, "ann"), bob(server, "bob");
    // A space alone counts as blank, but behind a valid code it is ignored. The last line
    // therefore finds the code used, although it was typed differently the first time.
    const std::pair<const char*, std::string_view> TRIES[]{
        {" ", game::SFSErrorCode::CODE_BLANK}, {"PIE", game::SFSErrorCode::CODE_INVALID}, {"CAKE ", ""}, {"CAKE", game::SFSErrorCode::CODE_USED}};
    for (const auto& [code, error] : TRIES) EXPECT_EQ(ann.Ask("player.usePromo", {{"co", code}}).Get<std::string>("error"), error) << code;
    const Table has = ann.Ask("player.getData").Get<Table>("gameData");
    // A new player owns 500 coins, and the code adds 20 once. The refused tries must not have paid
    // anything.
    EXPECT_EQ(has.Get<int>("cn"), 520);
    EXPECT_NE(ToJson(has).find(R"({"i":"Food_Cake","a":2})"), std::string::npos);
    // The use is remembered for each player, so ann's does not keep bob from getting both rewards.
    EXPECT_EQ(bob.Ask("player.usePromo", {{"co", "CAKE"}}).Get<Value::List>("rw").size(), 2u);
}

}  // namespace engine::players_test
