/*
 * Exercises the creation of realms, the rights they grant, the realm state kept on the device and
 * the removal of a realm's files. The fixture initialises the player, item and room managers
 * before it logs in, so each test starts with a player's data in place. What WorldRoomManager
 * knows of the current room and asset index is static state that its calls share. Requests go out
 * through the SFSManager handlers, and the tests wait for the named answer before they look at its
 * effects.
 */
#include "game/data/WorldRoomManager.h"

#include <gmock/gmock.h>

#include "game/core/StorageManager.h"
#include "game/data/PlayerInventory.h"
#include "game/data/PlayerManager.h"
#include "game/net/handlers/SFSHandlerUser.h"
#include "game/net/handlers/SFSHandlerWorld.h"
#include "support/GameSession.h"

namespace game::world_room_manager_test {

class WorldRoomManagerTest : public GameSession {
protected:
    WorldRoomManagerTest() {
        PlayerManager::Initialise();
        ItemManager::Initialise();
        WorldRoomManager::Initialise();
        Login();
    }
    static std::vector<std::string> StoredFiles() {
        std::vector<std::string> names;
        // Keeps what follows the last slash. A path without one stays whole, as npos + 1 wraps
        // round to 0.
        for (const std::string& file : Files::List(StorageManager::GetBlockBuilderFolder())) names.push_back(file.substr(file.rfind('/') + 1));
        return names;
    }
};

TEST_F(WorldRoomManagerTest, ARealmOfOnesOwnIsMadeOfAnItemAndAllowsWhatItSays) {
    const int items = PlayerManager::inventory().GetItemCreateWorldAmount();
    // The numbers decide the rights checked below: with builder 0 ann may build everywhere in her
    // realm, while terraform -1 shuts out even her.
    SFSManager::handlerWorld().SendExtCreateWorld("ItemCreateWorld", {.name = "Home", .view = 3, .builder = 0, .terraform = -1});
    RunUntilAnswered("world.createWorld");
    const Shared<WorldDAO> world = PlayerManager::playerData()->GetFirstWorld();
    ASSERT_TRUE(world);
    EXPECT_EQ(Text(world->id, " ", world->user, " ", world->terrainSize), "PW_ann_1 ann 128");

    WorldRoomManager::currentRoom = WorldRoomManager::GetPlayerRealmRoom();
    WorldRoomManager::currentRoom->SetWorldDAO(world);
    EXPECT_TRUE(WorldRoomManager::currentRoom->isAllowGlobalBuilder);
    EXPECT_FALSE(WorldRoomManager::currentRoom->isAllowTerraform) << "nobody may, its owner neither";
    EXPECT_FALSE(WorldRoomManager::GetRoom("PW_bob_1")->isAllowGlobalBuilder);

    // The inventory is compared after the player's data has been fetched again; one realm costs
    // one item.
    SFSManager::handlerUser().SendExtPlayerGetData();
    RunUntilAnswered("player.getData");
    EXPECT_EQ(PlayerManager::inventory().GetItemCreateWorldAmount(), items - 1);
    SFSManager::handlerWorld().SendExtCreateWorld("ItemCreateWorld", {.name = "Second"});
    EXPECT_EQ(RunUntilAnswered("world.createWorld").Get<std::string>("error"), "i002");
}

TEST_F(WorldRoomManagerTest, RemembersHowMuchOfEachRealmIsHere) {
    WorldRoomManager::currentRoom = WorldRoomManager::GetRoom("WorldForest");
    WorldRoomManager::assetIndex = 77;
    WorldRoomManager::StoreWorldData();
    // Nothing was stored for this realm, so the index must fall to 0 instead of staying at 77. The
    // call without a name goes back to the current room, still WorldForest.
    WorldRoomManager::LoadStoredWorldData("WorldArctic");
    EXPECT_EQ(WorldRoomManager::assetIndex, 0) << "that of the realm before is of no use there";
    WorldRoomManager::LoadStoredWorldData();
    EXPECT_EQ(WorldRoomManager::assetIndex, 77);
}

TEST_F(WorldRoomManagerTest, ClearsOneRealmAndNoOther) {
    const std::string folder = StorageManager::GetBlockBuilderFolder() + "/";
    // A plain prefix match would remove too much: PW_ann_10 also starts with PW_ann_1. Three
    // numbers after the id, as in 3_0_-4, belong to the realm, but one number or four do not.
    for (const char* file : {"PW_ann_1.wd", "PW_ann_1_builder.bd", "PW_ann_1_3_0_-4_builder.bd", "PW_ann_1_props.datax", "PW_ann_10.wd",
                             "PW_ann_10_0_0_0.datax", "PW_ann_1_1_builder.bd", "PW_ann_1_1_0_0_0_builder.bd"})
        Files::Write(folder + file, "1");
    WorldRoomManager::RemoveFullWorldData("PW_ann_1");
    EXPECT_THAT(StoredFiles(),
                testing::UnorderedElementsAre("PW_ann_10.wd", "PW_ann_10_0_0_0.datax", "PW_ann_1_1_builder.bd", "PW_ann_1_1_0_0_0_builder.bd"));
}

}  // namespace game::world_room_manager_test
