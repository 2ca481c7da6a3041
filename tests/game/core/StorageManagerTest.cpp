/*
 * Checks how settings and folders are kept apart by player and by server, using real files in a
 * DataFolder. A test that needs an existing store writes Settings.json itself and calls
 * StoredSettings::Reload, so that the values come from that text. After that, Initialise or
 * SetLogin chooses the profile, and the getters answer for this profile until the next switch.
 */
#include "game/core/StorageManager.h"

#include <gtest/gtest.h>

#include "engine/gameserver/KnownServers.h"
#include "support/DataFolder.h"
#include "support/Errors.h"

namespace game::storage_manager_test {

TEST(StorageManagerTest, EveryPlayerHasSettingsAndFoldersOfTheirOwn) {
    const DataFolder folder;
    StorageManager::Initialise();
    EXPECT_EQ(StorageManager::GetPlayerProfile(), "Guest");
    EXPECT_TRUE(Files::Exists(folder.path() + "/Guest/world") && Files::Exists(folder.path() + "/Guest/photo"));
    EXPECT_TRUE(StorageManager::soundOn() && StorageManager::musicOn());
    StorageManager::SetSoundOn(false);
    // Stored for Guest alone: the key has to be missing after the login below and be back once the
    // profile is Guest again.
    StorageManager::SetString("dversion", "1.2");

    // The dots and the slash in this name would lead to a folder above the data folder. They are
    // written as %2E and %2F, so that "../alice" becomes the single folder name "%2E%2E%2Falice".
    StorageManager::SetLogin("../alice", "secret-1");
    StorageManager::Save();
    // The next check reads the file itself, so the writer has to be finished first.
    FileWriter::Finish();
    EXPECT_EQ(Files::Read(folder.path() + "/Settings.json").find("secret"), std::string::npos);
    EXPECT_EQ(StorageManager::GetPhotoFolderPath(), folder.path() + "/%2E%2E%2Falice/photo") << "no name leads out of the data folder";
    EXPECT_TRUE(Files::Exists(StorageManager::GetPhotoFolderPath()));
    EXPECT_TRUE(StorageManager::soundOn());
    EXPECT_FALSE(StorageManager::HasKey("dversion"));

    StorageManager::SetProfile("Guest");
    EXPECT_FALSE(StorageManager::soundOn());
    EXPECT_EQ(StorageManager::GetString("dversion"), "1.2");
}

TEST(StorageManagerTest, StoresVectorsAsTexts) {
    EXPECT_EQ(StorageManager::SerializeVector3(1.5f, 0, -2), "1.5,0,-2");
    EXPECT_EQ(StorageManager::DeserializeVector3("1.5,0,-2"), (Vector3{1.5f, 0, -2}));
    // Two numbers are not filled up with a zero; a text with a missing part is refused.
    EXPECT_THROW(StorageManager::DeserializeVector3("1,2"), DataError);
}

TEST(StorageManagerTest, TheLastLoginChoosesTheProfile) {
    const DataFolder folder;
    // Settings of a player are stored under the name, a dot and the key, here "alice123.skill_1".
    Files::Write(folder.path() + "/Settings.json", R"({ "loginUserName": "alice123", "alice123.skill_1": 2 })");
    StoredSettings::Reload();
    StorageManager::Initialise();
    // The default of 7 would show that the value was looked up in another profile.
    EXPECT_EQ(StorageManager::GetInt("skill_1", 7), 2);
    EXPECT_FALSE(StorageManager::GetBool("skill_1")) << "only 1 is yes";

    // The reset forgets who logged in last and falls back to Guest, but the player's folder stays
    // on the disk.
    StorageManager::ResetAll();
    EXPECT_EQ(StorageManager::loginUserName(), "");
    EXPECT_EQ(StorageManager::GetPlayerProfile(), "Guest");
    EXPECT_TRUE(Files::Exists(folder.path() + "/alice123/world"));
}

// Older clients stored one profile for each name, regardless of the server.
TEST(StorageManagerTest, PlayersOfOtherServersKeepTheirOldProfiles) {
    const DataFolder folder;
    // Keys without a server are in the old form, those with "@updated.org:9933" in the new one.
    // The name "anna" begins with "ann" on purpose: her switch for the music must not be taken for
    // his, although a careless comparison of prefixes would match it.
    Files::Write(folder.path() + "/Settings.json", R"({ "loginUserName": "ann", "ann.soundOn": 0, "ann.quality": 0, "ann.token": "secret",
                                                        "anna.musicOn": 0, "ben.musicOn": 0, "loginUserName@updated.org:9933": "ann",
                                                        "ann@updated.org:9933.soundOn": 1, "ann@updated.org:9933.quality": 1 })");
    StoredSettings::Reload();
    // Both servers are known before the first login, which entitles them to the old profiles. The
    // one that is introduced by UseNewServer further down gets nothing of them.
    for (const char* place : {"example.org:9933", "updated.org:9933"}) KnownServers::Remember(place, "certificate");
    Files::Write(folder.path() + "/ann/photo/1.jpg", "x");
    const auto hasPhoto = [] { return Files::Exists(StorageManager::GetPhotoFolderPath() + "/1.jpg"); };

    StorageManager::server = "example.org:9933";
    StorageManager::Initialise();
    EXPECT_EQ(StorageManager::loginUserName(), "ann");
    EXPECT_TRUE(!StorageManager::soundOn() && StorageManager::musicOn() && !StorageManager::HasKey("token"));
    // The photo is found in the current profile and is also still in its old place, from where the
    // second server can take it later.
    EXPECT_TRUE(hasPhoto() && Files::Exists(folder.path() + "/ann/photo/1.jpg"));
    StorageManager::SetLogin("ben", "secret-1");
    EXPECT_TRUE(StorageManager::soundOn() && !StorageManager::musicOn()) << "everybody on this device";
    // This differs from the old value of 0. If the old profile were taken over again at the second
    // login, the music would be off once more.
    StorageManager::SetMusicOn(true);
    StorageManager::SetLogin("ann", "secret-1");
    StorageManager::SetLogin("ben", "secret-1");
    EXPECT_TRUE(StorageManager::musicOn()) << "once";

    StorageManager::server = "updated.org:9933";  // a client that kept the old profile has been used there
    StorageManager::SetLogin("ann", "secret-1");
    EXPECT_TRUE(hasPhoto() && StorageManager::soundOn()) << "what was set since then stays";
    // The old profile has 0 for both keys and the new one has 1. The sound keeps its 1, while the
    // quality gets the old 0, so the two kinds of settings are merged by different rules.
    EXPECT_EQ(StorageManager::GetInt("quality"), 0) << "only the game has set it";

    StorageManager::UseNewServer("new.org:9933");
    EXPECT_EQ(StorageManager::loginUserName(), "");
    StorageManager::SetLogin("ann", "secret-1");
    EXPECT_TRUE(StorageManager::soundOn() && !hasPhoto());
}

TEST(StorageManagerTest, PlayersLogInAlsoWhenTheirFoldersCannotBeMade) {
    const DataFolder folder;
    const Errors errors;
    // A file with the name of the folder makes it impossible to create the folder. The login has
    // to go on all the same and leave a line in the log.
    Files::Write(folder.path() + "/alice123", "a file where the folder should be");
    StorageManager::SetLogin("alice123", "secret-1");
    EXPECT_EQ(StorageManager::loginUserName(), "alice123");
    EXPECT_FALSE(errors.lines.empty());
}

TEST(StorageManagerTest, DeletesOnlyTheRealmCaches) {
    const DataFolder folder;
    const std::string world = StorageManager::GetBlockBuilderFolder() + "/";
    // The names are near misses: "b.datax" has to go while "b.data", shorter by one letter, has to
    // stay.
    for (const char* name : {"a_builder.bd", "b.datax", "b.data", "c.wd"}) Files::Write(world + name, "x");
    StorageManager::DeleteAllUpdatedData();
    EXPECT_EQ(Files::List(world), (std::vector<std::string>{world + "b.data", world + "c.wd"}));
}

}  // namespace game::storage_manager_test
