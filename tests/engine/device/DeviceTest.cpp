// Crash records and remembered passwords.
#include <gmock/gmock.h>

#include <csignal>

#include "engine/data/Files.h"
#include "engine/device/CrashRecords.h"
#include "engine/device/Credentials.h"
#include "support/WebServer.h"

namespace engine::device_test {

// Kept out of line so that the function has a stack frame of its own, because the test looks for
// its name in the crash record.
[[gnu::noinline]] void FallIntoTheHole() { std::raise(SIGSEGV); }

// Gives each test a data folder of its own. The process id in its name keeps test programs that
// run side by side apart, and the destructor removes the folder so that no test finds what another
// one stored.
class DeviceTest : public testing::Test {
protected:
    DeviceTest() { Files::dataFolder = testing::TempDir() + Text("device", getpid()); }
    ~DeviceTest() override { Files::Delete(Files::dataFolder); }
};

TEST_F(DeviceTest, CrashesOfEarlierRunsAreRead) {
    EXPECT_TRUE(CrashRecords::All().empty());
    // The block runs in a child process, which the signal kills. The test itself lives on and
    // reads the record as a later run would.
    EXPECT_EXIT(
        {
            CrashRecords::Watch();
            FallIntoTheHole();
        },
        testing::KilledBySignal(SIGSEGV), "");
    const std::vector<CrashRecord> records = CrashRecords::All();
    ASSERT_EQ(records.size(), 1u);
    // No slash may occur in the text, so a record must not contain file paths.
    EXPECT_THAT(records[0].text, testing::AllOf(testing::HasSubstr("FallIntoTheHole"), testing::Not(testing::HasSubstr("/"))));
    EXPECT_TRUE(CrashRecords::All("example.org:9933").empty());
    // Records carry milliseconds and std::time gives seconds, hence the factor. The tolerance is
    // one minute.
    EXPECT_NEAR(static_cast<double>(records[0].time), static_cast<double>(std::time(nullptr)) * 1000, 60000);
    CrashRecords::DeleteAll();
    EXPECT_TRUE(CrashRecords::All().empty());
}

// Turns the callback of Find into a return value by running until the answer has come. The start
// value must differ from the empty string, which is the answer when no password is known. The
// callback writes to a local variable, so it must not be called after this function has returned.
std::string Remembered(const std::string& p_user) {
    std::string found = "none yet";
    Credentials::Find(p_user, [&found](const std::string& p_password) { found = p_password; });
    EXPECT_TRUE(RunUntil([&found] { return found != "none yet"; }));
    return found;
}

TEST_F(DeviceTest, PasswordsAreRememberedUntilTheyAreForgotten) {
    // The keyring file is placed in this folder, so the folder must exist before the first
    // password is stored.
    Files::MakeFolder(Files::dataFolder);
    setenv("SECRET_BACKEND", "file", 1);  // makes the library use a file in place of the desktop's keyring
    setenv("SECRET_FILE_TEST_PATH", (Files::dataFolder + "/keyring").c_str(), 1);
    setenv("SECRET_FILE_TEST_PASSWORD", "test", 1);
    EXPECT_EQ(Remembered("Ada"), "");
    Credentials::Remember("Ada", "pässword");
    Credentials::Remember("Bob", "other");
    EXPECT_EQ(Remembered("Ada"), "pässword");
    Credentials::Forget("Ada");
    EXPECT_EQ(Remembered("Ada"), "");
    EXPECT_EQ(Remembered("Bob"), "other");
}

TEST_F(DeviceTest, WithoutASecretServiceNothingIsRememberedAndNothingWaits) {
    setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere", 1);
    Credentials::Remember("Ada", "password");
    // Even without a service the callback must be called with an empty password, or RunUntil in
    // Remembered would fail.
    EXPECT_EQ(Remembered("Ada"), "");
}

}  // namespace engine::device_test
