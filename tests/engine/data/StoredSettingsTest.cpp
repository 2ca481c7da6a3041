/*
 * Stores settings, reads them again from the file, and checks that neither a corrupt file nor a
 * killed process spoils them. Set changes the values in memory, Save writes them, and Reload drops
 * what was not saved, which stands in for a new start of the program.
 */
#include "engine/data/StoredSettings.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "support/DataFolder.h"

namespace engine::stored_settings_test {

TEST(StoredSettingsTest, OutlastTheProgram) {
    const DataFolder folder;
    StoredSettings::Set("slot1", 3);
    StoredSettings::Set("volume", 0.25f);
    StoredSettings::Set("name", "Änne \"A\"");
    StoredSettings::Set("gone", 1);
    StoredSettings::Delete("gone");
    StoredSettings::Save();
    StoredSettings::Set("unsaved", 1);
    StoredSettings::Reload();

    EXPECT_EQ(StoredSettings::GetInt("slot1", 1), 3);
    EXPECT_EQ(StoredSettings::GetFloat("volume"), 0.25f);
    // A whole number may be read as a float, but a text is not converted to a number.
    EXPECT_EQ(StoredSettings::GetFloat("slot1"), 3);
    EXPECT_EQ(StoredSettings::GetText("name"), "Änne \"A\"");
    EXPECT_EQ(StoredSettings::GetInt("name", 7), 7) << "the default also when the value is of another kind";
    EXPECT_THROW(StoredSettings::Set("name", std::string(3 << 20, 'x')), DataError) << "every start would read it";
    EXPECT_TRUE(StoredSettings::Has("slot1"));
    // HasAny looks for names that begin with the text, as "slot1" does with "slo".
    EXPECT_TRUE(StoredSettings::HasAny("slo") && !StoredSettings::HasAny("slot2"));
    EXPECT_FALSE(StoredSettings::Has("gone") || StoredSettings::Has("unsaved"));
    StoredSettings::DeleteAll();
    EXPECT_FALSE(StoredSettings::Has("slot1"));
}

TEST(StoredSettingsTest, ACorruptFileIsSetAside) {
    const DataFolder folder;
    Files::Write(folder.path() + "/Settings.json", R"({"a": 1, )");
    StoredSettings::Reload();
    EXPECT_FALSE(StoredSettings::Has("a"));
    StoredSettings::Set("b", 2);
    StoredSettings::Save();
    // The unreadable content is kept under another name, so the new settings do not overwrite it.
    EXPECT_EQ(Files::Read(folder.path() + "/Settings.json.bad"), R"({"a": 1, )");
    StoredSettings::Reload();
    EXPECT_EQ(StoredSettings::GetInt("b"), 2);
}

// Saves one state after the other, and reports each one after saving it.
[[noreturn]] void SaveForever(int p_first, int p_told) {
    for (int i = p_first;; ++i) {
        StoredSettings::Set("count", i);
        // The length depends on the count, so a file mixed from two states would give itself away.
        StoredSettings::Set("text", std::string(static_cast<std::size_t>(i % 7) * 3000, 'x'));
        StoredSettings::Save();
        if (write(p_told, &i, sizeof(i)) != sizeof(i)) _exit(1);
    }
}

TEST(StoredSettingsTest, SurviveAKillAtAnyMoment) {
    const DataFolder folder;
    int saved = 0;
    for (int round = 0; round < 40; ++round) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t child = fork();
        if (child == 0) SaveForever(saved + 1, ends[1]);
        // Without this the parent would hold the pipe open itself, and the reading below would
        // never come to an end.
        close(ends[1]);
        // Waits for the first report, so the kill falls into the saving and not into the start of
        // the child.
        ASSERT_EQ(read(ends[0], &saved, sizeof(saved)), sizeof(saved));
        // The delays differ from round to round and stay below 9 ms, to hit different moments of a
        // save.
        usleep(static_cast<useconds_t>(round * 1370 % 9000));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        while (read(ends[0], &saved, sizeof(saved)) == sizeof(saved)) continue;
        close(ends[0]);

        StoredSettings::Reload();
        const int found = StoredSettings::GetInt("count");
        // One more than reported is right too: the child may have been killed after saving but
        // before telling.
        ASSERT_TRUE(found == saved || found == saved + 1) << "saved " << saved << ", found " << found;
        ASSERT_EQ(StoredSettings::GetText("text").size(), static_cast<std::size_t>(found % 7) * 3000);
        saved = found;
    }
    EXPECT_EQ(Files::List(folder.path()), std::vector{folder.path() + "/Settings.json"}) << "nothing damaged, and no unfinished file is listed";
}

}  // namespace engine::stored_settings_test
