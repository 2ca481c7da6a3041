#include <gmock/gmock.h>

#include <filesystem>

#include "engine/data/Text.h"
#include "support/DataFolder.h"

namespace playthrough::playthrough_test {

using namespace engine;
using testing::HasSubstr;

// Runs the real program, which is in the same folder as the tests.
class PlaythroughTest : public testing::Test {
protected:
    bool Passes(const std::string& p_script) {
        const std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("play");
        Files::Write(file("a.txt"), p_script);
        const int status = std::system(
            Text("'", program, "' --script ", file("a.txt"), " --out ", folder.path(), " --size 320x180 >", file("output"), " 2>&1").c_str());
        output = Files::Read(file("output"));
        return status == 0;
    }
    std::string file(const char* p_name) const { return Text(folder.path(), "/", p_name); }

    DataFolder folder;
    std::string output;
};

TEST_F(PlaythroughTest, AFailureExplainsItself) {
    EXPECT_FALSE(Passes(R"(
new player Mira in scene Tests/Interface
define greet $name
    see "Hello, $name!"
together
    greet Theo within 1 second
    wait 5 seconds
)"));
    for (const char* part : {"a.txt:4: see", "a.txt:6: greet Theo", "After 1 s: there is no \"Hello, Theo!\"", "\"FRIENDS\"", "Friends/Close"})
        EXPECT_THAT(output, HasSubstr(part));
    EXPECT_TRUE(Files::Exists(file("failure.png")));
}

TEST_F(PlaythroughTest, FailsForEveryKindOfFault) {
    const std::pair<const char*, const char*> CASES[] = {
        {"wait 1 second\ntab Play", "a.txt:2: tab Play\nThere is no such step"},
        {"tap Play", "Nobody is playing yet"},
        {"player Mira with 3 Food_Aple", "There is no item Food_Aple"},
        {"player Mira\nstop server\nwait 20 seconds", "The game of Mira has logged an error"},
        {"new player Mira in scene Tests/Interface\nrepeat until see \"Never\" within 2 seconds\n    press A", "a.txt:2: repeat until"},
        {"new player Mira in scene Tests/Interface\ntogether\n    see Nothing\n    kill Mira", "The game has ended"},
        {"new player Mira in scene Tests/Interface\ntogether\n    see no Nothing for 5 seconds\n    kill Mira", "The game has ended"},
    };
    for (const auto& [script, message] : CASES) {
        EXPECT_FALSE(Passes(script)) << script;
        EXPECT_THAT(output, HasSubstr(message));
    }
}

TEST_F(PlaythroughTest, LoopsAndBranches) {
    EXPECT_TRUE(Passes(R"(
new player Mira in scene Tests/Interface
remember passes as 0
repeat 3 times
    if $passes < 1
        remember passes as $passes + 10
    else
        remember passes as $passes + 1
expect $passes = 12

see no "Old Ben"
repeat until see "Old Ben"
    scroll to "Old Ben"
    tap "This would wait for ever"
resize window to 240x320
picture upright
)")) << output;
    EXPECT_TRUE(Files::Exists(file("upright.png")));
}

// Needs a machine that is not overloaded, since packets may otherwise arrive a tick later.
TEST_F(PlaythroughTest, TheSameSeedGivesTheSameRunInRealTime) {
    constexpr const char* SCRIPT = R"(
player Theo in WorldCommunity
player Mira in WorldCommunity
together
    Mira: hold W+D for 1 second
    Theo: hold A for 0.5 seconds
Theo: print position of Mira
)";
    std::vector<std::string> positions;
    for (int run = 0; run < 2; ++run) {
        ASSERT_TRUE(Passes(SCRIPT)) << output;
        positions.push_back(output.substr(0, output.find('\n')));
    }
    EXPECT_THAT(positions[0], HasSubstr("position of Mira: ("));
    EXPECT_EQ(positions[0], positions[1]);
}

}  // namespace playthrough::playthrough_test
