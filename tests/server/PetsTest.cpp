/*
 * Checks how pets and eggs change with time, how an owner cares for them, and who may report a
 * found egg. Most tests first put items straight into the storage through a profile, then log
 * players in and act through commands, and at last read the pet back from the inventory that the
 * server sends. The items have to be stored before the login, because what happened while a player
 * was away is worked out from the saved times. Refusals are compared by their short error codes,
 * where an empty text stands for success.
 */
#include "server/Pets.h"

#include <gmock/gmock.h>

#include "engine/data/Json.h"
#include "server/Command.h"
#include "support/Server.h"

namespace engine::pets_test {

// In milliseconds, like the times of the server.
constexpr std::int64_t HOUR = 3'600'000;

class PetsTest : public testing::Test {
protected:
    PetsTest() { server.AddAccounts({"ann", "bob"}); }

    // Gives ann a pet whose data is some hours old, and returns its id.
    std::string GivePet(const char* p_id, int p_hoursAgo, const char* p_data) {
        // Filled inside the callback, which has run by the time Change returns.
        std::string id;
        Change([&](server::Profile& p_ann) {
            Table data = ParseJson(p_data).As<Table>();
            // The needs of a pet are worked out from the time that has passed since "t". Setting
            // it back makes hours go by without touching the clock.
            data["t"] = server::Now() - p_hoursAgo * HOUR;
            id = p_ann.AddUniqueItem(p_id, data).instanceId;
        });
        return id;
    }
    // Edits ann's saved profile. Equip comes first, so p_change finds the items each player starts
    // with, and Write comes last, so that it saves what p_change did.
    void Change(const std::function<void(server::Profile&)>& p_change) {
        server.Store([&](server::Storage& p_storage) {
            server::Profile ann(p_storage, "ann");
            ann.Equip();
            p_change(ann);
            ann.Write();
        });
    }
    // Asks the server for the whole inventory and picks the entry with this instance id. If there
    // is none, the test is marked as failed but goes on with an empty table instead of stopping
    // here.
    static Table PetOf(TestPlayer& p_player, const std::string& p_id) {
        const Table data = p_player.Ask("player.getData").Get<Table>("gameData");
        for (const Table& entry : data.Get<std::vector<Table>>("inventory"))
            if (entry.Get<std::string>("ii") == p_id) return entry.Get<Table>("d");
        ADD_FAILURE() << "there is no pet " << p_id;
        return {};
    }
    // An answer without an error gives an empty text, so comparing with "" checks that a command
    // was accepted.
    static std::string ErrorOf(const Table& p_answer) { return p_answer.Get<std::string>("error"); }

    TestServer server;
};

TEST_F(PetsTest, NeedsChangeWhileThePlayerIsAway) {
    // Satisfaction falls by 10 an hour, from 100 to 80 in two hours. In the second row it drops
    // from 50 to 30 within two hours. The pet is hungry for the other two, and these 7200 seconds
    // cost one point of affection per 2592, about 2.8. In the third row both values stop at 0, and
    // after two days its energy of 60 is still not enough to wake it.
    struct Case {
        const char* before;
        int hours;
        double energy, satisfaction, affection;
        bool isExhausted;
    };
    // All values are at most 100. A pet is hungry from 30 on.
    const Case cases[] = {
        {R"({ "n": "", "e": 0, "g": 30, "a": 50, "s": 100 })", 2, 35, 80, 50, false},
        {R"({ "n": "", "e": 0, "g": 80, "a": 50, "s": 50 })", 4, 80, 10, 50 - 7200 / 2592.0, false},
        {R"({ "n": "", "e": 0, "g": 0, "a": 1, "s": 10, "ed": true })", 48, 60, 0, 0, true},
        {R"({ "n": "", "e": 0, "g": 65, "a": 50, "s": 50, "ed": true })", 0, 65, 50, 50, true},  // it wakes up above 65 %, as the game shows
    };
    GivePet("Pet_OfAFormerCatalogue", 0, R"({ "n": "" })");  // keeps nobody from logging in
    for (const Case& test : cases) {
        // Each round saves a new pet and then logs in anew, since the login has to find the pet as
        // it was left hours ago.
        const std::string id = GivePet("Pet_COMMON_ANIMAL", test.hours, test.before);
        TestPlayer ann(server, "ann");
        const Table pet = PetOf(ann, id);
        // The tolerance covers the moments that pass between saving the pet and asking for it.
        EXPECT_NEAR(pet.Get<double>("g"), test.energy, 0.1) << test.before;
        EXPECT_NEAR(pet.Get<double>("s"), test.satisfaction, 0.1) << test.before;
        EXPECT_NEAR(pet.Get<double>("a"), test.affection, 0.1) << test.before;
        EXPECT_EQ(pet.Get("ed", false), test.isExhausted) << test.before;
    }
}

TEST_F(PetsTest, EverybodyGetsOneDroneCrateAlsoWhoseInventoryIsFullAtFirst) {
    const auto countCrates = [](const server::Profile& p_player) {
        return std::ranges::count(p_player.uniqueItems(), "Egg_Crate", &server::UniqueItem::itemId);
    };
    server.Store([&](server::Storage& p_storage) {
        server::Profile bob(p_storage, "bob");
        // Marks bob as a player who has had his starting items. This is also why he still has no
        // coins at the end.
        bob.gameData["isEquipped"] = true;  // since before there was a crate
        while (bob.uniqueItems().size() < 200) bob.AddUniqueItem("Pet_COMMON_ANIMAL", {});
        bob.Equip();
        EXPECT_EQ(countCrates(bob), 0);
        // Frees one of the 200 places. The crate that did not fit before is now given on the next
        // Equip, and the second Equip must not add another.
        bob.RemoveUniqueItem("7");
        for (int login = 0; login < 2; ++login) bob.Equip();
        EXPECT_EQ(countCrates(bob), 1);
        EXPECT_EQ(bob.coins(), 0);
    });
}

TEST_F(PetsTest, HatchOnceTheirTimeHasCome) {
    std::string early, due, ahead;  // the last pet was saved by a clock that was a year ahead
    Change([&](server::Profile& p_ann) {
        // "st" and "et" are the start and the end of hatching. This egg has a whole hour to go and
        // is refused, while the next one has just a second left and may be opened without waiting.
        early = p_ann.AddUniqueItem("Egg_Star", {{"s", 1}, {"st", server::Now()}, {"et", server::Now() + HOUR}}).instanceId;
        due = p_ann.AddUniqueItem("Egg_Crate", {{"s", 1}, {"st", server::Now() - HOUR}, {"et", server::Now() + 1000}}).instanceId;
        const std::int64_t nextYear = server::Now() + 365 * 24 * HOUR;
        ahead = p_ann.AddUniqueItem("Egg_Star", {{"s", 1}, {"st", nextYear}, {"et", nextYear + HOUR}}).instanceId;
    });
    TestPlayer ann(server, "ann"), bob(server, "bob");
    EXPECT_EQ(ErrorOf(ann.Ask("pet.openEgg", {{"ii", early}})), "t001");
    // Asked before ann opens the egg. Afterwards it would be gone, and the same error would no
    // longer show that it is bob who may not open it.
    EXPECT_EQ(ErrorOf(bob.Ask("pet.openEgg", {{"ii", due}})), "i001");
    const Table answer = ann.Ask("pet.openEgg", {{"ii", due}}), pet = answer.Get<Table>("i");
    EXPECT_EQ(answer.Get<std::string>("ii"), due);
    // The kind of egg decides the kind of pet, and chance just the rarity: a crate holds a drone.
    EXPECT_THAT(pet.Get<std::string>("i"), testing::MatchesRegex("Pet_(COMMON|UNCOMMON|RARE)_DRONE"));
    EXPECT_EQ(PetOf(ann, pet.Get<std::string>("ii")).Get<std::string>("n"), "");
    EXPECT_EQ(ErrorOf(ann.Ask("pet.openEgg", {{"ii", due}})), "i001") << "an egg hatches once";
    // A start in the future cannot be right, so the time is moved back when the owner logs in.
    // Without that, the egg would stay closed until the clock had caught up with it.
    EXPECT_LT(PetOf(ann, ahead).Get<std::int64_t>("et"), server::Now() + 1000) << "its owner need not wait for a year";
    EXPECT_EQ(ErrorOf(ann.Ask("pet.openEgg", {{"ii", ahead}})), "");
}

TEST_F(PetsTest, CanBeFedTrainedNamedAndDressed) {
    const std::string id = GivePet("Pet_COMMON_ANIMAL", 0, R"({ "n": "", "e": 0, "g": 95, "a": 50, "s": 50 })");
    // Leaves ann with exactly one portion, whatever she started with. The number added may be
    // negative: with 3 in stock it is -2. The second feeding below then fails for lack of food.
    Change([](server::Profile& p_ann) { p_ann.AddItem("PetFood_Kibble", 1 - p_ann.CountItem("PetFood_Kibble")); });
    TestPlayer ann(server, "ann"), bob(server, "bob");
    // Takes the parameters by value, so it can add the pet's id to its own copy.
    const auto ask = [&](const char* p_command, Table p_params) {
        p_params["ii"] = id;
        return ann.Ask(p_command, p_params);
    };

    // The pet starts at 95, so the meal would carry it past 100 and shows that energy is capped.
    const Table fed = ask("pet.feeding", {{"i", "PetFood_Kibble"}}).Get<Table>("d");
    EXPECT_EQ(fed.Get<double>("g"), 100) << "no pet holds more";
    EXPECT_GT(fed.Get<double>("s"), 50);
    EXPECT_EQ(ErrorOf(ask("pet.feeding", {{"i", "PetFood_Kibble"}})), "i002");
    // Food for drones is refused for an animal with another code than food that has run out.
    EXPECT_EQ(ErrorOf(ask("pet.feeding", {{"i", "DroneFood_Spark"}})), "i001");

    // Each training adds one point to the trick until it has 5. The sixth is still accepted but
    // adds nothing.
    for (int time = 1; time <= 6; ++time)
        EXPECT_EQ(ask("pet.doAction", {{"i", "PetActionRollOver"}}).Get<Table>("d").Get<double>("p"), std::min(time, 5));
    // These answers are not checked. They only use up the energy, so that the next action is
    // refused.
    for (int time = 0; time < 6; ++time) ask("pet.doAction", {{"i", "PetActionGuard"}});
    EXPECT_EQ(ErrorOf(ask("pet.doAction", {{"i", "PetActionGuard"}})), "p001") << "it is tired";
    EXPECT_EQ(ErrorOf(ask("pet.doAction", {{"i", "DroneActionSleep"}})), "p001");

    // Spaces around a name are cut off before it is checked and saved. One letter is too short,
    // and 16 are too many.
    EXPECT_EQ(ask("pet.changeName", {{"n", " Waffle "}}).Get<std::string>("n"), "Waffle");
    EXPECT_EQ(ErrorOf(ask("pet.changeName", {{"n", "W"}})), "r031");
    EXPECT_EQ(ErrorOf(ask("pet.changeName", {{"n", "WaffleTheSixteen"}})), "r032");
    EXPECT_EQ(ErrorOf(bob.Ask("pet.changeName", {{"ii", id}, {"n", "Mine"}})), "i001");

    // The update is sent without waiting for an answer, and what counts is what the server has
    // saved. An item that is refused leaves the pet dressed as it was, so the bow is still there
    // after the saddle and the drone part.
    const auto wear = [&](const char* p_item) {
        ann.client.SendExtension("player.updatePet", {{"ii", id}, {"i", Value::List{p_item}}});
        ann.Settle();
        return ToJson(PetOf(ann, id).Find("i"));
    };
    EXPECT_EQ(wear("PetItem_Bow"), R"(["PetItem_Bow"])");
    EXPECT_EQ(wear("PetItem_Saddle"), R"(["PetItem_Bow"])") << "ann has none";
    EXPECT_EQ(wear("Drone_Bumper"), R"(["PetItem_Bow"])");
}

TEST_F(PetsTest, OnlyTheFinderAndTheHostReportAnEggAndItCountsOnceForEachGame) {
    server.Store([](server::Storage& p_storage) {
        server::Profile bob(p_storage, "bob");
        // Counting from 1 makes 199 crates, one below the 200 unique items a player can hold.
        for (int i = 1; i < 200; ++i) bob.AddUniqueItem("Egg_Crate", {});
        bob.Write();
    });
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.client.CreateRoom({.name = "Hunt", .isGame = true, .maxUsers = 4}, true);
    ann.Settle();
    bob.client.JoinRoom("Hunt");
    bob.Settle();
    bob.events.clear();
    const Table found{{"ow", "bob"}, {"ev", "IntroBattleGame"}};
    // Bob is neither the finder named here nor the host, so he may not speak for ann.
    EXPECT_EQ(ErrorOf(bob.Ask("pet.collectEgg", {{"ow", "ann"}, {"ev", "IntroBattleGame"}})), "w001");
    // Before the game has started, the report is refused for the finder and the host alike. Each
    // then starts it on their own side.
    for (TestPlayer* player : {&ann, &bob}) {
        EXPECT_EQ(ErrorOf(player->Ask("pet.collectEgg", found)), "g001") << "they do not play that game";
        player->client.SendExtension("game.startGame", {{"id", "IntroBattleGame"}});
    }
    // Sent directly, because the test looks at the command and the owner in the message that bob
    // receives.
    bob.client.SendExtension("pet.collectEgg", found);
    const ServerEvent told = bob.Next(ServerEventType::EXTENSION_RESPONSE);
    EXPECT_EQ(Get<std::string>(told, "cmd"), "pet.collectEgg");
    EXPECT_EQ(Get<Table>(told, "params").Get<std::string>("ow"), "bob");
    // The host reports the same find that bob has reported himself. Either may do it, but one egg
    // is given for each game.
    EXPECT_EQ(ErrorOf(ann.Ask("pet.collectEgg", found)), "p002");

    bob.Settle();
    // Old answers would otherwise be taken for the one that is awaited at the end.
    bob.events.clear();
    ann.client.SendExtension("game.startGame", {{"id", "ArcticBattleGame"}});
    // Bob is no longer in the room when the host reports his egg, yet the answer about it has to
    // reach him.
    bob.client.LeaveRoom();
    bob.Settle();
    ann.client.SendExtension("pet.collectEgg", {{"ow", "bob"}, {"ev", "ArcticBattleGame"}});  // late, since she was offline
    ann.Settle();
    EXPECT_EQ(ErrorOf(Get<Table>(bob.Next(ServerEventType::EXTENSION_RESPONSE), "params")), "p003") << "he has 200, and hears why he gets no more";
}

TEST_F(PetsTest, AnEggThatIsReportedLateGoesToWhoeverHasClosedTheGame) {
    TestPlayer ann(server, "ann"), bob(server, "bob");
    ann.client.CreateRoom({.name = "Hunt", .isGame = true, .maxUsers = 4}, true);
    ann.Settle();
    bob.client.JoinRoom("Hunt");
    bob.Settle();
    ann.client.SendExtension("game.startGame", {{"id", "ArcticBattleGame"}});
    bob.client.Disconnect();
    // Waits until the server has noticed that bob is gone, so that the report is certain to come
    // late.
    ann.Next(ServerEventType::USER_EXIT_ROOM);
    ann.client.SendExtension("pet.collectEgg", {{"ow", "bob"}, {"ev", "ArcticBattleGame"}});
    ann.Settle();
    // Bob is offline and cannot be asked, so his saved profile is read directly.
    server.Store([](server::Storage& p_storage) {
        EXPECT_EQ(std::ranges::count(server::Profile(p_storage, "bob").uniqueItems(), "Egg_Star", &server::UniqueItem::itemId), 1);
    });
}

}  // namespace engine::pets_test
