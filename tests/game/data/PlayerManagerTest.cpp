/*
 * Checks the client's records of the player and of other users without a server. The tests hand
 * tables to PlayerManager as if they were responses, and the fixture writes down the events raised
 * by them. Comparing these lines shows what has changed, in which order, and that ignored
 * responses raise nothing. The managers are static and shared by the tests, so the fixture
 * initialises the items and the player anew each time.
 */
#include "game/data/PlayerManager.h"

#include <gmock/gmock.h>

#include "engine/data/Json.h"
#include "game/core/EventManager.h"
#include "game/data/NotificationMessageManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/ShipData.h"

namespace game::player_manager_test {

using testing::ElementsAre;

// Expects an object at the top level, as responses have it.
Table Json(const std::string& p_text) { return ParseJson(p_text).As<Table>(); }

// Builds a user as the server would describe one. AddUser turns this entry into the lasting
// UserData.
Shared<ServerUser> User(int p_id, const std::string& p_name, const Table& p_variables = {}) {
    const auto user = std::make_shared<ServerUser>();
    user->id = p_id;
    user->name = p_name;
    user->variables = p_variables;
    return user;
}

// Feeds the records with server responses, and records the events that they raise: "Player.UpdateCoin 7 5".
class PlayerManagerTest : public testing::Test {
protected:
    // The listeners are added after both calls of Initialise, so events raised while the defaults
    // are set up are not recorded.
    PlayerManagerTest() {
        ItemManager::Initialise();
        PlayerManager::Initialise();
        Hear(PlayerManager::EVENT_UPDATE_PLAYER_COIN, [](int p_coins, int p_before) { return Text(p_coins, " ", p_before); });
        Hear(PlayerManager::EVENT_UPDATE_PLAYER_EXP, [](double p_exp, int p_level) { return Text(p_exp, " ", p_level); });
        Hear(PlayerManager::EVENT_UPDATE_PLAYER_LEVEL, [](int p_level, double p_exp) { return Text(p_level, " ", p_exp); });
        Hear(PlayerManager::EVENT_INVENTORY_ITEM_UPDATE, [](const Shared<ItemVO>& p_item, int p_amount) { return Text(p_item->id, " ", p_amount); });
        Hear(PlayerManager::EVENT_UPDATE_TRACK_DATA, [](const Shared<PlayerTrackDataInfo>& p_info) { return Text(p_info->id, " ", p_info->amount); });
        Hear(NotificationMessageManager::EVENT_COUNTER, [](int p_count) { return ToText(p_count); });
        Hear(NotificationMessageManager::EVENT_NEW, [](const Shared<NotificationMessageDAO>& p_message) { return p_message->displayName; });
    }
    // Adds a listener that stores one line: the text of the event, a space and the description of
    // its values. The description is copied into the listener, because the lambda passed in is
    // gone when the event comes.
    template <class... Values> void Hear(EventId<Values...> p_id, auto p_describe) {
        listeners.Add(p_id, [=, this](EventValue<Values>... p_values) { told.push_back(Text(p_id.text, " ", p_describe(p_values...))); });
    }
    // Hands over the lines and leaves the list empty, so that each check sees only what has
    // happened since the last one.
    std::vector<std::string> Told() { return std::exchange(told, {}); }

private:
    // Declared before the listeners and therefore destroyed after them, since they write into it.
    std::vector<std::string> told;
    EventListeners listeners;
};

TEST_F(PlayerManagerTest, LoadedDataReplaceTheDefaults) {
    // The defaults contain wood. Its absence after loading shows that the loaded inventory
    // replaces them instead of being added.
    EXPECT_GT(PlayerManager::inventory().GetItemAmount("Material_Wood"), 0);
    // The apple has an id of its own in "ii" and data in "d", and the first realm lacks the "i"
    // that it needs.
    PlayerManager::LoadPlayerData(Json(R"({ "name": "Ann", "gameData": {
        "cn": 5, "e": 120.5, "lv": 2, "bl": 40, "machineInventory": [], "ship": { "s": "Ship_Comet", "d": "red" },
        "inventory": [{ "i": "Food_Cake", "a": 3 }, { "i": "Food_Apple", "a": 1, "ii": "own", "d": { "n": "Newton" } }],
        "ws": [{ "n": "no realm" }, { "i": "PW_1", "n": "Home", "bp": 1 }], "track": [{ "id": "Quest|First", "a": 0 }],
    } })"));
    // The experience is told twice: once by itself and once more after the level, because progress
    // is measured within a level. The apple with its own data raises no event of this kind.
    EXPECT_THAT(Told(), ElementsAre("Player.InventoryItemUpdate Food_Cake 3", "Player.UpdateCoin 5 5", "Player.UpdateExp 120.5 2",
                                    "Player.UpdateLevel 2 120.5", "Player.UpdateExp 120.5 2"));
    EXPECT_FALSE(PlayerManager::inventory().HasItem(ItemManager::GetItem("Material_Wood"), 1));
    // A unit with its own id is stored under that id instead of "Food_Apple".
    EXPECT_EQ(PlayerManager::inventory().allItems().at("own")->data.Get<std::string>("n"), "Newton");
    // The counter goes on from the loaded 40, so ids of blocks are not given out twice.
    EXPECT_EQ(PlayerManager::IncreaseBlockCounter(), 41);
    EXPECT_TRUE(PlayerManager::trackData().HasQuest("First") && !PlayerManager::trackData().CompleteQuest("First"));
    EXPECT_EQ(ToJson(PlayerManager::playerData()->DefaultInfoToUserVariables()), R"({"lv":2,"n":"Ann","sh":{"s":"Ship_Comet","d":"red"}})");

    // The realm without an id has been dropped.
    ASSERT_EQ(PlayerManager::playerData()->listWorlds.size(), 1u);
    const WorldDAO& realm = *PlayerManager::playerData()->GetFirstWorld();
    // The owner is the loaded player, and the size of 512 is the default, as the record names
    // neither.
    EXPECT_EQ(Text(realm.sfsRoomName, " ", realm.ownerName, " ", realm.terrainSize), "PW_1 Ann 512");
    // Only the permission to build was given, with "bp" as 1. The one for machines follows it.
    EXPECT_EQ(realm.machinePermission, WorldPermission::FRIENDS) << "like that to build";
}

TEST_F(PlayerManagerTest, ResponsesRaiseChangeEvents) {
    // A reward names its receiver in "uu" and is ignored unless that is this player.
    PlayerManager::playerData()->username = "ann";
    // The rows run in order on the same records, so each starts where the last one ended. After 7
    // coins, a second 7 tells nothing and the 9 that comes with an error is not taken, which is
    // why the -5 is reported as a fall from 7, limited to 0. A level without experience is
    // ignored. When both rise, the experience is first told with the old level, then the level,
    // then the experience again with the new one.
    const struct {
        void (*take)(const Table&, const std::string&);
        const char *answer, *told;
    } CASES[]{
        {&PlayerManager::OnGetPlayerUpdateCoin, R"({ "cn": 7 })", "Player.UpdateCoin 7 0"},
        {&PlayerManager::OnGetPlayerUpdateCoin, R"({ "cn": 7 })", ""},
        {&PlayerManager::OnGetPlayerUpdateCoin, R"({ "cn": 9, "error": "v001" })", ""},
        {&PlayerManager::OnGetPlayerUpdateCoin, R"({ "cn": -5 })", "Player.UpdateCoin 0 7"},
        {&PlayerManager::OnGetPlayerUpdateExp, R"({ "lv": 9 })", ""},
        {&PlayerManager::OnGetPlayerUpdateExp, R"({ "e": 50 })", "Player.UpdateExp 50 1"},
        {&PlayerManager::OnGetPlayerUpdateExp, R"({ "e": 110, "lv": 2 })",
         "Player.UpdateExp 110 1, Player.UpdateLevel 2 110, Player.UpdateExp 110 2"},
        {&PlayerManager::OnGetTrackData, R"({ "d": { "id": "Game|Tag", "a": 4 } })", "Player.UpdateTrackData Game|Tag 4"},
        {&PlayerManager::OnGetTrackData, R"({ "track": [{ "id": "Game|Tag", "a": 5 }] })", "Player.UpdateTrackData Game|Tag 5"},
        {&PlayerManager::OnGetRewardItem, R"({ "uu": "bob", "i": "Food_Cake", "a": 2 })", ""},
        {&PlayerManager::OnGetRewardItem, R"({ "uu": "ann", "i": "Food_Cake", "a": 2 })", "Player.InventoryItemUpdate Food_Cake 2"},
    };
    for (const auto& [take, answer, expected] : CASES) {
        // The handlers get the error as a second argument; it is empty for rows without one.
        take(Json(answer), Json(answer).Get<std::string>("error"));
        EXPECT_EQ(Join(Told(), ", "), expected) << answer;
    }
}

TEST_F(PlayerManagerTest, RewardsCountWhenTheyAreCollected) {
    // An amount of 2.9 coins counts as 2. The reward of type 3 raises none of the recorded events,
    // and the unknown item "?" is passed over without stopping the others.
    const Value rewards =
        ParseJson(R"([{ "ty": 1, "a": 2.9 }, { "ty": 3, "a": 50 }, { "ty": 0, "a": 2, "i": "Food_Cake" }, { "ty": 0, "a": 1, "i": "?" }])");
    for (const auto& reward : RewardItemDAO::Generate(rewards)) PlayerManager::CollectRewardItem(reward);
    EXPECT_THAT(Told(), ElementsAre("Player.UpdateCoin 2 0", "Player.InventoryItemUpdate Food_Cake 2"));
}

TEST_F(PlayerManagerTest, EachUserHasOneSharedRecord) {
    const Shared<UserData> bob = PlayerManager::AddUser(User(7, "bob"));
    // The name decides who it is, not the id, which changes with every login. Whoever holds the
    // old record goes on seeing the current data.
    EXPECT_EQ(PlayerManager::AddUser(User(8, "bob")), bob) << "he has logged in anew";
    const Shared<UserData> carl = PlayerManager::AddUser(User(8, "carl"));
    EXPECT_EQ(PlayerManager::GetUser(8), carl);
    // Carl has come with the id 8, which the record of bob still had. Instead of being lost, that
    // record moves to the negative id.
    EXPECT_EQ(PlayerManager::GetUser(-8), bob) << "his id has been given to another";

    // The bot takes over the user name "bob". The former record loses its server user and its
    // place in the list, and the bot gets an avatar and a ship at once.
    const Shared<UserData> bot = PlayerManager::AddUser(PlayerManager::GenerateRandomBotUser("Bobby", "bob"));
    EXPECT_FALSE(bob->sfsUser);
    EXPECT_TRUE(bot->hasAvatar() && bot->shipData->ship);
    EXPECT_THAT(PlayerManager::listUsers(), ElementsAre(PlayerManager::playerData(), carl, bot));
}

TEST_F(PlayerManagerTest, UsersFollowTheirVariables) {
    // Both variables have the wrong type. They have to be treated as missing, since other clients
    // decide what they contain.
    const Shared<ServerUser> entry = User(7, "bob", {{"rd", "yes"}, {"a", "no avatar"}});
    const Shared<UserData> bob = PlayerManager::AddUser(entry);
    EXPECT_EQ(Text(bob->name, " ", bob->level), "bob 1");
    EXPECT_FALSE(bob->isReady || bob->isModerator() || bob->LoadAvatarFromSFS() || bob->LoadShipFromSFS());

    // The entry is shared, so its new variables are visible to the record at once, but they are
    // applied only when somebody asks for it.
    entry->variables = Json(R"({ "n": "Bobby", "lv": 4, "uty": 3, "rd": 2, "sh": { "s": "Ship_Comet" } })");
    EXPECT_EQ(bob->LoadNameFromSFS(), "Bobby");
    EXPECT_FALSE(bob->isReady) << "one variable at a time";
    // Adding the same user again applies all variables, where LoadNameFromSFS has taken only the
    // name.
    PlayerManager::AddUser(entry);
    EXPECT_TRUE(bob->isReady && bob->isModerator());
    EXPECT_EQ(Text(bob->level, " ", bob->shipData->ship->id), "4 Ship_Comet");
}

TEST_F(PlayerManagerTest, MessagesWaitInTheirOrder) {
    // The invitation below carries no variables. Its display name "Bobby" therefore has to come
    // from this record.
    PlayerManager::AddUser(User(7, "bob", {{"n", "Bobby"}}));
    const auto invitation = std::make_shared<ServerInvitation>();
    invitation->inviter = User(7, "bob");
    // The last argument decides whether the message is also announced: false only raises the
    // counter, while true raises NEW after it.
    NotificationMessageManager::AddBuddyRequestNotification("bob", "Bobby", false);
    NotificationMessageManager::AddInviteGameNotification(invitation, true);
    // The second completion finds nothing more and must not raise the counter event again.
    for (int time = 0; time < 2; ++time) NotificationMessageManager::CompleteBuddyRequestNotification("bob");
    EXPECT_THAT(Told(), ElementsAre("NOTIFICATION.COUNTER 1", "NOTIFICATION.COUNTER 2", "NOTIFICATION.NEW Bobby", "NOTIFICATION.COUNTER 1"));
    EXPECT_EQ(NotificationMessageManager::GetFirstNotification()->ToString(), "g.inv|");
}

TEST_F(PlayerManagerTest, AFloodOfGiftsLeavesAListThatEnds) {
    // The list has to be limited, as other players decide how many messages arrive.
    for (int i = 0; i < 5000; ++i) NotificationMessageManager::AddReceiveGiftNotification("Food_Cake", "bob", "Bobby", true);
    EXPECT_LE(NotificationMessageManager::counter(), 1000);
}

// What other players receive names the ship but leaves its list of blocks empty, which keeps the
// user variable small. The stored text has the blocks, and loading it restores their positions.
TEST_F(PlayerManagerTest, AShipTravelsWithoutItsBlocksAndIsStoredWithThem) {
    ShipData ship;
    ship.Load(R"({ "s": "Ship_Comet", "i": [{ "wi": "", "id": "wing", "i": "Block_Wood", "x": 1, "y": 2, "z": 3 }] })");
    EXPECT_EQ(ToJson(ship.ToSFSObject()), R"({"s":"Ship_Comet","d":"","i":[]})");
    ShipData copy;
    copy.Load(ship.SaveString());
    ASSERT_TRUE(copy.items);
    EXPECT_EQ(copy.items->at(0)->pos, (Vector3{1, 2, 3}));
}

}  // namespace game::player_manager_test
