/*
 * Plays through the life of players' realms on a real server: building, terrain, machines, seats,
 * permissions, friendship and what clients keep in their caches. WorldsTest gives every test a new
 * server with two accounts, and TerrainTest adds a realm and helpers for packed ground. Ask sends
 * a command and waits for its answer, whereas SendExtension goes on at once, so tests that use it
 * call Settle or Next before they look at the outcome. Some tests write records straight into the
 * storage, to begin from a state that would be slow or impossible to reach with a client.
 */
#include <gtest/gtest.h>

#include <deque>
#include <set>

#include "engine/data/Binary.h"
#include "engine/data/Json.h"
#include "support/Server.h"
#include "support/Wire.h"

namespace engine::worlds_test {

class WorldsTest : public testing::Test {
protected:
    WorldsTest() { server.AddAccounts({"ann", "bob"}); }

    // Gives a valid block, of which tests then spoil or change single fields. Only x varies, as it
    // decides the chunk: 1 lies in chunk 0, 40 in chunk 1 and 70 in chunk 2, at 32 units each.
    static Table Block(const std::string& p_realm, const std::string& p_id, float p_x) {
        Table block{{"wi", p_realm}, {"id", p_id}, {"i", "Block_Wood"}};
        for (const char* number : {"x", "y", "z", "rx", "ry", "rz", "sx", "sy", "sz"}) block[number] = 1.0f;
        block["x"] = p_x;
        return block;
    }
    // With the id "ItemCreateWorld" the answer brings the id of a new realm, and with that id the
    // same table changes the realm. In these tests visitors may build when p_builder is 3 and not
    // when it is 0.
    static Table Settings(const std::string& p_id, int p_builder) {
        return {{"id", p_id}, {"n", "Home"}, {"pm", 3}, {"tp", 0}, {"bp", p_builder}, {"mp", p_builder}, {"cp", 0}};
    }

    // Brings both players into a realm of the owner, where both may build.
    static void MeetInRealm(TestPlayer& p_owner, TestPlayer& p_guest) {
        const std::string realm = p_owner.Ask("world.createWorld", Settings("ItemCreateWorld", 3)).Get<std::string>("i");
        for (TestPlayer* player : {&p_owner, &p_guest}) player->Ask("player.joinPlayerWorld", {{"id", realm}});
    }

    // Asks the server anew each time, so it sees what other players' commands have changed. An
    // item that is not in the inventory counts as 0.
    static int Count(TestPlayer& p_player, const std::string& p_item) {
        for (const Table& entry : p_player.Ask("player.getData").Get<Table>("gameData").Get<std::vector<Table>>("inventory"))
            if (entry.Get<std::string>("i") == p_item) return entry.Get<int>("a");
        return 0;
    }

    TestServer server;
};

TEST_F(WorldsTest, BlocksAreBroadcastAndSaved) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    const std::string realm = ann.Ask("world.createWorld", Settings("ItemCreateWorld", 0)).Get<std::string>("i");
    // Even the owner has to join the realm before she can build in it.
    EXPECT_EQ(ann.Ask("world.ba", Block(realm, "ann_1", 40)).Get<std::string>("error"), "b003") << "from outside";
    ann.Ask("player.joinPlayerWorld", {{"id", realm}});
    bob.Ask("player.joinPlayerWorld", {{"id", realm}});
    EXPECT_EQ(ann.Ask("world.ba", Block(realm, "ann_1", 40)).Get<int>("status"), 1);
    EXPECT_EQ(ann.Ask("world.ba", Block(realm, "ann_1", 50)).Get<std::string>("oid"), "ann_1") << "each block has an id of its own";

    const Table told = Get<Table>(bob.Next(ServerEventType::EXTENSION_RESPONSE), "params");
    // The builder gets status 1 as the answer, and the others in the realm get status 2 as a
    // notice.
    EXPECT_EQ(Text(told.Get<std::string>("id"), " ", told.Get<int>("status")), "ann_1 2");
    const Table refused = bob.Ask("world.br", {{"wi", realm}, {"id", "ann_1"}});
    // The refusal repeats the id of the block, so the client can tell which of its changes has
    // failed.
    EXPECT_EQ(refused.Get<std::string>("error") + refused.Get<std::string>("id"), "b001ann_1");

    ann.Ask("world.updateSetting", Settings(realm, 3));
    EXPECT_EQ(bob.Ask("world.bu", Block(realm, "ann_1", -70)).Get<int>("status"), 1);
    const auto chunks = bob.Ask("world.loadAll", {{"id", realm}, {"ai", std::int64_t{0}}}).Get<Value::List>("chunks");
    // The block has moved from x 40 to -70, and the chunk that it left is still listed beside its
    // new one.
    ASSERT_EQ(chunks.size(), 2u);
    // -70 / 32 is -2.19, which becomes -2. Rounding down would give -3 and put the block into
    // another chunk than the client expects.
    EXPECT_EQ(chunks[0].As<Table>().Get<int>("x"), -2) << "towards the middle";
    EXPECT_EQ(ann.Ask("player.getData").Get<Table>("gameData").Get<std::int64_t>("bl"), 1);

    EXPECT_EQ(bob.Ask("world.resetWorld", {{"i", realm}}).Get<std::string>("error"), "w001");
    ann.Ask("world.resetWorld", {{"i", realm}});
    EXPECT_EQ(Get<Table>(bob.Next(ServerEventType::EXTENSION_RESPONSE), "params").Get<int>("status"), 2);
    EXPECT_EQ(ann.Ask("world.loadAll", {{"id", realm}, {"ai", std::int64_t{0}}}).Get<Value::List>("chunks").size(), 0u);
}

TEST_F(WorldsTest, VisitorsReadTheOwnersPresentName) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    const std::string realm = ann.Ask("world.createWorld", Settings("ItemCreateWorld", 0)).Get<std::string>("i");
    // The name changes after the realm was created, so a name copied into the realm at its
    // creation would be out of date here.
    ann.Ask("player.updateAvatarChangeName", {{"n", "Juniper"}});
    EXPECT_EQ(bob.Ask("player.joinPlayerWorld", {{"id", realm}}).Get<std::string>("on"), "Juniper");
}

TEST_F(WorldsTest, ClearingARealmReturnsTheItemsOfAllBuilders) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    const int before = Count(ann, "Block_Wood");
    // Both begin with the same amount, so one number serves for both of them below.
    ASSERT_EQ(Count(bob, "Block_Wood"), before);
    const std::string realm = ann.Ask("world.createWorld", Settings("ItemCreateWorld", 3)).Get<std::string>("i");
    const auto build = [&](TestPlayer& p_player, const std::string& p_id) { p_player.Ask("world.ba", Block(realm, p_id, 1)); };
    // The first round empties the realm and keeps it, the second removes it. As the same ids are
    // built again, the test also shows that the reset has freed them.
    for (const char* command : {"world.resetWorld", "world.removeWorld"}) {
        for (TestPlayer* player : {&ann, &bob}) player->Ask("player.joinPlayerWorld", {{"id", realm}});
        for (const char* id : {"ann_1", "ann_2", "ann_3"}) build(ann, id);
        build(bob, "bob_1");
        bob.Ask("world.br", {{"wi", realm}, {"id", "ann_1"}});
        // Ann has placed three blocks and got one back, which makes before - 2. Bob has placed one
        // and gained nothing by removing hers.
        EXPECT_EQ(Count(ann, "Block_Wood"), before - 2) << "a block goes back to its owner, whoever removes it";
        EXPECT_EQ(Count(bob, "Block_Wood"), before - 1);
        // The answer holds only what changed for the player who asked. What bob gets back shows
        // when he next asks for his own data.
        const auto returned = ann.Ask(command, {{"i", realm}}).Get<std::vector<Table>>("inventory");
        ASSERT_EQ(returned.size(), 1u);
        EXPECT_EQ(returned[0].Get<int>("a"), before) << command;
        EXPECT_EQ(Count(ann, "Block_Wood"), before) << command;
        EXPECT_EQ(Count(bob, "Block_Wood"), before) << command;
    }
}

TEST_F(WorldsTest, VisitorsLeaveWhenTheRealmIsClosedToThem) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    Table settings = Settings("ItemCreateWorld", 3);
    const std::string realm = ann.Ask("world.createWorld", settings).Get<std::string>("i");
    for (TestPlayer* player : {&ann, &bob}) player->Ask("player.joinPlayerWorld", {{"id", realm}});
    // From here on the table names the existing realm. With the old id it would describe a new
    // one.
    settings["id"] = realm;
    settings["pm"] = 0;
    ann.Ask("world.updateSetting", settings);
    EXPECT_EQ(Get<Shared<ServerUser>>(bob.Next(ServerEventType::USER_EXIT_ROOM), "user")->name, "bob");
    // The owner is not sent out with the visitors, which shows in that she can still build without
    // joining again.
    EXPECT_EQ(ann.Ask("world.ba", Block(realm, "ann_1", 40)).Get<int>("status"), 1);
}

TEST_F(WorldsTest, ARealmKeepsItsNameThoughNewerWordListsRefuseIt) {
    Table settings = Settings("ItemCreateWorld", 0);
    settings["id"] = TestPlayer(server, "ann").Ask("world.createWorld", settings).Get<std::string>("i");
    // The list is written while the server is stopped, so the new words are there when it starts.
    server.Stop();
    Files::Write(server.options.folder + "/words/black.txt", "home|house");
    server.Start();
    TestPlayer ann(server, "ann");
    settings["pm"] = 0;
    // The unchanged name "Home" is on the list now, yet other settings can still be saved. The
    // default of 3 makes the check fail if the answer has no such field.
    EXPECT_EQ(ann.Ask("world.updateSetting", settings).Get("pm", 3), 0);
    settings["n"] = "House";
    // A new name is checked, and upper and lower case make no difference.
    EXPECT_EQ(ann.Ask("world.updateSetting", settings).Get<std::string>("error"), "r030");
}

TEST_F(WorldsTest, BlockedVisitorsLeaveAndStayOut) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    const std::string realm = ann.Ask("world.createWorld", Settings("ItemCreateWorld", 3)).Get<std::string>("i");
    for (TestPlayer* player : {&ann, &bob}) player->Ask("player.joinPlayerWorld", {{"id", realm}});
    ann.Ask("buddy.blockBuddy", {{"ur", "bob"}});
    EXPECT_EQ(Get<Shared<ServerUser>>(bob.Next(ServerEventType::USER_EXIT_ROOM), "user")->name, "bob");
    // Blocking must do more than send him out once: he is refused at the door until he is
    // unblocked, although the realm itself is open.
    EXPECT_EQ(bob.Ask("player.joinPlayerWorld", {{"id", realm}}).Get<std::string>("error"), "w001");
    ann.Ask("buddy.unblockBuddy", {{"ur", "bob"}});
    EXPECT_EQ(bob.Ask("player.joinPlayerWorld", {{"id", realm}}).Get<std::string>("id"), realm);
}

// A visitor with a modified client stays in the room when the realm is removed, and waits for the next realm with that id.
TEST_F(WorldsTest, NobodyIsInARealmBeforeItIsOpenToThem) {
    // This is the id that the server gives to ann's first realm, as the assertion below confirms.
    // The old and the new realm therefore share it.
    const std::string old = "PW_ann_1";
    server.Store([&](server::Storage& p_storage) { p_storage.Write("realm", old, {{"i", old}, {"ow", "ann"}, {"pm", 3}}); });
    TestPlayer ann(server, "ann"), bob(server, "bob");
    bob.Ask("player.joinPlayerWorld", {{"id", old}});
    ASSERT_TRUE(bob.client.lastJoinedRoom());
    ann.Ask("world.removeWorld", {{"i", old}});
    Table settings = Settings("ItemCreateWorld", 3);
    // The successor is closed to visitors. If bob were carried over from the old room, he would be
    // in a realm that he may not enter.
    settings["pm"] = 0;
    ASSERT_EQ(ann.Ask("world.createWorld", settings).Get<std::string>("i"), old);
    ann.Ask("player.joinPlayerWorld", {{"id", old}});
    bob.Settle();
    ann.Settle();
    EXPECT_FALSE(bob.client.lastJoinedRoom());
    // Checked from ann's side too, since the server could still count bob in the room when his own
    // client no longer does.
    EXPECT_EQ(ann.client.lastJoinedRoom()->users.size(), 1u);
}

// The visitor's avatar stays visible in the realm while they play elsewhere.
TEST_F(WorldsTest, ABlockedVisitorIsNoLongerSeenThere) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    const std::string realm = ann.Ask("world.createWorld", Settings("ItemCreateWorld", 3)).Get<std::string>("i");
    for (TestPlayer* player : {&ann, &bob}) player->Ask("player.joinPlayerWorld", {{"id", realm}});
    // His position is kept as a variable of the room and not of the user, so it outlasts his
    // leaving. The assertion below makes sure of that before the block is tested.
    bob.client.SendExtension("game.playerInGame", {{"ur", Table{{"p", "1,2,3"}}}});
    bob.client.LeaveRoom();
    bob.Settle();
    ann.Settle();
    ASSERT_TRUE(ann.client.lastJoinedRoom()->variables.Has("idus|bob"));
    ann.Ask("buddy.blockBuddy", {{"ur", "bob"}});
    ann.Settle();
    EXPECT_FALSE(ann.client.lastJoinedRoom()->variables.Has("idus|bob"));
}

// Tests each block separately, with every message that changes the realm or is received there.
TEST_F(WorldsTest, WhoIsBlockedBuildsAndDigsNowhereOfTheOwners) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    // Before the block the realm is as open as the settings allow, so the refusals below can be
    // put down to the block.
    Table settings = Settings("ItemCreateWorld", 3);
    settings["tp"] = 3;
    const std::string realm = ann.Ask("world.createWorld", settings).Get<std::string>("i");
    for (TestPlayer* player : {&ann, &bob}) player->Ask("player.joinPlayerWorld", {{"id", realm}});
    // Noted while he is still in the room, because his client knows no room once he has been sent
    // out.
    const int room = bob.client.lastJoinedRoom()->id;
    // Gives him a block of his own, so that removing, moving and painting it are not refused
    // merely because it does not exist.
    bob.Ask("world.ba", Block(realm, "bob_1", 1));
    ann.Ask("buddy.blockBuddy", {{"ur", "bob"}});
    const std::pair<const char*, Table> attempts[] = {
        {"world.ba", Block(realm, "bob_2", 1)},
        {"world.br", {{"wi", realm}, {"id", "bob_1"}}},
        {"world.bu", Block(realm, "bob_1", 9)},
        {"world.bd", {{"wi", realm}, {"id", "bob_1"}, {"c", "FF0000"}}},
        {"world.dt", {{"i", realm}}},
        {"world.loadAll", {{"id", realm}}},
        {"world.updateTerrainChunk", {{"id", realm}, {"x", 0}, {"y", 0}, {"z", 0}, {"d", Value::Bytes()}}},
        {"data.ur", {{"rm", room}, {"d", Value::List{Table{{"n", "graffiti"}, {"ty", 1}, {"d", true}}}}}},
        {"player.joinPlayerWorld", {{"id", realm}}},
    };
    for (const auto& [command, params] : attempts) EXPECT_NE(bob.Ask(command, params).Get("error", std::string()), "") << command;
    // What ann heard until now is of no interest. From here on, anything that reaches her comes
    // from bob.
    ann.events.clear();
    // These ways do not pass through the commands above: joining the room by its name, creating
    // one of the same name, and sending a stroke as a public message.
    bob.client.JoinRoom(realm);
    bob.client.CreateRoom({.name = realm}, true);
    bob.client.SendPublicMessage("tefm::0|1|4|10|64|38|64");
    // Bob's messages have to be dealt with first, and then ann has to receive what they may have
    // caused. Only then does an empty list of events mean something.
    bob.Settle();
    ann.Settle();
    EXPECT_FALSE(bob.client.lastJoinedRoom());
    EXPECT_TRUE(ann.events.empty());
}

TEST_F(WorldsTest, LoadSendsEmptiedChunksAsBlank) {
    TestPlayer ann(server, "ann");
    const std::string realm = ann.Ask("world.createWorld", Settings("ItemCreateWorld", 0)).Get<std::string>("i");
    ann.Ask("player.joinPlayerWorld", {{"id", realm}});
    ann.Ask("world.ba", Block(realm, "ann_1", 1));
    ann.Ask("world.ba", Block(realm, "ann_2", 40));
    ann.Ask("world.loadAll", {{"id", realm}});  // from now on both chunks are in her cache
    ann.Ask("world.br", {{"wi", realm}, {"id", "ann_1"}});
    // From x 40 to 70 the block moves out of chunk 1 and into chunk 2, so chunk 1 changes as well.
    ann.Ask("world.bu", Block(realm, "ann_2", 70));
    std::string found;
    for (const Table& chunk : ann.Ask("world.loadAll", {{"id", realm}}).Get<std::vector<Table>>("chunks"))
        found += Text(chunk.Get<std::string>("id"), ":", chunk.Get<Value::List>("d").size(), " ");
    // If the emptied chunks 0 and 1 were simply left out, her cache would go on showing blocks
    // that are gone.
    EXPECT_EQ(found, "0_0_0:0 1_0_0:0 2_0_0:1 ");
}

// Uncompressed, 10 MB for each of them would be more than the server keeps for all slow lines.
TEST_F(WorldsTest, ACrowdCanLoadALargeRealmOnASlowLine) {
    constexpr int COUNT = 27;
    const std::string realm = "PW_ann_1";
    std::vector<std::string> names;
    for (int i = 0; i < COUNT; ++i) names.push_back(Text("guest", i));
    server.AddAccounts(names);
    server.Store([&](server::Storage& p_storage) {
        p_storage.Write("realm", realm, {{"i", realm}, {"ow", "ann"}, {"pm", 3}});
        // The 10 MB consist of equal bytes and shrink to very little when compressed. For 27
        // guests they would be 270 MB otherwise.
        p_storage.Write("terrain", realm + "/0_0_0", {{"d", Value::Bytes(10 << 20)}});
    });
    TestPlayer ann(server, "ann");
    ann.Ask("player.joinPlayerWorld", {{"id", realm}});
    std::deque<TestPlayer> guests(COUNT);
    // Only the guests are connected through this line. Ann is connected directly, so she can watch
    // them while it is blocked.
    Wire line(server.server->port());
    for (int i = 0; i < COUNT; ++i) {
        TestPlayer& guest = guests[static_cast<std::size_t>(i)];
        guest.client.Connect({.host = "127.0.0.1", .port = line.port});
        WaitUntil(guest.client, [&] { return guest.client.isConnected(); });
        server.Greet(guest.client, names[static_cast<std::size_t>(i)]);
        guest.Ask("player.joinPlayerWorld", {{"id", realm}});
    }
    // Blocked only after all have joined, and only towards the guests: their own messages must
    // still reach the server.
    line.BlockDownstream(true);
    for (TestPlayer& guest : guests) {
        guest.client.SendExtension("world.loadAll", {{"id", realm}});
        guest.client.SendPublicMessage("Hello");  // is read once the response is on its way
    }
    const auto count = [&](ServerEventType p_type) { return ann.Count(p_type); };
    // A guest who is thrown out sends no greeting that she could hear, so both events are counted.
    // Otherwise a failure would show only as a wait that never ends.
    WaitUntil(ann.client, [&] { return count(ServerEventType::PUBLIC_MESSAGE) + count(ServerEventType::USER_EXIT_ROOM) >= COUNT; });
    ann.Settle();
    EXPECT_EQ(count(ServerEventType::USER_EXIT_ROOM), 0);
}

TEST_F(WorldsTest, ClientsDropWhatARestoredBackupDoesNotKnowButKeepAllAfterACrash) {
    const std::string folder = server.options.folder, backup = folder + ".backup";
    const auto start = [&] {
        // The server records the times of its runs. An hour between them keeps one run apart from
        // the next.
        Time::Advance(std::chrono::hours(1));
        server.Start();
    };
    std::string realm;
    std::int64_t cached = 0;
    // Loads the realm as a client would that remembers the edition of its last answer, and tells
    // whether it may keep its cache. Each call replaces the remembered edition, so a second call
    // in a row asks with a newer one.
    const auto isCacheKept = [&] {
        TestPlayer ann(server, "ann");
        if (realm.empty()) realm = ann.Ask("world.createWorld", Settings("ItemCreateWorld", 0)).Get<std::string>("i");
        const Table loaded = ann.Ask("world.loadAll", {{"id", realm}, {"ai", cached}});
        cached = loaded.Get<std::int64_t>("ai");
        Time::Advance(std::chrono::seconds(1));
        return loaded.Get<bool>("kc");
    };
    server.Stop();
    start();
    EXPECT_FALSE(isCacheKept());
    // The copy is made once from a stopped server and once from a running one, whose last run has
    // no end in the copy.
    for (const bool isCopiedWhileRunning : {false, true}) {
        if (!isCopiedWhileRunning) server.Stop();
        std::filesystem::copy(folder, backup, std::filesystem::copy_options::recursive);
        if (!isCopiedWhileRunning) start();
        // The client loads after the copy was made. When the backup returns, it therefore knows an
        // edition from a time that the restored server has no record of.
        EXPECT_TRUE(isCacheKept()) << "it may hold changes that were never sent";
        server.Stop();
        // The folder has to go first, since a directory cannot be renamed onto one that still has
        // files in it.
        Files::Delete(folder);
        std::filesystem::rename(backup, folder);
        start();
        EXPECT_FALSE(isCacheKept());
        // Only the first load after the restoration drops the cache. With the edition from that
        // answer the client is up to date again.
        EXPECT_TRUE(isCacheKept());
    }
    server.Store([&](server::Storage& p_storage) {  // as a crash leaves it: the last run has no end
        Table runs = p_storage.Read("server", "runs");
        auto times = runs.Get<Value::List>("times");
        times.pop_back();
        runs["times"] = times;
        p_storage.Write("server", "runs", runs);
    });
    EXPECT_TRUE(isCacheKept());
    server.Store([&](server::Storage& p_storage) {  // as an older server has left it
        p_storage.Remove("server", "runs");
        // The client is given the edition that is stored with the realm, so it is up to date
        // although the record of the runs is missing.
        cached = p_storage.Read("edition", realm).Get<std::int64_t>("n");
    });
    EXPECT_TRUE(isCacheKept());
    EXPECT_TRUE(isCacheKept());
}

TEST_F(WorldsTest, RemovedRealmLeavesNoBlocksAndItsSuccessorKeepsItsOwn) {
    server.Store([](server::Storage& p_storage) {
        p_storage.Write("realm", "PW_ann_1", {{"i", "PW_ann_1"}, {"ow", "ann"}});
        // Written directly, as 120 requests would take longer. The names begin with the highest
        // byte, which a removal by prefix must include.
        for (int i = 0; i < 120; ++i) p_storage.Write("block", Text("PW_ann_1/\xff", i), Block("PW_ann_1", ToText(i), 1));
    });
    TestPlayer ann(server, "ann");
    ann.Ask("world.removeWorld", {{"i", "PW_ann_1"}});
    ASSERT_EQ(ann.Ask("world.createWorld", Settings("ItemCreateWorld", 0)).Get<std::string>("i"), "PW_ann_1");
    // The old records may still be waiting for their removal at this time, but the new realm must
    // not show them.
    EXPECT_EQ(ann.Ask("world.loadAll", {{"id", "PW_ann_1"}}).Get<Value::List>("chunks").size(), 0u);
    ann.Ask("player.joinPlayerWorld", {{"id", "PW_ann_1"}});
    ann.Ask("world.ba", Block("PW_ann_1", "ann_1", 1));
    // Reads the file beside the running server, because a client sees only the realm's answer and
    // not the records left behind.
    const server::StorageReader storage(server.options.folder + "/storage.db");
    // Counting has to wait until the clearing is finished. The block that remains then shows that
    // the clearing spared the successor, which has the same id.
    WaitUntil(ann.client, [&] { return storage.List("garbage").empty(); });
    ASSERT_EQ(storage.List("block").size(), 1u);
    EXPECT_EQ(storage.List("block")[0].second.Get<std::string>("id"), "ann_1");
}

TEST_F(WorldsTest, OnlyTheFieldsOfABlockAreStoredAndRelayed) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    const std::string realm = ann.Ask("world.createWorld", Settings("ItemCreateWorld", 3)).Get<std::string>("i");
    for (TestPlayer* player : {&ann, &bob}) player->Ask("player.joinPlayerWorld", {{"id", realm}});
    Table block = Block(realm, "bob_1", 1);
    block["ballast"] = std::string(60'000, 'x');
    EXPECT_EQ(bob.Ask("world.ba", block).Get<int>("status"), 1);
    EXPECT_FALSE(Get<Table>(ann.Next(ServerEventType::EXTENSION_RESPONSE), "params").Has("ballast"));

    // Spoils one field at a time: texts that are too long, a table or a text of the wrong type,
    // and 1e300, which is a valid double but far beyond the range of a float.
    const std::tuple<const char*, const char*, Value> refused[] = {{"world.ba", "i", std::string(60'000, 'x')},
                                                                   {"world.bd", "c", std::string(60'000, 'x')},
                                                                   {"world.bd", "t", Table{}},
                                                                   {"world.bu", "rx", "text"},
                                                                   {"world.bu", "sx", 1e300}};
    for (const auto& [command, key, value] : refused) {
        block = Block(realm, "bob_1", 1);
        block[key] = value;
        EXPECT_TRUE(bob.Ask(command, block).Has("error")) << command << " " << key;
    }
    // One of the texts of 60,000 characters would be enough to exceed this, so neither the ballast
    // nor a refused value has been stored.
    EXPECT_LT(ToJson(ann.Ask("world.loadAll", {{"id", realm}})).size(), 500u);
}

TEST_F(WorldsTest, MachinesAreStoredApartFromTheProfileWithinAQuota) {
    server.Store([](server::Storage& p_storage) {
        // Puts a machine into the player's own record, where it must be found and moved out when
        // she asks for her data.
        p_storage.Write("player", "ann", {{"machineInventory", Value::List{Table{{"i", "ann_mc_old"}, {"d", "{}"}}}}});
    });
    {
        TestPlayer ann(server, "ann");
        ann.Ask("player.getData");
        const auto save = [&](int p_number) {
            // Takes the previous machine out of the world, so that only the quota for saved
            // machines is tested and not the limit for those that stand there. The first time
            // there is none, and the answer is not looked at.
            ann.client.SendExtension("wp.unspawnMachine", {{"id", Text("ann_mc_", p_number - 1)}});
            const Table machine{{"id", Text("ann_mc_", p_number)}, {"d", "{}"}, {"ic", Value::Bytes(130'000)}};
            return ann.Ask("wp.updateSpawnMachine", machine).Get<std::string>("error");
        };
        for (int i = 0; i < 16; ++i) ASSERT_EQ(save(i), "");
        // 16 pictures of 130,000 bytes make 2,080,000 bytes and are accepted. With the 17th it
        // would be 2,210,000, which is over the quota.
        EXPECT_EQ(save(16), "i003");
        const auto machines = ann.Ask("player.getData").Get<Table>("gameData").Get<std::vector<Table>>("machineInventory");
        // The 16 saved ones and the old one, which comes first. The refused machine has left
        // nothing behind.
        ASSERT_EQ(machines.size(), 17u);
        EXPECT_EQ(machines[0].Get<std::string>("i"), "ann_mc_old");
    }
    server.Store([](server::Storage& p_storage) { EXPECT_FALSE(p_storage.Read("player", "ann").Has("machineInventory")); });
}

// Ann's realm, of whose terrain she uploads one chunk.
class TerrainTest : public WorldsTest {
protected:
    TerrainTest() : realm(ann.Ask("world.createWorld", Settings("ItemCreateWorld", 0)).Get<std::string>("i")) {}

    // A header of 20 bytes with the version, and then the columns.
    static Value::Bytes Pack(const Value::Bytes& p_columns, std::uint32_t p_version = 1) {
        std::string header(4, '\0');
        AppendNumber(header, p_version);
        Value::Bytes bytes(header.begin(), header.end());
        bytes.resize(20);
        bytes.insert(bytes.end(), p_columns.begin(), p_columns.end());
        return bytes;
    }
    // Each column is the number of its runs, here one, and then a run of solid ground.
    static Value::Bytes Columns(int p_count) {
        Value::Bytes bytes;
        for (int i = 0; i < p_count; ++i) bytes.insert(bytes.end(), {1, 0, 0, 0, 33, 5, 0, 0});
        return bytes;
    }
    Table Chunk(const Value::Bytes& p_content) const { return {{"id", realm}, {"x", 1}, {"y", 0}, {"z", 2}, {"d", p_content}}; }

    std::string Refusal(TestPlayer& p_player, const Table& p_chunk) const {
        return p_player.Ask("world.updateTerrainChunk", p_chunk).Get<std::string>("error");
    }
    void Upload(const Value::Bytes& p_content) { ann.client.SendExtension("world.updateTerrainChunk", Chunk(p_content)); }  // has no answer
    Table Load() { return ann.Ask("world.loadAll", {{"id", realm}, {"ai", std::int64_t{0}}}); }
    // Gives no bytes unless exactly one chunk is stored. As it loads the realm, it also tells the
    // server that ann has seen its present state, which matters after a reset.
    Value::Bytes Stored() {
        const auto chunks = Load().Get<std::vector<Table>>("terrains");
        return chunks.size() == 1 ? chunks[0].Get<Value::Bytes>("d") : Value::Bytes();
    }
    // Needs a stored chunk, since it reads four bytes from position 4 without looking at the
    // length.
    std::uint32_t StoredVersion() { return ReadNumber<std::uint32_t>(reinterpret_cast<const char*>(Stored().data()) + 4); }

    // Must stay above the realm, whose initialiser already sends a command through this player.
    TestPlayer ann{server, "ann"};
    const std::string realm;
    const Value::Bytes ground = Columns(32 * 32);
};

TEST_F(TerrainTest, DamagedChunksAreRefused) {
    TestPlayer bob(server, "bob");
    // The chunk itself is intact, so the refusal can only concern the player.
    EXPECT_EQ(Refusal(bob, Chunk(Pack(ground))), "b002") << "it is not his realm";
    Value::Bytes hollow = ground, endless = ground, lofty = ground;
    hollow[0] = 0;     // a column without runs
    endless[3] = 255;  // more runs than there are bytes
    lofty[7] = 60;     // higher than the sky
    Value::Bytes sunken = Columns(32 * 32 - 1);
    sunken.insert(sunken.end(), {2, 0, 0, 0, 33, 5, 0, 0, 0, 0, 0, 0});  // the second run ends below the first
    // Besides the four prepared ones, these are no bytes at all, less than one column, and 1,023
    // columns in place of 1,024.
    for (const Value::Bytes& damaged : {Value::Bytes(), Value::Bytes(7), Columns(32 * 32 - 1), hollow, endless, sunken, lofty})
        EXPECT_EQ(Refusal(ann, Chunk(Pack(damaged))), "s003");

    Value::Bytes bloated = Columns(32 * 32 - 1);
    // The number of runs is 32 * 256 = 8,192, and the next line adds exactly four bytes for each.
    // The chunk is thus complete and is refused for its size alone.
    bloated.insert(bloated.end(), {0, 32, 0, 0});
    bloated.resize(bloated.size() + 4 * 8192);
    EXPECT_EQ(Refusal(ann, Chunk(Pack(bloated))), "s002") << "the realm must fit into one answer";
    Table beyond = Chunk(Pack(ground));
    // A step outside the realm with intact content, so the place is what is refused.
    beyond["x"] = 4;
    EXPECT_EQ(Refusal(ann, beyond), "b006");
}

TEST_F(TerrainTest, EachUploadHasAHigherVersionWhateverTheDeviceClaims) {
    // The stored version is the claimed one or the last one plus 1, whichever is higher: after 1 a
    // claim of 1 gives 2, after 2 a claim of 2 gives 3, and after 3 a claim of 7 gives 7.
    for (const auto& [claimed, version] : {std::pair(1u, 1u), {1u, 2u}, {2u, 3u}, {7u, 7u}}) {
        Upload(Pack(ground, claimed));
        EXPECT_EQ(Stored(), Pack(ground, version));
    }
    // The highest number that fits into 32 bits. If it were stored as it is, no later upload could
    // have a higher one.
    Upload(Pack(ground, 0xFFFFFFFF));
    const std::uint32_t highest = StoredVersion();
    Upload(Pack(ground));
    EXPECT_GT(StoredVersion(), highest) << "nobody can freeze the ground in the caches of others";
}

TEST_F(TerrainTest, WhatWasDugBeforeAResetIsDropped) {
    const auto edition = [&] { return Load().Get<std::int64_t>("ai"); };
    Upload(Pack(ground));
    const std::int64_t before = edition();
    // Loading twice gives the same edition, so the difference found after the reset is not caused
    // by loading.
    EXPECT_EQ(edition(), before);
    ann.Ask("world.resetWorld", {{"i", realm}});
    Upload(Pack(ground));  // the message was in transit when the realm was reset
    // This check loads the realm, and from then on ann knows of the reset. That is why the same
    // upload is dropped before it and accepted after it.
    EXPECT_EQ(Stored(), Value::Bytes());
    // With the old edition, clients would not learn that what they have in their caches is gone.
    EXPECT_NE(edition(), before);
    Upload(Pack(ground));
    EXPECT_EQ(Stored(), Pack(ground));
}

TEST_F(WorldsTest, NobodyChangesARealmThatTheyMayNotSee) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    Table settings = Settings("ItemCreateWorld", 3);
    settings["tp"] = 3;
    settings["pm"] = 0;
    const std::string realm = ann.Ask("world.createWorld", settings).Get<std::string>("i");
    const Table chunk{{"id", realm}, {"x", 0}, {"y", 0}, {"z", 0}, {"d", Value::Bytes()}};
    // The chunk is damaged as well, but bob is told only that he has no permission. His right is
    // checked before the content.
    EXPECT_EQ(bob.Ask("world.updateTerrainChunk", chunk).Get<std::string>("error"), "b002");
    EXPECT_EQ(ann.Ask("world.updateTerrainChunk", chunk).Get<std::string>("error"), "s003") << "hers is only damaged";
}

TEST_F(WorldsTest, AModeratorComesIntoAClosedRealmButBuildsNothingThere) {
    server.options.moderators = {"bob"};
    // The server is started again so that it takes up the changed options.
    server.Stop();
    server.Start();
    TestPlayer ann(server, "ann"), bob(server, "bob");
    Table settings = Settings("ItemCreateWorld", 0);
    settings["pm"] = 0;
    const std::string realm = ann.Ask("world.createWorld", settings).Get<std::string>("i");
    EXPECT_EQ(bob.Ask("player.joinPlayerWorld", {{"id", realm}}).Get<std::string>("id"), realm);
    EXPECT_EQ(bob.Ask("world.ba", Block(realm, "bob_1", 40)).Get<std::string>("error"), "b001");
}

TEST_F(WorldsTest, TerraformStrokesNeedPermission) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    const std::string realm = ann.Ask("world.createWorld", Settings("ItemCreateWorld", 0)).Get<std::string>("i");
    for (TestPlayer* player : {&ann, &bob}) player->Ask("player.joinPlayerWorld", {{"id", realm}});
    // Bob goes first on purpose. Had his stroke been passed on, it would be the first message that
    // ann finds below.
    for (TestPlayer* player : {&bob, &ann}) {
        player->client.SendPublicMessage("tefm::0|1|4|10|64|38|64");
        player->Settle();
    }
    const ServerEvent heard = ann.Next(ServerEventType::PUBLIC_MESSAGE);
    EXPECT_EQ(Get<Shared<ServerUser>>(heard, "sender")->name, "ann");
}

// Two players have sent strokes and then the chunk. The one who had not yet received the other's stroke sends it last.
TEST_F(WorldsTest, StrokesHaveOneOrderAndNoneIsLost) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    Table settings = Settings("ItemCreateWorld", 3);
    settings["tp"] = 3;
    const std::string realm = ann.Ask("world.createWorld", settings).Get<std::string>("i");
    for (TestPlayer* player : {&ann, &bob}) player->Ask("player.joinPlayerWorld", {{"id", realm}});
    for (TestPlayer* player : {&ann, &bob}) {
        // The last number tells the two strokes apart. Both claim to be number 99, which the
        // server has to replace by its own count.
        player->client.SendPublicMessage(Text("tefm::0|1|4|10|64|38|", player == &ann ? 64 : 65), Table{{"n", 99}});
        player->Settle();
    }
    for (const int number : {1, 2}) EXPECT_EQ(Get<Table>(ann.Next(ServerEventType::PUBLIC_MESSAGE), "data").Get<int>("n"), number);
    // A stroke in a private message must not count, as the others would never hear of it. The list
    // of strokes below has only two.
    ann.client.SendPrivateMessage("tefm::0|1|4|10|64|38|64", bob.client.mySelf()->id);

    // Uploads a flat chunk of the given height, with the number of the last stroke that it
    // contains. The header stays zero, so the version comes from the server.
    const auto send = [&](TestPlayer& p_player, int p_stroke, std::uint8_t p_height) {
        Value::Bytes bytes(20);
        for (int i = 0; i < 32 * 32; ++i) bytes.insert(bytes.end(), {1, 0, 0, 0, 33, p_height, 0, 0});
        p_player.client.SendExtension("world.updateTerrainChunk",
                                      {{"id", realm}, {"x", 2}, {"y", 0}, {"z", 2}, {"d", std::move(bytes)}, {"n", p_stroke}});
        p_player.Settle();
    };
    send(bob, 999, 7);  // nobody can claim later strokes, which would exclude those of others until then
    send(bob, 2, 5);
    send(ann, 1, 6);
    const Table loaded = ann.Ask("world.loadAll", {{"id", realm}, {"ai", std::int64_t{0}}});
    const Table chunk = loaded.Get<std::vector<Table>>("terrains").at(0);
    const auto& bytes = chunk.Get<Value::Bytes>("d");
    // Height 5 is from bob's chunk, which knew both strokes. Ann's came later but knew only the
    // first, so it does not replace the ground. The version has still risen with each of the three
    // uploads. Byte 25 is the height: 20 for the header, 4 for the number of runs, and 1 more.
    EXPECT_EQ(Text(chunk.Get<int>("n"), ", height ", int{bytes[25]}, ", version ", int{bytes[4]}), "2, height 5, version 3");
    EXPECT_EQ(ToJson(loaded.Find("strokes")), R"([{"n":1,"t":"0|1|4|10|64|38|64"},{"n":2,"t":"0|1|4|10|64|38|65"}])");
    // Bob loads the realm before the reset, so the state he knows is the one that the reset makes
    // out of date.
    bob.Ask("world.loadAll", {{"id", realm}, {"ai", std::int64_t{0}}});
    ann.Ask("world.resetWorld", {{"i", realm}});
    bob.client.SendPublicMessage("tefm::0|1|4|10|64|38|64");  // on the ground from before the reset, of which he has not heard yet
    bob.Settle();
    EXPECT_EQ(ann.Ask("world.loadAll", {{"id", realm}, {"ai", std::int64_t{0}}}).Get<Value::List>("strokes").size(), 0u);
}

TEST_F(WorldsTest, SeatsAreExclusiveAndMachinesOwned) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    MeetInRealm(ann, bob);
    // Both use this same table and thus want the same seat.
    const Table sit{{"trg", true}, {"lkdt", Table{{"ii", "bench"}}}};
    EXPECT_TRUE(ann.Ask("wp.plLockpos", sit).Get<bool>("trg"));
    EXPECT_EQ(bob.Ask("wp.plLockpos", sit).Get<std::string>("error"), "w001");
    // Only after she has got up can the same request succeed for bob.
    ann.Ask("wp.plLockpos", {{"trg", false}});
    EXPECT_TRUE(bob.Ask("wp.plLockpos", sit).Get<bool>("trg"));

    // The id begins with the name of the owner, and bob may not save a machine under hers.
    EXPECT_EQ(bob.Ask("wp.updateSpawnMachine", {{"id", "ann_mc_1"}, {"d", "{}"}}).Get<std::string>("error"), "m001");
    ann.Ask("wp.updateSpawnMachine", {{"id", "ann_mc_1"}, {"d", "{}"}});
    bob.Settle();
    EXPECT_EQ(ToJson(bob.client.FindUser("ann")->variables.Find("mcs")), R"(["ann_mc_1"])");
    ann.Ask("wp.removeMachine", {{"id", "ann_mc_1"}});
    // After its removal a machine does not come back by an update that has no blueprint.
    EXPECT_EQ(ann.Ask("wp.updateSpawnMachine", {{"id", "ann_mc_1"}}).Get<std::string>("error"), "m001");
}

TEST_F(WorldsTest, AMachineUsesUpItsParts) {
    TestPlayer ann(server, "ann");
    const int wheels = Count(ann, "Machine_Wheel");
    ASSERT_GT(wheels, 1);
    // Saves a machine whose blueprint lists the given number of wheels, and returns the error or
    // an empty text.
    const auto save = [&](const char* p_id, int p_wheels) {
        const Value::List parts(static_cast<std::size_t>(p_wheels), Table{{"i", "Machine_Wheel"}});
        return ann.Ask("wp.updateSpawnMachine", {{"id", p_id}, {"d", ToJson(Table{{"os", parts}})}}).Get("error", std::string());
    };
    const auto left = [&] { return Count(ann, "Machine_Wheel"); };
    // One wheel more than she has. The refusal must be complete, without taking those that she
    // does have.
    EXPECT_EQ(save("ann_mc_1", wheels + 1), "i002");
    EXPECT_EQ(left(), wheels);
    EXPECT_EQ(save("ann_mc_1", wheels), "");
    EXPECT_EQ(left(), 0);
    EXPECT_EQ(save("ann_mc_2", 1), "i002");
    EXPECT_EQ(save("ann_mc_1", 1), "") << "a change gives back what is no longer in it";
    // The machine had all the wheels and now has one. The difference of wheels - 1 returns to her.
    EXPECT_EQ(left(), wheels - 1);
    // The second removal finds no machine. If it gave back the parts again, the count below would
    // be one too high.
    for (int i = 0; i < 2; ++i) ann.Ask("wp.removeMachine", {{"id", "ann_mc_1"}});
    EXPECT_EQ(left(), wheels);
}

// Everybody who enters the realm downloads all of its machines.
TEST_F(WorldsTest, MachinesStandOnlyWhereTheyMayBeBuilt) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    const std::string realm = ann.Ask("world.createWorld", Settings("ItemCreateWorld", 0)).Get<std::string>("i");
    const auto spawn = [](TestPlayer& p_player, const std::string& p_blueprint) {
        const Table machine{{"id", p_player.client.mySelf()->name + "_mc_1"}, {"d", p_blueprint}};
        return p_player.Ask("wp.updateSpawnMachine", machine).Get<std::string>("error");
    };
    for (TestPlayer* player : {&ann, &bob}) player->Ask("player.joinPlayerWorld", {{"id", realm}});
    EXPECT_EQ(spawn(bob, "{}"), "b001");
    EXPECT_EQ(spawn(ann, ToJson(Table{{"os", Value::List(501, Table{})}})), "i003") << "more blocks than the game can load";
    // The blueprint has no blocks but 112,640 characters, so here it is the length that is
    // refused.
    EXPECT_EQ(spawn(ann, ToJson(Table{{"id", std::string(110 << 10, 'x')}})), "s003");
    const Table block{{"id", "annannannannann_1234_56789"},
                      {"p", "-12.375,10.125,-3.625"},
                      {"r", "0.27059805,0.65328145,-0.27059805,0.65328145"},
                      {"s", "1.25,1.5,1.125"},
                      {"c", "Color_Sunflower"},
                      {"m", "Material_Crystal"},
                      {"name", "Block_Plaster"}};
    // A block with such long values takes about 200 characters, and 500 of them about 100,000. The
    // limit on the length has to leave room for this.
    EXPECT_EQ(spawn(ann, ToJson(Table{{"os", Value::List(500, block)}})), "") << "whatever the game can build";
    EXPECT_EQ(spawn(ann, "{}"), "");
    ann.Meet(bob);
    // Once she is elsewhere her machine must not follow her, neither in the list nor as a variable
    // of its own.
    EXPECT_FALSE(bob.client.FindUser("ann")->variables.Has("mcs"));
    EXPECT_FALSE(bob.client.FindUser("ann")->variables.Has("ann_mc_1"));
    EXPECT_NE(spawn(ann, "{}"), "");
}

TEST_F(WorldsTest, AMachineTakesItsVariablesAlong) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    MeetInRealm(ann, bob);
    const Table large{{"id", "ann_mc_1"}, {"d", ToJson(Table{{"id", std::string(70 << 10, 'x')}})}};
    // One blueprint of 71,680 characters is accepted, but a second one beside it, 143,360
    // together, is too much. With a small blueprint the second machine can stand there.
    EXPECT_EQ(ann.Ask("wp.updateSpawnMachine", large).Get<std::string>("error"), "");
    EXPECT_EQ(ann.Ask("wp.updateSpawnMachine", {{"id", "ann_mc_2"}, {"d", large.Get<std::string>("d")}}).Get<std::string>("error"), "m002");
    ann.Ask("wp.updateSpawnMachine", {{"id", "ann_mc_2"}, {"d", "{}"}});
    // The number in the name ties a variable to its machine: the first two belong to machine 1 and
    // the third to machine 2. The last belongs to the player herself and has to stay.
    ann.client.SetUserVariables({{"mc_1_p", "1,2,3"}, {"mc_1_i", 1.0}, {"mc_2_p", "4,5,6"}, {"p", "7,8,9"}});
    // A client may not set a machine by hand, past the checks of the command. The name is missing
    // from the first comparison below.
    ann.client.SetUserVariables({{"ann_mc_3", "forged"}});
    // Waits for ann's messages to be dealt with and then for bob to receive them, and lists what
    // he knows of her. Other variables of hers are left out.
    const auto seen = [&] {
        ann.Settle();
        bob.Settle();
        std::set<std::string> names;
        for (const auto& [name, value] : bob.client.FindUser("ann")->variables)
            if (name.find("mc") != name.npos || name == "p") names.insert(name);
        return names;
    };
    using Names = std::set<std::string>;
    EXPECT_EQ(seen(), (Names{"ann_mc_1", "ann_mc_2", "mc_1_i", "mc_1_p", "mc_2_p", "mcs", "p"}));
    ann.Ask("wp.unspawnMachine", {{"id", "ann_mc_1"}});
    EXPECT_EQ(seen(), (Names{"ann_mc_2", "mc_2_p", "mcs", "p"}));
    ann.client.SetUserVariables({{"mcs", nullptr}});  // the game does the same before it changes rooms
    EXPECT_EQ(seen(), Names{"p"});
}

TEST_F(WorldsTest, FriendshipNeedsBothSides) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    // Compares the whole list as text, so an additional entry or a changed mark is noticed too.
    const auto relation = [](TestPlayer& p_player) { return ToJson(p_player.Ask("buddy.getBuddy").Find("bds")); };
    EXPECT_EQ(bob.Ask("buddy.acceptBuddy", {{"ur", "ann"}}).Get<std::string>("error"), "f003") << "who has not been asked";
    EXPECT_EQ(ann.Ask("buddy.addBuddy", {{"ur", "bob"}}).Get<int>("status"), 1);
    const ServerEvent notice = bob.Next(ServerEventType::EXTENSION_RESPONSE);
    EXPECT_EQ(Get<std::string>(notice, "cmd"), "buddy.addBuddy");
    EXPECT_TRUE(Get<Table>(notice, "params").Get<bool>("nt"));
    EXPECT_EQ(relation(ann), R"([{"n":"","rq":true,"acp":false,"bl":false,"ur":"bob"}])");
    // His request meets hers, which counts as consent. No separate acceptance is needed.
    EXPECT_EQ(bob.Ask("buddy.addBuddy", {{"ur", "ann"}}).Get<int>("status"), 2) << "both have asked";
    EXPECT_EQ(relation(ann), R"([{"n":"","rq":false,"acp":true,"bl":false,"ur":"bob"}])");
    bob.Ask("buddy.blockBuddy", {{"ur", "ann"}});
    // The block ends the friendship on her side as well, although she did nothing.
    EXPECT_EQ(relation(ann), "[]");
    // The status is the same as for her first request. An error here would tell her about the
    // block.
    EXPECT_EQ(ann.Ask("buddy.addBuddy", {{"ur", "bob"}}).Get<int>("status"), 1) << "nobody learns that he is blocked";
    // Bob sees only his block, without a trace of her new request.
    EXPECT_EQ(relation(bob), R"([{"n":"","rq":false,"acp":false,"bl":true,"ur":"ann"}])");
}

}  // namespace engine::worlds_test
