/*
 * Works on real files in a temporary data folder: bytes survive writing, appending and reading,
 * failures are thrown as DataError, and names from outside are turned into harmless file names.
 */
#include "engine/data/Files.h"

#include <gmock/gmock.h>

#include "engine/data/DataError.h"
#include "support/DataFolder.h"

namespace engine::files_test {

TEST(FilesTest, KeepsEveryByte) {
    const DataFolder folder;
    // The length is given because the text starts with a zero byte. The folders in the path do not
    // exist yet, and writing makes them.
    const std::string path = folder.path() + "/realms/1/chunk.data", bytes("\0\r\n\xFF", 4);
    // Longer than what follows, so that a rest of it would be noticed.
    Files::Write(path, "a longer content from before");
    Files::Write(path, bytes);
    EXPECT_EQ(Files::Read(path), bytes);
    Files::Append(path, "more");
    EXPECT_EQ(Files::Read(path), bytes + "more");
    Files::Write(folder.path() + "/realms/2.jpg", "");
    Files::Write(folder.path() + "/realms/10.jpg", "");
    // The order is that of text, not of numbers: "10" comes before "2".
    EXPECT_THAT(Files::List(folder.path() + "/realms", "*.jpg"),
                testing::ElementsAre(folder.path() + "/realms/10.jpg", folder.path() + "/realms/2.jpg"));
    EXPECT_EQ(Files::Read(folder.path() + "/realms/2.jpg"), "");
    Files::Delete(folder.path() + "/realms");
    // Deleting what is already gone is no error.
    Files::Delete(folder.path() + "/realms");
    EXPECT_FALSE(Files::Exists(path));
}

TEST(FilesTest, ReportsFileErrors) {
    const DataFolder folder;
    Files::Write(folder.path() + "/file", "");
    EXPECT_THROW(Files::Read(folder.path() + "/nothing"), DataError);
    EXPECT_THROW(Files::Read(folder.path()), DataError);
    EXPECT_THROW(Files::Write(folder.path() + "/file/below", ""), DataError);
    EXPECT_THROW(Files::Write(folder.path(), ""), DataError);
    EXPECT_FALSE(Files::Exists(folder.path() + ".new")) << "a failed file takes no room";
    EXPECT_TRUE(Files::List(folder.path() + "/nothing").empty());
}

TEST(FilesTest, NamesFromOutsideStayInTheirFolder) {
    // Bytes other than plain ones become % and two hex digits. The % is itself replaced, so "."
    // and "%2E" stay different names.
    const std::pair<const char*, const char*> cases[] = {
        {"Anna_7-b", "Anna_7-b"}, {"../a", "%2E%2E%2Fa"}, {"", "%"}, {".", "%2E"}, {"é", "%C3%A9"}, {"%2E", "%252E"},
    };
    for (const auto& [name, safe] : cases) EXPECT_EQ(Files::SafeName(name), safe);
}

}  // namespace engine::files_test
