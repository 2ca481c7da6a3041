/*
 * Queues many writes to one file and one that must fail, waits for them, and then runs frames
 * until all callbacks have reported.
 */
#include "engine/data/FileWriter.h"

#include <gtest/gtest.h>

#include "engine/Frame.h"
#include "engine/data/Files.h"
#include "support/DataFolder.h"
#include "support/Errors.h"

namespace engine::file_writer_test {

TEST(FileWriterTest, WritesInOrderAndReportsFailures) {
    const DataFolder folder;
    Errors errors;
    std::string told;
    const auto tell = [&](bool p_isWritten) { told += p_isWritten ? "+" : "-"; };
    Files::Write(folder.path() + "/file", "");
    for (int i = 0; i < 50; ++i) FileWriter::Write(folder.path() + "/latest", ToText(i), tell);
    // This fails because "file" is a file and cannot contain another.
    FileWriter::Write(folder.path() + "/file/below", "", tell);
    FileWriter::Finish();
    EXPECT_EQ(Files::Read(folder.path() + "/latest"), "49");
    while (told.size() < 51) Frame::Run(0);
    // Fifty successes and then the failure, in the order of the calls.
    EXPECT_EQ(told, std::string(50, '+') + "-");
    EXPECT_EQ(errors.lines.size(), 1u);
}

}  // namespace engine::file_writer_test
