/*
 * Checks what the log writes to its files and what it shows on the terminal. With a GameLog the
 * log writes from the start; with a mere DataFolder it stays silent until LoadConfig() or
 * DbLog::LOG switches it on. Frames move the time on which the change to a new file depends.
 */
#include "game/core/DbLog.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/GameLog.h"
#include "support/Make.h"

namespace game::db_log_test {

// Joins the files in the order of Files::List(). The patterns below rely on the older file coming
// first.
std::string AllThatIsWritten() {
    std::string text;
    for (const std::string& file : Files::List(Files::dataFolder + "/Logs")) text += Files::Read(file);
    return text;
}

TEST(DbLogTest, BeginsANewFileAfterThreeHours) {
    const GameLog log;
    Clock::scale = 0;
    const std::string header = "Version 1.10\r\nRelease: True\r\nDebug: False\r\n--------------------------\r\n";
    const std::string line = "[0-9]+-[^\n]*\r\n";
    DbLog::Log("early");
    DbLog::Initialise();
    DbLog::LogWarning("SFSManager", "late");
    // Exactly LOG_TIME is not yet too long, so "last" still goes into the first file. The further
    // second brings a new file with its own header.
    Frame::Run(DbLog::LOG_TIME);
    DbLog::Log("last");
    EXPECT_EQ(log.Lines(), (std::vector<std::string>{"[LOG] early", "[SFSManager] late", "[LOG] last"})) << "starting the log keeps what it has";
    EXPECT_THAT(AllThatIsWritten(), testing::MatchesRegex(header + line + line + line));
    Frame::Run(1);
    DbLog::Log("first");
    EXPECT_THAT(AllThatIsWritten(), testing::MatchesRegex(header + line + line + line + header + line));
    // Creating the same log twice starts it afresh, so one header and one line remain.
    for (int i = 0; i < 2; ++i) {
        DbLog::CreateLog("Race");
        DbLog::Log("mine");
    }
    EXPECT_THAT(Files::Read(Files::dataFolder + "/Logs/Race.txt"), testing::MatchesRegex(header + line));
}

TEST(DbLogTest, WritesNoFileUnlessTheConfigurationSaysSo) {
    const DataFolder folder;
    DbLog::Initialise();
    DbLog::Log("unseen");
    DbLog::LoadConfig({{"other", 1}});
    EXPECT_FALSE(Files::Exists(Files::dataFolder + "/Logs"));
    DbLog::LoadConfig({{"log", true}});
    DbLog::Log("seen");
    EXPECT_EQ(GameLog::Lines(), std::vector<std::string>{"[LOG] seen"});
}

TEST(DbLogTest, EndsBeforeItFillsTheDisk) {
    const GameLog log;
    DbLog::Log("first");
    // 100 << 20 is 104857600 characters. The log ends there: neither this text nor the short one
    // after it is written.
    DbLog::Log(std::string(100 << 20, 'x'));
    DbLog::Log("last");
    EXPECT_EQ(log.Lines(), std::vector<std::string>{"[LOG] first"});
}

TEST(DbLogTest, GoesOnWithoutItsFile) {
    const DataFolder folder;
    DbLog::LOG = true;
    Files::Write(Files::dataFolder + "/Logs", "a file where the folder should be");
    testing::internal::CaptureStderr();
    DbLog::LogError("text");
    const std::string console = testing::internal::GetCapturedStderr();
    EXPECT_THAT(console, testing::AllOf(testing::HasSubstr("Can't add log data to "), testing::HasSubstr("[LOG] text")));
}

TEST(DbLogTest, TheTerminalShowsOnlyErrorsAndNoColorTags) {
    testing::internal::CaptureStderr();
    DbLog::LogWarning("harmless");
    // The byte FF is not valid UTF-8 and must come through unchanged while the tags are removed.
    DbLog::LogError("<color=red>broken</color> \xFF");
    EXPECT_THAT(testing::internal::GetCapturedStderr(),
                testing::AllOf(testing::EndsWith("[LOG] broken \xFF\n"), testing::Not(testing::HasSubstr("harmless"))));
}

}  // namespace game::db_log_test
